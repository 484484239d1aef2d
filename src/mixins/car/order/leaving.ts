import { currentPage, onUnload } from '@/kit/page'
import { GetBookingInfosFast } from '@/common/endpoints/car/prices'
import { Toast } from '@/common/feedback'
import { productTypeConfig } from '@/common/products'
import { askForMember, GetResultState } from '@/common/request'
import { GetSettings, takeSetting } from '@/common/settings'
import { tellOrderMayExist } from '@/mixins/orderForm/submission'
import { isOrderUnderWay } from '@/mixins/orderForm/underWay'
import { platforms } from '../ride'

async function tellDidiOutcome() {
  // After the ride DiDi leads to the cashier, which is about to take the page's place.
  await Promise.resolve()
  if (currentPage()?.route === 'pages/payment/pay/pay') return
  const reply = await askForMember(GetBookingInfosFast, { PayerType: 0 })
  if (!GetResultState(reply)) return tellOrderMayExist(productTypeConfig.car, 'leftBehind')
  const hasOrder = reply?.Data?.ProcessOrderList?.some(({ SupplyType }) => SupplyType !== platforms.own)
  Toast(hasOrder ? '您有未完成的滴滴订单，请在行程中查看' : '没有进行中的滴滴订单')
}

/** For a page whose web view makes orders, which the app does not see: who leaves it reads what has become of his. */
export function tellOutcomeOnLeaving() {
  onUnload(() => {
    if (!GetSettings().isLogin) return
    if (takeSetting('isCallingAtDidi')) return tellDidiOutcome()
    if (isOrderUnderWay(productTypeConfig.car)) tellOrderMayExist(productTypeConfig.car, 'leftBehind')
  })
}
