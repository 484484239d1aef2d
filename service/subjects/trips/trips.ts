import type { OrderButton } from '../../../src/common/endpoints/orders/detail'
import type { Trip, TripTip } from '../../../src/common/endpoints/orders/trips'
import type { World } from '../../machinery/world'
import type { Member } from '../members/members'
import { openLevelOf } from '../orders/approvals'
import { startOf, statusOf } from '../orders/products'
import type { Order } from '../orders/record'
import { button, timeText, unpaidButtons } from '../orders/views'
import { entryOf } from './entries'

const dataTypes = { waiting: 1, processing: 2, booked: 3, underWay: 3, failed: 4, past: 4 }
export type Stage = keyof typeof dataTypes

export const isSeatOffered = (order: Order) => order.product === 'train' && order.state === 'holding' && !!order.details.isSeatOffered

export function stageOf({ clock }: World, order: Order): Stage {
  switch (order.state) {
    case 'approving': case 'toPay': return 'waiting'
    case 'holding': return isSeatOffered(order) ? 'waiting' : 'processing'
    case 'paid': case 'cancelling': return 'processing'
    // A stay begins with its day.
    case 'confirmed': return startOf(order).isAfter(clock.now(), order.product === 'hotel' ? 'day' : 'minute') ? 'booked' : 'underWay'
    case 'done': case 'cancelled': return 'past'
    default: return 'failed'
  }
}

const primary = (own: OrderButton) => ({ ...own, UIStyle: 1 })
const secondary = (own: OrderButton) => ({ ...own, UIStyle: 2 })

function buttonsOf(order: Order): OrderButton[] {
  const { no, state, approval } = order
  const approver = approval && openLevelOf(approval)?.approver
  if (approver) return [...unpaidButtons(order).map(secondary), primary(button(706, '催审批', approver.phone))]
  if (state === 'toPay') return [primary(button(100, '去支付', no))]
  if (isSeatOffered(order)) return [secondary(button(115, '取消占座', no)), primary(button(108, '确认出票', no))]
  const isReachedByCar = order.product === 'hotel' && state === 'confirmed' && !order.isInternational
  return isReachedByCar ? [secondary(button(707, '打车去酒店', String(order.details.hotel.town.id)))] : []
}

function seatsOf({ details, travellers, state }: Order<'train'>): TripTip[] {
  const [{ gate, seatName }] = details.trains
  const StatusDesc = state === 'holding' ? '待确认' : undefined
  return [
    ...gate && state === 'confirmed' ? [{ Key: 'entrance', Title: '检票口', Value: gate }] : [],
    ...travellers.map(({ name, seat }) => ({ Key: 'seat', Title: name, Value: seat ? `${seatName}-${seat}` : '', StatusDesc })),
  ]
}

function tipsOf(order: Order, stage: Stage): Trip['TipsInfo'] {
  const { title, intro } = statusOf(order)
  return {
    ExpireTimeDesc: stage === 'waiting' ? title : undefined,
    // An approver has days, which nobody wants to read in minutes.
    IsShowExpire: !!order.deadline && order.state !== 'approving',
    ExcutingStatusDesc: stage === 'processing' ? intro : undefined,
    ...order.product === 'train' && dataTypes[stage] < dataTypes.past && { TrainTips: seatsOf(order) },
    ...order.product === 'car' && {
      CarPayDesc: title,
      CarTips: [{ Title: `${order.details.departs.format('MM月DD日 HH:mm')} 出发` }],
    },
  }
}

/** Only the booker can act on it, and nobody in the history. */
export function tripOf(member: Member, order: Order, stage: Stage): Trip {
  const entry = entryOf(order)
  return {
    ...entry,
    BookerMemberId: order.booker.MemberId,
    TripDataType: dataTypes[stage],
    ExpireTime: order.deadline && timeText(order.deadline),
    ArrivalCity: entry.ProductInfos.at(-1)?.ArrivalCity ?? '',
    TipsInfo: tipsOf(order, stage),
    TripBtns: order.booker === member && stage !== 'past' ? buttonsOf(order) : [],
  }
}
