import { beforeEach, describe, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { currentPage, navigateTo, openPage, type Query } from '@/kit/page'
import { $dataManager } from '@/common/dataManager'
import { FlightKeyWordSearch, GetAirportCityList } from '@/common/endpoints/cities/airports'
import { searchRegionCitiesApi } from '@/common/endpoints/cities/regions'
import { GetTrainStationList, GetTrainStationListV2 } from '@/common/endpoints/cities/stations'
import { changeSettings, GetSettings, type Settings } from '@/common/settings'
import type { BillCity } from '@/mixins/bills/fields/areas'
import { askedRow, pickerPage } from '@/mixins/pickers/picker'
import { BillCityPickerPage } from './bill/BillCityPickerPage'
import { FlightCityAirport3Page } from './product3.0/flight/index/FlightCityAirport3Page'
import { TrainStationPicker3Page } from './product3.0/train/departure/TrainStationPicker3Page'
import { enterPage, okFields, refuse, startService } from '../../service/testing'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
  service.signIn('traveller')
})

async function open<Logic extends object>(logic: () => Logic, query: Query = {}) {
  openPage(() => ({}))
  const page = openPage(logic, query)
  await page.fire('load')
  return page
}

function type(page: { SearchValue: string, KeyInput(): Promise<void> }, text: string) {
  page.SearchValue = text
  return page.KeyInput()
}

describe('airports', () => {
  const names = () => {
    const { depAddressData, arrAddressData, depAddressDataInternational, arrAddressDataInternational } = GetSettings()
    return [depAddressData, arrAddressData, depAddressDataInternational, arrAddressDataInternational].map(place => place?.airName ?? '-')
  }

  test.each<[Query, string, Partial<Settings>, string, number]>([
    [{ type: '1' }, '上海', {}, '上海 - - -', 1],
    [{ type: '2' }, '东京', {}, '- 东京 - 东京', 1],
    [{ type: '2' }, '东京', { arrAddressDataInternational: { airName: '伦敦' } }, '- 东京 - 伦敦', 1],
    [{ type: '1', isInternational: '1' }, '上海', {}, '上海 - 上海 -', 0],
    [{ type: '1', isInternational: '1' }, '上海', { depAddressData: { airName: '北京' } }, '北京 - 上海 -', 0],
    [{}, '上海', {}, '- - - -', 1],
  ])('%o stores %s (%#)', async (query, name, settings, stored, remembered) => {
    changeSettings(settings)
    const page = await open(FlightCityAirport3Page, query)
    await type(page, name)
    page.selectFound(page.SearchData[0]!)
    expect([names().join(' '), page.history.length]).toEqual([stored, remembered])
  })

  test('with cache 0 an airport goes to the page that asked for it, and only the history keeps it', async () => {
    openPage(() => ({}))
    const query = { type: 2, cache: 0, internationalFlag: 1 }
    askedRow.give({ row: 'arrival' }, () => navigateTo('/pages/product3.0/flight/index/cityAirport', query))
    const page = enterPage(FlightCityAirport3Page)
    await page.fire('load')
    await type(page, '浦*东')
    const [city] = page.SearchData
    page.selectFound(city!, city!.FlightNameList![0])
    const place = { cityId: 321, airName: '上海浦东国际机场', airCode: 'PVG', cityName: '上海', international: false, isAirport: true }
    expect(currentPage()!.drafts['chosen for arrival']).toEqual(place)
    expect([GetSettings().arrAddressData, page.history, page.tabs]).toEqual([undefined, [place], [false]])
  })

  test('a late reply is dropped, and a refusal leaves nothing of an older text', async () => {
    const page = await open(FlightCityAirport3Page)
    const arrive = service.slow(FlightKeyWordSearch.address)
    const late = type(page, 'bei')
    await type(page, 'shanghai')
    arrive()
    await late
    service.answerNext(FlightKeyWordSearch.address, refuse('系统繁忙'))
    await type(page, 'sh')
    expect([page.SearchData, page.searchFailure]).toEqual([[], '系统繁忙'])
  })

  test('a list that did not come can be asked for again', async () => {
    service.failNext(GetAirportCityList.address)
    const page = await open(FlightCityAirport3Page, { type: '1' })
    expect(page.book.failure).toBe('网络异常，请检查网络')
    await page.book.load()
    expect(page.book.groups[0]!.NameFirst).toBe('A')
    page.isInternational = true
    page.selectCity(page.book.hot[0]!)
    expect(GetSettings().depAddressData).toMatchObject({ airName: '曼谷', international: true })
  })
})

describe('stations', () => {
  type Picker = ReturnType<typeof TrainStationPicker3Page>

  test.each<[string, (page: Picker) => void, object]>([
    ['hot', page => page.selectHot(page.book.hot[0]!), { CityId: 321, name: '上海', type: 'city', isStation: false }],
    ['suggested', page => page.selectSuggested(page.book.hot[0]!), { CityId: 10321, type: 'city' }],
    ['listed', page => page.selectEntry(page.book.groups[0]!.StationList[0]!), { CityId: 401, type: 'station', isStation: true }],
    ['found', page => page.selectFound(321, '上海', 'SHA', '上海虹桥', 2), { CityId: 321, cityName: '上海', name: '上海虹桥', isStation: true }],
  ])('a %s row becomes the new destination of a change', async (_, choose, place) => {
    openPage(() => ({}))
    askedRow.give({ row: 'arrival' }, () => navigateTo('/pages/product3.0/train/departure/departure', { titleType: 2 }))
    const page = enterPage(TrainStationPicker3Page)
    await page.fire('load')
    await type(page, '虹桥')
    choose(page)
    expect([currentPage()!.drafts['chosen for arrival'], page.history[0]]).toMatchObject([place, place])
    expect(GetSettings().tapArrive).toBeUndefined()
  })

  test('a list that the phone cannot keep shows all the same, its letters merged', async () => {
    const group = (NameFirst: string, TrainStationName: string) => ({ NameFirst, StationList: [{ TrainStationName }] })
    const StationNameFirstList = [group('b', '北京'), group('A', '安庆'), group('B', '保定')]
    service.answerNext(GetTrainStationList.address, okFields({ StationNameFirstList }))
    vi.spyOn($dataManager, 'setDBData').mockRejectedValueOnce(new Error('Full'))
    const { book } = await open(TrainStationPicker3Page)
    expect(book.groups.map(({ firstName, StationList }) => firstName + StationList.length)).toEqual(['B2', 'A1'])
    expect(service.calls(GetTrainStationList.address)).toHaveLength(1)
  })

  test('a refused search says why, in the place of the results', async () => {
    const page = await open(TrainStationPicker3Page)
    await type(page, '虹桥')
    service.answerNext(GetTrainStationListV2.address, refuse('系统繁忙'))
    await type(page, '北')
    expect([page.SearchData, page.searchFailure, dialogs.toast]).toEqual([[], '系统繁忙', undefined])
  })
})

describe('cities of a bill', () => {
  function openForTrip() {
    const chosen: BillCity[] = []
    const form = openPage(() => ({ choose: pickerPage<BillCity>('/pages/bill/travelCity', 'city', city => chosen.push(city)) }))
    form.choose()
    return { form, chosen, page: enterPage(BillCityPickerPage) }
  }

  test.each([
    ['东京', { cityName: '东京', cityCode: 3124, isInternational: true }],
    ['苏州', { cityName: '苏州' }],
  ])('%s is found after a failure, and goes to the form', async (name, city) => {
    const { form, chosen, page } = openForTrip()
    service.answerNext(searchRegionCitiesApi.address, refuse('系统繁忙'))
    await type(page, name)
    expect(page.searchFailure).toBe('系统繁忙')
    await type(page, name)
    page.selectRegion(page.SearchData[0]!)
    page.selectRegion(page.SearchData[0]!)
    await form.fire('show')
    expect(chosen).toEqual([city])
  })

  test.each([['丙', '丙甲乙丁戊己庚辛'], ['壬', '壬甲乙丙丁戊己庚']])('%s heads the eight recent cities', async (name, recent) => {
    changeSettings({ billHistoryList: [...'甲乙丙丁戊己庚辛'] })
    const { form, chosen, page } = openForTrip()
    page.selectCity(name)
    expect(GetSettings().billHistoryList).toEqual([...recent])
    await form.fire('show')
    expect(chosen).toEqual([{ cityName: name }])
  })
})
