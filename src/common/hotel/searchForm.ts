import { isSameId } from '../endpoint'
import type { HotelDestination } from '../endpoints/hotel/cities'
import { globalData } from '../globalData'
import { GetSettings, notePick } from '../settings'
import type { LocatedCity } from '../travel/position'
import { type HotelPlace, hotelPlace, placeAround, placeNow } from './place'
import { changeHotelSearch, getHotelSearch, IsAreaId } from './search'
import type { HotelKeyword, HotelSearchData } from './types'

declare module '@/common/settings' {
  interface Settings {
    /** Where the phone is; the home's recommendations lead to its hotels. */
    HotelSearchDataTemp?: HotelPlace
  }
}

export const noKeyword: HotelKeyword = { Id: '', Name: '' }

/** The fields that a search form writes to the stored search: fills in missing ones and resets the sort order. */
export function formFields(search: HotelSearchData, Date: string[], isInternational: boolean) {
  const { IndexKey = noKeyword, Stars = [], Price, rooms } = search
  const place = placeNow(search)
  return {
    ...place,
    // A keyword is looked for in the whole city.
    ...(IndexKey.Id || !place.DestId) && { DestId: place.CityId, DestName: place.CityName },
    Date,
    IndexKey,
    Stars,
    Price: Number.isFinite(Price?.[0]) ? Price : [],
    // A list writes it as text. Nothing has changed then, so the pages above still share the search.
    Rank: Number(search.Rank) === 1 ? search.Rank : 1,
    ...isInternational && { rooms: rooms?.length ? rooms : [{ personCount: 1 }] },
  }
}

/** The fields of a search in a city, or in a part of it whose `Name` is "上海，陆家嘴". */
export function fieldsIn({ Name, Value, CityId }: HotelDestination, country?: string, isInternational = false) {
  const [city = '', partName = Name] = Name.split('，')
  const part = IsAreaId(Value) ? { Value, Name: partName } : undefined
  const isOtherCity = Value !== getHotelSearch(isInternational).CityId
  return {
    ...hotelPlace({ city: { Value: CityId, Name: part ? city : Name }, part, country }),
    ...part ? { IndexKey: { Id: Value, Name: partName } } : isOtherCity && { IndexKey: noKeyword },
  }
}

/** The fields of a search where the user is. `name` calls the place otherwise than its city or district. */
export function fieldsAroundPhone(located: LocatedCity, name?: string) {
  globalData.HotelTempLocation = located.point
  return { ...placeAround(located, name), IndexKey: noKeyword }
}

/** Searches in the place that he has picked. */
export function searchPicked(fields: ReturnType<typeof fieldsIn>, isInternational = false) {
  changeHotelSearch(fields, isInternational)
  notePick()
}

/** For a list that the home's recommendations open. A keyword or a position in another city means nothing there. */
export function searchRecommendedCity(isInternational = false) {
  const city = GetSettings().HotelSearchDataTemp
  if (!city || isSameId(city.CityId, getHotelSearch(isInternational).CityId)) return
  changeHotelSearch({ ...city, IndexKey: noKeyword }, isInternational)
}
