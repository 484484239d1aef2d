import type { PageAddress } from '@/kit/page'
import type { Envelope } from '@/common/endpoint'
import { ApprovalRevoke } from '@/common/endpoints/bills/bills'
import { ApprovalRevoke as RevokeExpense } from '@/common/endpoints/expenseControl/expenses'
import { $request } from '@/common/request'
import { isZVFinancial } from '@/common/store/common'

/** How a bill's owner takes it back, and where he writes it anew. */
export interface OwnerBar {
  revoke: (BillSerialNo: string, RevokeReason: string) => Promise<Envelope>
  forms: () => Partial<Record<number, PageAddress>>
}

export const classicOwnerBar: OwnerBar = {
  revoke: (BillSerialNo, RevokeReason) => $request({ apiName: ApprovalRevoke, params: { BillSerialNo, RevokeReason } }),
  forms: () => ({
    1: '/pages/bill/CreateTravelApplyBill',
    2: '/pages/bill/CreateDailyApplyBill',
    3: '/pages/bill/CreateLoanApplyBill',
    4: '/pages/bill/CreateReimbursementBill',
    5: '/pages/bill/CreateReimbursementBill',
    7: '/pages/bill/CreatePaymentBill/CreatePaymentBill',
    8: '/pages/bill/CorporateReimbursementBill/create',
  }),
}

export const newOwnerBar: OwnerBar = {
  revoke: BillSerialNo => $request({ apiName: isZVFinancial() ? ApprovalRevoke : RevokeExpense, params: { BillSerialNo } }),
  forms: () => ({
    3: '/pages/expenseControl/CreateLoanApplyBill',
    4: '/pages/expenseControl/CreateReimbursementBill',
    5: '/pages/expenseControl/CreateReimbursementBill',
    9: isZVFinancial() ? '/pages/bill/repaymentApplication/edit' : '/pages/expenseControl/CreateRepayBill/CreateRepayBill',
  }),
}
