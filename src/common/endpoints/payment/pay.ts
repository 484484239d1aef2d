import { type Envelope, orderCommand, query } from '../../endpoint'

export const payTypes = { alipay: 1, weChat: 2, lianLian: 7, company: 97, points: 100, otherAlipay: 110 }
/** Further accounts of the member or his enterprise, which the service names. */
export const otherAccounts = [98, 120, 204]

/** What is paid: an order, or something else that costs money. */
export interface PayableKey {
  SerialNo?: string
  ProductType: string | number
  /** It was created a moment ago. */
  CreateOrderPay?: boolean
  /** 1: a service bought for the order later. */
  AdditionalValueAddedProductType?: 1
  AgentPlatId?: string | number
  /** Yuan, for a recharge, which has no number. */
  RechargePrice?: string | number
}

export interface PayInfoRequest extends PayableKey {
  Handle: 0
  InvoiceId: 0
  ScanType: number
  WXCode?: string
  PlatId?: string
  RefId?: string
  RecommendRuleId?: string | number
  ScenarioValue?: string | number
}

export interface PayInfo {
  /** The word "Time" stands for the countdown. */
  Hits?: string
  /** The deadline. */
  Time?: string
  SystemTime?: string
  /** The second item is the amount due. */
  Price?: (string | number)[]
  TotalAmount?: number
  /** The member pays what is over the standard, the enterprise the rest. */
  IsSelfPaidForExcessAmount?: boolean
  IsChangeOrder?: boolean
  IsInternational?: boolean
  Title?: string
  ReturnTitle?: string
}

export interface PayWay {
  Type: number
  Title: string
  Body?: string
  Logo?: string
  IsSelect: number
  IsCanSelect: number | boolean
  /** Yuan that come off when paying this way. */
  CouponsAmount?: number
}

export interface PayInfoReply extends Envelope {
  PayInfo: PayInfo
  PayTypeList?: PayWay[]
  TotalBonusPointsAmount?: number
}

export interface PayRequest extends PayableKey {
  Type: number
  /** Where a web pay page sends the member afterwards. */
  ReturnUrl?: string
  PlatId?: string
}

export interface PayReply extends Envelope {
  /** What the payment app is handed, or the address of the web pay page. */
  PayPram?: string
  /** What the service has settled itself. */
  SerialNo?: string
}

export interface PaidFlight {
  /** 0 or 1 the way there, 2 the way back, 4 a leg of a connection */
  FlightTravelType: number
  DepartCityName: string
  ArriveCityName: string
  DepartureCityName?: string
  DepartDate: string
  ArriveDate: string
  SeatName: string
  FlightList?: {
    FlightNo: string
    DepartAirport: string
    DepartTerminal?: string
    ArriveAirport: string
    ArriveTerminal?: string
    DepartTime: string
    ArriveTime: string
  }[]
}

export interface PaidTrain {
  DepStation: string
  ArrStation: string
  DepDate: string
  ArrDate: string
  TrainNo?: string
  SeatMsg?: string
}

export interface PaidProduct {
  /** Here `DepartureDate` is the first day of the stay. */
  HotelOrderInfo?: { HotelName: string, RoomName: string, DepartureDate: string, ArrivalDate: string }
  FlightInfoList?: PaidFlight[]
  TrainInfo?: PaidTrain
  TrainTransferList?: PaidTrain[]
  CarOrderInfo?: { StartName: string, EndName: string, CarCard?: string, CarType?: string, CreateTime: string }
  WaimaiInfo?: { Title: string, FoodName: string, Address: string }
}

export interface PaidOrder {
  Tips?: string
  TotalBonusPointsAmount?: number
  /** 1: business */
  IsTravelBusinessOrder?: number
  IsInternational?: boolean
  /** With a number, a change of a flight or train was paid. */
  OrderInfo?: { ChangeOrderNo?: string }
  ProductInfo?: PaidProduct
}

export const GetOrderPayInfo = query<PayInfoRequest, PayInfoReply>('b2b', 'Order/GetOrderPayInfo')
export const GetPayInfoByPayType = orderCommand<PayRequest, PayReply>('b2b', 'Common/GetPayInfoByPayType')
export const GetOrderInfoAfterPayment = query<
  { OrderSerialNo: string, ProductType: string, CreateOrderPay?: string },
  Envelope & PaidOrder
>('b2b', 'Common/GetOrderInfoAfterPayment')
