import { orderCommand, query, type Reply } from '../../endpoint'
import type { OrderFields, OrderPassenger } from '../orders/detail'

export interface OrderRide {
  CarInfo?: { startName: string, endName: string, departureTime?: string, finishTime?: string }
  DriverDetail?: {
    driverName: string
    driverAvatar?: string
    driverLevel?: number
    driverCarPlateNumber: string
    driverCarColor?: string
    driverCarBrand: string
  }
  PassengerList?: OrderPassenger[]
}

export interface CarOrderInfo extends OrderFields {
  /** The amount is the third. */
  TotalPrice?: string[]
  CarList?: OrderRide[]
}

export const carOrderStatus = {
  approving: 0,
  calling: 1,
  accepted: 10,
  arrived: 11,
  driving: 12,
  toPay: 30,
  finished: 31,
  ended: 32,
  timedOut: 41,
  cancelled: 42,
  cancelledLate: 43,
  cancelledByDriver: 44,
  cancelledOnTheWay: 45,
  /** Asks for the whole order. */
  unknown: 1000,
}

export const carButtons = { again: 20, pay: 30, callDriver: 40, callService: 50, cancel: 60 }

/** Times are "YYYY-MM-DD HH:mm:ss" by the service's clock. */
export interface RideDetail {
  orderStatus: number
  /** Another driver has taken over. */
  IsReDispatch?: boolean
  /** 100 while he is still being sought */
  ReDispatchStatus?: number
  ReDispatchDesc?: string
  /** 1 for a later time */
  type?: number
  startName?: string
  endName?: string
  endAddress?: string
  startCityId?: string
  startCityName?: string
  endCityId?: string
  endCityName?: string
  fLon?: number
  fLat?: number
  tLon?: number
  tLat?: number
  useTime?: string
  createTime?: string
  currentTime?: string
  /** When a driver accepted. */
  striveTime?: string
  departureTime?: string
  finishTime?: string
  cancelTime?: string
  totalPrice?: number
  BonusPointsUseAmount?: number
  CompanyPaid?: number
  PersonalPaid?: number
  CompanyIsPayFinish?: boolean
  PersonalIsPayFinish?: boolean
  /** The destination is an often-used place already. */
  IsCommonlyUsed?: boolean
}

export interface RideInsurance {
  ProductName?: string
  MemberName?: string
  /** 21 in force */
  InsuranceOrderStatus?: number
  InsuranceOrderStatusStr?: string
  InsuranceNo?: string
}

export interface RideState {
  orderDetail: RideDetail
  orderDesc?: {
    orderStatusDesc?: string
    driverDesc?: string
    CarTypes?: string
    CarBrandList?: { BrandIconUrl: string }[]
    /** 0 a fixed price */
    ChargeType?: number
    IsUseBonusPointsPay?: boolean
    TotalBonusPointsAmountDesc?: string
    AuditDesc?: string
    cancelRuleDesc?: string
    warmHintDesc?: string
    NewPriceDesc?: string
    BonusPointsUseDesc?: string
  }
  driverDetail?: {
    dlng?: number
    dlat?: number
    driverPhone?: string
    driverCarPlateNumber?: string
    driverCarColor?: string
    driverCarBrand?: string
    driverName?: string
    driverLevel?: number
    supplierName?: string
    servicerLogo?: string
    driverAvatar?: string
  }
  /** The corners of the area in which drivers are called. */
  SouthWest?: { lng: number, lat: number }
  NorthEast?: { lng: number, lat: number }
  OrderInsurance?: RideInsurance
  carButtonControl?: number[]
  billDetails?: { description: string, amount: number }[]
}

export interface CancelCost {
  Title?: string
  SubTitle?: string
  LostAmount?: number
}

export interface CancelReasonGroup {
  TypeInfo: string
  CancelReasonDetails?: { CancelReasonId: number, CancelReasonDesc: string }[]
}

interface Serial {
  OrderSerialNo: string
}

/** While `OrderStatus` is still the order's, the answer may hold only what moves. */
export const QueryOrderExt = query<Serial & { OrderStatus?: number }, Reply<RideState>>('car', 'api/order/QueryOrderExt', 'POST')
export const GetCancelConsume = query<Serial, Reply<CancelCost>>('car', 'api/order/GetCancelConsume', 'POST')
export const CancelCarOrder = orderCommand<
  Serial & { CancelReasonId?: number },
  Reply<{ Status: boolean } | undefined>
>('car', 'api/order/CancelOrder', 'POST')
export const GetCancelReasonDesc = query<
  Serial,
  Reply<{ CancelReasonTypes?: CancelReasonGroup[] }>
>('car', 'api/order/GetCancelReasonDesc', 'POST')
