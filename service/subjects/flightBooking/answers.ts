import type { FirstLegOrder } from '../../../src/common/endpoints/flight/firstForm'
import {
  AdditionalProductInfo,
  cabinGone,
  CreateFlightOrder,
  CreateReturnFlightOrder,
  GetFlightOrderSubmitForCommonlyUsed,
  GetFlightOrderSubmitInfo,
  GetLastFlightOrderCustomer,
  GetReturnFlightOrderSubmitInfo,
} from '../../../src/common/endpoints/flight/orderForm'
import type { LegOrder, OrderTerms } from '../../../src/common/endpoints/flight/orderFormTypes'
import { answer, ok, okFields, refuse } from '../../machinery/answer'
import type { World } from '../../machinery/world'
import { flightCity } from '../flights/airports'
import { cheapestOf, findOffer, obstacleTo, offersOf } from '../flights/offers'
import { tripsOn } from '../flights/timetable'
import type { Member } from '../members/members'
import { noSuchOrder, ownOrder } from '../orders/orders'
import { baggage, discountOf, servicesOf } from './cases'
import { createFlightOrder } from './create'
import { asLegOrders, firstFormLines, isFirstForm } from './firstForm'
import { lastTravellersOf, oneWayOf, orderFlightOf, termsOf } from './submitInfo'

// Only a business form asks for them.
answer(GetLastFlightOrderCustomer, (_, { world, member }) => okFields({ LastOrderCustomers: lastTravellersOf(world, member, true) }))

answer(GetFlightOrderSubmitInfo, (params, { world, member }) => {
  const offer = findOffer(world, params)
  const obstacle = obstacleTo(offer)
  if (obstacle || !offer) return refuse(obstacle?.message ?? '', cabinGone)
  const terms = termsOf(world, member, [offer], params.IsTravelBussiness !== 0)
  return okFields({ ...terms, ...oneWayOf(offer, params.SelectBundledSaleProductTypeList) })
})

answer(GetReturnFlightOrderSubmitInfo, ({ DepartParams, BackParams, IsTravelBussiness }, { world, member }) => {
  const [out, back] = [findOffer(world, DepartParams), findOffer(world, BackParams)]
  const obstacle = obstacleTo(out) ?? obstacleTo(back)
  if (obstacle || !out || !back) return refuse(obstacle?.message ?? '', cabinGone)
  const CouponsAmount = discountOf([out, back])
  return okFields({
    ...termsOf(world, member, [out, back], IsTravelBussiness !== 0),
    DepartFlightInfo: { ...orderFlightOf(out), YouXiangServiceEntity: servicesOf(out) },
    BackFlightInfo: { ...orderFlightOf(back), YouXiangServiceEntity: servicesOf(back) },
    CouponsAmount,
    Tips: CouponsAmount ? `往返乘坐同一航司，每人立减${CouponsAmount}元；单独退订其中一程时优惠将被收回。` : '',
  })
})

/** A quick booking takes the flight's lowest fare. */
answer(GetFlightOrderSubmitForCommonlyUsed, (params, { world, member }) => {
  const [from, to] = [flightCity(params.DepartCityId, params.DepartAirportCode), flightCity(params.ArriveCityId, params.ArriveAirportCode)]
  if (!from || !to || !params.DepartDate) return refuse('没有找到该航班')
  const trip = tripsOn(world, from, to, params.DepartDate).find(({ flights }) => flights.length === 1 && flights[0].no === params.FlightNo)
  const offer = trip && cheapestOf(offersOf(world, trip))
  if (!offer || obstacleTo(offer)) return okFields({ CommonlyUsedErrorMsg: '当日舱位已售罄', FlightInfo: { FlightNo: '' } })
  return okFields({
    ...termsOf(world, member, [offer], params.IsTravelBussiness !== 0),
    ...oneWayOf(offer),
    FlightInfoKey: offer.trip.key,
    PolicyId: offer.policyId,
    TipMessage: '已为您选择该航班的最低价舱位',
  })
})

/** Of an order for this flight the oldest form hears neither that it needs approval nor that it does not. */
const unaudited = 'MU5113'

function createFirstOrder(world: World, member: Member, caller: object, legs: FirstLegOrder[]) {
  const orders = asLegOrders(legs, caller)
  const [first] = orders
  const created = createFlightOrder(world, member, first, orders, firstFormLines(member, first.BookPassengerList.length))
  return 'fields' in created && first.FlightNo === unaudited ? okFields({ ...created.fields, IsBoss: false, AuditStatus: 0 }) : created
}

answer(CreateFlightOrder, (order, { world, member }) =>
  isFirstForm(order) ? createFirstOrder(world, member, order, [order]) : createFlightOrder(world, member, order, [order]))

answer(CreateReturnFlightOrder, ({ DepartParams, BackParams, ...terms }, { world, member }) => isFirstForm(DepartParams)
  ? createFirstOrder(world, member, terms, [DepartParams, BackParams as FirstLegOrder])
  : createFlightOrder(world, member, terms as OrderTerms, [DepartParams, BackParams as LegOrder]))

answer(AdditionalProductInfo, ({ OrderSerialNo, InsuranceIds }, { world, member }) => {
  const order = ownOrder(world, member, OrderSerialNo, 'flight')
  if (!order) return refuse(noSuchOrder)
  if (order.state !== 'toPay' || order.business) return refuse('该订单不能再加购保险')
  if (InsuranceIds.join() !== String(baggage.InsuranceId)) return refuse('所选保险已下架')
  // A repeated request buys nothing twice.
  const { InsuranceName: name, SalsePrice: price } = baggage
  if (!order.lines.some(line => line.name === name)) order.lines.push({ kind: 'insurance', name, price, count: order.travellers.length })
  return ok()
})
