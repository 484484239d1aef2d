import { stamp } from '../clock'
import type { LocatedCity, MapPoint } from '../travel/position'
import { IsAreaId } from './search'
import type { FilterItem, HotelSearchData } from './types'

/** Where hotels are looked for: in a city, in a part of it, or there around the user. */
interface Place {
  /** `Value` is "5_321". */
  city: FilterItem
  part?: FilterItem
  around?: { name: string, point: MapPoint }
  /** Of a city abroad. */
  country?: string
}

/** The place of a stored search, which is only replaced whole: a part or a position of another city means nothing. */
export const placeOf = ({ CityId = '', CityName = '', countryName = '', DestId = '', DestName = '', postion = {} }: HotelSearchData) =>
  ({ CityId, CityName, countryName, DestId, DestName, postion })
export type HotelPlace = ReturnType<typeof placeOf>

export const hotelPlace = ({ city, part, around, country }: Place): HotelPlace => placeOf({
  CityId: city.Value,
  CityName: city.Name,
  countryName: country,
  DestId: part?.Value,
  DestName: part?.Name,
  postion: around && {
    Name: `13_${around.name}`,
    Location: [around.point.Latitude, around.point.Longitude],
    CoordType: 'gcj02',
    LocatedAt: stamp(),
  },
})

const halfHour = 30 * 60_000

/** For a new search: who was located some time ago may be elsewhere by now, and looks in all of the city. */
export function placeNow(search: HotelSearchData): HotelPlace {
  const { postion, CityId: Value = '', CityName: Name = '' } = search
  return stamp() - (postion?.LocatedAt || Infinity) > halfHour ? hotelPlace({ city: { Value, Name } }) : placeOf(search)
}

/** The services name a city by its bare id too. */
export const cityOf = (id: number | string = '', Name = ''): FilterItem => ({ Value: `5_${id}`, Name })

/** Around the user, who may be in a part of the city. */
export const placeAround = ({ CityId, CityName, Value, Name, point }: LocatedCity, name = Name): HotelPlace => hotelPlace({
  city: cityOf(CityId, CityName),
  part: IsAreaId(Value) ? { Value, Name } : undefined,
  around: point && { name, point },
})
