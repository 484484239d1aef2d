import { type Envelope, query, type Reply } from '../../endpoint'
import type { ProductCity } from '../cities/location'

/** Where and when a travel application leads; the application may leave each of these open. */
export interface TravelArea {
  departResponse?: TravelPlace
  arriveResponse?: TravelPlace
  /** "YYYY-MM-DD" */
  departTime?: string
  arriveTime?: string
}

export interface TravelPlace extends ProductCity {
  MatchCityId: number
  IsInternational: boolean
}

/** A travel application; product type 0 covers every product. */
export interface TravelApplication {
  ProcessInstanceId: string
  ProductType: number
  BusinessTripReason: string
  BusinessNo?: string
  /** The traveller for whom it was raised; the hotel form reads the second. */
  CustomerId?: string
  TravelCustomerId?: string
  DepartmentName?: string
  /** It fits the trip that was asked about. */
  IsMatchTravel?: boolean
  /** Whom it covers. */
  TravelPassengers?: CoveredPerson[]
  /** Their names in one text. */
  TravelPassenger?: string
  TogetherPassengers?: string
  CostCenter?: string
  TravelList?: AppliedTrip[]
}

export interface CoveredPerson {
  CustomerId?: string
  Name?: string
}

export interface AppliedTrip {
  Name?: string
  /** Why it does not fit the trip that was asked about. */
  MatchErrorTips?: string
  ProductType: number
  ProcessInstanceId?: string
  IsExpired: boolean
  /** What the member has filled in, under its labels. */
  Values?: { Name: string, Value: string }[]
}

export interface ApplicationsParams {
  ExternalIdList?: string[]
  TravelPassengerList?: string[]
  PassengerMemberIdList?: string[]
  ProductType?: number
  IsAll?: boolean
  TravelDate?: string
  BackDate?: string
  OrgCity?: string
  DstCity?: string
  IsInternational?: boolean
  /** Trains: 1 with the member's own rail account. Cars: 71 on a temporary trip. */
  TicketModel?: number
  /** Further days on which a ticket is tried for. */
  AddedTravelDateList?: string[]
}

/** A search that a travel application has to cover. */
export interface TripCheckParams {
  ExternalIdList: string[]
  ProductType: number
  IsInternational: boolean
  /** First and last day, "YYYY-MM-DD" */
  TravelDate?: string
  BackDate?: string
  /** Names of cities; for a hotel both are its own. */
  OrgCity: string
  DstCity: string
  IsAll: boolean
}

export const GetExternalOrderInfos = query<
  ApplicationsParams,
  Reply<{ ProcessInstanceList?: TravelApplication[] }>
>('common', 'api/travelBusinessOrder/GetExternalOrderInfos')
export const GetExternalOrderInfosForIndex = query<
  ApplicationsParams,
  Reply<{ ProcessInstanceList?: TravelApplication[] }>
>('common', 'api/travelBusinessOrder/GetExternalOrderInfosForIndex')
/** The same call as `GetExternalOrderInfos`. */
export const externalOrderInfosApi = query<
  ApplicationsParams,
  Reply<{ ProcessInstanceList?: TravelApplication[] }>
>('common', 'api/travelBusinessOrder/GetExternalOrderInfos', 'POST')
export const validateTripFormIsEqualDateAndStart = query<
  TripCheckParams,
  Reply<{ IsCanBooking: boolean, MatchErrorTips?: string }>
>('common', 'api/travelBusinessOrder/VerifyHomeIntervalExternalOrder')
/** Those under which an order was booked. */
export const GetBusinessOrders = query<
  { OrderSerialNo: string },
  Envelope & { ProcessInstanceList?: TravelApplication[] }
>('b2b', 'Order/GetBusinessOrders')
export const GetTravelArea = query<
  { ProductType: number, OrderNo: string, RowNumber: string },
  Envelope & { Result: TravelArea }
>('b2b', 'Common/GetTravelArea')
