import { reactive, ref } from 'vue'
import { onEvent } from '@/kit/events'
import { navigateBack, navigateTo, onLoad, onShow, redirectTo, usePage } from '@/kit/page'
import { pageTimers } from '@/kit/timers'
import { openCustomerService } from '@/common/customerService'
import { GetHotelLastOrderCustomerInfo } from '@/common/endpoints/hotel/booking'
import type { LastGuest } from '@/common/endpoints/hotel/bookingTypes'
import { globalData } from '@/common/globalData'
import { showReviews } from '@/common/hotel/reviews'
import { getHotelSearch } from '@/common/hotel/search'
import { checkPrivilegeStaff, loginInit, refreshCustomerBaseInfo } from '@/common/members/memberExtras'
import { productTypeConfig } from '@/common/products'
import { askForMember, GetResultState } from '@/common/request'
import { $Sensors } from '@/common/analytics/sensors'
import { GetSettings } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { hotelInfoMixin, supplierOfferMixin } from '@/mixins/hotel/hotelInfo'
import { hotelListPage } from '@/mixins/hotel/nearbyHotels'
import { pictureHeaderMixin } from '@/mixins/hotel/pictureHeader'
import { hotelDetail3Mixin, untilRoomsRest } from '@/mixins/hotel/roomList'

/** ms: what the first screen does not need waits for the rooms, but no longer than this. */
const longestWait = 500

/** One hotel with its rooms, from which a rate is booked. */
export function HotelDetail3Page() {
  const { frompage, standardAmount } = usePage().query
  const StandardAmount = Number(standardAmount) || 0
  const { Latitude: Lat = null, Longitude: Lon = null } = globalData.HotelTempLocation ?? {}

  const hotel = hotelInfoMixin()
  const { HotelId, detailData } = hotel
  const header = pictureHeaderMixin(() => hotel.imageList.value)
  const offer = supplierOfferMixin(HotelId, 'hotelInfo', hotel.opened)
  let lastGuests: LastGuest[] | undefined
  const rooms = hotelDetail3Mixin({
    hotel: () => ({ ...detailData.value, HotelId }),
    StandardAmount: () => StandardAmount,
    opened: () => hotel.opened,
    lastGuests: () => lastGuests,
    origin: () => ({ Lat, Lon, SearchTrack: hotel.opened?.track ?? null }),
  })
  /** While the hotel's pictures are viewed: the first one, or an empty text. */
  const currentHotelImgSrc = ref<string>()

  const timers = pageTimers()
  /** Never ends for a page that was left. */
  const pause = (ms: number) => new Promise<void>(resolve => timers.after(ms, resolve))

  onLoad(() => {
    rooms.initOnLoad()
    if (!hotel.isValid) return hotel.refuseId()
    useCommonStore().resetNvPopupShowNum()
    const listed = rooms.getList()
    // What stands above the rooms comes with them, so that no button moves under the finger.
    return Promise.all([listed, hotel.getHotelDetail(), offer.initBindInfo(), loadRest(listed)])
  })

  async function loadRest(listed: Promise<unknown>) {
    await Promise.race([listed.then(() => pause(untilRoomsRest)), pause(longestWait)])
    await Promise.all([hotel.getHotelImgList(), offer.getBindCtripCouponConfig(), prepareBooking()])
  }

  let areOutdated = false
  onEvent('roomsOutdated', () => void (areOutdated = true))
  onShow(() => {
    if (!hotel.isValid) return
    const mustReload = areOutdated || rooms.isOutdated()
    areOutdated = false
    if (mustReload) rooms.initOnLoad()
    if (rooms.followDay() || mustReload) return Promise.all([rooms.getList(), mustReload && offer.initBindInfo()])
  })

  /** What the order form will want to know. */
  async function prepareBooking() {
    const { CustomerDepartmentList, isPrivilegeStaffs, ProcessInstanceId: ExternalId = '' } = GetSettings()
    if (!CustomerDepartmentList?.length) void refreshCustomerBaseInfo()
    if (!isPrivilegeStaffs) void checkPrivilegeStaff()
    loginInit()
    const { fullStart: ArrivalDate, fullEnd: DepartureDate } = rooms.hotelShowDate
    const CityName = detailData.value.City?.Name || getHotelSearch().CityName
    const reply = await askForMember(GetHotelLastOrderCustomerInfo, { HotelId, ArrivalDate, DepartureDate, ExternalId, CityName })
    if (GetResultState(reply)) lastGuests = reply!.Data?.LastOrderCustomers ?? []
  }

  function checkPhoto(Src = '') {
    $Sensors.clickTrack('hotel_detail_hotel_pic_click', '酒店_详情页_查看图片')
    if (hotel.imageList.value.length) currentHotelImgSrc.value = Src
  }

  const handleJumpOnlineService = () => openCustomerService({
    productType: productTypeConfig.hotel,
    hotelInfo: {
      PriceGuaranteeFlag: hotel.listed.PriceGuaranteeFlag,
      hotelName: detailData.value.HotelName,
      cityName: detailData.value.City?.Name ?? '',
      standardAmount: GetSettings().isPrivilegeStaffs ? '统一代订人不受差标限制' : StandardAmount,
    },
  })

  return reactive({
    ...hotel,
    ...header,
    ...offer,
    rooms,
    currentHotelImgSrc,
    checkPhoto,
    handleRemark: () => showReviews(HotelId, detailData.value, rooms.roomList),
    handleJumpOnlineService,
    toMap: () => navigateTo('/pages/hotel/detail/addressDetail', { HotelId }),
    back: () => frompage === 'paysuccess' ? redirectTo(hotelListPage, { frompage }) : navigateBack(),
  })
}

export type HotelDetail = ReturnType<typeof HotelDetail3Page>
