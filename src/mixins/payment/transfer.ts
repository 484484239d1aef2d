import { RechargeOffline } from '@/common/endpoints/payment/recharge'
import { $request } from '@/common/request'
import { creationMixin } from '@/mixins/common/creation'

/** Tells the agency of money sent to its bank account from `Account`. */
export function transferMixin() {
  const { submit } = creationMixin({ kind: 'transfer', thing: '充值记录', list: '/pages/my2.0/recharge/list' })

  function reportTransfer(RechargePrice: string, Account: string, loadingText?: string) {
    const params = { PayeeType: 3, Account, RechargePrice, RechargeRecordType: 1 } as const
    return submit(() => $request({ apiName: RechargeOffline, params }), loadingText)
  }

  return { reportTransfer }
}
