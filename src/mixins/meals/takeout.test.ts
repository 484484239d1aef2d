import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { cover } from '@/kit/cover'
import { dialogs } from '@/kit/dialogs'
import { currentPage, navigateBack, navigateTo, openPage } from '@/kit/page'
import { queryEnterpriseBelongApi } from '@/common/endpoints/costs/costModules'
import { changeSettings, GetSettings } from '@/common/settings'
import { getCustomerIndexInfo } from '@/common/members/customer'
import type { TravelApplyBill } from '@/mixins/applications/trips'
import { chosenFor } from '@/mixins/pickers/picker'
import type { PersonName } from '../../../service/subjects/members/people'
import { noFinance, ok, reloadPage, startService } from '../../../service/testing'
import { TakeoutPage } from './takeout'

const now = '2026-03-05T10:00:00'
let service: ReturnType<typeof startService>
beforeEach(() => {
  vi.useFakeTimers({ now: new Date(now), toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date'] })
  service = startService({ now })
})
afterEach(() => void vi.useRealTimers())

async function settle() {
  for (let round = 0; round < 8; round++) await vi.advanceTimersByTimeAsync(100)
}
async function open(generation: 2 | 3, name: PersonName = 'traveller', before = () => {}) {
  service.signIn(name)
  await getCustomerIndexInfo()
  before()
  const page = openPage(() => TakeoutPage(generation))
  void page.fire('load')
  void page.fire('show')
  await settle()
  page.phone ||= '13900000001'
  return page
}
const saved = () => service.sent('order/presave')

test('an overtime meal is saved once, and another purpose needs its own words', async () => {
  const page = await open(3)
  expect([page.phone, page.phoneDisable]).toEqual(['13800000001', true])
  await Promise.all([page.submitOrder(), page.submitOrder()])
  expect(saved()).toMatchObject([{ Reason: '加班:', UseType: 2, DepartmentId: 11, DepartmentLevel: 2, ConsumeReasonsId: 0 }])
  expect([currentPage()!.route, GetSettings().webUrl]).toEqual(['components/commonWebView/index', expect.stringContaining('/meals/')])

  navigateBack()
  page.purpose.checkUseType(page.purpose.useTypes[2]!)
  await page.submitOrder()
  expect(dialogs.toast?.title).toBe('请填写外卖事由')
  page.purpose.useReason = '接待'
  Object.assign(page.kit, { DepartmentName: '市场部', bookDepartmentId: 12 })
  page.costs.updateData({ modelCode: 'projectCenter', memberId: GetSettings().MemberInfo!.MemberId!, selected: [{ id: 303 }] })
  await page.submitOrder()
  expect(saved()[1]).toEqual({
    Phone: '13800000001',
    PayDomain: expect.stringMatching(/^https:/),
    IsTravelBussiness: 1,
    DepartmentId: 12,
    DepartmentLevel: 2,
    Reason: '接待',
    UseType: 3,
    ExternalBusinessOrderIds: [],
    CostCenterListV2: page.costs.groups,
    ...noFinance,
  })
  expect(page.costs.groups).toHaveLength(3)
})

test('the form waits for what decides its rows, and then stays', async () => {
  service.signIn('traveller')
  const page = openPage(() => TakeoutPage(3))
  void page.fire('load')
  expect(page.isReady).toBe(false)
  await settle()
  expect(page.isReady).toBe(true)
  page.costs.loading = true
  expect(page.isReady).toBe(true)
})

test('on a trip, the first application that the service names goes to the cost fields and the order', async () => {
  const page = await open(2, 'tripDiner')
  expect(service.calls('GetExternalOrderInfos')[0]!.body).toMatchObject({ TravelDate: '2026-3-5', departDate: '2026-3-5', IsAll: false })
  const chosen = page.instanceListForCost as [TravelApplyBill]
  const [{ ProcessInstanceId }] = chosen
  page.purpose.checkUseType(page.purpose.useTypes[2]!)
  expect(dialogs.modals[0]?.content).toBe('根据贵司的差旅标准，您目前不能使用其它外卖功能')

  // Taken away, it stays away over a reload, and so does what was chosen on a picker meanwhile.
  page.kit.choose([])
  const { page: reloaded } = reloadPage(page, () => TakeoutPage(2))
  await settle()
  expect([reloaded.kit.applicationIds, reloaded.kit.isRestored()]).toEqual([[], true])
  await reloaded.submitOrder()
  expect(dialogs.toast?.title).toBe('请选择出差申请单')
  navigateTo('/components/common/list')
  const { page: again } = reloadPage(reloaded, () => TakeoutPage(2), () =>
    chosenFor('applications').give({ applications: chosen }, currentPage()))
  await settle()
  await again.submitOrder()
  expect(saved()).toMatchObject([{ Reason: '出差:', UseType: 1, ExternalBusinessOrderIds: [ProcessInstanceId] }])
})

test('privileged staff send an application only where its row shows, which it does when they must have one', async () => {
  const page = await open(3, 'tripDiner')
  changeSettings({ isPrivilegeStaffs: true })
  expect([page.showsApplication, page.isApplicationOptional]).toEqual([true, false])
  page.kit.NeedTravelForm = 1
  expect(page.showsApplication).toBe(false)
  await settle()
  service.answerNext('order/presave', ok({ url: '' }))
  await page.submitOrder()
  expect(saved()).toMatchObject([{ UseType: 1, ExternalBusinessOrderIds: [] }])
})

test.each([2, 3] as const)('generation %i: without a purpose the meal is private', async (generation) => {
  await (await open(generation, 'noMeals')).submitOrder()
  expect(saved()).toEqual([{ Phone: '13900000001', PayDomain: expect.stringMatching(/^https:/), IsTravelBussiness: 0 }])
})

test.each([[2, 1, 1], [3, 0, 2]] as const)('generation %i on return: %i unfinished', async (generation, unfinished, orders) => {
  const page = await open(generation)
  await page.submitOrder()
  navigateBack()
  await settle()
  expect(page.abOrderList).toHaveLength(unfinished)
  await page.getBookInfoAsync()
  await page.submitOrder()
  expect(saved()).toHaveLength(1)
  page.kit.isTravelBussiness = 0
  await page.submitOrder()
  expect(saved()).toHaveLength(orders)
})

test('an unfinished order that has ended meanwhile no longer stops the next', async () => {
  const processOrderList = [{ id: '1', description: '未完成', returnUrl: '' }]
  const page = await open(3, 'traveller', () => service.answerNext('index/getBookingInfo', ok({ isUsable: true, processOrderList })))
  expect(page.isBlocked).toBe(true)
  void page.fire('show')
  await settle()
  expect([page.abOrderList, page.isBlocked]).toEqual([[], false])
})

test.each([
  [0, ['不可用'], 0],
  [1, ['不可用', '您的公司账户余额不足，请充值后使用！'], 0],
  [2, [], 1],
  [4, ['不可用'], 0],
])('unusable for reason %i', async (unusableWaimaiReasonType, told, orders) => {
  service.answerNext('index/getBookingInfo', ok({ isUsable: false, unusableWaimaiReasonType, warningMsg: '不可用' }))
  await (await open(3)).submitOrder()
  expect([dialogs.modals.map(({ content }) => content), saved().length]).toEqual([told, orders])
})

/** To what has filled a row since the tap. */
async function agree() {
  await settle()
  const [question] = dialogs.modals
  question?.close({ confirm: true, cancel: false })
  await settle()
  return question?.content
}

test('cost fields whose reply was lost are asked for again at the tap, and what they say is shown', async () => {
  const page = await open(2, 'traveller', () => service.failNext(queryEnterpriseBelongApi.address))
  void page.submitOrder()
  expect(await agree()).toBe('信息已更新：陈一鸣的成本中心为“日常差旅”。是否继续点单？')
  expect(saved()).toMatchObject([{ CostCenterListV2: page.costs.groups }])
})

test('whoever taps while his application is looked up waits for it, and is asked about it', async () => {
  const arrive = service.slow('GetExternalOrderInfos')
  const page = await open(2, 'tripDiner')
  void page.submitOrder()
  await settle()
  expect([dialogs.toast?.title, cover.value?.text, saved()]).toEqual([undefined, '加载中...', []])
  arrive()
  expect(await agree()).toBe('信息已更新：出差申请为“北京客户拜访”。是否继续点单？')
  expect(saved()).toMatchObject([{ ExternalBusinessOrderIds: page.kit.applicationIds, CostCenterListV2: page.costs.groups }])
})

test('a bound phone that replaces the typed one after the tap is asked about', async () => {
  const arrive = service.slow('GetExternalOrderInfos')
  const page = await open(2, 'tripDiner')
  page.phone = '13911112222'
  void page.submitOrder()
  await settle()
  page.phone = '13800000012'
  arrive()
  expect(await agree()).toContain('手机号码由“13911112222”变为“13800000012”')
  expect(saved()).toMatchObject([{ Phone: '13800000012' }])
})

test.each([
  [[], { DepartmentId: 0, CostProjectId: 0 }],
  [[{ rangeValue: 1 }, { rangeValue: 2 }], { DepartmentId: 11, CostProjectId: 2 }],
])('a finance system wants reason and project centre; with the rows %j also what follows from that', async (rows, CostBelongInfo) => {
  const page = await open(3, 'projectStaff', () => changeSettings({ openFinanceSystem: 1 }))
  const FinanceConfig = { needTripReason: 1, costBelongConfigs: rows, costBelongDepartRule: 0 }
  page.kit.financeInit({ FinanceCheckInfo: { FinanceConfig, IsProjectCenterRequired: true } })
  await page.submitOrder()
  expect(dialogs.toast?.title).toBe('请选择消费事由')
  page.kit.restoreFinance({ enterprise: GetSettings().EnterpriseId, reason: { id: 1, reason: '' }, center: { selectId: 2 } })
  void page.submitOrder()
  await agree()
  expect(saved()).toMatchObject([{ ConsumeReasonsId: 1, ProjectCentreId: 2, CostBelongInfo, CostCenterListV2: [] }])
})

test('opened before any home, it learns what the member may order', async () => {
  service.signIn('tripDiner')
  changeSettings({ IsUserNewExpense: undefined })
  const page = openPage(() => TakeoutPage(2))
  void page.fire('load')
  void page.fire('show')
  await settle()
  expect([page.kit.isTravelBussiness, page.showsApplication]).toEqual([1, true])
})

test('booking information that does not come is asked for again on return', async () => {
  service.failNext('index/getBookingInfo')
  const page = await open(2)
  expect([page.failure, page.isBlocked]).toEqual(['网络异常，请检查网络', true])
  void page.fire('show')
  await settle()
  expect([page.failure, page.isBlocked]).toEqual(['', false])
})
