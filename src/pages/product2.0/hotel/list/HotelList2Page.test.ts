import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { currentPage, navigateBack, openPage } from '@/kit/page'
import { HotelSearch } from '@/common/endpoints/hotel/search'
import { cityOf, hotelPlace } from '@/common/hotel/place'
import { getHotelSearch } from '@/common/hotel/search'
import type { HotelSearchData } from '@/common/hotel/types'
import { changeSettings, GetSettings } from '@/common/settings'
import { panel } from '@/mixins/hotel/list/hotelFilter'
import { leaveHotelSearch, okFields, refuse, startService } from '../../../../../service/testing'
import { HotelList2Page } from './HotelList2Page'

let service: ReturnType<typeof startService>
const stay = ['2026-05-12', '2026-05-14']
const bangkok = { CityId: '5_3102', CityName: '曼谷' }
const shanghai = { CityId: '5_321', CityName: '上海' }

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-05-11T09:00:00') })
  service = startService({ now: '2026-05-11 09:00' })
  service.signIn('traveller')
})
afterEach(() => void vi.useRealTimers())

const { address } = HotelSearch
const searches = () => service.calls(address).map(({ body }) => body)
const pagesAsked = () => searches().map(({ Page }) => (Page as { Index: number }).Index)

async function open(search: HotelSearchData = bangkok, isInternationalHotel = true) {
  changeSettings({ isInternationalHotel })
  leaveHotelSearch({ Date: stay, ...search }, isInternationalHotel)
  const page = openPage(HotelList2Page)
  await page.fire('load')
  await page.fire('show')
  return page
}
type Page = Awaited<ReturnType<typeof open>>

/** The filters of the new searches that something starts. */
async function searchesOf(page: Page, act: () => unknown) {
  const before = searches().length
  await act()
  await vi.waitFor(() => expect(page.list.status).not.toBe('loading'))
  return searches().filter((_, index) => index >= before && pagesAsked()[index] === 1).map(({ FilterList }) => FilterList)
}

test('a list abroad that is left open searches again once its first night is over there too', async () => {
  const page = await open()
  for (const now of ['2026-05-13T23:59:00', '2026-05-14T00:00:00']) {
    vi.setSystemTime(now)
    await searchesOf(page, () => page.fire('show'))
  }
  expect([...new Set(searches().map(({ ArrivalDate }) => ArrivalDate))]).toEqual(['2026-05-12', '2026-05-14'])
})

test('two pages come at once, the third at the bottom; a failed or empty later page loses no hotel', async () => {
  const page = await open()
  expect(dialogs.toast?.title).toBe('25家酒店')
  expect([page.recommendList.length, page.hotelList.length, page.isComplete]).toEqual([2, 18, false])

  service.failNext(address)
  await page.fire('reachBottom')
  expect(page.list.status).toBe('more')
  await Promise.all([page.fire('reachBottom'), page.fire('reachBottom')])
  expect(pagesAsked()).toEqual([1, 2, 3, 3])
  expect([page.hotelList.length, page.isComplete]).toEqual([23, true])

  await page.getList()
  service.answerNext(address, okFields({ HotelList: [] }))
  await page.fire('reachBottom')
  expect([page.hotelList.length, page.isComplete]).toEqual([18, true])
})

test.each([
  ['5_3104', 10, undefined],
  ['5_3107', 0, '河内暂无可预订的酒店，请您更换目的地'],
])('%s needs one request', async (CityId, count, message) => {
  const page = await open({ CityId })
  await page.fire('reachBottom')
  expect([page.list.rows.length, page.list.answer!.message, page.isComplete, pagesAsked()]).toEqual([count, message, true, [1]])
})

test('a late failure of an older search changes nothing; a lost reply can be tried again', async () => {
  const page = await open()
  const arrive = service.slow(address)
  const older = page.getList()
  await page.getList()
  arrive()
  await older
  expect(page.list.rows).toHaveLength(20)

  service.failNext(address)
  await page.getList().catch(() => {})
  expect([page.isSearching, page.hasFailed]).toEqual([false, true])
  service.answerNext(address, refuse('系统繁忙', '2000'))
  await page.getList()
  expect([page.hasFailed, page.list.answer!.message]).toEqual([false, '系统繁忙'])
})

test('every choice starts one search, with the filters in their order and the position only without a place', async () => {
  const postion = { Name: '13_外滩', Location: [31.24, 121.49], CoordType: 'gcj02' }
  const page = await open({ ...shanghai, postion, Price: [200, 800], Stars: [4] }, false)
  expect(searches()[0]).toMatchObject({ FilterList: ['13_外滩', '9_200,800', '8_4'], ClientLocation: '31.24,121.49', isInternational: false })
  expect(getHotelSearch().Price).toEqual([200, 800])

  const [within, agreed] = page.HeaderProtocolBudget
  const chip = (type: string) => page.checkConditions.find(({ Type }) => Type === type)!
  const steps: [() => unknown, string][] = [
    [() => page.hotelCheckProtocolBudget(within!), '13_外滩 9_200,800 8_4 17_1'],
    [() => page.hotelCheckProtocolBudget(agreed!), '13_外滩 9_200,800 8_4 17_2'],
    [() => page.checkItem('screen', { Name: '免费WiFi', Value: '7_101' }), '13_外滩 9_200,800 8_4 7_101 17_2'],
    [() => page.checkItem('brand', { Name: '澜庭酒店', Value: '6_302' }), '13_外滩 9_200,800 8_4 6_302 7_101 17_2'],
    [() => page.checkArea(page.AreaList[1]!.List[0]!), '3_32101 9_200,800 8_4 6_302 7_101 17_2'],
    [() => page.deleteHotelCondition(chip('star')), '3_32101 9_200,800 6_302 7_101 17_2'],
    [() => page.deleteHotelCondition(chip('price')), '3_32101 6_302 7_101 17_2'],
    [() => (page.checkHeaderScreen(panel.screen), page.hotelResetScreen()), '3_32101 17_2'],
    [() => page.resetCondition(), '13_外滩'],
  ]
  for (const [act, filters] of steps) expect(await searchesOf(page, act)).toEqual([filters.split(' ')])
})

test('a brand as keyword is chosen in its panel, is sent once, and goes when it is unticked', async () => {
  const brand = { Name: '澜庭酒店', Value: '6_302' }
  const page = await open({ ...bangkok, IndexKey: { Id: brand.Value, Name: brand.Name }, Price: [null, null] as never })
  expect([searches()[0]!.FilterList, page.isChosen(brand), page.screenList[3]!.checkCount]).toEqual([['6_302'], true, 1])
  expect(await searchesOf(page, () => page.checkItem('brand', brand))).toEqual([[]])
  expect(getHotelSearch(true).IndexKey).toEqual({ Id: '', Name: '' })
})

test.each([['1_321001', [321001]], ['1_321007', [321007]], ['1_1', []]])('the hotel %s stands apart from others', async (Id, ids) => {
  const page = await open({ ...shanghai, IndexKey: { Id, Name: '酒店' } }, false)
  expect(page.hotelList.map(({ HotelId }) => HotelId)).toEqual(ids)
  expect([page.recommendHotelList.length > 0, page.isComplete, pagesAsked()]).toEqual([true, true, [1]])
})

test('back from other pages, only what changed there starts a search', async () => {
  const page = await open({ ...shanghai, Stars: [4], Rank: 3 }, false)
  const own = currentPage()
  const back = (isHotelDetailBack: boolean) => searchesOf(page, () => {
    changeSettings({ isHotelDetailBack })
    return currentPage() === own ? page.fire('show') : navigateBack()
  })

  page.checkBusiness()
  expect(await back(true)).toEqual([])
  // A hotel abroad has days of its own.
  leaveHotelSearch({ Date: ['2026-05-25', '2026-05-26'] }, true)
  expect(await back(true)).toEqual([])
  leaveHotelSearch({ Date: ['2026-05-20', '2026-05-21'] })
  expect(await back(true)).toEqual([['8_4']])

  await searchesOf(page, () => page.checkArea(page.AreaList[0]!.List[0]!))
  page.checkBusiness()
  leaveHotelSearch({ IndexKey: { Id: '6_302', Name: '澜庭酒店' } })
  expect(await back(false)).toEqual([['6_302', '8_4']])

  page.getDest()
  changeSettings({ isInternationalHotel: true, internationalHotelSearchData: bangkok })
  expect(await back(false)).toEqual([[]])
  expect(searches().at(-1)).toMatchObject({ DestCode: '5_3102', ArrivalDate: '2026-05-20', Rank: '3', isInternational: true })
  await vi.waitFor(() => expect(page.AreaList[1]!.List[0]!.Name).toBe('市中心'))
  expect(GetSettings().isHotelDetailBack).toBeFalsy()
})

test('a recommendation leads to its own city, without the keyword and the position of another', async () => {
  const postion = { Name: '13_上海', Location: [31.2, 121.4], CoordType: 'gcj02' }
  changeSettings({ isInternationalHotel: false, HotelSearchDataTemp: hotelPlace({ city: cityOf(53, '北京') }) })
  leaveHotelSearch({ ...shanghai, Date: stay, IndexKey: { Id: '1_321001', Name: '酒店' }, postion })
  await openPage(HotelList2Page, { 'from-private-recommend': 'true' }).fire('load')
  expect(searches()[0]).toMatchObject({ DestCode: '5_53', FilterList: [] })
})
