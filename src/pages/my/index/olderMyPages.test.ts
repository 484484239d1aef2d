import { beforeEach, expect, test } from 'vitest'
import { openPage } from '@/kit/page'
import { getConsumptionDetails } from '@/common/endpoints/member/budget'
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
  expect(budget.budgetInfo).toMatchObject({ budgetAmount: 8000, availableAmount: 3081.9 })
  const arrive = service.slow(getConsumptionDetails.address)
  const late = budget.getBudgetData(0).catch(() => {})
  await budget.getBudgetData(1)
  arrive()
  await late
  expect([budget.currentIndex, budget.noBudget, budget.hasFailed]).toEqual([1, true, false])
})

test('December is followed by January; a refused budget opens no popup', async () => {
  const page = openPage(MyPage)
  expect(page.budget.budgetTypes).toMatchObject([{ year: 2026, month: 12 }, { year: 2027, month: 1 }])
  service.answerNext(getConsumptionDetails.address, refuse('预算服务维护中'))
  await expect(page.checkItem('ysed')).rejects.toMatchObject({ message: '预算服务维护中' })
  expect(page.popups.ysed).toBe(false)
  await page.checkItem('ysed')
  expect(page.popups.ysed).toBe(true)
})
