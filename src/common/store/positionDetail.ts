import { filled } from '../endpoint'
import type { GeocodeResult } from '../endpoints/car/places'
import { type MarkerPoint, placeMarkerLabels } from '../utils/markerLabels'

/** A place as the car pages, the store and the map hand it on; one without a `Name` stands for none. */
export interface CarPlace extends MarkerPoint {
  /** 1 a start, 2 from the member's history, 4 a recommended point */
  Type?: number
  Address?: string
  /** 1 for a recommended point */
  IsAdsorb?: number
  CityName?: string
  /** The city that the service counts the point to. */
  BelongCityName?: string
  CityCode?: string
  BelongToAOIType?: number
  /** The restricted area that the point lies in. */
  BelongToName?: string
  IsGreenArea?: boolean
  IsDefaultSelected?: boolean
  /** Its place among the points of its section. */
  Index?: number
  Distance?: number
}

/** What the map and the pages need to know of a looked-up point; `location` as it was asked for. */
export function toPositionDetail(found: GeocodeResult, location: string, name?: string) {
  const cityOf = ({ CityName, CityCode }: { CityName?: string, CityCode?: string }) => ({
    CityName: CityName || found.CityName,
    BelongCityName: found.BelongCityName,
    CityCode: CityCode || found.CityCode,
    BelongToAOIType: found.BelongToAOIType || 0,
  })
  const place = filled(found.Regeocode) ?? { Name: '', Address: '', Location: location }
  const [Longitude = 0, Latitude = 0] = place.Location.split(',').map(Number)
  const recommended = (found.RecommendPointList ?? []).map((point): CarPlace => ({ ...point, ...cityOf(point), Type: 4, IsAdsorb: 1 }))
  const areas = found.RecommendChoiceList ?? []

  const sections = areas.flatMap(area => (area.SubItemList ?? []).map((section) => {
    const Name = `${area.Name}-${section.SubName}`
    const points = (section.SubItemList ?? []).map((point, Index): CarPlace => ({
      ...point,
      ...cityOf({ CityName: point.CityName, CityCode: section.CityCode }),
      Type: 4,
      Name: point.SubName,
      Address: point.SubName,
      BelongToName: area.Name,
      IsAdsorb: point.TopLabel,
      Index,
      IsGreenArea: found.IsGreenArea,
    }))
    return {
      ...cityOf(section),
      Type: 4,
      Name,
      Address: Name,
      IsAdsorb: 0,
      Longitude: section.Longitude,
      Latitude: section.Latitude,
      SubItemList: placeMarkerLabels(points, points[0]?.Longitude ?? 0),
    }
  }))

  return {
    ...found,
    Regeocode: { ...place, ...cityOf(place), Type: 1, Name: name || place.Name, Longitude, Latitude },
    ExtraRecommendPointList: (found.ExtraRecommendPointList ?? []).map((point): CarPlace => ({ ...point, ...cityOf(point) })),
    RecommendPointList: placeMarkerLabels(recommended, Longitude),
    RecommendChoiceList: placeMarkerLabels(sections, Longitude),
    GreenAreaCoordinateList: areas.map(({ Name, GreenAreaCoordinateList }) => ({
      Name,
      Type: 5,
      Path: (GreenAreaCoordinateList ?? []).map(({ Longitude, Latitude }): [number, number] => [Longitude, Latitude]),
    })),
  }
}

export type PositionDetail = ReturnType<typeof toPositionDetail>
