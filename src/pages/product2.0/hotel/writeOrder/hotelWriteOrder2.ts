import { computed, reactive, toRefs } from 'vue'
import { onLoad, usePage } from '@/kit/page'
import { isSameId } from '@/common/endpoint'
import { type BedOption, type BookingInfo, displayControl, type PolicyPriceInfo } from '@/common/endpoints/hotel/bookingTypes'
import { Toast } from '@/common/feedback'
import { bookedRoom } from '@/common/hotel/orderHandOver'
import { getHotelSearch } from '@/common/hotel/search'
import { pick } from '@/common/utils/pick'
import { availabilityMixin } from '@/mixins/hotel/order/availability'
import { loadBookingInfo, takeBookingInfo } from '@/mixins/hotel/order/bookingInfo'
import { hotelFormMixin } from '@/mixins/hotel/order/hotelForm'
import { priceChangeMixin } from '@/mixins/hotel/order/priceChange'
import { type OrderRate, summaryFields, withShownStay } from '@/mixins/hotel/order/rate'
import { upgradeMixin } from '@/mixins/hotel/order/upgrade'
import { writeOrder2Mixin } from '@/mixins/orderForm/v2/writeOrder2'
import { hotelSubmission2Mixin } from './hotelSubmission2'

/** Joins the concerns of a hotel order as the second generation has them, and runs its loading and its returns from the pickers. */
export function hotelWriteOrder2Mixin() {
  const page = usePage()
  const { kit, steps, order, price, guests, standard, followPickers, setGiftValidata, checkGift } = hotelFormMixin(writeOrder2Mixin)
  const { quoted, isPriceSettled } = priceChangeMixin(kit, order, steps, kit.backDetail)
  const availability = availabilityMixin(kit, order, guests, { ...steps, quoted, expired: message => order.giveUp(message, '确定') })
  const upgrade = upgradeMixin(kit, order, availability, getSubmitInfo)
  const submission = hotelSubmission2Mixin({ kit, order, guests, availability, standard, upgrade, isPriceSettled })

  const booked = bookedRoom.take()
  let bookingInfoRequest: Promise<void> | undefined

  // ---- loading

  onLoad(() => {
    if (!booked?.HotelId || !booked.PolicyPriceInfo) return
    const { PolicyId, UnitPrice } = booked.PolicyPriceInfo
    order.hotelPolicyInfo = withShownStay(booked, kit.isInternational)
    order.unitPrice = UnitPrice
    order.canBookMinCount = booked.minCount || 1
    order.internationalRooms = getHotelSearch(true).rooms ?? []
    order.selectedNum = Math.max(kit.isInternational ? order.internationalRooms.length : 1, order.canBookMinCount)

    const { ArrivalDate: StartDate, DepartureDate: EndDate, IsCanUseSupplierCoupon } = booked
    return Promise.all([
      getSubmitInfo(),
      kit.showAfter(availability.orderInspect().then(() => kit.isOpen() && !kit.isInternational ? upgrade.getUpgradeRoom() : undefined)),
      !kit.isInternational && kit.getCouponDetail({ StartDate, EndDate, PolicyId, IsCanUseSupplierCoupon }),
      setGiftValidata(),
    ])
  })

  /** It leaves the price alone: that is for the availability check to say. */
  function initRoomDetailInfo(rate: OrderRate) {
    order.hotelPolicyInfo = withShownStay({ ...order.hotelPolicyInfo, ...pick(rate, summaryFields) }, kit.isInternational)
  }

  function getSubmitInfo(priceInfo?: PolicyPriceInfo): Promise<void> {
    return bookingInfoRequest = loadBookingInfo(kit, order, takeSubmitInfo, priceInfo, '重选房型')
  }

  function takeSubmitInfo(info: BookingInfo) {
    const turnsOutAbroad = !kit.isInternational && !!info.IsInternational
    // This form asks for the applications and for the reason alike.
    takeBookingInfo(kit, order, { ...info, IsNeedBookReason: false })
    kit.financeInit(info)
    if (info.HotelName) page.title = info.HotelName
    const [roomItem] = info.RoomPriceList ?? []
    if (roomItem) {
      initRoomDetailInfo({ ...roomItem, RuleInfos: info.RuleInfos })
      order.hotelPolicyInfo.IsCanUseSupplierCoupon = roomItem.IsCanUseSupplierCoupon
      order.canBookMinCount = roomItem.MinCount || 1
      order.roomTotalCount ||= roomItem.MaxCount ?? 0
    }
    const hasTooFewRooms = order.selectedNum < order.canBookMinCount
    guests.setRoomCount(order.selectedNum)
    // Abroad only the service knows the total.
    if (turnsOutAbroad || (hasTooFewRooms && kit.isInternational)) void availability.orderInspect()
  }

  // ---- the user's choices

  followPickers(() => availability.orderInspect(), () => kit.isApplicationFixed)

  function selectRoom(step: 'reduce' | 'plus') {
    const { selectedNum, canBookMinCount, roomTotalCount } = order
    if (!availability.availHotelBookingLoaded) return
    if (step === 'reduce' && selectedNum <= canBookMinCount) return Toast(`最少预订${selectedNum}间`)
    if (step === 'plus' && selectedNum >= roomTotalCount) return Toast(`最多预订${selectedNum}间`)
    void availability.selectRoom(selectedNum + (step === 'plus' ? 1 : -1))
  }

  /** When the service does not grant the other room, the form returns to the one that its total is for. */
  async function toggleUpgrade() {
    await Promise.all([upgrade.toggleUpgrade(), bookingInfoRequest])
    if (kit.isOpen() && ['bookingInfo', 'availability'].some(kind => kit.hasFailedCheck(kind))) await upgrade.toggleUpgrade()
  }

  const specialOptionList = computed(() =>
    order.bookNumData?.SpecialOptionList?.map(bed => ({ ...bed, IsSelect: isSameId(bed.Id, availability.checkBedLikeItem?.Id) })) ?? [])

  function changeBed(bed: BedOption) {
    availability.checkBedLikeItem = bed
    if (order.displays(displayControl.bedChoice)) void availability.orderInspect()
  }

  return reactive({
    ...toRefs(order),
    ...toRefs(guests),
    ...toRefs(availability),
    ...toRefs(upgrade),
    ...submission,
    kit,
    bill: computed(() => price.bill),
    specialOptionList,
    selectRoom,
    toggleUpgrade,
    changeBed,
    checkGift,
  })
}
