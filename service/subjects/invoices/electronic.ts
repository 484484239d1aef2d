import { HotelInvoiceApply } from '../../../src/common/endpoints/hotel/order'
import {
  applySettlementOrderApi,
  getSettlementInvoiceInfoApi,
  type OrderSelection,
  pageSettlementInvoiceApi,
  pageSettlementInvoiceOrderApi,
  pageSettlementOrderApi,
  payCategories,
  previewSettlementOrderApi,
  type SettlementOrder,
} from '../../../src/common/endpoints/invoices/settlement'
import { titleKinds } from '../../../src/common/endpoints/invoices/titles'
import { answer, ok, refuse } from '../../machinery/answer'
import type { World } from '../../machinery/world'
import { type Member, memberPart, membersOf } from '../members/members'
import { noSuchOrder, ownOrder } from '../orders/orders'
import { legsOf, productOf } from '../orders/products'
import { timeText } from '../orders/views'
import { memberTitlesOf, resultsOf } from './memberTitles'
import {
  addRequest,
  amountOf,
  invoiceable,
  type InvoiceRequest,
  mayInvoiceCompany,
  noSuchRequest,
  notAllowed,
  notInvoiceable,
  openShares,
  requestsBy,
  type Share,
  sharesNamed,
  stageOf,
} from './requests'
import { findTitle, newId, noSuchTitle } from './titles'

/** The caller's account in the chosen enterprise with the chosen shares; nothing where he may not invoice them. */
function selected(world: World, caller: Member, { enterpriseId, payCategory, isAll, orderSerialNos }: OrderSelection) {
  const isCompanys = payCategory === payCategories.company
  const member = enterpriseId
    ? membersOf(world).all.find(({ person, enterprise }) => person === caller.person && enterprise.index.EnterpriseId === enterpriseId)
    : caller
  if (!member || (isCompanys && !mayInvoiceCompany(member))) return undefined
  const all = invoiceable(world, member, isCompanys)
  return { member, all, shares: isAll ? all : sharesNamed(all, orderSerialNos) }
}

const orderView = (world: World) => ({ order, amount }: Share): SettlementOrder => {
  const [{ title, name, priceName, starts, ends }] = legsOf(order)
  return {
    orderSerialNo: order.no,
    productType: productOf(order).type,
    resourceName: title,
    departureTime: timeText(starts),
    arrivalTime: timeText(ends),
    amount,
    roomNum: order.product === 'hotel' ? order.details.rooms.length : 0,
    productName: order.product === 'takeout' && world.has('meal: without a product', order.no) ? undefined : name,
    priceName,
    travelNames: order.travellers.map(({ name }) => name),
  }
}

/** One invoice for each product. */
const itemsOf = (shares: Share[]) => [...new Set(shares.map(({ order }) => productOf(order)))].map((product) => {
  const own = shares.filter(({ order }) => productOf(order) === product)
  return { item: `代订${product.name}费`, remark: `${product.name}订单${own.length}笔`, invoiceAmount: amountOf(own) }
})

const requestView = (world: World, request: InvoiceRequest) => ({
  orderInvoiceId: request.id,
  createTime: timeText(request.createdAt),
  statusDesc: stageOf(world, request),
  invoiceAmount: amountOf(request.shares),
  type: request.title.taxNo ? titleKinds.company : titleKinds.person,
  invoiceTitle: request.title.name,
})

const electronicRequests = (world: World, member: Member) => requestsBy(world, member).filter(({ mail }) => !mail)
const requestWithId = (world: World, member: Member, id: number) => electronicRequests(world, member).find(request => request.id === id)

/** The orders of the requests that previews have prepared, by the id set aside for each. */
const draftsOf = memberPart(() => new Map<number, string[]>())

answer(pageSettlementOrderApi, (params, { world, member }) => {
  const choice = selected(world, member, params)
  if (!choice) return refuse(notAllowed)
  const shares = params.orderSerialNos.length ? choice.shares : choice.all
  return ok({ ...resultsOf(shares.map(orderView(world)), params), allAmount: amountOf(shares) })
})

answer(previewSettlementOrderApi, (params, { world, member }) => {
  const choice = selected(world, member, params)
  if (!choice?.shares.length) return refuse(choice ? notInvoiceable : notAllowed)
  const orderInvoiceId = newId(world)
  draftsOf(world, member).set(orderInvoiceId, choice.shares.map(({ order }) => order.no))
  return ok({ invoiceItems: itemsOf(choice.shares), orderInvoiceId })
})

answer(applySettlementOrderApi, (params, { world, member }) => {
  const { baseInvoiceId, orderInvoiceId, payCategory, invoiceTitle, invoiceTax, email } = params
  const choice = selected(world, member, params)
  const prepared = draftsOf(world, member).get(orderInvoiceId)
  // "All" are those that were previewed, whatever has been paid since.
  const shares = choice && prepared ? sharesNamed(choice.all, prepared) : choice?.shares
  if (!choice || !shares?.length) return refuse(choice ? notInvoiceable : notAllowed)
  if (!memberTitlesOf(world, member).has(baseInvoiceId)) return refuse(noSuchTitle)
  if (payCategory === payCategories.company && !invoiceTax) return refuse('企业账户支付的订单只能开具公司抬头')
  const id = draftsOf(world, member).delete(orderInvoiceId) ? orderInvoiceId : newId(world)
  addRequest(world, { id, member: choice.member, shares, title: { name: invoiceTitle, taxNo: invoiceTax, email } })
  return ok()
})

answer(pageSettlementInvoiceApi, (params, { world, member }) => {
  const requests = electronicRequests(world, member)
    .filter(({ member: { enterprise } }) => !params.enterpriseId || enterprise.index.EnterpriseId === params.enterpriseId)
  return ok(resultsOf(requests.map(request => requestView(world, request)), params))
})

answer(getSettlementInvoiceInfoApi, ({ id }, { world, member }) => {
  const request = requestWithId(world, member, id)
  if (!request) return refuse(noSuchRequest)
  const { shares, title: { taxNo, email = '' } } = request
  return ok({ ...requestView(world, request), invoiceTax: taxNo, email, orderCount: shares.length, items: itemsOf(shares) })
})

answer(pageSettlementInvoiceOrderApi, (params, { world, member }) => {
  const request = requestWithId(world, member, params.orderInvoiceId)
  return request ? ok(resultsOf(request.shares.map(orderView(world)), params)) : refuse(noSuchRequest)
})

answer(HotelInvoiceApply, ({ OrderSerialNos, InvoiceTitleId, InvoiceTitle, InvoiceTaxNum }, { world, member }) => {
  const orders = OrderSerialNos.flatMap(no => ownOrder(world, member, no, 'hotel') ?? [])
  if (!orders.length) return refuse(noSuchOrder)
  if (!findTitle(world, member, InvoiceTitleId)) return refuse(noSuchTitle)
  const shares = openShares(world, orders)
  if (!shares.length) return { ...ok({ IsApplySuccess: false }), message: '该订单已申请过发票或不可开票' }
  addRequest(world, { id: newId(world), member, shares, title: { name: InvoiceTitle, taxNo: InvoiceTaxNum } })
  return ok({ IsApplySuccess: true })
})
