import { type NoParams, query, type Reply, untyped } from '../../endpoint'
import type { AccountBook } from '../bills/accountBook'

export const GetMyAccountBook = query<NoParams, Reply<AccountBook>>('expensecontrol', 'Statistics/GetMyAccountBook')

export const CreateLoanExpense = untyped('expensecontrol', 'Expense/CreateLoanExpense')
export const GetLoanExpenseDetail = untyped('expensecontrol', 'Expense/GetLoanExpenseDetail')
export const GetExpenseList = untyped('expensecontrol', 'Expense/GetExpenseList')
export const CreateRepaymentExpense = untyped('expensecontrol', 'Expense/CreateRepaymentExpense')
export const GetRepaymentExpenseDetail = untyped('expensecontrol', 'Expense/GetRepaymentExpenseDetail')
export const GetIsShowProjectAttribution = untyped('expensecontrol', 'Expense/GetIsShowProjectAttribution')
export const GetProjectAttributionList = untyped('expensecontrol', 'Expense/GetProjectAttributionList')
export const GetExpenseCommonInfo = untyped('expensecontrol', 'Expense/GetExpenseCommonInfo')
export const ApprovalRevoke = untyped('expensecontrol', 'Expense/ApprovalRevoke')
export const SaveExpenseInfo = untyped('expensecontrol', 'Expense/SaveExpenseInfo')
export const SearchExpenseDetail = untyped('expensecontrol', 'Expense/SearchExpenseDetail')
export const ValidateTravelReimbursementExpense = untyped('expensecontrol', 'Expense/ValidateTravelReimbursementExpense')
export const GetTravelApplyExpenseDetail = untyped('expensecontrol', 'Expense/GetTravelApplyExpenseDetail')
export const ApprovalExpense = untyped('expensecontrol', 'Expense/ApprovalExpense')
