import { computed, reactive, toRefs } from 'vue'
import { currentTime } from '@/common/calendar/date'
import { isSameId } from '@/common/endpoint'
import { abroadHotelGetAvailHotelBooking, couponRefused, GetAvailHotelBooking, priceExpired } from '@/common/endpoints/hotel/booking'
import {
  type ArrivalTime,
  type Availability,
  type AvailabilityParams,
  type BedOption,
  displayControl,
} from '@/common/endpoints/hotel/bookingTypes'
import { inform, Toast } from '@/common/feedback'
import { type Envelope, messageOf, type NewReply, type Reply } from '@/common/request'
import { toFen } from '@/common/utils/money'
import { turn } from '@/mixins/orderForm/entries'
import type { OrderFormKit } from '@/mixins/orderForm/orderFormKit'
import { passes } from '@/mixins/orderForm/passes'
import type { OrderCommitment } from '@/mixins/orderForm/submission'
import type { Guests } from './guests'
import type { HotelFormSteps, HotelOrder } from './hotelOrder'
import { arrivalIn, isArrivalOver, tellArrivalOver } from './rate'

/** What a form does about the price that the service quotes. */
export interface PriceWatcher {
  /** `isSilent`: the user expects another price. */
  quoted(price: number, isSilent: boolean): void
  expired(message: string): void
}

type AvailabilityReply = Reply<Availability> | NewReply<Availability>

interface Inspection {
  /** Instead of the room that is booked. */
  policyId?: string
  isSilent?: boolean
}

/** Asks whether the rooms are still to be had, and at what price. */
export function availabilityMixin(kit: OrderFormKit, order: HotelOrder, guests: Guests, steps: HotelFormSteps & PriceWatcher) {
  const state = reactive({
    availHotelBookingLoaded: false,
    checkBedLikeItem: undefined as BedOption | undefined,
    checkLastArrTime: undefined as ArrivalTime | undefined,
  })
  const offered = reactive({ times: [] as ArrivalTime[] })
  let offeredAt = currentTime()
  let availHotelBookingTimes = 0

  async function orderInspect(inspection: Inspection = {}): Promise<void> {
    const GetTimes = ++availHotelBookingTimes
    state.availHotelBookingLoaded = false
    await kit.verify<AvailabilityParams, AvailabilityReply>('availability', {
      endpoint: kit.isInternational ? abroadHotelGetAvailHotelBooking : GetAvailHotelBooking,
      params: paramsFor(inspection, GetTimes),
      onSuccess: reply => takeAvailability('Data' in reply ? reply.Data : reply.data, inspection),
      onRefused,
      retry: () => orderInspect(inspection),
    })
    if (GetTimes === availHotelBookingTimes) state.availHotelBookingLoaded = true
  }

  function paramsFor({ policyId }: Inspection, GetTimes: number): AvailabilityParams {
    const { PolicyPriceInfo, roomMark, SupplierType } = order.hotelPolicyInfo
    const bed = state.checkBedLikeItem?.Id ?? 0
    return {
      ...order.stay,
      PolicyId: policyId ?? order.upgrade?.PolicyId ?? PolicyPriceInfo?.PolicyId,
      CtripHotelRatePlanCandidate: roomMark,
      Quantity: order.selectedNum,
      SupplierType,
      GetTimes,
      UsedCoupons: kit.usedCoupons,
      Occupants: order.roomOccupancyInfos,
      StandardAmount: order.StandardAmount,
      IsPrivilegeStaffs: order.IsPrivilegeStaffs,
      LateArrivalTime: state.checkLastArrTime?.Time,
      BedGroupId: order.displays(displayControl.bedChoice) ? bed : undefined,
      BeGroupId: kit.isInternational ? bed : undefined,
    }
  }

  function takeAvailability(found: Availability, { isSilent = false }: Inspection) {
    const { MaxCount, SpecialOptionList: beds, LastArrivalDateTimeList: times } = found
    const asked = order.selectedNum
    kit.cashbackAccountBalance = found.CashbackAccountBalance ?? 0
    order.bookNumData = found
    order.roomTotalCount = MaxCount
    if (MaxCount < order.canBookMinCount) return order.giveUp(`该政策最少${order.canBookMinCount}间起订，当前库存不足`, '知道了')
    if (MaxCount < asked) Toast(`最多预订${MaxCount}间`)
    guests.setRoomCount(Math.min(asked, MaxCount))
    // Abroad only the service knows the total.
    if (kit.isInternational && order.selectedNum !== asked) void orderInspect()

    // Another room has other beds, or none to choose.
    state.checkBedLikeItem = beds?.find(({ Id }) => isSameId(Id, state.checkBedLikeItem?.Id)) ?? beds?.[0]
    if (times?.length) {
      offered.times = times
      offeredAt = currentTime()
      state.checkLastArrTime = arrivalIn(times, kit.isOwn('arrival') ? state.checkLastArrTime : undefined) ?? state.checkLastArrTime
    }

    const price = Number(kit.isInternational ? found.Inclusive : found.SalesPrice) || order.unitPrice
    // He knows what the better room costs.
    steps.quoted(price, isSilent || toFen(price) === toFen(order.upgrade?.SalesPrice ?? order.unitPrice))
  }

  function onRefused(reply: Envelope) {
    const message = messageOf(reply)
    const code = reply.Code || reply.code
    if (code === couponRefused) dropCoupon(message, '确定')
    else if (code === priceExpired) steps.expired(message)
    else order.giveUp(message, '确定')
    return true
  }

  function dropCoupon(message: string, button: string) {
    void inform(message, button)
    kit.cleanCoupon()
    // The guests were judged with it.
    steps.validataStandard()
  }

  /** Where the service offers no times, or has not told them yet, none can be chosen. */
  const hasArrivalTime = () =>
    passes(kit.isInternational || !offered.times.length || state.checkLastArrTime, '请选择最晚到店时间', '预计到店')

  function isArrivalAhead() {
    if (kit.isInternational || !isArrivalOver(offeredAt, state.checkLastArrTime)) return true
    void orderInspect()
    tellArrivalOver()
    return false
  }

  function selectRoom(count: number) {
    if (!state.availHotelBookingLoaded || count === order.selectedNum) return
    guests.setRoomCount(count)
    if (kit.isInternational) return orderInspect()
  }

  const beds = () => order.bookNumData?.SpecialOptionList ?? []
  kit.keep('bed', () => isSameId(state.checkBedLikeItem?.Id, beds()[0]?.Id) ? undefined : state.checkBedLikeItem?.Id, (id) => {
    const bed = beds().find(({ Id }) => isSameId(Id, id))
    if (!bed) return '床型要求'
    state.checkBedLikeItem = bed
  })
  // On other days it is the same hour, with another date in its `Time`.
  kit.keep('arrival', () => state.checkLastArrTime?.Desc, (hour) => {
    state.checkLastArrTime = offered.times.find(({ Desc }) => Desc === hour) ?? state.checkLastArrTime
  }, turn.checked)

  /** What a tap commits him to beyond the trip. Until the service has answered, these rows are empty. */
  const commitment = (): OrderCommitment => ({
    房间数: order.roomTotalCount ? `${order.selectedNum}间` : '',
    手机号: order.submitInfoData.LastBookContactPhone,
    邮箱: order.displays(displayControl.email) ? order.submitInfoData.LastBookEmail : '',
    预计到店: kit.isInternational ? '' : state.checkLastArrTime?.Desc,
  })

  return reactive({
    ...toRefs(state),
    commitment,
    lastArrivalDateTimeList: computed(() => offered.times.map(time => ({ ...time, IsSelect: time.Time === state.checkLastArrTime?.Time }))),
    orderInspect,
    dropCoupon,
    hasArrivalTime,
    isArrivalAhead,
    selectRoom,
    changeRoomAtributeItem: (time: ArrivalTime) => void (state.checkLastArrTime = time),
  })
}
export type HotelAvailability = ReturnType<typeof availabilityMixin>
