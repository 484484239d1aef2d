import { draft } from '@/kit/draft'
import { usePage } from '@/kit/page'
import type { FlightSeatListParams, LegParams } from '@/common/endpoints/flight/cabins'
import type { ListedFlight } from '@/common/endpoints/flight/list'
import type { Flight } from '@/common/endpoints/flight/segments'
import { globalData } from '@/common/globalData'
import { GetSettings } from '@/common/settings'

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

/** A cabin abroad, with the flight that it belongs to. */
interface InternationalPlaneData extends FlightSeatListParams, Pick<ChosenFlight, 'PolicyId' | 'lineType' | 'Reson' | 'Resonid'> {}

declare module '@/common/settings' {
  interface Settings {
    /** The flight whose cabins are listed. */
    flightSeatListParams?: FlightSeatListParams
    goflightInfo?: OutboundFlight
    /** The leg that the oldest list shows. */
    lineType?: number
    /** One way, or the way out. */
    dcFlightParams?: ChosenFlight
    /** The way back. */
    wfFlightParams?: ChosenFlight
    /** The cheaper flights that were taken in place of those two; without a `FlightNo`, none. */
    dcRecommendFlightInfo?: ChosenFlight
    backRecommendFlightInfo?: ChosenFlight
    internationalPlaneData?: InternationalPlaneData
    showInternationalPlaneTax?: boolean
    flightBookType?: object
    /** The department that books a ticket abroad. */
    bookDep?: { depName?: string, depId?: number }
  }
}
declare module '@/common/globalData' {
  interface GlobalData {
    /** The row that was tapped in the list. */
    flightItemDetail?: ListedFlight
    /** An order form has found its cabin gone. */
    reloadSeatList?: boolean
    /** The list of round trips abroad is to search again. */
    needReloadFilghtList?: boolean
  }
}

export const flightListPage = '/pages/product3.0/flight/list'
export const flightOrderForm = '/pages/product3.0/flight/writeOrder/writeOrder'

/**
 * Tells which flight's cabins a page lists. The way out of a round trip keeps its own, also over a reload: by the time the user
 * comes back to it, the record holds the way back.
 */
export function listedFlight(): () => FlightSeatListParams | undefined {
  const latest = () => GetSettings().flightSeatListParams
  if (Number(usePage().query.lineType) !== 1) return latest
  const own: FlightSeatListParams | undefined = draft('flight', () => own)() ?? latest()
  return () => own
}

/** A cabin page hears it once. */
export function takeReloadSeatList() {
  const { reloadSeatList = false } = globalData
  globalData.reloadSeatList = false
  return reloadSeatList
}

/** Where the cabin of a line type is kept. */
export const chosenFieldOf = (lineType: number) => lineType === 2 ? 'wfFlightParams' : 'dcFlightParams'
export const recommendedFieldOf = (lineType: number) => lineType === 2 ? 'backRecommendFlightInfo' : 'dcRecommendFlightInfo'

/** The cabin that is to be booked for a leg: the first choice, or the cheaper one that was taken in its place. */
export function takenFlight(lineType: number): ChosenFlight | undefined {
  const { [chosenFieldOf(lineType)]: chosen, [recommendedFieldOf(lineType)]: recommended } = GetSettings()
  return chosen && recommended?.FlightNo ? { ...chosen, ...recommended } : chosen
}
