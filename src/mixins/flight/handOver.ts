import { choice, gift } from '@/kit/draft'
import type { FlightSeatListParams, LegParams } from '@/common/endpoints/flight/cabins'
import type { FlightListParams, ListedFlight } from '@/common/endpoints/flight/list'
import type { Flight } from '@/common/endpoints/flight/segments'
import type { OftenUsedFlight } from './order/oftenUsed'

/** A cabin that the order form books. */
export interface ChosenFlight extends LegParams {
  SeatNameNew?: string
  MinTGRuleDes?: string
  BaggageRuleDes?: string
  /** As searched: the same on the way back. */
  OrgCity?: string
  DstCity?: string
  DepartDate?: string
  ArriveDate?: string
  lineType?: number
  isInternational?: boolean
  /** Abroad, the record is the chosen price with the key of its search. */
  RedisKey?: string
  SalePrice?: number
  CabinClassList?: string[]
  /** Why it is booked over the standard, when that was asked before the form. */
  Reson?: string
  Resonid?: number
}

/** The flight out, as the list of flights back shows it. Its `LastTime` reads "2h15m". */
export interface OutboundFlight extends Flight, Pick<ListedFlight, 'HaveMeal' | 'StopNum' | 'StopCitys'> {
  DepartCity?: string
  ArriveCity?: string
  week?: string
  days?: number
  ArriveDateStr?: string
  ArriveWeekStr?: string
}

/** A flight whose cabins a page lists. */
export interface OpenedFlight {
  params: FlightSeatListParams
  /** As the list of flights has shown it. */
  row?: ListedFlight
  /** The search that has found it: an order form searches other days with it. */
  search?: Partial<FlightListParams>
  /** A flight out, as the list of flights back is to show it. */
  shown?: OutboundFlight
  /** With a flight back: the cabin of the way out. */
  out?: ChosenFlight
}
export const openedFlight = gift<OpenedFlight>('flight')

/** The cabins that have been chosen so far, for the list of flights back and for the order form. */
export interface ChosenFlights extends Partial<Pick<OpenedFlight, 'search' | 'shown'>> {
  /** One way, or the way out. */
  out?: ChosenFlight
  back?: ChosenFlight
  /** The flight as its cabins were listed. */
  listed?: FlightSeatListParams
  /** In place of a cabin: the flight of a quick booking. */
  often?: OftenUsedFlight
}
export const chosenFlights = gift<ChosenFlights>('flights')

/** A cabin abroad, with the flight that it belongs to. */
export interface CabinAbroad extends FlightSeatListParams, Pick<ChosenFlight, 'PolicyId' | 'lineType' | 'Reson' | 'Resonid'> {}
export const cabinAbroad = gift<CabinAbroad>('cabinAbroad')

/** For the flight's own page, from the order form that it has led to: there the flight was booked for this day. */
export const rebookedFlight = choice<FlightSeatListParams>('rebookedFlight')

declare module '@/kit/events' {
  interface PageEvents {
    /** An order form has found its cabin gone: what the pages below list is out of date. */
    cabinGone: void
  }
}

export const flightListPage = '/pages/product3.0/flight/list'
export const flightOrderForm = '/pages/product3.0/flight/writeOrder/writeOrder'
