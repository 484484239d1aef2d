import type { Dayjs } from 'dayjs'
import { confirmAfter } from '../orders/life'
import { defineProduct, type Leg } from '../orders/products'

export interface BookedTrain {
  trainNo: string
  /** Stations. */
  from: string
  to: string
  departs: Dayjs
  arrives: Dayjs
  /** "二等座" */
  seatName: string
  gate?: string
}

export interface TrainTrip {
  /** Two on a connecting journey. */
  trains: [BookedTrain, ...BookedTrain[]]
  /** While it is `holding`, tickets are being grabbed. */
  isGrab?: boolean
  /** While it is `holding`, a seat waits for the booker's yes or no. */
  isSeatOffered?: boolean
}

declare module '../orders/record' {
  interface OrderDetails {
    train: TrainTrip
  }
}

const legOf = ({ from, to, trainNo, seatName, departs, arrives }: BookedTrain): Leg =>
  ({ title: `${from}-${to}`, name: trainNo, priceName: seatName, starts: departs, ends: arrives })

defineProduct('train', {
  type: 6,
  name: '火车票',
  letter: 'T',
  legs: ({ details: { trains: [first, ...others] } }) => [legOf(first), ...others.map(legOf)],
  statuses({ details: { isGrab, isSeatOffered } }) {
    if (isSeatOffered) return { holding: { code: 5, title: '待确认', intro: '已为您占到座位，请确认是否出票' } }
    return isGrab ? { holding: { title: '抢票中', intro: '正在全力为您抢票' } } : {}
  },
  moveOn: (order, world) => confirmAfter(world, order, 10),
})
