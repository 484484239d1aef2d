import type { Dayjs } from 'dayjs'
import type { World } from '../../machinery/world'
import type { Order, OrderState, Product } from './record'

/** A stay, a flight, a train, a ride or a meal, in the words that all lists share. */
export interface Leg {
  /** The hotel, "上海-北京" or the restaurant. */
  title: string
  /** The room, the flight's or train's number, the kind of car. */
  name: string
  /** The rate, the cabin or the seat. */
  priceName: string
  starts: Dayjs
  ends: Dayjs
}

export interface Status {
  code: number
  title: string
  intro: string
}

export interface ProductLine<Of extends Product> {
  /** Its `ProductType`. */
  type: number
  /** "酒店" */
  name: string
  /** Its order numbers begin with it. */
  letter: string
  /** At least one, in the order of their time. */
  legs: (order: Order<Of>) => [Leg, ...Leg[]]
  /** Where its codes and words differ from the usual ones. */
  statuses?: (order: Order<Of>) => Partial<Record<OrderState, Partial<Status>>>
  /** Its own steps, taken whenever the order is looked at: a supplier who confirms, a driver who arrives. */
  moveOn?: (order: Order<Of>, world: World) => void
}

const lines = new Map<Product, unknown>()

export function defineProduct<Of extends Product>(product: Of, line: ProductLine<Of>) {
  lines.set(product, line)
}

export const productOf = ({ product }: Pick<Order, 'product'>) => lines.get(product) as ProductLine<Product>
export const legsOf = (order: Order) => productOf(order).legs(order)
export const startOf = (order: Order) => legsOf(order)[0].starts
export const endOf = (order: Order) => legsOf(order).at(-1)!.ends

const usual: Record<OrderState, Status> = {
  approving: { code: 2, title: '待审批', intro: '订单已提交，审批通过后即可支付' },
  holding: { code: 4, title: '占座中', intro: '正在为您占座，请稍候' },
  toPay: { code: 20, title: '待支付', intro: '请尽快完成支付，超时订单将自动取消' },
  paid: { code: 22, title: '出票中', intro: '支付成功，正在为您出票' },
  confirmed: { code: 23, title: '已出票', intro: '预订成功，祝您旅途愉快' },
  cancelling: { code: 14, title: '取消中', intro: '已收到您的取消申请，结果将以短信告知' },
  done: { code: 30, title: '已完成', intro: '行程已结束，感谢您的预订' },
  rejected: { code: 11, title: '审批不通过', intro: '审批人未同意此订单，您可以重新预订' },
  revoked: { code: 10, title: '已撤销', intro: '您已撤销此订单' },
  expired: { code: 16, title: '已取消', intro: '订单已超时，已自动取消' },
  cancelled: { code: 15, title: '已取消', intro: '订单已取消，已付款项将原路退回' },
  failed: { code: 17, title: '出票失败', intro: '很抱歉，未能预订成功，已付款项将原路退回' },
}

export const statusOf = (order: Order): Status => ({ ...usual[order.state], ...productOf(order).statuses?.(order)[order.state] })
