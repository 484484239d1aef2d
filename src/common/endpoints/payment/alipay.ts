import { command, type NewReply, type NoParams, query, type Reply } from '../../endpoint'

/** The member's binding to his enterprise's payment by Alipay. */
export interface AlipayBinding {
  /** The enterprise has signed up for it. */
  enterpriseContractStatus: boolean
  enterpriseOpenStatus: number
  isInvite: boolean
  /** Why the member cannot use it. */
  tipsMsg?: string
  /** 0 not bound, 1 bound, 2 on its way */
  signStatus: number
  personalBindStatus: number
  /** He gives a reason before he pays. */
  isWriteReason: boolean
  /** For each field of the reason: 0 hidden, 1 required, 2 optional. */
  isWriteReasonRequiredInfo?: number[]
}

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

/** The Alipay address to open next. */
type AlipayAddress = NewReply<{ returnUrl: string }>

export const GetUserBindInfo = query<NoParams, Reply<AlipayBinding>>('common', '/api/Customer/GetUserBindInfo')
/** `scanType`: 1 scans a code, 2 shows one. */
export const getAlipayPayLinkApi = query<{ scanType: number }, AlipayAddress>('tripay', 'alipay_enterprise_pay/getPayLink', 'GET')
export const bindEnterprisePayApi = command<
  { alipayLoginId: string, returnUrl: string, type: number },
  AlipayAddress
>('tripay', 'alipay_enterprise_pay/bindEnterprisePay', 'GET')
export const getTripPayInfoListApi = query<
  { pageSize: number, pageNum: number },
  NewReply<{ trippayInfoList?: Consumption[], totalCount?: number }>
>('tripay', 'alipay_enterprise_pay/getTripPayInfoList', 'GET')
export const checkWaitPerfectApi = query<NoParams, NewReply<boolean>>('tripay', 'alipay_enterprise_pay/checkWaitPerfect', 'POST')

/** What the member tells before he pays. */
export interface PayReason {
  /** The id of the consumption's type. */
  consumeReason: number | ''
  reasonDesc: string
  customerEnterpriseName: string
  consumeImageUrlList: string[]
  travelOrderNo?: string
}

export interface ConsumptionDetail extends Consumption {
  /** The name of its type. */
  consumeReason?: string
  reasonDesc?: string
  customerEnterpriseName?: string
  consumeImageUrlList?: string[]
  /** Who has paid. */
  customerName: string
  customerDepartment: string
  payCertificateIsRequire: boolean
  payCertificateImageUrlList?: string[]
}

export const createPayReasonInfoApi = command<PayReason, NewReply>('tripay', 'alipay_enterprise_pay/createPayReasonInfo', 'POST')
export const getTripPayInfoApi = query<{ id: string }, NewReply<ConsumptionDetail>>('tripay', 'alipay_enterprise_pay/getTripPayInfo', 'GET')
export const savePayInfoApi = command<
  { id: string, payCertificateImageUrlList: string[], payCertificateIsRequire: boolean },
  NewReply
>('tripay', 'alipay_enterprise_pay/savePayInfo', 'POST')
