import { type FirstFormInfo, type FirstLegOrder, perSegment, type ServiceFee } from '../../../src/common/endpoints/flight/firstForm'
import type { LegOrder, OrderTerms } from '../../../src/common/endpoints/flight/orderFormTypes'
import type { Offer } from '../flights/offers'
import type { Member } from '../members/members'
import { attributionInfoOf, hasFinanceSystem } from '../orderForm/firstGeneration'
import type { Sale } from './place'

// What the first generation's forms are told besides, and how their orders are read.

const feesByFlight: Partial<Record<string, ServiceFee>> = {
  MU5109: { ServiceModel: 1, ServicePrice: 20 },
  HU7608: { ServiceModel: perSegment, ServicePrice: 10 },
}

/** Only these forms can show a fee on top of the fare, so only they are charged one. */
const feeOf = (member: Member, { trip }: Offer): ServiceFee => feesByFlight[trip.flights[0].no]
  ?? (hasFinanceSystem(member) ? { ServiceModel: perSegment, ServicePrice: 5 } : { ServiceModel: 0, ServicePrice: 0 })

export const ServiceNotices = [{ ItemTitle: '预订须知', Contents: '请使用预订时填写的证件办理值机；退改签须在起飞前提出，费用以航空公司核算为准。' }]

export const firstFormInfoOf = (member: Member, [out, back]: Offer[], isBusiness: boolean): FirstFormInfo => ({
  ...attributionInfoOf(member),
  NeedTravelForm: isBusiness ? member.customer.PermittedBook.NeedTravelForm : 0,
  HasProject: hasFinanceSystem(member),
  ServicePriceModel: out && feeOf(member, out),
  BackServicePriceModel: back && feeOf(member, back),
  ServiceNotices,
})

export const isFirstForm = (order: object): order is FirstLegOrder => 'OtherCostDepartments' in order

/** The channel whose business trips name no cost centre. */
const withoutCostCenters = 152

/** One way calls every trip a business trip; a private one is known by naming no cost centre. */
function isBusiness({ IsTravelBussiness, CostCenter, CostCenterList, RefId }: FirstLegOrder & { RefId?: unknown }) {
  return IsTravelBussiness !== 0 && (!!(CostCenter ?? CostCenterList) || Number(RefId) === withoutCostCenters)
}

/** The reasons for breaking the standard stand with the passengers of each leg, or were given before the form. */
export const breakRuleMsgOf = (legs: Pick<FirstLegOrder, 'Reson' | 'BookPassengerList'>[]) =>
  [...new Set(legs.flatMap(({ Reson, BookPassengerList }) => [Reson, ...BookPassengerList.map(({ OverReason }) => OverReason)]))]
    .filter(Boolean).join('；')

export function asLegOrders(legs: FirstLegOrder[], caller: object) {
  const orders = legs.map(leg => ({
    ...leg,
    IsTravelBussiness: Number(isBusiness({ ...caller, ...leg })),
    BreakRuleMsg: breakRuleMsgOf(legs),
    UsedCoupons: leg.CouponIds?.map(CouponId => ({ CouponId })),
  }))
  return orders as unknown as [LegOrder & OrderTerms, ...LegOrder[]]
}

/** These forms add the fees. */
export const firstFormLines = (member: Member, count: number) => (lines: Sale['lines'], offers: Offer[]): Sale['lines'] => {
  const fees = offers.map(offer => feeOf(member, offer)).flatMap(({ ServiceModel, ServicePrice: price }) =>
    price ? [{ kind: 'service' as const, name: '预订服务费', price, count: ServiceModel === perSegment ? count : 1 }] : [])
  return [...lines, ...fees]
}
