import { type Envelope, query, type Reply, type Untold, type UntoldReply } from '../../endpoint'

/** All texts are shown as they come. */
export interface ProductStandard {
  PermittedBook?: boolean
  PermittedBookDesc?: string
  /** What happens to a booking, or a change, over or within the standard. */
  BookOverHandling?: string
  BookNotOverHandling?: string
  ChangeOverHandling?: string
  ChangeNotOverHandling?: string
  /** The special authorisations that the member holds: 1 urgent bookings, 2 bookings for others. */
  PermissionTypes?: (number | string)[] | null
  /** Those that exist. */
  PermissionTypeConfigInfos?: { PermissionType: number, PermissionTypeDesc?: string }[] | null
}

interface CityGroup {
  GroupName: string
  CityList?: { Id: number | string, Name: string }[] | null
}

export interface HotelStandard extends ProductStandard {
  HotelPeakTimeList?: { Desc: string }[]
  /** Of a room and a night. */
  HotelCostNorm?: number
  HotelStarRateNorm?: string
  HotelCityInfos?: (CityGroup & { HotelCityPeakTimeList?: { Desc: string }[], Desc?: string })[]
}

export interface FlightStandard extends ProductStandard {
  PlaneBerthNormDesc?: string
  PlaneCostNormDesc?: string
  LimitDiscountDesc?: string
}

export interface TrainStandard extends ProductStandard {
  GTrainBerthNorm?: string
  DTrainBerthNorm?: string
  CTrainBerthNorm?: string
  /** Better seats are allowed when the usual ones are sold out around the departure. */
  AdvancedIsEnable?: boolean
  BeforeDepartureMin?: number
  AfterDepartureMin?: number
  AdvancedGTrainBerthNorm?: string
  AdvancedDTrainBerthNorm?: string
  AdvancedCTrainBerthNorm?: string
}

/** Rides and meals have one rule for each kind of occasion. */
export interface SceneRule extends Pick<ProductStandard, 'PermittedBook' | 'PermittedBookDesc'> {
  UseType: number
  UseTypeDesc?: string
  SingleExpendLimitDesc?: string
  DailyExpendLimitDesc?: string
  MonthlyExpendLimitDesc?: string
}

export interface CarCityRole extends CityGroup {
  /** 1: the amount beside it applies. */
  DailyExpendLimit?: number | string
  DailyExpend?: number
  MonthlyExpendLimit?: number | string
  MonthlyExpend?: number
  SingleExpendLimitDesc?: string
}

export interface CarRule extends SceneRule {
  CarTypeLimitDesc?: string
  IntraCityLimitDesc?: string
  DistanceLimitDesc?: string
  CarTimePeriodList?: { Desc: string }[]
  CarFixedPositionList?: { Desc: string }[]
  CarCityRoleList?: CarCityRole[]
}

export interface WaimaiRule extends SceneRule {
  WaimaiTimePeriodList?: { Desc: string }[]
  WaimaiFixedPositionList?: { Desc: string }[]
}

export interface MyTravelStandard {
  MyHotelConfig?: HotelStandard
  MyInternationalHotelConfig?: HotelStandard
  MyFlightConfig?: FlightStandard
  MyInternationalFlightConfig?: FlightStandard
  MyTrainConfig?: TrainStandard
  MyCarConfig?: ProductStandard & { LimitExpendDesc?: string, MyCarRuleConfigs?: CarRule[] }
  MyWaimaiConfig?: ProductStandard & { MyWaimaiRuleConfigs?: WaimaiRule[] }
}

export const GetMyTravelStandard = query<
  { SearchType: number, ProductType: number, IsInternational?: boolean },
  Reply<{ MyTravelStandardInfo?: MyTravelStandard } | null>
>('common', 'api/TravelStandardManager/GetMyTravelStandard')
export const GetOverStandardReson = query<
  { ProductType: number | string, ExternalId: string },
  Envelope & { Resons?: { ResonId: number, Reson: string }[] }
>('b2b', 'Order/GetOverStandardReson')

export const QueryMyTravelStandard = query<Untold, UntoldReply>('b2b', 'Customer/QueryMyTravelStandard')
