import { navigateTo, type PageAddress } from '@/kit/page'
import type { CollectionAccount } from '../endpoints/bills/accounts'
import { globalData } from '../globalData'
import { whenKnown } from '../members/answers'
import { getCustomerIndexInfo } from '../members/customer'
import {
  type AccountBookCost,
  addReimbursementApplyBill,
  eidtReimbursementApplyBill,
  getReimbursementApplyBillIndex,
  resetReimbursementApplyBill,
} from './reimbursementDraft'
import { changeSettings } from '../settings'

declare module '../globalData' {
  interface GlobalData {
    /** Costs that the member has chosen for a new claim. */
    reimbursementCostList?: AccountBookCost[]
    /** Loans that the bill pays back. */
    loanBillList?: unknown[]
    /** Who gets the money. */
    CustomerCollectionInfo?: CollectionAccount
  }
}
declare module '../settings' {
  interface Settings {
    /** A choice that the simple pickers leave for the page that opened them. */
    costCenter?: { productType?: number, selectId?: number, selectName?: string, selectType?: number }
    projectCenter?: Settings['costCenter']
  }
}

/** Where a bill begins: at a home, in the account book with costs chosen there, or at another bill. */
export type BillOrigin = 'index' | 'costBook' | 'billCost' | 'bill'

const travelClaim = 4
const dailyClaim = 5
const companyClaim = 8

/** Clears the data left over from earlier bills. */
export function clearSettings(from: BillOrigin) {
  Object.assign(globalData, {
    IdentifyImageList: [],
    CustomerCollectionInfo: {},
    ...(!['bill', 'billCost'].includes(from) && { reimbursementCostList: [] }),
    ...(from !== 'bill' && { loanBillList: [] }),
  })
  changeSettings({ costCenter: {}, projectCenter: {} })
}

/** Opens the page on which a bill of this type is written, in the member's expense module. */
export const applyBill = (billType: number, from: BillOrigin) =>
  whenKnown(getCustomerIndexInfo, ({ IsUserNewExpense }) => openForm(billType, from, IsUserNewExpense ? 'expenseControl' : 'bill'))

function openForm(billType: number, from: BillOrigin, folder: 'expenseControl' | 'bill') {
  clearSettings(from)
  if (from === 'index') resetReimbursementApplyBill()
  if ([travelClaim, dailyClaim, companyClaim].includes(billType)) addReimbursementApplyBill(billType, globalData.reimbursementCostList)
  if ([travelClaim, dailyClaim].includes(billType)) linkCostApplication()

  const forms: Partial<Record<number, PageAddress>> = {
    1: '/pages/bill/CreateTravelApplyBill',
    2: '/pages/bill/CreateDailyApplyBill',
    3: `/pages/${folder}/CreateLoanApplyBill`,
    [travelClaim]: `/pages/${folder}/CreateReimbursementBill?billType=${travelClaim}`,
    [dailyClaim]: `/pages/${folder}/CreateReimbursementBill?billType=${dailyClaim}`,
    7: '/pages/bill/CreatePaymentBill/CreatePaymentBill',
    [companyClaim]: '/pages/bill/CorporateReimbursementBill/create',
    9: '/pages/expenseControl/CreateRepayBill/CreateRepayBill',
  }
  const page = forms[billType]
  if (page) navigateTo(page)
}

/** Adds the travel applications of the chosen costs to the claim. */
function linkCostApplication() {
  const cost = globalData.reimbursementCostList?.find(({ ApplySerialNo }) => ApplySerialNo)
  if (!cost) return
  globalData.reimbursementCostList = []
  const own = { Name: cost.CostCenter, Id: cost.CostCenterId, Type: cost.CostCenterType }
  const { Name, Id, Type } = cost.ApplyCostCenter?.Id ? cost.ApplyCostCenter : own
  eidtReimbursementApplyBill(getReimbursementApplyBillIndex(), {
    BillSerialNo: cost.ApplySerialNo || '',
    BillType: cost.ApplyBillType ?? 0,
    NotWriteOffAmount: cost.NotWriteOffAmount,
    ApplyCostCenter: Name,
    ApplyCostCenterId: Id,
    ApplyCostCenterType: Type,
  })
}
