import { reactive } from 'vue'
import { onLoad, usePage } from '@/kit/page'
import { getHotelSearch } from '@/common/hotel/search'
import { searchRecommendedCity } from '@/common/hotel/searchForm'
import { changeSettings, isBusinessBooking } from '@/common/settings'
import { hotelListMixin } from '@/mixins/hotel/list/hotelList'

/** The second generation's hotel list, which every search abroad reaches. */
export function HotelList2Page() {
  const { query } = usePage()
  const hotels = hotelListMixin(2)
  const { isInternational, pickOn } = hotels

  onLoad(() => {
    changeSettings({ isHotelDetailBack: false })
    if (query['from-private-recommend']) searchRecommendedCity(isInternational.value)
    hotels.loadParam(getHotelSearch(isInternational.value))
    return Promise.all([hotels.GetSearchParamData(), hotels.getList()])
  })

  return reactive({
    ...hotels,
    /** 1: books with points. */
    ispoint: Number(query.ispoint ?? 0),
    bookingMethod: Number(isBusinessBooking()),
    getDest: () =>
      pickOn('/pages/product3.0/hotel/destination/city', { isInternational: Number(isInternational.value), internationalFlag: 2 }),
    checkBusiness: () => pickOn('/pages/product2.0/hotel/business/business', { isInternational: isInternational.value }),
  })
}
