import { expect, test } from 'vitest'
import { openPage, pages } from '@/kit/page'
import { changeSettings, GetSettings } from '@/common/settings'
import { startService } from '../../../service/testing'
import { DepartmentListPage } from './DepartmentListPage'

test.each([
  [{}, 'travelTepItem', 6],
  [{ source: '1', isSelf: '1' }, 'financeDepItem', 1],
] as const)('%o hands a department over in %s and goes back once', async (query, field, count) => {
  startService().signIn('traveller')
  changeSettings({ [field]: { selectId: 11 } })
  openPage(() => ({}))
  const before = [...pages]
  const page = openPage(DepartmentListPage, query)
  await page.fire('load')
  expect([page.list.rows.length, page.list.rows.filter(page.isChosen).length]).toEqual([count, 1])

  page.choose(page.list.rows[0]!)
  page.choose(page.list.rows[0]!)
  expect(GetSettings()).toMatchObject({ [field]: { selectId: 11, selectName: '产品部', selectType: 1 }, isCostcenterBack: true })
  expect([...pages]).toEqual(before)
})
