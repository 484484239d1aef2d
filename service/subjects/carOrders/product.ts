import type { Dayjs } from 'dayjs'
import { confirmAfter } from '../orders/life'
import { defineProduct } from '../orders/products'

export interface Ride {
  from: string
  to: string
  departs: Dayjs
  arrives: Dayjs
  /** "快车" */
  carType: string
  /** 2 our own booking, 3 DiDi */
  supplyType: number
  /** 0 the enterprise pays, 1 the rider */
  payMode: number
  driver?: { name: string, plate: string, colour: string, brand: string, level: number }
}

declare module '../orders/record' {
  interface OrderDetails {
    car: Ride
  }
}

defineProduct('car', {
  type: 7,
  name: '用车',
  letter: 'C',
  legs: ({ details: { from, to, carType, departs, arrives, driver } }) =>
    [{ title: `${from}-${to}`, name: carType, priceName: driver?.plate ?? '', starts: departs, ends: arrives }],
  statuses: () => ({
    holding: { code: 1, title: '等待接单', intro: '正在呼叫司机接单' },
    toPay: { code: 30, intro: '请支付车费' },
    confirmed: { code: 10, title: '已接单' },
    done: { code: 31 },
    cancelled: { code: 42 },
    failed: { code: 44, title: '无人接单' },
  }),
  moveOn: (order, world) => confirmAfter(world, order, 0),
})
