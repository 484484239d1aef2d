/*
 * Declares the calls that list cost types, that list, read, save and change the status of costs,
 * and that handle their invoices. The shapes of costs and invoices come from the bills modules;
 * only the cost type is defined here.
 */
import { command, type Envelope, query, type Reply, type Untold, type UntoldReply } from '../../endpoint'
import type { CostDetail, CostKey, CostListParams, CostPage, SaveCostParams, SavedCost } from '../bills/costs'
import type { Invoice, InvoiceParams } from '../bills/invoices'

export interface ExpenseCostType {
  Id: number
  Name: string
  Type: number
  /** Its kind, which decides the fields of a cost. */
  ExplicitypeName?: string
  SourceType?: number
}

/**
 * Only `Type` is required. `List` can be absent even when the reply holds an object, so both
 * levels need a check.
 */
export const GetCostTypeList = query<
  { Type: number, Page?: { Index: number, Size: number }, Name?: string, CostId?: number },
  Reply<{ List?: ExpenseCostType[] } | null>
>('expensecontrol', 'Expense/GetCostTypeList')
export const GetExpenseCostList = query<CostListParams, Reply<CostPage>>('expensecontrol', 'Expense/GetExpenseCostList')
export const GetExpenseCostDetail = query<CostKey, Reply<CostDetail | null>>('expensecontrol', 'Expense/GetExpenseCostDetail')
export const SaveExpenseCostInfo = command<SaveCostParams, Reply<SavedCost>>('expensecontrol', 'Expense/SaveExpenseCostInfo')
/**
 * Answers with a bare `Envelope`, unlike `SaveExpenseCostInfo`, so the changed cost has to be read
 * again if it is needed.
 */
export const UpdateExpenseCostStatus = command<CostKey & { Status: number }, Envelope>('expensecontrol', 'Expense/UpdateExpenseCostStatus')
export const AddCostInvoice = command<
  InvoiceParams,
  Reply<{ Invoices?: Invoice[] } | null>
>('expensecontrol', 'CostInvoice/AddCostInvoices')

/**
 * This and `DeleteCostInvoice` name no fields for what is sent or answered.
 */
export const GetInvoiceTypeList = query<Untold, UntoldReply>('expensecontrol', 'CostInvoice/GetInvoiceTypeList')
export const DeleteCostInvoice = command<Untold, UntoldReply>('expensecontrol', 'CostInvoice/DeleteCostInvoice')
