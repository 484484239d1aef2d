import { untyped } from '../../endpoint'

export const GetReceiptAccountList = untyped('expensecontrol', 'Expense/GetReceiptAccountList')
export const SaveReceiptAccountInfo = untyped('expensecontrol', 'Expense/SaveReceiptAccountInfo')
export const DeleteReceiptAccountInfo = untyped('expensecontrol', 'Expense/DeleteReceiptAccountInfo')
export const GetReceiptAccountInfo = untyped('expensecontrol', 'Expense/GetReceiptAccountInfo')
export const GetPayerAccountList = untyped('expensecontrol', 'Expense/GetPayerAccountList')
export const ListBankType = untyped('finance-asset', 'asset/listBankType')
export const PageBankInfo = untyped('finance-asset', 'asset/pageBankInfo')
