import type { PageAddress } from '@/kit/page'
import type { BillRow } from '@/common/endpoints/bills/bills'
import { GetSettings } from '@/common/settings'

export type BillAddress = [page: PageAddress, query: Record<string, string | number | undefined>]
type Bill = Pick<BillRow, 'BillSerialNo' | 'ReportMonth'>
export type BillPages = Partial<Record<number, (bill: Bill) => BillAddress>>

const byOrderId = (page: PageAddress) => ({ BillSerialNo }: Bill): BillAddress => [page, { orderId: BillSerialNo }]
const bySerialNo = (page: PageAddress, billType?: number) => ({ BillSerialNo }: Bill): BillAddress =>
  [page, { BillSerialNo, ...billType && { billType } }]

/** The page of a bill, by its type. */
export const classicBillPages = {
  1: bySerialNo('/pages/bill/TravelApplyBillDetail'),
  2: bySerialNo('/pages/bill/DailyApplyBillDetail'),
  3: byOrderId('/pages/bill/LoanApplyBillDetail'),
  4: bySerialNo('/pages/bill/ReimbursementBillDetail', 4),
  5: bySerialNo('/pages/bill/ReimbursementBillDetail', 5),
  7: bySerialNo('/pages/bill/PaymentBillDetail/PaymentBillDetail', 7),
  8: bySerialNo('/pages/bill/CorporateReimbursementBill/detail', 8),
  9: bySerialNo('/pages/bill/repaymentApplication/detail', 9),
  10: ({ BillSerialNo: serialNo, ReportMonth: month }): BillAddress => [
    '/pages/bill/subsidy-v3/subsidy-detail',
    { month, memberId: GetSettings().MemberInfo?.MemberId, isApproval: 0, serialNo },
  ],
} satisfies BillPages

export const newBillPages = {
  1: byOrderId('/pages/expenseControl/travelApplyDetail'),
  // These have no page of their own there.
  2: classicBillPages[2],
  7: classicBillPages[7],
  8: classicBillPages[8],
  3: byOrderId('/pages/expenseControl/LoanApplyBillDetail'),
  4: bySerialNo('/pages/expenseControl/ReimbursementBillDetail', 4),
  5: bySerialNo('/pages/expenseControl/ReimbursementBillDetail', 5),
  9: bySerialNo('/pages/expenseControl/RePaymentBillDetail', 9),
  10: classicBillPages[10],
} satisfies BillPages
