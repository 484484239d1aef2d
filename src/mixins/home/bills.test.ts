import { beforeEach, expect, test } from 'vitest'
import { addressOf, currentPage } from '@/kit/page'
import { phone } from '@/kit/phone'
import { GetMyAccountBook } from '@/common/endpoints/expenseControl/expenses'
import { GetCustomerIndexInfo } from '@/common/endpoints/member/customerIndex'
import { changeSettings } from '@/common/settings'
import { useHomeStore } from '@/common/store/home'
import { costTotalsOf } from '../../../service/subjects/accountBook/store'
import { refuse, startService } from '../../../service/testing'
import { homeBills } from './bills'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
})
const bills = () => homeBills()
const address = () => addressOf(currentPage()!)

test.each([
  [true, [
    '/pages/expenseControl/expenseBillList',
    '/pages/expenseControl/CreateLoanApplyBill',
    '/pages/expenseControl/myLoan?notWriteOffAmount=1500&writeOffAmount=500',
    '/pages/expenseControl/costList?type=1',
  ]],
  [false, [
    '/pages/bill/billList/billList',
    '/pages/bill/CreateLoanApplyBill',
    '/pages/bill/accountBook/myLoan/myLoan?notWriteOffAmount=1500&writeOffAmount=500',
    '/pages/bill/accountBook/index/index?type=1',
  ]],
])('the new expense module (%s) has pages of its own', async (IsUserNewExpense, addresses) => {
  const { MyCostAmount } = costTotalsOf(service.world, service.signIn('traveller'))
  changeSettings({ IsUserNewExpense })
  const { goToBill, goToLoan, goToAccountBookIndex, getFee, myCostAmount } = bills()
  await getFee()
  expect([myCostAmount.value, service.calls(GetMyAccountBook.address).length]).toEqual([MyCostAmount, Number(IsUserNewExpense)])
  const opened = [() => goToBill(0), () => goToBill(3), goToLoan, () => goToAccountBookIndex(1)].map((open) => {
    open()
    return address()
  })
  expect(opened).toEqual(addresses)
})

test('entries are for members whom the service knows', async () => {
  bills().goToLoan()
  expect(address()).toBe('/pages/loginAndRegister/login/login')
  service.signIn('traveller')
  useHomeStore().setHome({ customerError: '贵公司的服务已到期' })
  phone.pickImages = () => Promise.reject(new Error('must not ask'))
  for (const tap of [() => bills().goToBill(3), () => bills().uploadInvoice(2)]) {
    service.answerNext(GetCustomerIndexInfo.address, refuse('贵公司的服务已到期'))
    await expect(tap()).rejects.toMatchObject({ Msg: '贵公司的服务已到期' })
  }
  expect(address()).toBe('/pages/loginAndRegister/login/login')
})

test('a refresh that fails takes away nothing that he has read', async () => {
  const { MyCostAmount } = costTotalsOf(service.world, service.signIn('traveller'))
  changeSettings({ IsUserNewExpense: true })
  const { accountBook, getFee, myCostAmount } = bills()
  for (const failure of [undefined, '网络异常，请检查网络']) {
    await getFee()
    expect([myCostAmount.value, accountBook.value, accountBook.failure]).toEqual([MyCostAmount, expect.anything(), failure])
    service.failNext(GetMyAccountBook.address)
  }
})
