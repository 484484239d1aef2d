import { reactive } from 'vue'
import { businessAreas, chooseFromList, getHotelPlaces, getKeywordCity } from '@/common/hotel/keywords'
import type { FilterItem } from '@/common/hotel/types'
import { GetSettings } from '@/common/settings'
import { openingMixin } from '@/mixins/common/pageRequests'

/** Narrows the hotel search to one of all business areas. */
export function HotelPointPage() {
  const { isInternationalHotel: isInternational = false } = GetSettings()

  const given = businessAreas.take()
  const { content: list, failure, load } = openingMixin(async () => {
    const ofCity = async () => (await getHotelPlaces(await getKeywordCity(isInternational), isInternational)).HotelBusiness
    const areas = given ?? await ofCity() ?? []
    // The first is "不限".
    return areas.slice(1).filter(({ Name }) => Name)
  })

  const checkData = (area: FilterItem) => chooseFromList(isInternational ? 'abroad' : 'home', area)

  return reactive({ list, failure, load, checkData })
}
