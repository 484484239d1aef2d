import { onLoad, pages, usePage } from '@/kit/page'
import { callPhone } from '@/common/app'
import { type Endpoint, filled } from '@/common/endpoint'
import { type ApprovalDetailParams, TMCApprovalTravelBusinessOrder } from '@/common/endpoints/approval/orders'
import type { OrderButton, OrderFields } from '@/common/endpoints/orders/detail'
import { globalData } from '@/common/globalData'
import { setMemberId } from '@/common/members/login'
import { $request } from '@/common/request'
import { promise } from '@/mixins/common/commitment'
import { orderDetail2Mixin } from '@/mixins/orders/orderDetail2'
import type { ButtonTable } from '@/mixins/orders/orderPage'
import { statusOfFields } from '@/mixins/orders/status'
import { borrowApprover, linkedMemberId, markDecided } from './handOver'

/** What tells the approval pages of the products apart. */
export interface ApprovalProduct<Order extends OrderFields> {
  productType: number
  detail: Endpoint<ApprovalDetailParams, Order>
  /** A shared link may open it, and names the booker in its own ways. */
  isShareable?: boolean
  isAlwaysBusiness?: boolean
  /** What a change of the tickets alters: the traveller may have asked for another one under the same number. */
  tripOf?: (order: Order) => string | undefined
  /** On the overlay, while the decision is sent. */
  decidingText?: string
  /** What else is loaded on opening and on pull-down. */
  onRefresh?: () => unknown
}

const approveButton = 605

/** As the page shows it: each product tells it elsewhere. */
function totalOf({ CostDetail, Price, TotalPrice }: OrderFields & { Price?: (string | number)[], TotalPrice?: string[] }) {
  return Number(filled(CostDetail?.TotalPrice) ?? (filled(Price) ?? TotalPrice)?.[2]) || undefined
}

/** A colleague's order as its approver sees it, and his decision. */
export function orderApprovalMixin<Order extends OrderFields>(product: ApprovalProduct<Order>) {
  const page = usePage()
  const { orderNo = '', enterpriseId = '', BusinessId: TravelBusinessId, MemberId, BookerMemberId, isShare } = page.query
  const sharedBy = product.isShareable ? BookerMemberId || (isShare === '1' ? globalData.shareBookMemberId : '') : ''
  onLoad(() => borrowApprover(page))

  /** With the approver's account in the order's enterprise. */
  const orderParams = (): ApprovalDetailParams =>
    setMemberId({ SerialNo: orderNo, BookerMemberId: linkedMemberId(MemberId || sharedBy), TravelBusinessId }, enterpriseId)

  const base = orderDetail2Mixin<Order>({
    productType: product.productType,
    fetchOrder: () => $request({ apiName: product.detail, params: orderParams() }),
    statusOf: order => statusOfFields(product.isAlwaysBusiness ? { ...order, IsTravelBussiness: 1 } : order),
    buttons: (): ButtonTable => ({
      303: ({ Link }) => callPhone(Link),
      [approveButton]: button => decide(true, button, '确定审批通过此订单嘛?'),
      606: button => decide(false, button, '确定审批不通过此订单嘛?'),
    }),
    onRefresh: product.onRefresh,
    goesPlainlyBack: () => true,
  })

  async function decide(IsAgree: boolean, button: OrderButton, question: string) {
    const isKept = promise(() => {
      const order = base.resData.value
      return { 订单金额: order && totalOf(order), 行程: order && product.tripOf?.(order) }
    }, '审批')
    if (await base.confirm(button, question) && await isKept()) {
      await base.act(async () => {
        const params = setMemberId({ IsAgree, OrderSerialNo: orderNo, TravelBusinessId }, enterpriseId)
        await $request({ apiName: TMCApprovalTravelBusinessOrder, params })
      }, '审批完成', product.decidingText)
    }
    // Somebody else may have decided before. Once this page has been left, the inbox may have opened another row.
    const isWaiting = base.statusEntity.value.buttonList.some(({ Type }) => Number(Type) === approveButton)
    if (base.isCurrent.value && !isWaiting && pages.includes(page)) markDecided()
  }

  return { ...base, orderParams }
}
