import { beforeEach, expect, test } from 'vitest'
import { addressOf, currentPage, openPage } from '@/kit/page'
import { GetExternalOrderInfosForIndex } from '@/common/endpoints/applications/applications'
import { GetBannerList } from '@/common/endpoints/home/notices'
import { GetOrderList, type OrderEntry } from '@/common/endpoints/orders/list'
import { useCommonStore } from '@/common/store/common'
import { ok, okFields, startService } from '../../../service/testing'
import { homeApplications } from './applications'
import { homeBanners, openBanner } from './banners'
import { homeOrders } from './orders'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService({ now: '2026-11-28 10:00' })
  service.signIn('traveller')
})

const order = (ProductType: number, OrderPrice: number, DepartureDate: string, ArrivalDate?: string) =>
  ({ ProductType, OrderPrice, ProductInfos: [{ DepartureDate, ArrivalDate }] }) as OrderEntry

test.each([
  [order(1, 120, '2026-12-01 14:00', '2026-12-03 12:00'), '120', '12-01 至 12-03'],
  [order(5, 319.55, '2026-12-01 22:00', '2026-12-02 01:30'), '319.55', '12-01 22:00 至 12-02 01:30'],
  [order(5, 4210, '2026-12-02 10:00', '2026-12-01 22:00'), '4210', '12-02 10:00 至 12-01 22:00'],
  [order(6, 553, '2026-12-01 08:00', '2026-12-01 10:30'), '553', '12-01 08:00 至 10:30'],
  [order(7, 46.35, '2026-12-01 08:00'), '46.35', '12-01 08:00'],
])('%j shows %s and %s', async (entry, price, date) => {
  const orders = openPage(homeOrders)
  service.answerNext(GetOrderList.address, ok({ OrderList: [entry] }))
  await orders.getOrderList()
  expect(orders.orderList.value).toMatchObject([{ OrderPrice: price, ProductInfos: [{ date }] }])
})

test('orders and applications stay for the next home; without an answer one reads why', async () => {
  const open = () => ({ ...openPage(homeOrders), ...openPage(homeApplications) })
  const lists = open()
  expect([lists.orderLoaded.value, lists.exetendOrderIsLoaded.value]).toEqual([false, false])
  await Promise.all([lists.getOrderList(), lists.getApplyList()])
  for (const { address } of [GetOrderList, GetExternalOrderInfosForIndex]) service.failNext(address)
  const next = open()
  await Promise.all([next.getOrderList(), next.getApplyList()])
  expect([next.orderList.value.length, next.orderFailure.value]).toEqual([3, undefined])
  expect(next.extendOrderList.value).toMatchObject([{
    BusinessTripReason: '北京客户拜访',
    TravelList: [{ originalPlace: '上海', arrivePlace: '北京', originalDate: '2026-12-01' }],
  }])

  service.signIn('traveller')
  service.failNext(GetOrderList.address)
  await next.getOrderList()
  expect([next.orderLoaded.value, next.orderFailure.value]).toEqual([false, '网络异常，请检查网络'])
})

test('banners open web pages in the app, and routes; without any, the app has a picture or none', async () => {
  const banners = openPage(homeBanners)
  expect(banners.bannerList.value).toMatchObject([{ BannerUrl: './static/home/nobanner.svg' }])
  useCommonStore().updateEnterpriseInfo({ agentPlatId: '1004' })
  expect(banners.bannerList.value).toEqual([])
  useCommonStore().updateEnterpriseInfo({ agentPlatId: 1001 })
  expect(banners.bannerList.value).toMatchObject([{ BannerUrl: './static/home/nobanner.svg' }])

  const shown = { BannerId: 1, BannerUrl: '', IsShow: true }
  service.answerNext(GetBannerList.address, okFields({
    Result: [{ ...shown, RecUrl: 'https://a.example/?b=1&c=2', BannerName: '春游' }, { ...shown, IsShow: false }],
  }))
  await banners.getBannerList()
  expect(banners.bannerList.value).toHaveLength(1)
  openBanner(banners.bannerList.value[0]!)
  expect(currentPage()).toMatchObject({ route: 'pages/index/iframeWeb', query: { url: 'https://a.example/?b=1&c=2', title: '春游' } })
  openBanner({ ...shown, RecUrl: '/pages/my2.0/queryStandard/queryStandard?type=1' })
  expect(addressOf(currentPage()!)).toBe('/pages/my2.0/queryStandard/queryStandard?type=1')
})
