import type { Cabin, TripInfo } from '../../../src/common/endpoints/flight/cabins'
import type { ListedFlight, ListedTransfer } from '../../../src/common/endpoints/flight/list'
import { connecting, type TransferLeg, type TripFlight } from '../../../src/common/endpoints/flight/segments'
import { weekday } from '../../machinery/clock'
import type { World } from '../../machinery/world'
import { frequentlyUsedOf } from '../frequentlyUsed/frequentlyUsed'
import type { Member } from '../members/members'
import { flyingText } from '../flightOrders/product'
import { durationText } from '../orders/tickets'
import { timeText } from '../orders/views'
import { earnedPoints } from '../points/points'
import { airlineOf, logoOf } from './airlines'
import type { Fare } from './fares'
import type { Offer } from './offers'
import { isConnecting, lastFlightOf, type ScheduledFlight, type Trip } from './timetable'

/** "2时20分" */
const lastTime = (first: ScheduledFlight, last = first) => flyingText(first, last).replace('小时', '时')

const stayText = ({ departs, stay = 0 }: ScheduledFlight) => durationText(departs, departs.add(stay, 'minute')).replace('小时', '时')

/** "经济舱5.4折" */
export const seatNameOf = ({ name, discount }: Fare) => discount ? `${name}${discount < 10 ? `${discount}折` : '全价'}` : name

const pointsOf = ({ price }: Fare) => ({ BonusPointsUseAmount: price * 10, BonusPointsAmount: Math.round(price * earnedPoints) })

const factsOf = (flight: ScheduledFlight) => ({
  FlightNo: flight.no,
  Airline: flight.airline.name,
  AirlineAbbreviation: flight.airline.shortName,
  AirlineCode: flight.airline.code,
  AirlineLogo: logoOf(flight.airline),
  DepartTime: timeText(flight.departs),
  DepartAirport: flight.from.name,
  DepartAirportCode: flight.from.code,
  DepartTerminal: flight.from.terminal,
  ArriveTime: timeText(flight.arrives),
  ArriveAirport: flight.to.name,
  ArriveAirportCode: flight.to.code,
  ArriveTerminal: flight.to.terminal,
  LastTime: lastTime(flight),
  PlaneType: flight.plane,
})

/** As the card of a direct flight reads it. */
export function tripFlightOf(flight: ScheduledFlight): TripFlight {
  const operator = flight.operatedAs && airlineOf(flight.operatedAs)
  return {
    ...factsOf(flight),
    DepartCityId: flight.from.city.id,
    ArriveCityId: flight.to.city.id,
    IsStop: !!flight.stopCity,
    StopFlights: flight.stopCity ? [{ CityName: flight.stopCity, IsStop: true, Times: stayText(flight) }] : [],
    IsShare: !!operator,
    ShareFlight: operator
      ? { Airline: operator.name, AirlineLogo: logoOf(operator), FlightNo: flight.operatedAs!, PlaneType: flight.plane }
      : undefined,
  }
}

/** As a row of the list, or a leg of a connection. */
export function listedFlightOf(flight: ScheduledFlight, cabin: Fare): ListedFlight & TransferLeg {
  const operator = flight.operatedAs ? airlineOf(flight.operatedAs) : undefined
  return {
    ...factsOf(flight),
    FlightCode: `${flight.no}-${flight.departs.format('MMDD')}`,
    DepartCity: flight.from.city.name,
    ArriveCity: flight.to.city.name,
    IsMainDepart: flight.from.isMain,
    IsMainArrive: flight.to.isMain,
    StopNum: flight.stopCity ? 1 : 0,
    StopCitys: flight.stopCity ? [flight.stopCity] : [],
    PlaneSize: flight.isBig ? '大机型' : '中机型',
    HaveMeal: flight.hasMeal,
    Price: cabin.price,
    ...pointsOf(cabin),
    SeatShowName: seatNameOf(cabin),
    IsShare: !!operator,
    ShareFlightNo: flight.operatedAs ?? '',
    ShareAirline: operator?.name,
    ShareAirlineLogo: operator && logoOf(operator),
  }
}

export function listedTransferOf({ trip, cabin }: Pick<Offer, 'trip' | 'cabin'>) {
  const [first, last] = [trip.flights[0], lastFlightOf(trip)]
  return {
    FlightTravelType: connecting,
    FlightInfoKey: trip.key,
    MatchKey: trip.matchKey,
    FlightCode: trip.flights.map(({ no }) => no).join('-'),
    ShareFlightNo: '',
    FlightInfoForTransferList: trip.flights.map(flight => listedFlightOf(flight, cabin)),
    TransferCity: first.to.city.name,
    TransferStopTime: durationText(first.arrives, last.departs).replace('小时', '时'),
    LastTime: lastTime(first, last),
    PriceTotal: cabin.price,
    SeatShowName: seatNameOf(cabin),
  } satisfies ListedTransfer
}

const isOftenUsed = (world: World, member: Member, { flights: [first] }: Trip) =>
  frequentlyUsedOf(world).of(member).used.some(({ productType, mainKey }) => productType === 5 && mainKey === first.no)

export function tripInfoOf(world: World, member: Member, { trip, cabin }: Pick<Offer, 'trip' | 'cabin'>): TripInfo {
  const [first, last] = [trip.flights[0], lastFlightOf(trip)]
  const common = {
    SysTime: timeText(world.clock.now()),
    DepartCityName: first.from.city.name,
    ArriveCityName: last.to.city.name,
    DepartDate: timeText(first.departs),
    DepartWeek: weekday(first.departs),
    ArriveDate: timeText(last.arrives),
    TotalLastTime: lastTime(first, last),
  }
  if (isConnecting(trip)) return { ...common, FlightInfoForTransfer: listedTransferOf({ trip, cabin }) }
  return {
    ...common,
    FlightList: [tripFlightOf(first)],
    MealDesc: first.hasMeal ? '有餐食' : '无餐食',
    DepOntimeRate: first.onTime,
    IsCommonlyUsed: Number(isOftenUsed(world, member, trip)),
  }
}

/** From so few on, the list tells how many are left. */
const fewSeats = 9

export function cabinOf({ policyId, trip, cabin, seatsLeft }: Offer): Cabin {
  const BaggageRuleDes = `托运行李${cabin.luggage}`
  return {
    FlightNo: trip.flights[0].no,
    PolicyId: policyId,
    MRQueryKey: policyId,
    SeatCode: cabin.code,
    SeatName: seatNameOf(cabin),
    SeatNameNew: cabin.name,
    CabinLevelEnum: cabin.level,
    SalePrice: cabin.price,
    SeatPrice: cabin.price,
    ShowPrice: cabin.price,
    ...pointsOf(cabin),
    NewSeatTagList: [...cabin.shown?.NewLeftSeatTagList ?? [], ...cabin.shown?.NewMiddleSeatTagList ?? []].map(({ Text }) => Text),
    SeatNum: seatsLeft,
    IsShowSeatsNum: seatsLeft <= fewSeats,
    MinTGRuleDes: `退改￥${Math.round(cabin.price * 0.05)}起`,
    ...isConnecting(trip)
      ? { SubSeatInfos: trip.flights.map((_, index) => ({ BaggageRuleDes: `第${index + 1}程${BaggageRuleDes}` })) }
      : { BaggageRuleDes, BaggageDes: BaggageRuleDes },
    YouXiangServiceEntity: cabin.services,
    ...cabin.shown,
  }
}
