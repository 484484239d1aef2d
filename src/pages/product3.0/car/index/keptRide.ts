import type { Ref } from 'vue'
import { draft } from '@/kit/draft'
import { useIndexCarStore } from '@/common/store/indexCar'
import { pick } from '@/common/utils/pick'
import type { places } from './places'
import type { Trip } from './trip'

/** The ride outlives a reload; the standard and the prices are asked for afresh. */
export function keptRide(trip: Trip, map: ReturnType<typeof places>) {
  const store = useIndexCarStore()
  const keepRef = <Value>(name: string, field: Ref<Value>) => (field.value = draft(name, () => field.value)() ?? field.value)
  keepRef('personalPosition', map.personalPosition)
  keepRef('pickUpPoints', map.recommendPositions)
  const take = draft('ride', () => ({
    trip: pick(trip, ['startPosition', 'rider', 'endPosition', 'orderNo']),
    store: pick(store.$state, [
      'carUseTimeInfo', 'mainInfo', 'userSelectedPrice',
      'positionDetail', 'initialPosition', 'recommendStepOneIndex', 'recommendStepTwoIndex',
    ]),
  }))

  /** False where there is none. */
  return () => {
    const kept = take()
    if (!kept) return false
    Object.assign(store, kept.store)
    Object.assign(trip, kept.trip)
    return true
  }
}
