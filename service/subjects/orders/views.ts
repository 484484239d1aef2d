/*
 * Turns an order record into the shapes that the order endpoints send out: buttons, price groups,
 * points, broken rules and full details. The price lines are first gathered by kind, and both the
 * cost detail and the price detail are built from those groups, the one with its prices as
 * strings, the other as numbers. Code, title and intro of the status come from `statusOf`, while
 * the buttons of the full details are chosen by the caller and passed in. No function here writes
 * to the order.
 */
import type { Dayjs } from 'dayjs'
import type { BrokenRule, PriceDetail } from '../../../src/common/endpoints/orderForm/types'
import type { CostDetail } from '../../../src/common/endpoints/orders/costs'
import type { EarnedPoints, OrderButton, OrderData, OrderFields } from '../../../src/common/endpoints/orders/detail'
import type { World } from '../../machinery/world'
import { statusOf } from './products'
import { companyShareOf, hasFailed, type Order, type PriceLine, priceTypes, sumOf, totalOf } from './record'

/**
 * The recharge list formats its times with this too, so a new pattern would reach beyond orders.
 */
export const timeText = (time: Dayjs) => time.format('YYYY-MM-DD HH:mm:ss')

export const button = (Type: number, Name: string, Link = '', DescText = ''): OrderButton => ({ Type, Name, Link, DescText })

/** What the booker of any product can do before he has paid. */
export function unpaidButtons({ state, no }: Order): OrderButton[] {
  // Withdrawing is all that is offered during approval, and the last argument is the question that
  // warns that it cancels the order.
  if (state === 'approving') return [button(613, '撤销审批', no, '撤销后订单将被取消，确定撤销吗？')]
  // Any state besides these two gives an empty list, so callers can spread the result without a
  // check.
  return state === 'toPay' ? [{ ...button(100, '去支付', no), UIStyle: 1 }, button(6, '取消订单', no)] : []
}

/**
 * The order of these keys is the order in which the groups are shown, since `priceGroupsOf` walks
 * them with `Object.keys`. The Record type demands a title for each kind, so a new kind does not
 * compile until it is placed here.
 */
const titles: Record<PriceLine['kind'], string> = {
  room: '房费',
  fare: '票价',
  airFare: '机票',
  pack: '增值礼包',
  insurance: '保险费用',
  service: '服务费',
  change: '改签费',
  refund: '退款',
  coupon: '优惠',
  points: '积分',
}

/** The price lines, kind by kind. */
export const priceGroupsOf = (order: Order) => (Object.keys(titles) as PriceLine['kind'][]).flatMap((kind) => {
  const lines = order.lines.filter(line => line.kind === kind)
  // `flatMap` drops the empty array, so a kind without lines leaves no group. Two room lines and a
  // coupon give two groups, room before coupon, even if the coupon was added first.
  return lines.length ? { kind, type: priceTypes[kind], title: titles[kind], lines, sum: sumOf(lines) } : []
})

/**
 * Spreading an undefined or zero `points` adds nothing, so only lines with points carry `Type` and
 * `PointsUse`.
 */
const costDetailOf = (order: Order): CostDetail => ({
  TotalPrice: String(totalOf(order)),
  ProductCostList: priceGroupsOf(order).map(({ type, title, lines, sum }) => ({
    OrderPriceType: type,
    Title: title,
    TotalPrice: String(sum),
    ProductCostDetailList: lines.map(({ name, price, count, points }) =>
      ({ Name: name, Price: String(price), Nums: count, ...points && { Type: '积分', PointsUse: points } })),
  })),
})

/**
 * Built from the same groups as the cost detail, but `Ext` is present on each line and undefined
 * where the line has no points.
 */
export const priceDetailOf = (order: Order): PriceDetail => ({
  TotalAmount: totalOf(order),
  AmountOfPersonal: order.selfPaid,
  AmountOfCompany: companyShareOf(order),
  FeeDetailList: priceGroupsOf(order).map(({ type, title, lines, sum }) => ({
    FeeType: type,
    Title: title,
    TotalAmount: sum,
    SubFeeLDetailist: lines.map(line =>
      ({ Title: line.name, UnitPrice: line.price, Quantity: line.count, Days: line.nights, Ext: line.points })),
  })),
})

/** In equal parts; the first traveller gets what is left over. */
export function sharedOut({ travellers }: Order, whole: number) {
  // Rounding down keeps the parts from exceeding the whole. For 10 among 3 travellers the part is
  // 3, the first gets 10 - 3 * 2 = 4 and the others 3 each, which adds up to 10 again.
  const part = Math.floor(whole / travellers.length)
  return travellers.map(({ name }, index) => ({ name, amount: index ? part : whole - part * (travellers.length - 1) }))
}

/**
 * Zero points or a failed order give an empty list, and `fieldsOf` relies on that to report a
 * total of 0.
 */
export const pointsOf = (order: Order): EarnedPoints[] => order.earnedPoints && !hasFailed(order)
  ? sharedOut(order, order.earnedPoints).map(({ name, amount }) => ({ PassengerName: name, BonusPointsAmount: amount }))
  : []

/**
 * Undefined for a private order and for one within the standard, because the optional chain stops
 * before `map`.
 */
export const brokenRulesOf = ({ business }: Order): BrokenRule[] | undefined => business?.overStandard?.rules.map(rule => ({
  BreakRuleType: rule.type,
  BreakRuleTypeName: rule.name,
  BreakRuleCustomerList: rule.travellers.map(CustomerName => ({ CustomerName })),
}))

/** Empty without a travel application. */
export const applicantsOf = ({ business, travellers }: Order) =>
  business?.applicationIds?.length ? travellers.map(({ name }) => name).join('、') : ''

/** For the older details and the approval details. */
export function fieldsOf(world: World, order: Order, ButtonList: OrderButton[]): OrderFields {
  // A private order has no `business`, so what is read through it ends up undefined, or 0, false
  // or an empty string where it is converted.
  const { business, contact, deadline } = order
  // With a deadline the intro gets a suffix that holds the literal word ProccessTime, the name of
  // the field that carries the formatted time, so the two have to be renamed together.
  const { code, title, intro } = statusOf(order)
  // Kept in a variable because its length also decides the total: an order that has failed still
  // has its `earnedPoints`, but must show 0.
  const points = pointsOf(order)
  return {
    Status: [code, title, deadline ? `${intro}（截止ProccessTime）` : intro],
    ProccessTime: deadline?.format('MM月DD日 HH:mm'),
    Countdown: Number(!!deadline),
    IsNeedCountDown: !!deadline,
    ExpireTime: deadline && timeText(deadline),
    SystemTime: timeText(world.clock.now()),
    ButtonList,
    IsTravelBussiness: Number(!!business),
    IsShowApprovalList: !!order.approval,
    BreakRuleMsg: business?.overStandard?.reason,
    BreakRuleList: brokenRulesOf(order),
    BusinessOrderPassengerNames: applicantsOf(order),
    OrderCostCenterList: business?.costCenters?.[0]?.members.map(({ passengerName, items }) =>
      ({ PassengerName: passengerName, CostCenterName: items[0]?.selectName ?? '', DepartmentName: business.department })),
    OrderCostCenterListV2: business?.costCenters,
    IsDiyProject: !!business?.ownProject,
    IsCustomerPaid: business?.ownProject?.isCustomerPaid,
    SubjectName: business?.ownProject?.subject,
    CostCenterName: business?.ownProject?.project,
    Creater: order.booker.person.name,
    ContactPhone: contact.phone,
    ContactEmail: contact.email,
    Department: business?.department,
    CreateTime: timeText(order.createdAt),
    OtherReason: business?.reason,
    CostDetail: costDetailOf(order),
    OrderBonusPointsInfo: { TotalBonusPointsAmount: points.length && order.earnedPoints, PassengerBonusPointsDetails: points },
  }
}

/** For the newest details. */
export function dataOf(order: Order, ButtonList: OrderButton[]): OrderData {
  // The intro goes out without the deadline suffix here; the deadline travels only in
  // `ExpireTime`.
  const { code, title, intro } = statusOf(order)
  return {
    OrderSerialNo: order.no,
    OrderStatusInfo: { Status: code, StatusText: title, Description: intro },
    ButtonList,
    ExpireTime: order.deadline && timeText(order.deadline),
    TotalPrice: totalOf(order),
    ContacterInfo: { PhoneNum: order.contact.phone },
    CreateName: order.booker.person.name,
    TravelBusinessId: order.approval?.businessId ?? '',
  }
}
