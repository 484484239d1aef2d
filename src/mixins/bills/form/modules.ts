import type { PageAddress } from '@/kit/page'
import { type BillCommonInfo, GetEnterpriseBillCommonInfo, GetExpenseCommonInfo } from '@/common/endpoints/bills/create'
import { $request } from '@/common/request'
import { type BillPages, classicBillPages, newBillPages } from '../page/addresses'

export interface FormModule {
  /** None where the form has no use for it. */
  commonInfo?(): Promise<BillCommonInfo>
  /** The member's own departments come with the common information; else a page offers all of the enterprise's. */
  listsDepartments: boolean
  /** The approvers go out with the bill, where the enterprise wants that; else the flow always shows, but only as a preview. */
  sendsApprovers: boolean
  /** Not even as a preview. */
  hidesFlow?: boolean
  /** The payee is chosen among the accounts of the expense-control module. */
  hasNewAccounts: boolean
  remarkLength: number
  /** Where a created bill is shown. */
  pages: BillPages
  /** Where the member's bills are listed. */
  list: PageAddress
}

const classic = {
  commonInfo: async () => (await $request({ apiName: GetEnterpriseBillCommonInfo, params: { BillType: 0 } })).Result,
  listsDepartments: true,
  sendsApprovers: true,
  hasNewAccounts: false,
  remarkLength: 1000,
  pages: classicBillPages,
  list: '/pages/bill/billList/billList',
} satisfies FormModule
const previewing = { listsDepartments: false, sendsApprovers: false, hasNewAccounts: true, remarkLength: 100 }
const repayment = { ...previewing, pages: newBillPages, list: '/pages/expenseControl/expenseBillList' } satisfies FormModule

/** What differs between the forms of the expense modules. */
export const formModules = {
  classic,
  corporate: { ...classic, sendsApprovers: false, hidesFlow: true },
  new: {
    ...repayment,
    commonInfo: async () => (await $request({ apiName: GetExpenseCommonInfo, params: { ExpenseType: 0 } })).Data,
  },
  repayment,
  /** The repayment of an enterprise whose finance system lends. */
  finance: { ...previewing, pages: classicBillPages, list: classic.list },
} satisfies Record<string, FormModule>

export type ModuleName = keyof typeof formModules
