import { computed, reactive, toRefs } from 'vue'
import { asLeft } from '@/kit/draft'
import { chooseFromList, getHotelBrands, getHotelPlaces, getKeywordCity } from '@/common/hotel/keywords'
import type { FilterItem } from '@/common/hotel/types'
import { GetSettings } from '@/common/settings'
import { openingMixin } from '@/mixins/common/pageRequests'

/** Narrows the hotel search to a brand. Lists all brands by group; abroad only the popular ones, except in the first generation. */
export function HotelBrandPage(isFirst = false) {
  const { isInternationalHotel: isInternational = false } = GetSettings()
  let cityId = ''
  const { dataIndex } = toRefs(asLeft({ dataIndex: 0 }))
  const isGrouped = isFirst || !isInternational

  const { content: allData, failure, load } = openingMixin(async () => {
    cityId = await getKeywordCity(isInternational)
    if (!isGrouped) return [{ Name: '热门品牌', List: (await getHotelPlaces(cityId, true)).HotelBrand ?? [] }]
    const groups = (await getHotelBrands(cityId, isInternational))?.List ?? []
    // Each begins with "不限".
    return groups.map(({ Name, List = [] }) => ({ Name, List: List.slice(1) }))
  })
  const group = computed(() => allData.value?.[dataIndex.value])

  /** Keyword pages offer a choice again in the same city; the first generation stores no city with it. */
  const checkData = (brand: FilterItem) =>
    chooseFromList(isInternational ? 'abroad' : 'home', isFirst ? brand : { ...brand, CityId: cityId })

  return reactive({ isFirst, isGrouped, allData, failure, load, dataIndex, group, checkData })
}
