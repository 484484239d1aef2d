import type { Dayjs } from 'dayjs'
import { streetRoute } from '../../pictures/mapTiles'

export interface Spot {
  name: string
  address: string
  cityName: string
  cityId: string
  longitude: number
  latitude: number
}

export interface Driver {
  name: string
  plate: string
  colour: string
  brand: string
  level: number
  phone: string
}

export const drivers: [Driver, Driver] = [
  { name: '王师傅', plate: '沪A·D2688', colour: '白色', brand: '荣威 Ei5', level: 4.9, phone: '13900000701' },
  { name: '李师傅', plate: '沪B·F7316', colour: '黑色', brand: '比亚迪 汉', level: 4.8, phone: '13900000702' },
]

/** One of the cars that were called. */
export interface CalledCar {
  supplier: string
  carType: string
  icon?: string
  /** Yuan; never 0. */
  price: number
  isFixed: boolean
  /** Yuan that the enterprise pays at most; without it, all. */
  enterprisePays?: number
}

/** What the rider pays himself of a fare. */
export const excessOf = ({ enterprisePays }: CalledCar, fare: number) =>
  enterprisePays ? Math.max(0, Math.round((fare - enterprisePays) * 100)) / 100 : 0

/** What lets a ride move by the clock. */
export interface Call {
  /** The cheapest first: its driver is the one who accepts. */
  cars: [CalledCar, ...CalledCar[]]
  isReserved: boolean
  isPoints?: boolean
  isInsured?: boolean
  /** None when nobody will accept. */
  acceptsAt?: Dayjs
  /** Another driver takes over then. */
  reDispatchesAt?: Dayjs
  /** The first driver gives the ride back then. */
  givenBackAt?: Dayjs
  /** An approver agrees then. */
  approvedAt?: Dayjs
  isBrokenOff?: boolean
  /** Yuan that come to the fare on the way. */
  surcharge?: number
  /** The last that the clock has brought. */
  stage: 'accepted' | 'arrived' | 'driving'
}

export interface Ride {
  from: string
  to: string
  start?: Spot
  end?: Spot
  departs: Dayjs
  arrives: Dayjs
  /** "快车" */
  carType: string
  /** 2 our own booking, 3 DiDi */
  supplyType: number
  /** 0 the enterprise pays, 1 the rider */
  payMode: number
  driver?: Driver
  /** None on the rides that were over when the world began. */
  call?: Call
}

/** How long each stage takes: short enough to watch. */
export const seconds = { calling: 6, firstDriver: 10, approving: 4, seekingAnew: 5, coming: 21, waiting: 7, driving: 28, givingUp: 600 }

export const arrivalOf = ({ departs }: Ride) => departs.subtract(seconds.waiting, 'second')
export const settingOffOf = (ride: Ride) => arrivalOf(ride).subtract(seconds.coming, 'second')
/** While another driver is being sought. */
export const isGivenBack = ({ call }: Ride, now: Dayjs) =>
  !!call?.givenBackAt && !now.isBefore(call.givenBackAt) && now.isBefore(call.reDispatchesAt)
export const isReDispatched = ({ call }: Ride, now: Dayjs) => !!call?.reDispatchesAt && !now.isBefore(call.reDispatchesAt)

type Point = [longitude: number, latitude: number]

/** So far along the streets of the drawn ground. */
function along(from: Point, to: Point, share: number): Point {
  const path = streetRoute({ longitude: from[0], latitude: from[1] }, { longitude: to[0], latitude: to[1] })
    .map(({ longitude, latitude }): Point => [longitude, latitude])
  const legs = path.slice(1).map((end, index) => ({ start: path[index]!, end }))
  const lengthOf = ({ start, end }: typeof legs[number]) => Math.hypot(end[0] - start[0], end[1] - start[1])
  let left = legs.reduce((sum, leg) => sum + lengthOf(leg), 0) * Math.max(0, share)
  for (const leg of legs) {
    const part = left / lengthOf(leg)
    if (part < 1) return [leg.start[0] + (leg.end[0] - leg.start[0]) * part, leg.start[1] + (leg.end[1] - leg.start[1]) * part]
    left -= lengthOf(leg)
  }
  return to
}

/** None before the driver of a reserved ride sets off. */
export function driverPositionOf(ride: Ride, now: Dayjs): Point | undefined {
  const { start, end, departs, call } = ride
  if (!start || !end || (call?.isReserved && now.isBefore(settingOffOf(ride)))) return undefined
  const pickUp: Point = [start.longitude, start.latitude]
  if (now.isAfter(departs)) return along(pickUp, [end.longitude, end.latitude], now.diff(departs, 'second', true) / seconds.driving)
  const side = isReDispatched(ride, now) ? -1 : 1
  const base: Point = [pickUp[0] + side * 0.008, pickUp[1] + side * 0.005]
  return along(base, pickUp, now.diff(settingOffOf(ride), 'second', true) / seconds.coming)
}
