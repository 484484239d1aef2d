import { beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { currentPage, navigateTo, openPage } from '@/kit/page'
import { GetCustomerIndexInfo } from '@/common/endpoints/member/customerIndex'
import { GetUserBindInfo } from '@/common/endpoints/payment/alipay'
import { GetEnterpriseBonusPointsOpenStatus } from '@/common/endpoints/points/points'
import { learn } from '@/common/members/asking'
import { getCustomerIndexInfo } from '@/common/members/customer'
import { changeAccount } from '@/common/members/login'
import { getPointOpenStatus } from '@/common/members/pointsStatus'
import { tellRefusal } from '@/common/refusals'
import { changeSettings, GetSettings } from '@/common/settings'
import { applyBill } from '@/common/travel/applyBill'
import { aliPayBindCheckMixin } from '@/mixins/payment/aliPayBindCheck'
import { refuse, startService } from '../../../service/testing'

const { address } = GetCustomerIndexInfo
const newModule = 'pages/expenseControl/CreateLoanApplyBill'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
  service.signIn('traveller')
  changeSettings({ IsUserNewExpense: undefined })
  openPage(() => ({}))
})

const tapLoan = async () => applyBill(3)

test('a tap that hangs on an unknown answer asks for it, and never takes its absence as "no"', async () => {
  for (const fail of [() => service.failNext(address), () => service.answerNext(address, refuse('系统繁忙'))]) {
    fail()
    await tapLoan().catch(tellRefusal)
    expect([dialogs.toast?.title, currentPage()!.route]).toEqual([expect.stringMatching(/网络异常|系统繁忙/), 'pages/test'])
  }
  await tapLoan()
  expect([currentPage()!.route, service.calls(address).length]).toEqual([newModule, 3])
})

test('who needs an answer that is under way waits for it; without one he may soon ask anew', async () => {
  const arrive = service.slow(address)
  void getCustomerIndexInfo()
  const learning = learn(getCustomerIndexInfo)
  arrive()
  expect([(await learning).IsUserNewExpense, service.calls(address).length]).toEqual([true, 1])

  vi.useFakeTimers()
  changeSettings({ IsUserNewExpense: undefined })
  service.slow(address)
  const tapped = tapLoan().catch(tellRefusal)
  await vi.advanceTimersByTimeAsync(10_000)
  await tapped
  expect(dialogs.toast?.title).toBe('网络异常，请检查网络')
  vi.useRealTimers()
  await tapLoan()
  expect(currentPage()!.route).toBe(newModule)
})

test('whoever has gone elsewhere meanwhile is left alone', async () => {
  const arrive = service.slow(address)
  const tapped = tapLoan()
  navigateTo('/pages/order3.0/triplist')
  arrive()
  await tapped
  expect(currentPage()!.route).toBe('pages/order3.0/triplist')
})

test('another enterprise\'s answers are unknown', () => {
  const known = { IsUserNewExpense: true, openFinanceSystem: 1, isOpenBonusPoints: 1, haveScgyModule: true }
  changeSettings({ ...known, enterpriseContractStatus: true })
  changeAccount(GetSettings().Customers![1]!, {})
  expect([...Object.keys(known), 'enterpriseContractStatus'].filter(field => field in GetSettings())).toEqual([])
})

test('a refusal asks again first: he may have been bound since', async () => {
  changeSettings({ IsUserNewExpense: true, DebitType: 6, enterpriseContractStatus: true, enterpriseOpenStatus: 0, personalBindStatus: 0 })
  await aliPayBindCheckMixin().checkNeedBindALiPay()
  expect([service.calls(GetUserBindInfo.address).length, GetSettings().enterpriseOpenStatus]).toEqual([1, 1])
})

test('he reads why the service doesn\'t say whether points are open', async () => {
  service.answerNext(GetEnterpriseBonusPointsOpenStatus.address, refuse('积分系统维护中'))
  await getPointOpenStatus()
  expect(dialogs.toast?.title).toBe('积分系统维护中')
})
