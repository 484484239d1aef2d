import { phone } from '@/kit/phone'
import { RechargeOffline } from '@/common/endpoints/payment/recharge'
import { $request } from '@/common/request'
import { creationMixin } from '@/mixins/common/creation'
import { forgetOrder, noteOrder } from '@/mixins/orderForm/underWay'

const kind = 'transfer'

/** Money for the enterprise's account. A page that opens while the last outcome is unread warns of a second time. */
export function transferMixin() {
  const { submit } = creationMixin({ kind, thing: '充值记录', list: '/pages/my2.0/recharge/list' })

  /** Tells the agency of money sent to its bank account from `Account`. */
  function reportTransfer(RechargePrice: string, Account: string, loadingText?: string) {
    const params = { PayeeType: 3, Account, RechargePrice, RechargeRecordType: 1 } as const
    return submit(() => $request({ apiName: RechargeOffline, params }), loadingText)
  }

  /** A phone may end this app while the other one takes the money. */
  async function payInApp(...payment: Parameters<typeof phone.requestPayment>) {
    noteOrder(kind)
    await phone.requestPayment(...payment).catch((error?: { isUnknown?: boolean }) => {
      if (!error?.isUnknown) forgetOrder(kind)
      throw error
    })
    forgetOrder(kind)
  }

  return { reportTransfer, payInApp }
}
