import { createHash } from 'node:crypto'
import {
  type AgentAuthorisation,
  type CouponGift,
  GetHistoryCoupons,
  GetOutCustomerOrderInfo,
  GiveoutCoupon,
  type OrderOut,
} from '../../../src/common/endpoints/feedback/agents'
import { answerEverybody, ok, refuse } from '../../machinery/answer'
import { pageOf } from '../../machinery/paging'
import { route } from '../../machinery/routes'
import type { World } from '../../machinery/world'
import { type HeldCoupon, walletOf } from '../coupons/wallet'
import { memberPart, membersOf } from '../members/members'
import { isOrderOf, ordersOf, orderWithNo } from '../orders/orders'
import { legsOf, productOf, statusOf } from '../orders/products'
import { type Order, totalOf } from '../orders/record'

export const digestOf = (memberId: string, time: string) => createHash('md5').update(`chat ${memberId} ${time}`).digest('hex')

/** The member, if the chat service vouches that the agent attends to him. */
const memberFor = (world: World, { Md5, AuthTime }: AgentAuthorisation, id = '') =>
  membersOf(world).all.find(({ MemberId }) => MemberId === id && Md5 === digestOf(id, AuthTime))
const notAuthorised = '客服授权无效'

const asOut = (order: Order): OrderOut => ({
  ProductType: productOf(order).type,
  OrderSerialNo: order.no,
  OrderStatusDesc: statusOf(order).title,
  JumpCustomerUrl: `/partners/backOffice/orders/${order.no}`,
})

answerEverybody(GetOutCustomerOrderInfo, ({ MemberId, PlatId = '1020', Page, OrderSerialNo, ...authorisation }, { world }) => {
  const member = memberFor(world, authorisation, MemberId)
  if (!member) return refuse(notAuthorised)
  const { customer, person, enterprise } = member
  const orders = ordersOf(world).filter(isOrderOf(member)).map(asOut)
  return ok({
    CustomerInfoOut: {
      EnterpriseName: enterprise.index.EnterpriseName,
      PriceGuaranteeFlag: enterprise.edition === 'veldra',
      CustomerName: customer.CustomerName,
      CustomerTag: [...customer.IsManage ? ['管理员'] : [], ...customer.IsApprover ? ['审批人'] : []],
      VipLevelDesc: person.isPrivilegeStaff ? 'VIP' : '',
      CustomerPhone: person.phone,
      PlatId,
    },
    OrderOutList: { OrderList: pageOf(orders, Page.Index, Page.Size), PageInfo: { RowNums: orders.length } },
    CurrentOrder: orders.find(order => order.OrderSerialNo === OrderSerialNo),
  })
})

route('GET', '/partners/backOffice/orders/:no', ({ req, text }, world) => {
  const order = orderWithNo(world, req.param('no'))
  return order && text(`${order.no} ${statusOf(order).title}\n${legsOf(order).map(({ title }) => title).join('\n')}\n￥${totalOf(order)}`)
})

/** The newest first. */
const giftsOf = memberPart((): (CouponGift & { id: number, createName: string, createTime: string, coupons: HeldCoupon[] })[] => [])

answerEverybody(GiveoutCoupon, (params, { world }) => {
  const { memberId, createName, reason, couponType, productType, number, amount, expiredDays } = params
  const member = memberFor(world, params, memberId)
  if (!member) return refuse(notAuthorised)
  if (!createName || !reason) return refuse('发券人和发放原因不能为空')
  if (!(amount > 0 && amount <= 100 && number >= 1 && number <= 10)) return refuse('金额须大于0且不超过100元，每次最多10张')
  const gifts = giftsOf(world, member)
  const id = gifts.length + 1
  const now = world.clock.now()
  const terms = { name: '客服关怀券', amount, kind: 1, isBusiness: true, products: [productType], from: now, until: now.add(expiredDays, 'day') }
  const coupons = Array.from({ length: number }, (_, index) => ({ ...terms, id: 10_000 + id * 10 + index }))
  walletOf(world, member).unshift(...coupons)
  const createTime = now.format('YYYY-MM-DD HH:mm:ss')
  gifts.unshift({ id, createName, createTime, couponType, productType, number, amount, expiredDays, coupons })
  return ok()
})

answerEverybody(GetHistoryCoupons, ({ memberId, page, pageSize, ...authorisation }, { world }) => {
  const member = memberFor(world, authorisation, memberId)
  if (!member) return refuse(notAuthorised)
  const gifts = giftsOf(world, member).map(({ coupons, ...gift }) => ({
    ...gift,
    status: coupons.every(({ isUsed }) => isUsed) ? 1 : world.clock.now().isAfter(coupons[0]!.until) ? 2 : 0,
  }))
  return ok({ list: pageOf(gifts, page, pageSize), total: gifts.length })
})
