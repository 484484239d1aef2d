/*
 * Turns approvals into rows of the approval list. `itemOf` fills in what all approvals have in
 * common and leaves the rest to the describer registered for the kind, so orders and bills need
 * not know each other. The describer for orders is registered here, as the module loads.
 */
import type { ApprovalItem } from '../../../src/common/endpoints/approval/lists'
import type { World } from '../../machinery/world'
import { nightsIn } from '../hotelOrders/product'
import type { Approval } from '../orders/approvals'
import { asProposed } from '../orders/changes'
import { orderWithNo } from '../orders/orders'
import { endOf, legsOf, startOf } from '../orders/products'
import { type Order, totalOf } from '../orders/record'

const timeFormat = 'YYYY-MM-DD HH:mm:ss'

/** What only the order or the bill itself knows of its row. */
type OwnFields = Partial<ApprovalItem> & Pick<ApprovalItem, 'ProductName'>
/**
 * One describer for each kind; registering a kind again replaces the earlier one.
 */
const describers = new Map<Approval['kind'], (world: World, approval: Approval) => OwnFields>()

/**
 * Has to be called for a kind before `itemOf` meets an approval of it, which would otherwise
 * throw.
 */
export function listApprovals(kind: Approval['kind'], describe: (world: World, approval: Approval) => OwnFields) {
  describers.set(kind, describe)
}

const stateNames = { waiting: '待审批', approved: '审批通过', rejected: '审批不通过', withdrawn: '已撤销' }

/** The approver is told how the approval stands, whatever has become of the order since. */
export const approvalStateName = (approval: Approval, order?: Order) =>
  approval.state === 'withdrawn' && order?.state === 'expired' ? '审批超时' : stateNames[approval.state]

/**
 * The describer's fields come last and win over the common ones. That is how an order replaces
 * `OrderStatusDesc` with one that knows about expiry, while the common one sees only the approval.
 */
export const itemOf = (world: World, approval: Approval): ApprovalItem => ({
  ApprovalOrderType: approval.kind === 'order' ? 1 : 2,
  ProductType: approval.type,
  OrderSerialNo: approval.no,
  CreateTime: approval.createdAt.format(timeFormat),
  BookUserName: approval.submitter.person.name,
  BookMemberId: approval.submitter.MemberId,
  EnterpriseId: approval.submitter.enterprise.index.EnterpriseId,
  TravelBusinessId: approval.businessId,
  OrderStatusDesc: approvalStateName(approval),
  ...describers.get(approval.kind)!(world, approval),
})

/**
 * Sent in place of an end that is not known; a grab without times leaves both fields out instead.
 */
const noTime = '0001-01-01 00:00:00'

listApprovals('order', (world, approval) => {
  // The row shows the order as `asProposed` gives it, not as it is stored.
  const order = asProposed(orderWithNo(world, approval.no)!)
  // An order with a single leg has no second, and its name is left out.
  const [first, second] = legsOf(order)
  const hasNoEnd = order.product === 'car' && world.has('approval: a ride without an end', order.no)
  const hasNoTimes = order.product === 'train' && order.details.isGrab && world.has('approval: a grab without times', order.no)
  return {
    ProductName: first.title,
    SecondProductName: second?.title,
    TravelDateStart: hasNoTimes ? undefined : startOf(order).format(timeFormat),
    TravelDateEnd: hasNoTimes ? undefined : hasNoEnd ? noTime : endOf(order).format(timeFormat),
    Nights: order.product === 'hotel' ? nightsIn(order.details) : undefined,
    IsGrabOrder: order.product === 'train' && order.details.isGrab,
    TotalPrice: totalOf(order),
    OrderStatusDesc: approvalStateName(approval, order),
  }
})
