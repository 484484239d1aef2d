import type { Dayjs } from 'dayjs'
import type { World } from '../../machinery/world'
import { changeStatusOf, expireChange } from '../orders/changes'
import { confirmAfter, moveTo } from '../orders/life'
import { defineProduct, type Leg } from '../orders/products'
import type { Order } from '../orders/record'
import { railOf } from '../railAccounts/accounts'

export interface BookedTrain {
  trainNo: string
  /** Stations. */
  from: string
  to: string
  departs: Dayjs
  arrives: Dayjs
  /** "二等座" */
  seatName: string
  seatCode?: string
  gate?: string
}

export interface TrainTrip {
  /** Two on a connecting journey. */
  trains: [BookedTrain, ...BookedTrain[]]
  /** While it is `holding`, tickets are being grabbed. */
  isGrab?: boolean
  /** What else a grab may take; the days are "YYYY-MM-DD". */
  alternatives?: { days: string[], trainNos: string[], seatNames: string[] }
  /** While it is `holding`, a seat waits for the booker's yes or no. */
  isSeatOffered?: boolean
  /** The railway has the seats so many seconds after the order has come to `holding`; then the booker may be asked first. */
  holding?: { seconds: number, asksFirst?: boolean }
  grabPackageId?: number
  /** The grab ends so many hours before departure. */
  grabEnds?: number
  /** 1 with the booker's own rail account */
  ticketModel?: number
  /** The order whose missing leg this is. */
  supplements?: string
  /** The other leg, where the two were booked together. */
  otherTrip?: string
  /** The railway does not begin to hold the seats until the booker has done this. */
  railDemand?: 'code' | 'codeAndPhone' | 'signIn'
  /** A fixed order whose wait begins when it is first opened. */
  holdsWhenOpened?: number
  /** The faster package that waits to be paid. */
  upgradeTo?: number
  /** What was changed, where it stands beside the new train. */
  oldTrain?: BookedTrain
  /** The railway changes a ticket only once. */
  isChanged?: boolean
  /** The order from which a change has split this one off. */
  parentNo?: string
}

declare module '../orders/record' {
  interface OrderDetails {
    train: TrainTrip
  }
}

const legOf = ({ from, to, trainNo, seatName, departs, arrives }: BookedTrain): Leg =>
  ({ title: `${from}-${to}`, name: trainNo, priceName: seatName, starts: departs, ends: arrives })

function meetDemand(order: Order<'train'>, world: World) {
  const { details } = order
  if (!details.railDemand || order.state !== 'holding') return
  const { signedIn, verifications } = railOf(world, order.booker)
  if (!(details.railDemand === 'signIn' ? signedIn : verifications)) return
  details.railDemand = undefined
  details.holding = { seconds: 10 }
  moveTo(world, order, 'holding')
}

/** The ticket costs less than the dearest that he has paid for. */
function payBack({ lines, travellers }: Order<'train'>) {
  lines.push({ kind: 'fare', name: '票款差价退还', price: -Math.min(10.5, lines[0]!.price), count: travellers.length })
}

/** A grab begins when it has been paid; any other order that holds its seats is paid afterwards. */
function moveOn(order: Order<'train'>, world: World) {
  const { details } = order
  meetDemand(order, world)
  if (order.state === 'paid' && details.isGrab && details.holding) moveTo(world, order, 'holding', order.since)
  const due = details.holding && order.since.add(details.holding.seconds, 'second')
  if (order.state === 'holding' && due && !world.clock.now().isBefore(due)) {
    if (details.holding?.asksFirst) {
      details.isSeatOffered = true
      order.deadline = due.add(10, 'minute')
    }
    else if (details.isGrab && world.has('train: a grab finds nothing', order.no)) moveTo(world, order, 'failed', due)
    else {
      if (details.isGrab && world.has('train: a grab pays back', order.no)) payBack(order)
      moveTo(world, order, order.payment ? 'confirmed' : 'toPay', due)
    }
    delete details.holding
  }
  confirmAfter(world, order, 10)
  expireChange(world, order)
}

function holdingStatusOf({ isGrab, isSeatOffered, railDemand }: TrainTrip) {
  if (isSeatOffered) return { code: 5, title: '待确认', intro: '已为您占到座位，请确认是否出票' }
  if (railDemand) return { title: '待核验', intro: railDemand === 'signIn' ? '12306登录已失效，重新登录后将继续预订' : '12306需要核验手机，核验后将继续预订' }
  return isGrab ? { title: '抢票中', intro: '正在全力为您抢票' } : {}
}

defineProduct('train', {
  type: 6,
  name: '火车票',
  letter: 'T',
  legs: ({ details: { trains: [first, ...others] } }) => [legOf(first), ...others.map(legOf)],
  statuses: order => ({
    holding: holdingStatusOf(order.details),
    confirmed: changeStatusOf(order),
    cancelled: order.travellers.some(({ isRefunded }) => isRefunded) ? { code: 26, title: '已退票', intro: '退款将原路退回' } : {},
  }),
  moveOn,
})
