import type { HotelOrderData } from '@/common/endpoints/hotel/orderDetail'
import { fromBaidu } from '@/common/travel/baidu'
import type { LngLat } from '@/components/map/engine'

type Hotel = HotelOrderData['HotelInfo']

export interface MapEvent {
  type: 'transferedLngLat'
  LngLat: LngLat
}

/** Tells where a hotel lies on the car's map, and stays silent about one without a position. */
export function gaodemap(receiveMapEvent: (event: MapEvent) => void) {
  let place: Hotel['Geo']

  return {
    baseDataChange({ AMapGeo, Geo }: Hotel) {
      place = AMapGeo?.Lon ? AMapGeo : Geo?.Lon ? fromBaidu(Geo) : undefined
    },
    convertFrom(isAsked: boolean) {
      if (isAsked && place?.Lon && place.Lat) receiveMapEvent({ type: 'transferedLngLat', LngLat: [place.Lon, place.Lat] })
    },
  }
}
