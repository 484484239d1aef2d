import { orderCommand, type Reply } from '../../endpoint'
import type { CostGroup } from '../costs/costModules'
import type { DidiAddressInfo } from './didi'
import type { CarBookingInfo } from './prices'

/** Whether the member may book at all. */
export type Usability = Partial<Pick<CarBookingInfo, 'IsUsable' | 'UnusableCarReasonType' | 'WarningMsg'>>

export interface OrderLine {
  CarTypeId: number
  Code: string
  PriceMark: string
  CarSupplier?: number
  Price?: number
  MaxPrice?: number
}

interface CommonFields {
  PayerType: number
  SupplierType: number
  ContacterInfo: { Name: string, Phone: string }
  DepartmentId?: number
  Reason?: string
  BookType?: number
  SceneType?: number
  ExternalBusinessOrderIds?: string[]
  CostCenterListV2?: CostGroup[]
  TravelChangeReason?: string
  /** "YYYY-MM-DD HH:mm", empty for now */
  UseTime?: string
  /** 1 for a later time, else 0 */
  UserType?: number
  IsTravelBussiness?: number
}

/** One order for all chosen cars of our own services; whichever driver is first takes it. */
export interface CarOrderParams extends CommonFields {
  /** The use type. */
  TravelStandardType?: number
  ServiceType: number
  CarCreateList: OrderLine[]
  StartCityId?: string
  StartCityName?: string
  EndCityId?: string
  EndCityName?: string
  StartName: string
  EndName: string
  StartAddress?: string
  EndAddress?: string
  UnitedPricekey: string
  /** Only the web page sends these. */
  IsBuyInsurance?: boolean
  IsUseBonusPointsPay?: boolean
  PriceMark?: string
  PassengerNumber?: number
  BookingReason?: string
  CostCenter?: Partial<DidiOrderParams['CostCenter']>
  ConsumeReasonsId?: number
  ProjectCentreId?: number
  CostBelongInfo?: DidiOrderParams['CostBelongInfo']
}

export interface DidiOrderParams extends CommonFields {
  CarUseType?: number
  /** Of the first form, which has no cost fields. */
  CostCenter?: { CostCenterId: number, CostCenterType: number, CostCenterName: string }
  ConsumeReasonsId: number
  ProjectCentreId: number
  CostBelongInfo: { DepartmentId: number, CostProjectId: number }
  ValidType?: number
  RegulationId?: string
  SceneId?: number
  AddressInfo?: DidiAddressInfo
  DdApprovalInfo?: { ApprovalId: string, RuleId: string }
  /** Our own order, which this one replaces. */
  OrderSerialNoFromDoVa?: string
  /** DiDi is offered beside that order after so many seconds. */
  isIncludeDidi?: boolean
  didiDelayTime?: number
}

export const SubmitOrderNew = orderCommand<
  CarOrderParams,
  Reply<{ OrderSerialNo: string | number }>
>('car', 'api/order/SubmitOrderNew', 'POST')
export const SubmitOrder = orderCommand<
  DidiOrderParams,
  Reply<{ WebAppEntryUrl?: string, ValidateResult?: Usability } | undefined>
>('car', 'api/order/SubmitOrder', 'POST')
