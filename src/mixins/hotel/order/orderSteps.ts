import { reactive, toRefs } from 'vue'
import { navigateTo } from '@/kit/page'
import { cardGuarantee, displayControl } from '@/common/endpoints/hotel/bookingTypes'
import { productTypeConfig } from '@/common/products'
import { isValidEmail } from '@/common/utils/text'
import { guaranteedOrder } from '@/mixins/hotel/guarantee/openPayment'
import type { OrderFormKit } from '@/mixins/orderForm/orderFormKit'
import { passes } from '@/mixins/orderForm/passes'
import type { CreatedOrder } from '@/mixins/orderForm/submission'
import { emptyTicket, getInputData } from './flightTicket'
import type { Guests } from './guests'
import type { HotelOrder } from './hotelOrder'

const chinesePassport = 2

/** The steps of a submission that every hotel form takes, each generation in an order of its own. */
export function hotelOrderStepsMixin(kit: OrderFormKit, order: HotelOrder, guests: Guests) {
  const state = reactive({ ticket: emptyTicket(), isCheckedInsure: false })
  kit.keepFields(state, ['ticket'])

  const checkEmail = (email: string) => passes(email, '请输入邮箱', '邮箱') && passes(isValidEmail(email), '请输入正确的邮箱', '邮箱')

  function checkContact() {
    const { LastBookContactPhone, LastBookEmail = '' } = order.submitInfoData
    return kit.checkContactPhone(LastBookContactPhone)
      && (!order.displays(displayControl.email) || checkEmail(LastBookEmail))
  }

  const checkInsurance = () => !order.InsureInfos.length || (
    passes(state.isCheckedInsure, '请阅读并同意保险条款及授权委托书等', '取消险')
    && passes(guests.orderPassengerList.every(guest => guest.IdentityType !== chinesePassport), '酒店取消险不支持中国护照，请维护其他证件')
  )

  /** False while a rate that is sold with a flight lacks something of it. */
  const flightInfo = () => order.submitInfoData.IsTieInSaleOfFlight ? getInputData(state.ticket) ?? false : undefined

  /** To the cashier, the guarantee or the order's own page. */
  function leadOn({ serialNo, CanPay, payQuery }: CreatedOrder) {
    if (CanPay && order.bookNumData?.PayNode === cardGuarantee) {
      const created = { serialNo: serialNo ?? '', productType: productTypeConfig.hotel }
      return guaranteedOrder.give(created, () => navigateTo('/pages/hotel/creditCard/creditCard'))
    }
    kit.openCreatedOrder({ serialNo: serialNo ?? '', CanPay, payQuery })
  }

  return { entries: toRefs(state), checkContact, checkInsurance, flightInfo, leadOn }
}
