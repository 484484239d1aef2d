import { beforeEach, expect, test, vi } from 'vitest'
import { currentPage, openPage, type Query } from '@/kit/page'
import { phone } from '@/kit/phone'
import { abroadHotelVicinity } from '@/common/endpoints/hotel/abroad'
import { ScatteredGetHotelFilter, SearchPrompts } from '@/common/endpoints/hotel/search'
import { frequentlyUsedBusinessAddApi } from '@/common/endpoints/member/frequentlyUsed'
import { type ChosenKeyword, chooseFromList } from '@/common/hotel/keywords'
import { $Sensors } from '@/common/analytics/sensors'
import { changeSettings, GetSettings } from '@/common/settings'
import { okFields, refuse, startService } from '../../../../service/testing'
import { HotelKeywordPage } from './HotelKeywordPage'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
  service.signIn('traveller')
  changeSettings({ HotelSearchData: { CityId: '5_321', CityName: '上海', Date: ['2030-01-01', '2030-01-03'] } })
})

async function open(query: Query = {}, generation?: 1 | 2) {
  const page = openPage(() => HotelKeywordPage(generation), query)
  await page.fire('load')
  await page.fire('show')
  return page
}

async function search(page: Awaited<ReturnType<typeof open>>, text: string) {
  page.SearchValue = text
  await page.KeyInput()
  return page.SearchData
}

const entry = (id: number, CityId = '5_321'): ChosenKeyword => ({ Name: `地点${id}`, Value: `3_${id}`, CityId })
const ids = (history?: ChosenKeyword[]) => history?.map(({ Value }) => Number(Value.slice(2)))

test('the last choices: a tag keeps 7 others of its city at most, a suggestion makes 8 in all, a list page 9 of all cities', async () => {
  const eight = [1, 2, 3, 4, 5, 6, 7, 8].map(id => entry(id))
  const choices: [(page: Awaited<ReturnType<typeof open>>) => void, number[]][] = [
    [page => page.CheckItem(entry(3)), [3, 1, 2, 4, 5, 6, 7]],
    [page => page.CheckItem(entry(9)), [9, 1, 2, 3, 4, 5, 6, 7]],
    [page => page.checkSearch({ Text: '地点3', FilterValue: '3_3', analyzeWords: [] }), [3, 1, 2, 4, 5, 6, 7, 8]],
    [() => chooseFromList('home', entry(3)), [3, 50, 1, 2, 4, 5, 6, 7, 8]],
  ]
  for (const [choose, expected] of choices) {
    changeSettings({ HotelBusinessHistoryData: [entry(50, '5_53'), ...eight] })
    openPage(() => ({}))
    const below = currentPage()
    const page = await open()
    expect(ids(page.HistoryData)).toEqual([1, 2, 3, 4, 5, 6, 7, 8])
    expect(GetSettings().isHotelDetailBack).toBe(true)
    choose(page)
    const { HotelBusinessHistoryData, HotelSearchData, isHotelDetailBack } = GetSettings()
    expect(ids(HotelBusinessHistoryData)).toEqual(expected)
    expect(HotelSearchData).toMatchObject({ CityName: '上海', IndexKey: { Id: `3_${expected[0]}`, Name: `地点${expected[0]}` } })
    expect(isHotelDetailBack).toBe(false)
    if (expected.length < 9) expect(currentPage()).toBe(below)
  }
})

test('a city\'s places are asked for once, and those of another city never show', async () => {
  const { address } = ScatteredGetHotelFilter
  service.answerNext(address, refuse('系统繁忙'))
  const page = await open()
  expect(page).toMatchObject({ failure: '系统繁忙', BrandData: [] })
  await page.GetDataList()
  expect(page.failure).toBeUndefined()
  expect(page.BrandData).toHaveLength(8)
  expect(page.BusinessData.map(({ Name }) => Name).slice(0, 2)).toEqual(['不限', '陆家嘴'])
  await open({}, 2)
  expect(service.calls(address)).toHaveLength(2)

  changeSettings({ HotelSearchData: { CityId: '5_53' } })
  expect((await open()).BusinessData[1]!.Name).toBe('国贸')
  // Abroad, and no city yet.
  changeSettings({ isInternationalHotel: true })
  expect((await open()).StationData[1]!.Name).toContain('曼谷')
  expect(service.calls(abroadHotelVicinity.address)[0]!.body.descCode).toBe('5_3187')
})

test('without a search the city is the one that the phone is in, and its search keeps what is chosen', async () => {
  changeSettings({ HotelSearchData: undefined })
  phone.position = async () => Promise.reject(new Error('denied'))
  expect((await open()).cityId).toBe('5_226')
  phone.position = async () => ({ longitude: 121.47, latitude: 31.23 })
  const page = await open()
  expect([page.cityId, page.BusinessData[1]!.Name]).toEqual(['5_321', '陆家嘴'])
  page.CheckItem(page.BusinessData[1]!)
  expect(GetSettings().HotelSearchData).toMatchObject({ CityName: '上海', IndexKey: { Name: '陆家嘴' } })
})

test('suggestions mark what the service has read in the text, in the city and for the days of the search', async () => {
  const page = await open()
  const { address } = SearchPrompts
  const [found] = (await search(page, '外滩中心+')).filter(({ TypeName }) => TypeName === '酒店')
  expect(found).toMatchObject({ Text: '外滩云锦酒店', Alias: '外滩中心饭店', analyzeWords: ['外滩中心'] })
  expect(service.calls(address)[0]!.body).toMatchObject({
    DestCode: '5_321',
    Key: '外滩中心',
    DepartureDate: '2030-01-01',
    ArrivalDate: '2030-01-03',
  })

  service.answerNext(address, okFields({ AnalyzeWords: ['(T2)', '航站楼'], PromptList: [{ Type: 99, Text: 'T2航站楼', FilterValue: '14_1' }] }))
  expect(await search(page, 'T2')).toEqual([{ Text: 'T2航站楼', FilterValue: '14_1', TypeName: undefined, analyzeWords: ['T2', '航站楼'] }])
  await search(page, '没有这个')
  expect(page).toMatchObject({ searchNoResult: true, searchResult: false })
  await search(page, '  ')
  expect(page).toMatchObject({ searchNoResult: false, SearchValue: '  ' })

  changeSettings({ isInternationalHotel: true, HotelSearchData: { CityId: '5_321', Date: ['2030-01-01'] } })
  const abroad = await open()
  expect((await search(abroad, '中心'))[0]).toMatchObject({ analyzeWords: ['中心'] })
  expect(abroad.SearchData.some(abroad.canAddOften)).toBe(false)
  expect(service.calls('hotel-abroad-front/SearchPrompts')[0]!.body).toMatchObject({ destCode: '5_3187', key: '中心' })
  await search(abroad, '没有这个')
  expect(abroad).toMatchObject({ searchNoResult: true, searchResult: false })
})

test('a hotel becomes often used once the service agrees, once for two taps, and without being chosen', async () => {
  const page = await open()
  const hotel = (await search(page, '江畔花园')).find(page.canAddOften)!
  service.answerNext(frequentlyUsedBusinessAddApi.address, refuse('已达上限'))
  await expect(page.handelAddOften(hotel)).rejects.toMatchObject({ message: '已达上限' })
  expect(page.canAddOften(hotel)).toBe(true)
  const adding = [page.handelAddOften(hotel), page.handelAddOften(hotel)]
  expect(hotel.IsUsuallyUsed).toBeFalsy()
  await Promise.all(adding)
  expect(service.calls('frequently/used/business/add')).toHaveLength(2)
  expect(page.canAddOften(hotel)).toBe(false)
  expect(page.oftenLiveData.map(({ productName }) => productName)).toContain('江畔花园酒店')
  expect(GetSettings().HotelSearchData!.IndexKey).toBeUndefined()
})

test('the hotel group\'s own search offers only hotels, opens them and keeps its own history', async () => {
  changeSettings({ isInternationalHotel: true })
  const page = await open({ isVeldra: '1' })
  expect(page).toMatchObject({ BrandData: [], oftenLiveData: [] })
  const found = await search(page, '外滩')
  expect(new Set(found.map(({ TypeName }) => TypeName))).toEqual(new Set(['酒店']))
  page.checkSearch(found[0]!)
  expect(currentPage()).toMatchObject({ route: 'pages/product3.0/hotel/detail/detail', query: { Hid: found[0]!.FilterValue.slice(2) } })
  page.CheckItem({ Name: '江畔花园酒店', Value: '1_321001' })
  const { VeldraHotelBusinessHistoryData, HotelBusinessHistoryData, HotelSearchData } = GetSettings()
  expect(VeldraHotelBusinessHistoryData).toHaveLength(2)
  expect([HotelBusinessHistoryData, HotelSearchData!.IndexKey]).toEqual([undefined, undefined])
  page.clearHistory()
  expect(GetSettings().VeldraHotelBusinessHistoryData).toEqual([])

  service.answerNext(SearchPrompts.address, okFields({ PromptList: [{ Type: 3, Text: '外滩', FilterValue: '3_1' }] }))
  expect(await search(page, '滩')).toEqual([])
  expect(page).toMatchObject({ searchResult: true, searchNoResult: false })
})

test('the first generation asks abroad as at home, and again for what failed when it shows again', async () => {
  changeSettings({ isInternationalHotel: true, internationalHotelSearchData: { CityId: '5_3187', Date: ['2030-02-01', '2030-02-03'] } })
  service.failNext(ScatteredGetHotelFilter.address)
  const page = await open({ isInternational: 'true' }, 1)
  expect(page.failure).toBe('网络异常，请检查网络')
  await page.fire('show')
  expect(page.AreaData.length).toBeGreaterThan(1)

  page.searchCityEvent()
  const [found] = await search(page, '中心')
  expect(service.calls(SearchPrompts.address)[0]!.body).toMatchObject({ DestCode: '5_3187', Key: '中心', DepartureDate: '2030-02-01' })
  page.checkSearch(found!)
  expect(GetSettings().internationalHotelSearchData!.IndexKey).toEqual({ Id: found!.FilterValue, Name: found!.Text })
})

test.each([
  [undefined, ['获取散房酒店筛选信息', '国内酒店_品牌_关键字搜索']],
  [2, []],
] as const)('the analytics hear of refused replies too, but nothing from the second generation (%s)', async (generation, events) => {
  const told = vi.fn()
  vi.spyOn($Sensors, 'requestTrackCurry').mockReturnValue(label => told(label))
  for (const address of ['Hotel/GetHotelFilter', 'Hotel/SearchPrompts']) service.answerNext(address, refuse('系统繁忙'))
  const page = await open({}, generation)
  await search(page, '外滩')
  expect(told.mock.calls.flat()).toEqual(events)
})
