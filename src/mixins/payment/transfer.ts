import { RechargeOffline } from '@/common/endpoints/payment/recharge'
import { $request } from '@/common/request'

/** Tells the agency of money sent to its bank account from `Account`. */
export const reportTransfer = (RechargePrice: string, Account: string) =>
  $request({ apiName: RechargeOffline, params: { PayeeType: 3, Account, RechargePrice, RechargeRecordType: 1 } })
