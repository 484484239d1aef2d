import { beforeEach, expect, test, vi } from 'vitest'
import { currentPage, openPage, type Query } from '@/kit/page'
import { phone } from '@/kit/phone'
import { abroadHotelRegionSearch, SearchHotelDestinationList } from '@/common/endpoints/hotel/cities'
import type { HotelSearchData } from '@/common/hotel/types'
import { $Sensors } from '@/common/analytics/sensors'
import { changeSettings, GetSettings } from '@/common/settings'
import { pickerPage } from '@/mixins/pickers/picker'
import { enterPage, refuse, startService } from '../../../../service/testing'
import { HotelCityPage } from './HotelCityPage'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
  service.signIn('traveller')
})

async function open(query: Query = { isInternational: '0' }, isSecond = false) {
  const page = openPage(() => HotelCityPage(isSecond), query)
  await page.fire('load')
  return page
}

async function search(page: Awaited<ReturnType<typeof open>>, text: string) {
  page.SearchValue = text
  await page.KeyInput()
  return page.SearchData
}

const keyword = { Id: '1_321001', Name: '江畔花园酒店' }
const located = { Name: '13_上海', Location: [31.23, 121.47] }

test.each([
  ['上海', false, { CityId: '5_321', CityName: '上海', DestId: '', DestName: '', IndexKey: keyword }],
  ['北京', false, { CityId: '5_53', CityName: '北京', DestId: '', DestName: '', IndexKey: { Id: '', Name: '' } }],
  ['上海，浦东新区', false, { CityId: '5_321', CityName: '上海', DestId: '4_32101', DestName: '浦东新区', IndexKey: { Id: '4_32101', Name: '浦东新区' } }],
  ['上海，陆家嘴', false, { CityName: '上海', DestId: '3_32101', DestName: '陆家嘴' }],
  ['新加坡', true, { CityId: '5_3126', CityName: '新加坡', countryName: '新加坡', DestId: '' }],
])('%s becomes the destination, and the page below hears on which side', async (name, isInternational, expected) => {
  const search0 = { CityId: '5_321', CityName: '上海', Date: ['2030-01-01', '2030-01-02'], IndexKey: keyword, postion: located }
  changeSettings({ HotelSearchData: search0 })
  openPage(() => ({}))
  const below = currentPage()!
  const page = await open()
  const [city] = (await search(page, name.split('，').at(-1)!)).filter(({ Name }) => Name === name)
  page.checkCity(city!)
  const { HotelSearchData, internationalHotelSearchData, isInternationalHotel } = GetSettings()
  expect(isInternational ? internationalHotelSearchData : HotelSearchData).toMatchObject({ ...expected, postion: {} })
  expect(HotelSearchData).toMatchObject(isInternational ? search0 : { Date: search0.Date })
  expect([isInternationalHotel, below.drafts.pickedSide, currentPage()]).toEqual([isInternational, isInternational, below])
})

test('a city that is picked for a row goes there, and the stored search stays', async () => {
  const picked: HotelSearchData[] = []
  const address = '/pages/product3.0/hotel/destination/city'
  const list = openPage(() => ({ ask: pickerPage<HotelSearchData>(address, 'city', search => picked.push(search)) }))
  changeSettings({ HotelSearchData: { CityId: '5_321', CityName: '上海', Date: ['2030-01-01', '2030-01-02'] } })
  const before = GetSettings()
  list.ask(undefined, { isInternational: 0 })
  const page = enterPage(() => HotelCityPage())
  await page.fire('load')
  page.checkCity({ Name: '北京', Value: '5_53', CityId: '5_53' })
  await list.fire('show')
  expect([picked, GetSettings()]).toMatchObject([[{ CityId: '5_53', CityName: '北京', Date: ['2030-01-01', '2030-01-02'] }], before])
})

test('the address names the side; what is not offered there is not found', async () => {
  expect((await open({})).isInternational).toBe(true)
  expect((await open({ isInternational: '1' })).isInternational).toBe(true)
  expect((await open({ isInternational: '0' })).isInternational).toBe(false)

  const abroad = await open({ internationalFlag: '2' })
  expect(await search(abroad, '上海')).toEqual([])
  expect(service.calls(abroadHotelRegionSearch.address).at(-1)!.body).toMatchObject({ internationalFlag: 2, CityOnly: true, Type: 2 })
  const older = await open({ isInternational: '0', fromPage: 'hotelList3' }, true)
  expect(await search(older, '新加坡')).toEqual([])
  expect(older).toMatchObject({ searchNoResult: true, oftenUsedCities: [] })
})

test('only the newest text finds something, and one that failed can be searched again', async () => {
  const page = await open()
  const arrive = service.slow(abroadHotelRegionSearch.address)
  const late = search(page, '北')
  expect((await search(page, '北京'))[0]).toMatchObject({ Name: '北京', words: ['北京'] })
  arrive()
  await late
  expect(page.SearchData[0]!.Name).toBe('北京')

  service.answerNext(abroadHotelRegionSearch.address, refuse('系统繁忙'))
  await search(page, '杭\'州')
  expect(page).toMatchObject({ SearchValue: '杭州', searchFailure: '系统繁忙', searchNoResult: false })
  await page.KeyInput()
  expect(page).toMatchObject({ searchFailure: undefined, searchResult: true })

  const closing = service.slow(abroadHotelRegionSearch.address)
  const cleared = search(page, '南京')
  await search(page, '')
  closing()
  await cleared
  expect(page).toMatchObject({ SearchData: [], searchResult: false })
})

test('cities stand under their letters; a list that failed says so and comes when asked again', async () => {
  service.failNext(SearchHotelDestinationList.address)
  const page = await open()
  expect(page.side).toMatchObject({ failure: '网络异常，请检查网络', groups: [] })
  await page.side.load()
  expect(page.side.failure).toBeUndefined()
  expect(page.side.groups.find(({ letter }) => letter === 'S')!.cities.map(({ Name }) => Name)).toContain('上海')
  expect(page.side.groups.map(({ letter }) => letter)).not.toContain('I')
  expect(page.oftenUsedCities).toContainEqual({ Name: '上海', Value: '5_321', CityId: '5_321' })

  page.checkSide(true)
  expect(page.side.groups.flatMap(({ cities }) => cities).map(({ Name }) => Name)).toContain('新加坡')
  await open()
  expect(service.calls(SearchHotelDestinationList.address)).toHaveLength(2)
})

const district = { Value: '4_32101', Name: '浦东新区' }
const point = { Latitude: 31.23, Longitude: 121.47 }

test.each([
  ['newest', { Value: '5_321', Name: '上海' }, { DestId: '', DestName: '', IndexKey: { Id: '', Name: '' } }, false],
  ['second', district, { DestId: '4_32101', DestName: '浦东新区', IndexKey: { Id: '', Name: '' } }, undefined],
])('the position chosen on the %s page', async (generation, place, expected, side) => {
  changeSettings({ HotelSearchData: { CityId: '5_53', IndexKey: keyword }, isInternationalHotel: true })
  openPage(() => ({}))
  const below = currentPage()!
  const page = await open(undefined, generation === 'second')
  page.checkPosition({ ...place, CityId: 321, CityName: '上海', point } as never)
  const postion = { Name: `13_${place.Name}`, Location: [31.23, 121.47], CoordType: 'gcj02' }
  expect(GetSettings()).toMatchObject({
    isInternationalHotel: false,
    HotelSearchData: { CityId: '5_321', CityName: '上海', postion, ...expected },
  })
  expect(below.drafts.pickedSide).toBe(side)
})

test('the second page keeps its position when locating again fails', async () => {
  phone.position = async () => ({ latitude: 31.23, longitude: 121.47 })
  const page = await open(undefined, true)
  await vi.waitFor(() => expect(page.located).toBeDefined())
  service.failNext('Common/GetCurrentLocation')
  await page.locate()
  expect(page.located).toMatchObject({ CityId: 321, point })
})

test.each([
  ['newest', { fromPage: 'hotelList3' }, 0, ['酒店_城市页_国际城市页', '酒店目的地搜索']],
  ['second', { internationalFlag: '2' }, undefined, []],
  ['second', { fromPage: 'hotelList3' }, 1, []],
])('what the %s page with %o sends with a search, and tells the analytics', async (generation, query, flag, events) => {
  const told = vi.fn()
  vi.spyOn($Sensors, 'requestTrackCurry').mockReturnValue(label => told(label))
  vi.spyOn($Sensors, 'clickTrack').mockImplementation((_, name) => told(name))
  const page = await open(query, generation === 'second')
  page.checkSide(true)
  await search(page, '东京')
  expect(service.calls('hotel-region/search')[0]!.body.internationalFlag).toBe(flag)
  expect(told.mock.calls.flat()).toEqual(events)
})
