/*
 * Answers what is shown after a payment: a tip, the points earned and the product in the shape of
 * its kind. Once a change has been paid, the product comes from the order that `paidChangeNo`
 * names, while tip and points still come from the order asked for. International flights are
 * merged by direction before they are listed.
 */
import type { Dayjs } from 'dayjs'
import { GetOrderInfoAfterPayment, type PaidFlight, type PaidProduct } from '../../../src/common/endpoints/payment/pay'
import { answer, okFields, refuse } from '../../machinery/answer'
import { directionsOf, type FlightTrip } from '../flightOrders/product'
import { orderWithNo, ownOrder } from '../orders/orders'
import { statusOf } from '../orders/products'
import type { Order } from '../orders/record'
import { payableWith } from './payables'

const time = (at: Dayjs) => at.format('YYYY-MM-DD HH:mm:ss')

/** Abroad, a direction is one entry, however often the traveller changes planes. */
const endToEnd = (trip: FlightTrip): FlightTrip => ({
  way: trip.way === 'roundTrip' ? trip.way : 'oneWay',
  flights: directionsOf(trip).map((flights) => {
    // Each direction needs at least one flight. Flights A1 from Shanghai to Dubai and B2 from
    // Dubai to Paris become one entry from Shanghai to Paris, numbered A1+B2, with the departure
    // and cabin of A1 and the arrival of B2.
    const { to, arrives } = flights.at(-1)!
    return { ...flights[0]!, to, arrives, flightNo: flights.map(({ flightNo }) => flightNo).join('+') }
  }) as FlightTrip['flights'],
})

/**
 * A single direction gets type 0, the two of a round trip 1 and 2, and each connecting flight 4.
 * International trips never show 4, because `endToEnd` has turned connecting into one way.
 */
const paidFlights = ({ way, flights }: FlightTrip) => flights.map(({ from, to, departs, arrives, cabin, flightNo }, index): PaidFlight => ({
  FlightTravelType: { oneWay: 0, roundTrip: index + 1, connecting: 4 }[way],
  DepartCityName: from.city,
  ArriveCityName: to.city,
  DepartDate: time(departs),
  ArriveDate: time(arrives),
  SeatName: cabin,
  FlightList: [{
    FlightNo: flightNo,
    DepartAirport: from.name,
    DepartTerminal: from.terminal,
    ArriveAirport: to.name,
    ArriveTerminal: to.terminal,
    DepartTime: time(departs),
    ArriveTime: time(arrives),
  }],
}))

/**
 * Switching on `product` narrows `details` to the type of that product.
 */
function paidProduct({ isInternational, product, details, createdAt }: Order): PaidProduct {
  switch (product) {
    case 'hotel': {
      const { hotel, roomName, checkIn, checkOut } = details
      return { HotelOrderInfo: { HotelName: hotel.name, RoomName: roomName, DepartureDate: checkIn, ArrivalDate: checkOut } }
    }
    case 'flight':
      return { FlightInfoList: paidFlights(isInternational ? endToEnd(details) : details) }
    case 'train': {
      const trains = details.trains.map(({ from, to, departs, arrives, trainNo, seatName }) =>
        ({ DepStation: from, ArrStation: to, DepDate: time(departs), ArrDate: time(arrives), TrainNo: trainNo, SeatMsg: seatName }))
      // One train goes out as an object, two or more as a list, in different fields.
      return trains.length > 1 ? { TrainTransferList: trains } : { TrainInfo: trains[0] }
    }
    case 'car': {
      const { from, to, driver, carType } = details
      // The plate stays undefined as long as there is no driver.
      return { CarOrderInfo: { StartName: from, EndName: to, CarCard: driver?.plate, CarType: carType, CreateTime: time(createdAt) } }
    }
    case 'takeout':
      return { WaimaiInfo: { Title: details.restaurant, FoodName: details.content, Address: details.address } }
  }
}

answer(GetOrderInfoAfterPayment, ({ OrderSerialNo, ProductType }, { world, member }) => {
  const order = ownOrder(world, member, OrderSerialNo)
  // A recharge has no order, but its finder recognises the product type, so it gets an empty
  // success. The payable is only tested for existence: built without a price it carries an
  // objection, which does not matter here.
  if (!order) return payableWith({ SerialNo: OrderSerialNo, ProductType }, { world, member }) ? okFields({}) : refuse('订单不存在')
  if (!order.payment) return refuse('订单尚未支付')
  // `paidChangeNo` is set when a change is settled, so an order without a paid change shows its
  // own product.
  const changed = order.paidChangeNo ? orderWithNo(world, order.paidChangeNo) : undefined
  return okFields({
    Tips: statusOf(order).intro,
    TotalBonusPointsAmount: order.earnedPoints,
    IsTravelBusinessOrder: order.business ? 1 : 0,
    IsInternational: order.isInternational,
    OrderInfo: changed && { ChangeOrderNo: changed.no },
    ProductInfo: paidProduct(changed ?? order),
  })
})
