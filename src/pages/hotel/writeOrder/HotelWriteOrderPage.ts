import { computed, reactive, ref, toRefs, watch } from 'vue'
import { onLoad, onShow, usePage } from '@/kit/page'
import { callPhone } from '@/common/app'
import { inChannel } from '@/common/channels'
import { isSameId } from '@/common/endpoint'
import { GetBookingPageInfos } from '@/common/endpoints/hotel/booking'
import type { BookingInfo } from '@/common/endpoints/hotel/bookingTypes'
import { Toast } from '@/common/feedback'
import { need } from '@/mixins/orderForm/applicationRules'
import { turn, unjudged } from '@/mixins/orderForm/entries'
import { guestsMixin } from './guests'
import { roomsMixin } from './rooms'
import { stayMixin } from './stay'
import { hotelSubmission1Mixin } from './hotelSubmission1'

/** The coupons of a stay abroad are a product of their own. */
const hotelAbroad = 11
const noApplication = '请提供有效的出差单号'

/** The first generation's hotel form; with the flag, that of an enterprise that books through its finance system. */
export function HotelWriteOrderPage(isFinance = false) {
  const page = usePage()
  const { kit, stay } = stayMixin(isFinance)
  const { takeLastGuest, areCorrected, checkHotelCanSetOrder, ...guests } = guestsMixin(kit, stay)
  const rooms = roomsMixin(kit, stay, checkHotelCanSetOrder)
  const { HotelId, ArrivalDate, DepartureDate, PolicyPriceInfo, SupplierType } = stay.record ?? {}
  /** Why nothing can be booked here. */
  const obstacle = ref('')

  async function getSubmitInfo(): Promise<void> {
    if (!HotelId) return
    const trip = { IsTravelBussiness: kit.isTravelBussiness, ExternalId: kit.ProcessInstanceId }
    const params = { HotelId, ArrivalDate, DepartureDate, PolicyPriceInfo, SupplierType, ...trip, ...stay.party }
    const reply = await kit.verify('bookingInfo', GetBookingPageInfos, params, {
      retry: getSubmitInfo,
      onRefused: ({ Msg }) => stay.giveUp(Msg, '重选房型'),
    })
    if (!reply) return
    const info = reply.Data ?? {}
    const isChannelsOwn = !isFinance && kit.isPlatformDistribution > 0 && !kit.isZorvelTravelStandard
    if (isChannelsOwn && !kit.ProcessInstanceId && info.NeedTravelForm === need.required) Toast(obstacle.value = noApplication)
    else await loadSubmitInfoData(info)
  }
  onLoad(getSubmitInfo)

  function loadSubmitInfoData(info: BookingInfo) {
    const { LastOrderCustomers: personList, IsCanChangeTravel, HotelGiftPackageInfo: gift } = info
    page.title = info.HotelName || page.title
    stay.submitInfoData = { ...info, LastBookContactPhone: info.LastBookContactPhone ?? '' }
    stay.isCanSelfPaid = !!info.IsCanSelfPaid
    stay.excellentInfo = gift?.ProductId ? gift : undefined
    kit.NeedTravelForm = info.NeedTravelForm ?? need.none
    kit.IsCanChangeTravel = !!IsCanChangeTravel
    kit.takeAttribution(info)
    kit.financeInit(info)

    const trip = { departDate: ArrivalDate, BackDate: DepartureDate, OrgCity: '', DstCity: info.CityName }
    void kit.GetExternalOrder({ ...trip, personList, IsAll: false, ProductType: kit.productType, IsCanChangeTravel })
    // Who comes back to his own guests must not send this one in their place.
    if (!kit.isRestoring()) takeLastGuest(personList?.[0])
    if (info.IsCanUseCoupon) void getCouponDetail()
    return rooms.CheckRoomListNum()
  }

  const getCouponDetail = () => kit.getCouponDetail({
    ProductType: stay.IsInternational ? hotelAbroad : kit.productType,
    StartDate: ArrivalDate,
    EndDate: DepartureDate,
    PolicyId: PolicyPriceInfo?.PolicyId,
    IsCanUseSupplierCoupon: !!stay.roomItem?.IsCanUseSupplierCoupon,
  })

  onShow(() => areCorrected() ? checkHotelCanSetOrder() : undefined)
  // The guests are judged with it, also when the form has chosen it by itself.
  watch(() => kit.couponId, () => void checkHotelCanSetOrder())

  /** By their rooms. */
  const enteredGuests = () => Object.fromEntries(stay.internationalRoomList.map(room => [room.roomId, unjudged(room.personList)]))
  kit.keepFields(rooms, ['bedLike'])
  kit.keepFields(rooms, ['arrival'])
  kit.keep('phone', () => stay.submitInfoData?.LastBookContactPhone, phone => void (stay.submitInfoData!.LastBookContactPhone = phone))
  kit.keep('gift', () => stay.chosenGift?.ProductId ?? 0, (id) => {
    if (stay.excellentInfo) stay.excellentInfo.IsSelected = isSameId(stay.excellentInfo.ProductId, id)
  })
  kit.keep('roomCount', () => stay.selectedNum, rooms.creatInternatinalRoomList)
  kit.keep('guests', enteredGuests, (kept) => {
    for (const room of stay.internationalRoomList) room.personList = kept[room.roomId] ?? []
    void rooms.CheckRoomListNum(stay.selectedNum, true)
  }, turn.loaded, true)
  kit.keep('payer', () => stay.overPayType, payType => stay.canChoosePayer && (stay.overPayType = payType), turn.checked)

  function checkPake() {
    stay.excellentInfo!.IsSelected = !stay.chosenGift
    return checkHotelCanSetOrder()
  }

  return reactive({
    ...toRefs(stay),
    ...toRefs(rooms),
    ...guests,
    ...hotelSubmission1Mixin(kit, stay, rooms),
    kit,
    obstacle,
    needServicePhone: computed(() => isFinance || !inChannel('withoutServicePhone', kit.refId)),
    checkPake,
    callUp: () => callPhone(stay.submitInfoData?.ServicePhone ?? ''),
  })
}
export type HotelForm1 = ReturnType<typeof HotelWriteOrderPage>

export const HotelFinanceWriteOrderPage = () => HotelWriteOrderPage(true)
