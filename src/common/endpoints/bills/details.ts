import type { Endpoint, Envelope, Reply, Sent } from '../../endpoint'
import type { CollectionAccount, OfferedAccount, PayAccount, PayingUnit } from './accounts'
import type { Coded } from './bills'

/** `Type`: 605 approves, 606 rejects. */
export interface BillButton {
  Type: number
  Name: string
}

/** What the details of all bills share, in both expense modules. */
export interface BillDetail {
  /** The classic module's name for the number. */
  BillSerialNo?: string
  /** The new module's. */
  SerialNo?: string
  Status: Coded
  Remark?: string
  /** Also why it was revoked. */
  RejectReason?: string
  EnterpriseName?: string
  Department?: string
  DepartmentId?: number
  CreateUser: string
  CreateTime: string
  /** The last change, under whichever name the call has for it. */
  UpdataDate?: string
  UpdatDate?: string
  UpdateTime?: string
  OtherImages?: string[]
  CanRevoke?: boolean
  CanReSubmit?: boolean
  /** Inside the record or beside it, depending on the call. */
  ButtonList?: BillButton[]
}

export interface BillCostCenter {
  CostCenter?: string
  CostCenterId?: number
  /** 1 department, 2 project */
  CostCenterType?: number
}

export interface BillTrip {
  /** 3 other, 4 driving oneself */
  VehicleType: number
  VehicleTypeName?: string
  VehicleOther?: string
  /** 1 one way, 2 there and back */
  TripRoundType: number
  TripRoundTypeName?: string
  DepartCity?: string
  ArriveCity?: string
  DepartCityCode?: string
  ArriveCityCode?: string
  /** The places of a drive, and where they lie. */
  Depart?: string
  Destination?: string
  DepartPoint?: string
  DestinationPoint?: string
  StartDate: string
  EndDate: string
}

export interface Peer {
  PeerId: string
  PeerName: string
  DepartmentName?: string
}

export interface TravelDetail extends BillDetail, BillCostCenter {
  Travels?: BillTrip[]
  PeerList?: Peer[]
  InvoiceTitle?: string
  ProjectInfo?: { ProjectId: number, ProjectName: string }
  IsShowBudgetDepartment?: boolean
  BudgetDepartmentId?: number
  BudgetDepartmentName?: string
  IsApplyBillApprovalProcess?: boolean
  IsNeedRevokeReason?: boolean
  IsConfirmTravel?: boolean
}

export interface ConsumptionLine {
  ConsumptionId: number
  ConsumptionTypeName: string
  ConsumptionAmount: number
}

export interface DailyDetail extends BillDetail, BillCostCenter {
  ConsumptionDetails?: ConsumptionLine[]
  ConsumptionAmount?: number
}

export interface LoanDetail extends BillDetail {
  LoanAmount?: number
  AlreadyWriteOffAmount?: number
  RepaymentAmount?: number
  NotWriteOffAmount?: number
  LoanDate?: string
  RepaymentDate?: string
  /** The new module sends it under the short names. */
  Collection?: CollectionAccount & OfferedAccount
  AccountDetial?: CollectionAccount
  PayEnterpriseId?: number
  PayEnterpriseName?: string
  PayEnterpriseTaxNo?: string
}

export interface BillOption {
  OptionId: number
  OptionName: string
}

export interface PaymentDetail extends BillDetail {
  PayAmount?: number
  PayTime?: string
  AccountDetial?: CollectionAccount
  PurposeOption?: BillOption
  UrgentOption?: BillOption
  PayerModel?: PayingUnit & { EnterpriseName: string }
}

export interface RepaymentDetail extends BillDetail {
  RepaymentAmount?: number
  RepaymentDate?: string
  /** The new module names the loans and the account, the classic one batches. */
  WriteOffItems?: { BillSerialNo: string, WriteOffAmount?: number }[]
  RepaymentAccountInfo?: PayAccount
  LoanBatchList?: { BatchNumber: string, Amount: number }[]
}

export interface ClassicDetailParams {
  BillType?: number
  /** The classic repayment form's name for the type. */
  ExpenseType?: number
  BillSerialNo: string
  SerialNo?: string
  IsReSubmit?: boolean
}
export type ClassicDetailReply<Detail> = Envelope & { Result: Detail, ButtonList?: BillButton[] }

export interface NewDetailParams {
  ExpenseType: number
  SerialNo: string
  IsReSubmit?: boolean
}
export type NewDetailReply<Detail> = Reply<Detail> & { ButtonList?: BillButton[] }

/** @__NO_SIDE_EFFECTS__ */
export const classicDetail = <Detail extends BillDetail & Sent<Detail>>(
  name: string,
): Endpoint<ClassicDetailParams, ClassicDetailReply<Detail>> => ({ module: 'b2b', address: `CustomerBill/${name}` })
/** @__NO_SIDE_EFFECTS__ */
export const newDetail = <Detail extends BillDetail & Sent<Detail>>(
  name: string,
): Endpoint<NewDetailParams, NewDetailReply<Detail>> => ({ module: 'expensecontrol', address: `Expense/${name}` })

export const GetTravelApplyBillDetail = classicDetail<TravelDetail>('GetTravelApplyBillDetail')
export const GetDailyApplyBillDetail = classicDetail<DailyDetail>('GetDailyApplyBillDetail')
export const GetLoanApplyBillDetail = classicDetail<LoanDetail>('GetLoanApplyBillDetail')
export const GetPaymentBillDetail = classicDetail<PaymentDetail>('GetPaymentBillDetail')
export const GetRepaymentBillDetail = classicDetail<RepaymentDetail>('GetRepaymentBillDetail')

export const GetTravelApplyExpenseDetail = newDetail<TravelDetail>('GetTravelApplyExpenseDetail')
export const GetLoanExpenseDetail = newDetail<LoanDetail>('GetLoanExpenseDetail')
export const GetRepaymentExpenseDetail = newDetail<RepaymentDetail>('GetRepaymentExpenseDetail')
