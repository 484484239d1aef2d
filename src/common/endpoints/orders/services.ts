import { query, type Reply } from '../../endpoint'
import type { FlightGift } from '../orderForm/types'
import type { EarnedPoints } from './detail'

export interface ValueService {
  YouxiangProduct?: {
    /** `FlightProductType` 2 is a gift pack; the description is markup. */
    YouXiangServiceInfo?: { Title?: string, TitleName?: string, FlightProductType?: number, Description?: string }
    Gifts?: FlightGift[]
  }
  /** 1 the way there, 2 the way back, 12 both */
  TripType?: number
  UnitPrice: number
  ProductNumber: number
}

export interface OrderInsurance {
  // Of a hotel order:
  Premium?: number
  Status?: number
  StatusFormat?: string
  ButtomName?: string
  IsCanClick?: boolean
  PolicyNo?: string
  // Of a flight or train order:
  InsuranceTypeName?: string
  /** 6 is claimed on the insurer's own page. */
  InsuranceType?: number
  Price?: number
  RecognizeeInfoList?: { Name: string, OrderStatusDesc?: string, ClaimUrl?: string, InsuranceNo?: string }[]
}

/** What an order carries beside the booking itself. */
export interface ValueAddServices {
  IsHasValueAddService?: boolean
  UsedCouponList?: { ProductName: string }[]
  OrderReturnCashInfo?: { PassengerReturnCashDetailList?: { CustomerName: string, ReturnCashAmt: number }[] }
  OrderBonusPointsInfo?: { PassengerBonusPointsDetailList?: EarnedPoints[], TotalBonusPointsAmount?: number }
  ValueServiceList?: ValueService[]
  InsuranceList?: OrderInsurance[]
  FailReason?: string
  /** The insurer's word on a claim. */
  Reply?: string
}

type Params = Record<'OrderSerialNo', string>

export const hotelValueAddService = query<Params, Reply<ValueAddServices>>('hotel', 'api/hotel/order/GetValueAddService', 'POST')
export const flightValueAddService = query<Params, Reply<ValueAddServices>>('b2b', 'Flight/GetValueAddService', 'POST')
export const trainValueAddServiceInfo = query<Params, Reply<ValueAddServices>>('b2b', 'TrainTicket/GetValueAddServiceInfo', 'POST')
