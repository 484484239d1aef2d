import { filled } from '@/common/endpoint'
import type { HotelRow } from '@/common/hotel/types'
import { distanceBetween, type LngLat } from '@/components/map/engine'

export const pointOf = ({ AMapGeo }: HotelRow): LngLat | undefined => AMapGeo && filled([AMapGeo.Lon, AMapGeo.Lat])

/** The price markers. `focused` lists the ids of the hotels focused so far, the current one last. */
export function priceMarkers(hotels: HotelRow[], focused: number[]) {
  return hotels.flatMap((hotel) => {
    const point = pointOf(hotel)
    if (!point) return []
    const isFull = !(hotel.OrigionMinPrice > 0)
    /** More recently focused markers lie on top. */
    const layer = focused.lastIndexOf(hotel.HotelId) + 1
    const isActive = layer > 0 && layer === focused.length
    const look = isActive ? 'active' : layer && !isFull ? 'visited' : 'plain'
    return { hotel, point, label: isFull ? '满房' : `￥${Number(hotel.MinPrice)}`, layer, look } as const
  })
}

/** The closest three quarters of the points: fitting a far-off hotel into view would bunch up all the others. */
export function withoutOutliers(points: LngLat[]) {
  const median = (axis: 0 | 1) => points.map(point => point[axis]).sort((a, b) => a - b)[points.length >> 1] ?? 0
  const middle: LngLat = [median(0), median(1)]
  return points.toSorted((a, b) => distanceBetween(middle, a) - distanceBetween(middle, b)).slice(0, Math.ceil(points.length * 0.75))
}
