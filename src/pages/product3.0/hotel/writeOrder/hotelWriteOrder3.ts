import { reactive, toRefs, watchEffect } from 'vue'
import { onLoad } from '@/kit/page'
import { inChannel } from '@/common/channels'
import type { BookingInfo, HotelOrderRequest, PolicyPriceInfo } from '@/common/endpoints/hotel/bookingTypes'
import { bookedRoom } from '@/common/hotel/orderHandOver'
import { getHotelSearch } from '@/common/hotel/search'
import { isPrivileged } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { availabilityMixin } from '@/mixins/hotel/order/availability'
import { loadBookingInfo, requestLastGuests, takeBookingInfo } from '@/mixins/hotel/order/bookingInfo'
import { hotelFormMixin } from '@/mixins/hotel/order/hotelForm'
import { priceChangeMixin } from '@/mixins/hotel/order/priceChange'
import { type OrderRate, withShownStay } from '@/mixins/hotel/order/rate'
import { hotelSubmissionMixin } from '@/mixins/hotel/order/hotelSubmission'
import { upgradeMixin } from '@/mixins/hotel/order/upgrade'
import { orderFormKit } from '@/mixins/orderForm/orderFormKit'

/** Joins the concerns of a hotel order as the newest form has them, and runs its loading and its returns from the pickers. */
export function hotelWriteOrder3Mixin() {
  const store = useCommonStore()
  const { kit, steps, order, price, guests, standard, followPickers, setGiftValidata, checkGift } = hotelFormMixin(orderFormKit)
  const priceChange = priceChangeMixin(kit, order, steps)
  const availability = availabilityMixin(kit, order, guests, { ...steps, quoted: priceChange.quoted, expired: priceChange.expired })
  const upgrade = upgradeMixin(kit, order, availability, getSubmitInfo)
  const submission = hotelSubmissionMixin(kit, order, guests, availability, { isPriceSettled: priceChange.isPriceSettled, ownFields })

  const rate = bookedRoom.take()
  let reselectRoomType = false
  let IsFreeCancelReplace = false
  const isOftenBook = () => kit.bookType === 1

  function ownFields(): Partial<HotelOrderRequest> {
    const hasPayer = kit.canChoosePayer || (!!standard.PayTypeOptionsForExcessAmount && kit.overAmount > 0 && !guests.outsidersPersonCount)
    return {
      ...upgrade.chosenUpgrade && { PolicyPriceInfo: upgrade.chosenUpgrade },
      ...hasPayer && { IsSelfPaid: kit.isSelfPaid, ExcessAmount: kit.overAmount },
      ...inChannel('tracedVisits', kit.refId) && { ReqTraceId: store.QuvexTraceId || '' },
      SearchTrack: rate?.opened?.track ?? null,
      IsFreeCancelReplace,
    }
  }

  // ---- loading

  // May become known after the form has opened.
  watchEffect(() => (order.IsPrivilegeStaffs = isPrivileged()))

  onLoad((query) => {
    if (!rate?.HotelId) return
    reselectRoomType = Number(query.reselectRoomType) === 1
    IsFreeCancelReplace = Number(query.IsFreeCancelReplace) === 1
    order.StandardAmount = rate.standardAmount || 0
    const { personRooms = [] } = getHotelSearch()
    // Only the search abroad keeps its rooms apart; the newest hotel page has one record for all hotels.
    order.internationalRooms = kit.isInternational
      ? getHotelSearch(true).rooms ?? []
      : personRooms.map(({ NumberOfAdults: personCount }) => ({ personCount }))
    order.hotelPolicyInfo = rate
    if (isOftenBook()) return getSubmitInfo()

    order.selectedNum = order.internationalRooms.length || 1
    if (rate.PolicyId) initRoomDetailInfo(rate)
    return Promise.all([getSubmitInfo(), kit.showAfter(togetherCallWithGetSubmitInfo())])
  })

  function initRoomDetailInfo(rate: OrderRate) {
    order.hotelPolicyInfo = withShownStay(rate, kit.isInternational)
    order.canBookMinCount = rate.MinAmount || 1
    order.selectedNum = Math.max(order.selectedNum, order.canBookMinCount)
    priceChange.setUnitPrice(rate.SalesPrice ?? 0)
  }

  function getSubmitInfo(priceInfo?: PolicyPriceInfo): Promise<void> {
    return loadBookingInfo(kit, order, (info) => {
      if (isOftenBook() && !disposePolicyInfo(info.RoomPolicyInfo)) return
      const turnsOutAbroad = !kit.isInternational && !!info.IsInternational
      takeBookingInfo(kit, order, info)
      if (isOftenBook() && !upgrade.chosenUpgrade) void kit.showAfter(togetherCallWithGetSubmitInfo())
      order.roomTotalCount ||= order.hotelPolicyInfo.RemainingRoomCount ?? 0
      guests.setRoomCount(order.selectedNum)
      // Rooms abroad are asked for elsewhere than at home.
      if (turnsOutAbroad && !isOftenBook()) void availability.orderInspect()
      void getLastOrderCustomers()
    }, priceInfo)
  }

  /** Takes the rate that the service has found for a quick booking; false when it has found none. */
  function disposePolicyInfo(room: BookingInfo['RoomPolicyInfo']) {
    initRoomDetailInfo({
      ...order.hotelPolicyInfo,
      ...room,
      ...room && { PolicyPriceInfo: { PolicyId: room.PolicyId, UnitPrice: room.SalesPrice }, ImageSrc: room.Logo, Name: room.RoomName },
    })
    return !!room?.PolicyId
  }

  async function getLastOrderCustomers() {
    const known = isOftenBook() || reselectRoomType ? undefined : rate?.lastGuests
    guests.takeLastGuests(known ?? await requestLastGuests(kit, order))
  }

  /** What can be asked as soon as the rate is known. */
  function togetherCallWithGetSubmitInfo(): Promise<unknown> {
    return Promise.all([
      availability.orderInspect().then(() => kit.isOpen() && !kit.isInternational ? upgrade.getUpgradeRoom() : undefined),
      !kit.isInternational && getCouponList(),
      setGiftValidata(),
    ])
  }

  function getCouponList() {
    const { ArrivalDate, DepartureDate, PolicyId, IsCanUseSupplierCoupon } = order.hotelPolicyInfo
    const stay = { StartDate: ArrivalDate, EndDate: DepartureDate, PolicyId, IsCanUseSupplierCoupon }
    return kit.getCouponDetail(stay, standard.validataStandard)
  }

  followPickers(() => availability.orderInspect())

  return reactive({
    ...toRefs(order),
    ...toRefs(price),
    ...toRefs(guests),
    ...toRefs(standard),
    ...toRefs(priceChange),
    ...toRefs(availability),
    ...toRefs(upgrade),
    ...toRefs(submission),
    kit,
    checkGift,
  })
}
