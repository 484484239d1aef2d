import { type Envelope, query, untyped } from '../../endpoint'

export interface FlightListParams {
  DepartCityId?: number | string
  DepartAirportCode?: string
  DepartAirportName?: string
  ArriveCityId?: number | string
  ArriveAirportCode?: string
  ArriveAirportName?: string
  /** "YYYY-MM-DD" */
  DepartDate: string
  /** Also find connecting flights; only for a one-way trip. */
  IsNeedSearchTransfer?: boolean
}

/** The search store keeps the reply whole and reads only its code. */
export const GetFlightListV2 = query<FlightListParams, Envelope>('b2b', 'Flight/GetFlightListV2')

export const GetAirportCityList = untyped('b2b', 'Flight/GetAirportCityList')
export const FlightKeyWordSearch = untyped('b2b', 'Flight/FlightKeyWordSearch')
export const GetSegmentsInfos = untyped('b2b', 'Flight/GetSegmentsInfos')
export const GetFlightSeatList = untyped('b2b', 'Flight/GetFlightSeatList')
