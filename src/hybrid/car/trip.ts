import { reactive } from 'vue'
import type { GeocodePoint, GeocodeResult } from '@/common/endpoints/car/places'
import type { DidiOrderParams } from '@/common/endpoints/car/submit'
import type { MarkerPoint } from '@/common/utils/markerLabels'
import type { LngLat } from '@/components/map/engine'
import type { Sighting } from '@/mixins/car/movedRider'
import type { Ride } from '@/mixins/car/rideRecord'

/** A start or destination; without a `name` it stands for none. */
export interface Place {
  name: string
  address: string
  /** Longitude and latitude, joined by a comma. */
  location: string
  city: string
  cityCode: string
}

export type BoardingPoint = GeocodePoint & MarkerPoint & { loaction: string }

export const noPlace = (): Place => ({ name: '', address: '', location: '', city: '', cityCode: '' })
export const lngLatOf = (location: string) => location.split(',').map(Number) as LngLat

export const setPostionEntity = ({ Regeocode, CityName: city = '', CityCode: cityCode = '' }: Partial<GeocodeResult>): Place =>
  ({ name: Regeocode?.Name ?? '', address: Regeocode?.Address ?? '', location: Regeocode?.Location ?? '', city, cityCode })

export const views = { none: 0, start: 1, prices: 2, waiting: 3, order: 4 }

/** Where the map is to look. */
export type Camera = { center: LngLat, zoom?: number } | { fit: LngLat[], margin?: number }

const noRoute = () => ({
  start: noPlace(),
  end: noPlace(),
  /** "YYYY-MM-DD HH:mm", empty for now */
  time: '',
  /** 1 when the ride came to this page as an appointment */
  type: 0,
  /** Where he was when the start was chosen. */
  rider: undefined as Sighting | undefined,
})

/** What all parts of the car page share. */
export const newTrip = () => reactive({
  carStep: views.none,
  OrderSerialNo: '',
  lineData: noRoute(),
  /** As a form or an earlier visit has left it. */
  ride: {} as Ride,
  isPoints: false,
  isChangeTravel: false,
  indexParam: {} as Partial<DidiOrderParams>,
  camera: undefined as Camera | undefined,
})
export type Trip = ReturnType<typeof newTrip>

interface CarInfo {
  startPlaceInfo: Partial<GeocodeResult> & { rider?: Sighting }
  endPlaceInfo: Partial<GeocodeResult>
  startPlaceCityInfo: Partial<GeocodeResult>
  endPlaceCityInfo: Partial<GeocodeResult>
  carUseTimeInfo: { timeVal?: string }
}

/** The route that a booking form has left. */
export function initCarInfo(info: Partial<CarInfo> = {}): Trip['lineData'] {
  const placeAt = (side: 'start' | 'end') =>
    setPostionEntity({ ...info[`${side}PlaceCityInfo`], Regeocode: info[`${side}PlaceInfo`]?.Regeocode })
  const time = info.carUseTimeInfo?.timeVal ?? ''
  return { start: placeAt('start'), end: placeAt('end'), time, type: Number(!!time), rider: info.startPlaceInfo?.rider }
}

/** What the standard check and the price query both say of the ride. */
export function rideParams({ lineData: { start, end, time }, indexParam }: Trip) {
  const [[StartLongitude, StartLatitude], [EndLongitude, EndLatitude]] = [lngLatOf(start.location), lngLatOf(end.location)]
  const { PayerType = 0, IsTravelBussiness, CarUseType: TravelStandardType = 0 } = indexParam
  const ride = { UserType: Number(!!time), UseTime: time, PayerType, IsTravelBussiness, TravelStandardType }
  return { ...ride, StartLongitude, StartLatitude, EndLongitude, EndLatitude }
}
