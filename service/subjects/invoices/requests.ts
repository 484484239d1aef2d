import type { Dayjs } from 'dayjs'
import type { MailInfo } from '../../../src/common/endpoints/invoices/mail'
import { payTypes } from '../../../src/common/endpoints/payment/pay'
import { type World, worldPart } from '../../machinery/world'
import type { Member } from '../members/members'
import { memberNamed, ordersOf, orderWithNo } from '../orders/orders'
import { companyShareOf, type Order, totalOf } from '../orders/record'
import { officeAddress } from './addresses'
import { invoicedNos, invoicers } from './fixed'

/** What the enterprise's account, or the booker himself, has paid of an order. Each is invoiced once. */
export interface Share {
  order: Order
  isCompanys: boolean
  amount: number
}

export interface InvoiceRequest {
  id: number
  /** The applicant's account in the enterprise whose orders these are. */
  member: Member
  createdAt: Dayjs
  shares: Share[]
  title: { name: string, taxNo?: string, email?: string }
  /** Where a paper invoice goes. */
  mail?: MailInfo
  /** When the agency began to issue it; for a paper invoice, when the delivery was paid. */
  acceptedAt?: Dayjs
}

export const amountOf = (shares: Share[]) => shares.reduce((fen, { amount }) => fen + Math.round(amount * 100), 0) / 100

function sharesOf(order: Order): Share[] {
  const { payment, state, selfPaid } = order
  if (!payment || payment.type === payTypes.points || !['paid', 'confirmed', 'done'].includes(state)) return []
  const companys = payment.type === payTypes.company || selfPaid ? companyShareOf(order) : 0
  return [
    { order, isCompanys: true, amount: companys },
    { order, isCompanys: false, amount: Math.round((totalOf(order) - companys) * 100) / 100 },
  ].filter(({ amount }) => amount > 0)
}

/** Everybody's, the newest first. */
export const requestsOf = worldPart(world => invoicers.filter(({ hasHistory }) => hasHistory).flatMap(({ name, at, firstNo }) => {
  const member = memberNamed(world, name, at)
  const { EnterpriseId, EnterpriseName } = member.enterprise.index
  const mail = member.enterprise.edition === 'veldra' ? undefined : officeAddress
  return invoicedNos(firstNo).map((no, index): InvoiceRequest => {
    const createdAt = world.clock.now().subtract(1 + 5 * index, 'day')
    return {
      id: EnterpriseId * 100 + index + 1,
      member,
      createdAt,
      shares: sharesOf(orderWithNo(world, no)!),
      title: { name: EnterpriseName, taxNo: `91310000MA1K00${EnterpriseId}`, email: 'finance@example.com' },
      mail,
      acceptedAt: mail && !index ? undefined : createdAt,
    }
  })
}))

export const mayInvoiceCompany = ({ customer }: Member) =>
  customer.IsManage || !!customer.RoleInfoList?.some(({ RoleName }) => RoleName === '销售')

/** The shares of these orders that no request has taken. */
export function openShares(world: World, orders: readonly Order[]) {
  const taken = requestsOf(world).flatMap(({ shares }) => shares)
  const isTaken = ({ order, isCompanys }: Share) => taken.some(share => share.order === order && share.isCompanys === isCompanys)
  return orders.flatMap(sharesOf).filter(share => !isTaken(share))
}

/** What the enterprise's account has paid for anybody, or the member for himself. */
export function invoiceable(world: World, member: Member, isCompanys: boolean) {
  const orders = ordersOf(world).filter(({ booker }) => isCompanys ? booker.enterprise === member.enterprise : booker === member)
  return openShares(world, orders).filter(share => share.isCompanys === isCompanys)
}

/** The named ones among the shares; none unless all of them are there. */
export function sharesNamed(shares: Share[], nos: string[]) {
  const named = shares.filter(({ order }) => nos.includes(order.no))
  return named.length === new Set(nos).size ? named : []
}

export function addRequest(world: World, request: Omit<InvoiceRequest, 'createdAt'>) {
  const now = world.clock.now()
  requestsOf(world).unshift({ ...request, createdAt: now, acceptedAt: request.mail ? undefined : now })
}

/** A person finds his requests from each of his accounts. */
export const requestsBy = (world: World, { person }: Member) => requestsOf(world).filter(({ member }) => member.person === person)

const minutesToIssue = 30
export const stageOf = ({ clock }: World, { acceptedAt }: InvoiceRequest) =>
  !acceptedAt ? '待支付' : clock.now().diff(acceptedAt, 'minute') < minutesToIssue ? '开票中' : '已开票'

export const notAllowed = '您没有为该企业开票的权限'
export const notInvoiceable = '所选订单已开票或不可开票，请重新选择'
export const noSuchRequest = '开票申请不存在'
