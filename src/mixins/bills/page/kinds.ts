import type { Endpoint } from '@/common/endpoint'
import { ApprovalBill, type BillDecision } from '@/common/endpoints/bills/bills'
import type { BillDetail, TravelDetail } from '@/common/endpoints/bills/details'
import { ApprovalExpense } from '@/common/endpoints/expenseControl/expenses'
import { GetSettings } from '@/common/settings'
import { classicOwnerBar, newOwnerBar, type OwnerBar } from './ownerBars'
import { type BillSource, billSources } from './sources'

/** What tells the bill pages apart, beside the cards that each draws. */
export interface BillPageKind<Detail extends BillDetail> {
  source: BillSource<Detail>
  /** The words before its number and its description. */
  labels: [serialNo: string, remark: string]
  /** None on a page where nobody decides. */
  decision?: Endpoint<BillDecision>
  ownerBar: OwnerBar
  /** An approval link that signs its approver in also turns the new expense module on. */
  linkTurnsOnNewExpense?: boolean
  /** `isApproval=0` is the owner's view. Elsewhere any value hides his bar. */
  zeroIsOwner?: boolean
  /** It shows the reason of a revocation too, and no stand-in for a missing one. */
  showsPlainReasons?: boolean
  showsFlow?: (bill: Detail) => boolean | undefined
  /** The flow is asked for without saying that this is a bill. */
  flowWithoutOrderType?: boolean
  tripActions?: (bill: Detail) => { needRevokeReason?: boolean, needConfirmTravel?: boolean }
}

export const classicPage = { decision: ApprovalBill, ownerBar: classicOwnerBar }
export const newPage = { decision: ApprovalExpense, ownerBar: newOwnerBar, linkTurnsOnNewExpense: true }

const kind = <Detail extends BillDetail>(kind: BillPageKind<Detail>) => kind

export const billPages = {
  travel: kind<TravelDetail>({
    ...classicPage,
    source: billSources.travel,
    labels: ['申请单号', '申请描述'],
    showsPlainReasons: true,
    // Only the classic module says whether there is a flow.
    showsFlow: bill => GetSettings().IsUserNewExpense || bill.IsApplyBillApprovalProcess,
    tripActions: bill => ({ needRevokeReason: bill.IsNeedRevokeReason, needConfirmTravel: bill.IsConfirmTravel }),
  }),
  daily: kind({ ...classicPage, source: billSources.daily, labels: ['申请单号', '申请描述'] }),
  loan: kind({ ...classicPage, source: billSources.loan, labels: ['申请单号', '借款描述'] }),
  payment: kind({ ...classicPage, source: billSources.payment, labels: ['付款单号', '付款描述'], zeroIsOwner: true }),
  repayment: kind({ ...newPage, decision: ApprovalBill, source: billSources.repayment, labels: ['还款单号', '还款描述'] }),

  // Travel applications are decided, revoked and rewritten in the classic module, whichever page shows them.
  newTravel: kind({ ...classicPage, source: billSources.travel, labels: ['申请单号', '申请描述'] }),
  newLoan: kind({ ...newPage, source: billSources.newLoan, labels: ['申请单号', '借款描述'], zeroIsOwner: true }),
  newRepayment: kind({ ...newPage, source: billSources.newRepayment, labels: ['还款单号', '还款描述'], zeroIsOwner: true }),
}
