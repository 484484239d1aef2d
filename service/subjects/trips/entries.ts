import dayjs from 'dayjs'
import type { OrderEntry } from '../../../src/common/endpoints/orders/list'
import type { TripProduct } from '../../../src/common/endpoints/orders/trips'
import { cities } from '../cities/cities'
import { lastDayOf } from '../hotelOrders/product'
import { pictureOf } from '../hotels/hotels'
import { type Leg, legsOf, productOf, statusOf } from '../orders/products'
import { type Order, totalOf } from '../orders/record'
import { flyingText } from '../flightOrders/product'
import { durationText } from '../orders/tickets'

type OwnFields = Partial<TripProduct>

const cityOf = (station: string) => cities.find(({ name }) => station.startsWith(name))
const trainTypes: Partial<Record<string, string>> = { G: '高铁', D: '动车', Z: '直达', K: '快速' }
/** A ride that is ordered earlier than this counts as booked in advance. */
const minutesAhead = 30

function stayFields({ details }: Order<'hotel'>): OwnFields {
  const { hotel, rooms, checkIn } = details
  return {
    RoomNum: rooms.length,
    NightNum: dayjs(lastDayOf(details)).diff(checkIn, 'day'),
    EnHotelName: hotel.englishName,
    Address: hotel.address,
    PicUrl: pictureOf(hotel),
    ArrivalCity: hotel.town.name,
    Location: `${hotel.longitude},${hotel.latitude}`,
  }
}

function flightFields({ details: { way, flights, flightsOut = 1 } }: Order<'flight'>, index: number): OwnFields {
  const flight = flights[index]!
  const { airline, from, to, stopCity } = flight
  return {
    ProductSubType: { oneWay: 0, roundTrip: index < flightsOut ? 1 : 2, connecting: 4 }[way],
    SubSupplyNameSimple: airline,
    DepStationOrAirPort: from.name,
    DepartTerminal: from.terminal,
    IsMainDepart: true,
    ArrivalStationOrAirPort: to.name,
    ArriveTerminal: to.terminal,
    IsMainArrive: true,
    // A round trip leads to the same city both ways.
    ArrivalCity: way === 'roundTrip' ? flights[flightsOut - 1]!.to.city : to.city,
    TotalTripTime: flyingText(flight),
    StopNum: stopCity ? 1 : 0,
    StopCitys: stopCity ? [stopCity] : [],
  }
}

function trainFields({ details: { trains, isGrab } }: Order<'train'>, leg: Leg, index: number): OwnFields {
  const { trainNo, from, to } = trains[index]!
  const TrainLink = trains.length > 1 ? index + 1 : 0
  return {
    ProductSubType: isGrab ? 1 : 0,
    ProductSubTypeDesc: TrainLink ? `第${TrainLink}程` : undefined,
    TrainType: trainTypes[trainNo.charAt(0)],
    TrainLink,
    IsGrabOrder: !!isGrab,
    DepStationOrAirPort: from,
    DepCode: cityOf(from)?.code,
    ArrivalStationOrAirPort: to,
    ArrivalCode: cityOf(to)?.code,
    ArrivalCity: cityOf(to)?.name,
    TotalTripTime: durationText(leg.starts, leg.ends),
  }
}

function rideFields(order: Order<'car'>): OwnFields {
  const { carType, supplyType, departs, driver } = order.details
  return {
    CarSupplierTypeTitleDesc: carType,
    CarSupplierType: supplyType,
    ProductName: driver?.brand ?? carType,
    CarColor: driver?.colour,
    ServiceType: Number(departs.diff(order.createdAt, 'minute') > minutesAhead),
    TotalPrice: totalOf(order),
  }
}

function ownFields(order: Order, leg: Leg, index: number): OwnFields {
  switch (order.product) {
    case 'hotel': return stayFields(order)
    case 'flight': return flightFields(order, index)
    case 'train': return trainFields(order, leg, index)
    case 'car': return rideFields(order)
    case 'takeout': return { ProductName: leg.title, WaimaiContent: leg.name, Phone: order.contact.phone, Address: order.details.address }
  }
}

/** As all lists of orders and trips show it. */
export function entryOf(order: Order): Omit<OrderEntry, 'ProductInfos'> & { ProductInfos: TripProduct[] } {
  const { code, title } = statusOf(order)
  return {
    OrderSerialNo: order.no,
    ProductType: productOf(order).type,
    IsTravelBussiness: Number(!!order.business),
    IsInternational: order.isInternational,
    OrderPrice: totalOf(order),
    OrderStatus: code,
    OrderStatusDesc: title,
    TravelingPersons: order.travellers.map(({ name }) => name).join('、'),
    ProductInfos: legsOf(order).map((leg, index) => ({
      ProductInfo: leg.title,
      ProductName: leg.name,
      PriceName: leg.priceName,
      DepartureDate: leg.starts.format('YYYY-MM-DD HH:mm'),
      ArrivalDate: leg.ends.format('YYYY-MM-DD HH:mm'),
      IsInternational: order.isInternational,
      ...ownFields(order, leg, index),
    })),
    ...order.product === 'car' && { OrderPayMode: order.details.payMode, SupplyType: order.details.supplyType },
  }
}
