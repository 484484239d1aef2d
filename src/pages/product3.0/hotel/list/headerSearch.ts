import { computed, reactive, type Ref, shallowRef, watch } from 'vue'
import { draft } from '@/kit/draft'
import type { HotelSearchData } from '@/common/hotel/types'
import { $Sensors } from '@/common/analytics/sensors'
import { hotelStayMixin } from '@/mixins/hotel/hotelStay'
import { pickerPage } from '@/mixins/pickers/picker'
import { searchPanel } from './hotelFilter3'

interface HeaderHost {
  /** The panel that is open. */
  screenType: Ref<number>
  CityName(): string
  Date(): string[]
  /** `picked` is the search that the city page has made, if it was asked. */
  confirm(Date: string[], picked?: HotelSearchData): Promise<void>
}

/** Another city and other days, which count only when they are confirmed. While they are chosen, they outlive the app. */
export function headerSearch(host: HeaderHost) {
  const picked = shallowRef<HotelSearchData>()
  const pickedStay = reactive(hotelStayMixin())
  const isOpen = () => host.screenType.value === searchPanel

  const kept = draft('headerSearch', () => isOpen() ? { Date: pickedStay.Date, picked: picked.value } : undefined)()
  if (kept) {
    host.screenType.value = searchPanel
    picked.value = kept.picked
    pickedStay.getSystemTime(kept.Date)
  }

  watch(host.screenType, () => {
    if (!isOpen()) return
    picked.value = undefined
    pickedStay.getSystemTime(host.Date())
    $Sensors.clickTrack('hotel_list_search_popup_click', '酒店_列表页_搜索弹窗')
  })

  const openCities = pickerPage<HotelSearchData>('/pages/product3.0/hotel/destination/city', 'city', search => (picked.value = search))

  return {
    pickedStay,
    /** The city, with the part of it that was picked. */
    maskText: computed(() => {
      const { CityName, IndexKey } = picked.value ?? { CityName: host.CityName() }
      return [CityName, IndexKey?.Name].filter(Boolean).join(' ,')
    }),
    getDest: () => openCities(undefined, { isInternational: 0, internationalFlag: 1 }),
    headerSearchConfirm: () => host.confirm(pickedStay.Date, picked.value),
  }
}
