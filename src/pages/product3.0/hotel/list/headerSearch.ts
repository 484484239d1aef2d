import { computed, reactive, type Ref, shallowRef, watch } from 'vue'
import { navigateTo, onShow } from '@/kit/page'
import { getHotelSearch } from '@/common/hotel/search'
import type { HotelSearchData } from '@/common/hotel/types'
import { $Sensors } from '@/common/analytics/sensors'
import { changeSettings } from '@/common/settings'
import { hotelStayMixin } from '@/mixins/hotel/hotelStay'
import { searchPanel } from './hotelFilter3'

interface HeaderHost {
  /** The panel that is open. */
  screenType: Ref<number>
  CityName(): string
  Date(): string[]
  /** `picked` is the search that the city page has made, if it was asked. */
  confirm(Date: string[], picked?: HotelSearchData): Promise<void>
}

/** Another city and other days, which count only when they are confirmed. */
export function headerSearch(host: HeaderHost) {
  const picked = shallowRef<HotelSearchData>()
  const pickedStay = reactive(hotelStayMixin())

  watch(host.screenType, (opened) => {
    if (opened !== searchPanel) return
    picked.value = undefined
    pickedStay.getSystemTime(host.Date())
    $Sensors.clickTrack('hotel_list_search_popup_click', '酒店_列表页_搜索弹窗')
  })

  /** The city page writes its choice straight to the stored search, so that is put back on return. */
  let before: HotelSearchData | undefined
  function getDest() {
    before = getHotelSearch()
    navigateTo('/pages/product3.0/hotel/destination/city', { isInternational: 0, internationalFlag: 1 })
  }

  onShow(() => {
    if (!before) return
    const search = getHotelSearch()
    changeSettings({ HotelSearchData: before })
    if (JSON.stringify(search) !== JSON.stringify(before)) picked.value = search
    before = undefined
  })

  return {
    pickedStay,
    /** The city, with the part of it that was picked. */
    maskText: computed(() => {
      const { CityName, IndexKey } = picked.value ?? { CityName: host.CityName() }
      return [CityName, IndexKey?.Name].filter(Boolean).join(' ,')
    }),
    getDest,
    headerSearchConfirm: () => host.confirm(pickedStay.Date, picked.value),
  }
}
