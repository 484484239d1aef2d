import { expect, test, vi } from 'vitest'
import { openPage, pages } from '@/kit/page'
import { departmentPicker } from '@/mixins/pickers/department'
import { pickerPage } from '@/mixins/pickers/picker'
import { enterPage, startService } from '../../../service/testing'
import { DepartmentListPage } from './DepartmentListPage'

test('a department goes to the row that has asked for it, and the page closes once', async () => {
  startService().signIn('traveller')
  const taken = vi.fn()
  const form = openPage(() => ({ choose: pickerPage(departmentPicker, 'department', taken) }))
  const before = [...pages]
  form.choose({ selectId: 11 })
  const page = enterPage(DepartmentListPage)
  await page.fire('load')
  expect([page.list.rows.length, page.list.rows.filter(page.isChosen).length]).toEqual([6, 1])

  page.choose(page.list.rows[0]!)
  page.choose(page.list.rows[0]!)
  expect([...pages]).toEqual(before)
  await form.fire('show')
  expect(taken.mock.calls).toEqual([[{ selectId: 11, selectName: '产品部', selectType: 1 }]])
})
