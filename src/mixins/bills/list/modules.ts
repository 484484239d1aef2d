import { type BillListParams, type BillPage, GetBillList } from '@/common/endpoints/bills/bills'
import { type ExpenseListParams, GetExpenseList } from '@/common/endpoints/expenseControl/expenses'
import { $request } from '@/common/request'
import { isZVFinancial } from '@/common/store/common'
import { type BillPages, classicBillPages, newBillPages } from '../page/addresses'

type Paging = Pick<BillListParams, 'Page'>
/** A newer call of the same address ends one that may be aborted. */
type Config = Parameters<typeof $request>[0]['config']
type Ask<Search> = (search: Search & Paging, config?: Config) => Promise<BillPage | undefined>

export interface TypeOption {
  name: string
  /** 0 for all */
  type: number
}

/** What tells the two expense modules' lists apart. */
export interface BillModule {
  pages: BillPages
  typeOptions: () => TypeOption[]
  /** Finished and unfinished are two tabs, instead of one switch. */
  hasTabs: boolean
  /** The enterprise's switch that hides the print links. */
  hidesLinksBy?: number
  /** `complete`: 1 unfinished, 2 finished */
  allBills: Ask<{ type: number, complete: number, keyword?: string }>
  myLoans: Ask<{ statuses: number[] }>
  openLoans: Ask<{ memberId?: string }>
  applications: Ask<{ types: number[], keyword?: string }>
}

const applications = 1
const approved = [2, 9]
export const loanStatuses = { open: [6, 7], writtenOff: [5, 7] }
const loans = 3
const oldestPaidFirst = { CompleteStatus: 2, OrderBy: 'ASC' } as const
/** How each module is asked for the loans that a claim may write off. */
export const openLoanSearch = {
  classic: { ...oldestPaidFirst, BigBillType: loans, BillStatus: loanStatuses.open },
  new: { ...oldestPaidFirst, BigExpenseType: loans, ExpenseStatus: loanStatuses.open },
}

const options = (...entries: [name: string, type: number][]) => entries.map(([name, type]) => ({ name, type }))

const askClassic = async (params: Parameters<NonNullable<typeof GetBillList.types>>[0], config?: Config) =>
  (await $request({ apiName: GetBillList, params, config })).Result

export const classicBills: BillModule = {
  pages: classicBillPages,
  typeOptions: () => [
    ...options(['全部', 0], ['日常申请单', 2], [' 借款申请单', 3], ['差旅报销单', 4], ['日常报销单', 5]),
    ...options(['付款申请单', 7], ['对公报销单', 8], ['差补报备表', 10]),
    ...isZVFinancial() ? options(['还款申请单', 9]) : [],
  ],
  hasTabs: true,
  hidesLinksBy: 98,
  allBills({ type, complete: CompleteStatus, keyword: BillSerialNo, Page }) {
    const BillTypes = type ? [type] : classicBills.typeOptions().map(option => option.type).filter(Boolean)
    return askClassic({ CompleteStatus, BillTypes, BillSerialNo, Page })
  },
  myLoans: ({ statuses, Page }) => askClassic({ BillStatus: statuses, BigBillType: loans, Page }),
  openLoans: ({ memberId, Page }) => askClassic({ ...openLoanSearch.classic, ReimbursementMemberId: memberId, Page }),
  applications: ({ types, keyword, Page }, config) =>
    askClassic({ BigBillType: applications, BillTypes: types, BillStatus: approved, BillSerialNo: keyword, Page }, config),
}

const askNew = async (params: ExpenseListParams, config?: Config) => (await $request({ apiName: GetExpenseList, params, config })).Data

export const newBills: BillModule = {
  pages: newBillPages,
  typeOptions: () => options(['全部', 0], [' 差旅申请单', 1], [' 借款申请单', 3], ['差旅报销单', 4], ['日常报销单', 5], ['还款申请单', 9]),
  hasTabs: false,
  allBills: ({ type, complete, keyword, Page }) =>
    askNew({ completeStatus: complete, IsManager: false, ExpenseTypes: type ? [type] : undefined, SerialNo: keyword, Page }),
  myLoans: ({ statuses, Page }) => askNew({ ExpenseStatus: statuses, BigExpenseType: loans, ExpenseTypes: [loans], Page }),
  openLoans: ({ memberId, Page }) => askNew({ ...openLoanSearch.new, ReimbursementMemberId: memberId, Page }),
  applications: ({ types, keyword, Page }, config) =>
    askNew({ bigExpenseType: applications, expenseTypes: types, expenseStatus: approved, SerialNo: keyword, Page }, config),
}
