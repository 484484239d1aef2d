import type { DidiOrderParams } from '@/common/endpoints/car/submit'
import { changeSettings, GetSettings } from '@/common/settings'
import type { Sighting } from './movedRider'

declare module '@/common/settings' {
  interface Settings {
    /** The one at hand in this tab. */
    ride?: Ride
    /** The last ones that were ordered. They outlive the app, since the wait for a driver does. */
    calledRides?: Ride[]
  }
}

/** A ride from its form to its driver: the pages on the way hand it on, and nothing else of it. */
export interface Ride {
  /** He has an account for each enterprise. */
  MemberId?: string
  /** Once it is ordered. */
  OrderSerialNo?: string
  /** It has a driver, or none any more, or DiDi has taken it over: the car-hailing page no longer opens on it. */
  isSettled?: boolean
  /** How many were ordered before it. */
  turn?: number
  /** What the order says beside the way and the cars: purpose, payer, department, application, cost fields, reason. */
  tcCarParams?: DidiOrderParams
  /** The way and the time, from a form that asks for them. */
  carInfo?: object
  /** Where he was when the start was chosen, for whoever orders anew. */
  rider?: Sighting
  /** The car-hailing page asks for the places, whatever the form has chosen. */
  picksPlaces?: boolean
  isPoints?: boolean
  /** DiDi's order, which may take the place of this one. */
  didiOrderParams?: DidiOrderParams
}

const rider = () => GetSettings().MemberInfo?.MemberId
const write = (ride: Ride) => changeSettings({ ride: { ...ride, MemberId: rider() } })
export const isOrdered = ({ OrderSerialNo, isSettled }: Ride) => !!(OrderSerialNo || isSettled)

/** A new ride takes over nothing of the last one. */
export const beginRide = (ride: Ride) => write({ ...ride, turn: rideTurn() })

export function rideAtHand(): Ride {
  const { ride } = GetSettings()
  return ride?.MemberId === rider() && ride || {}
}

export const changeRide = (change: Ride) => write({ ...rideAtHand(), ...change })

/** Of the ride that comes next: what a form holds from an earlier turn was for another one, also where a further form has begun since. */
export const rideTurn = () => (rideAtHand().turn ?? 0) + Number(isOrdered(rideAtHand()))

export function settleRide(orderNo: string) {
  if (rideAtHand().OrderSerialNo === orderNo) changeRide({ isSettled: true })
}

export const calledRide = (orderNo: string) => GetSettings().calledRides?.find(({ OrderSerialNo }) => OrderSerialNo === orderNo)

/** Nobody has more than two under way. */
export const keepCalledRide = (ride: Ride) => changeSettings({ calledRides: [ride, ...GetSettings().calledRides ?? []].slice(0, 3) })
