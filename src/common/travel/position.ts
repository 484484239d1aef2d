import { phone, type Position, type PositionOptions } from '@/kit/phone'
import { ConvertCoordinate } from '../endpoints/car/places'
import { GetCommonCurrentLocation } from '../endpoints/cities/location'
import { productTypeConfig } from '../products'
import { $request } from '../request'
import { GetSettings } from '../settings'
import { mayUse } from '../utils/mayUse'

declare const isOnMap: unique symbol

/** As the map counts it ("gcj02"), some 500 m from where the phone says it is. Only `convertPosition` makes one. */
export interface MapPoint {
  readonly Longitude: number
  readonly Latitude: number
  readonly [isOnMap]: true
}

/** "latitude,longitude" */
export const latLonOf = ({ Latitude, Longitude }: MapPoint) => `${Latitude},${Longitude}`

/** Rejects with undefined when the member denies the permission. */
export async function getCurrentLocation({ type = 'gcj02', accuracy = 'best', isHighAccuracy = true, ...more }: PositionOptions = {}) {
  if (!await mayUse('location')) throw undefined
  return phone.position({ type, accuracy, isHighAccuracy, ...more })
}

let conversions = 0

/** One that names no system is in the map's, which is what the phone is asked for. */
export async function convertPosition({ longitude: Lon, latitude: Lat, type = 'gcj02' }: Position): Promise<MapPoint> {
  const { Data } = await $request({
    apiName: ConvertCoordinate,
    params: { Coordinates: [{ Lon, Lat }], CoordType: type, GetTimes: ++conversions },
    config: { notNeedAbort: true },
  })
  const point = Data.Coordinates?.[0]
  if (!point) throw undefined
  return { Longitude: point.Lon, Latitude: point.Lat } as MapPoint
}

/**
 * The city that the phone is in, as the search for one product knows it: `Value` and `Name` can be those of a district. Hotels are
 * looked for around the `point`; without it, as for visitors, in all of the city.
 */
export async function getCurrentCity(ProductType: number, options?: PositionOptions) {
  const position = await getCurrentLocation(options)
  const { type: CoordType = 'gcj02', latitude: CurrentLat, longitude: CurrentLon } = position
  const [{ Result }, point] = await Promise.all([
    $request({
      apiName: GetCommonCurrentLocation,
      params: { CoordType, CurrentLat, CurrentLon, ProductType },
      config: { notNeedAbort: true },
    }),
    ProductType === productTypeConfig.hotel && GetSettings().isLogin ? convertPosition(position).catch(() => undefined) : undefined,
  ])
  if (!Result.CityId) throw null
  return { ...Result, point }
}
export type LocatedCity = Awaited<ReturnType<typeof getCurrentCity>>

/** Whether locating failed because the user denied it; browsers and iOS use different error codes for that. */
export function isPositionDenied(error: unknown): boolean {
  const code = (error as { code?: number | string } | undefined)?.code
  return code === 1 || code === 'OS-PLUG-GLOC-0003'
}
