import { untyped } from '../../endpoint'

export const QueryOrderExt = untyped('car', 'api/order/QueryOrderExt', 'POST')
export const GetCancelConsume = untyped('car', 'api/order/GetCancelConsume', 'POST')
export const CancelCarOrder = untyped('car', 'api/order/CancelOrder', 'POST')
export const GetCancelReasonDesc = untyped('car', 'api/order/GetCancelReasonDesc', 'POST')
