import { beforeEach, expect, test, vi } from 'vitest'
import { cover } from '@/kit/cover'
import { dialogs } from '@/kit/dialogs'
import { addressOf, currentPage, navigateTo, openPage } from '@/kit/page'
import { GetOrderParams } from '@/common/endpoints/orders/shared'
import { changeSettings, GetSettings } from '@/common/settings'
import { openedFlight } from '@/mixins/flight/handOver'
import { membersOf } from '../../../service/subjects/members/members'
import { people } from '../../../service/subjects/members/people'
import { signOnCodesOf } from '../../../service/subjects/signIn/signOnCodes'
import { orderWithNo } from '../../../service/subjects/orders/orders'
import { givenTop, ok, refuse, startService } from '../../../service/testing'
import { BrovanaPromotionPage } from './BrovanaPromotionPage'
import { TripSharePage } from './TripSharePage'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
  service.signIn('approver')
})

/** The address to which the page gives way, and what it has said before. */
async function outcome() {
  await vi.waitUntil(() => dialogs.modals.length || !currentPage()!.route.endsWith('/test'), { interval: 5 })
  const [told] = dialogs.modals
  told?.close({ confirm: true, cancel: false })
  await vi.waitUntil(() => !currentPage()!.route.endsWith('/test'), { interval: 5 })
  return [addressOf(currentPage()!), told?.content]
}
function share(orderNo: string, permissionType?: string) {
  void openPage(TripSharePage, { orderNo, permissionType }).fire('load')
  return outcome()
}

const flightList = '/pages/product3.0/flight/list?lineType=0'
const expired = '此行程已过期，请重新选择'

test.each([
  ['H20260001', '/pages/product3.0/hotel/detail/detail?Hid=321001', undefined],
  ['H20260101', '/pages/product3.0/hotel/detail/detail?Hid=', expired],
  ['T20260003', '/pages/product2.0/train/detail/detail?trainid=G203&departId=SHA&arriveId=HGH&departTime=', undefined],
  ['T20260001', '/pages/product2.0/train/list/list', undefined],
  ['H1', '/pages/index/index', '订单不存在'],
])('the shared order %s', async (orderNo, address, told) => {
  expect(await share(orderNo)).toEqual([expect.stringContaining(address), told])
})

test('a shared order opens for whom its link signs in, though the session of whoever came before has ended', async () => {
  for (const member of membersOf(service.world).all) member.Token += ' renewed'
  vi.stubGlobal('location', { search: `?ticket=${signOnCodesOf(service.world).issue(people.traveller.phone)}`, hash: '' })
  expect(await share('H20260001')).toEqual([expect.stringContaining('/hotel/detail/detail'), undefined])
  vi.unstubAllGlobals()
})

test('a shared flight opens its cabins, on business for an administrator; a gone or past one a search', async () => {
  const [flight] = orderWithNo(service.world, 'F20260001', 'flight')!.details.flights
  const DepartDate = flight.departs.format('YYYY-MM-DD')
  expect(await share('F20260001', 'admin')).toEqual(['/pages/product2.0/flight/detail/detail?lineType=0', undefined])
  expect(GetSettings().bookingMethod).toBe(1)
  expect(givenTop(openedFlight)).toMatchObject({ params: { FlightNo: flight.flightNo, DepartDate } })

  flight.flightNo = 'MU0'
  expect(await share('F20260001')).toEqual(['/pages/product2.0/lineIndex?productType=5', undefined])

  flight.departs = flight.departs.subtract(9, 'day')
  expect(await share('F20260001')).toEqual([flightList, expired])
  expect(GetSettings()).toMatchObject({ bookingMethod: 0, arrAddressData: { cityName: '北京' } })
})

test('a shared trip of a past day opens the list of its route, a flight abroad the list abroad, for a day that can be booked', async () => {
  const today = service.world.clock.now().format('YYYY-MM-DD')
  changeSettings({ tapDepat: { name: '广州' }, DepartDateTrainJson: { fulldate: '2020-01-01' } })
  const [train] = orderWithNo(service.world, 'T20260001', 'train')!.details.trains
  expect(await share('T20260001')).toEqual(['/pages/product2.0/train/list/list', undefined])
  const { tapDepat, tapArrive } = GetSettings()
  expect([train.from, train.to]).toEqual([tapDepat, tapArrive].map(place => expect.stringContaining(place!.name!)))
  expect(GetSettings().DepartDateTrainJson?.fulldate).toBe(today)

  const trip = { ResourceCode: 'NH972', DepartureCityName: '上海', DepartureCityCode: '321', DepStationSZM: 'PVG', ArrivalCityCode: '3124' }
  const abroad = { ...trip, ArrivalCityName: '东京', ArrivalStationSZM: 'NRT', ArrivalInternational: true }
  for (const [DepartureDate, told] of [['2020-01-01', expired], [`${today} 23:59:00`, expect.any(String)]]) {
    service.answerNext(GetOrderParams.address, ok({ ProductType: 5, Param: { ...abroad, DepartureDate } }))
    expect(await share('F1')).toEqual(['/pages/product2.0/national_flight/list/list', told])
    expect(GetSettings()).toMatchObject({ arrAddressDataInternational: { cityId: 3124, airCode: 'NRT', international: true } })
    expect(GetSettings().DepartDateFlightJson?.fulldate).toBe(today)
  }
})

test.each([['GetOrderParams', '/pages/index/index'], ['GetFlightListV2', flightList]])('no reply to %s leads on', async (call, address) => {
  service.failNext(call)
  expect(await share('F20260001')).toEqual([address, '网络异常，请检查网络'])
})

test('a visitor recommends once for two taps, then asks for his coupon', async () => {
  const page = openPage(BrovanaPromotionPage)
  await page.fire('load')
  expect(cover.value).toBeUndefined()
  Object.assign(page, { name: '林晓', phone: '1390000000' })
  await page.submit()
  expect(dialogs.toast?.title).toBe('请输入正确的手机号')
  page.phone += '1'
  await Promise.all([page.submit(), page.submit()])
  expect(service.calls('UpdateEnterpriseContactInfo')).toHaveLength(1)
  expect(page).toMatchObject({ isRecommend: true, name: '', phone: '' })
  expect(GetSettings()).toMatchObject({ RefId: '160', bookingMethod: 0 })

  Object.assign(page, { name: '宋泉', phone: '13900000002' })
  void page.submit()
  expect((await outcome())[0]).toBe('/pages/hotel/index/index?RefId=160')
})

test('an administrator may try again after a refusal, and leaves the channel', async () => {
  const page = Object.assign(openPage(BrovanaPromotionPage, { permissionType: 'admin' }), { name: '林晓', phone: '13900000001' })
  await page.fire('load')
  service.answerNext('UpdateEnterpriseContactInfo', refuse('请稍后再试'))
  await expect(page.submit()).rejects.toMatchObject({ Msg: '请稍后再试' })
  void page.submit()
  expect((await outcome())[0]).toBe('/pages/index/index')
  expect(GetSettings().RefId).toBeFalsy()
})

test('the promotion\'s channel is that of its own pages, and of what opens from their search', () => {
  changeSettings({ RefId: '153' })
  const page = openPage(BrovanaPromotionPage)
  changeSettings({ phone: '13900000001' })
  const seen = [GetSettings().RefId]
  page.close()
  seen.push(GetSettings().RefId)
  for (const address of ['/pages/hotel/index/index?RefId=160', '/pages/hotel/list/list', '/pages/index/index'] as const) {
    navigateTo(address)
    seen.push(GetSettings().RefId)
  }
  expect(seen).toEqual(['160', '153', '160', '160', '153'])
})
