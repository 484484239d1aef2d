import { beforeEach, expect, test, vi } from 'vitest'
import { createApp, reactive } from 'vue'
import { cover } from '@/kit/cover'
import { dialogs } from '@/kit/dialogs'
import { carrier } from '@/kit/http'
import { addressOf, currentPage, setUpAs, startPages } from '@/kit/page'
import { tellRefusal } from '@/common/refusals'
import { changeSettings, GetSettings, type Settings, SetSettings } from '@/common/settings'
import type { DidiOrderParams } from '@/common/endpoints/car/submit'
import { createStore } from '@/common/store'
import { tripFor } from '@/common/trip'
import { beginRide, rideAtHand, settleRide } from '@/mixins/car/rideRecord'
import { pointsRideMixin } from './pointsRide'
import { toShoppingMall, toTakeOut } from './partners'

const routes = Object.fromEntries(['home', 'pages/car/index/index', 'components/commonWebView/index'].map(route => [route, { title: '' }]))
let sent: [address: string, body: Record<string, unknown>][]

function open(settings: Settings, reply?: object) {
  SetSettings({ MemberInfo: { MemberId: 'A', Token: 't' }, ...settings })
  sent = []
  carrier.fetch = async (address, init) => {
    sent.push([address, JSON.parse(init!.body as string)])
    if (!reply) throw new TypeError('no reply')
    return Response.json(reply)
  }
  return reactive(setUpAs(currentPage()!, pointsRideMixin))
}
const opened = () => addressOf(currentPage()!)

beforeEach(() => {
  createApp({}).use(createStore())
  startPages({ routes, entryPage: 'home', matterOf: tripFor })
  dialogs.modals = []
})

test('the summary is kept as it came and shown again by the next page', async () => {
  const data = { balancePoints: 800, personalTotalPoints: 300 }
  const page = open({}, { code: '0000', data })
  page.getIntegralSummary()
  await vi.waitFor(() => expect(page).toMatchObject({ totalIntegral: 800, personalTotalIntegral: 300, willEffectivePoint: 0 }))
  expect(GetSettings().BonuspointsSummary).toEqual(data)
  page.resetIntegralSummary()
  expect(page.totalIntegral).toBe(0)
  page.getHistoryIntegralSummary()
  expect(page.totalIntegral).toBe(800)
})

test('an answer that comes after a switch of accounts is not kept for the other one', async () => {
  const loading = open({}, { code: '0000', data: { balancePoints: 800 } }).getIntegralSummary()
  changeSettings({ MemberInfo: { MemberId: 'B', Token: 't' } })
  await loading
  expect(GetSettings().BonuspointsSummary).toBeUndefined()
})

test.each([
  [300, 500, undefined, undefined],
  [0, undefined, undefined, undefined],
  [800, 500, undefined, '/pages/car/index/index?ispoint=1'],
  [500, 500, { PayerType: 1 } as DidiOrderParams, '/pages/car/index/index'],
])('%i points, limit %s, form %s: the ride opens %s', async (balancePoints, limit, form, address) => {
  const page = open({ BonuspointsSummary: { balancePoints }, BonusPointsUseCarLimited: limit }, { code: '0000', data: { balancePoints } })
  beginRide({ tcCarParams: { PayerType: 0, DepartmentId: 11 } as DidiOrderParams })
  await page.toUseCar(form)
  expect(opened()).toBe(address ?? '/home')
  expect(dialogs.modals.map(modal => modal.content)).toEqual(address ? [] : [`您的可使用积分低于${limit ?? 0}，无法因私用车。`])
  if (address) expect([currentPage()!.matter.bookingMethod, rideAtHand().tcCarParams]).toEqual([0, form])
})

test('a ride for points that waits for its driver is found again, and a new one begins after it, or beside one for business', async () => {
  const page = open({ BonuspointsSummary: { balancePoints: 800 } })
  beginRide({ OrderSerialNo: 'C1', isPoints: true })
  await page.toUseCar()
  expect(rideAtHand().OrderSerialNo).toBe('C1')
  const next = { MemberId: 'A', picksPlaces: true, turn: expect.any(Number) }
  settleRide('C1')
  await page.toUseCar()
  expect(rideAtHand()).toEqual(next)
  beginRide({ OrderSerialNo: 'C2', isPoints: false, tcCarParams: { IsTravelBussiness: 1 } as DidiOrderParams })
  await page.toUseCar()
  expect(rideAtHand()).toEqual(next)
})

test.each([undefined, { balancePoints: 0 }])('nobody is refused a ride for points last counted as %j', async (BonuspointsSummary) => {
  await open({ BonuspointsSummary }, { code: '0000', data: { balancePoints: 800 } }).toUseCar()
  expect([opened(), dialogs.modals]).toEqual(['/pages/car/index/index?ispoint=1', []])
})

test('takeout opens in the web view, as a private booking', async () => {
  open({}, { code: '0000', data: { url: 'https://meals.example/' } })
  await toTakeOut()
  expect(sent[0]![1]).toMatchObject({ IsTravelBussiness: 0, IsUseBonusPointsPay: true })
  expect(opened()).toBe('/components/commonWebView/index?types=10')
  expect([GetSettings().webUrl, currentPage()!.matter.bookingMethod]).toEqual(['https://meals.example/', 0])
  expect(cover.value).toBeUndefined()
})

test.each([
  ['refused', { code: '2000', message: '暂未开通' }, '暂未开通'],
  ['unanswered', undefined, '网络异常，请检查网络'],
])('takeout and mall, %s: nothing opens, and the member reads why', async (_, reply, message) => {
  open({ IsOpenBounusMall: true }, reply)
  for (const enter of [toTakeOut, toShoppingMall]) {
    dialogs.toast = undefined
    await enter().catch(tellRefusal)
    expect(dialogs.toast).toMatchObject({ title: message })
    expect(cover.value).toBeUndefined()
    expect(opened()).toBe('/home')
  }
})

test('the mall is asked for only where it is open', async () => {
  open({}, {})
  await toShoppingMall()
  expect(sent).toEqual([])
  open({ IsOpenBounusMall: true, webSiteUrl: 'https://m.example' }, { Code: '0000', Data: 'https://mall.example/' })
  await toShoppingMall()
  expect(sent[0]![1]).toMatchObject({
    ProductType: 20,
    BackUrl: 'https://m.example/hybrid/html/onlinepay.html',
    BonusPointsExchangeType: 1,
  })
  expect(GetSettings().webUrl).toBe('https://mall.example/')
})
