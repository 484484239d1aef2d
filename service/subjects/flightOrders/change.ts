import {
  airlineFee,
  ChangeFlightOrder,
  type ChangeOfferKey,
  FlightPassengersModify,
  GetFlightOrderChange,
  type PassengerId,
} from '../../../src/common/endpoints/flight/changeAndRefund'
import { mustAcknowledge } from '../../../src/common/endpoints/orders/changes'
import { answer, okFields, refuse } from '../../machinery/answer'
import { weekday } from '../../machinery/clock'
import type { World } from '../../machinery/world'
import { approvalLevelsFor } from '../approvalFlows/flows'
import { bookedFlightsOf, takeSeats } from '../flights/offers'
import type { Member } from '../members/members'
import { overStandardOf } from '../orderForm/verdict'
import { requestChange } from '../orders/changes'
import { createOrder } from '../orders/orders'
import { type OrderTraveller, type PriceLine, priceTypes, sumOf } from '../orders/record'
import { merged, riseOf, splitTickets, termsRead } from '../orders/tickets'
import { timeText } from '../orders/views'
import { changePriceOf, chosenOffer, dearest, judgeChange } from './changeOffers'
import { type FlightTrip, flyingText } from './product'
import { needsReason } from './reasons'
import { carrierOf } from './segments'
import { type FlightOrder, idOf, nextFlightOf, stillFlies, ticketsFor } from './tickets'

/** Yuan by which a flight has become dearer since the list. */
const rises: Record<string, number> = { CA1520: 30 }
/** The cabin that the airline gives for the cheapest one of a flight. */
const substitutes: Record<string, string> = { MU5109: 'L' }

function quote(world: World, member: Member, key: ChangeOfferKey & { OrderSerialNo: string }, ids: PassengerId[]) {
  const { order, travellers, refusal } = ticketsFor(world, member, key.OrderSerialNo, ids)
  if (!order) return { refusal }
  const chosen = chosenOffer(world, member, key, travellers.length)
  if (chosen.order !== order) return { refusal: chosen.refusal ?? '航班信息已失效，请重新查询' }

  const { offer, type } = chosen
  const [flight] = bookedFlightsOf(offer)
  const prices = travellers.map((traveller) => {
    const { fee, difference } = changePriceOf(world, order, type, offer, traveller)
    return { fee: fee && fee + riseOf(world, order), difference: difference + (rises[flight.flightNo] ?? 0), tier: traveller.tier }
  })
  const price = dearest(prices)
  const lines = merged([
    ...prices.map(({ fee }): PriceLine => ({ kind: 'change', name: '改签手续费', price: fee, count: 1 })),
    ...prices.map(({ difference, tier }): PriceLine => ({ kind: 'airFare', name: '改签差价', price: difference, count: 1, tier })),
  ]).filter(line => line.price)
  const judged = judgeChange(world, member, order, offer, travellers.map(({ name }) => ({ Name: name })))
  const seatCode = (offer.cabin.code === 'V' && substitutes[flight.flightNo]) || offer.cabin.code
  const excess = Math.min(judged.excess, sumOf(lines))
  return { quoted: { order, travellers, offer, type, flight, price, lines, seatCode, excess, verdict: judged.verdict } }
}

answer(GetFlightOrderChange, (params, { world, member }) => {
  termsRead(world, params.OrderSerialNo)
  const { quoted, refusal } = quote(world, member, params, params.PassengerList)
  if (!quoted) return refuse(refusal)
  const { order, travellers, offer, flight, price, lines, seatCode, excess, verdict } = quoted
  const { from, to, departs, arrives } = flight
  return okFields({
    FlightInfo: {
      ...carrierOf(flight),
      PlaneType: offer.trip.flights[0].plane,
      DepartTime: timeText(departs),
      DepartTimeDesc: weekday(departs),
      OrgCity: from.city,
      DepartAirport: `${from.name} ${from.terminal}`,
      ArriveTime: timeText(arrives),
      DstCity: to.city,
      ArriveAirport: `${to.name} ${to.terminal}`,
      LastTime: flyingText(flight),
      HaveMeal: offer.trip.flights[0].hasMeal,
      ...seatCode !== offer.cabin.code && { ChangedSeatCode: seatCode, ChangedSeatName: flight.cabin },
    },
    ChangeFeeInfo: { CostPrice: price.fee },
    ChangePriceInfo: { CostPrice: price.difference },
    DepartmentId: order.business && member.departments[0]?.DepartmentId,
    PassengerList: travellers.map(traveller => ({
      Id: idOf(order, traveller),
      CustomerId: traveller.customerId,
      Name: traveller.name,
      IdentityTypeName: traveller.identityName,
      IdentityNo: traveller.identityNo,
      IsOver: verdict.BreakRuleList.length > 0,
    })),
    FlightChangePriceDetail: {
      TotalPrice: sumOf(lines),
      Detail: lines.map(({ kind, name, price, count }) =>
        ({ CostType: kind === 'change' ? airlineFee : priceTypes[kind], CostName: name, CostPriceDesc: `${price} × ${count}人` })),
    },
    IsCanSelfPay: excess > 0,
    ExceedPrice: excess,
    BreakRuleList: verdict.BreakRuleList,
    BreakRuleReasonInfos: verdict.BreakRuleReasonInfos,
  })
})

/** Those who change while others stay get an order of their own, and take the price of their tickets with them. */
function splitOff(world: World, order: FlightOrder, travellers: OrderTraveller[]) {
  const lines = splitTickets(order, travellers)
  const { booker, business, contact, payment, isInternational, details } = order
  const child = createOrder(world, {
    ...{ booker, business, contact, payment, isInternational, lines },
    product: 'flight',
    state: 'confirmed',
    details: { ...details, parentNo: order.no },
    travellers: travellers.map(traveller => ({ ...traveller })),
  })
  for (const traveller of travellers) traveller.movedTo = child.no
  return child
}

answer(ChangeFlightOrder, (params, { world, member }) => {
  const { ChangePassengerList: passengers, ChangeReason, IsSelfPaid, ApprovalerInfos } = params
  const { quoted, refusal } = quote(world, member, params, passengers.map(({ ChangePassengerId }) => ChangePassengerId))
  if (!quoted) return refuse(refusal, mustAcknowledge)
  const { order, travellers, offer, type, flight, lines, seatCode, excess, verdict } = quoted
  if (params.SeatCode !== seatCode) return refuse('舱位已变动，请重新选择', mustAcknowledge)
  if (needsReason(order, 'change', type) && !ChangeReason) return refuse('请选择改签原因')
  const overStandard = overStandardOf(verdict, { IsSelfPaid: IsSelfPaid && excess > 0, BreakRuleMsg: passengers[0]!.OverReason })
  if (overStandard && !overStandard.reason) return refuse('改签超出差旅标准，请填写超规原因')
  const flow = overStandard ? approvalLevelsFor(world, member, { ApprovalerInfos }) : { levels: [] }
  if ('refusal' in flow) return refuse(flow.refusal)

  const booked = nextFlightOf(world, order)
  const flights = order.details.flights.map(other => other === booked ? flight : other) as FlightTrip['flights']
  const changed = { flights, notice: undefined, cheapest: undefined }
  const business = order.business && { ...order.business, ...overStandard && { overStandard } }
  const selfPaid = IsSelfPaid ? excess : 0
  const giveBack = takeSeats(world, offer, travellers.length)

  function apply() {
    for (const traveller of travellers) traveller.reasons = { ChangeReasonCodeDescribe: type.Description, ChangeReason }
    const target = order.travellers.filter(stillFlies).length > travellers.length ? splitOff(world, order, travellers) : order
    Object.assign(target, { business, details: { ...target.details, ...changed }, selfPaid: target.selfPaid + selfPaid })
    target.lines.push(...lines)
    target.giveBack.push(giveBack)
    return target.no
  }

  return okFields(requestChange(world, order, {
    summary: `${flight.departs.format('MM月DD日 HH:mm')} ${flight.flightNo}`,
    proposed: { ...order, business, travellers, lines, selfPaid, details: { ...order.details, ...changed } },
    ...{ lines, selfPaid, levels: flow.levels, apply, giveBack },
  }))
})

answer(FlightPassengersModify, ({ SerialNo, PassengerList }, { world, member }) => {
  const { travellers, refusal } = ticketsFor(world, member, SerialNo, PassengerList.map(({ PassengerId }) => PassengerId))
  if (!travellers) return refuse(refusal)
  if (travellers.length > 1) return refuse('一次只能修改一个乘客')
  const [traveller, { Name, IdentityNo = '' }] = [travellers[0]!, PassengerList[0]!]
  const isNewNumber = IdentityNo !== (traveller.identityNo ?? '')
  if (isNewNumber && Name !== traveller.name) return refuse('姓名和身份证只能修改一项')
  if (isNewNumber && !(traveller.identityName === '身份证' ? /^\d{17}[\dX]$/i : /^\w{6,}$/).test(IdentityNo)) return refuse('证件号码格式不正确')
  if (Name.trim().length < 2) return refuse('姓名格式不正确')
  traveller.name = Name.trim()
  if (isNewNumber) traveller.identityNo = IdentityNo.replace(/(?<=.{6}).(?=.{4})/g, '*')
  return okFields({ IsBoss: false, CanPay: false, MofifyResponse: { AuditStatus: 1 } })
})
