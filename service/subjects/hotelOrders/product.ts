import dayjs, { type Dayjs } from 'dayjs'
import type { World } from '../../machinery/world'
import type { Hotel } from '../hotels/hotels'
import { confirmAfter, moveTo } from '../orders/life'
import { defineProduct } from '../orders/products'
import type { Order } from '../orders/record'

export interface CancelInsurance {
  /** 10 until the hotel confirms, 20 insured, 30 may be claimed, 60 claimed, 70 proof is missing, 80 refused, 90 and 100 granted */
  status: number
  premium: number
  /** The insurer's word on a claim. */
  reply?: string
}

/** The guests are the order's travellers, each with his `room`. */
export interface Stay {
  hotel: Hotel
  roomName: string
  bed: string
  /** "含双早" */
  breakfast: string
  /** "YYYY-MM-DD" */
  checkIn: string
  checkOut: string
  /** One for each room; `leavesOn` once it is given up early. */
  rooms: { leavesOn?: string }[]
  /** Without it, or later, only if the hotel agrees. */
  freeCancelUntil?: Dayjs
  /** The hotel has to be asked after the payment. */
  isOnRequest?: boolean
  /** Its rate promised no instant confirmation, however soon the hotel answers. */
  mayTakeTime?: boolean
  /** How often the booker has asked whether the hotel has answered. */
  statusChecks?: number
  /** 3: guaranteed by a credit card */
  payNode?: number
  benefits?: { name: string, text: string, isPrivilege?: boolean, warning?: string }[]
  bedWish?: string
  /** Asked for with the booking. */
  invoice?: { title: string, taxNo?: string }
  /** What the hotel has reported of the guests. */
  arrival?: 'arrived' | 'absent'
  insurance?: CancelInsurance
  /** The flight that the rate is sold with. */
  ticket?: { TicketNo: string, DepCity: string, ArrCity: string, DepDate: string, FlightNo: string }
}

declare module '../orders/record' {
  interface OrderDetails {
    hotel: Stay
  }
}

/** When the last room is left. */
export const lastDayOf = ({ rooms, checkOut }: Stay) => rooms.map(({ leavesOn }) => leavesOn ?? checkOut).sort().at(-1) ?? checkOut

/** 1: it is paid online */
export const payNodeOf = ({ details }: Order<'hotel'>) => details.payNode ?? 1

export const nightsIn = ({ checkIn, checkOut }: Stay) => dayjs(checkOut).diff(checkIn, 'day')

export const isFreeToCancel = ({ clock }: World, { payment, details }: Order<'hotel'>) =>
  !payment || !!details.freeCancelUntil?.isAfter(clock.now())

/** One for each room, once the hotel has confirmed. */
export const confirmationNosOf = ({ no, state, details }: Order<'hotel'>) =>
  ['confirmed', 'cancelling', 'done'].includes(state) ? details.rooms.map((_, index) => `CF${no.slice(-6)}${index + 1}`) : []

const checksUntilAnswer = 3
const minutesToAgree = 120

defineProduct('hotel', {
  type: 1,
  name: '酒店',
  letter: 'H',
  legs: ({ details }) => [{
    title: details.hotel.name,
    name: details.roomName,
    priceName: details.breakfast,
    starts: dayjs(details.checkIn).hour(14),
    ends: dayjs(lastDayOf(details)).hour(12),
  }],
  statuses: ({ details }) => ({
    paid: { title: '待确认', intro: '支付成功，正在等待酒店确认' },
    confirmed: { title: '已确认', intro: '预订成功，到店报入住人姓名即可办理入住' },
    done: { title: details.rooms.some(room => room.leavesOn) ? '已提前离店' : '已离店' },
    failed: { title: '确认失败' },
  }),
  moveOn(order, world) {
    // Nothing is paid online.
    if (order.state === 'toPay' && payNodeOf(order) === 2) moveTo(world, order, 'paid', order.since)
    const { isOnRequest, statusChecks = 0, insurance } = order.details
    confirmAfter(world, order, isOnRequest ? 2 * 3600 : 0)
    if (order.state === 'paid' && statusChecks > checksUntilAnswer) moveTo(world, order, 'confirmed')
    if (order.state === 'cancelling' && world.clock.now().diff(order.since, 'minute') >= minutesToAgree) moveTo(world, order, 'cancelled')

    if (insurance?.status === 10 && order.state === 'confirmed') insurance.status = 20
    if (insurance?.status === 20 && world.clock.now().isAfter(dayjs(order.details.checkOut).hour(12))) insurance.status = 30
  },
})
