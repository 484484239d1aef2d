import { errand, type NoParams, query, type Reply } from '../../endpoint'
import type { OrderButton } from './detail'
import type { OrderedProduct, OrderEntry, PageGiven, PageWanted } from './list'

interface StayFields {
  RoomNum: number
  NightNum: number | string
  EnHotelName: string
  PicUrl: string
  ArrivalCity: string
  /** "longitude,latitude" */
  Location: string
}

/** Of a flight or a train. */
interface SegmentFields {
  DepStationOrAirPort: string
  ArrivalStationOrAirPort: string
  DepCode: string
  ArrivalCode: string
  /** "2小时20分" */
  TotalTripTime: string
  IsChangeOrder: boolean
}

interface FlightFields {
  SubSupplyLogo: string
  SubSupplyNameSimple: string
  /** Another airline flies it: the next three. */
  IsShare: boolean
  ShareSupplyLogo: string
  ShareSupplyNameSimple: string
  ShareFlightNo: string
  DepartTerminal: string
  ArriveTerminal: string
  /** It is the city's main airport. */
  IsMainDepart: boolean
  IsMainArrive: boolean
  TransferNum: number
  StopNum: number
  TransferCitys?: string[]
  StopCitys?: string[]
}

interface TrainFields {
  TrainType: string
  /** 1 or 2 on a connecting journey. */
  TrainLink: number | string
  IsGrabOrder: boolean
}

interface RideFields {
  CarSupplierTypeTitleDesc: string
  /** 3 DiDi */
  CarSupplierType: number
  CarColor: string
  /** 1 booked in advance */
  ServiceType: number
  TotalPrice: number
}

/** A stay, a flight, a train, a ride or a meal; each has its own fields only. */
export interface TripProduct extends OrderedProduct, Partial<StayFields & SegmentFields & FlightFields & TrainFields & RideFields> {
  IsInternational?: boolean
  WaimaiContent?: string
}

export interface TripTip {
  Key?: string
  Title: string
  Value?: string
  StatusDesc?: string
}

export interface Trip extends OrderEntry {
  BookerMemberId?: string
  /** 1 waits for somebody, 2 is being seen to, 3 is booked, 4 is only listed; 1 when absent */
  TripDataType?: number
  ExpireTime?: string
  ArrivalCity?: string
  ProductInfos?: TripProduct[]
  /** `UIStyle`: 1 primary, 2 secondary, 0 inactive */
  TripBtns?: OrderButton[]
  TipsInfo?: {
    ExpireTimeDesc?: string
    IsShowExpire?: boolean
    CarPayDesc?: string
    ExcutingStatusDesc?: string
    FlightTips?: TripTip[]
    TrainTips?: TripTip[]
    CarTips?: TripTip[]
  }
}

export interface TripDay {
  DateTime: string
  Week: string
  SuccessTripList?: Trip[]
}

export const tripTypes = { toTravel: 1, failed: 2, underWay: 3, history: 4 }

interface TripListParams {
  SearchTripType: number
  /** These two count for the history only. */
  ProductType: number
  Page?: PageWanted | null
}

export interface TripPage {
  TripModelList?: Trip[]
  PageInfo?: PageGiven
}

interface TripList extends TripPage {
  ToTravelModel?: { WaitingList?: Trip[], ExcutingList?: Trip[], SuccessList?: TripDay[] }
}

interface TripSearch {
  SearchKeyWords: string
  /** Comes back with the reply. */
  RequestId: number
  Page: PageWanted
}

export const getTripListApi = query<TripListParams, Reply<TripList | null>>('common', 'api/order/GetTripList', 'POST')
export const getSearchTripListApi
  = query<TripSearch, Reply<TripPage & { RequestId: number }>>('common', 'api/order/GetSearchTripList', 'POST')

/** How many failed orders the member has not seen. */
export const getReadFlagApi = query<NoParams, Reply<number | null>>('common', 'api/order/GetReadFlag', 'POST')
export const updateReadFlagApi = errand<NoParams, Reply<boolean>>('common', 'api/order/UpdateReadFlag', 'POST')
