/*
 * Shows an order to its approver and takes the decision. `answerDetail` does for the four products
 * what they share: it finds the order and the approval, chooses the buttons and writes the
 * approval's status over the order's own. Each product adds only a function that builds its info.
 * The decision itself is left to `decide`, for all products alike.
 */
import type { Endpoint } from '../../../src/common/endpoint'
import {
  type ApprovalDetailParams,
  TMCApprovalTravelBusinessOrder,
  TMCGetCarOrderDetail,
  TMCGetFlightOrderDetail,
  TMCGetHotelOrderDetail,
  TMCGetTrainOrderDetail,
} from '../../../src/common/endpoints/approval/orders'
import type { OrderButton, OrderFields } from '../../../src/common/endpoints/orders/detail'
import { answer, ok, okFields, refuse } from '../../machinery/answer'
import type { World } from '../../machinery/world'
import { carOrderInfoOf } from '../carOrders/views'
import { approvalBasisOf, flightOrderInfoOf } from '../flightOrders/views'
import { hotelOrderInfoOf, hotelPriceOf } from '../hotelOrders/views'
import type { Member } from '../members/members'
import { type Approval, decide, openLevelOf, waitsFor } from '../orders/approvals'
import { asProposed } from '../orders/changes'
import { orderWithNo, requestsOf, visibleOrder } from '../orders/orders'
import type { Order, Product } from '../orders/record'
import { button } from '../orders/views'
import { trainOrderInfoOf } from '../trainOrders/views'
import { approvalStateName } from './items'

const noSuchOrder = '订单不存在或无权查看'

function introOf(member: Member, approval: Approval) {
  // Comes before the table, whose text for a waiting approval is meant for everybody except the
  // one who has to decide.
  if (waitsFor(member, approval)) return '请在ProccessTime前审批，超时订单将自动取消'
  // All four texts are built before one is picked, so `openLevelOf` may find no level here, hence
  // the `?.`.
  return {
    waiting: `等待${openLevelOf(approval)?.approver.name}审批`,
    approved: '已通知预订人继续完成订单',
    rejected: '已通知预订人，订单已取消',
    withdrawn: '订单已取消，无需审批',
  }[approval.state]
}

/** The approver sees how the approval stands; the time to pay is the booker's business. */
function answerDetail<Of extends Product, Info extends OrderFields>(
  endpoint: Endpoint<ApprovalDetailParams, Info>,
  product: Of,
  infoOf: (world: World, order: Order<Of>, buttons: OrderButton[]) => Info,
) {
  answer(endpoint, ({ SerialNo, BookerMemberId, TravelBusinessId }, { world, member }) => {
    const found = visibleOrder(world, member, SerialNo, product, BookerMemberId)
    // The same order under a wider type: `found` keeps the product for `infoOf`, `order` suits the
    // functions that take any order.
    const order = found as Order | undefined
    // An order can have several requests, and the business id tells which of them is being looked
    // at.
    const approval = order && requestsOf(order).find(({ businessId }) => businessId === TravelBusinessId)
    // An unknown order, an unknown request and a wrong booker get the same refusal.
    if (!found || !approval || order.booker.MemberId !== BookerMemberId) return refuse(noSuchOrder)

    // Anyone else who may see the order gets no buttons to decide with, nor does the approver once
    // it is decided.
    const decisions = waitsFor(member, approval) ? [button(606, '审批不通过'), { ...button(605, '审批通过'), UIStyle: 1 }] : []
    // The details show the order as proposed, whereas the status below is taken from the order as
    // it stands.
    const info = infoOf(world, asProposed(found), [button(303, '联系预订人', `${order.contact.phone}\r\n`), ...decisions])
    const isWaiting = approval.state === 'waiting'
    // The order of the spread matters: of the info's `Status` only the first entry survives, and
    // its countdown is replaced. `Countdown` is 1 while the approval waits and 0 after that.
    return okFields({
      ...info,
      Status: [info.Status[0], approvalStateName(approval, order), introOf(member, approval)],
      Countdown: Number(isWaiting),
      IsNeedCountDown: isWaiting,
    })
  })
}

answerDetail(TMCGetHotelOrderDetail, 'hotel', (world, order, buttons) => {
  // Price and shares are taken from here, since the spread info does not bring them in the form
  // this view needs.
  const { TotalPrice, SharePaymentInfos } = hotelPriceOf(order)
  return {
    ...hotelOrderInfoOf(world, order, buttons),
    // A call of its own tells what makes up a hotel's price.
    CostDetail: undefined,
    TotalPrice,
    SharePaymentInfos,
    IsOver: !!order.business?.overStandard,
    IsSelfPaidForExcessAmount: order.selfPaid > 0,
    EnterpriseName: order.booker.enterprise.index.EnterpriseName,
  }
})
answerDetail(TMCGetFlightOrderDetail, 'flight', (world, order, buttons) =>
  ({ ...flightOrderInfoOf(world, order, buttons), ApprovalBasis: approvalBasisOf(order) }))
// For trains and rides the info needs no additions, so the shared functions are passed as they
// are.
answerDetail(TMCGetTrainOrderDetail, 'train', trainOrderInfoOf)
answerDetail(TMCGetCarOrderDetail, 'car', carOrderInfoOf)

answer(TMCApprovalTravelBusinessOrder, ({ IsAgree, OrderSerialNo, TravelBusinessId }, { world, member }) => {
  const order = orderWithNo(world, OrderSerialNo)
  const approval = order && requestsOf(order).find(({ businessId }) => businessId === TravelBusinessId)
  if (!approval) return refuse(noSuchOrder)
  // `decide` returns the text of a refusal, or nothing once the decision is made.
  const refusal = decide(world, member, approval, IsAgree)
  return refusal ? refuse(refusal) : ok()
})
