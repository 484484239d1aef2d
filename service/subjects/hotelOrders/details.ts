/*
 * Answers what the apps ask about an existing hotel order: its details in two shapes, its price in
 * two shapes, its status, and a reminder. Each answer first looks the order up with the member's
 * rights in mind and refuses if there is none. The buttons sent with the details follow from the
 * order's state and from who is looking. Asking for the status is more than reading: it counts the
 * question and may move the order on.
 */
import { GetHotelOrderPriceV2 } from '../../../src/common/endpoints/hotel/order'
import { GetHotelOrderInfo, GetHotelOrderStatus, hotelOrderDetailForApp, Reminder } from '../../../src/common/endpoints/hotel/orderDetail'
import { hotelOrderPriceDetail } from '../../../src/common/endpoints/orderForm/priceDetail'
import type { OrderButton } from '../../../src/common/endpoints/orders/detail'
import { answer, ok, okFields, refuse } from '../../machinery/answer'
import type { World } from '../../machinery/world'
import { frequentlyUsedOf } from '../frequentlyUsed/frequentlyUsed'
import { editions } from '../members/enterprises'
import type { Member } from '../members/members'
import { moveOn } from '../orders/life'
import { colleaguesOrder, noSuchOrder, ownOrder, visibleOrder } from '../orders/orders'
import { statusOf } from '../orders/products'
import type { Order } from '../orders/record'
import { button, priceDetailOf, unpaidButtons } from '../orders/views'
import { processingButtonsOf } from './processing'
import { isFreeToCancel, nightsIn } from './product'
import { hotelOrderDataOf, hotelOrderInfoOf, hotelPriceOf } from './views'

/**
 * Whole minutes count, so 59 minutes and 50 seconds are still 59 and not yet overdue at a limit of
 * 60.
 */
const isOverdue = ({ clock }: World, { since }: Order, minutes: number) => clock.now().diff(since, 'minute') >= minutes

function buttonsOf(world: World, member: Member, order: Order<'hotel'>): OrderButton[] {
  const { no, state, details } = order
  const help = button(303, '联系客服', editions[member.enterprise.edition].servicePhone)
  // Somebody who may see the order but didn't book it gets no button that changes it.
  if (order.booker !== member) return [help]

  // Cancels outright while that is free, which includes any order without a payment; later it is
  // only a request.
  const cancel = isFreeToCancel(world, order) ? button(6, '取消订单', no) : button(616, '申请取消', no)
  // The invoice page is given the order's number, not this link.
  const invoice = button(614, '开具发票', 'invoice')
  const again = button(304, '再次预订', String(details.hotel.id))
  // Rooms are given up one by one, so the button stays until every room has a `leavesOn`. A single
  // night can't be shortened.
  const mayLeaveEarly = nightsIn(details) > 1 && details.rooms.some(({ leavesOn }) => !leavesOn)
  // The default takes the states in which nothing is left to do, such as `cancelled`, `failed` and
  // `rejected`.
  switch (state) {
    case 'approving': return [...unpaidButtons(order), button(114, '催一催', no)]
    case 'toPay': return unpaidButtons(order)
    case 'paid': return [button(114, '催确认', no), cancel, ...isOverdue(world, order, 60) ? [help] : []]
    case 'confirmed': return [cancel, ...mayLeaveEarly ? [button(611, '提前离店', no)] : [], invoice]
    case 'cancelling': return [button(0, '取消中'), help]
    case 'done': return [again, invoice]
    default: return [again]
  }
}

answer(GetHotelOrderInfo, ({ SerialNo, toUser }, { world, member }) => {
  const order = visibleOrder(world, member, SerialNo, 'hotel')
  if (!order) return refuse(noSuchOrder)
  // With `toUser` the viewer is a hotel's desk, which gets its own buttons, or none if the order
  // belongs to another hotel.
  const buttons = toUser === undefined ? buttonsOf(world, member, order) : processingButtonsOf(order, toUser)
  return okFields(hotelOrderInfoOf(world, order, buttons))
})

answer(hotelOrderDetailForApp, ({ OrderSerialNo, BookerMemberId }, { world, member }) => {
  const order = visibleOrder(world, member, OrderSerialNo, 'hotel', BookerMemberId)
  if (!order) return refuse(noSuchOrder)
  const isUsuallyUsed = frequentlyUsedOf(world).hasHotel(member, order.details.hotel.id)
  return ok(hotelOrderDataOf(world, order, buttonsOf(world, member, order), isUsuallyUsed))
})

answer(GetHotelOrderPriceV2, ({ SerialNo }, { world, member }) => {
  const order = colleaguesOrder(world, member, SerialNo, 'hotel')
  return order ? okFields(hotelPriceOf(order)) : refuse(noSuchOrder)
})

answer(hotelOrderPriceDetail, ({ OrderSerialNo }, { world, member }) => {
  const order = colleaguesOrder(world, member, OrderSerialNo, 'hotel')
  return order ? ok(priceDetailOf(order)) : refuse(noSuchOrder)
})

answer(GetHotelOrderStatus, ({ SerialNo }, { world, member }) => {
  const order = visibleOrder(world, member, SerialNo, 'hotel')
  if (!order) return refuse(noSuchOrder)
  // Must come before `moveOn`, which reads the count: once it exceeds 3, a paid order is
  // confirmed, so the fourth question brings the answer at the latest. Questions in other states
  // don't count.
  if (order.state === 'paid') order.details.statusChecks = (order.details.statusChecks ?? 0) + 1
  moveOn(world, order)
  return ok({ OrderStatus: statusOf(order).code })
})

answer(Reminder, ({ OrderSerialNo }, { world, member }) => {
  const order = ownOrder(world, member, OrderSerialNo, 'hotel')
  if (order?.state === 'approving') return ok({ title: '已为您提醒审批人', Type: 1, msg: '审批结果将以短信告知，请留意。' })
  // A missing order ends here too, with the same words as one that has moved on.
  if (order?.state !== 'paid') return refuse('订单状态已更新，无需催单')
  // Type 2 is given once the order has waited for 30 minutes.
  return ok({ title: '已为您加急处理', Type: isOverdue(world, order, 30) ? 2 : 1, msg: '客服正在联系酒店，确认结果将以短信告知。' })
})
