import { type Envelope, orderCommand, query, type Untold, type UntoldReply } from '../../endpoint'

/** A code with its text. */
export interface Coded {
  Key: number
  Value: string
}

export interface BillRow {
  BillSerialNo: string
  /** The new module's second name for the number. */
  SerialNo?: string
  BillType: Coded
  CreateUser?: string
  CreateTime: string
  Remark?: string
  Stauts?: Coded
  /** Of the printable bill. */
  DownloadUrl?: string

  TravelDays?: number
  ConsumptionAmount?: number
  ReimbursementAmount?: number
  ReportMonth?: string
  /** Also the amount of a payment bill. */
  LoanAmount?: number
  LoanDate?: string
  BankNo?: string
  PayEnterpriseName?: string
  /** Of a loan: what claims have settled, what was paid back, and what is left. */
  WriteOffAmount?: number
  RepaymentAmount?: number
  NotWriteOffAmount?: number
  /** What stands in the way of writing it off. */
  ErrorMsg?: string

  ApplyCostCenter?: string
  ApplyCostCenterId?: number
  ApplyCostCenterType?: number
}

export interface BillPage {
  List?: BillRow[]
  PageInfo?: { PageIndex: number, PageSize: number, DataCount: number, PageCount?: number }
}

/** What both modules' lists take under the same name. */
export interface BillListParams {
  /** 1 unfinished, 2 finished */
  CompleteStatus?: number
  /** The oldest first. */
  OrderBy?: 'ASC'
  /** Whose bills, if not the member's own. */
  ReimbursementMemberId?: string
  Page: { Index: number, Size: number }
}

/** `BigBillType`: 1 applications, 2 claims, 3 loans. `BillSerialNo` is any search text. */
export const GetBillList = query<
  BillListParams & { BigBillType?: number, BillTypes?: number[], BillStatus?: number[], BillSerialNo?: string },
  Envelope & { Result: BillPage }
>('b2b', 'CustomerBill/GetBillList')

export interface BillDecision {
  BillSerialNo: string
  SerialNo: string
  /** 1 approve, 2 reject */
  AdoptType: 1 | 2
  RejectReason: string
}

export const ApprovalBill = orderCommand<BillDecision, Envelope>('b2b', 'CustomerBill/ApprovalBill')
export const ApprovalRevoke = orderCommand<{ BillSerialNo: string, RevokeReason?: string }, Envelope>('b2b', 'CustomerBill/ApprovalRevoke')
export const ConfirmTravel = orderCommand<{ BillSerialNo: string }, Envelope>('b2b', 'CustomerBill/ConfirmTravel')

export const GetAllWriteOffLoanBill = query<Untold, UntoldReply>('b2b', 'CustomerBill/GetAllWriteOffLoanBill')
export const BillMakeMoney = orderCommand<Untold, UntoldReply>('b2b', 'CustomerBill/BillMakeMoney')
