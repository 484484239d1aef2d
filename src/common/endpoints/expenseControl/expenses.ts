/*
 * Declares the calls that read the account book and the list of expense bills, and those that
 * approve or revoke a bill. The reads are built with `query`, the two approval calls with
 * `orderCommand`.
 */
import { type Envelope, type NoParams, orderCommand, query, type Reply } from '../../endpoint'
import type { AccountBook } from '../bills/accountBook'
import type { BillDecision, BillListParams, BillPage } from '../bills/bills'

export const GetMyAccountBook = query<NoParams, Reply<AccountBook>>('expensecontrol', 'Statistics/GetMyAccountBook')

/** The service reads these keys in either letter case. Without a `Page` it sends all. */
export interface ExpenseListParams extends Partial<BillListParams> {
  completeStatus?: number
  /**
   * TypeScript treats the two spellings as separate optional keys, so an object with
   * `BigExpenseType: 1` and `bigExpenseType: 2` still compiles.
   */
  BigExpenseType?: number
  bigExpenseType?: number
  ExpenseTypes?: number[]
  expenseTypes?: number[]
  ExpenseStatus?: number[]
  expenseStatus?: number[]
  IsManager?: boolean
  /** Any search text. */
  SerialNo?: string
}
export const GetExpenseList = query<ExpenseListParams, Reply<BillPage>>('expensecontrol', 'Expense/GetExpenseList')
export const ApprovalExpense = orderCommand<BillDecision, Envelope>('expensecontrol', 'Expense/ApprovalExpense')
export const ApprovalRevoke = orderCommand<{ BillSerialNo: string }, Envelope>('expensecontrol', 'Expense/ApprovalRevoke')
