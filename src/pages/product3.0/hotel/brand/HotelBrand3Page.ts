import { computed, reactive, ref } from 'vue'
import { chooseFromList, getHotelBrands, getHotelPlaces, getKeywordCity } from '@/common/hotel/keywords'
import type { FilterItem } from '@/common/hotel/types'
import { GetSettings } from '@/common/settings'
import { openingMixin } from '@/mixins/pageRequests'

/** Narrows the hotel search to a brand: of all at home, by group, and of the hottest abroad. */
export function HotelBrand3Page() {
  const { isInternationalHotel: isInternational = false } = GetSettings()
  const cityId = getKeywordCity(isInternational)
  const dataIndex = ref(0)

  const { content: allData, hasFailed, load } = openingMixin(async () => {
    if (isInternational) return [{ Name: '热门品牌', List: (await getHotelPlaces(cityId, true)).HotelBrand ?? [] }]
    const groups = (await getHotelBrands(cityId))?.List ?? []
    // Each begins with "不限".
    return groups.map(({ Name, List }) => ({ Name, List: List.slice(1) }))
  })
  const group = computed(() => allData.value?.[dataIndex.value])

  const checkData = (brand: FilterItem) => chooseFromList(isInternational ? 'abroad' : 'home', { ...brand, CityId: cityId })

  return reactive({ isInternational, allData, hasFailed, load, dataIndex, group, checkData })
}
