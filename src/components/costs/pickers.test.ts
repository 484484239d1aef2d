import { beforeEach, expect, test } from 'vitest'
import { openPage } from '@/kit/page'
import { GetFinanceTripReason } from '@/common/endpoints/costs/financeReasons'
import { changeSettings, GetSettings } from '@/common/settings'
import { FinanceReasonPickerPage } from '@/mixins/costs/financeReasons'
import { startService } from '../../../service/testing'
import { ProjectPickerPage } from '../order/ProjectPickerPage'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
  service.signIn('traveller')
})

test.each([false, true])('a finance reason is searched and handed over (empty notice at once: %s)', async (atOnce) => {
  const page = openPage(() => FinanceReasonPickerPage({ tellsEmptyAtOnce: atOnce }), { productType: '5', checkReasonId: '502' })
  const loading = page.fire('load')
  expect(page.showsEmpty).toBe(atOnce)
  await loading
  expect([page.list.rows.length, page.list.rows.filter(page.isSelect)]).toMatchObject([15, [{ reason: '项目实施' }]])

  await page.search('没有的')
  expect([page.list.rows, page.showsEmpty]).toEqual([[], false])
  const arrive = service.slow(GetFinanceTripReason.address)
  const late = page.search('会议')
  await page.search('其他')
  arrive()
  await late
  expect(page.list.rows).toHaveLength(1)
  page.choose(page.list.rows[0]!)
  expect(GetSettings()).toMatchObject({ FinanceReason: { id: 518, reason: '其他公务' }, isCostcenterBack: true })
})

test('a project is found by its exact letters and written into the held record', async () => {
  changeSettings({ costCenter: { productType: 6, selectId: 1, selectType: 1 } })
  const page = openPage(ProjectPickerPage)
  await page.fire('show')
  page.keyWord = 'erp'
  expect(page.showList).toEqual([])
  page.keyWord = 'ERP'
  page.choose(page.showList[0]!)
  expect(GetSettings().costCenter).toEqual({ productType: 6, selectId: 303, selectName: 'ERP升级', selectType: 3 })
})
