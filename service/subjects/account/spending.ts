import { getConsumptionDetails } from '../../../src/common/endpoints/member/budget'
import { GetCustomerIndexInfo } from '../../../src/common/endpoints/member/profile'
import { answer, ok, okFields } from '../../machinery/answer'
import type { World } from '../../machinery/world'
import { type Member, memberPart } from '../members/members'
import { isOrderOf, ordersOf } from '../orders/orders'
import { productOf } from '../orders/products'
import { companyShareOf, hasFailed, totalOf } from '../orders/record'

const takeout = 10
/** Jiangpan's members have booked a lot this month. */
const budgetAt = ({ enterprise }: Member) => enterprise.index.EnterpriseId === 1001 ? 30000 : 8000

/** Business trips that were booked at the agency's counter in the world's first month: yuan by enterprise and product type. */
const atTheCounter: Record<number, Record<number, number>> = {
  1005: { 1: 2376, 5: 1860, 6: 553.5, 7: 128.6, 10: 42 },
  1006: { 1: 5280, 5: 3120 },
}
const counterBookingsOf = memberPart(({ clock }, { enterprise }) => Object.entries(atTheCounter[enterprise.index.EnterpriseId] ?? {})
  .map(([type, yuan]) => ({ type: Number(type), total: yuan, ofCompany: yuan, paidAt: clock.now() })))

function paidThisMonth(world: World, member: Member) {
  const ofOrders = ordersOf(world).filter(isOrderOf(member)).flatMap(order => order.payment && !hasFailed(order)
    ? { type: productOf(order).type, total: totalOf(order), ofCompany: companyShareOf(order), paidAt: order.payment.at }
    : [])
  return [...ofOrders, ...counterBookingsOf(world, member)].filter(({ paidAt }) => paidAt.isSame(world.clock.now(), 'month'))
}

const sum = (amounts: number[]) => amounts.reduce((fen, yuan) => fen + Math.round(yuan * 100), 0) / 100

answer(GetCustomerIndexInfo, (_, { world, member }) => {
  const paid = paidThisMonth(world, member)
  const spentOn = (product?: number) =>
    ({ TotalPrice: sum(paid.filter(({ type }) => !product || type === product).map(({ total }) => total)) })
  const { customer: { CustomerName, IsManage }, enterprise: { index } } = member
  return okFields({
    CustomerInfo: {
      Name: CustomerName,
      CompanyName: index.EnterpriseName,
      IsManager: Number(IsManage),
      AccountBalance: IsManage ? index.AccountBalance : undefined,
    },
    OrderStatistics: {
      HotelStatistics: spentOn(1),
      FlightStatistics: spentOn(5),
      TrainTicketStatistics: spentOn(6),
      CarStatistics: spentOn(7),
      TakeoutFoodStatistics: spentOn(takeout),
      TotolStatistics: spentOn(),
    },
  })
})

/** Only the running month has a budget. It does not cover meals. */
answer(getConsumptionDetails, ({ year, month }, { world, member }) => {
  if (`${year}-${month}` !== world.clock.now().format('YYYY-M')) return ok(null)
  const consumptionAmount = sum(paidThisMonth(world, member).filter(({ type }) => type !== takeout).map(({ ofCompany }) => ofCompany))
  const budgetAmount = budgetAt(member)
  const left = sum([budgetAmount, -consumptionAmount])
  return ok({ budgetAmount, consumptionAmount, availableAmount: Math.max(0, left), overBudgetAmount: Math.max(0, -left) })
})
