import { trainCostDetailInfo } from '../../../src/common/endpoints/orderForm/priceDetail'
import { trainValueAddServiceInfo } from '../../../src/common/endpoints/orders/services'
import { CancelTrainOrder, GetTrainOrderDetailV2, GetTrainOrderStatus, trainOrderInfo } from '../../../src/common/endpoints/train/order'
import { answer, ok, okFields, refuse } from '../../machinery/answer'
import type { World } from '../../machinery/world'
import type { Member } from '../members/members'
import { cancelOrder } from '../orders/life'
import { colleaguesOrder, noSuchOrder, ownOrder, visibleOrder } from '../orders/orders'
import { statusOf } from '../orders/products'
import { hasFailed } from '../orders/record'
import { ticketServicesOf } from '../orders/tickets'
import { dataOf, priceDetailOf, timeText } from '../orders/views'
import { sendRailCode } from '../railAccounts/accounts'
import { buttonsOf, ticketButtonsOf } from './buttons'
import { olderButtonsOf } from './olderDetail'
import type { TrainOrder } from './tickets'
import { trainFactsOf, trainOrderInfoOf } from './views'

const bookingErrors = { code: 1, codeAndPhone: 2, signIn: 3 }
const bookingErrorOf = ({ state, details: { railDemand } }: TrainOrder) => state === 'holding' && railDemand ? bookingErrors[railDemand] : 0

/** The order as its page gets it: a pending change has a time limit of its own. */
function opened(world: World, member: Member, no: string, bookerId?: string): TrainOrder | undefined {
  const order = visibleOrder(world, member, no, 'train', bookerId)
  if (!order) return undefined
  const { details } = order
  if (details.holdsWhenOpened) {
    order.createdAt = order.since = world.clock.now()
    details.holding = { seconds: details.holdsWhenOpened }
    details.holdsWhenOpened = undefined
  }
  if (bookingErrorOf(order) && details.railDemand !== 'signIn') sendRailCode(world, order.booker)
  return { ...order, deadline: order.change?.deadline ?? order.deadline }
}

answer(trainOrderInfo, ({ OrderSerialNo, BookerMemberId }, { world, member }) => {
  const order = opened(world, member, OrderSerialNo, BookerMemberId)
  if (!order) return refuse(noSuchOrder)
  return ok({
    ...dataOf(order, buttonsOf(world, member, order)),
    ...trainFactsOf(world, order, ticketButtonsOf(member, order)),
    OrderStatus: statusOf(order).code,
    IsNeedCountDown: !!order.deadline,
    IsTravelBussiness: Number(!!order.business),
    IsGrabOrder: !!order.details.isGrab && !['confirmed', 'done'].includes(order.state),
    BookingErrorType: bookingErrorOf(order),
    ParentOrderSerialNo: order.details.parentNo ?? 0,
  })
})

answer(GetTrainOrderDetailV2, ({ SerialNo }, { world, member }) => {
  const order = opened(world, member, SerialNo)
  if (!order) return refuse(noSuchOrder)
  return okFields(trainOrderInfoOf(world, order, olderButtonsOf(buttonsOf(world, member, order)), ticketButtonsOf(member, order)))
})

answer(GetTrainOrderStatus, ({ SerialNo }, { world, member }) => {
  const order = colleaguesOrder(world, member, SerialNo, 'train')
  if (!order) return refuse(noSuchOrder)
  return okFields({
    StatusCode: statusOf(order).code,
    CreateTime: timeText(order.createdAt),
    SystemTime: timeText(world.clock.now()),
    BookingErrorType: bookingErrorOf(order),
  })
})

answer(trainCostDetailInfo, ({ OrderSerialNo }, { world, member }) => {
  const order = colleaguesOrder(world, member, OrderSerialNo, 'train')
  return order ? ok(priceDetailOf(order)) : refuse(noSuchOrder)
})

answer(trainValueAddServiceInfo, ({ OrderSerialNo }, { world, member }) => {
  const order = visibleOrder(world, member, OrderSerialNo, 'train')
  return order ? ok(ticketServicesOf(order)) : refuse(noSuchOrder)
})

answer(CancelTrainOrder, ({ OrderSerialNo }, { world, member }) => {
  const order = ownOrder(world, member, OrderSerialNo, 'train')
  if (!order) return refuse(noSuchOrder)
  const isGrabbing = order.state === 'holding' && order.details.isGrab
  const refusal = order.payment && !hasFailed(order) && !isGrabbing ? '订单已支付，请申请退票' : cancelOrder(world, order)
  return refusal ? refuse(refusal) : ok()
})
