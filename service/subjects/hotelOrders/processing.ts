/*
 * Lets a hotel's desk confirm or refuse an order, settle a cancellation and report whether the
 * guests came. The table of steps drives both sides: the buttons offered and the actions accepted
 * pass through the same filter, so a new step needs only a new row.
 */
import { ActionhronizeOrderStatus } from '../../../src/common/endpoints/hotel/order'
import { answer, ok, refuse } from '../../machinery/answer'
import { moveTo } from '../orders/life'
import { noSuchOrder, visibleOrder } from '../orders/orders'
import type { Order, OrderState } from '../orders/record'
import { button } from '../orders/views'
import type { Stay } from './product'

/** What the hotel's desk can say about an order. */
const steps: { Type: number, action: number, name: string, from: OrderState, to?: OrderState, arrival?: Stay['arrival'] }[] = [
  { Type: 700, action: 2, name: '确认订单', from: 'paid', to: 'confirmed' },
  { Type: 701, action: 4, name: '拒绝订单', from: 'paid', to: 'failed' },
  { Type: 702, action: 5, name: '同意取消', from: 'cancelling', to: 'cancelled' },
  { Type: 703, action: 51, name: '拒绝取消', from: 'cancelling', to: 'confirmed' },
  { Type: 704, action: 3, name: '确认入住', from: 'confirmed', arrival: 'arrived' },
  { Type: 705, action: 6, name: '标记未入住', from: 'confirmed', arrival: 'absent' },
]

/** A desk goes by its hotel's id. */
const isItsDesk = ({ details }: Order<'hotel'>, toUser: string) => toUser === String(details.hotel.id)

/**
 * An arrival is reported once: after either report, both arrival steps are closed.
 */
const openSteps = ({ state, details }: Order<'hotel'>) =>
  steps.filter(({ from, arrival }) => from === state && !(arrival && details.arrival))

export const processingButtonsOf = (order: Order<'hotel'>, toUser: string) =>
  isItsDesk(order, toUser) ? openSteps(order).map(({ Type, name }) => button(Type, name, order.no, name)) : []

answer(ActionhronizeOrderStatus, ({ OrderSerialNo, OrderProcessAction, toUser }, { world, member }) => {
  const order = visibleOrder(world, member, OrderSerialNo, 'hotel')
  if (!order) return refuse(noSuchOrder)
  if (!isItsDesk(order, toUser)) return refuse('无权处理该订单')
  // Looked up anew, since the order may have moved on after the buttons were sent. An outdated
  // action is answered as unsuccessful, not refused.
  const step = openSteps(order).find(({ action }) => action === OrderProcessAction)
  if (!step) return ok({ IsOperationSuccess: false, ErrorMsg: '订单状态已更新，无法操作' })
  // A step without `to` leaves the order `confirmed` and only records the arrival.
  if (step.to) moveTo(world, order, step.to)
  else order.details.arrival = step.arrival
  return ok({ IsOperationSuccess: true })
})
