import { type Envelope, orderCommand, query, type Reply } from '../../endpoint'
import type { OrderData, OrderDetailParams, OrderFields, OrderPassenger } from '../orders/detail'
import type { OrderInsurance } from '../orders/services'
import type { Flight, FlightSegments, InternationalTrip, TransferInfo } from './segments'

export interface BookedFlights {
  FlightSegments?: FlightSegments
  BackFlightSegments?: FlightSegments
  FlightInfoForTransfer?: TransferInfo
}

/** In `Desc`, "$$Tag1$$" stands for the field of that name. */
export interface BasisLine {
  Desc: string
  Tag1?: string
  Tag2?: string
  Tag3?: string
}

export interface RecommendedTrip {
  /** As an order's `FlightTravelType`. */
  TravelType: number
  DepartCityName?: string
  ArriveCityName?: string
  FlightList?: Flight[]
  FlightInfoForTransfer?: TransferInfo
}

/** The cheapest flights that the travel policy would have allowed, and how the booked ones compare. */
export interface ApprovalBasis {
  MinAllFlightAndSeats?: RecommendedTrip[]
  ApprovalBasieInfos?: BasisLine[]
  BackApprovalBasieInfos?: BasisLine[]
}

export interface FlightOrderInfo extends OrderFields, BookedFlights {
  /** 0 one way, 1 the way out of a round trip, 2 its way back. The reply may carry the flights of both. */
  FlightTravelType?: number
  IsInternational?: boolean
  FINationalSegmentsInfos?: { GoTripSegmentInfo?: InternationalTrip, BackTripSegmentInfo?: InternationalTrip }
  FlightList?: { PassengerList?: OrderPassenger[] }[]
  InsuranceNums?: { InsuranceTypeName: string, InsuranceNum: number }[]
  InsuranceList?: OrderInsurance[]
  ApprovalBasis?: ApprovalBasis
}

/** The airline has changed the flight. Without `Tips`, which sums it up, it has not. */
export interface ChangeNotice {
  Tips?: string
  Content?: string[]
  ChangeSmsContentQas?: { Question: string, Answer?: string[] }[]
  Remark?: string
}

export interface FlightOrderDetail extends FlightOrderInfo {
  /** Label, currency sign and total. */
  Price?: [string, string, number | string]
  FlightPassengerList?: OrderPassenger[]
  ChangeSmsContent?: ChangeNotice
  /** Of the approval: its number, where that is not the order's, and who has asked for it. */
  TravelBussinessSerialNo?: string
  CreateUser?: string
  ServiceNotices?: { ItemTitle?: string, Contents?: string }[]
}

export interface FlightOrderData extends OrderData {
  IsNeedCountDown?: boolean
  SystemTime?: string
  IsTravelBusinessOrder?: boolean
  FlightTravelType?: number
  /** Of the order from which a change has split this one off, or 0. */
  ParentOrderSerialNo?: number | string
  CreateDateTime?: string
  PassengerInfo?: { PassengerList?: OrderPassenger[] }
  IsCommonlyUsed?: boolean
  TravelInfo?: BookedFlights & { ChangeSmsContent?: ChangeNotice }
}

export const flightOrderDetailV3 = query<OrderDetailParams, Reply<FlightOrderData>>('b2b', 'Flight/GetFlightOrderDetailV3', 'POST')
export const GetFlightOrderDetailV2 = query<{ SerialNo: string }, FlightOrderDetail>('b2b', 'Flight/GetFlightOrderDetailV2')
export const CancelFlightOrder = orderCommand<{ OrderSerialNo: string }, Envelope>('b2b', 'Flight/CancelFlightOrder')
