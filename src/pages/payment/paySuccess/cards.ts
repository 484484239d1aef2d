import { asDay, dateHelper, timeSpan } from '@/common/calendar/date'
import type { PaidFlight, PaidProduct, PaidTrain } from '@/common/endpoints/payment/pay'
import { productTypeConfig } from '@/common/products'

/** A card has one section, but for a round trip. */
export interface Section {
  headings: string[]
  lines: string[]
}
export type Card = Section[]

const { formatDateTime } = dateHelper
const dayAndTime = (time?: string) => formatDateTime(time, 'MM-DD HH:mm')
const words = (...parts: (string | undefined)[]) => parts.filter(Boolean).join(' ')

const span = (from: string, to: string) =>
  timeSpan(dayAndTime(from), asDay(from) === asDay(to) ? formatDateTime(to, 'HH:mm') : dayAndTime(to))

const flightSection = (flight: PaidFlight, mark: string): Section => ({
  headings: [`${flight.DepartCityName} → ${flight.ArriveCityName}${mark}`],
  lines: [span(flight.DepartDate, flight.ArriveDate), words(flight.FlightList?.[0]?.FlightNo, flight.SeatName)],
})

function connection(legs: PaidFlight[]): Section {
  const flights = legs.map(({ FlightList }) => FlightList?.[0])
  return {
    headings: flights.map((flight, index) => [
      flight?.DepartAirport, flight?.DepartTerminal, legs[index]!.DepartureCityName, ' - ', flight?.ArriveAirport, flight?.ArriveTerminal,
    ].join('')),
    lines: [
      timeSpan(dayAndTime(flights[0]?.DepartTime), dayAndTime(flights.at(-1)?.ArriveTime)),
      [...new Set(legs.map(({ SeatName }) => SeatName))].join('+'),
    ],
  }
}

function flightCard(flights: PaidFlight[]): Card {
  if (flights[0]?.FlightTravelType === 4) return [connection(flights.slice(0, 2))]
  const there = flights.find(({ FlightTravelType }) => [0, 1].includes(FlightTravelType))
  const back = flights.length > 1 ? flights.find(({ FlightTravelType }) => FlightTravelType === 2) : undefined
  const backSections = back?.FlightList?.length ? [flightSection(back, '(返程)')] : []
  return there?.FlightList?.length ? [flightSection(there, backSections.length ? '(去程)' : ''), ...backSections] : backSections
}

function trainCard(train?: PaidTrain, leg?: number): Card {
  if (!train?.TrainNo) return []
  const { DepStation, ArrStation, DepDate, ArrDate, TrainNo, SeatMsg } = train
  const mark = leg ? `(第${leg}程)` : ''
  return [{ headings: [`${DepStation} → ${ArrStation}${mark}`], lines: [span(DepDate, ArrDate), words(TrainNo, SeatMsg)] }]
}

const card = (heading: string, ...lines: string[]): Card[] => [[{ headings: [heading], lines }]]

const cardsByProduct: Record<number, (product: PaidProduct) => Card[] | undefined> = {
  [productTypeConfig.hotel]: ({ HotelOrderInfo: stay }) => stay
    && card(stay.HotelName, timeSpan(...[stay.DepartureDate, stay.ArrivalDate].map(day => formatDateTime(day, 'MM-DD'))), stay.RoomName),
  [productTypeConfig.flight]: ({ FlightInfoList }) => [flightCard(FlightInfoList ?? [])],
  [productTypeConfig.train]: ({ TrainTransferList: legs, TrainInfo }) =>
    legs?.length ? legs.slice(0, 2).map((leg, index) => trainCard(leg, index + 1)) : [trainCard(TrainInfo)],
  [productTypeConfig.car]: ({ CarOrderInfo: ride }) => ride
    && card(`${ride.StartName} → ${ride.EndName}`, words(ride.CarCard, ride.CarType), dayAndTime(ride.CreateTime)),
  [productTypeConfig.takeout]: ({ WaimaiInfo: meal }) => meal && card(meal.Title, meal.FoodName, `收货地址：${meal.Address}`),
}

/** What was paid for. A record that is missing leaves its card out. */
export const cardsOf = (productType: number, product?: PaidProduct): Card[] =>
  (product && cardsByProduct[productType]?.(product))?.filter(card => card.length) ?? []
