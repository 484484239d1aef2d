import { reactive, toRefs } from 'vue'
import { onLoad } from '@/kit/page'
import { CreateTrainOrder, orderRefusals } from '@/common/endpoints/train/booking'
import type { CreatedTrainOrder } from '@/common/endpoints/train/bookingTypes'
import { inform } from '@/common/feedback'
import { tellRefusal } from '@/common/refusals'
import { ask, type Envelope } from '@/common/request'
import { inChannel } from '@/common/channels'
import type { MapCell } from '../order/seatMap'
import { offerPhoneCheck } from '../rail/phoneCheck'
import { getTrainOrderInfo } from './bookingInfo'
import { checkForm } from './checks'
import { firstFormMixin, type Variant } from './form'
import { passengersMixin } from './passengers'
import { orderRequest } from './request'

function writeOrderPage(variant: Variant) {
  const form = firstFormMixin(variant)
  const { kit, order, seats, isGrab } = form
  const passengers = passengersMixin(form)
  onLoad(() => getTrainOrderInfo(form))

  /** One channel's standard counts the speed ticket too. */
  function checkFastTicket(isBought: boolean) {
    if (order.topspeedTicketInfo) order.topspeedTicketInfo.IsSelected = isBought
    if (inChannel('ownStandard', kit.isPlatformDistribution)) return form.standard.checkTrainTravelStandard()
  }

  function onRefused(reply: Envelope) {
    const { Code, Msg = '' } = reply
    if (Code === orderRefusals.unverifiedPhone) return offerPhoneCheck(Msg, order)
    if (Code === orderRefusals.correctable && !isGrab) void inform(Msg)
    else tellRefusal(reply)
  }

  const submitOrder = () => kit.submitOrder({
    commitment: () => ({ 总价: form.priceDetail.total, 手机号: order.contactPhone }),
    check: () => checkForm(form),
    send: () => ask(CreateTrainOrder, orderRequest(form)),
    onCreated: ({ OrderSerialNo = '' }: Envelope & CreatedTrainOrder) => kit.openOrder(OrderSerialNo, isGrab, { CreateOrder: true }),
    onRefused,
  })

  return reactive({
    ...toRefs(form),
    ...passengers,
    seatsClick: (cell: MapCell) => void (passengers.hasPassengers() && seats.seatClick(cell)),
    checkFastTicket,
    submitOrder,
  })
}
export type TrainForm1 = ReturnType<typeof writeOrderPage>

export const TrainWriteOrderPageV1 = () => writeOrderPage('plain')
export const TrainFinanceWriteOrderPage = () => writeOrderPage('finance')
export const TrainGrabWriteOrderPageV1 = () => writeOrderPage('grab')
