import type { FlightCheck, FlightCheckParams } from '../../../src/common/endpoints/flight/cabins'
import { CreateInternationalFlightOrder, GetFlightOrderSubmit } from '../../../src/common/endpoints/flight/firstForm'
import { cabinGone } from '../../../src/common/endpoints/flight/orderForm'
import type { LegOrder, OrderTerms } from '../../../src/common/endpoints/flight/orderFormTypes'
import { answer, okFields, refuse } from '../../machinery/answer'
import { weekday } from '../../machinery/clock'
import type { World } from '../../machinery/world'
import { accident } from '../flightBooking/cases'
import { breakRuleMsgOf } from '../flightBooking/firstForm'
import { mostTravellers } from '../flightBooking/submitInfo'
import { type Member, memberPart } from '../members/members'
import { timeText } from '../orders/views'
import { createOrderAbroad, judgeAbroad, submitInfoAbroadOf } from './booking'
import { findOfferAbroad } from './offers'
import { type Flights, lastOf } from './timetable'

/** The first generation's form names no fare when it has its passengers judged: it is the one that the form has loaded. */
const loadedOf = memberPart((): { PolicyId?: string | number } => ({}))

/** Nothing for a check that is not about a flight abroad. */
export function checkAbroad(world: World, member: Member, params: FlightCheckParams): FlightCheck | undefined {
  const { DepartParams, BookPassengerList, IsTravelBussiness } = params
  const offer = findOfferAbroad(world, DepartParams?.PolicyId || !BookPassengerList ? DepartParams ?? {} : loadedOf(world, member))
  if (!offer) return undefined
  const { priceRule, ...verdict } = judgeAbroad(world, member, offer, BookPassengerList ?? [{ Name: member.person.name }]).verdict
  return { ...verdict, DepartValidate: 1, BackValidate: 1, IsOver: Number(IsTravelBussiness !== 0 && verdict.BreakRuleList.length > 0) }
}

const directionOf = (flights: Flights) => ({
  FlightNo: flights[0].flightNo,
  DepartAirportCode: flights[0].from.code,
  ArriveAirportCode: lastOf(flights).to.code,
  DepartTime: timeText(flights[0].departs),
  DepartTimeDesc: weekday(flights[0].departs),
  ArriveTime: timeText(lastOf(flights).arrives),
  SeatMsg: flights[0].cabin,
})

answer(GetFlightOrderSubmit, ({ PolicyId }, { world, member }) => {
  const offer = findOfferAbroad(world, { PolicyId })
  if (!offer) return refuse('该航班的价格已失效，请重新选择', cabinGone)
  loadedOf(world, member).PolicyId = PolicyId
  const { ContactPhone, InsuranceInfoList, IsDiyProject, ...info } = submitInfoAbroadOf(world, member, offer, true)
  const prices = { SalsePrice: offer.fare, TaxPrice: offer.tax }
  return okFields({
    ...info,
    ContacterInfo: { Phone: ContactPhone },
    InsuranceInfoList: InsuranceInfoList?.map(insurance => ({ ...insurance, IsSelect: insurance === accident })),
    FlightInfo: { ...directionOf(offer.go), ...prices, MaxBookCount: mostTravellers, TicketTime: '支付后2小时内出票' },
    BackFlightInfo: offer.back ? directionOf(offer.back) : { FlightNo: '' },
  })
})

/** The order names no department and need not give a reason; its insurances cover the whole ticket. */
answer(CreateInternationalFlightOrder, (order, { world, member }) => {
  const terms = { DepartmentId: member.departments[0]?.DepartmentId ?? null, BreakRuleMsg: breakRuleMsgOf([order]) || '未填写' }
  return createOrderAbroad(world, member, { ...order, ...terms } as unknown as LegOrder & OrderTerms, [order.InsuranceIds, []])
})
