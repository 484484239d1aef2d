import { dateHelper, type DateValue } from '@/common/calendar/date'
import { filled } from '@/common/endpoint'
import type { TripInfo } from '@/common/endpoints/flight/cabins'
import type { Flight, InternationalTrip, TransferInfo, TripFlight } from '@/common/endpoints/flight/segments'

const { formatDateTime, getWeek, diffDate } = dateHelper

/** `days` counts calendar days from `start`, so 23:30 to 01:10 is one. */
const timesOf = (departs: string, arrives: string | undefined, today: DateValue, start = departs) => ({
  DepartTimeMD: formatDateTime(departs, 'MM月DD日'),
  week: getWeek(departs, today),
  DepartTimeHM: formatDateTime(departs, 'HH:mm'),
  ArriveDateStr: formatDateTime(arrives, 'MM-DD'),
  ArriveWeekStr: getWeek(arrives, today),
  ArriveTimeHM: formatDateTime(arrives, 'HH:mm'),
  days: arrives ? diffDate(start, arrives) : 0,
})

/** Of the direction that the flight belongs to; they hold over its own. */
interface Cities {
  OrgCity?: string
  DstCity?: string
}

/** A flight as the cards read it; none without a time of departure. */
export function initSegmentsInfo(flight?: Flight & Cities, today: DateValue = dateHelper.initCurrentTime()) {
  if (!flight?.DepartTime) return undefined
  const prepared = {
    ...flight,
    ...timesOf(flight.DepartTime, flight.ArriveTime, today),
    DepartCityName: flight.OrgCity || flight.DepartCityName,
    ArriveCityName: flight.DstCity || flight.ArriveCityName,
  }
  return { ...prepared, FlightList: [prepared as Flight] as [Flight, ...Flight[]] }
}
export type ShownFlight = NonNullable<ReturnType<typeof initSegmentsInfo>>

/** The days of every leg count from the day on which the trip starts. */
export function formatTransfer(transfer: TransferInfo, today: DateValue = dateHelper.initCurrentTime()) {
  const legs = transfer.FlightInfoForTransferList ?? []
  const start = legs[0]?.DepartTime ?? ''
  const formatSegments = legs.map(leg => ({
    ...leg,
    ...timesOf(leg.DepartTime, leg.ArriveTime, today, start),
    departDays: diffDate(start, leg.DepartTime),
    DepartDateStr: formatDateTime(leg.DepartTime, 'MM-DD'),
    DepartWeekStr: getWeek(leg.DepartTime, today),
  }))
  return { ...transfer, formatSegments }
}
export type ShownTransfer = ReturnType<typeof formatTransfer>

/** Writes into the trip what its card reads. Without a flight there is no card, and nothing is returned. */
function formatDirect(trip: TripInfo, today: DateValue) {
  const { FlightList: [first, ...others] = [], DepartCityName, ArriveCityName } = trip
  const dated = Object.assign(trip, { DepartDate: first?.DepartTime ?? '' })
  if (!first?.DepartTime) return undefined
  const FlightList: [TripFlight, ...TripFlight[]] = [first, ...others]
  return Object.assign(dated as Omit<typeof dated, 'FlightList'>, {
    ...timesOf(first.DepartTime, trip.ArriveDate, today),
    departDays: 0,
    LastTime: trip.LastTime || trip.TotalLastTime,
    FlightNo: first.FlightNo,
    FlightList,
    DepartCityName,
    ArriveCityName,
  })
}

function formatConnecting({ FlightInfoForTransfer: transfer, DepartCityName, ArriveCityName }: TripInfo, today: DateValue) {
  const legs = transfer?.FlightInfoForTransferList ?? []
  const DepartDate = legs[0]?.DepartTime
  if (!transfer || !DepartDate) return undefined
  const formatSegments = formatTransfer(transfer, today).formatSegments
    .map((leg, index) => Object.assign(legs[index]!, leg, { DepartDate, ArriveDate: leg.ArriveTime }))
  return Object.assign(transfer, { formatSegments, DepartDate, DepartCity: DepartCityName, ArriveCity: ArriveCityName })
}

export type ShownDirect = NonNullable<ReturnType<typeof formatDirect>>
export type ShownConnecting = NonNullable<ReturnType<typeof formatConnecting>>

/** Changes the record and returns it; of a connecting flight, its `FlightInfoForTransfer`. Today is the record's `SysTime`. */
export function formatFlightSegments(trip: TripInfo, isTransfer?: false | 0): ShownDirect | undefined
export function formatFlightSegments(trip: TripInfo, isTransfer: true | 1): ShownConnecting | undefined
export function formatFlightSegments(trip: TripInfo, isTransfer: boolean | number): ShownDirect | ShownConnecting | undefined
export function formatFlightSegments(trip: TripInfo, isTransfer?: boolean | number) {
  return (isTransfer ? formatConnecting : formatDirect)(trip, trip.SysTime || dateHelper.initCurrentTime())
}

/** Nothing for a way that isn't flown, of which the record may come empty. */
export function formatInternationalTrip(told?: InternationalTrip) {
  const trip = filled(told)
  return trip && {
    ...trip,
    DepartTimeMD: formatDateTime(trip.DepartDate || trip.DepartTime, 'MM-DD') || (trip.DepartTimeMD ?? ''),
    week: trip.DepartWeek || trip.week,
    LastTime: trip.LastTime || trip.TotalLastTime,
  }
}
export type ShownTrip = NonNullable<ReturnType<typeof formatInternationalTrip>>

/** By `lineType`. */
export const lineNames = ['单程', '去程', '返程']

export function cabinText({ SeatName, SeatMsg, SeatDiscount = 0 }: Flight) {
  const discount = SeatDiscount > 0 && SeatDiscount < 10 ? `${SeatDiscount}折` : SeatDiscount === 10 && '全价'
  return [SeatName || SeatMsg, discount].filter(Boolean).join(' ')
}
