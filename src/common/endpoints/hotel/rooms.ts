import { type Envelope, type NewReply, query, type Reply } from '../../endpoint'

/** Insures the loss when a stay is cancelled. */
export interface InsureInfo {
  InsureDesc?: string
  ProductDetails?: { ProductName: string, ProductDesc: string, PayFor: string }[]
  InsureNotes?: string[]
}

export interface RuleInfo {
  /** A right that the rate gives, and no mere condition. */
  IsSpecialRule?: boolean
  Head: string
  ruleInfoDetails?: RuleDetail[]
  /** The same, abroad. */
  RuleInfoDetails?: RuleDetail[]
  WarnInfo?: string
}

export interface RuleDetail {
  Title?: string
  Content?: string[]
}

/** What the price of a room and night abroad is made of, in yuan. */
export interface AveragePrice {
  roomExclusive: number
  taxAndFee?: number
  saleTax?: number
  hotelTax?: number
  serviceFee?: number
  inclusive: number
  /** Not in that price: the hotel collects these, and `propertyCollectFee` in all. */
  mandatoryFee?: number
  resortFee?: number
  mandatoryTax?: number
  propertyCollectFee?: number
}

/** What only the first and second generation show of a rate. */
export interface OlderRateFields {
  CheckInTag?: string
  FeelRefundTag?: string
  CouponServiceDesc?: string
  /** `SalesPrice` shows beside the discounted one. */
  IsShowSpecialPrice?: boolean
  RecommendTags?: string[]
  /** The price in points. */
  BonusPointsUseAmount?: number
  IsAsNewEnterprise?: boolean
  IsFilterRoom?: boolean
  // Abroad:
  avgPrice?: AveragePrice
  /** 1 a member's discount, 5 sold with a flight */
  priceType?: number
  promotions?: string[]
}

/** `Temp` is simple markup with places like "${amount}", whose values stand beside it. */
export type TextTemplate = { Temp?: string } & Record<string, string | number | undefined>

/** What is sold on top of a plain rate, such as a refund at any time. */
export interface PolicyProduct {
  ProductTag?: string
  ProductTagTips?: { Title?: string, MaxSaveMoney?: string, Content?: { Title: string, Content?: TextTemplate }[] }
}

/** One way to book a room. Prices are yuan for a room and night. */
export interface RateInfo extends OlderRateFields {
  PolicyId: string
  PolicyName?: string
  SalesPrice: number
  /** Comes off `SalesPrice`: the enterprise's reduction and the coupons. */
  DiscountsPrice?: number
  /** Has come off it already. */
  MakeDiscountsPrice?: number
  GroupCouponPrice?: number | string
  NormalCoupons?: { CouponDesc: string, CouponAmount: number, Remark: string }[]
  /** A text such as "省￥60". */
  SaveMoney?: string | number
  /** How far the price stays below the travel standard, and what is paid back for that after the stay. */
  SaveMoneyPrice?: number
  TravelStandardCashBackPrice?: number | string

  RemainingRoomCount?: number
  /** Fewest and most rooms of one order. */
  MinAmount?: number
  MaxAmount?: number
  /** Guests that a room holds. */
  Person?: number
  IsCanBookable?: boolean
  NoBookableText?: string

  /** A recommended rate. */
  IsSelect?: boolean
  RecommendRuleId?: string
  ScenarioValue?: string
  RecommendedReason?: string
  /** The rate of the same room on which this product is built. */
  OrginalPolicyId?: string
  PolicyProduct?: PolicyProduct

  CancelDesc?: string
  /** 1: `PolicyProduct` explains the terms, 2: `CancelRulePolicyDec` does. */
  CancelRule?: number
  CancelRulePolicyDec?: string
  IsHighlightCancelDescTag?: boolean
  CancelPolicyTags?: string
  BreakfastrDesc?: string
  BreakTypeDesc?: string
  InsureInfos?: InsureInfo[]
  /** The names of the rights that `RuleInfos` explain. */
  HotelSpecialTags?: string[]
  RuleInfos?: RuleInfo[]

  /** "协议价", "会员价" */
  PriceTag?: string
  InstantConfirmationDec?: string
  /** A text: "30分钟内确认". */
  IsInstantConfirmationDesc?: string
  TicketType?: string
  PolicyTags?: string[]
  AdvanceTag?: string
  GiveCoupons?: { CouponDesc: string, Count: number }[]
  BonusPointsAmount?: number
  ExtraBonusPointsAmount?: number
  RecommendExtraBonusPointsAmount?: number

  SupplierType?: number
  IsShowLogo?: boolean
  IsCanUseSupplierCoupon?: boolean
  /** The supplier's own; goes back to the service with the order. */
  ExtendInfo?: string
}

/** What all rates of a room have in common. */
export interface RoomFacts {
  Id: number
  Name: string
  BedType?: string
  ImageSrc?: string
  RoomImageUrls?: string[]
  BedAndAreaDesc?: string
  WindowAndFloorPeoplesDesc?: string
  /** Not for business trips of this enterprise. */
  IsFilterRoom?: boolean
}

export interface RoomInfo extends RoomFacts, Pick<OlderRateFields, 'IsShowSpecialPrice' | 'BonusPointsUseAmount' | 'avgPrice'> {
  /** Of the cheapest rate, which `PolicyId` names. */
  SalesPrice: number
  DiscountsPrice?: number
  PolicyId?: string
  /** So many rates show at first. */
  ShowPolicyCount?: number
  PolicyInfos?: RateInfo[]
}

export interface FastTag {
  /** Of type 2 only one can be chosen. */
  Type: number
  Code?: string
  Name: string
  IsSelect?: boolean
}

/** How the member has found the hotel. */
export interface SearchTrack {
  HotelPosition: number
  IsRecommend: boolean
  HotelDistance: number
  RankType: number | string
  MinPrice: number | string
  ConditionList: { UniqueKey: string, UniqueKeyType: string }[]
}

export interface RoomsParams {
  HotelId: number | string
  HotelProductType: 1
  ArrivalDate: string
  DepartureDate: string
  CheckInRoomList: { NumberOfAdults: number, RoomIndex: number }[]
  StandardAmount: number | string
  /** 1 business, 0 private; the request layer adds it. */
  IsTravelBussiness?: number
}

export interface RoomListParams extends RoomsParams {
  Lon?: number | null
  Lat?: number | null
  roomOccupancyList: { adultCount: number, childAges: number[], roomIndex: number }[]
  /** The codes of the chosen fast tags. */
  FilterList: string[]
  SearchTrack?: SearchTrack | null
  RecommendRuleId?: string
  ScenarioValue?: string
}

export interface RoomList {
  /** Not for business trips of this enterprise. */
  IsFilterHotel?: boolean
  IsInferiorHotel?: boolean
  Rooms?: RoomInfo[]
  FilterRoomPolicies?: FastTag[]
}

/** The older pages say less, and the first generation tells the guests of a room in its own way. */
export type RoomsAsked = Pick<RoomsParams, 'HotelId' | 'HotelProductType' | 'ArrivalDate' | 'DepartureDate'>
  & Partial<RoomListParams>
  & { NumberOfAdults?: number, ChildAges?: number[] }

/** Each service may write `Data` as the other does. */
export type RoomListReply = Envelope & { Data?: RoomList | null, data?: RoomList | null }

export const GetRoomList = query<RoomsAsked, Reply<RoomList | null>>('hotel', 'api/hotel/info/GetRoomList')
export const abroadHotelRoomPrice = query<RoomsAsked, NewReply<RoomList | null>>('hotel-abroad-front', 'room-price', 'POST')
/** A rate that earns more saving bonus than the chosen one, as the first of the first room. */
export const GetBetterRoomList = query<
  RoomsParams & { PolicyId: string, IsPrivilegeStaffs: boolean | null },
  Reply<{ Rooms?: RoomInfo[] } | null>
>('hotel', 'api/hotel/info/GetBetterRoomList', 'POST')
