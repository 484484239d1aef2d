import { globalData } from '../globalData'
import { GetSettings } from '../settings'
import type { LocatedCity } from '../travel/position'
import { changeHotelSearch, getHotelSearch } from './search'
import type { HotelKeyword, HotelSearchData } from './types'

declare module '@/common/settings' {
  interface Settings {
    /** Where the phone is; the home's recommendations lead to its hotels. */
    HotelSearchDataTemp?: Pick<HotelSearchData, 'DestId' | 'DestName' | 'CityId' | 'CityName'>
  }
}

export const noKeyword: HotelKeyword = { Id: '', Name: '' }

/** The fields that a search form writes to the stored search: fills in missing ones and resets the sort order. */
export function formFields(
  { CityId = '', CityName = '', DestId, DestName, IndexKey = noKeyword, Stars = [], Price, postion, rooms }: HotelSearchData,
  Date: string[],
  isInternational: boolean,
): HotelSearchData {
  // A keyword is looked for in the whole city.
  const isPartOfCity = !!DestId && !IndexKey.Id
  return {
    CityId,
    CityName,
    DestId: isPartOfCity ? DestId : CityId,
    DestName: isPartOfCity ? DestName : CityName,
    Date,
    IndexKey,
    Stars,
    Price: Number.isFinite(Price?.[0]) ? Price : [],
    Rank: 1,
    // Searches abroad never use the phone's position.
    postion: !isInternational && postion?.Location?.length === 2 ? postion : {},
    ...isInternational && { rooms: rooms?.length ? rooms : [{ personCount: 1 }] },
  }
}

/** Sets the phone's location as the destination. `place` holds further fields for the search. */
export function searchAroundPhone({ Value, Name = '', locationInfo }: LocatedCity, place: HotelSearchData) {
  const { latitude, longitude, type: CoordType = 'gcj02' } = locationInfo
  const Location = [latitude, longitude]
  globalData.HotelTempLocation = Location
  changeHotelSearch({ CityId: Value, CityName: Name, postion: { Name: `13_${Name}`, Location, CoordType }, ...place })
}

/** For a list that the home's recommendations open. A keyword or a position in another city means nothing there. */
export function searchRecommendedCity(isInternational = false) {
  const city = GetSettings().HotelSearchDataTemp
  if (!city || city.CityId === getHotelSearch(isInternational).CityId) return
  changeHotelSearch({ ...city, IndexKey: noKeyword, postion: {} }, isInternational)
}
