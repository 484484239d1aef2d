import { type Envelope, query, type Untold, type UntoldReply } from '../../endpoint'

/** Of an international flight only the key is named. */
export interface FlightRuleParams {
  MRQueryKey?: string
  IsInternational?: boolean
  DepartAirportCode?: string
  ArriveAirportCode?: string
  DepartDate?: string
  AirlineCode?: string
  ClassCode?: string
  SeatPrice?: number
  Luggage?: string
  PlaneTypeList?: string[]
}

/** What changing or returning a ticket costs (`PriceDesc`) at which time (`Content`); without a time the airline decides. */
export interface FlightFee {
  Content: string
  PriceDesc: string
}

export interface BaggageAllowance {
  DescText?: string
  SizeImgUrl?: string
}

/** `UsedType`: 1 while no part of the ticket has been used, 2 after. */
export interface InternationalFees {
  UsedType: number
  ContentInfoList?: FlightFee[]
}

export interface TripRules {
  RefundCheckInfo?: { SegmentNameDesc?: string, RefundInfoList?: InternationalFees[], CheckInfoList?: InternationalFees[] }
  BaggageAllowanceList?: { SegmentInfo: string, CarryOnBaggageDecs?: string, CheckedBaggageDecs?: string }[]
}

export interface InternationalRules {
  GoTripRulesInfo?: TripRules
  BackTripRulesInfo?: TripRules
  CabinClassInfoList?: { SegmentNameDesc: string, CabinClassDesc: string }[]
}

type ByLeg<Fields> = (Fields & { DepartCity: string, ArriveCity: string })[]
type Costs = Pick<FlightFee, 'PriceDesc'>[]

/** Of a connecting flight. */
export interface TransferRules {
  FlightInformation?: { FlightInformationSegments?: ByLeg<{ SeatClassName: string }> }
  ChangeAndRefundRule?: { ChangeAndRefundRuleInfos?: ByLeg<{ RefundCostInfos?: Costs, ChangeCostInfos?: Costs }> }
  BaggageAllowanceInfoDetail?: { BaggageAllowanceDetails?: ByLeg<{ LuggageCond?: string[] }> }
}

export interface FlightRules {
  RefundAndModifyStipulate?: InternationalRules & {
    RefundInfoList?: FlightFee[]
    ChangeInfoList?: FlightFee[]
    Tips?: string
    ProductTip?: { ProductName?: string, ProductDetail?: string }
    /** The newer pages read it here, the oldest beside this record. */
    BaggageAllowanceList?: BaggageAllowance[]
    ProducInformation?: TransferRules
  }
  BaggageAllowanceList?: BaggageAllowance[]
  /** Of the baggage, where there is no allowance list. */
  SpecialRules?: string[]
  /** The closing note may stand here too. */
  Tips?: string
}

export const GetBaggageruleAndRefundModifyStipulate = query<
  FlightRuleParams,
  Envelope & FlightRules
>('b2b', 'Flight/GetBaggageruleAndRefundModifyStipulate')

export const GetRefundAndModifyStipulate = query<Untold, UntoldReply>('b2b', 'Flight/GetRefundAndModifyStipulate')
