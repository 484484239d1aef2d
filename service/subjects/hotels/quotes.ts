import dayjs, { type Dayjs } from 'dayjs'
import type { World } from '../../machinery/world'
import type { Member } from '../members/members'
import {
  bookedRoomsOf,
  type Hotel,
  hotelWithId,
  inMarket,
  isNightOver,
  nightsOf,
  type Offer,
  offersOf,
  pastNight,
  reduced,
  standardIn,
  stockKey,
} from './hotels'
import type { Town } from './places'
import { bonusShare, paysBonus } from './search'

export interface StayAsked {
  ArrivalDate: string
  DepartureDate: string
  IsTravelBussiness?: number
}

/** An offer as one member gets it for one stay. Amounts are yuan for a room and night. */
export interface Quote extends Offer {
  hotel: Hotel
  /** Hotel, the room's number and the rate's key: "321001-1-plain". */
  PolicyId: string
  nights: number[]
  /** As the app is told; some rooms may have either. */
  bed: string
  isBusiness: boolean
  /** The enterprise's reduction, and what is left of the price after it and the rate's coupon. */
  reduction: number
  paid: number
  /** The travel standard; a private trip has none. */
  standard?: number
  /** Paid back after the stay. */
  bonus: number
  /** Absent when the rate is not free to cancel, or no longer. */
  freeCancelUntil?: Dayjs
  /** Whether the market has this of it. */
  has(trait: string): boolean
}

export const roomNumberOf = ({ hotel, room }: Pick<Quote, 'hotel' | 'room'>) => hotel.rooms.indexOf(room) + 1

export function objectionToStay(world: World, { ArrivalDate, DepartureDate }: StayAsked, town?: Town) {
  if (!nightsOf(ArrivalDate, DepartureDate).length) return '离店日期须晚于入住日期'
  if (isNightOver(world, ArrivalDate, town)) return pastNight
}

/** Every room at every rate, sold out or not. */
export function quotesOf(world: World, member: Member, known: Hotel, stay: StayAsked): Quote[] {
  const hotel = inMarket(world, known)
  const nights = nightsOf(stay.ArrivalDate, stay.DepartureDate)
  if (!nights.length) return []
  const isBusiness = stay.IsTravelBussiness !== 0
  const reduction = isBusiness ? hotel.reduction : 0
  const standard = isBusiness ? standardIn(hotel.town) : undefined
  return offersOf(world, hotel, nights, isBusiness).map((offer) => {
    const { room, rate, price } = offer
    const paid = reduced(price, reduction, rate.memberCoupon ?? 0)
    const PolicyId = `${hotel.id}-${roomNumberOf({ hotel, room })}-${rate.key}`
    const has = (trait: string) => world.has(`hotel: ${trait}`, PolicyId)
    const usuallyUntil = rate.refunds ? dayjs(stay.DepartureDate).hour(12) : dayjs(stay.ArrivalDate).hour(18)
    const freeUntil = has('soon no longer free to cancel') ? world.clock.now().add(10, 'minute') : usuallyUntil
    return {
      ...offer,
      hotel,
      PolicyId,
      has,
      bed: room.bed !== '多床' && world.has('hotel: either bed', hotel.id, room.name) ? '大/双床' : room.bed,
      nights,
      isBusiness,
      reduction,
      paid,
      standard,
      bonus: standard && hotel.hasBonus && paysBonus(member) ? Math.max(0, Math.round((standard - paid) / bonusShare)) : 0,
      freeCancelUntil: rate.isFreeCancel && freeUntil.isAfter(world.clock.now()) ? freeUntil : undefined,
    }
  })
}

export function quoteWithId(world: World, member: Member, PolicyId: string, stay: StayAsked): Quote | undefined {
  const hotel = hotelWithId(parseInt(PolicyId))
  return hotel && quotesOf(world, member, hotel, stay).find(quote => quote.PolicyId === PolicyId)
}

export const isOpen = ({ left, rate }: Quote) => left > 0 && !rate.closedBecause

export const cheapestOf = (quotes: Quote[]): Quote | undefined => quotes.filter(isOpen).sort((a, b) => a.paid - b.paid)[0]

/** Why so many rooms cannot be booked. */
export function objectionToRooms({ hotel, room, rate, left, isBusiness }: Quote, count: number) {
  if (isBusiness && hotel.isBarred) return '根据贵司政策，您不能预订该酒店。'
  if (isBusiness && room.isBarred) return '根据贵司政策，您不能预订该房型。'
  if (rate.closedBecause) return rate.closedBecause
  if (count > left) return left > 0 ? `该房型仅剩${left}间` : '该房型已售完'
  if (count < (rate.fewestRooms ?? 1)) return `该房型至少预订${rate.fewestRooms ?? 1}间`
  if (count > (rate.mostRooms ?? left)) return `该房型限订${rate.mostRooms}间`
}

/** Takes rooms out of the stock, which all rates of a room share. The returned function puts them back. */
export function takeRooms(world: World, { hotel, room, nights }: Quote, count: number): () => void {
  const booked = bookedRoomsOf(world)
  const keys = nights.map(night => stockKey(hotel, room, night))
  const add = (rooms: number) => keys.forEach(key => booked.set(key, (booked.get(key) ?? 0) + rooms))
  add(count)
  return () => add(-count)
}
