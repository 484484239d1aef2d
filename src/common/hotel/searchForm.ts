import { globalData } from '../globalData'
import type { LocatedCity } from '../position'
import { changeHotelSearch } from './search'
import type { HotelKeyword, HotelSearchData } from './types'

export const noKeyword: HotelKeyword = { Id: '', Name: '' }

/** What a search form changes in the search that other pages have left: no field is missing, and the list begins in its first order. */
export function formFields({ CityId = '', CityName = '', DestId, DestName, IndexKey = noKeyword, Stars = [], Price, postion, rooms }: HotelSearchData, Date: string[], isInternational: boolean): HotelSearchData {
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
    // Abroad nobody is located.
    postion: !isInternational && postion?.Location?.length === 2 ? postion : {},
    ...isInternational && { rooms: rooms?.length ? rooms : [{ personCount: 1 }] },
  }
}

/** Makes the place where the phone is the destination. */
export function searchAroundPhone({ Value, Name, locationInfo: { latitude, longitude, type: CoordType = 'gcj02' } }: LocatedCity) {
  const Location = [latitude, longitude]
  globalData.HotelTempLocation = Location
  changeHotelSearch({
    CityId: Value,
    CityName: Name,
    DestId: Value,
    DestName: Name,
    IndexKey: noKeyword,
    postion: { Name: `13_${Name}`, Location, CoordType },
  })
}
