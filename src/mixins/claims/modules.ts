import type { PageAddress } from '@/kit/page'
import { isSameId } from '@/common/endpoint'
import type { ApprovalerInfos } from '@/common/endpoints/approval/flow'
import { type BillRow, GetBillList } from '@/common/endpoints/bills/bills'
import {
  AddReimbursementBill,
  type ClaimDetail,
  type CostValidation,
  type CostVerdict,
  GetNewReimbursementBillDetail,
  type NewClaim,
  type NewGroup,
  SaveExpenseInfo,
  SearchExpenseDetail,
  ValidateTravelReimbursementBill,
  ValidateTravelReimbursementExpense,
} from '@/common/endpoints/bills/reimbursements'
import { GetExpenseList } from '@/common/endpoints/expenseControl/expenses'
import type { DraftGroup } from '@/common/travel/reimbursementDraft'
import { $request, ask, GetResultState } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { type BillModule, classicBills, newBills, openLoanSearch } from '@/mixins/bills/list/modules'
import type { BillSource } from '@/mixins/bills/page/sources'

/** A claim as the form holds it; each module has its own names for the parts beside `shared`. */
interface WrittenClaim {
  shared: NewClaim
  billType: string
  departmentId: number
  amount: string
  loans: string[]
  payerId: number
  accountId: number
  groups: DraftGroup[]
}

export interface ClaimModule {
  source: Omit<BillSource<ClaimDetail>, 'type'>
  /** The claimant's department is shown, and decides whether the groups need a project. */
  hasProjects: boolean
  loanList: PageAddress
  /** The claimant's. */
  openLoans(memberId: string): Promise<BillRow[] | undefined>
  applications: BillModule['applications']
  /** Nothing when it fails: the submission is checked once more. */
  validate(costs: CostValidation, memberId: string): Promise<CostVerdict | null | undefined>
  create(claim: WrittenClaim, approvers: ApprovalerInfos | null): Promise<string>
}

/** The application as its chooser lists it. */
export async function applicationWithNo({ applications }: ClaimModule, no: string) {
  const found = await applications({ types: [], keyword: no, Page: { Index: 1, Size: 10 } }, besideTheChooser)
  return found?.List?.find(({ BillSerialNo }) => BillSerialNo === no)
}

/** The chooser of applications asks the same address as the loans, and must not end their request. */
const besideTheChooser = { notNeedAbort: true }

const sentGroup = ({ CostCenter: { Id, Type, Name }, CostList }: DraftGroup): NewGroup =>
  ({ CostCenter: { CostCenterId: Id, CostCenterType: Type, CostCenterName: Name }, CostList: CostList.map(({ CostId }) => CostId) })

/** What differs between the claims of the expense modules. */
export const claimModules: Record<'classic' | 'new', ClaimModule> = {
  classic: {
    source: { classic: GetNewReimbursementBillDetail, newer: SearchExpenseDetail },
    hasProjects: false,
    applications: classicBills.applications,
    loanList: '/pages/bill/accountBook/loanBillList/loanBillList',
    async openLoans(memberId) {
      // The signed-in member's need no name.
      const ReimbursementMemberId = isSameId(memberId, GetSettings().MemberInfo?.MemberId) ? undefined : memberId
      const params = { ...openLoanSearch.classic, ReimbursementMemberId, Page: { Index: 1, Size: 20 } }
      return (await $request({ apiName: GetBillList, params, config: besideTheChooser })).Result.List
    },
    async validate(costs) {
      const reply = await ask(ValidateTravelReimbursementBill, costs)
      return GetResultState(reply) ? reply!.Result : undefined
    },
    async create(claim, ApprovalerInfos) {
      const params = {
        ...claim.shared,
        BillType: claim.billType,
        ReimbursementDepartmentId: claim.departmentId,
        ReimbursementAmount: claim.amount,
        LoanBillList: claim.loans,
        PayEnterpriseTaxNumId: claim.payerId,
        CollectionInfoId: claim.accountId,
        ReimbursementBillDetailList: claim.groups.map(group => ({ ...sentGroup(group), ApplyBillSerialNo: group.BillSerialNo })),
        ApprovalerInfos,
      }
      return (await $request({ apiName: AddReimbursementBill, params })).Result.BillSerialNo
    },
  },

  new: {
    source: { newer: SearchExpenseDetail },
    hasProjects: true,
    applications: newBills.applications,
    loanList: '/pages/expenseControl/loanBillList',
    async openLoans(ReimbursementMemberId) {
      const params = { ...openLoanSearch.new, ReimbursementMemberId }
      return (await $request({ apiName: GetExpenseList, params, config: besideTheChooser })).Data.List
    },
    async validate(costs, ReimbursementMemberId) {
      const reply = await ask(ValidateTravelReimbursementExpense, { ...costs, ReimbursementMemberId })
      return GetResultState(reply) ? reply!.Data : undefined
    },
    async create(claim) {
      const params = {
        ...claim.shared,
        ExpenseOrderType: claim.billType,
        ExpenseDepartmentId: claim.departmentId,
        ExpenseAmount: claim.amount,
        LoanExpenseList: claim.loans,
        PayerAccountId: claim.payerId,
        ReceiptAccountId: claim.accountId,
        ExpenseDetailList: claim.groups.map(group => ({
          ...sentGroup(group),
          ApplyExpenseSerialNo: group.BillSerialNo || 0 as const,
          ProjectAttributionId: group.projectBelong.Id,
          ProjectAttributionCode: group.projectBelong.Code,
          ProjectAttributionName: group.projectBelong.Name,
        })),
      }
      return (await $request({ apiName: SaveExpenseInfo, params })).Data.ExpenseSerialNo
    },
  },
}
