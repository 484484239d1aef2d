import { beforeEach, describe, expect, test, vi } from 'vitest'
import { openPage, type PageAddress } from '@/kit/page'
import { GetEnterpriseConfigs } from '@/common/endpoints/enterprise/config'
import { GetMyCostCenter, SearchDepartmentOrProject } from '@/common/endpoints/enterprise/costCenters'
import { linkedColumns } from '@/componentsV3/common/nv-roller/linkedColumns'
import { costCenterPicker, ownCostCenterPicker, type PickedItem } from '@/mixins/pickers/department'
import { pickerPage } from '@/mixins/pickers/picker'
import { projectsOf } from '../../../../service/subjects/costs/records'
import { enterPage, ok, okFields, openShown, refuse, startService } from '../../../../service/testing'
import { formatAmountInput } from './amount'
import { CostCenterPickerPage, CostCenterSearchPage, ExpenseProjectBelongPage } from './costCenterPickers'
import { dayColumns, openingDay } from './days'

test.each([
  ['12.345', '12.34'], ['0012', '0012'], ['7.', '7.'], [' ￥12元', '12'],
  ['.5', '0.5'], ['12。5', '12.5'], ['1２3．５', '123.5'], ['1,234.56', '1234.56'], ['1，234', '1234'],
  ...['1.234,56', '1e3', '-50', '1.2.3', '1,2', 'abc', '12a', '5万', '3.5万元', '..5', ''].map(typed => [typed, '']),
])('the amount %s becomes %s', (typed, cleaned) => expect(formatAmountInput(typed)).toBe(cleaned))

test('the day roller stays within its bounds and knows the length of a month', async () => {
  const bounds = ['2027-11-20', '2028-03-05'] as const
  const roller = linkedColumns(() => dayColumns(...bounds))
  const ranges = () => roller.wheels.map(({ entries }) => `${entries[0]!.value}-${entries.at(-1)!.value}`)
  await roller.start(openingDay('2026-03-16', ...bounds))
  expect([ranges(), roller.chosen.map(({ value }) => value)]).toEqual([['2027-2028', '11-12', '20-30'], [2027, 11, 20]])
  await roller.start([2028, 2, 1])
  expect(ranges()).toEqual(['2027-2028', '1-3', '1-29'])
  await roller.turn(1, 3)
  expect(ranges()[2]).toBe('1-5')
})

describe('cost centres', () => {
  let service: ReturnType<typeof startService>
  let member: ReturnType<typeof service.signIn>
  beforeEach(() => {
    service = startService()
    member = service.signIn('traveller')
    openPage(() => ({}))
  })

  /** Opens a picker as a row of a form does, and gives what the row gets. */
  function openFor<Logic extends object>(logic: () => Logic, address: PageAddress, current?: PickedItem, query = {}) {
    const taken = vi.fn()
    const form = openPage(() => ({ choose: pickerPage(address, 'row', taken) }))
    form.choose(current, query)
    const page = enterPage(logic)
    async function chosen() {
      await form.fire('show')
      return taken.mock.lastCall?.[0]
    }
    return Promise.all([page.fire('load'), page.fire('show')]).then(() => ({ page, chosen }))
  }

  test.each([
    [{}, { selectId: 11, selectType: 1 }],
    [{ type: 3 }, { selectId: 11, selectType: null }],
    [{ financeType: 1 }, { selectId: 11 }],
    [{ financeType: 2, isSelf: 1 }, { selectId: 301, selectType: 2 }],
  ])('opened with %o it ticks what its row holds, and hands its choice over', async (query, found) => {
    const key = { Id: '7', CustomerId: 'someone' }
    // Another call may have told the id as a text.
    const current = { selectId: String(found.selectId) as never, ...key }
    const { page, chosen } = await openFor(CostCenterSearchPage, costCenterPicker, current, query)
    expect(page.list.rows.filter(page.isChosen)).toEqual([page.list.rows[0]])
    page.choose(page.list.rows[0]!)
    expect(await chosen()).toMatchObject({ ...found, ...key })
  })

  test('an enterprise with projects only; a page that failed is asked for again', async () => {
    member.enterprise.configs[36] = '2'
    projectsOf(service.world, member.enterprise).push(...Array.from({ length: 12 }, (_, id) => ({ ProjectId: id, ProjectName: `项目${id}` })))
    const page = await openShown(CostCenterSearchPage)
    expect([page.tabList.map(({ title }) => title), page.placeholder, page.canAddProject]).toEqual([['项目搜索'], '搜索项目名称', true])
    service.failNext(SearchDepartmentOrProject.address)
    await page.fire('reachBottom')
    expect(page.list.rows).toHaveLength(15)
    await page.fire('reachBottom')
    expect([page.list.rows.length, page.list.status]).toEqual([18, 'noMore'])
  })

  test('departments are all listed, whether they come in pages or at once', async () => {
    const departments = Array.from({ length: 20 }, (_, id) => ({ DepartmentId: id, DepartmentName: `部门${id}` }))
    const answer = (DepartmentList: typeof departments) => service.answerNext(
      SearchDepartmentOrProject.address, okFields({ DepartmentList, PageInfo: { Index: 1, Size: 15, Amount: 2 } }))
    const shown: unknown[] = []
    for (const pages of [[departments.slice(0, 15), departments.slice(15)], [departments]]) {
      answer(pages[0]!)
      const page = await openShown(CostCenterSearchPage)
      if (pages[1]) answer(pages[1])
      await page.fire('reachBottom')
      shown.push(page.list.rows.length)
    }
    expect(shown).toEqual([20, 20])
  })

  test('the plain picker hides departments that are not offered', async () => {
    const { page, chosen } = await openFor(CostCenterPickerPage, ownCostCenterPicker, { selectId: 302 }, { type: 2 })
    await page.search('')
    expect([page.list.rows.find(page.isChosen)?.selectName, service.calls(GetMyCostCenter.address).length]).toEqual(['智慧园区二期', 1])
    page.choose(page.list.rows[0]!)
    expect(await chosen()).toMatchObject({ selectId: 301, selectType: 2 })

    expect((await openShown(CostCenterPickerPage)).showsDepartments.value).toBe(true)
    service.answerNext(GetEnterpriseConfigs.address, ok({ IsValid: true, ConfigValue: [2] }))
    expect((await openShown(CostCenterPickerPage)).showsDepartments.value).toBe(false)
    service.answerNext(GetEnterpriseConfigs.address, refuse('暂无权限'))
    expect(await openShown(CostCenterPickerPage)).toMatchObject({ showsDepartments: { failure: '暂无权限' }, list: { isEmpty: false } })
  })

  test('an attribution that was searched for goes back', async () => {
    const { page, chosen } = await openFor(ExpenseProjectBelongPage, '/pages/expenseControl/components/projectBelong')
    await page.search('交付')
    page.choose(page.list.rows[0]!)
    expect(await chosen()).toEqual({ Id: 702, Code: 'XM002', Name: '客户交付', ShowName: 'XM002-客户交付' })
  })
})
