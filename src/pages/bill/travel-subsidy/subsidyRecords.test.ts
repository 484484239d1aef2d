import { beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { navigateBack, openPage } from '@/kit/page'
import { UpdateTollFees } from '@/common/endpoints/car/mileage'
import { GetMyCostCenter } from '@/common/endpoints/enterprise/costCenters'
import {
  detailTravelSubsidyApi,
  pageTravelSubsidyRecordApi,
  updateBatchTravelSubsidyDetailApi,
} from '@/common/endpoints/subsidies/subsidies'
import { $request } from '@/common/request'
import { changeSettings } from '@/common/settings'
import { chosenAllowances } from '@/mixins/accountBook/allowanceHandOver'
import { addCost } from '../../../../service/subjects/accountBook/store'
import { memberNamed } from '../../../../service/subjects/orders/orders'
import { enterPage, givenTop, ok, okFields, openGiven, refuse, reloadPage, startService } from '../../../../service/testing'
import { withMealToggled } from './meals'
import { TravelSubsidyCostEditPage } from './TravelSubsidyCostEditPage'
import { TravelSubsidyDetailPage } from './TravelSubsidyDetailPage'
import { TravelSubsidyListPage } from './TravelSubsidyListPage'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
  service.signIn('traveller')
  changeSettings({ needTravelBill: true })
})

test.each([
  [[1], 1, 2, { deductTypes: [1, 2], subsidyAmount: 0 }],
  [[1], 1, 1, { deductTypes: [], subsidyAmount: 37.5 }],
  [['2'], 1, 1, { deductTypes: ['2', '1'], subsidyAmount: 0 }],
  [null, '1', 1, { deductTypes: ['1'], subsidyAmount: 22.5 }],
  [null, 1, 1, { deductTypes: [1], subsidyAmount: 22.5 }],
])('meals %j, with breakfast called %j, after a tap on %i', (deductTypes, breakfast, code, expected) => {
  const deductProportionVOS = [{ deductType: breakfast, proportion: 0.4 }, { deductType: 2, proportion: 0.7 }]
  expect(withMealToggled({ originalAmount: 37.5, deductTypes, deductProportionVOS }, code)).toEqual(expected)
})

test('only records of one trip are marked, and a return drops those that have become a cost', async () => {
  const page = openPage(TravelSubsidyListPage)
  await page.fire('show')
  service.failNext(pageTravelSubsidyRecordApi.address)
  await page.fire('reachBottom')
  expect([page.list.rows.length, page.list.status]).toEqual([10, 'more'])
  await page.fire('reachBottom')
  expect([page.list.rows.length, page.list.status]).toEqual([12, 'noMore'])

  page.setSelecting(true)
  page.createCost()
  expect(dialogs.toast?.title).toBe('请选择差补！')
  for (const index of [1, 3, 0]) page.tap(page.list.rows[index]!)
  expect([page.selected.map(({ id }) => id), page.totalAmount]).toEqual([[7001, 7002], 200])

  addCost(service.world, memberNamed(service.world, 'traveller'), { category: '餐补费', amount: 200, recordIds: [7001, 7002] })
  await page.fire('show')
  expect([page.list.rows[0]!.id, page.list.rows.length, page.isSelecting, page.totalAmount]).toEqual([7003, 10, false, 0])
})

test('as a picker it hands back a record of a later page', async () => {
  const editor = openGiven(chosenAllowances, { type: 1, list: [{ id: 7012 }] }, TravelSubsidyCostEditPage)
  editor.chooseRecords()
  const page = enterPage(TravelSubsidyListPage)
  await page.fire('show')
  await page.confirmChoice()
  await editor.fire('show')
  expect(editor.records).toMatchObject([{ id: 7012, travelSubsidyAmount: expect.any(Number) }])
})

test('a saved cost takes further records of its own trip only', async () => {
  const member = memberNamed(service.world, 'traveller')
  const cost = addCost(service.world, member, { category: '餐补费', amount: 100, recordIds: [7001] })
  const fromClaim = openPage(TravelSubsidyCostEditPage, { costId: String(cost.id), islookdetail: '1' })
  await fromClaim.fire('load')
  const editor = openPage(TravelSubsidyCostEditPage, { costId: String(cost.id) })
  await editor.fire('load')
  expect([fromClaim.isReadOnly, editor.isReadOnly]).toEqual([true, false])
  editor.chooseRecords()
  const page = enterPage(TravelSubsidyListPage)
  await page.fire('show')
  expect(page.list.rows.filter(page.fits).map(({ id }) => id)).toEqual([7002, 7003])
})

test('a cost opens without its cost centre, and is not written before that is known', async () => {
  service.failNext(GetMyCostCenter.address)
  const editor = openGiven(chosenAllowances, { type: 1, list: [{ id: 7001, travelSubsidyAmount: 100 }] }, TravelSubsidyCostEditPage)
  await Promise.all([editor.fire('load'), editor.fire('show')])
  expect([editor.isLoaded, editor.failure]).toEqual([true, undefined])
  editor.PayDate = '2026-03-01'
  service.offline()
  await editor.saveCost()
  expect([dialogs.toast?.title, service.calls('SaveCost')]).toEqual(['网络异常，请检查网络', []])
  service.offline(false)
  service.answerNext(GetMyCostCenter.address, refuse('暂无权限'))
  await editor.saveCost()
  expect(service.calls('SaveCost')).toHaveLength(1)
})

const withoutBreakfast = async () => {
  const page = openPage(TravelSubsidyDetailPage, { id: '7007' })
  await page.fire('load')
  page.toggleMeal(page.record!.days[0]!, 1)
  await page.save()
}
const withToll = () => $request({ apiName: UpdateTollFees, params: { mileageId: '3027', tollFees: 30 } })

test.each([
  ['subsidy', 1, { id: 7007, travelSubsidyAmount: 300 }, withoutBreakfast, ['300.00', '280.00']],
  ['mileage', 2, { id: 3027, allowanceAmount: 65.84 }, withToll, ['65.84', '75.84']],
] as const)('a %s cost is saved with the amount that its record has by then', async (_, type, record, correct, [before, now]) => {
  const editor = openGiven(chosenAllowances, { list: [record], type }, TravelSubsidyCostEditPage, { resourceType: String(type) })
  await Promise.all([editor.fire('load'), editor.fire('show')])
  editor.PayDate = '2026-03-01'
  await correct()
  expect(editor.PayAmount).toBe(before)
  const saving = editor.saveCost()
  await vi.waitFor(() => expect(dialogs.modals[0]?.content).toContain(`费用金额由“￥${before}”变为“￥${now}”`))
  dialogs.modals[0]!.close({ confirm: true, cancel: false })
  await saving
  expect(service.calls('SaveCost')).toMatchObject([{ body: { PayAmount: now } }])
})

test('a saved cost has its category by the name of today, whichever comes first', async () => {
  const cost = addCost(service.world, memberNamed(service.world, 'traveller'), { category: '餐补费', amount: 100, recordIds: [7001] })
  cost.category = { ...cost.category!, Name: '误餐补贴' }
  for (const late of ['GetCustomerCostDetail', 'GetCostTypeList']) {
    const arrive = service.slow(late)
    const editor = openPage(TravelSubsidyCostEditPage, { costId: String(cost.id) })
    const loading = editor.fire('load')
    await vi.waitUntil(() => late.endsWith('Detail') ? editor.options.length > 1 : editor.isLoaded)
    const saving = editor.isLoaded && editor.saveCost()
    arrive()
    await loading
    await (saving || editor.saveCost())
    expect(service.calls('SaveCost').at(-1)?.body).toMatchObject({ CostTypeName: '餐补费' })
  }
})

test.each([
  [[{ CostTypeId: 1, CostTypeName: '餐补费', SourceType: 1 }], { CostType: 0, CostTypeName: '里程补贴' }],
  [[{ CostTypeId: 1, CostTypeName: '餐补费', SourceType: 1 }, { CostTypeId: 2, CostTypeName: '里程补贴', SourceType: 2 }],
    { CostType: 2, CostTypeName: '里程补贴' }],
])('a saved drive without a category takes none of another kind: %j', async (List, expected) => {
  const cost = addCost(service.world, memberNamed(service.world, 'traveller'), { category: '里程补贴', amount: 65.84, recordIds: [3027] })
  cost.category = undefined
  service.answerNext('GetCostTypeList', okFields({ Result: { List } }))
  const arrive = service.slow('GetCustomerCostDetail')
  const editor = openPage(TravelSubsidyCostEditPage, { costId: String(cost.id) })
  const loading = editor.fire('load')
  await vi.waitUntil(() => editor.categories.length)
  arrive()
  await loading
  expect([editor.source, editor.CostType]).toEqual([2, 0])
  editor.PayDate = '2026-03-01'
  await editor.saveCost()
  expect(service.sent('SaveCost')).toMatchObject([expected])
})

test('what he has corrected in a record stands in the cost after a reload too', async () => {
  const editor = openGiven(chosenAllowances, { list: [{ id: 7007, travelSubsidyAmount: 300 }], type: 1 }, TravelSubsidyCostEditPage)
  await Promise.all([editor.fire('load'), editor.fire('show')])
  editor.openRecord(editor.records[0]!)
  await withoutBreakfast()
  const { page, loaded } = reloadPage(editor, TravelSubsidyCostEditPage)
  await loaded
  await vi.waitFor(() => expect(page.PayAmount).toBe('280.00'))
})

test('a cost goes out with a category of the enterprise, or not at all', async () => {
  service.answerNext('GetCostTypeList', refuse('暂无权限'))
  const editor = openGiven(chosenAllowances, { list: [{ id: 7001, travelSubsidyAmount: 100 }], type: 1 }, TravelSubsidyCostEditPage)
  await editor.fire('load')
  await vi.waitUntil(() => dialogs.toast?.title === '暂无权限')
  editor.PayDate = '2026-03-16'
  service.answerNext('GetCostTypeList', refuse('暂无权限'))
  await editor.saveCost()
  expect([dialogs.toast?.title, service.calls('SaveCost')]).toEqual(['暂无权限', []])

  const kinds = [1, 2].map(Id => ({ CostTypeId: Id, CostTypeName: `餐补${Id}`, SourceType: 1 }))
  service.answerNext('GetCostTypeList', okFields({ Result: { List: kinds } }))
  await editor.saveCost()
  expect([dialogs.toast?.title, service.calls('SaveCost')]).toEqual(['请选择费用类别', []])
})

test('the records of a cost are read once, when it is saved', async () => {
  const list = Array.from({ length: 80 }, (_, index) => ({ id: index, travelSubsidyAmount: 1 }))
  const editor = openGiven(chosenAllowances, { list, type: 1 }, TravelSubsidyCostEditPage)
  await Promise.all([editor.fire('load'), editor.fire('show')])
  const reads = () => service.calls(detailTravelSubsidyApi.address).length
  const atOpening = reads()
  editor.PayDate = '2026-03-01'
  for (const { id } of list) service.answerNext(detailTravelSubsidyApi.address, ok({ id, travelSubsidyAmount: 1 }))
  service.answerNext('SaveCost', okFields({ Result: { CostId: 9 } }))
  await editor.saveCost()
  expect([atOpening, reads(), service.calls('SaveCost').length]).toEqual([0, 80, 1])
})

test('an amount that comes after the tap is asked about, and a second tap saves nothing', async () => {
  const arrive = [GetMyCostCenter, detailTravelSubsidyApi].map(({ address }) => service.slow(address))
  const editor = openGiven(chosenAllowances, { list: [{ id: 7007, travelSubsidyAmount: 320 }], type: 1 }, TravelSubsidyCostEditPage)
  await Promise.all([editor.fire('load'), editor.fire('show')])
  editor.PayDate = '2026-03-01'
  const saving = [editor.saveCost(), editor.saveCost()]
  for (const come of arrive) come()
  await vi.waitUntil(() => dialogs.modals.length)
  dialogs.modals[0]!.close({ confirm: true, cancel: false })
  await Promise.all(saving)
  expect(service.calls('SaveCost')).toHaveLength(1)
})

test('a drive that has become dearer must be covered by its invoices', async () => {
  const drive = { list: [{ id: 3027, allowanceAmount: 65.84 }], type: 2 }
  const editor = openGiven(chosenAllowances, drive, TravelSubsidyCostEditPage, { resourceType: '2' })
  await Promise.all([editor.fire('load'), editor.fire('show')])
  Object.assign(editor, { PayDate: '2026-03-01', identifyList: [{ InvoiceId: 1, TotalAmount: 66 }] })
  await withToll()
  await editor.saveCost()
  expect([dialogs.toast?.title, service.calls('SaveCost')]).toEqual(['发票总金额必须大于等于费用金额', []])
})

test('who has left while his save waits for the record has saved nothing', async () => {
  openPage(() => ({}))
  const page = openPage(TravelSubsidyDetailPage, { id: '7007' })
  await page.fire('load')
  const arrive = service.slow(detailTravelSubsidyApi.address)
  const saving = page.save()
  navigateBack()
  arrive()
  await saving
  expect(service.calls(updateBatchTravelSubsidyDetailApi.address)).toEqual([])
})

test('a record that is reloaded keeps its meals', async () => {
  const page = openPage(TravelSubsidyDetailPage, { id: '7007' })
  await page.fire('load')
  page.toggleMeal(page.record!.days[0]!, 1)
  const amount = page.record!.head.travelSubsidyAmount
  const again = reloadPage(page, TravelSubsidyDetailPage)
  await again.loaded
  await vi.waitFor(() => expect(again.page.record!.head.travelSubsidyAmount).toBe(amount))
  await again.page.save()
  await again.page.loading.load()
  expect(again.page.record!.head.travelSubsidyAmount).toBe(amount)
})

test('who saves a record untouched brings back no meal that another tab has deducted', async () => {
  const page = openPage(TravelSubsidyDetailPage, { id: '7007' })
  await page.fire('load')
  await withoutBreakfast()
  await page.saveAndCreateCost()
  expect(givenTop(chosenAllowances)?.list).toMatchObject([{ id: 7007, travelSubsidyAmount: 280 }])
})
