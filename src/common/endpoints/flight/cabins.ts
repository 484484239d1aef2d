import { type Envelope, query } from '../../endpoint'
import type { BrokenRule, CheckedTraveller, FlightGift, NamedTraveller, Reason, UsedCoupon } from '../orderForm/types'
import type { DirectTrip, TransferInfo } from './segments'

/** Names a flight of a search result; the last two name a connecting one. */
export interface FlightSeatListParams {
  FlightNo?: string
  DepartAirportCode?: string
  ArriveAirportCode?: string
  DepartDate?: string
  RedisKey?: string
  IsInternational?: boolean
  FlightCode?: string
  ReturnDate?: string
  ShareFlightNo?: string
  PlaneTypeCode?: string[]
  /** Prices abroad are shown without their tax. */
  showInternationalPlaneTax?: boolean
  FlightTransferRedisKey?: string
  FlightPolicyIdForTransfer?: string
}

export interface TripInfo extends DirectTrip {
  FlightInfoForTransfer?: TransferInfo
}

interface Tag {
  TagName: string
  IconIndex?: number
}

/** What a cabin brings along. `PayType`: 0 free, 2 the traveller pays it himself. */
export interface CabinServices {
  /** The gift pack. */
  YouXiangServiceInfo?: {
    ProductId: number
    Title: string
    Name?: string
    Description?: string
    RuleInfos?: string
    SalePrice: number
    PayType?: number
  }
  /** Free refund and the like; `FlightProductType` 90 is the travel guarantee. */
  OtherServiceInfo?: {
    Title: string
    TitleName?: string
    Name?: string
    Description?: string
    SalePrice: number
    PayType?: number
    FlightProductType?: number
  }
  SpecialTags?: Tag[]
  Gifts?: FlightGift[]
}

export interface AddOn {
  ProductType: number
  ProductName: string
  /** Markup, as the next. */
  SelectTxt?: string
  UnSelectTxt?: string
  SpecialTags?: Tag[]
  SalePrice: number
  SaleUnit?: string
  SelectRelations?: { MutualExclusion?: number[] }
  /** 1: explained by `Gifts`, else by the markup `TxtDescription`. */
  TipShowType?: number
  Gifts?: FlightGift[]
  TxtDescription?: string
}

export interface SpecialTip {
  Title?: string
  Note?: string
  Contents?: string[]
  /** In `temp`, "${name}" stands for the field of that name. */
  Content?: { title: string, content?: Record<string, string | number | undefined> & { temp?: string } }[]
}

export interface Cabin {
  FlightNo: string
  PolicyId: string | number
  MRQueryKey?: string
  SeatCode?: string
  SeatName?: string
  SeatNameNew?: string
  /** 1 economy, 2 business, 3 first */
  CabinLevelEnum: number
  IsSuperCabin?: boolean
  SalePrice: number
  SeatPrice?: number
  /** Already taken off. */
  CouponAmount?: number
  /** The price in points, and the points that a booking earns. */
  BonusPointsUseAmount?: number
  BonusPointsAmount?: number
  ShowPrice?: number
  /** 2: `ShowPrice` comes on top of the price of its group's head. */
  PriceType?: number
  SeatNum?: number
  IsShowSeatsNum?: boolean
  /** Sold with it; `ProductType` 400 is the right to refund and change. */
  BindSaleProductList?: { ProductType: number, SalePrice: number }[]
  /** May be chosen with it. */
  BundledSaleProductList?: AddOn[]
  YouXiangServiceEntity?: CabinServices

  /** 2 a fold, 4 tabs, 5 other prices, 6 add-ons, 7 a recommendation with a text */
  ShowFormOfDisplay?: number
  /** Shown inside the row of its group's head. */
  IsFold?: boolean
  SeatGroupId?: string
  SeatTabName?: string
  ProductTitle?: string
  IsRecommend?: boolean
  RecommendTitle?: string
  /** 1 free refund and change, 2 a gift pack, 90 a special product, else miles */
  FlightProductTag?: number
  RecommendSpecialTags?: Tag[]
  ProductIntroduce?: string
  FlightSpecialTip?: SpecialTip
  /** In a fold: 0 the plain booking, named by `OrdinaryBook`; 1 with a gift pack. */
  IsOrdinaryBook?: number
  OrdinaryBook?: string

  AirlineShopLogo?: string
  NewSeatTagList?: string[]
  NewLeftSeatTagList?: { Text: string }[]
  /** `Type` 1 stands out. */
  NewMiddleSeatTagList?: { Text: string, Type: number }[]
  BaggageRuleDes?: string
  SubSeatInfos?: { BaggageRuleDes?: string }[]
  MinTGRuleDes?: string
  IsIdentityCardLimit?: boolean
  ProductFeature?: string
  ProductTip?: string
  IssueAirlineDesc?: string

  /** The rest is read by the oldest list, and of the tags only the first. */
  SeatTagList?: { Name: string, ServiceItemList?: { Message: string }[], ServiceDescriptonList?: { Message: string }[] }[]
  HasInsurance?: boolean
  BaggageDes?: string
  TaxPrice?: number
  /** What it saves against other channels. */
  CashBackPrice?: number
}

/** A cabin, as the check and the order name it. */
export interface LegParams {
  FlightInfoKey?: string
  FlightNo?: string
  FlightCode?: string
  PolicyId?: string | number
  SeatCode?: string
  SeatPrice?: number
  SeatName?: string
  SelectBundledSaleProductTypeList?: number[]
  InsuranceIds?: number[]
}

export interface FlightCheckParams {
  DepartParams?: LegParams
  BackParams?: LegParams
  /** False leaves the travel standard out. */
  IsValidateTravelStandard?: boolean
  IsInternational?: boolean
  IsTravelBussiness?: number
  ExternalId?: string
  /** The rest is the order form's, which asks for its travellers. */
  IsValidateFlight?: boolean
  CustomerIds?: (string | undefined)[]
  BookPassengerList?: NamedTraveller[]
  CouponIds?: number[]
  UsedCoupons?: UsedCoupon[]
  DepartDate?: string
  ExternalIdList?: string[]
}

export interface CheapestFlight extends TripInfo {
  /** 4 for a connecting flight. */
  TravelType?: number
  FlightCode?: string
  Meal?: number
  SeatItem?: Cabin
}

export interface FlightCheck {
  /** Only 0 is within the travel standard. */
  IsOver?: number
  /** 1 passed, 0 failed. A failure's code: 1 the flight is gone, 2 the cabins have changed, else this cabin is gone. */
  DepartValidate?: number
  DepartValidateCode?: number
  DepartValidateMsg?: string
  BackValidate?: number
  BackValidateCode?: number
  BackValidateMsg?: string
  MinAllFlightAndSeat?: CheapestFlight
  /** 1: what is over the standard may not be booked. */
  FlightOrderUnBooking?: number
  FlightOrderUnBookingMsg?: string

  ExceedPrice?: number
  BreakRuleList?: BrokenRule[]
  BreakRuleReasonInfos?: Reason[]
  PassengerList?: CheckedTraveller[]
  IsUseZorvelApproval?: boolean
}

export const GetSegmentsInfos = query<
  FlightSeatListParams,
  Envelope & { Result: TripInfo, BackTripSegmentInfo?: TripInfo }
>('b2b', 'Flight/GetSegmentsInfos')
export const GetCheckFlightStandard = query<FlightSeatListParams, Envelope>('b2b', 'Flight/GetCheckFlightStandard')
export const GetFlightSeatList = query<
  FlightSeatListParams & { QueryType?: number, TripType?: number },
  Envelope & { IsShowFirstBusiness?: boolean, SeatItems?: Cabin[] }
>('b2b', 'Flight/GetFlightSeatList')
export const ValidateFlightOrder = query<FlightCheckParams, Envelope & FlightCheck>('b2b', 'Flight/ValidateFlightOrder')
