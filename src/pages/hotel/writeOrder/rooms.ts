import { computed, reactive, toRefs } from 'vue'
import { currentTime } from '@/common/calendar/date'
import { isSameId } from '@/common/endpoint'
import { GetAvailHotelBooking } from '@/common/endpoints/hotel/booking'
import type { ArrivalTime, Availability, BedOption } from '@/common/endpoints/hotel/bookingTypes'
import { toFen } from '@/common/utils/money'
import { priceChangeMixin } from '@/mixins/hotel/order/priceChange'
import { arrivalIn, isArrivalOver, tellArrivalOver } from '@/mixins/hotel/order/rate'
import type { BookingValidation } from '@/mixins/orderForm/v1/bookingValidation'
import { inChannel } from '@/common/channels'
import type { Stay } from './stay'

/** How many rooms are booked, with what wishes, and whether they are still to be had at the price. */
export function roomsMixin(kit: BookingValidation, stay: Stay, checkStandard: () => unknown) {
  const state = reactive({
    canBookMaxCount: 0,
    isShowRoomList: false,
    bedLike: undefined as BedOption | undefined,
    arrival: undefined as ArrivalTime | undefined,
  })
  let offeredAt = currentTime()
  const canBookMinCount = computed(() => stay.roomItem?.MinCount || 1)
  const price = priceChangeMixin(kit, stay, { validataStandard: checkStandard }, stay.backDetail)

  const roomList = computed(() => {
    const top = Math.min(stay.bookNumData?.RemainingRoomCount ?? 0, state.canBookMaxCount)
    return Array.from({ length: Math.max(0, top - canBookMinCount.value + 1) }, (_, place) => canBookMinCount.value + place)
  })

  function creatInternatinalRoomList(count: number) {
    stay.internationalRoomList = Array.from({ length: count }, (_, place) =>
      stay.internationalRoomList[place] ?? { roomId: place + 1, personList: [] })
  }

  /** The first check names no count. */
  async function CheckRoomListNum(count?: number, checksStandard = false): Promise<void> {
    const { HotelId, PolicyPriceInfo, ArrivalDate, DepartureDate, SupplierType } = stay.record ?? {}
    const wanted = { PolicyId: PolicyPriceInfo?.PolicyId, Quantity: count ?? 1, LateArrivalTime: state.arrival?.Time }
    const params = { HotelId, ArrivalDate, DepartureDate, SupplierType, ...wanted, ...stay.party }
    const reply = await kit.verify('availability', GetAvailHotelBooking, params, {
      retry: () => CheckRoomListNum(count, checksStandard),
      onRefused: ({ Msg }) => stay.giveUp(Msg, '确定'),
    })
    if (!reply) return
    const fewest = canBookMinCount.value
    if (reply.Data.RemainingRoomCount < fewest) return stay.giveUp(`该房型最少${fewest}间起订，当前库存不足`, '知道了')

    const isTakenAsAsked = count && (stay.IsInternational || kit.isPlatformDistribution > 0)
    creatInternatinalRoomList(isTakenAsAsked ? count : Math.max(count ?? 1, fewest))
    takeAvailability(reply.Data)
    if (checksStandard || inChannel('ownStandard', kit.isPlatformDistribution)) await checkStandard()
  }

  function takeAvailability(found: Availability) {
    stay.bookNumData = found
    state.canBookMaxCount ||= stay.roomItem?.MaxCount || found.RemainingRoomCount
    state.isShowRoomList = false
    state.bedLike ??= found.SpecialOptionList?.[0]
    offeredAt = currentTime()
    state.arrival = arrivalIn(found.LastArrivalDateTimeList, kit.isOwn('arrival') ? state.arrival : undefined) ?? state.arrival
    const quoted = Number(found.SalesPrice || stay.unitPrice)
    price.quoted(quoted, toFen(quoted) === toFen(stay.unitPrice))
  }

  function selectRoom(count: number) {
    const isFewer = count < stay.selectedNum
    creatInternatinalRoomList(count)
    state.isShowRoomList = false
    // At once: the availability's reply may be lost or overtaken, and the verdict would keep the guests who have gone.
    if (isFewer) void checkStandard()
    return CheckRoomListNum(count)
  }

  function isArrivalAhead() {
    if (stay.IsInternational || !isArrivalOver(offeredAt, state.arrival)) return true
    void CheckRoomListNum(stay.selectedNum)
    tellArrivalOver()
    return false
  }

  function changeWish(wish: Partial<typeof state>) {
    Object.assign(state, wish)
    return CheckRoomListNum(stay.selectedNum, true)
  }

  return reactive({
    ...toRefs(state),
    roomList,
    beds: computed(() =>
      (stay.bookNumData?.SpecialOptionList ?? []).map(bed => ({ ...bed, IsSelect: isSameId(bed.Id, state.bedLike?.Id) }))),
    arrivals: computed(() =>
      (stay.bookNumData?.LastArrivalDateTimeList ?? []).map(time => ({ ...time, IsSelect: time.Time === state.arrival?.Time }))),
    isPriceSettled: price.isPriceSettled,
    isArrivalAhead,
    creatInternatinalRoomList,
    CheckRoomListNum,
    selectRoom,
    selectArriveTime: (arrival: ArrivalTime) => changeWish({ arrival }),
    selectBedType: (bedLike: BedOption) => changeWish({ bedLike }),
  })
}
export type Rooms = ReturnType<typeof roomsMixin>
