import { computed, reactive, ref } from 'vue'
import { navigateBack, navigateTo, redirectTo, usePage } from '@/kit/page'
import { abroadHotelRoomPrice, GetRoomList } from '@/common/endpoints/hotel/rooms'
import { inform } from '@/common/feedback'
import { globalData } from '@/common/globalData'
import { showReviews } from '@/common/hotel/reviews'
import { changeHotelSearch, countPersons, getHotelSearch } from '@/common/hotel/search'
import { ask } from '@/common/request'
import { pick } from '@/common/utils/pick'
import type { HotelRoom } from '@/components/hotel/roomsAndAdults'
import { olderDetailMixin, type RoomQuestion } from '@/mixins/hotel/detail/olderDetail'
import { isSoldOut, type OlderRate } from '@/mixins/hotel/detail/olderRooms'
import { supplierOfferMixin } from '@/mixins/hotel/hotelInfo'
import { type OrderRate, summaryFields } from '@/mixins/hotel/order/rate'
import { pictureHeaderMixin } from '@/mixins/hotel/pictureHeader'

/** One hotel, mostly one abroad, with its rooms, from which a rate is booked. */
export function HotelDetail2Page() {
  const { query } = usePage()
  const ispoint = Number(query.ispoint) || 0
  const opensAbroad = query.isInternational === '1'
  const { Latitude: Lat = null, Longitude: Lon = null } = globalData.HotelTempLocation ?? {}

  if (opensAbroad && !getHotelSearch(true).rooms?.length) changeHotelSearch({ rooms: [{ personCount: 1 }] }, true)
  const internationalRooms = ref(getHotelSearch(opensAbroad).rooms ?? [{ personCount: 2 }])

  const detail = olderDetailMixin({
    isInternational: opensAbroad,
    listsUndiscountedAbroad: true,
    askRooms,
    loadMore: (): unknown => Promise.all([offer.initBindInfo(), offer.getBindCtripCouponConfig()]),
  })
  const { HotelId, detailData, roomList, isInternational } = detail
  const header = pictureHeaderMixin(() => detail.imageList.value)
  const offer = supplierOfferMixin(HotelId)

  function askRooms({ params, isInternational }: RoomQuestion) {
    changeHotelSearch({ Date: [params.ArrivalDate, params.DepartureDate] }, isInternational)
    const asked = { ...params, Lon, Lat, SearchTrack: detail.opened?.track ?? null }
    if (!isInternational) return ask(GetRoomList, { ...asked, roomOccupancyList: [] })
    const roomOccupancyList = internationalRooms.value
      .map(({ personCount }, index) => ({ adultCount: personCount, childAges: [], roomIndex: index + 1 }))
    return ask(abroadHotelRoomPrice, { ...asked, roomOccupancyList })
  }

  function saveInternationalHotelPerson(rooms: HotelRoom[]) {
    internationalRooms.value = rooms
    changeHotelSearch({ rooms }, true)
    return detail.getList()
  }

  function toCreateOrder(rate: OlderRate) {
    if (detail.isFilterHotel.value) return void inform('根据贵司政策，您不能预订该酒店。', '确定')
    if (rate.IsFilterRoom) return void inform('根据贵司政策，您不能预订该房型。', '确定')
    if (isSoldOut(rate)) return
    // The form books for the persons whose price has been shown.
    if (isInternational.value) changeHotelSearch({ rooms: internationalRooms.value }, true)
    const openForm = () =>
      navigateTo('/pages/product2.0/hotel/writeOrder/writeOrder', { ispoint, isInternational: Number(isInternational.value) })
    detail.book(rate, openForm, {
      ...pick(rate as OrderRate, summaryFields),
      minCount: rate.MinAmount || 1,
      IsCanUseSupplierCoupon: rate.IsCanUseSupplierCoupon,
    })
  }

  const { frompage } = query
  return reactive({
    ...detail,
    ...header,
    ...offer,
    ispoint,
    internationalRooms,
    personCount: computed(() => countPersons(internationalRooms.value)),
    saveInternationalHotelPerson,
    toCreateOrder,
    handleRemark: () => showReviews(HotelId, detailData.value, roomList.value),
    navback: () => frompage === 'paysuccess' ? redirectTo('/pages/product3.0/hotel/list/list', { frompage }) : navigateBack(),
  })
}

export type HotelDetail2 = ReturnType<typeof HotelDetail2Page>
