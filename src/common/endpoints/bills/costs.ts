import { command, type Envelope, type NoParams, query, type Untold, type UntoldReply } from '../../endpoint'
import type { Coded } from './bills'
import type { Finding, Invoice } from './invoices'

/** A cost's `SourceType`. */
export const costSourceTypes = { ordinary: 0, subsidy: 1, mileage: 2 } as const
/** A cost's status; the first four are also the `Type` of a list. */
export const costStates = { open: 0, claiming: 1, claimed: 2, removed: 3, deleted: 4 } as const
/** The keys of a cost's `Buttons`. */
export const costButtonKeys = { delete: 1, restore: 4 } as const

export interface CostType {
  CostTypeId: number
  CostTypeName: string
  SourceType?: number
}

/** A cost in a list. */
export interface CostRow {
  CostId: number
  SourceType: number
  PayAmount: number
  /** "1900-01-01" for none. */
  PayDate: string
  /** It has to be completed before it can be claimed. */
  NeedPerfect: boolean
  CostType?: number
  CostTypeName?: string
  CostSource?: { Key: number }
  Status?: Coded
  Remark?: string
  InvoiceDesc?: string
  InvoiceDetailName?: string
  InvoiceCount?: number
  /** 1: yes */
  IsVerified?: number
  InvoiceComplianceErrorList?: Finding[]
  /** The application to which it belongs; the fields below are that application's. */
  ApplySerialNo?: string | 0
  ApplyBillType?: number
  NotWriteOffAmount?: number
  ApplyCostCenter?: { Name?: string, Id?: number, Type?: number }
  CostCenter?: string
  CostCenterId?: number
  CostCenterType?: number
}

/** What the kinds of cost of the expense-control module ask for; each has some of these. */
export interface KindFields {
  StayDepartArea?: string
  ArriveArea?: string
  CheckInDepartDate?: string
  LeaveDate?: string
  StayDays?: number | ''
  Price?: number | string
  SeatsIndex?: number
  SeatsClass?: string
  TravelerName?: string
  GuestName?: string
  SpecificReason?: number
  SpecificReasonDesc?: string
}

/** What a cost knows of the subsidy and mileage records from which it is made. */
export interface AllowanceRecord {
  id: number | string
  /** The application: a subsidy record names it by the first, a mileage record by the second. */
  billSerialNo?: string | null
  tripApplyId?: number | string | null
  travelSubsidyAmount?: number | string | null
  allowanceAmount?: number | string | null
  travelOrderNo?: string
  startTime?: string | null
  endTime?: string | null
  travelReason?: string
}

export interface CostDetail extends CostRow, KindFields {
  Id?: number
  CostTypeId?: number
  ExplicitypeName?: string
  ApplyType?: number
  Invoices?: Invoice[]
  OtherImages?: string[]
  Buttons?: Coded[]
  MissionAllowanceList?: AllowanceRecord[]
  MileageAllowanceList?: AllowanceRecord[]
}

export interface CostListParams {
  Type: number
  BillType?: number
  ApplyBillSerialNo?: string
  Page: { Index: number, Size: number }
}

export interface CostPage {
  List?: CostRow[]
  PageInfo?: { PageIndex: number, PageSize: number, DataCount: number }
}

/** With the first three fields alone, each invoice becomes a cost; the editors send the rest. */
export interface SaveCostParams extends KindFields {
  PayAmount: number | string
  InvoiceId: number[]
  InvoiceSource: number
  CostId?: number
  Id?: number
  CostType?: number
  CostTypeId?: number
  CostTypeName?: string
  ExplicitypeName?: string
  PayDate?: string
  Remark?: string
  InvoiceCount?: number
  OtherImages?: string[]
  ApplyBillType?: number
  ApplyBillSerialNo?: string | 0
  CostCenter?: { CostCenterId: number, CostCenterType: number, CostCenterName: string }
  SourceType?: number
  MissionAllowanceIds?: AllowanceRecord['id'][]
  MileageAllowanceIds?: AllowanceRecord['id'][]
}

export type MadeCost = Pick<CostRow, 'CostId'> & Partial<CostRow>

export interface SavedCost {
  CostId?: number
  Id?: number
  /** Of those that are made from invoices, perhaps only the ids. */
  CostList?: MadeCost[]
  ErrorRemindInfoList?: Finding[]
}

/** Each module reads its own name for the cost. */
export interface CostKey {
  CostId?: number
  Id?: number
}

type Result<Content> = Envelope & { Result: Content }

export const GetCostTypeList = query<NoParams, Result<{ List?: CostType[] }>>('b2b', 'CustomerBill/GetCostTypeList')
export const GetCustomerCostList = query<CostListParams, Result<CostPage>>('b2b', 'CustomerBill/GetCustomerCostList')
export const GetCustomerCostDetail = query<CostKey, Result<CostDetail>>('b2b', 'CustomerBill/GetCustomerCostDetail')
export const SaveCost = command<SaveCostParams, Result<SavedCost>>('b2b', 'CustomerBill/SaveCost')
export const UpdateCustomerCostStuatus = command<
  CostKey & { Status: number },
  Result<{ CostId: number }>
>('b2b', 'CustomerBill/UpdateCustomerCostStuatus')
export const DeleteCustomerCost = command<{ CostIds: number[] }, Envelope>('b2b', 'CustomerBill/DeleteCustomerCost')

export const SaveCustomerCostType = command<Untold, UntoldReply>('b2b', 'CustomerBill/SaveCustomerCostType')
export const DeleteCustomerCostType = command<Untold, UntoldReply>('b2b', 'CustomerBill/DeleteCustomerCostType')
