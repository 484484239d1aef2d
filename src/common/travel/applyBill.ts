import { navigateTo, type PageAddress } from '@/kit/page'
import { whenKnown } from '../members/answers'
import { getCustomerIndexInfo } from '../members/customer'
import { type AccountBookCost, firstCosts } from './reimbursementDraft'

/** Opens the page on which a bill of this type is written, in the member's expense module. A claim may begin with `costs`. */
export const applyBill = (billType: number, costs?: AccountBookCost[]) =>
  whenKnown(getCustomerIndexInfo, ({ IsUserNewExpense }) => {
    const page = formOf(billType, IsUserNewExpense ? 'expenseControl' : 'bill')
    if (page) firstCosts.give(costs, () => navigateTo(page))
  })

function formOf(billType: number, folder: 'expenseControl' | 'bill') {
  const forms: Partial<Record<number, PageAddress>> = {
    1: '/pages/bill/CreateTravelApplyBill',
    2: '/pages/bill/CreateDailyApplyBill',
    3: `/pages/${folder}/CreateLoanApplyBill`,
    4: `/pages/${folder}/CreateReimbursementBill?billType=4`,
    5: `/pages/${folder}/CreateReimbursementBill?billType=5`,
    7: '/pages/bill/CreatePaymentBill/CreatePaymentBill',
    8: '/pages/bill/CorporateReimbursementBill/create',
    9: '/pages/expenseControl/CreateRepayBill/CreateRepayBill',
  }
  return forms[billType]
}
