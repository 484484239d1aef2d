import { dateHelper } from '@/common/calendar/date'
import type { ListedFlight, ListedTransfer } from '@/common/endpoints/flight/list'

const { formatDateTime, diffDate, getWeek } = dateHelper

export const shortName = (airport = '') => airport.replace('国际机场', '').replace('机场', '')

/** A flight with what its row shows. */
export const setFlightItemData = (flight: ListedFlight, today: string) => ({
  ...flight,
  days: diffDate(flight.DepartTime, flight.ArriveTime),
  DepartTimeStr: formatDateTime(flight.DepartTime, 'HH:mm'),
  ArriveTimeStr: formatDateTime(flight.ArriveTime, 'HH:mm'),
  ArriveDateStr: formatDateTime(flight.ArriveTime, 'MM-DD'),
  ArriveWeekStr: getWeek(flight.ArriveTime, today),
  DepartAirport: shortName(flight.DepartAirport),
  ArriveAirport: shortName(flight.ArriveAirport),
  LastTime: (flight.LastTime ?? '').replace('时', 'h').replace('分', 'm'),
  isBigModel: flight.PlaneSize === '大机型',
})
type ShapedFlight = ReturnType<typeof setFlightItemData>
export type FlightRow = ShapedFlight & { shareFlights?: ShapedFlight[] }

/** Shared flights go under the one that operates them. Without it, as when the list is filtered by airline, they stand for themselves. */
export function foldShareFlightList(rows: FlightRow[]): FlightRow[] {
  const operating = new Set(rows.filter(row => !row.IsShare).map(({ FlightNo }) => FlightNo))
  const isFolded = ({ IsShare, ShareFlightNo = '' }: FlightRow) => IsShare && operating.has(ShareFlightNo)
  const shown = new Map(rows.filter(row => !isFolded(row)).map(row => [keyOf(row), { ...row, shareFlights: [] as FlightRow[] }]))
  for (const row of rows) if (isFolded(row)) shown.get(`${row.ShareFlightNo}-${row.DepartTime}`)?.shareFlights.push(row)
  return [...shown.values()]
}

export const keyOf = ({ FlightNo, DepartTime }: ListedFlight) => `${FlightNo}-${DepartTime}`

/** Every leg takes the first departure, so that the last one's `days` count from the start of the trip. */
export function setTransferData(transfer: ListedTransfer, today: string) {
  const legs = transfer.FlightInfoForTransferList
    .map((leg, _, [first]) => setFlightItemData({ ...leg, DepartTime: first!.DepartTime }, today))
  return { ...transfer, FlightInfoForTransferList: legs, isBigModel: legs.every(({ isBigModel }) => isBigModel) }
}
export type TransferRow = ReturnType<typeof setTransferData>
