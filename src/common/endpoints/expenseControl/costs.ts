import { untyped } from '../../endpoint'

export const SaveExpenseCostInfo = untyped('expensecontrol', 'Expense/SaveExpenseCostInfo')
export const GetExpenseCostList = untyped('expensecontrol', 'Expense/GetExpenseCostList')
export const UpdateExpenseCostStatus = untyped('expensecontrol', 'Expense/UpdateExpenseCostStatus')
export const GetCostTypeList = untyped('expensecontrol', 'Expense/GetCostTypeList')
export const GetExpenseCostDetail = untyped('expensecontrol', 'Expense/GetExpenseCostDetail')
export const DeleteCostInvoice = untyped('expensecontrol', 'CostInvoice/DeleteCostInvoice')
export const GetInvoiceTypeList = untyped('expensecontrol', 'CostInvoice/GetInvoiceTypeList')
export const AddCostInvoice = untyped('expensecontrol', 'CostInvoice/AddCostInvoices')
