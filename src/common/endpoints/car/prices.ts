import { type NoParams, query, type Reply } from '../../endpoint'
import type { FinanceCheckInfo } from '../orderForm/types'

/** A rule of DiDi's under which the member may ride. */
export interface DidiRegulation {
  RegulationId: string
  RegulationName: string
  SceneType?: number
  IsUsable?: boolean
  IsReasonRequired?: boolean
  IsTemporaryForBusinessTrip?: boolean
  NeedTravelForm?: number
}

export interface CarUseType {
  /** 1 business trip, 2 work, 3 temporary business trip; the app adds 100, private */
  UseType: number
  UseTypeName: string
  IsUsable: boolean
  /** The travel application: 0 none, 1 optional, 2 required */
  NeedTravelForm: number
  /** 1 on a business trip, 2 at the place of work */
  CarSceneList?: { SceneName: string, SceneType: number }[]
  ExternalRegulationList?: { IsFetchSuccess: boolean, RegulationList?: DidiRegulation[] }
}

export interface ProcessOrder {
  OrderSerialNo: string
  StartName: string
  EndName: string
  /** 1 booked, 2 started, 3 to be paid */
  ProcessType: number
  /** 2 our own booking, 3 DiDi */
  SupplyType?: number
  /** 0 stands in the way of a new ride, 1 is under way */
  Type?: number
  ProcessCodeAndDesc?: { Code: string, Description: string }
}

export interface CarBookingInfo {
  IsUsable: boolean
  UnusableCarReasonType?: number
  WarningMsg?: string
  /** A ride may differ from its travel application, if a reason is given. */
  IsCanChangeTravel?: boolean
  CustomerInfo?: { Name: string }
  LastContacterPhone?: string
  UseTypeList?: CarUseType[]
  LastStartAddress?: { AddressName?: string, AddressDetail?: string, CityName: string, CityId: string, Lon: number, Lat: number }
  ProcessOrderList?: ProcessOrder[]
  /** 2 our own booking, 3 DiDi */
  SupplierTypeInfos?: { SupplierType: number, SupplierName?: string }[]
  FinanceCheckInfo?: FinanceCheckInfo | null
}

export interface RideParams {
  /** The use type. */
  TravelStandardType?: number
  /** 1 reserved, 0 now */
  UseType?: number
  /** The same, as the web page names it. */
  UserType?: number
  UseTime: string
  PayerType: number
  StartCityCode?: string | 0
  EndCityCode?: string | 0
  StartLongitude?: number
  StartLatitude?: number
  EndLongitude?: number
  EndLatitude?: number
  IsTravelBussiness?: number
}

export interface CarStandardParams extends RideParams {
  StartCityId: string | 0
  EndCityId: string | 0
  SceneType: number
  /** 1 while choosing, 2 on submitting */
  ValidType?: number
  DepartmentId: number | string
  TravelChangeMsg?: string
  ExternalBusinessOrderId?: string[]
}

export interface ChangeReason {
  ReasonId: number
  Reason: string
  /** "OtherReason" asks for a text. */
  ReasonKey?: string
}

export interface CarStandard {
  IsBookable?: boolean
  BookMsg?: string
  /** Only a travel application would allow the ride. */
  needBussinessOrder?: boolean
  BookOverMsg?: string
  /** The ride differs from its travel application. */
  IsChangeTravel?: boolean
  ChangeReasonList?: ChangeReason[]
  UseTypeInfo?: CarUseType
}

export interface CarPriceParams extends RideParams {
  RegulationList?: DidiRegulation[]
  StartAddress: string
  EndAddress: string
  ExternalBusinessOrderId?: string
  IsUsePoint?: number
}

/** One car service's quote for one car type. */
export interface CarOffer {
  /** 3 is DiDi */
  CarSupplier: number
  Code: string
  PriceMark: string
  ShortName?: string
  /** In its place, for the car-hailing page. */
  Name?: string
  Icon: string
  /** Yuan; 0 when DiDi gives no quote. */
  CarPrice: number
  /** The upper end of an estimate. */
  CarMaxPrice?: number
  BonusPointsUseAmount?: number
  MaxBonusPointsUseAmount?: number
  CarCrossedPrice?: number
  /** 0 a fixed price, else an estimate */
  ChargeType: number
  CarPriceTips?: string
  CarSupplierCouponAmount?: number
  CouponTips?: string
  IsCanSelected: boolean
  IsSelected: boolean
  PriceUnableChoiceMsg?: string
  /** "3001": the member has not joined DiDi's enterprise service */
  PriceUnableChoiceErrorCode?: string
}

export interface CarTypeGroup {
  CarType: string
  CarTypeId: number
  IsCanSelected: boolean
  CarTypeUnableChoiceMsg?: string
  PriceIntervalDesc?: string
  /** Offers that the insurance has barred come back without it. */
  IsLimit?: boolean
  CarPriceList?: CarOffer[]
}

export interface CarInsurance {
  /** 1 none, 2 offered, 3 chosen at first, 4 required, 5 a gift */
  InsuranceShowType?: number
  ProductName?: string
  Price?: number
  BonusPointsUseAmount?: number
  /** Markup. */
  Description?: string
}

export interface CarPrices {
  PriceList?: CarTypeGroup[]
  /** Yuan that the enterprise pays at most. */
  ExpendPrice?: number
  IsCanSelfPay?: boolean
  UnitedPricekey?: string
  /** Car types that may be chosen whatever their own mark says. */
  CarTypeLimit?: number[]
  PriceUnenoughTips?: string
  CouponTips?: string
  CarInsurance?: CarInsurance
}

export interface NearbyCar {
  CarLng: number
  CarLat: number
}

export const GetBookingInfosFast = query<{ PayerType: number }, Reply<CarBookingInfo | null>>('car', 'api/order/GetBookingInfosFast')
export const ValidTravelStandard = query<CarStandardParams, Reply<CarStandard | null>>('car', 'api/order/ValidTravelStandard', 'POST')
export const QueryPrice = query<CarPriceParams, Reply<CarPrices | null>>('car', 'api/order/QueryPrice', 'POST')
export const QueryTripChangeReason = query<
  NoParams,
  Reply<{ ChangeReasonList?: ChangeReason[] } | null>
>('car', 'api/order/QueryTripChangeReason', 'POST')
export const DriverNearByCar = query<
  { StartCityCode?: string, StartAddress: string, StartLongitude: number, StartLatitude: number },
  Reply<{ CarList?: Partial<NearbyCar>[] } | null>
>('car', 'api/driver/DriverNearByCar', 'POST')
