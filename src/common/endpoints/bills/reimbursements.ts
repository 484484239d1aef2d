import { type Envelope, orderCommand, query, type Reply, type Untold, type UntoldReply } from '../../endpoint'
import type { ApprovalerInfos } from '../approval/flow'
import type { CollectionAccount } from './accounts'
import type { CostRow } from './costs'
import type { ChargedCenter, CreatedBill, NewBill } from './create'
import { type BillCostCenter, type BillDetail, classicDetail, newDetail } from './details'

export const claimTypes = { travel: 4, daily: 5, corporate: 8 } as const

export interface GroupProject {
  ProjectAttributionId?: number
  ProjectAttributionCode?: string
  ProjectAttributionName?: string
}

/** Costs that were claimed together, under one application or none. */
export interface ClaimedGroup extends BillCostCenter, GroupProject {
  ApplySerialNo?: string
  CostDetailList?: CostRow[]
}

export interface WrittenOffLoan {
  BillSerialNo: string
  LoanRemark?: string
  AlreadyWriteOffAmount?: number
  /** The classic module tells when the loan is due, the new one when it was written off. */
  RepaymentDate?: string
  WriteOffTime?: string
}

export interface ClaimDetail extends BillDetail {
  ReimbursementPerson?: string
  ReimbursementPersonId?: string
  ReimbursementAmount?: number
  WriteOffAmount?: number
  EnterprisePayAmount?: number
  ReimbursementBillDetailList?: ClaimedGroup[]
  WriteOffItems?: WrittenOffLoan[]
  /** The payee, under the classic and the new module's name. */
  CollectionInfo?: CollectionAccount
  AccountDetial?: CollectionAccount
  PayEnterpriseId?: number
  PayEnterpriseName?: string
  PayEnterpriseTaxNo?: string
}

export interface CorporateClaimDetail extends BillDetail {
  EnterprisePayAmount?: number
  CostDetailList?: CostRow[]
  AccountDetial?: CollectionAccount
}

export interface CostValidation {
  BillType: string
  ReimbursementMemberId?: string
  ApplyBillList: { ApplyBillSerialNo: string, CostList: number[] }[]
}

/** The costs that do not fit their application. */
export interface CostVerdict {
  NotValidApplyBillList?: { ApplyBillSerialNo: string, NotValidCostInvoiceList?: { CostId: number, ErrorMsg: string }[] }[]
}

/** What both modules take under the same name. The amounts have two decimals. */
export interface NewClaim {
  Remark: string
  ReimbursementMemberId: string
  WriteOffAmount: string
  EnterprisePayAmount: string
  OtherImages: string[]
}

export interface NewGroup {
  CostCenter: ChargedCenter
  CostList: number[]
}

export const ValidateTravelReimbursementBill = query<
  CostValidation,
  Envelope & { Result?: CostVerdict }
>('b2b', 'CustomerBill/ValidateTravelReimbursementBill')
export const AddReimbursementBill = orderCommand<NewClaim & {
  BillType: string
  ReimbursementDepartmentId: number
  ReimbursementAmount: string
  LoanBillList: string[]
  PayEnterpriseTaxNumId: number
  CollectionInfoId: number
  ReimbursementBillDetailList: (NewGroup & { ApplyBillSerialNo: string })[]
  ApprovalerInfos: ApprovalerInfos | null
}, CreatedBill>('b2b', 'CustomerBill/AddReimbursementBill')
export const GetNewReimbursementBillDetail = classicDetail<ClaimDetail>('GetNewReimbursementBillDetail')

export const CreateCorporateReimbursementBill = orderCommand<
  NewBill & { OtherImages: string[], CollectionId: number, PayAmount: string, CostList: number[] },
  CreatedBill
>('b2b', 'CustomerBill/CreateCorporateReimbursementBill')
export const GetCorporateReimbursementBillDetail = classicDetail<CorporateClaimDetail>('GetCorporateReimbursementBillDetail')

export const GetIsShowProjectAttribution = query<
  { departmentName: string },
  Reply<{ IsShowProjectAttribution?: boolean } | null>
>('expensecontrol', 'Expense/GetIsShowProjectAttribution')
export const ValidateTravelReimbursementExpense = query<
  CostValidation,
  Reply<CostVerdict | null>
>('expensecontrol', 'Expense/ValidateTravelReimbursementExpense')
export const SaveExpenseInfo = orderCommand<NewClaim & {
  ExpenseOrderType: string
  ExpenseDepartmentId: number
  ExpenseAmount: string
  LoanExpenseList: string[]
  PayerAccountId: number
  ReceiptAccountId: number
  ExpenseDetailList: (NewGroup & GroupProject & { ApplyExpenseSerialNo: string | 0 })[]
}, Reply<{ ExpenseSerialNo: string }>>('expensecontrol', 'Expense/SaveExpenseInfo')
export const SearchExpenseDetail = newDetail<ClaimDetail>('SearchExpenseDetail')

export const CreateReimbursementBill = orderCommand<Untold, UntoldReply>('b2b', 'CustomerBill/CreateReimbursementBill')
export const GetReimbursementBillDetail = query<Untold, UntoldReply>('b2b', 'CustomerBill/GetReimbursementBillDetail')
export const ResumCorporateReimbursementBill = orderCommand<Untold, UntoldReply>('b2b', 'CustomerBill/ResumCorporateReimbursementBill')
