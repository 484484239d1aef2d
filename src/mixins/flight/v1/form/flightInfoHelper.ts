import type { OrderFlight } from '@/common/endpoints/flight/orderFormTypes'
import { segmentLegOf } from '@/components/flight/v1/segmentLeg'
import { cardFlightOf } from '../../order/legs'

/** The segments for which a service fee is charged: one for each stop, and at least one. */
export const stopNumOf = (flight?: OrderFlight) => flight?.StopNum || 1

/** A form's flight as the segment card reads it. */
export function transformInfo(flight?: OrderFlight) {
  if (!flight) return segmentLegOf()
  const shown = cardFlightOf(flight)
  const IsStop = Number(flight.StopNum) > 0
  return segmentLegOf({
    DepartCityName: flight.OrgCity ?? '',
    ArriveCityName: flight.DstCity ?? '',
    DepartDate: flight.DepartTime,
    DepartWeek: flight.DepartTimeDesc ?? '',
    TotalLastTime: flight.LastTime ?? '',
    MealDesc: shown.MealDesc,
    FlightList: [{
      ...shown,
      IsShare: flight.CodeShare,
      ShareFlight: { Airline: flight.ShareAirline, FlightNo: flight.ShareNum ?? '', PlaneType: flight.PlaneType },
      IsStop,
      StopFlights: IsStop ? flight.StopFlights ?? [{ CityName: '' }] : undefined,
    }],
  })
}
