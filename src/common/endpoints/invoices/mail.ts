import { untyped } from '../../endpoint'

export const GetMailList = untyped('b2b', 'Customer/GetMailList')
export const SubmitMailInfo = untyped('b2b', 'Customer/SubmitMailInfo')
export const DelMailInfo = untyped('b2b', 'Customer/DelMailInfo')
export const GetMailInfo = untyped('b2b', 'Customer/GetMailInfo')
