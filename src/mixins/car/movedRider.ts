import { stamp } from '@/common/clock'
import { distanceBetween, type LngLat } from '@/components/map/engine'

/** Where a rider was, and when. */
export interface Sighting {
  point: LngLat
  at: number
}

/** Whether a start lies away from the rider. */
export const isFar = (start: LngLat, rider: LngLat) => distanceBetween(start, rider) > 500

/** ms after which he may be elsewhere. */
const lasting = 5 * 60_000

/** Whether the start has to be found anew for a rider who comes back later. One that he has chosen away from himself stays. */
export const mayHaveLeft = (start: LngLat, { point, at }: Sighting) => stamp() - at > lasting && !isFar(start, point)
