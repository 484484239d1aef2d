import { inChannel } from '@/common/channels'
import { couponRefused, SubmitHotelOrder } from '@/common/endpoints/hotel/booking'
import type { HotelOrderRequest } from '@/common/endpoints/hotel/bookingTypes'
import { inform } from '@/common/feedback'
import { ask, type Envelope, messageOf } from '@/common/request'
import type { HotelAvailability } from '@/mixins/hotel/order/availability'
import { type GuestRoom, nameOf } from '@/mixins/hotel/order/guestRules'
import type { Guests } from '@/mixins/hotel/order/guests'
import type { HotelOrder } from '@/mixins/hotel/order/hotelOrder'
import { hotelOrderStepsMixin } from '@/mixins/hotel/order/orderSteps'
import { createOrderParam } from '@/mixins/hotel/order/request'
import type { HotelStandard } from '@/mixins/hotel/order/standard'
import type { upgradeMixin } from '@/mixins/hotel/order/upgrade'
import { passes } from '@/mixins/orderForm/passes'
import type { OrderForm2Kit } from '@/mixins/orderForm/v2/writeOrder2'

interface Parts {
  kit: OrderForm2Kit
  order: HotelOrder
  guests: Guests
  availability: HotelAvailability
  standard: HotelStandard
  upgrade: ReturnType<typeof upgradeMixin>
  isPriceSettled(): boolean
}

/** `ResonId` of a reason in the user's own words. */
const typedReason = 99

export function hotelSubmission2Mixin({ kit, order, guests, availability, standard, upgrade, isPriceSettled }: Parts) {
  const { entries, checkContact, checkInsurance, flightInfo, leadOn } = hotelOrderStepsMixin(kit, order, guests)

  function checkRoom({ roomId, personList }: GuestRoom) {
    // On a private trip only the picker can have barred somebody.
    const barred = personList.map(kit.judged)
      .find(({ Usable, IsCanBook }) => kit.isTravelBussiness ? !Usable || !IsCanBook : Usable === false)
    return passes(personList.some(nameOf), '请选择入住人信息', `房间${roomId}`)
      && passes(!barred, barred ? `${barred.CustomerName || nameOf(barred)}${barred.Message}` : '', `房间${roomId}`)
  }

  const check = () => isPriceSettled()
    && checkContact()
    && flightInfo() !== false
    && guests.checkRoomList.every(checkRoom)
    && checkInsurance()
    && kit.checkTravelInfo()
    && availability.hasArrivalTime()
    && availability.isArrivalAhead()

  function request(): HotelOrderRequest {
    const { CostCenter, ...fields } = createOrderParam(kit, order, guests, availability)
    const hasCostCenter = fields.CostCenterListV2 || (kit.isTravelBussiness && !inChannel('hotelsWithoutCostCenter', kit.refId))
    return {
      ...fields,
      ...kit.financeFields(),
      ...hasCostCenter && { CostCenter },
      ...upgrade.chosenUpgrade && { PolicyPriceInfo: upgrade.chosenUpgrade },
      ...(kit.canChoosePayer || standard.PayTypeOptionsForExcessAmount) && { IsSelfPaid: kit.isSelfPaid },
      ResonId: typedReason,
      ExcessAmount: kit.overAmount,
      FlightInfo: flightInfo() || undefined,
      SearchTrack: order.hotelPolicyInfo.opened?.track ?? null,
    }
  }

  function onRefused(reply: Envelope) {
    if (reply.Code === couponRefused) void inform(messageOf(reply))
    else order.giveUp(messageOf(reply), '知道了')
  }

  function submitOrder() {
    return kit.placeOrder({
      // This form shows the number of rooms from the start.
      commitment: () => ({ ...availability.commitment(), 房间数: `${order.selectedNum}间` }),
      check,
      send: () => ask(SubmitHotelOrder, request()),
      onCreated: ({ Data }) => leadOn({ serialNo: Data.OrderSerialNo, CanPay: Data.CanPay }),
      onRefused: reply => onRefused(reply),
    })
  }

  return { ...entries, submitOrder }
}
