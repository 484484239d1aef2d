import { reactive, toRefs } from 'vue'
import { navigateTo } from '@/kit/page'
import { pageTimers } from '@/kit/timers'
import { couponRefused, SubmitHotelOrder } from '@/common/endpoints/hotel/booking'
import { cardGuarantee, displayControl, type HotelOrderRequest } from '@/common/endpoints/hotel/bookingTypes'
import { productTypeConfig } from '@/common/products'
import { ask, type Envelope, messageOf } from '@/common/request'
import { $Sensors } from '@/common/sensors'
import { changeSettings } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { isValidEmail } from '@/common/utils/text'
import type { OrderFormKit } from '@/mixins/orderForm/orderFormKit'
import { passes } from '@/mixins/orderForm/passes'
import type { CheckingOverlay } from '@/mixins/orderForm/submission'
import type { HotelAvailability } from './availability'
import { emptyTicket, getInputData } from './flightTicket'
import type { Guests } from './guests'
import type { HotelOrder } from './hotelOrder'
import { createOrderParam } from './request'

declare module '@/common/settings' {
  interface Settings {
    /** The order that a credit card is to guarantee. */
    hotelCardInfo?: { serialNo?: string, productType: number }
  }
}

interface SubmittingForm {
  isPriceSettled(): boolean
  /** What the request says beyond the stay and its guests. */
  ownFields(): Partial<HotelOrderRequest>
}

const chinesePassport = 2

/** From the tap on the submit button to the cashier, the guarantee or the order's own page. */
export function hotelSubmissionMixin(
  kit: OrderFormKit,
  order: HotelOrder,
  guests: Guests,
  availability: HotelAvailability,
  form: SubmittingForm,
) {
  const timers = pageTimers()
  const store = useCommonStore()
  const state = reactive({ ticket: emptyTicket(), isCheckedInsure: false })

  function checkContact() {
    const { LastBookContactPhone, LastBookEmail = '' } = order.submitInfoData
    return kit.checkContactPhone(LastBookContactPhone)
      && (!order.displays(displayControl.email) || (passes(LastBookEmail, '请输入邮箱') && passes(isValidEmail(LastBookEmail), '请输入正确的邮箱')))
  }

  const checkInsurance = () => !order.InsureInfos.length || (
    passes(state.isCheckedInsure, '请阅读并同意保险条款及授权委托书等')
    && passes(guests.orderPassengerList.every(guest => guest.IdentityType !== chinesePassport), '酒店取消险不支持中国护照，请维护其他证件')
  )
  const checkRooms = () => passes(guests.isEveryRoomTaken, '请选择入住人信息')
  const flightInfo = () => order.submitInfoData.IsTieInSaleOfFlight ? getInputData(state.ticket) ?? false : undefined

  const submitOrderValidata = () => checkContact()
    && flightInfo() !== false
    && checkInsurance()
    && kit.checkTravelInfo(guests.orderPassengerList)
    && passes(kit.isInternational || availability.checkLastArrTime?.Time, '请选择最晚到店时间')
    && checkRooms()

  const recheck = () => form.isPriceSettled()
    && checkRooms()
    && kit.checkBookable(guests.orderPassengerList)
    && kit.recheckTravelInfo(guests.orderPassengerList)

  function leadOn(serialNo: string | undefined, CanPay?: boolean) {
    if (CanPay && order.bookNumData?.PayNode === cardGuarantee) {
      changeSettings({ hotelCardInfo: { serialNo, productType: productTypeConfig.hotel } })
      kit.forgetApplication()
      store.setCostModule([])
      return navigateTo('/pages/hotel/creditCard/creditCard')
    }
    const detailRoute = kit.isInternational ? '/pages/order2.0/hotel/detail' : undefined
    kit.openCreatedOrder({ serialNo: serialNo ?? '', CanPay, payQuery: { HotelId: order.stay.HotelId }, detailRoute })
  }

  function onRefused(reply: Envelope) {
    if (reply.Code === couponRefused) availability.dropCoupon(messageOf(reply) ?? '', '知道了')
    else order.giveUp(messageOf(reply), '知道了')
  }

  async function handleSubmit(overlay: CheckingOverlay) {
    if (!order.NoRoomTypeTips()) return
    await kit.submitOrder(overlay, {
      check: submitOrderValidata,
      onChecking: () => $Sensors.clickTrack('hotel_writeOrder_submit_loading', '酒店_填单页_校验订单信息弹窗'),
      recheck,
      send: () => ask(SubmitHotelOrder, {
        ...createOrderParam(kit, order, guests, availability),
        FlightInfo: flightInfo() || undefined,
        ...form.ownFields(),
      }),
      onCreated: ({ Data }) => void timers.after(300, () => leadOn(Data.OrderSerialNo, Data.CanPay)),
      onRefused: reply => onRefused(reply),
    })
  }

  return reactive({ ...toRefs(state), handleSubmit })
}
