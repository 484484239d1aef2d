import { shownSettings } from '@/common/settings'
import { isZVFinancial as isFinanceStaff } from '@/common/store/common'

/** An entry of the type filter: everything, the orders, or one bill type. */
export interface TypeEntry {
  key: number
  label: string
  /** With flags, it is offered to those whom one of them fits. */
  isNewExpense?: boolean
  isZVFinancial?: boolean
}

export interface TypeGroup {
  caption: string
  entries: TypeEntry[]
}

export const types = {
  all: { key: 0, label: '全部' },
  travelApplication: { key: 1, label: '差旅申请单' },
  dailyApplication: { key: 2, label: '日常申请单' },
  loan: { key: 3, label: '借款申请单' },
  travelReimbursement: { key: 4, label: '差旅报销单' },
  dailyReimbursement: { key: 5, label: '日常报销单' },
  orders: { key: 6, label: '差旅订单' },
  payment: { key: 7, label: '付款申请单' },
  repayment: { key: 9, label: '还款申请单' },
  subsidyReport: { key: 10, label: '差补报备表' },
}

export function filterOf({ key }: TypeEntry) {
  if (key === types.orders.key) return { ApprovalOrderType: 1, ProductType: 0 }
  return { ApprovalOrderType: key ? 2 : 0, ProductType: key }
}

/** The groups with only the entries that this member may choose. */
export function offeredTypes(groups: TypeGroup[]): TypeGroup[] {
  const usesNewExpense = !!shownSettings.value.IsUserNewExpense
  const isFinancial = isFinanceStaff()
  const isOffered = ({ isNewExpense, isZVFinancial }: TypeEntry) =>
    (isNewExpense ?? isZVFinancial) === undefined || isNewExpense === usesNewExpense || isZVFinancial === isFinancial
  return groups.map(({ caption, entries }) => ({ caption, entries: entries.filter(isOffered) }))
}
