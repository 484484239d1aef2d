import { beforeEach, expect, test } from 'vitest'
import { openPage } from '@/kit/page'
import { setClock } from '@/common/clock'
import { getConsumptionDetails } from '@/common/endpoints/member/budget'
import { GetCustomerIndexInfo } from '@/common/endpoints/member/profile'
import { globalData } from '@/common/globalData'
import { refuse, startService } from '../../../../service/testing'
import { MyIndexPage, MyPage } from './olderMyPages'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService({ now: '2026-12-31 10:00' })
  service.signIn('consultant')
  globalData.clockLag = service.world.clock.now().diff()
})

test('a late budget does not land under the other tab', async () => {
  const { budget, fire } = openPage(MyIndexPage)
  await fire('show')
  expect(budget.info.value).toMatchObject({ budgetAmount: 8000, availableAmount: 3081.9 })
  const arrive = service.slow(getConsumptionDetails.address)
  const late = budget.getBudgetData(0)
  await budget.getBudgetData(1)
  arrive()
  await late
  expect([budget.currentIndex, budget.info.value, budget.info.failure]).toEqual([1, null, undefined])
})

test('December is followed by January; a refused budget says why', async () => {
  const page = openPage(MyPage)
  expect(page.budget.budgetTypes).toMatchObject([{ year: 2026, month: 12 }, { year: 2027, month: 1 }])
  service.answerNext(getConsumptionDetails.address, refuse('预算服务维护中'))
  await page.checkItem('ysed')
  expect([page.popups.ysed, page.budget.info.failure]).toEqual([true, '预算服务维护中'])
  await page.budget.getBudgetData()
  expect(page.budget.info).toMatchObject({ value: { budgetAmount: 8000 }, failure: undefined })
})

test('a page that stays open until the new year shows January', async () => {
  const page = openPage(MyIndexPage)
  await page.fire('load')
  await page.fire('show')
  const arrive = service.slow(getConsumptionDetails.address)
  service.world.clock.set('2027-01-01 00:00:05')
  setClock('2027-01-01 00:00:05')
  const shown = page.fire('show')
  expect([page.budget.budgetTypes[0], page.budget.info.value]).toEqual([{ title: '本月预算', year: 2027, month: 1 }, undefined])
  arrive()
  await shown
  const months = service.calls(getConsumptionDetails.address).map(({ url }) => /year=\d+&month=\d+/.exec(url)?.[0])
  expect(months).toEqual(['year=2026&month=12', 'year=2027&month=1'])
  expect(service.calls(GetCustomerIndexInfo.address)).toHaveLength(2)
  await page.fire('show')
  expect(service.calls(GetCustomerIndexInfo.address)).toHaveLength(2)
})
