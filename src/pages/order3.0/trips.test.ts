import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { emitEvent } from '@/kit/events'
import { addressOf, currentPage, navigateBack, openPage } from '@/kit/page'
import { RevokeOrder } from '@/common/endpoints/approval/orders'
import { FetchTicekt } from '@/common/endpoints/car/didi'
import type { OrderButton } from '@/common/endpoints/orders/detail'
import { getSearchTripListApi, getTripListApi, type Trip } from '@/common/endpoints/orders/trips'
import { $request } from '@/common/request'
import { useCommonStore } from '@/common/store/common'
import { orderWithNo } from '../../../service/subjects/orders/orders'
import { refuse, startService } from '../../../service/testing'
import { TripListPage } from './TripListPage'
import { TripSearchPage } from './TripSearchPage'

const { address } = getTripListApi
const numbers = (trips: Trip[]) => trips.map(({ OrderSerialNo }) => OrderSerialNo)
let service: ReturnType<typeof startService>
const opened: { close(): void }[] = []

function open<Logic extends object>(logic: () => Logic, query = {}) {
  const page = openPage(logic, query)
  opened.unshift(page)
  return page
}
async function openList(query = {}) {
  const page = open(TripListPage, query)
  await page.fire('load')
  return page
}

beforeEach(() => {
  service = startService({ now: '2026-03-16 10:00' })
  service.signIn('traveller')
})
afterEach(() => opened.splice(0).forEach(page => page.close()))

test('all four tabs are loaded at once, and a tab tapped meanwhile gives none of them up', async () => {
  const arrive = service.slow(address)
  const page = open(TripListPage, { productType: '10' })
  const loading = page.fire('load')
  expect([page.isLoaded, page.defaultTabType]).toEqual([false, 2])
  await page.getList()
  expect([page.isLoaded, numbers(page.trips)]).toEqual([true, ['W20260001', 'H20260002']])
  arrive()
  await loading
  expect(service.calls(address).map(({ body }) => body.Page)).toEqual([null, null, null, { Index: 1, Size: 10 }, undefined])

  service.answerNext(address, refuse('忙'))
  await page.handleSwitchTab({ type: 1 })
  expect(page.trips.map(({ TripDataType }) => TripDataType).join('')).toMatch(/^1+2+$/)
  expect(page.SuccessList[0]).toMatchObject({ DateTime: '03月17日', Week: '周二', SuccessTripList: [{ OrderSerialNo: 'H20260005' }] })
  expect([page.failure, dialogs.toast?.title]).toEqual(['忙', '忙'])
})

test.each([
  ['W20260001', 2, 'paid'],
  ['W20260001', 0, 'toPay'],
] as const)('who is led to the meal %s sees tab %i while it is %s', async (orderNo, tab, state) => {
  if (state === 'toPay') Object.assign(orderWithNo(service.world, orderNo)!, { state, deadline: service.world.clock.now().add(1, 'hour') })
  const page = await openList({ productType: '10', orderNo })
  expect([page.defaultTabType, numbers(page.trips)]).toEqual([tab, expect.arrayContaining([orderNo])])
})

test('who asks for the meals, but for none of them, sees what is under way', async () => {
  Object.assign(orderWithNo(service.world, 'W20260001')!, { state: 'toPay', deadline: service.world.clock.now().add(1, 'hour') })
  const { defaultTabType } = await openList({ productType: '10' })
  expect(defaultTabType).toBe(2)
})

test('a list that did not load says why, and can be asked for again', async () => {
  service.answerNext(address, refuse('系统繁忙'))
  const page = await openList()
  expect([page.isLoaded, page.isEmpty, page.failure, dialogs.toast]).toEqual([true, true, '系统繁忙', undefined])
  await page.getList()
  expect(page).toMatchObject({ isEmpty: false, failure: undefined })
})

test('the history of flights: no failure hangs, mixes products or skips a page', async () => {
  const page = await openList()
  await page.toHistory()
  service.failNext(address)
  const filtering = page.handleProductTypeChange(5)
  expect(page.isLoaded).toBe(false)
  await filtering
  expect(page.isLoaded).toBe(true)
  await page.fire('reachBottom')
  expect(page.trips.map(({ ProductType }) => ProductType)).toEqual(Array(10).fill(5))

  service.failNext(address)
  await page.fire('reachBottom')
  await Promise.all([page.fire('reachBottom'), page.fire('reachBottom')])
  await page.fire('reachBottom')
  expect([page.trips.length, service.calls(address).slice(-3).map(({ body }) => body.Page)])
    .toMatchObject([15, [{ Index: 1 }, { Index: 2 }, { Index: 2 }]])
  await page.fire('pullDownRefresh')
  expect(page.trips).toHaveLength(10)
})

test('unseen failures have a dot until their tab is opened; a channel has its own labels and no chips', async () => {
  service.signIn('sales')
  useCommonStore().QuvexUserInfo.QuvexTraceId = 'trace'
  const page = await openList()
  expect(page.tabs.map(({ label, showPoint }) => label + (showPoint ? '·' : ''))).toEqual(['待入住', '失败订单·', '入住中', '历史'])
  await page.handleSwitchTab({ type: 2 })
  await page.fire('pullDownRefresh')
  expect([page.trips.length, page.tabs[1]!.showPoint]).toEqual([2, false])
  await page.toHistory()
  expect(page.showsProducts).toBe(false)
})

test.each([
  [{ ProductType: 1, BookerMemberId: 'a+b=' }, '/pages/order3.0/hotel/detail?orderNo=N&BookerMemberId=a%2Bb%3D&isList=1'],
  [{ ProductType: 5, ProductInfos: [{ IsInternational: true }] }, '/pages/order2.0/flight/detail?orderNo=N&isList=1'],
  [{ ProductType: 7, OrderPayMode: 1, OrderStatus: 30, SupplyType: 2 }, '/pages/payment/pay/pay?appPay=1&productType=7&serialNo=N'],
  [{ ProductType: 7, OrderPayMode: 1, OrderStatus: 10, SupplyType: 2 }, '/pages/product3.0/car/index/index?orderNo=N'],
  [{ ProductType: 7, OrderPayMode: 1, OrderStatus: 30, SupplyType: 3 }, '/pages/car/didi/ios'],
  [{ ProductType: 10 }, '/components/commonWebView/index?types=10'],
])('%j opens %s', async (trip, target) => {
  await open(TripSearchPage).toOrderDetail({ OrderSerialNo: 'N', ...trip } as Trip)
  expect(addressOf(currentPage()!)).toBe(target)
})

test('a refresh reaches both pages, and what a card asks for opens once, over its own list', async () => {
  const list = await openList()
  const search = open(TripSearchPage)
  emitEvent('refreshTripList')
  await vi.waitFor(() => expect([service.calls(address).length, search.tripList.length]).toEqual([5, 10]))
  emitEvent('DiDiToOrderDetail', { ProductType: 7, SupplyType: 3 } as Trip)
  await vi.waitFor(() => expect(currentPage()!.route).toBe('pages/car/didi/ios'))
  expect(service.calls(FetchTicekt.address)).toHaveLength(1)

  navigateBack()
  emitEvent('openLogin12306', { Link: 'T20260004' } as OrderButton)
  expect([search.orderNo, search.isLogin12306Open, list.isLogin12306Open]).toEqual(['T20260004', true, false])
  emitEvent('login12306Success')
  expect([search.isLogin12306Open, dialogs.toast?.title, service.calls(address).length]).toEqual([false, '登录成功', 6])
})

test('the search shows its newest reply, and only its first page can find nothing', async () => {
  const { address } = getSearchTripListApi
  const page = open(TripSearchPage)
  expect(page).toMatchObject({ isLoaded: true, isNoData: false })
  const arrive = service.slow(address)
  const late = page.onSearch('陈')
  await page.onSearch('韩雪')
  arrive()
  await late
  expect(numbers(page.tripList)).toEqual(['H20260005'])

  await page.onSearch('陈')
  service.answerNext(address, refuse('忙'))
  await page.fire('reachBottom')
  expect([page.tripList.length, page.isNoData]).toEqual([10, false])
  await page.fire('reachBottom')
  expect([page.tripList.length, service.calls(address).at(-1)!.body.Page]).toMatchObject([20, { Index: 2 }])

  service.failNext(address)
  await page.fire('pullDownRefresh')
  expect(page).toMatchObject({ isLoaded: true, isNoData: false, failure: '网络异常，请检查网络' })
  await page.onSearch('无名')
  expect(page).toMatchObject({ isNoData: true, failure: undefined })
})

test('a revoked order loses its buttons at once, and has its new ones when the list is new', async () => {
  const page = await openList()
  const buttonsOf = () => page.trips.find(({ OrderSerialNo }) => OrderSerialNo === 'H20260004')?.TripBtns?.map(({ Name }) => Name)
  expect(buttonsOf()).toContain('撤销审批')
  service.failNext(address)
  await $request({ apiName: RevokeOrder, params: { OrderSerialNo: 'H20260004' } })
  await vi.waitFor(() => expect(page.notice).toBe('已提交，最新状态没有加载出来'))
  expect([buttonsOf(), dialogs.toast]).toEqual([undefined, undefined])
  await page.getList()
  expect(page.trips.some(({ TripBtns }) => TripBtns?.length)).toBe(true)
})

test('no tap leaves the rows for a skeleton, or reads as an empty history', async () => {
  const page = await openList()
  await Promise.all([page.handleSwitchTab({ type: 4 }), page.handleSwitchTab({ type: 1 }), page.handleSwitchTab({ type: 4 })])
  void page.handleSwitchTab({ type: 1 })
  expect([page.isLoaded, page.isEmpty]).toEqual([true, false])
  await page.toHistory()
  await page.handleProductTypeChange(5)
  const all = page.handleProductTypeChange(0)
  expect(page.isLoaded).toBe(false)
  await all
  expect([page.isLoaded, page.isEmpty]).toEqual([true, false])
})
