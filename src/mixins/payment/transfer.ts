import { phone } from '@/kit/phone'
import { RechargeOffline } from '@/common/endpoints/payment/recharge'
import { Toast } from '@/common/feedback'
import { $request } from '@/common/request'
import { creationMixin } from '@/mixins/common/creation'
import { forgetOrder, noteOrder } from '@/mixins/orderForm/underWay'

const kind = 'transfer'

/** Money for the enterprise's account. A page that opens while the last outcome is unread warns of a second time. */
export function transferMixin() {
  const { submit, tell } = creationMixin({ kind, thing: '充值记录', list: '/pages/my2.0/recharge/list' })

  /** Tells the agency of money sent to its bank account from `Account`. */
  function reportTransfer(RechargePrice: string, Account: string, loadingText?: string) {
    const params = { PayeeType: 3, Account, RechargePrice, RechargeRecordType: 1 } as const
    return submit(() => $request({ apiName: RechargeOffline, params }), loadingText)
  }

  /** Whether the other app has taken the money; if not, the user is told. A phone may end this app meanwhile. */
  async function payInApp(...payment: Parameters<typeof phone.requestPayment>) {
    noteOrder(kind)
    try {
      await phone.requestPayment(...payment)
    }
    catch (error) {
      if ((error as { isUnknown?: boolean } | undefined)?.isUnknown) return void tell('leftBehind')
      forgetOrder(kind)
      return void Toast('支付失败')
    }
    forgetOrder(kind)
    return true
  }

  return { reportTransfer, payInApp }
}
