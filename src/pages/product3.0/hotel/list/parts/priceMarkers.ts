import type { HotelRow } from '@/common/hotel/types'
import type { LngLat } from '@/components/map/engine'

export const pointOf = ({ AMapGeo }: HotelRow): LngLat | undefined => AMapGeo && [AMapGeo.Lon, AMapGeo.Lat]

/** A hotel's price over its place. `focused` are the ids of the hotels that came into focus, the last one being in it. */
export function priceMarkers(hotels: HotelRow[], focused: number[]) {
  return hotels.flatMap((hotel) => {
    const point = pointOf(hotel)
    if (!point) return []
    const isFull = !(hotel.OrigionMinPrice > 0)
    /** The later it came into focus, the higher it lies. */
    const layer = focused.lastIndexOf(hotel.HotelId) + 1
    const isActive = layer > 0 && layer === focused.length
    const look = isActive ? 'active' : layer && !isFull ? 'visited' : 'plain'
    return { hotel, point, label: isFull ? '满房' : `￥${Number(hotel.MinPrice)}`, layer, look } as const
  })
}
