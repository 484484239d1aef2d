import type { PageAddress } from '@/kit/page'
import type { ApprovalItem, ApprovalListParams } from '@/common/endpoints/approval/lists'
import { learnUnlessRefused } from '@/common/members/answers'
import { getCustomerIndexInfo } from '@/common/members/customer'
import { pick } from '@/common/utils/pick'
import { ITEM_MAP, type ItemMap, plainLayouts } from './items'
import { type TypeGroup, types } from './types'

type BillQuery = (bill: ApprovalItem) => Record<string, string | number | undefined>

type Params = Pick<ApprovalListParams, 'EliminateBillTypeList' | 'IsNewExpense'>

/** What tells the three inboxes apart. */
export interface Inbox {
  copiedTab: string
  typeData: TypeGroup[]
  itemMap: ItemMap
  params(): Params | Promise<Params>
  /** The approval pages by item key; an item without one opens nothing. */
  orderPages: Partial<Record<string, PageAddress>>
  /** The order's page is told the chosen filter. */
  passesFilter: boolean
  billPages: Partial<Record<string, [page: PageAddress, query: BillQuery]>>
  /** ms between reaching the end and asking for more. */
  pause: number
  /** The footer when all rows are in, and when the user has then scrolled to the end. */
  endTexts: [arrived: string, reached: string]
  loadingText?: string
  showEvent?: 'refreshCommonlyUsedList'
}

const orderPages: Inbox['orderPages'] = {
  11: '/pages/order2.0/hotel/approval',
  15: '/pages/order2.0/flight/approval',
  16: '/pages/order2.0/train/approval',
}
const billRoutes = {
  travelApplication: '/pages/bill/TravelApplyBillDetail',
  dailyApplication: '/pages/bill/DailyApplyBillDetail',
  loan: '/pages/bill/LoanApplyBillDetail',
  reimbursement: '/pages/bill/ReimbursementBillDetail',
  payment: '/pages/bill/PaymentBillDetail/PaymentBillDetail',
  subsidyReport: '/pages/bill/subsidy-v3/subsidy-detail',
} as const

const bySerialNo: BillQuery = bill => ({ BillSerialNo: bill.OrderSerialNo })
const byOrderId: BillQuery = bill => ({ orderId: bill.OrderSerialNo })
const withType: BillQuery = bill => ({ ...bySerialNo(bill), billType: bill.ProductType })

const everything = { caption: '', entries: [types.all] }
const applications = [types.travelApplication, { ...types.dailyApplication, isNewExpense: false }, types.loan]
const reimbursements = { caption: '报销单', entries: [types.travelReimbursement, types.dailyReimbursement] }
const orders = { caption: '订单', entries: [types.orders] }

const olderBills = pick(ITEM_MAP, [21, 22, 23, 24, 25, 27, 210])
const olderOrders: ItemMap = {
  11: ITEM_MAP[11],
  15: { ...ITEM_MAP[15], secondName: false },
  16: { ...ITEM_MAP[16], formatKey: undefined },
}

export const approvalList: Inbox = {
  copiedTab: '通知我的',
  typeData: [
    everything,
    {
      caption: '申请单',
      entries: [
        ...applications,
        { ...types.payment, isNewExpense: false },
        { ...types.repayment, isNewExpense: true, isZVFinancial: true },
      ],
    },
    reimbursements,
    orders,
    { caption: '报备表', entries: [types.subsidyReport] },
  ],
  itemMap: ITEM_MAP,
  params: () => ({ EliminateBillTypeList: [11] }),
  orderPages: { ...orderPages, 17: '/pages/order2.0/car/approval' },
  passesFilter: true,
  billPages: {
    21: [billRoutes.travelApplication, withType],
    22: [billRoutes.dailyApplication, withType],
    23: [billRoutes.loan, withType],
    24: [billRoutes.reimbursement, withType],
    25: [billRoutes.reimbursement, withType],
    27: [billRoutes.payment, withType],
    29: ['/pages/bill/repaymentApplication/detail', withType],
    210: [billRoutes.subsidyReport, bill => ({ ...withType(bill), month: bill.ReportMonth, memberId: bill.BookMemberId })],
  },
  pause: 0,
  endTexts: ['没有更多了', '没有更多了!'],
  showEvent: 'refreshCommonlyUsedList',
}

export const expenseTodo: Inbox = {
  copiedTab: '抄送我的',
  typeData: [
    everything,
    { caption: '申请单', entries: [...applications, { ...types.repayment, isNewExpense: true }] },
    reimbursements,
    orders,
  ],
  itemMap: { ...olderOrders, ...olderBills, 29: ITEM_MAP[29] },
  params: async () => ({ IsNewExpense: !!(await learnUnlessRefused(getCustomerIndexInfo)).IsUserNewExpense }),
  orderPages,
  passesFilter: false,
  billPages: {
    23: ['/pages/expenseControl/LoanApplyBillDetail', byOrderId],
    24: ['/pages/expenseControl/ReimbursementBillDetail', withType],
    25: ['/pages/expenseControl/ReimbursementBillDetail', withType],
    29: ['/pages/expenseControl/RePaymentBillDetail', withType],
  },
  pause: 360,
  endTexts: ['没有更多了', '没有更多了'],
  showEvent: 'refreshCommonlyUsedList',
}

export const classicTodo: Inbox = {
  copiedTab: '抄送我的',
  typeData: [{
    caption: '',
    entries: [
      types.all,
      types.travelApplication,
      types.dailyApplication,
      types.loan,
      types.payment,
      ...reimbursements.entries,
      types.orders,
      types.subsidyReport,
    ],
  }],
  itemMap: {
    ...olderOrders,
    ...Object.fromEntries(Object.entries(olderBills).map(([key, layout]) => [key, { ...layout, hidesPrice: true }])),
    ...plainLayouts,
  },
  params: approvalList.params,
  orderPages,
  passesFilter: true,
  billPages: {
    21: [billRoutes.travelApplication, bySerialNo],
    22: [billRoutes.dailyApplication, bySerialNo],
    23: [billRoutes.loan, byOrderId],
    24: [billRoutes.reimbursement, withType],
    25: [billRoutes.reimbursement, withType],
    27: [billRoutes.payment, withType],
    210: [billRoutes.subsidyReport, bill => ({ month: bill.ReportMonth, memberId: bill.BookMemberId, serialNo: bill.OrderSerialNo })],
  },
  pause: 360,
  endTexts: ['', '没有更多数据了!'],
  loadingText: '加载中...',
}
