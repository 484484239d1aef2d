import { untyped } from '../../endpoint'

export const getCashbackBalanceApi = untyped('norvant-m-api', 'cashback/member/balance', 'GET')
export const getCashbackMemberInfoApi = untyped('norvant-m-api', 'cashback/member/info', 'GET')
export const pageCashbackRecordApi = untyped('norvant-m-api', 'cashback/member/record/page', 'POST')
