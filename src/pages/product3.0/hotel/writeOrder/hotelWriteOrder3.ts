import { reactive, toRefs } from 'vue'
import { onLoad, onShow } from '@/kit/page'
import { deployment } from '@/common/deployment'
import type { BookingInfo, HotelOrderRequest, PolicyPriceInfo } from '@/common/endpoints/hotel/bookingTypes'
import type { SearchTrack } from '@/common/endpoints/hotel/rooms'
import { globalData } from '@/common/globalData'
import { getHotelSearch } from '@/common/hotel/search'
import { sethotelConditions } from '@/common/hotel/searchTrack'
import { productTypeConfig, publicConfigKey } from '@/common/products'
import { changeSettings, GetSettings } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { availabilityMixin } from '@/mixins/hotel/order/availability'
import { loadBookingInfo, requestLastGuests, takeBookingInfo } from '@/mixins/hotel/order/bookingInfo'
import { guestsMixin } from '@/mixins/hotel/order/guests'
import { type HotelFormSteps, hotelOrderMixin } from '@/mixins/hotel/order/hotelOrder'
import { hotelPriceMixin } from '@/mixins/hotel/order/price'
import { priceChangeMixin } from '@/mixins/hotel/order/priceChange'
import { type OrderRate, withShownStay } from '@/mixins/hotel/order/rate'
import { hotelStandardMixin } from '@/mixins/hotel/order/standard'
import { hotelSubmissionMixin } from '@/mixins/hotel/order/submission'
import { upgradeMixin } from '@/mixins/hotel/order/upgrade'
import { GetEnterpriseConfig } from '@/mixins/member/enterpriseConfig'
import { subPage } from '@/mixins/orderForm/booking'
import type { CouponTerms } from '@/mixins/orderForm/host'
import { orderFormKit } from '@/mixins/orderForm/orderFormKit'

/** Joins the concerns of a hotel order as the newest form has them, and runs its loading and its returns from the pickers. */
export function hotelWriteOrder3Mixin() {
  const store = useCommonStore()
  const steps: HotelFormSteps = {
    calculateTotalPrice: () => price.calculateTotalPrice(),
    validataStandard: clearMessages => standard.validataStandard(clearMessages),
  }
  const kit = orderFormKit({
    productType: productTypeConfig.hotel,
    reprice: steps.calculateTotalPrice,
    validataStandard: steps.validataStandard,
    validataPassengers: (permissions): void => guests.validataPassengers(permissions),
    mayPaySelf: (): boolean => guests.insidersPersonCount > 0 && !guests.outsidersPersonCount,
    beforeBack: () => void (globalData.reloadRoomList = true),
    couponTerms,
  })
  const order = hotelOrderMixin(kit)
  const price = hotelPriceMixin(kit, order)
  const guests = guestsMixin(kit, order, steps)
  const standard = hotelStandardMixin(kit, order, guests, steps)
  const priceChange = priceChangeMixin(kit, order, steps)
  const availability = availabilityMixin(kit, order, guests, { ...steps, quoted: priceChange.quoted, expired: priceChange.expired })
  const upgrade = upgradeMixin(kit, order, availability, getSubmitInfo)
  const submission = hotelSubmissionMixin(kit, order, guests, availability, { isPriceSettled: priceChange.isPriceSettled, ownFields })

  let reselectRoomType = false
  let IsFreeCancelReplace = false
  let giftNeedValidata = false
  let staticData: SearchTrack | null = null
  const isOftenBook = () => kit.bookType === 1

  function couponTerms(): CouponTerms {
    const { PolicyId, IsCanUseSupplierCoupon } = order.hotelPolicyInfo
    return { policyId: PolicyId, isCanUseSupplierCoupon: IsCanUseSupplierCoupon, memberOrPactType: order.memberOrPactType }
  }

  function ownFields(): Partial<HotelOrderRequest> {
    const hasPayer = !!standard.PayTypeOptionsForExcessAmount && kit.overAmount > 0 && !guests.outsidersPersonCount
    return {
      ...upgrade.chosenUpgrade && { PolicyPriceInfo: upgrade.chosenUpgrade },
      ...hasPayer && { IsSelfPaid: kit.isSelfPaid, ExcessAmount: kit.overAmount },
      ...kit.refId === deployment.quvexRefId && { ReqTraceId: store.QuvexTraceId || '' },
      SearchTrack: staticData,
      IsFreeCancelReplace,
    }
  }

  // ---- loading

  onLoad((query) => {
    const { HotelWriteOrderParmer: rate, isPrivilegeStaffs } = changeSettings({ ExternalOrderTravelPassengers: [] })
    if (!rate?.HotelId) return
    reselectRoomType = Number(query.reselectRoomType) === 1
    IsFreeCancelReplace = Number(query.IsFreeCancelReplace) === 1
    order.IsPrivilegeStaffs = !!isPrivilegeStaffs
    order.internationalRooms = getHotelSearch(true).rooms ?? []
    order.hotelPolicyInfo = rate
    if (isOftenBook()) return getSubmitInfo()

    order.selectedNum = (kit.isInternational ? order.internationalRooms : getHotelSearch().personRooms)?.length || 1
    if (rate.PolicyId) initRoomDetailInfo(rate)
    return Promise.all([getSubmitInfo(), togetherCallWithGetSubmitInfo()])
  })

  function initRoomDetailInfo(rate: OrderRate) {
    order.hotelPolicyInfo = withShownStay(rate, kit.isInternational)
    order.canBookMinCount = rate.MinAmount || 1
    priceChange.setUnitPrice(rate.SalesPrice ?? 0)
  }

  function getSubmitInfo(priceInfo?: PolicyPriceInfo): Promise<void> {
    return loadBookingInfo(kit, order, (info) => {
      if (isOftenBook() && !disposePolicyInfo(info.RoomPolicyInfo)) return
      takeBookingInfo(kit, order, info)
      if (isOftenBook() && !upgrade.chosenUpgrade) void togetherCallWithGetSubmitInfo()
      order.roomTotalCount ||= order.hotelPolicyInfo.RemainingRoomCount ?? 0
      guests.setRoomCount(Math.max(order.selectedNum, order.canBookMinCount))
      void getLastOrderCustomers()
      price.calculateTotalPrice()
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
    guests.takeLastGuests(isOftenBook() || reselectRoomType ? await requestLastGuests(kit, order) : GetSettings().HotelLastBookPersons)
  }

  /** What can be asked as soon as the rate is known. */
  function togetherCallWithGetSubmitInfo(): Promise<unknown> {
    staticData = sethotelConditions()
    return Promise.all([
      availability.orderInspect().then(() => kit.isOpen() && !kit.isInternational ? upgrade.getUpgradeRoom() : undefined),
      !kit.isInternational && getCouponList(),
      GetEnterpriseConfig(publicConfigKey.needGiftValidata).then(isOn => (giftNeedValidata = isOn)),
    ])
  }

  function getCouponList() {
    const { ArrivalDate, DepartureDate, PolicyId, IsCanUseSupplierCoupon } = order.hotelPolicyInfo
    return kit.getCouponDetail({ StartDate: ArrivalDate, EndDate: DepartureDate, PolicyId, IsCanUseSupplierCoupon }, () => {
      price.calculateTotalPrice()
      standard.validataStandard()
    })
  }

  // ---- the user's choices

  onShow(() => {
    const picker = kit.selectContentType
    const hasChanged = picker === subPage.travellers ? guests.takeChosenGuests() : kit.takeChoice()
    kit.selectContentType = subPage.none

    const needsInspection = picker === subPage.travellers
      ? guests.isEveryRoomTaken
      : picker === subPage.coupon && hasChanged && order.hotelPolicyInfo.IsCanUseSupplierCoupon
    if (needsInspection) void upgrade.inspectAgain()
    if (!kit.isTravelBussiness) guests.initHotelPerson([])
    else if (hasChanged) kit.passengerChangeValidate()
    price.calculateTotalPrice()
  })

  function checkGift() {
    if (order.excellentInfo) order.excellentInfo.IsSelected = !order.excellentInfo.IsSelected
    price.calculateTotalPrice()
    if (giftNeedValidata) standard.validataStandard()
  }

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
