import dayjs from 'dayjs'
import { priceExpired } from '../../../src/common/endpoints/hotel/booking'
import type { ArrivalTime, Stay, SupplierCoupon } from '../../../src/common/endpoints/hotel/bookingTypes'
import { refuse } from '../../machinery/answer'
import type { World } from '../../machinery/world'
import { priceCoupon } from '../coupons/coupons'
import { hotelWithId } from '../hotels/hotels'
import { objectionToStay, type Quote, quoteWithId, type StayAsked } from '../hotels/quotes'
import { type Member, memberPart } from '../members/members'
import type { Traveller } from '../travellers/travellers'
import { isAbroad, termsOf } from './cases'

export type Refusal = ReturnType<typeof refuse>
export const isRefusal = (result: object): result is Refusal => 'code' in result

export const stayAsked = ({ ArrivalDate = '', DepartureDate = '', IsTravelBussiness }: Stay & { IsTravelBussiness?: number }): StayAsked =>
  ({ ArrivalDate, DepartureDate, IsTravelBussiness })

/** The rate at the price that the hotel will hold to. */
export function firmQuote(world: World, member: Member, PolicyId: string | undefined, stay: StayAsked): Quote | Refusal {
  const objection = objectionToStay(world, stay, hotelWithId(parseInt(PolicyId ?? ''))?.town)
  if (objection) return refuse(objection)
  const quote = quoteWithId(world, member, PolicyId ?? '', stay)
  if (!quote) return refuse('该房型已下架，请重新选择')
  const { Hotel, InternationalHotel, HotelCanNotBookingMsg } = member.customer.PermittedBook
  if (quote.isBusiness && !(isAbroad(quote) ? InternationalHotel : Hotel)) return refuse(HotelCanNotBookingMsg || '您没有预订酒店的权限')
  return { ...quote, price: quote.price + (termsOf(quote).rise ?? 0) }
}

export const expiry = (quote: Quote) => termsOf(quote).isExpired ? refuse('该价格已失效，请重新选择房型', priceExpired) : undefined

export const mostRoomsOf = (quote: Quote) => Math.min(quote.left, quote.rate.mostRooms ?? Infinity, termsOf(quote).mostRooms ?? Infinity, 9)

/** What the hotel's page has promised off the price. Forms that reckon the total themselves take it off once, for one room. */
export function supplierCouponsOf({ reduction, rate, nights }: Quote, rooms = 1): SupplierCoupon[] {
  const roomNights = nights.length * rooms
  return [{ Name: '企业立减', Amount: reduction * roomNights }, { Name: '会员券', Amount: (rate.memberCoupon ?? 0) * roomNights }]
    .filter(({ Amount }) => Amount > 0)
}

export function couponOff(world: World, member: Member, quote: Quote, couponId: number, amount: number, base = amount) {
  if (termsOf(quote).refusesCoupons || isAbroad(quote)) return { refusal: '该房型为特价房，不能使用优惠券' }
  const { isBusiness, nights, rate } = quote
  const purchase = { productType: 1, isBusiness, amount, base, nights: nights.length, isAgreementPrice: rate.isAgreement }
  return priceCoupon(world, member, couponId, purchase)
}

const arrivalHours = [14, 16, 18, 20, 22, 24, 30]
const usualArrival = 18

/** Those that have not passed. The one asked for is marked, or else the usual one. */
export function arrivalTimesOf(world: World, day: string, asked?: string): ArrivalTime[] {
  const at = (hour: number) => dayjs(day).add(hour, 'hour')
  const hours = arrivalHours.filter(hour => hour === arrivalHours.at(-1) || at(hour).isAfter(world.clock.now()))
  const timeOf = (hour: number) => at(hour).format('YYYY-MM-DD HH:mm:ss')
  const chosen = hours.find(hour => timeOf(hour) === asked) ?? hours.find(hour => hour >= usualArrival)
  return hours.map(hour => ({ Time: timeOf(hour), Desc: at(hour).format(hour < 24 ? 'HH:mm前' : '次日HH:mm前'), IsSelect: hour === chosen }))
}

interface LastStay {
  /** Of the first room. */
  guests: Traveller[]
  phone?: string
  email?: string
}

export const asLastGuest = ({ Id, CustomerId, CustomerName }: Traveller) => ({ Id, CustomerId, Name: CustomerName })

/** By `isBusiness`. */
export const lastStaysOf = memberPart(() => new Map<boolean, LastStay>())
