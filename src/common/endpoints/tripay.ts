import { endpoint, type NewReply } from '../endpoint'

/** Something that the member has paid with his enterprise's Alipay account. */
export interface Consumption {
  id: string
  payeeName: string
  payAmount: number
  /** "YYYY-MM-DD HH:mm" */
  consumeDate: string
  /** 1: money that came back */
  isOffSet: number
  /** Vouchers are missing. */
  waitPerfect: boolean
}

/** Where Alipay goes on. */
type AlipayAddress = NewReply<{ returnUrl: string }>

/** `scanType`: 1 scans a code, 2 shows one. */
export const getAlipayPayLinkApi = endpoint<{ scanType: number }, AlipayAddress>('tripay', 'alipay_enterprise_pay/getPayLink', 'GET')
export const bindEnterprisePayApi = endpoint<{ alipayLoginId: string, returnUrl: string, type: number }, AlipayAddress>('tripay', 'alipay_enterprise_pay/bindEnterprisePay', 'GET')
export const getTripPayInfoListApi = endpoint<{ pageSize: number, pageNum: number }, NewReply<{ trippayInfoList?: Consumption[] }>>('tripay', 'alipay_enterprise_pay/getTripPayInfoList', 'GET')
export const createPayReasonInfoApi = endpoint('tripay', 'alipay_enterprise_pay/createPayReasonInfo', 'POST')
export const getTripPayInfoApi = endpoint('tripay', 'alipay_enterprise_pay/getTripPayInfo', 'GET')
export const savePayInfoApi = endpoint('tripay', 'alipay_enterprise_pay/savePayInfo', 'POST')
export const checkWaitPerfectApi = endpoint<object, NewReply<boolean>>('tripay', 'alipay_enterprise_pay/checkWaitPerfect', 'POST')
