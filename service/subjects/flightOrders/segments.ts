/*
 * Turns booked flights into the shapes that the different flight views expect: a single flight, a
 * chain with its stops, a domestic transfer and an international trip. The times, places and plane
 * common to them come from one helper, and the airline's logo and the operator of a shared flight
 * from another. Each shape then adds or replaces fields of its own, working out stops from
 * neighbouring flights.
 */
import type { Carrier } from '../../../src/common/endpoints/flight/changeAndRefund'
import type { Flight, InternationalTrip, TransferInfo } from '../../../src/common/endpoints/flight/segments'
import { weekday } from '../../machinery/clock'
import { airlineOf, logoOf } from '../flights/airlines'
import { flightCity } from '../flights/airports'
import { durationText } from '../orders/tickets'
import { timeText } from '../orders/views'
import { type BookedFlight, flyingText } from './product'

/**
 * The plane falls back to a fixed type when the booking names none. The duration goes through
 * flyingText, which corrects the arrival for a difference in clocks.
 */
function factsOf(flight: BookedFlight) {
  const { from, to, flightNo, departs, arrives, plane = '空客320' } = flight
  return {
    FlightNo: flightNo,
    DepartTime: timeText(departs),
    DepartCityName: from.city,
    DepartAirport: from.name,
    DepartTerminal: from.terminal,
    ArriveTime: timeText(arrives),
    ArriveCityName: to.city,
    ArriveAirport: to.name,
    ArriveTerminal: to.terminal,
    LastTime: flyingText(flight),
    PlaneType: plane,
  }
}

export function carrierOf({ flightNo, airline, operatedAs }: BookedFlight): Carrier {
  // Both airlines are looked up by flight number. Without operatedAs the operator stays undefined,
  // and with it the shared airline's name and logo.
  const [seller, operator] = [flightNo, operatedAs].map(no => no ? airlineOf(no) : undefined)
  return {
    FlightNo: flightNo,
    Airline: airline,
    AirlineLogo: seller && logoOf(seller),
    ShareFlightNo: operatedAs,
    ShareAirline: operator?.name,
    ShareAirlineLogo: operator && logoOf(operator),
  }
}

export function flightOf(flight: BookedFlight): Flight {
  const { from, to, stopCity } = flight
  const { Airline, AirlineLogo, ShareFlightNo, ShareAirline, ShareAirlineLogo } = carrierOf(flight)
  return {
    ...factsOf(flight),
    Airline,
    AirlineLogo,
    AirlineAbbreviation: Airline,
    DepartAirportCode: from.code,
    ArriveAirportCode: to.code,
    DepartCityId: flightCity(undefined, from.code)?.id,
    ArriveCityId: flightCity(undefined, to.code)?.id,
    SeatName: flight.cabin,
    IsStop: !!stopCity,
    StopFlights: stopCity ? [{ CityName: stopCity, IsStop: true }] : [],
    IsShare: !!ShareFlightNo,
    ShareFlight: ShareFlightNo ? { FlightNo: ShareFlightNo, Airline: ShareAirline, AirlineLogo: ShareAirlineLogo } : undefined,
  }
}

/** The flights of one direction, each with the change that follows it. */
export const chainOf = (flights: BookedFlight[]) => flights.map((flight, index): Flight => {
  // Undefined after the last flight, which is how that one ends up without a transit.
  const next = flights[index + 1]
  // Landing and next departure are read from clocks in the same place, so `behind` plays no part
  // here. From 00:30 to 07:20 is a stop of 6 hours 50 minutes.
  const TransitFlight = next && { CityName: flight.to.city, Times: durationText(flight.arrives, next.departs) }
  return { ...flightOf(flight), IsTransit: !!next, TransitFlight }
})

export function transferOf(flights: BookedFlight[]): TransferInfo {
  // The list must not be empty. The stop is taken from the first landing to the last departure,
  // which for two flights is exactly the wait between them.
  const [first, last] = [flights[0]!, flights.at(-1)!]
  // An explicit hasMeal, even false, is kept; when it is undefined, only the first flight counts
  // as having a meal.
  return {
    FlightTravelType: 4,
    LastTime: flyingText(first, last),
    TransferCity: first.to.city,
    TransferStopTime: durationText(first.arrives, last.departs),
    FlightInfoForTransferList: flights.map(flight => ({
      ...factsOf(flight),
      DepartCity: flight.from.city,
      ArriveCity: flight.to.city,
      AirlineAbbreviation: flight.airline,
      HaveMeal: flight.hasMeal ?? flight === first,
      StopCitys: flight.stopCity ? [flight.stopCity] : [],
      IsMainDepart: true,
      IsMainArrive: true,
    })),
  }
}

export function internationalTripOf(flights: BookedFlight[]): InternationalTrip {
  // Needs at least one flight. The total runs from the first departure to the last arrival, stops
  // included, and is corrected by the `behind` of the last flight: 19:05 to 03:35 the next day is
  // 8 hours 30 minutes if that is unset.
  const [first, last] = [flights[0]!, flights.at(-1)!]
  return {
    DepartDate: timeText(first.departs),
    DepartWeek: weekday(first.departs),
    DepartCityName: first.from.city,
    ArriveDate: timeText(last.arrives),
    ArriveWeek: weekday(last.arrives),
    ArriveCityName: last.to.city,
    TotalLastTime: flyingText(first, last),
    FlightList: flights.map((flight, index) => {
      const { from, to, departs, arrives } = flight
      const next = flights[index + 1]
      // The shared facts must be spread first: DepartTime and ArriveTime then replace their full
      // time texts with hours and minutes, while the dates go into separate fields. HaveMeal is
      // set for flights followed by another and left undefined for the last.
      return {
        ...factsOf(flight),
        DepartDate: timeText(departs),
        DepartTime: departs.format('HH:mm'),
        DepartAirportCode: from.code,
        ArriveDate: timeText(arrives),
        ArriveTime: arrives.format('HH:mm'),
        ArriveAirportCode: to.code,
        SaleAirline: flight.airline,
        SaleAirlineLogo: carrierOf(flight).AirlineLogo,
        SaleFlightNo: flight.flightNo,
        HaveMeal: next ? true : undefined,
        IsTransit: !!next,
        TransitFlight: next && { TransitCityName: to.city, StayTimes: durationText(arrives, next.departs) },
      }
    }),
  }
}
