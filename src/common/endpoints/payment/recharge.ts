import { command, type Envelope, type NoParams, query, type Reply } from '../../endpoint'

export const RechargeOffline = command<
  { PayeeType: 3, Account: string, RechargePrice: string, RechargeRecordType: 1 },
  Envelope
>('b2b', 'Customer/RechargeOffline')

/** The product type under which a recharge is paid. */
export const rechargeProduct = 99
/** The pay type of money that is sent by bank and reported afterwards. */
export const bankTransfer = 50
/** The amount type of an amount that the member types. */
export const otherAmount = 2

export interface RechargeAmountOption {
  AmountType?: number
  PaymentAmount?: number
}

export interface RechargePayType {
  Type: number
  Title: string
  Body?: string
  SpecialTip?: string
  /** Where a bank transfer goes. */
  PaymentAccount?: { Title: string, SubTitle: string, BankAccountNo: string, BankName: string, BankAccountName: string }
  PaymentAmountInfo?: RechargeAmountOption[]
}

export interface RechargeRecord {
  ROrderSerialNo: string
  PayTime: string
  Status: string
  PayPrice: number
  EnterpriseName: string
}

export const GetRechargeTips = query<NoParams, Envelope & { PayTypeList?: RechargePayType[] }>('b2b', 'Customer/GetRechargeTips')
export const rechargeListApi = query<
  { Page: { Index: number, Size: number }, Status: -1 },
  Reply<{ RechargeList?: RechargeRecord[] }> & { PageInfo?: { PageNums: number } }
>('common', 'api/Enterprise/GetRechargeListV2')
/** The recharge page's own name for it. */
export const rechargeTipsApi = GetRechargeTips
