/*
 * Answers the requests about an existing flight order: its details in two response shapes, price,
 * ticket services, cancellation, and the choices offered before a change or refund. Each handler
 * first finds the order through a lookup for the asking member and refuses when there is none.
 * Both detail answers take their buttons and passenger rows from the same two helpers, so they
 * offer the same actions. What may be done is worked out anew from the order's state, its pending
 * change and its travellers on each request.
 */
import { GetPassengersAndReasons, operations } from '../../../src/common/endpoints/flight/changeAndRefund'
import { CancelFlightOrder, flightOrderDetailV3, GetFlightOrderDetailV2 } from '../../../src/common/endpoints/flight/order'
import { flightOrderPriceDetail } from '../../../src/common/endpoints/orderForm/priceDetail'
import type { OrderButton, OrderPassenger } from '../../../src/common/endpoints/orders/detail'
import { flightValueAddService } from '../../../src/common/endpoints/orders/services'
import { answer, ok, okFields, refuse } from '../../machinery/answer'
import { weekday } from '../../machinery/clock'
import { ServiceNotices } from '../flightBooking/firstForm'
import { feesOf } from '../flights/rules'
import { frequentlyUsedOf } from '../frequentlyUsed/frequentlyUsed'
import type { Member } from '../members/members'
import { changeButtons } from '../orders/changes'
import { cancelOrder } from '../orders/life'
import { colleaguesOrder, noSuchOrder, ownOrder, visibleOrder } from '../orders/orders'
import { hasFailed, totalOf } from '../orders/record'
import { passengersOf, ticketServicesOf } from '../orders/tickets'
import { button, dataOf, priceDetailOf, timeText, unpaidButtons } from '../orders/views'
import { ownReasons, reasonTypes } from './reasons'
import { directionFareOf } from './rules'
import { carrierOf } from './segments'
import { type FlightOrder, hasConnection, helpPhone, idOf, nextFlightOf, obstacleOf, stillFlies } from './tickets'
import { bookedFlightsOf, bothWays, flightOrderInfoOf } from './views'

/**
 * A pending change closes the order to further steps even while its state is still confirmed.
 * Members are compared by identity, so a colleague who can see the order gets false here.
 */
const isOpenTo = (member: Member, { booker, state, change }: FlightOrder) => booker === member && state === 'confirmed' && !change

/**
 * A trip with a connection gets button 607, which carries the help phone where 601 carries the
 * order number. The refund button is the same for both.
 */
const afterSalesButtons = ({ no, details }: FlightOrder) => [
  hasConnection(details)
    ? button(607, '改签', helpPhone, '中转机票不支持在线改签，请联系客服办理')
    : button(601, '改签', no, details.way === 'roundTrip' ? '往返机票将改签最近未起飞的一程，另一程不变。' : ''),
  button(602, '退票', no),
]

/**
 * The checks run from narrow to wide: a member who isn't the booker gets help only, a failed or
 * finished order adds booking again, and only what is left can gather payment, change and
 * after-sales buttons. Help is part of every result.
 */
function buttonsOf(member: Member, order: FlightOrder): OrderButton[] {
  const help = button(303, '联系客服')
  if (order.booker !== member) return [help]
  if (hasFailed(order) || order.state === 'done') return [button(304, '再次预订'), help]
  // One traveller with a ticket still to be flown is enough to keep the order-level buttons.
  const mayAct = isOpenTo(member, order) && order.travellers.some(stillFlies)
  // The spread covers the whole conditional, so when nothing may be done an empty list is spread
  // and no gap appears.
  return [...unpaidButtons(order), ...changeButtons(order), ...mayAct ? afterSalesButtons(order) : [], help]
}

/** A passenger who travels alone has the order's buttons. */
const ticketHoldersOf = (member: Member, order: FlightOrder) => passengersOf(order).map((passenger, index): OrderPassenger => {
  // Passengers and travellers are paired by position, so passengersOf must give one row per
  // traveller, in the same order.
  const traveller = order.travellers[index]!
  const { movedTo, isRefunded, reasons } = traveller
  // Reasons recorded by a refund lie over the passenger's fields, and PassengerId comes last so
  // that neither can replace it. GetPassengersAndReasons builds its ids with the same idOf.
  const known = { ...passenger, ...reasons, PassengerId: idOf(order, traveller) }
  // The first match decides: a refunded ticket shows as refunded even if movedTo is set too, and
  // it has no buttons.
  if (isRefunded) return { ...known, Status: 26, StatusStr: '已退票' }
  if (movedTo) return { ...known, Status: 53, StatusStr: '已改签', ButtonList: [button(5, '查看改签单', movedTo)] }
  // While a change is pending, travellers it leaves out are shown as ticketed and without buttons.
  // The test is by identity, so the proposal must hold the order's own traveller objects.
  if (order.change && !order.change.proposed.travellers.includes(traveller)) return { ...known, StatusStr: '已出票' }
  // The length counts refunded and moved travellers as well: in an order of two with one refunded,
  // the other keeps buttons of their own.
  return { ...known, ButtonList: isOpenTo(member, order) && order.travellers.length > 1 ? afterSalesButtons(order) : [] }
})

/** A pending change has a time limit of its own. */
const withChangeDeadline = (order: FlightOrder) => ({ ...order, deadline: order.change?.deadline ?? order.deadline })

answer(flightOrderDetailV3, ({ OrderSerialNo, BookerMemberId }, { world, member }) => {
  const found = visibleOrder(world, member, OrderSerialNo, 'flight', BookerMemberId)
  if (!found) return refuse(noSuchOrder)
  // This is a shallow copy, so the stored order keeps its own deadline while the travellers stay
  // the same objects, which the identity test in ticketHoldersOf needs.
  const order = withChangeDeadline(found)
  const { flights: [first], way, notice, parentNo = 0 } = order.details
  const { used } = frequentlyUsedOf(world).of(member)
  // FlightTravelType is 0 for one-way and connecting trips; a round trip gives 2 when the world
  // has the way-back flag for this order number, otherwise bothWays. IsCommonlyUsed looks at the
  // first flight only, under product type 5, the type flights are defined with.
  return ok({
    ...dataOf(order, buttonsOf(member, order)),
    IsNeedCountDown: !!order.deadline,
    SystemTime: timeText(world.clock.now()),
    IsTravelBusinessOrder: !!order.business,
    FlightTravelType: way !== 'roundTrip' ? 0 : world.has('flight: order for the way back', order.no) ? 2 : bothWays,
    ParentOrderSerialNo: parentNo,
    CreateDateTime: timeText(order.createdAt),
    PassengerInfo: { PassengerList: ticketHoldersOf(member, order) },
    IsCommonlyUsed: used.some(({ productType, mainKey }) => productType === 5 && mainKey === first.flightNo),
    TravelInfo: { ...bookedFlightsOf(order), ChangeSmsContent: notice },
  })
})

answer(GetFlightOrderDetailV2, ({ SerialNo }, { world, member }) => {
  const order = visibleOrder(world, member, SerialNo, 'flight')
  if (!order) return refuse(noSuchOrder)
  // Only the order info gets the deadline of a pending change; passengers and total come from the
  // order itself. The cast keeps Price a tuple of label, currency sign and amount.
  return okFields({
    ...flightOrderInfoOf(world, withChangeDeadline(order), buttonsOf(member, order)),
    Price: ['订单金额', '￥', totalOf(order)] as [string, string, number],
    FlightPassengerList: ticketHoldersOf(member, order),
    ChangeSmsContent: order.details.notice,
    ServiceNotices,
  })
})

answer(flightOrderPriceDetail, ({ OrderSerialNo }, { world, member }) => {
  const order = colleaguesOrder(world, member, OrderSerialNo, 'flight')
  return order ? ok(priceDetailOf(order)) : refuse(noSuchOrder)
})

answer(flightValueAddService, ({ OrderSerialNo }, { world, member }) => {
  const order = visibleOrder(world, member, OrderSerialNo, 'flight')
  return order ? ok(ticketServicesOf(order)) : refuse(noSuchOrder)
})

answer(CancelFlightOrder, ({ OrderSerialNo }, { world, member }) => {
  const order = ownOrder(world, member, OrderSerialNo, 'flight')
  if (!order) return refuse(noSuchOrder)
  // A paid order that hasn't failed never reaches cancelOrder; it is pointed to a refund instead.
  // Otherwise cancelOrder does the work, and a text it returns is the reason for refusing.
  const refusal = order.payment && !hasFailed(order) ? '订单已支付，请申请退票' : cancelOrder(world, order)
  return refusal ? refuse(refusal) : ok()
})

answer(GetPassengersAndReasons, ({ OperationTypeEnum, OrderSerialNo }, { world, member }) => {
  const order = ownOrder(world, member, OrderSerialNo, 'flight')
  if (!order) return refuse(noSuchOrder)
  // Any value other than the one for a change is treated as a refund.
  const operation = OperationTypeEnum === operations.change ? 'change' : 'refund'
  const flight = nextFlightOf(world, order)
  const { from, to, departs, arrives } = flight
  // The fare of one passenger for one direction: with 1960 for a round trip this is 980, and a
  // share of 0.1 is shown as ￥98/人.
  const fare = directionFareOf(order)
  // The fees are worked out from a single passenger's fare, so as soon as any traveller has a tier
  // they are marked 起, "from".
  const isLeast = order.travellers.some(({ tier }) => tier)
  return okFields({
    PassengerList: order.travellers.map((traveller) => {
      // No obstacle leaves Status and DialogMsg undefined, and that is what makes the passenger
      // selectable.
      const [Status, DialogMsg] = obstacleOf(order, traveller, operation) ?? []
      const { name: Name, identityNo: IdentityNo } = traveller
      return { PassengerId: idOf(order, traveller), Name, IdentityNo, IsOperationable: !Status, Status, DialogMsg }
    }),
    HelpPhoneNum: helpPhone,
    OriginalFlightInfos: {
      ...carrierOf(flight),
      DepartureDate: departs.format('YYYY-MM-DD'),
      DepartureTime: departs.format('HH:mm'),
      DepartureCity: from.city,
      DepartAirportName: from.name,
      DepartTerminal: from.terminal,
      ArriveDate: arrives.format('YYYY-MM-DD'),
      ArriveTime: arrives.format('HH:mm'),
      ArrivalCity: to.city,
      ArriveAirportName: to.name,
      ArriveTerminal: to.terminal,
      WeekDay: weekday(departs),
      IsHaveMeal: flight.hasMeal !== false,
    },
    ChangeChargeFeeInfo: feesOf(order.isInternational)
      .map(([Conditon, , share]) => ({ Conditon, PriceDesc: `￥${Math.round(fare * share)}/人${isLeast ? '起' : ''}` })),
    Reasons: reasonTypes[operation],
    IsMandatoryReason: Number(!!order.business),
    ChangeAndRefundReasons: ownReasons,
  })
})
