import { beforeEach, expect, test, vi } from 'vitest'
import { nextTick, reactive } from 'vue'
import { dialogs } from '@/kit/dialogs'
import { currentPage, navigateBack, navigateTo, openPage, type Query } from '@/kit/page'
import { type CostItem, queryEnterpriseBelongApi, queryEnterpriseBelongPageApi } from '@/common/endpoints/costs/costModules'
import { changeSettings } from '@/common/settings'
import type { CostApplication, CostPerson } from '@/mixins/costs/costGroups'
import { checkCostModuleRequire, costModuleMixin } from '@/mixins/costs/costModule'
import { askedRow, chosenFor } from '@/mixins/pickers/picker'
import { enterPage, reloadPage, startService } from '../../../../service/testing'
import { CostModuleSelectPage, spellingsIn } from './CostModuleSelectPage'

const { address } = queryEnterpriseBelongApi
const chen = { CustomerId: 'a+b==', Id: 1, Name: '陈一鸣' }
const sun = { CustomerId: 'sun', Id: 2, Name: '孙悦' }

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
  service.signIn('traveller')
})

function openForm(...persons: CostPerson[]) {
  const form = reactive({ persons, instanceList: [] as CostApplication[] })
  const costs = openPage(() => costModuleMixin({ persons: () => form.persons, instanceList: () => form.instanceList }))
  const field = (code: string) => costs.showData.find(({ modelCode }) => modelCode === code)!
  const settled = () => nextTick(() => vi.waitFor(() => expect(costs.loading).toBe(false)))

  /** Taps the traveller's line and runs the picker that it has opened. */
  async function pick(code: string, line: number, ...names: string[]) {
    costs.handleMemberClick(field(code).members[line]!, field(code))
    const picker = enterPage(CostModuleSelectPage)
    await picker.fire('load')
    for (const name of names) picker.onItemClick(picker.list.rows.find(({ selectName }) => selectName === name)!)
    picker.handleSelectedBack()
    await costs.fire('show')
    await settled()
  }
  const stored = () => Object.fromEntries(costs.groups.map(({ modelCode, members }) =>
    [modelCode, members.map(({ memberName, items }) => `${memberName}:${items.map(({ selectName }) => selectName).join()}`)]))
  return { form, costs, field, settled, pick, stored }
}

async function openPicker(query: Query, current: CostItem[] = []) {
  askedRow.give({ row: 'costs', current }, () => navigateTo('/pages/bill/costModule/select', query))
  const picker = enterPage(CostModuleSelectPage)
  await picker.fire('load')
  return picker
}

const lastTrips = () => service.calls(address).at(-1)!.body.queryTripList

test('a cost centre brings its dependent field for that traveller alone, and choices outlast the new query', async () => {
  service.withoutGaps()
  const { costs, field, settled, pick, stored } = openForm(chen, sun)
  await settled()
  // Chosen while he still might.
  costs.updateData({ modelCode: 'budget', memberId: chen.CustomerId, selected: [{ selectName: '旧科目' }] })
  await pick('projectCenter', 1, 'ERP升级', '年度客户大会')
  await pick('costCenter', 0, '客户项目')
  expect(lastTrips()).toMatchObject([{ costCenterCode: 'CC-102' }, { costCenterCode: '' }])
  expect([costs.check(), dialogs.toast?.title]).toEqual([false, '请填写陈一鸣的客户名称'])

  costs.handleInput('云栖', field('client').members[0]!, field('client'))
  expect([costs.check(), field('budget'), field('costCenter').members[0]!.centerType]).toEqual([true, undefined, 1])
  expect(stored()).toEqual({
    costCenter: ['陈一鸣:客户项目', '孙悦:日常差旅'],
    client: ['陈一鸣:云栖'],
    projectCenter: ['陈一鸣:', '孙悦:ERP升级,年度客户大会'],
    budget: ['陈一鸣:项目成本', '孙悦:差旅费'],
  })
  await pick('costCenter', 0, '日常差旅')
  expect(stored().client).toBeUndefined()
})

test('each of two outside guests, who have no member id, is charged to his own project', async () => {
  const { settled, pick, stored } = openForm({ Id: 8, Name: '刘洋' }, { Id: 9, Name: '周敏' })
  await settled()
  await pick('projectCenter', 0, 'ERP升级')
  await pick('projectCenter', 1, '年度客户大会')
  expect(stored().projectCenter).toEqual(['刘洋:ERP升级', '周敏:年度客户大会'])
})

test('only other travellers or applications ask again, and the newest answer counts', async () => {
  service.withoutGaps()
  const arrive = service.slow(address)
  const { form, costs, settled, stored } = openForm(chen)
  form.persons = [{ ...chen }]
  await nextTick()
  expect(service.calls(address)).toHaveLength(1)

  form.persons = [sun, { Id: 9, Name: '刘洋' }]
  form.instanceList = [{ ProcessInstanceId: 'his', CustomerId: 'sun' }, { ProcessInstanceId: 'shared', TravelPassengers: [sun, {}] }]
  await settled()
  arrive()
  await vi.waitFor(() => expect(costs.isLoaded).toBe(true))
  expect(stored().costCenter).toEqual(['孙悦:日常差旅', '刘洋:日常差旅'])
  expect(lastTrips()).toMatchObject([{ tripExternalId: 'shared' }, { tripExternalId: '' }])

  changeSettings({ businessTripForTravelers: true })
  form.persons = [sun]
  await settled()
  expect(lastTrips()).toMatchObject([{ tripExternalId: 'his' }])

  // As he was corrected.
  form.persons = [{ ...sun, Name: '孙大悦' }]
  await settled()
  expect(lastTrips()).toMatchObject([{ passengerName: '孙大悦' }])
})

test('a failed query is told, and repeated by the next check; it does not hold up the next form', async () => {
  service.failNext(address)
  const first = openForm(chen)
  await first.settled()
  expect([first.costs.hasFailed, first.costs.isLoaded, dialogs.toast?.title]).toEqual([true, false, '网络异常，请检查网络'])
  expect(openForm().costs.isLoaded).toBe(true)
  navigateBack()
  expect([first.costs.check(), dialogs.toast?.title]).toEqual([false, '请选择成本中心'])
  await vi.waitFor(() => expect([first.costs.hasFailed, first.costs.isLoaded]).toEqual([false, true]))
})

test('of two forms each has its own fields', async () => {
  const lower = openForm(chen)
  await lower.settled()
  const upper = openForm(chen)
  await upper.settled()
  await upper.pick('costCenter', 0, '培训与会议')
  navigateBack()
  expect([upper.stored().costCenter, lower.stored().costCenter]).toEqual([['陈一鸣:培训与会议'], ['陈一鸣:日常差旅']])
})

test('a form that was reloaded under its picker takes the choice, which what was kept does not replace', async () => {
  const former = openForm(chen)
  await former.settled()
  former.costs.handleMemberClick(former.field('costCenter').members[0]!, former.field('costCenter'))
  chosenFor('costs').give({ modelCode: 'costCenter', memberId: chen.CustomerId, selected: [{ selectName: '客户项目' }] })
  const { page: costs, loaded } = reloadPage(former.costs, () => costModuleMixin({ persons: () => [chen] }))
  await loaded
  costs.restore([{ modelCode: 'costCenter', memberId: chen.CustomerId, selected: [{ selectName: '日常差旅' }] }])
  expect(costs.changeData).toMatchObject([{ selected: [{ selectName: '客户项目' }] }])
})

test('the picker ticks the earlier choice, and a search does not bring it back', async () => {
  const picker = await openPicker({ modelCode: 'costCenter', otherDept: 'true', isRequire: 'true' }, [{ id: 124 }])
  await picker.fire('reachBottom')
  expect([picker.list.rows.length, picker.list.status, picker.selected]).toMatchObject([24, 'noMore', [{ id: 124 }]])

  picker.onItemClick(picker.list.rows[0]!)
  const open = currentPage()
  picker.handleSelectedBack()
  expect(currentPage()).toBe(open)

  picker.onItemClick(picker.list.rows[1]!)
  picker.onSearch('cc-124')
  await vi.waitFor(() => expect(picker.list.rows).toHaveLength(1))
  expect(service.calls(queryEnterpriseBelongPageApi.address).at(-1)!.body.selectedList).toEqual([])
  expect(picker.selected).toMatchObject([{ id: 101 }])
  const again = reloadPage(picker, CostModuleSelectPage)
  await again.loaded
  expect(again.page.selected).toMatchObject([{ id: 101 }])
  expect([spellingsIn('CC-1 (cC', 'cc'), spellingsIn('a(b', '('), spellingsIn('ab', '')]).toEqual([['CC', 'cC'], ['('], []])
})

test('whoever searches before the list has come keeps his earlier choice', async () => {
  service.failNext(queryEnterpriseBelongPageApi.address)
  const picker = await openPicker({ modelCode: 'costCenter', otherDept: 'true', isMultiSelect: 'true' }, [{ id: 124 }])
  picker.onSearch('cc-102')
  await vi.waitFor(() => expect(picker.list.rows).toHaveLength(1))
  picker.onItemClick(picker.list.rows[0]!)
  expect(picker.selected).toMatchObject([{ id: 124 }, { id: 102 }])
})

test('a project is added from the picker, which keeps its choice', async () => {
  const picker = await openPicker({ modelCode: 'projectCenter', isMultiSelect: 'true' })
  picker.onItemClick(picker.list.rows[2]!)
  const add = (projectName: string) => Object.assign(picker, { projectName, isAdding: true }).onAddProjectPopupOk()
  await add('  ')
  expect([picker.offersAdding, dialogs.toast?.title]).toEqual([true, '请填写项目中心名称'])
  await add(' ERP升级 ')
  expect([picker.error, picker.isAdding]).toEqual(['项目名称已存在', true])
  await Promise.all([add('新仓库'), add('新仓库')])
  expect(picker).toMatchObject({ error: '', isAdding: false, projectName: '', selected: [{ selectName: 'ERP升级' }] })
  expect(picker.list.rows.slice(0, 2)).toMatchObject([{ selectName: 'ERP升级' }, { selectName: '新仓库' }])
})

test('the first gap is told', () => {
  const member = { memberId: '1', isRequire: true, memberName: '张三', items: [] }
  const group = { modelCode: 'project', type: 'input', modelName: '项目', members: [member] }
  const filled = [{ ...group, isHide: true }, { ...group, members: [{ ...member, items: [{ selectName: '甲' }] }] }]
  const gaps = [
    group,
    { ...group, type: 'select', placeholder: '成本中心' },
    { ...group, members: [{ ...member, memberName: '' }] },
  ].map(gap => !checkCostModuleRequire([...filled, gap]) && dialogs.toast?.title)
  expect(gaps).toEqual(['请填写张三的项目', '请选择张三的成本中心', '请填写项目'])
  expect(checkCostModuleRequire(filled)).toBe(true)
})

test.each(['null', 'absent'] as const)('a field without a choice asks for one, also when its empty list comes as %s', async (manner) => {
  service.world.empties = manner
  const { costs, field, settled } = openForm(chen)
  await settled()
  expect(field('projectCenter').members).toMatchObject([{ items: [] }])
  field('projectCenter').members[0]!.isRequire = true
  expect([costs.check(), dialogs.toast?.title]).toEqual([false, expect.stringMatching(/^请选择/)])
})
