import type { Poi } from '@/common/endpoints/car/places'

/** A place as the search lists it and the history keeps it. */
export interface FoundPlace {
  name: string
  /** Of an entrance: the place that it belongs to. */
  parentName?: string
  address?: string
  adname?: string
  /** Longitude and latitude, joined by a comma. */
  location: string
  id?: string
  city?: string
  cityCode?: string
  /** What it was looked for as: 1 a start, 2 a destination */
  index?: number
  IsGreenArea?: boolean
  Distance?: string
  IsHighLight?: boolean
  Selectance?: string
  IsSelectanceHighLight?: boolean
  SubPois?: FoundPlace[]
}

export function toFoundPlace(poi: Poi, index: number): FoundPlace {
  const { Id: id, Adname: adname, CityName: city, CityCode: cityCode, IsGreenArea, IsHighLight } = poi
  const fields = ({ Name: name, Address: address, location = '', Distance }: Poi) =>
    ({ name, address, location, Distance, index, city, cityCode, IsGreenArea })
  const SubPois = poi.SubPois?.map(part =>
    ({ ...fields(part), parentName: poi.Name, Selectance: part.Selectance, IsSelectanceHighLight: part.IsSelectanceHighLight }))
  return { ...fields(poi), id, adname, IsHighLight, SubPois }
}

export const fullNameOf = ({ parentName, name }: FoundPlace) => parentName ? `${parentName}-${name}` : name

/** The name before, of and after the first match of the search text, whatever its case. */
export function highLight(place: FoundPlace, searched: string): [before: string, match: string, after: string] {
  if (!searched) return [fullNameOf(place), '', '']
  const { name } = place
  const start = name.toLowerCase().indexOf(searched.toLowerCase())
  const end = start + searched.length
  return start < 0 ? [name, '', ''] : [name.slice(0, start), name.slice(start, end), name.slice(end)]
}

export const showDistanceValue = (distance: string) => `${distance.includes('k') && parseFloat(distance) > 100 ? '>' : ''}${distance}m`
