import { asDay, dateFormatHelper, dateHelper } from '@/common/calendar/date'
import type { DirectTrip, Flight } from '@/common/endpoints/flight/segments'

const { formatDateTime } = dateHelper

export interface SegmentFlightEntry extends Flight {
  departTimeStr: string
  arriveTimeStr: string
  /** "03-18 周三" where the day changes, else empty. */
  departCrossDays: string
  arriveCrossDays: string
}

type Direction = Pick<DirectTrip, 'DepartDate' | 'DepartWeek' | 'DepartCityName' | 'ArriveCityName' | 'TotalLastTime' | 'MealDesc'>
  & Pick<DirectTrip, 'FlightTips'>

/** One direction of a trip, as its card reads it. Without `departDateStr` there is none. */
export interface SegmentLegInfo extends Direction {
  departDateStr?: string
  FlightList?: SegmentFlightEntry[]
}

const dayLabel = (time?: string, before?: string) =>
  time && before && asDay(time) !== asDay(before) ? `${formatDateTime(time, 'MM-DD')} ${dateFormatHelper.DateToWeek(time)}` : ''

export const managePlaneDate = (flights: Flight[] = []) => flights.map((flight, index): SegmentFlightEntry => ({
  ...flight,
  departTimeStr: formatDateTime(flight.DepartTime, 'HH:mm'),
  arriveTimeStr: formatDateTime(flight.ArriveTime, 'HH:mm'),
  departCrossDays: dayLabel(flight.DepartTime, flights[index - 1]?.ArriveTime),
  arriveCrossDays: dayLabel(flight.ArriveTime, flight.DepartTime),
}))

export const segmentLegOf = (direction?: Direction & { FlightList?: Flight[] }, dateFormat = 'MM月DD日'): SegmentLegInfo => direction
  ? { ...direction, departDateStr: formatDateTime(direction.DepartDate, dateFormat), FlightList: managePlaneDate(direction.FlightList) }
  : {}
