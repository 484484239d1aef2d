import { computed } from 'vue'
import type { PageAddress } from '@/kit/page'
import type { QueryValues } from '@/kit/query'
import { applyBill } from '@/common/travel/applyBill'
import { type AccountBook, GetMyAccountBook } from '@/common/endpoints/bills/accountBook'
import { GetMyAccountBook as GetExpenseAccountBook } from '@/common/endpoints/expenseControl/expenses'
import { whenKnown } from '@/common/members/answers'
// At once: what is fetched ahead holds much more.
import { learn } from '@/common/members/asking'
import { getCustomerIndexInfo } from '@/common/members/customer'
import { failureText, succeeded } from '@/common/refusals'
import { askForMember } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { useHomeStore } from '@/common/store/home'
import { UploadImage } from '@/common/upload'
import type { Known } from '@/mixins/common/known'
import { checkFeePower, toPageByUrl, unlessRefused } from './entries'

/** The member's expenses, and the ways to claim them. */
export function homeBills() {
  const home = useHomeStore()
  return {
    myLoadAmount: computed(() => home.accountBook?.MyLoanAmount ?? 0),
    myCostAmount: computed(() => home.accountBook?.MyCostAmount ?? 0),
    myReimbursementAmount: computed(() => home.accountBook?.ReimbursementAmount ?? 0),
    accountBook: {
      get value() { return GetSettings().isLogin ? home.accountBook : {} },
      get failure() { return home.accountBookFailure },
      load: getFee,
    } as Known<AccountBook>,
    getFee,
    goToBill,
    goToLoan,
    goToAccountBookIndex,
    uploadInvoice,
  }
}

let latest = 0
export async function getFee() {
  if (!GetSettings().isLogin) return
  const run = ++latest
  const answer = await askAccountBook().then(
    accountBook => ({ accountBook, accountBookFailure: undefined }),
    error => ({ accountBookFailure: failureText(error) }),
  )
  if (run === latest) useHomeStore().setHome(answer)
}

export async function askAccountBook(): Promise<AccountBook> {
  const { IsUserNewExpense } = await learn(getCustomerIndexInfo)
  if (IsUserNewExpense) return succeeded(await askForMember(GetExpenseAccountBook, {})).Data ?? {}
  return succeeded(await askForMember(GetMyAccountBook, {})).Result ?? {}
}

/** 0 opens the list of bills, any other type a new one. */
function goToBill(type: number) {
  if (!checkFeePower()) return
  return unlessRefused(() =>
    type ? applyBill(type) : toExpenses('/pages/expenseControl/expenseBillList', '/pages/bill/billList/billList'))
}

/** The enterprise's new expense module has pages of its own. */
const toExpenses = (newPage: PageAddress, classicPage: PageAddress, query?: QueryValues) =>
  whenKnown(getCustomerIndexInfo, ({ IsUserNewExpense }) => toPageByUrl(IsUserNewExpense ? newPage : classicPage, query))

function goToLoan() {
  if (!checkFeePower()) return
  const { accountBook } = useHomeStore()
  const { NotWriteOffAmount: notWriteOffAmount = 0, WriteOffAmount: writeOffAmount = 0 } = accountBook ?? {}
  const query = accountBook ? { notWriteOffAmount, writeOffAmount } : {}
  return toExpenses('/pages/expenseControl/myLoan', '/pages/bill/accountBook/myLoan/myLoan', query)
}

/** 0 unclaimed costs, 1 costs being reimbursed */
function goToAccountBookIndex(type: number) {
  if (checkFeePower()) return toExpenses('/pages/expenseControl/costList', '/pages/bill/accountBook/index/index', { type })
}

/** A picture of an invoice, to be read by the service: 1 taken now, 2 from the album. */
async function uploadInvoice(kind: number) {
  if (!checkFeePower()) return
  await unlessRefused(() =>
    UploadImage(kind === 1 ? 'camera' : 'album', 'compressed', 1, '/pages/bill/invoiceIdentify/invoiceIdentify?from=index'))
}
