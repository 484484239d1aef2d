import { reactive, toRefs } from 'vue'
import { navigateTo, onLoad, pages, usePage } from '@/kit/page'
import { getHotelSearch } from '@/common/hotel/search'
import { productTypeConfig } from '@/common/products'
import { changeSettings } from '@/common/settings'
import { useTrip } from '@/common/trip'
import { hotelListMixin } from '@/mixins/hotel/list/hotelList'

/** The first generation's hotel list. */
export function HotelListPage() {
  const page = usePage()
  const hotels = hotelListMixin(1)

  onLoad(async () => {
    changeSettings({ isHotelDetailBack: false })
    hotels.loadParam(getHotelSearch(hotels.isInternational.value))
    // The filters may bring a coupon's chip, which the first search must carry.
    await hotels.GetSearchParamData()
    if (pages.includes(page)) await hotels.getList()
  })

  return reactive({
    ...hotels,
    ...toRefs(useTrip()),
    checkBusiness: () => hotels.pickOn('/pages/hotel/business/business', { type: 1 }),
    checkRule: () => navigateTo('/pages/my2.0/queryStandard/queryStandard', { type: productTypeConfig.hotel }),
  })
}
