import type { Dayjs } from 'dayjs'
import type { ChangeOutcome } from '../../../src/common/endpoints/orders/changes'
import type { World } from '../../machinery/world'
import type { ApprovalLevel } from './approvals'
import { minutesAllowed } from './life'
import { productOf, type Status } from './products'
import { type Order, type OrderBase, type PriceLine, sumOf } from './record'
import { button } from './views'

export interface ChangeRequest {
  /** "03月20日 MU5101" */
  summary: string
  /** What the change costs. */
  lines: PriceLine[]
  /** Yuan of that which the traveller pays himself. */
  selfPaid: number
  levels: ApprovalLevel[]
  /** The order as it would be, for the approver. */
  proposed: Order
  /** Changes the tickets, enters `lines` where they belong, and gives the number of the order that holds them now. */
  apply: () => string
  /** Runs when nothing comes of it. */
  giveBack: () => void
}

/** Until it is approved and paid, the order keeps its state, its number and its tickets. */
export interface PendingChange extends ChangeRequest {
  state: 'approving' | 'toPay'
  deadline: Dayjs
}

export function applyChange(order: OrderBase) {
  const { change } = order
  order.change = undefined
  return change?.apply()
}

export function dropChange(order: OrderBase) {
  if (!order.change) return
  order.change.giveBack()
  order.change = undefined
  if (order.approval?.state === 'waiting') order.approval.state = 'withdrawn'
}

/** For a product's `moveOn`. */
export function expireChange(world: World, order: OrderBase) {
  if (order.change && !world.clock.now().isBefore(order.change.deadline)) dropChange(order)
}

export function requestChange(world: World, order: Order, request: ChangeRequest): ChangeOutcome {
  function enter(state: PendingChange['state']) {
    order.change = { ...request, state, deadline: world.clock.now().add(minutesAllowed[state]!, 'minute') }
    if (state === 'toPay' && !sumOf(request.lines)) applyChange(order)
  }

  const { levels } = request
  enter(levels.length ? 'approving' : 'toPay')
  if (levels.length) {
    order.approval = {
      kind: 'order',
      no: order.no,
      type: productOf(order).type,
      businessId: `TB${order.no}`,
      submitter: order.booker,
      createdAt: world.clock.now(),
      levels,
      state: 'waiting',
      settle: isApproved => isApproved ? enter('toPay') : dropChange(order),
    }
  }
  return { IsBoss: false, AuditStatus: levels.length ? 0 : 1, CanPay: order.change?.state === 'toPay', OrderSerialNo: order.no }
}

/** For a product's `statuses`, in the place of `confirmed`. */
export function changeStatusOf({ change }: OrderBase): Status | undefined {
  if (!change) return undefined
  return change.state === 'approving'
    ? { code: 50, title: '改签待审批', intro: `已申请改签至${change.summary}，审批通过前原票仍然有效` }
    : { code: 51, title: '改签待支付', intro: `请支付￥${sumOf(change.lines)}改签至${change.summary}，超时将保留原票` }
}

export const changeButtons = ({ change, no }: OrderBase) => [
  ...change?.state === 'toPay' ? [{ ...button(100, '去支付', no), UIStyle: 1 }] : [],
  ...change ? [button(613, '撤销改签', no, '撤销后将保留原票，确定撤销改签申请吗？')] : [],
]

/** What an approver is asked about. */
export const asProposed = <Of extends OrderBase>(order: Of) =>
  order.change ? { ...order.change.proposed, approval: order.approval, deadline: order.change.deadline } as OrderBase as Of : order
