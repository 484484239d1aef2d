import { reactive } from 'vue'
import type { Sighting } from '@/mixins/car/movedRider'
import { noPlace, type OrderDrawing } from '@/mixins/car/ride'

/** What all parts of the car page share. */
export const newTrip = () => reactive({
  /** 1 places, 2 prices, 3 the order */
  step: 1,
  /** "recommend" while the pick-up point is chosen from a list */
  mode: 'index' as 'index' | 'recommend',
  startPosition: noPlace(),
  /** Where he was when the start was chosen. */
  rider: undefined as Sighting | undefined,
  endPosition: noPlace(),
  orderNo: '',
  /** A private ride that is paid with points. */
  isPointCar: false,
  validateStep: 0,
  mapDrawingWithOrderNo: { type: '' } as OrderDrawing,
})
export type Trip = ReturnType<typeof newTrip>

export const hasBothPlaces = (trip: Trip) => !!trip.startPosition.Name && !!trip.endPosition.Name
/** The map shows the route, and dragging it chooses nothing. */
export const showsRoute = (trip: Trip) => hasBothPlaces(trip) && trip.mode === 'index'
