import { beforeEach, expect, test, vi } from 'vitest'
import { openPage } from '@/kit/page'
import { GetFinanceTripReason } from '@/common/endpoints/costs/financeReasons'
import { FinanceReasonPickerPage } from '@/mixins/costs/financeReasons'
import { projectPicker, reasonPicker } from '@/mixins/pickers/department'
import { pickerPage } from '@/mixins/pickers/picker'
import { enterPage, startService } from '../../../service/testing'
import { ProjectPickerPage } from '../order/ProjectPickerPage'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
  service.signIn('traveller')
})

test.each([false, true])('a finance reason is searched and handed over (empty notice at once: %s)', async (atOnce) => {
  const taken = vi.fn()
  const form = openPage(() => ({ choose: pickerPage(reasonPicker, 'reason', taken) }))
  form.choose(undefined, { productType: 5, checkReasonId: 502 })
  const page = enterPage(() => FinanceReasonPickerPage({ tellsEmptyAtOnce: atOnce }))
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
  await form.fire('show')
  expect(taken.mock.calls).toEqual([[{ id: 518, reason: '其他公务' }]])
})

test('a project is found by its exact letters', async () => {
  const taken = vi.fn()
  const form = openPage(() => ({ choose: pickerPage(projectPicker, 'project', taken) }))
  form.choose()
  const page = enterPage(ProjectPickerPage)
  await page.fire('show')
  page.keyWord = 'erp'
  expect(page.showList).toEqual([])
  page.keyWord = 'ERP'
  page.choose(page.showList[0]!)
  await form.fire('show')
  expect(taken.mock.calls).toEqual([[{ selectId: 303, selectName: 'ERP升级', selectType: 3 }]])
})
