import { shallowRef } from 'vue'
import { pageTimers } from '@/kit/timers'
import { DriverNearByCar, type NearbyCar } from '@/common/endpoints/car/prices'
import { $request } from '@/common/request'
import type { RidePlace } from '@/mixins/car/ride'
import { hasBothPlaces, type Trip } from './trip'

/** The cars around the start, asked for every ten seconds until there is a destination; none around a place without a name. */
export function nearbyCars(trip: Trip) {
  const nearbyCarList = shallowRef<NearbyCar[]>([])
  const timers = pageTimers()
  let nearbyCarTimer: ReturnType<typeof timers.after> | undefined
  let turn = 0

  function clearNearbyCarTimer() {
    timers.stop(nearbyCarTimer)
    turn++
  }

  async function getDriverNearByCar(place: RidePlace) {
    clearNearbyCarTimer()
    if (!place.Name || hasBothPlaces(trip) || trip.step === 3) return void (nearbyCarList.value = [])
    const own = turn
    const { CityCode: StartCityCode, Name: StartAddress, Longitude: StartLongitude, Latitude: StartLatitude } = place
    const params = { StartCityCode, StartAddress, StartLongitude, StartLatitude }
    const reply = await $request({ apiName: DriverNearByCar, params }).catch(() => {})
    if (own !== turn) return
    nearbyCarList.value = reply?.Data?.CarList?.filter((car): car is NearbyCar => !!car.CarLng && !!car.CarLat) ?? []
    nearbyCarTimer = timers.after(10_000, () => getDriverNearByCar(place))
  }

  return { nearbyCarList, clearNearbyCarTimer, getDriverNearByCar }
}
