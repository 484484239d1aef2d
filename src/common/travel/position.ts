import { phone, type PositionOptions } from '@/kit/phone'
import { GetCommonCurrentLocation } from '../endpoints/cities/location'
import { $request } from '../request'
import { mayUse } from '../utils/mayUse'

/** Rejects with undefined when the member denies the permission. */
export async function getCurrentLocation({ type = 'gcj02', accuracy = 'best', isHighAccuracy = true, ...more }: PositionOptions = {}) {
  if (!await mayUse('location')) throw undefined
  return phone.position({ type, accuracy, isHighAccuracy, ...more })
}

/** The city that the phone is in, for one product, with the position that it was found from. */
export async function getCurrentCity(ProductType: number, options?: PositionOptions) {
  const locationInfo = await getCurrentLocation(options)
  const { type: CoordType = 'gcj02', latitude: CurrentLat, longitude: CurrentLon } = locationInfo
  const { Result } = await $request({
    apiName: GetCommonCurrentLocation,
    params: { CoordType, CurrentLat, CurrentLon, ProductType },
    config: { notNeedAbort: true },
  })
  return { ...Result, locationInfo }
}
export type LocatedCity = Awaited<ReturnType<typeof getCurrentCity>>

/** Whether locating failed because the user denied it; browsers and iOS use different error codes for that. */
export function isPositionDenied(error: unknown): boolean {
  const code = (error as { code?: number | string } | undefined)?.code
  return code === 1 || code === 'OS-PLUG-GLOC-0003'
}
