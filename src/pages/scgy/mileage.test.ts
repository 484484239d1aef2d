import { beforeEach, expect, test, vi } from 'vitest'
import { cover } from '@/kit/cover'
import { dialogs } from '@/kit/dialogs'
import { carrier } from '@/kit/http'
import { currentPage, navigateBack, openPage } from '@/kit/page'
import { phone } from '@/kit/phone'
import {
  ComputeMileage,
  HaveMileage,
  InsertMileageDetail,
  MileageList,
  NeedTravelBusiness,
  ResetMileage,
  SaveMileageOrder,
  StartMileage,
  UpdateMileage,
  UpdateTollFees,
} from '@/common/endpoints/car/mileage'
import { SearchStuffAndDepartment } from '@/common/endpoints/enterprise/costCenters'
import { tellOrdersChanged } from '@/common/orderNews'
import { $request } from '@/common/request'
import { changeSettings } from '@/common/settings'
import { pickerPage } from '@/mixins/pickers/picker'
import { durationText, feeText } from '@/mixins/mileage/journey'
import { chosenFor } from '@/mixins/pickers/picker'
import { addCost } from '../../../service/subjects/accountBook/store'
import { memberNamed } from '../../../service/subjects/orders/orders'
import { doubted, enterPage, ok, refuse, reloadPage, startService } from '../../../service/testing'
import { MileageDetailPage } from './MileageDetailPage'
import { MileageListPage } from './MileageListPage'
import { MileageRecordPage } from './MileageRecordPage'
import { applicationOf } from './mileageTrip'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
  service.signIn('traveller')
  changeSettings({ needTravelBill: true })
  standAt(121.47, 31.23)
})

const standAt = (longitude: number, latitude: number) => (phone.position = async () => ({ longitude, latitude }))
async function opened<Logic extends object>(logic: () => Logic, query = {}) {
  const page = openPage(logic, query)
  await page.fire('load')
  await page.fire('show')
  return page
}
async function acknowledge() {
  const modal = await vi.waitUntil(() => dialogs.modals[0])
  modal.close({ confirm: true, cancel: false })
  return modal.content
}

test('the texts of a record', () => {
  expect(feeText({ mileageFees: 0, drivingDistance: 12.5, priceStandard: 0.8 })).toBe('10.00')
  expect(feeText({ drivingDistance: 100, priceStandard: 0.855 })).toBe('85.50')
  expect([durationText({}), durationText({ startTime: '2026-03-01 08:00:00', endTime: '2026-03-01 08:01:30' })]).toEqual(['--', '1 分钟'])
})

test('two taps start one trip, which waits for the work code', async () => {
  const arrive = service.slow(SearchStuffAndDepartment.address)
  const page = openPage(MileageRecordPage)
  void page.fire('show')
  await vi.waitUntil(() => page.canStart && page.costs.isLoaded)
  const { groups } = page.costs
  const starts = Promise.all([page.start(), page.start()])
  await acknowledge()
  arrive()
  await starts
  expect(service.sent(StartMileage.address)).toEqual([{
    userId: expect.any(String),
    memberName: '陈一鸣',
    enterpriseId: 1001,
    tripApplyId: '',
    tripApplyName: '',
    jobNo: 'G0001',
    departmentName: '产品部',
    costCenterListV2: groups,
    placeId: '121.47,31.23',
    IsTravelBussiness: 1,
  }])

  standAt(0, 0)
  await page.addPoint('via')
  expect([await acknowledge(), page.busy]).toEqual(['当前位置不在私车公用的服务范围内', undefined])
  phone.position = () => Promise.reject(new Error('no position'))
  await page.addPoint('end')
  expect([dialogs.toast?.title, page.isConfirming]).toEqual(['获取位置失败', false])
})

test('no trip starts before it is known whether it needs an application', async () => {
  service.answerNext('needTravelBusiness', refuse('系统繁忙'))
  service.answerNext('needTravelBusiness', refuse('系统繁忙'))
  const page = await opened(MileageRecordPage)
  await vi.waitUntil(() => page.canStart && page.costs.isLoaded)
  expect(page.need.failure).toBe('系统繁忙')
  await page.start()
  expect([dialogs.toast?.title, service.calls(StartMileage.address)]).toEqual(['系统繁忙', []])
})

test('a cost centre that came only after the tap is shown before the trip starts', async () => {
  const arrive = service.slow('needTravelBusiness')
  const page = openPage(MileageRecordPage)
  const starting = page.start()
  await vi.waitUntil(() => page.costs.isLoaded)
  arrive()
  const { question, agree } = await doubted(starting)
  expect([question, service.calls(StartMileage.address)]).toEqual(['信息已更新：成本中心为“日常差旅”。是否继续出发？', []])
  await agree()
  expect(service.calls(StartMileage.address)).toHaveLength(1)
})

test('without a work code, which the service refuses to tell, a trip starts all the same', async () => {
  for (let looks = 2; looks; looks--) service.answerNext(SearchStuffAndDepartment.address, refuse('暂无权限'))
  const page = await opened(MileageRecordPage)
  await vi.waitUntil(() => page.canStart && page.costs.isLoaded)
  await Promise.all([page.start(), acknowledge()])
  expect(service.sent(StartMileage.address)).toMatchObject([{ jobNo: '' }])
})

test('a chosen application waits for its trip, over looks elsewhere and a reload on its picker, and ends with it', async () => {
  const applications = [{ ProcessInstanceId: 'A', BusinessNo: 'CC1', BusinessTripReason: '拜访', TravelList: [] }]
  const page = await opened(MileageRecordPage)
  await vi.waitUntil(() => page.canStart && page.costs.isLoaded)
  page.chooseApplication()
  const { page: reloaded, loaded } = reloadPage(page, MileageRecordPage, () =>
    chosenFor('applications').give({ applications }, currentPage()))
  await loaded
  reloaded.chooseApplication()
  navigateBack()
  await vi.waitUntil(() => reloaded.canStart && reloaded.costs.isLoaded)
  expect(reloaded.tripApplyName).toBe('拜访')
  await Promise.all([reloaded.start(), acknowledge()])
  expect(service.sent(StartMileage.address)).toMatchObject([{ tripApplyId: 'CC1' }])
  // It ends elsewhere while the app is closed.
  service.answerNext(HaveMileage.address, ok(null))
  const later = reloadPage(reloaded, MileageRecordPage)
  await later.loaded
  expect([later.page.canStart, later.page.tripApplyName]).toEqual([true, ''])
})

test('where an application is required, one without a reason will do', async () => {
  service.answerNext(NeedTravelBusiness.address, ok({ needTravel: 2 }))
  const page = await opened(MileageRecordPage)
  await vi.waitUntil(() => page.canStart && page.costs.isLoaded)
  chosenFor('applications').give({ applications: [{ BusinessNo: 'CC1' }] }, currentPage())
  await page.fire('show')
  await vi.waitUntil(() => page.costs.isLoaded)
  await Promise.all([page.start(), acknowledge()])
  expect([page.tripApplyName, service.sent(StartMileage.address).length]).toEqual(['CC1', 1])
})

test.each([['CC1', '', 'CC1'], ['CC1', '拜访', '拜访'], [0, '', ''], ['0', undefined, '']])(
  'a record under application %s, "%s", names it as "%s"',
  (tripApplyId, tripApplyName, name) => expect(applicationOf({ tripApplyId, tripApplyName })).toBe(name),
)

test('a start, a stop, an application and an end whose replies were lost show at once, or before the next tap', async () => {
  const page = await opened(MileageRecordPage)
  await vi.waitUntil(() => page.costs.isLoaded)
  const { fetch } = carrier
  const loseReplies = (...calls: { address: string }[]) => carrier.fetch = async (...request) => {
    const reply = await fetch(...request)
    if (calls.some(({ address }) => request[0].includes(address))) throw new TypeError('lost')
    return reply
  }
  loseReplies(StartMileage, InsertMileageDetail, UpdateMileage)
  await Promise.all([page.start(), acknowledge()])
  await page.addPoint('via')
  chosenFor('applications').give({ applications: [{ BusinessNo: 'CC1', BusinessTripReason: '拜访' }] }, currentPage())
  await page.fire('show')
  expect(page).toMatchObject({ tripApplyName: '拜访', journey: { startDetail: {}, viaDetail: [{}] } })
  for (const kind of ['via', 'end'] as const) {
    loseReplies(InsertMileageDetail, HaveMileage)
    await page.addPoint(kind).catch(() => {})
    expect([page.record, page.canStart, page.failure]).toEqual([undefined, false, expect.any(String)])
    carrier.fetch = fetch
    await page.retry()
  }
  expect([page.journey.viaDetail.length, page.isConfirming, dialogs.modals]).toEqual([2, true, []])

  await $request({ apiName: ComputeMileage, params: { userId: '', mileageId: page.record!.id } })
  service.answerNext(ComputeMileage.address, refuse('补贴已计算'))
  await page.compute()
  expect([page.isConfirming, currentPage()!.route]).toEqual([false, 'pages/scgy/detail'])
})

test('a late look at the trip undoes nothing that was done meanwhile', async () => {
  const page = await opened(MileageRecordPage)
  await vi.waitUntil(() => page.costs.isLoaded)
  await Promise.all([page.start(), acknowledge()])
  const arrive = service.slow(HaveMileage.address)
  const look = page.fire('show')
  await page.addPoint('end')
  arrive()
  await look
  expect([page.isConfirming, !!page.journey.endDetail]).toEqual([true, true])
})

test('a trip whose reset got no reply does not stay on the page', async () => {
  service.signIn('approver')
  const page = await opened(MileageRecordPage)
  const params = { mileageId: page.record!.id }
  const reset = page.reset().catch(() => {})
  await $request({ apiName: ResetMileage, params })
  service.failNext(ResetMileage.address)
  await Promise.all([reset, acknowledge()])
  expect([page.record, page.isConfirming, page.canStart]).toEqual([undefined, false, true])
})

test('an ended trip opens its panel, and with a new application the trip is sent as it is by then', async () => {
  service.signIn('approver')
  const page = await opened(MileageRecordPage)
  expect([page.isConfirming, page.journey.warning]).toEqual([true, '到达该途经点的时速超过150公里'])
  const deletion = page.deletePoint(page.journey.viaDetail[0]!)
  // The allowance hangs on the points that are left.
  expect(cover.value).toBeDefined()
  await deletion
  await Promise.all([page.goOn(), acknowledge()])
  expect(page.isConfirming).toBe(false)

  // It is recorded, but the page doesn't hear of it.
  service.failNext(HaveMileage.address)
  await page.addPoint('via').catch(() => {})
  chosenFor('applications').give({ applications: [{ BusinessNo: 'CC1', BusinessTripReason: '拜访' }] }, currentPage())
  const arrive = service.slow(HaveMileage.address)
  const shown = page.fire('show')
  // He locks and unlocks the phone.
  await page.fire('show')
  arrive()
  await shown
  expect(service.calls(UpdateMileage.address)[0]!.body)
    .toMatchObject({ tripApplyId: 'CC1', scgyMileageDetailList: [{ placeStatus: 'start' }, { placeStatus: 'via' }] })
  expect([page.tripApplyName, page.costs.showData]).toEqual(['拜访', []])
})

test('the old toll fee is no change, but 0 is', async () => {
  const page = await opened(MileageDetailPage, { mileageId: '3027' })
  page.toll.amount = '20.0'
  await page.saveToll()
  expect(await acknowledge()).toBe('请输入修改金额')
  page.toll.amount = '0'
  await page.saveToll()
  expect(page.record).toMatchObject({ tollFees: 0, allowanceAmount: page.record!.mileageFees })
})

test('no cost is made of a trip that is still to be computed', async () => {
  service.signIn('approver')
  const list = await opened(MileageListPage)
  list.toggleBatch(list.topButtons[0]!)
  for (const record of list.list.rows.slice(0, 2)) list.tap(record)
  expect(list.selected.map(({ status }) => status)).toEqual([3])
})

test('a corrected toll reaches the list below, which keeps its place and its marks', async () => {
  const list = await opened(MileageListPage)
  await list.fire('reachBottom')
  list.toggleBatch(list.topButtons[0]!)
  list.tap(list.list.rows[0]!)
  const detail = await opened(MileageDetailPage, { mileageId: '3027' })
  detail.toll.amount = '30.005'
  await detail.saveToll()
  expect(detail.record!.tollFees).toBe(30)
  await list.fire('show')
  expect([list.list.rows.length, list.totalAmount]).toEqual([20, 75.84])
})

test('no mark stays on a record that has left the list, also where that came only with the second try', async () => {
  const list = await opened(MileageListPage)
  list.toggleBatch(list.topButtons[1]!)
  for (const record of list.list.rows.slice(0, 2)) list.tap(record)
  addCost(service.world, memberNamed(service.world, 'traveller'), { category: '里程补贴', amount: 1, recordIds: [3027] })
  tellOrdersChanged()
  service.failNext(MileageList.address)
  await list.fire('show')
  await list.fire('reachBottom')
  expect(list.ids).toEqual([3026])
})

test('no cost is made with a former toll whose correction was answered late, or not at all', async () => {
  const list = await opened(MileageListPage)
  const detail = await opened(MileageDetailPage, { mileageId: '3027' })
  await $request({ apiName: UpdateTollFees, params: { mileageId: '3027', tollFees: 30 } })
  service.failNext(UpdateTollFees.address)
  detail.toll.amount = '30'
  await detail.saveToll()
  expect(detail.record!.allowanceAmount).toBe(75.84)

  const arrive = service.slow(UpdateTollFees.address)
  detail.toll.amount = '40'
  const saving = detail.saveToll()
  navigateBack()
  await list.fire('show')
  arrive()
  await saving
  await vi.waitFor(() => expect(list.list.rows[0]?.allowanceAmount).toBe(85.84))
})

test('a cost is bound to one application, a print link to none', async () => {
  const page = await opened(MileageListPage)
  const marked = () => {
    for (const index of [5, 0, 3]) page.tap(page.list.rows[index]!)
    return page.selected.map(({ id }) => id)
  }
  const [generate, print] = page.topButtons
  page.toggleBatch(generate!)
  expect(marked()).toEqual([3027, 3022])
  page.toggleBatch(generate!)
  page.toggleBatch(print!)
  expect(marked()).toEqual([3027, 3024, 3022])

  service.answerNext(SaveMileageOrder.address, ok())
  await page.finish()
  expect([dialogs.toast?.title, dialogs.modals, page.isPrinting]).toEqual(['复制失败', [], true])
})

test('ids that are longer than a number holds go into the print link whole', async () => {
  const ids = ['1749283300000003026', '1749283300000003027']
  service.answerNext(MileageList.address, ok({ total: 2, records: ids.map(id => ({ id, status: 3 })) }))
  const page = await opened(MileageListPage)
  page.toggleBatch(page.topButtons[1]!)
  page.list.rows.forEach(page.tap)
  service.answerNext(SaveMileageOrder.address, ok())
  await page.finish()
  expect(service.sent(SaveMileageOrder.address)).toMatchObject([{ mileageIds: ids }])
})

test('a late page of the other tab is ignored', async () => {
  const page = await opened(MileageListPage)
  const arrive = service.slow(MileageList.address)
  const late = page.fire('reachBottom')
  await page.changeTab(1)
  arrive()
  await late
  expect(page.list.rows.map(({ id }) => id)).toEqual([3003, 3002])
})

test('the picker finds the editor\'s records on every page, also after a failure', async () => {
  const taken = vi.fn()
  const wanted = { idList: [3027, 3001], costId: null, travelBillNo: 0 }
  const editor = openPage(() => ({ choose: pickerPage('/pages/scgy/list', 'allowances', taken) }))
  editor.choose(wanted)
  service.failNext(MileageList.address)
  const page = enterPage(MileageListPage)
  await Promise.all([page.fire('load'), page.fire('show')])
  await page.finish()
  await editor.fire('show')
  expect(taken.mock.lastCall).toMatchObject([[{ id: 3027 }, { id: 3001, isExcess: true }]])
})
