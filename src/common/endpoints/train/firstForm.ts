import type { FinanceFields } from '../orderForm/types'
import type { PassengerRecord } from '../travellers/passengers'

export interface GrabSpeed {
  GrabSpeedLevel: number
  GrabSpeedLevelDesc: string
  FrequencyMsg?: string
  /** For each passenger. */
  UnitFee?: number
  UnitFeeMsg?: string
  Label?: string
  IsSelected?: boolean
}

/** `ServiceModel` of a fee for each passenger; 0 is no fee, any other is charged once. */
export const perPassenger = 2

/** What the booking information tells only the first generation's forms. */
export interface FirstFormInfo {
  /** On a berth. */
  Tips?: string
  NeedTravelForm?: number
  BookTypes?: { Code: string, Description: string }[]
  /** The name of the booker's department. */
  Department?: string
  DepartmentInfoList?: { DepartmentId: number, DepartmentName: string }[]
  HasProject?: boolean
  ServicePriceModel?: { ServiceModel: number, ServicePrice: number } | null
  GrabTicketInfo?: { GrabSpeedLevelInfo?: GrabSpeed[] } | null
}

export interface FirstChosenSeat {
  /** The row, 0 or 1, and the place in it. */
  line: number
  index: number
  /** The letter; `id` is the letter with the row. */
  type: string
  id: string
}

interface Center<Unset = never> {
  CostCenterId: number | Unset
  CostCenterType: number | Unset
  CostCenterName: string
}

/** An order of the first generation's forms. They sell no insurance. */
export interface FirstOrderTerms extends FinanceFields {
  InsuranceIds: null
  ContactName: string
  ContactPhone: string
  BookPassengerList: (PassengerRecord & { OverReason?: string })[]
  /** Why the seat is over the standard, as the page before the form was told. */
  ResonId: number
  Reson: string
  OtherReson: string
  BookingReason: string
  BookType: string
  ExternalBusinessOrderIds: string[]
  TravelChangeReason: string
  TravelBusinessCertifyList: string[]
  DepartmentId: number
  CostCenter: Center<''> | null
  CostCenterList?: (Center & { CustomerId: string, PassengerId: number, PassengerName: string })[]
  SubjectName?: string
  IsCustomerPaid?: boolean
  IsAcceptNoSeat?: number
  ChooseSeats?: FirstChosenSeat[]
  TopspeedTicketId?: number | ''
  GrabSpeedLevel?: number
}
