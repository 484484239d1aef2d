import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { dialogs } from '@/kit/dialogs'
import { emitEvent } from '@/kit/events'
import { currentPage, navigateBack, navigateTo, openPage, pressBack, type Query } from '@/kit/page'
import { phone } from '@/kit/phone'
import { GetTravelStandardRewardRule, HotelSearch } from '@/common/endpoints/hotel/search'
import { getHotelSearch, hotelSearchParams } from '@/common/hotel/search'
import type { HotelSearchData } from '@/common/hotel/types'
import { $Sensors } from '@/common/analytics/sensors'
import { changeSettings, GetSettings } from '@/common/settings'
import { useIndexHotelStore } from '@/common/store/indexHotel'
import { useSearchStore } from '@/common/store/search'
import { answerRow, leaveHotelSearch, leaveSettings, okFields, refuse, reloadPage, startService } from '../../../../../service/testing'
import { chosenOf } from '@/mixins/hotel/list/choices'
import { chosenFor } from '@/mixins/pickers/picker'
import { bonusPanel, searchPanel } from './hotelFilter3'
import { HotelList3Page } from './HotelList3Page'
import { panelGroups, tapItem } from './panels'

let service: ReturnType<typeof startService>
const stay = ['2026-05-12', '2026-05-14']
const otherStay = ['2026-05-20', '2026-05-21']

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-05-11T09:00:00') })
  service = startService({ now: '2026-05-11 09:00' })
  service.signIn('traveller')
  leaveHotelSearch({ CityId: '5_321', CityName: '上海', Date: stay })
})
afterEach(() => void vi.useRealTimers())

const { address } = HotelSearch
const searches = () => service.calls(address).map(({ body }) => body)
const filters = () => searches().at(-1)!.FilterList

async function open(query: Query = {}) {
  const page = openPage(HotelList3Page, query)
  await page.fire('load')
  await page.fire('show')
  await vi.waitFor(() => expect(page.hotelFilters).toBeDefined())
  return page
}
type Page = Awaited<ReturnType<typeof open>>

/** Waits for the searches that something starts, and gives their filters. */
async function searchesOf(page: Page, act: () => unknown) {
  const before = searches().length
  await act()
  await vi.waitFor(() => expect(page.list.status).not.toBe('loading'))
  return searches().slice(before).map(({ FilterList }) => FilterList)
}

const tag = (page: Page, name: string) => page.fastTagList.find(({ Name }) => Name === name)!
/** Taps an item of a panel, as "FilterBrand/Veldra酒店". */
function choose(page: Page, panel: number, path: string) {
  const [key, name] = path.split('/')
  if (page.screenType !== panel) page.checkHeaderScreen(panel)
  const groups = panelGroups(panel, page.hotelFilters!)
  const group = groups.find(group => group.key === key)!
  const part = group.parts.find(({ List }) => List.some(({ Name }) => Name === name))!
  const item = part.List.find(({ Name }) => Name === name)!
  page.saveChoices(group.type, tapItem(chosenOf(page.chosen, group.type), item, part, group, groups))
}

test('a list that is left open over the end of its first night searches again for the days that it then shows', async () => {
  const page = await open()
  vi.setSystemTime('2026-05-13T06:00:00')
  await searchesOf(page, () => page.fire('show'))
  await page.fire('show')
  expect(searches().map(({ ArrivalDate }) => ArrivalDate)).toEqual(['2026-05-12', '2026-05-13'])
  expect(dialogs.modals).toMatchObject([{ content: '入住日期已过，已为您改为05月13日入住、05月14日离店' }])
})

// ---- the first page

const prefetch = (search: HotelSearchData = getHotelSearch(), purpose = 1) => {
  const store = useSearchStore()
  store.SET_SEARCH_PARAMS({ module: 'hotelList', params: hotelSearchParams(search, [], purpose) })
  return store.fetchData('hotelList')
}

test('what the form has asked ahead is the first page, also when it is still on its way', async () => {
  await prefetch()
  expect((await open()).list.rows).toHaveLength(20)
  const arrive = service.slow(address)
  void prefetch()
  const opening = open()
  await vi.waitFor(() => expect(searches()).toHaveLength(2))
  arrive()
  const page = await opening
  expect(page.list.rows[0]).toMatchObject({ HotelName: '江畔花园酒店', ReviewScore: '4.8' })
  expect(searches()).toHaveLength(2)
})

test('a reply that was asked for ahead and got lost holds nobody up', async () => {
  vi.useFakeTimers({ now: Date.now() })
  service.slow(address)
  void prefetch()
  const page = openPage(HotelList3Page)
  void page.fire('load')
  await vi.advanceTimersByTimeAsync(5000)
  expect(page.list.rows).toHaveLength(20)
})

test.each<[string, HotelSearchData, number]>([
  ['another city', { CityId: '5_53' }, 1],
  ['other days', { Date: otherStay }, 1],
  ['the other purpose', {}, 0],
])('what was asked ahead for %s is not shown', async (_, other, purpose) => {
  await prefetch({ ...getHotelSearch(), ...other }, purpose)
  const page = await open()
  expect(searches()).toHaveLength(2)
  expect(page.list.rows[0]!.HotelName).toBe('江畔花园酒店')
})

test('neither the form\'s search nor the list\'s ends the other', async () => {
  const arrive = service.slow(address)
  const form = prefetch({ CityId: '5_53', Date: stay })
  const page = await open()
  arrive()
  await form
  expect([page.list.rows.length, useSearchStore().modules.hotelList])
    .toMatchObject([20, { loading: false, searchResult: { Code: '0000' } }])
})

test('opened for the hotel group\'s offer, which outlasts a change of city and can be given up', async () => {
  const page = await open({ veldra: '1' })
  expect(filters()).toEqual(['99_3'])
  expect(page.checkConditions).toEqual([{ Value: '99_3', Name: 'Veldra特惠', Type: 'header' }])
  page.checkHeaderScreen(searchPanel)
  await nextTick()
  page.getDest()
  answerRow({ CityId: '5_53', CityName: '北京' })
  await page.fire('show')
  expect([await searchesOf(page, page.headerSearchConfirm), page.CityName]).toEqual([[['99_3']], '北京'])
  expect(await searchesOf(page, () => page.hotelCheckProtocolBudget(tag(page, 'Veldra特惠')))).toEqual([[]])
})

test('the prices and stars of an older search form count, and can be taken off', async () => {
  leaveHotelSearch({ Price: [1000, 999999], Stars: [4, 5] })
  const page = await open()
  expect(filters()).toEqual(['9_1000,1500', '8_4', '8_5'])
  expect(await searchesOf(page, () => page.deleteHotelCondition(page.checkConditions[1]!))).toEqual([['9_1000,1500', '8_5']])
})

test('what was chosen outlasts a reload, but in another city or beside another keyword only what fits there', async () => {
  leaveHotelSearch({ Price: [1000, 999999] })
  let page: Page = await open()
  page.deleteHotelCondition(page.checkConditions[0]!)
  choose(page, 1, 'FilterArea/黄浦区')
  choose(page, 3, 'FilterPeoples/2人')
  const reload = async (search: HotelSearchData = {}) => {
    const reloaded = reloadPage(page, HotelList3Page, () => leaveHotelSearch(search))
    await reloaded.loaded
    page = reloaded.page
    return filters()
  }
  expect(await reload()).toEqual(['4_32102', '15_2'])
  expect(await reload({ IndexKey: { Id: '2_1', Name: '外滩' } })).toEqual(['2_1', '15_2'])
  expect(await reload({ CityId: '5_53', IndexKey: { Id: '', Name: '' }, Price: [] })).toEqual([])
})

test('a coupon\'s tag counts from the next search on', async () => {
  leaveSettings({ hotelCouponFilter: '12_1' })
  const page = await open()
  expect([filters(), tag(page, '含早餐').IsSelect, GetSettings().hotelCouponFilter]).toEqual([[], true, undefined])
  expect(await searchesOf(page, page.getList)).toEqual([['12_1']])
})

// ---- pages and failures

test('pages follow one at a time, a failed one is asked for again, and all belong to one search', async () => {
  const page = await open()
  service.failNext(address)
  await Promise.all([page.fire('reachBottom'), page.fire('reachBottom')])
  expect([page.list.status, page.list.rows.length, searches().length]).toEqual(['more', 20, 2])
  await page.fire('reachBottom')
  expect([page.list.rows.length, searches().map(({ Page }) => (Page as { Index: number }).Index)]).toEqual([40, [1, 2, 2]])
  expect(page.isComplete).toBe(false)
  while (page.list.status === 'more') await page.list.next()
  expect([new Set(page.list.rows.map(({ HotelId }) => HotelId)).size, page.isComplete]).toEqual([226, true])
})

test('without hotels the reason shows; without a reply it is asked for again, at the latest when the list shows again', async () => {
  leaveHotelSearch({ CityId: '5_543', CityName: '玉树' })
  const page = await open()
  expect([page.list.isEmpty, page.list.answer!.message]).toEqual([true, '玉树暂无可预订的酒店，请您更换目的地'])
  service.failNext(address)
  await expect(page.getList()).rejects.toBeNull()
  expect([page.list.status, page.isSearching, page.isComplete]).toEqual(['more', false, false])
  expect(await searchesOf(page, () => page.fire('show'))).toEqual([[]])
  expect(await searchesOf(page, () => page.fire('show'))).toEqual([])
})

test('a late reply to an older search changes nothing', async () => {
  const page = await open()
  const arrive = service.slow(address)
  const old = page.getList()
  await searchesOf(page, () => page.checkHotelRank(page.RankList[2]!))
  const [first] = page.list.rows
  arrive()
  await old
  expect([page.list.rows[0], page.screenList[0]!.text]).toEqual([first, '低价优先'])
})

test('the analytics hear of every reply, also one that refuses, and nothing without one', async () => {
  const told = vi.fn()
  vi.spyOn($Sensors, 'requestTrackCurry').mockReturnValue(label => told(label))
  const page = await open()
  service.answerNext(address, refuse('系统繁忙'))
  await page.getList()
  service.failNext(address)
  await expect(page.getList()).rejects.toBeNull()
  expect(told.mock.calls).toEqual([['散房酒店列表搜索'], ['散房酒店列表搜索']])
})

// ---- narrowing

test('each change searches once, with all that is chosen', async () => {
  const page = await open()
  const steps: [act: () => unknown, filters: string[]][] = [
    [() => choose(page, 1, 'FilterBusiness/外滩'), ['3_32102']],
    [() => choose(page, 1, 'FilterArea/静安区'), ['4_32103']],
    [() => choose(page, 3, 'FilterBrand/Veldra酒店'), ['4_32103', '6_301']],
    [() => page.saveChoices('price', [{ Name: '￥300-700', Value: '9_300,700' }]), ['4_32103', '6_301', '9_300,700']],
    [() => page.hotelCheckProtocolBudget(tag(page, '差标内')), ['4_32103', '6_301', '9_300,700', '17_1']],
    [() => page.hotelCheckProtocolBudget(tag(page, '企业协议')), ['4_32103', '6_301', '9_300,700', '17_2']],
    [() => page.deleteHotelCondition(page.checkConditions[1]!), ['4_32103', '9_300,700', '17_2']],
    [() => page.hotelResetScreen(), ['4_32103', '17_2']],
    [() => page.resetCondition(), []],
  ]
  for (const [act, filters] of steps) expect(await searchesOf(page, act)).toEqual([filters])
  expect(page.checkConditions).toEqual([])
})

test('saving-bonus rules and the agreement tag exclude each other; private stays know neither', async () => {
  const store = useIndexHotelStore()
  await store.getSavingBonusRule('5_321')
  const page = await open()
  await searchesOf(page, () => page.hotelCheckProtocolBudget(tag(page, '企业协议')))
  const leaveBonusPanel = (leave: () => void, ...chosen: string[]) => searchesOf(page, async () => {
    page.checkHeaderScreen(bonusPanel)
    await nextTick()
    store.setSavingBonus(store.savingBonusRuleInfo.Rules!.map(rule => ({ ...rule, IsSelected: chosen.includes(rule.Id) })))
    leave()
    await nextTick()
  })
  expect(await leaveBonusPanel(page.savingBonusQuery, '18_10')).toEqual([['18_10']])
  expect(await leaveBonusPanel(page.hotelMaskClick, '18_20')).toEqual([['18_20']])
  expect(await leaveBonusPanel(page.hotelMaskClick, '18_20')).toEqual([])
  await store.getSavingBonusRule('5_321')
  expect(store.savingBonusselectedList).toMatchObject([{ Id: '18_20' }])
  const askElsewhere = async () => void await store.getSavingBonusRule('5_53').catch(() => {}).then(() => nextTick())
  service.failNext(GetTravelStandardRewardRule.address)
  expect(await searchesOf(page, askElsewhere)).toEqual([[]])
  expect(await searchesOf(page, askElsewhere)).toEqual([])
  expect(await leaveBonusPanel(() => page.checkHeaderScreen(3), '18_20')).toEqual([['18_20']])
  expect(page.screenType).toBe(3)
  leaveSettings({ bookingMethod: 0 })
  await open()
  expect(filters()).toEqual([])
  expect(await searchesOf(page, () => page.deleteHotelCondition(page.checkConditions[0]!))).toEqual([[]])
  store.setSavingBonus(store.savingBonusRuleInfo.Rules!.map(rule => ({ ...rule, IsSelected: true })))
  expect(await searchesOf(page, () => page.hotelCheckProtocolBudget(tag(page, '企业协议')))).toEqual([['17_2']])
})

test.each([
  ['a brand', { Id: '6_301', Name: 'Veldra酒店' }, 3, []],
  ['an area', { Id: '3_32102', Name: '外滩' }, 1, ['12_1']],
  ['words', { Id: '11_花园', Name: '花园' }, 0, ['12_1']],
])('%s as the keyword shows in its panel and goes with it', async (_, IndexKey, panel, left) => {
  leaveHotelSearch({ IndexKey })
  const page = await open()
  expect(page.screenList.filter(({ checkCount }) => checkCount).map(({ checkType }) => checkType)).toEqual(panel ? [panel] : [])
  expect(await searchesOf(page, () => choose(page, 3, 'FilterBreakfastsAndBedTypes/含早餐'))).toEqual([[IndexKey.Id, '12_1']])
  expect(await searchesOf(page, page.deleteIndexKey)).toEqual([left])
  expect([page.keyword, getHotelSearch().IndexKey]).toEqual([undefined, { Id: '', Name: '' }])
})

test('a keyword unticked in its panel is no longer the keyword', async () => {
  leaveHotelSearch({ IndexKey: { Id: '6_301', Name: 'Veldra酒店' } })
  const page = await open()
  expect(await searchesOf(page, () => choose(page, 3, 'FilterBrand/小满旅店'))).toEqual([['6_301', expect.stringMatching(/^6_/)]])
  await searchesOf(page, () => choose(page, 3, 'FilterBrand/Veldra酒店'))
  expect([page.keyword, filters()]).toEqual([undefined, [expect.not.stringContaining('301')]])
})

test('a hotel asked for by name stands alone, its neighbours below', async () => {
  leaveHotelSearch({ IndexKey: { Id: '1_321004', Name: '虹桥枢纽商务酒店' } })
  const page = await open()
  expect(page.hotelList.map(({ HotelId }) => HotelId)).toEqual([321004])
  expect([page.recommendHotelList.length, page.isComplete]).toEqual([page.list.rows.length - 1, true])
  await searchesOf(page, () => page.saveChoices('price', [{ Name: '200以下', Value: '9_0,200' }]))
  expect([page.hotelList, page.recommendHotelList.length > 0]).toEqual([[], true])
})

// ---- other pages

test('a city picked in the header counts when it is confirmed, and not before', async () => {
  const page = await open()
  const before = getHotelSearch()
  await searchesOf(page, () => page.hotelCheckProtocolBudget(tag(page, '含早餐')))
  const pick = async () => {
    page.checkHeaderScreen(searchPanel)
    await nextTick()
    page.getDest()
    answerRow({ CityId: '5_53', CityName: '北京', DestId: '3_5301', DestName: '国贸', IndexKey: { Id: '3_5301', Name: '国贸' } })
    await page.fire('show')
  }

  expect(await searchesOf(page, pick)).toEqual([])
  expect([page.maskText, page.CityName, getHotelSearch()]).toEqual(['北京 ,国贸', '上海', before])
  page.pickedStay.dateControlCheck({ ...page.stay!, fullDate: ['2026-05-20', '2026-05-21'] })
  expect(page.Date).toEqual(stay)
  await page.fire('backPress')
  expect([page.screenType, await searchesOf(page, page.getList)]).toEqual([0, [['12_1']]])
  expect(searches().at(-1)).toMatchObject({ DestCode: '5_321', ArrivalDate: stay[0] })

  await pick()
  expect(await searchesOf(page, page.headerSearchConfirm)).toEqual([['3_5301']])
  expect(searches().at(-1)).toMatchObject({ DestCode: '5_53' })
  expect(getHotelSearch()).toMatchObject({ CityId: '5_53', DestName: '国贸', IndexKey: { Name: '国贸' } })
  expect(page.list.rows.every(({ HotelId }) => String(HotelId).startsWith('53'))).toBe(true)
})

test('a city that is picked for the header while the phone has ended the app stands there', async () => {
  const page = await open()
  page.checkHeaderScreen(searchPanel)
  await nextTick()
  page.pickedStay.dateControlCheck({ ...page.stay!, fullDate: ['2026-05-20', '2026-05-21'] })
  page.getDest()
  const pick = () => chosenFor('city').give({ CityId: '5_53', CityName: '北京' }, currentPage())
  const again = reloadPage(page, HotelList3Page, pick)
  await again.loaded
  expect([again.page.screenType, again.page.maskText, again.page.pickedStay.Date, again.page.CityName])
    .toEqual([searchPanel, '北京', otherStay, '上海'])
})

test('back from a hotel the list searches only for other days, and marks what is often used now', async () => {
  const page = await open()
  const back = (change: HotelSearchData = {}) => {
    changeSettings({ isHotelDetailBack: true })
    leaveHotelSearch(change)
    return page.fire('show')
  }
  emitEvent('oftenUsedAdded', { productType: 1, mainKey: 321003 })
  expect(await searchesOf(page, back)).toEqual([])
  expect(page.list.rows[2]!.IsUsuallyUsed).toBe(true)
  expect(await searchesOf(page, () => back({ Date: otherStay }))).toEqual([[]])
  expect([searches().at(-1), page.hotelShowDate]).toMatchObject([{ ArrivalDate: '2026-05-20' }, { showStart: '05-20', days: 1 }])
  expect(await searchesOf(page, () => page.fire('show'))).toEqual([])
})

test('a list on which another one has lain keeps its city, on the days that were chosen last', async () => {
  const page = await open()
  const comeBack = () => {
    leaveHotelSearch({ CityId: '5_53', CityName: '北京', Date: otherStay })
    changeSettings({ isInternationalHotel: true })
    return page.fire('show')
  }
  expect(await searchesOf(page, comeBack)).toHaveLength(1)
  expect(searches().at(-1)).toMatchObject({ DestCode: '5_321', ArrivalDate: otherStay[0] })
  expect(await searchesOf(page, comeBack)).toEqual([])
  expect(GetSettings()).toMatchObject({ HotelSearchData: { CityId: '5_321', CityName: '上海' }, isInternationalHotel: false })
})

test('a keyword chosen on its page takes the place of area and brand; without a choice nothing changes', async () => {
  const page = await open()
  await searchesOf(page, () => choose(page, 1, 'FilterBusiness/外滩'))
  await searchesOf(page, () => choose(page, 3, 'FilterBreakfastsAndBedTypes/含早餐'))
  const visit = (open: () => unknown, keyword?: string) => () => {
    open()
    changeSettings({ isHotelDetailBack: !keyword })
    if (keyword) leaveHotelSearch({ IndexKey: { Id: `11_${keyword}`, Name: keyword } })
    navigateBack()
  }
  expect(await searchesOf(page, visit(page.checkBusiness))).toEqual([])
  expect(await searchesOf(page, visit(page.checkBusiness, '花园'))).toEqual([['11_花园', '12_1']])
  const forward = () => navigateTo('/pages/product3.0/hotel/business/business')
  expect(await searchesOf(page, visit(forward, '江景'))).toEqual([['11_江景', '12_1']])
})

test.each([
  ['comes', '11_花园', '6_301', ['6_301', '17_1']],
  ['is replaced by words', '6_301', '11_花园', ['11_花园', '17_1']],
  ['is cleared', '6_301', '', ['17_1']],
])('when a brand keyword %s, agreements and further filters go and fast tags stay', async (_, before, after, left) => {
  leaveHotelSearch({ IndexKey: { Id: before, Name: '先' } })
  const page = await open()
  await searchesOf(page, () => {
    page.saveChoices('protocol', [{ Name: '江畔花园酒店', Value: '16_321001' }])
    page.saveChoices('price', [{ Name: '￥300-700', Value: '9_300,700' }])
    page.hotelCheckProtocolBudget(tag(page, '差标内'))
  })
  const chooseOnKeywordPage = () => {
    page.checkBusiness()
    leaveHotelSearch({ IndexKey: { Id: after, Name: '后' } })
    navigateBack()
  }
  expect(await searchesOf(page, after ? chooseOnKeywordPage : page.deleteIndexKey)).toEqual([left])
})

// ---- map

test.each([false, true])('"back" on the map shows the list; reload: %s', async (isReloaded) => {
  let page = await open()
  await page.handleSwitchMap()
  if (isReloaded) {
    const reloaded = reloadPage(page, HotelList3Page)
    await reloaded.loaded
    page = reloaded.page
    expect([page.isShowMap, searches().at(-1)?.SearchType]).toEqual([true, 1])
  }
  const shown = currentPage()
  await searchesOf(page, () => pressBack())
  expect([page.isShowMap, currentPage() === shown, searches().at(-1)?.SearchType]).toEqual([false, true, 0])
})

test('the map keeps its middle until another place is chosen', async () => {
  const page = await open()
  const centre = () => searches().at(-1)!.ClientLocationGaode
  await page.handleSwitchMap()
  expect(searches().at(-1)).toMatchObject({ SearchType: 1, ClientLocationGaode: '' })
  await page.mapDragend('31.195,121.437')
  await searchesOf(page, () => page.hotelCheckProtocolBudget(tag(page, '含早餐')))
  expect(centre()).toBe('31.195,121.437')
  await searchesOf(page, () => choose(page, 1, 'FilterBusiness/外滩'))
  expect(centre()).toBe('')
  await page.mapDragend('31,123')
  expect(dialogs.toast?.title).toBe('您选择的位置区域暂无酒店')
  await page.handleSwitchMap()
  expect(searches().at(-1)).toMatchObject({ SearchType: 0 })
})

test.each([[true, '北京'], [false, '上海']])('located in another city and asked whether to change: %s', async (confirm, city) => {
  const page = await open()
  phone.position = async () => ({ latitude: 39.909, longitude: 116.397 })
  const located = searchesOf(page, page.getCityByLocation)
  await vi.waitFor(() => expect(dialogs.modals).toHaveLength(1))
  expect(dialogs.modals[0]!.content).toBe('当前定位城市为北京,是否切换')
  dialogs.modals[0]!.close({ confirm, cancel: !confirm })
  expect(await located).toHaveLength(Number(confirm))
  expect([page.CityName, getHotelSearch().CityName, !!page.personalPosition]).toEqual([city, city, confirm])
})

test('a position that comes late leaves the area that was chosen meanwhile', async () => {
  const page = await open()
  phone.position = async () => ({ latitude: 39.909, longitude: 116.397 })
  const arrive = service.slow('Common/GetCurrentLocation')
  const locating = page.getCityByLocation()
  await searchesOf(page, () => choose(page, 1, 'FilterBusiness/外滩'))
  arrive()
  await locating
  expect([page.CityName, dialogs.modals]).toEqual(['上海', []])
})

test.each([
  [321, '上海', '4_32101', '浦东新区', false],
  [53, '北京', '4_5301', '朝阳区', true],
])('located in a district, the list searches its city: %s %s', async (CityId, CityName, Value, Name, isAsked) => {
  const page = await open()
  phone.position = async () => ({ latitude: 31.23, longitude: 121.52 })
  service.answerNext('Common/GetCurrentLocation', okFields({ Result: { Value, Name, CityId, CityName } }))
  const located = page.getCityByLocation()
  if (isAsked) await vi.waitFor(() => dialogs.modals[0]!.close({ confirm: true, cancel: false }))
  await located
  expect(searches().at(-1)).toMatchObject({ DestCode: `5_${CityId}`, FilterList: [`13_${Name}`], ClientLocation: '31.23,121.52' })
  expect([page.CityName, getHotelSearch(), page.list.isEmpty]).toMatchObject([CityName, { CityId: `5_${CityId}`, CityName }, false])
})
