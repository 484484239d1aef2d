import { beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { report } from '@/kit/errors'
import { currentPage, navigateBack, openPage, type Query } from '@/kit/page'
import { getFeedbackDetailApi, pageFeedbackApi, saveFeedbackApi, saveFeedbackEvaluationApi } from '@/common/endpoints/feedback/feedback'
import { changeSettings } from '@/common/settings'
import { refuse, reloadPage, startService } from '../../../../service/testing'
import { FeedbackDetailPage } from './FeedbackDetailPage'
import { FeedbackEditPage } from './FeedbackEditPage'
import { canRate, FeedbackListPage } from './FeedbackListPage'
import { serviceEvaluation } from './serviceEvaluation'
import { mediaOf } from './ticket'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService({ now: '2026-03-16 10:00' })
  service.signIn('traveller')
  changeSettings({ phone: '13800000001' })
})

async function open<Logic extends object>(logic: () => Logic, query: Query = {}) {
  const page = openPage(logic, query)
  await page.fire('load')
  await page.fire('show')
  return page
}

test.each([
  ['1', 'H20260001', { extraInfo: expect.stringMatching(/^03月\d\d日入住 03月\d\d日离店$/) }],
  ['5', 'F20260002', { secondName: expect.stringContaining('→'), extraInfo: expect.stringMatching(/^03\/\d\d \d\d:\d\d出发 \S+\d$/) }],
  ['6', 'T20260004', { name: expect.stringMatching(/^.+→.+$/), tag: '抢票' }],
])('the form sums up an order of product %s', async (productType, orderNo, summary) => {
  expect((await open(FeedbackEditPage, { productType, orderNo })).productInfo).toMatchObject(summary)
})

test('the form checks in order, tells a refusal, and files one ticket for two taps', async () => {
  const page = await open(FeedbackEditPage, { productType: '1', orderNo: 'H20260001' })
  const checks = [
    [{ phone: '' }, '请描述您的问题和建议'],
    [{ textareaValue: ' ' }, '请输入您的手机号'],
    [{ phone: '23800000001' }, '请输入正确的手机号'],
    [{ phone: '13800000001' }, '反馈内容不能为空'],
  ] as const
  for (const [change, message] of checks) {
    await Object.assign(page, change).submit().catch(report)
    expect(dialogs.toast?.title).toBe(message)
  }
  Object.assign(page, { textareaValue: '房间很吵', phone: '13911112222' })
  await Promise.all([page.submit(), page.submit()])
  expect(service.sent(saveFeedbackApi.address).slice(1)).toEqual([{
    annexes: [],
    categoryFiveDesc: '',
    contactPhone: '13911112222',
    content: '房间很吵',
    orderSerialNo: '',
    IsTravelBussiness: 1,
  }])
  expect(currentPage()).toMatchObject({ route: 'pages/my2.0/feedback/detail', query: { id: '5' } })
  expect(page.textareaValue).toBe('')

  service.failNext(getFeedbackDetailApi.address)
  expect([(await open(FeedbackDetailPage, { id: '5' })).failure, dialogs.toast?.title]).toEqual(['网络异常，请检查网络', '提交成功'])
})

test('a half-written complaint outlives a reload', async () => {
  const page = await open(FeedbackEditPage)
  Object.assign(page, { textareaValue: '房间很吵', phone: '13900000000' }).attach('a.png', 'image')
  const again = reloadPage(page, FeedbackEditPage).page
  expect(again).toMatchObject({ textareaValue: '房间很吵', phone: '13900000000', mediaList: [{ url: 'a.png' }] })
})

test('the list filters, and a late reply does not replace a newer one', async () => {
  const page = await open(() => FeedbackListPage(() => {}))
  expect(page.list.rows.map(ticket => [ticket.stage, canRate(ticket)])).toEqual([[0, false], [3, false], [9, true], [12, true]])
  const arrive = service.slow(pageFeedbackApi.address)
  const older = page.filter({ tabValue: 12 })
  await page.filter({ tabValue: 0 })
  arrive()
  await older
  expect(page.list.rows.map(({ stage }) => stage)).toEqual([0])
  // The tickets of another stage must not stand for those that have not come.
  service.failNext(pageFeedbackApi.address)
  await page.filter({ tabValue: 9 })
  expect([page.list.rows, page.list.failure]).toEqual([[], '网络异常，请检查网络'])
})

test('a rating needs a face and all stars; "一般" is one', async () => {
  const page = await open(FeedbackDetailPage, { id: '2' })
  const onSaved = vi.fn()
  const rating = openPage(() => serviceEvaluation(() => page.detail!.itemId, onSaved))
  await rating.save()
  expect(dialogs.toast?.title).toBe('请选择满意程度')
  rating.activeKey = 0
  await rating.save()
  expect(dialogs.toast?.title).toBe('请选择评分')
  rating.rateBox.forEach((rate, index) => (rate.selected = index * 2))
  await rating.save()
  expect(service.sent(saveFeedbackEvaluationApi.address)).toEqual([
    { itemId: page.detail!.itemId, evaluation: 0, typeValueMap: { 4: 1, 1: 3, 5: 5 }, IsTravelBussiness: 1 },
  ])
  await page.load()
  expect([onSaved.mock.calls.length, page.canRate, page.progress[0]!.followTypeText]).toEqual([1, false, '您已经评价：一般'])
})

test('the detail shows media and leads to an international order; it does not know stage 12', async () => {
  const page = await open(FeedbackDetailPage, { id: '3' })
  expect([page.canUnfold, ...page.media.map(({ type }) => type), mediaOf('a.MP4').type]).toEqual([true, 'image', 'video', 'image'])
  page.openOrder(page.detail!.orderInfos![0]!)
  expect(currentPage()).toMatchObject({ route: 'pages/order2.0/hotel/detail', query: { orderNo: 'H20260010', pageFrom: 'feedback' } })
  expect(await open(FeedbackDetailPage, { id: '1' })).toMatchObject({ stageText: '未知', canRate: false })
})

test('a refused detail says why, and back leads to the list once', async () => {
  const below = currentPage()
  service.answerNext(getFeedbackDetailApi.address, refuse('无权查看'))
  const page = await open(FeedbackDetailPage, { id: '3' })
  expect(page.failure).toBe('无权查看')
  page.back()
  expect(currentPage()!.route).toBe('pages/my2.0/feedback/index')
  navigateBack()
  page.back()
  expect(currentPage()).toBe(below)
})
