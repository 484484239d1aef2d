import { dateHelper } from '@/common/calendar/date'
import type { Carrier, NewFlight, OriginalFlight } from '@/common/endpoints/flight/changeAndRefund'
import type { Flight } from '@/common/endpoints/flight/segments'
import { initSegmentsInfo } from '@/components/flight/segments/format'

/** The service's own weekday holds, and the day of arrival is not shown. */
function shown(flight: Omit<Flight, keyof Carrier>, carrier: Carrier, week = '', hasMeal = false) {
  const { Airline, AirlineLogo, FlightNo, PlaneType, ShareAirline, ShareAirlineLogo, ShareFlightNo = '' } = carrier
  const ShareFlight = { Airline: ShareAirline, AirlineLogo: ShareAirlineLogo, FlightNo: ShareFlightNo }
  const card = initSegmentsInfo({ ...flight, Airline, AirlineLogo, FlightNo, PlaneType, ShareFlight, MealDesc: hasMeal ? '有餐食' : '无餐食' })
  return card && { ...card, week, days: 0 }
}

const at = (day: string, time: string) => `${dateHelper.formatDateTime(day, 'YYYY-MM-DD')} ${time}`

export const shownOriginal = (flight: OriginalFlight) => shown({
  DepartTime: at(flight.DepartureDate, flight.DepartureTime),
  DepartCityName: flight.DepartureCity,
  DepartAirport: flight.DepartAirportName,
  DepartTerminal: flight.DepartTerminal,
  ArriveTime: at(flight.ArriveDate, flight.ArriveTime),
  ArriveCityName: flight.ArrivalCity,
  ArriveAirport: flight.ArriveAirportName,
  ArriveTerminal: flight.ArriveTerminal,
}, flight, flight.WeekDay, flight.IsHaveMeal)

export const shownNew = (flight: NewFlight) =>
  shown({ ...flight, DepartTerminal: '', ArriveTerminal: '' }, flight, flight.DepartTimeDesc, flight.HaveMeal)
