import type { ApprovalBasis, BookedFlights, FlightOrderInfo, RecommendedTrip } from '../../../src/common/endpoints/flight/order'
import type { FlightSegments } from '../../../src/common/endpoints/flight/segments'
import type { OrderButton } from '../../../src/common/endpoints/orders/detail'
import { weekday } from '../../machinery/clock'
import type { World } from '../../machinery/world'
import type { Order } from '../orders/record'
import { passengersOf, policiesOf } from '../orders/tickets'
import { fieldsOf } from '../orders/views'
import { type BookedFlight, directionsOf, flyingText } from './product'
import { fareOf } from './rules'
import { chainOf, flightOf, internationalTripOf, transferOf } from './segments'

type FlightOrder = Order<'flight'>

/** The `FlightTravelType` of one order for both directions. */
export const bothWays = 3

const citiesOf = (flights: BookedFlight[]) => ({ DepartCityName: flights[0]!.from.city, ArriveCityName: flights.at(-1)!.to.city })

export function bookedFlightsOf(order: FlightOrder): BookedFlights {
  const directions = directionsOf(order.details)
  const [FlightSegments, BackFlightSegments] = directions.map((flights): FlightSegments => ({
    ...citiesOf(flights),
    MRQueryKey: order.no,
    DepartAirportCode: flights[0]!.from.code,
    ArriveAirportCode: flights.at(-1)!.to.code,
    DepartDate: flights[0]!.departs.format('YYYY-MM-DD HH:mm:ss'),
    AirlineCode: flights[0]!.flightNo.slice(0, 2),
    SeatName: flights[0]!.cabin,
    SeatCode: 'B',
    SeatDiscount: flights[0]!.discount,
    SeatPrice: fareOf(order) / directions.length,
    Luggage: '20KG',
    MealDesc: flights[0]!.hasMeal === false ? '无餐食' : '有餐食',
    DepartWeek: weekday(flights[0]!.departs),
    TotalLastTime: flyingText(flights[0]!, flights.at(-1)!),
    FlightList: chainOf(flights),
  }))
  const { way, flights } = order.details
  return { FlightSegments, BackFlightSegments, FlightInfoForTransfer: way === 'connecting' ? transferOf(flights) : undefined }
}

export function approvalBasisOf(order: FlightOrder): ApprovalBasis | undefined {
  const { way, cheapest } = order.details
  if (!cheapest) return undefined
  const directions = directionsOf({ way, flights: cheapest.flights })
  const [booked, lowest] = [fareOf(order) / directions.length, cheapest.fare / directions.length]
  const lines = [
    { Desc: '以上为前后$$Tag1$$内的最低价航班', Tag1: '2小时' },
    { Desc: '最低价$$Tag1$$，所订航班$$Tag2$$，高出$$Tag3$$', Tag1: `￥${lowest}`, Tag2: `￥${booked}`, Tag3: `￥${booked - lowest}` },
  ]
  return {
    MinAllFlightAndSeats: directions.map((flights, index): RecommendedTrip => way === 'connecting'
      ? { ...citiesOf(flights), TravelType: 4, FlightInfoForTransfer: transferOf(flights) }
      : { ...citiesOf(flights), TravelType: way === 'roundTrip' ? index + 1 : 0, FlightList: flights.map(flightOf) }),
    ApprovalBasieInfos: lines,
    BackApprovalBasieInfos: way === 'roundTrip' ? lines : [],
  }
}

/** For the older details and the approver. */
export function flightOrderInfoOf(world: World, order: FlightOrder, buttons: OrderButton[]): FlightOrderInfo {
  const [GoTripSegmentInfo, BackTripSegmentInfo] = directionsOf(order.details).map(internationalTripOf)
  return {
    ...fieldsOf(world, order, buttons),
    ...bookedFlightsOf(order),
    FlightTravelType: order.details.way !== 'roundTrip' ? 0 : order.isInternational ? bothWays : 1,
    IsInternational: order.isInternational,
    FINationalSegmentsInfos: order.isInternational ? { GoTripSegmentInfo, BackTripSegmentInfo } : undefined,
    FlightList: [{ PassengerList: passengersOf(order) }],
    InsuranceList: policiesOf(order),
    InsuranceNums: order.lines.filter(({ kind }) => kind === 'insurance')
      .map(line => ({ InsuranceTypeName: line.name, InsuranceNum: line.count })),
  }
}
