import type { Ref } from 'vue'
import { draft } from '@/kit/draft'
import { useIndexCarStore } from '@/common/store/indexCar'
import { pick } from '@/common/utils/pick'
import { lateDraft } from '@/mixins/car/lateDraft'
import type { places } from './places'
import type { Trip } from './trip'

/** The ride outlives a reload; the standard and the prices are asked for afresh. */
export function keptRide(trip: Trip, map: ReturnType<typeof places>) {
  const store = useIndexCarStore()
  const keepRef = <Value>(name: string, field: Ref<Value>) => (field.value = draft(name, () => field.value)() ?? field.value)
  keepRef('personalPosition', map.personalPosition)
  keepRef('pickUpPoints', map.recommendPositions)
  const takeEnd = lateDraft('end', () => trip.endPosition)
  /** The panel shows the prices' place already, while the destination waits. */
  let isWaiting = false
  const take = draft('ride', () => ({
    isPriced: trip.step > 1,
    trip: pick(trip, ['startPosition', 'orderNo', 'validateStep']),
    store: pick(store.$state, [
      'carUseTimeInfo', 'mainInfo', 'userSelectedPrice',
      'positionDetail', 'initialPosition', 'recommendStepOneIndex', 'recommendStepTwoIndex',
    ]),
  }))

  return {
    restore() {
      const kept = take()
      if (!kept) return
      Object.assign(store, kept.store)
      // A call that had no order yet has ended with the reload.
      Object.assign(trip, kept.trip.orderNo ? kept.trip : { startPosition: kept.trip.startPosition })
      isWaiting = kept.isPriced && !trip.orderNo && !!trip.startPosition.Name
      if (isWaiting) trip.step = 2
    },
    /** The destination sets off the checks, which need the use type. */
    restoreEnd() {
      const end = takeEnd()
      // He has gone back to choose another one.
      if (isWaiting && trip.step !== 2) return
      if (end?.Name && !trip.endPosition.Name) trip.endPosition = end
      else if (isWaiting && !trip.endPosition.Name) trip.step = 1
    },
  }
}
