import type { Dayjs } from 'dayjs'
import type { Clock } from './clock'
import { type Hotel, hotelWithId } from './hotels'
import { people } from './members'

interface HotelOrder {
  SerialNo: string
  /** Who booked it. */
  phone: string
  hotel: Hotel
  /** Until then it is cancelled without a fee, later only if the hotel agrees. */
  isFreeUntil: Dayjs
  state: 'booked' | 'applied' | 'cancelled'
}

export function createHotelOrders(clock: Clock) {
  const today = clock.now().startOf('day')
  const { phone } = people.traveller
  const orders: HotelOrder[] = [
    { SerialNo: 'H20260001', phone, hotel: hotelWithId(321001)!, isFreeUntil: today.add(2, 'day').hour(18), state: 'booked' },
    { SerialNo: 'H20260002', phone, hotel: hotelWithId(321002)!, isFreeUntil: today.subtract(1, 'day').hour(18), state: 'booked' },
  ]
  return orders
}
