import { expect, test } from 'vitest'
import { abroadHotelRegionSearch } from '../../../src/common/endpoints/hotel/cities'
import { GetCommonCurrentLocation } from '../../../src/common/endpoints/cities/location'
import {
  type HotelRow,
  HotelSearch,
  type HotelSearchParams,
  ScatteredGetHotelFilter,
  SearchPrompts,
} from '../../../src/common/endpoints/hotel/search'
import { frequentlyUsedBusinessAddApi, frequentlyUsedBusinessSearchApi } from '../../../src/common/endpoints/member/frequentlyUsed'
import { $api, ask } from '../../../src/common/request'
import { startService } from '../../testing'

function shanghai() {
  const service = startService({ now: '2026-05-11 09:00' })
  service.signIn('traveller')
  // These tests read what the service itself knows.
  service.world.empties = 'kept'
  service.withoutGaps()
  return service
}
const stay = { DestCode: '5_321', ArrivalDate: '2026-05-12', DepartureDate: '2026-05-14' }
const search = async (FilterList: string[] = [], more: Partial<HotelSearchParams> = {}) =>
  (await ask(HotelSearch, { ...stay, Page: { Index: 1, Size: 300 }, FilterList, ...more }))!

const paid = ({ MinPrice }: HotelRow) => Number(MinPrice)
const isFull = ({ OrigionMinPrice }: HotelRow) => !OrigionMinPrice
const standard = 600

test.each<[filters: string[], fits: (row: HotelRow) => boolean]>([
  [['9_200,300'], row => !isFull(row) && paid(row) >= 200 && paid(row) <= 300],
  [['9_800,1500'], row => paid(row) >= 800],
  [['9_0,200', '9_1500,1500'], row => !isFull(row) && (paid(row) <= 200 || paid(row) >= 1500)],
  [['17_1'], row => !isFull(row) && paid(row) <= standard],
  [['18_20'], row => Number(row.TravelStandardCashBackPrice) > 0 && paid(row) <= standard * 0.8],
  [['3_32102'], row => row.Business === '外滩'],
  [['4_32102'], row => row.District === '黄浦区'],
  [['6_301'], row => row.HotelName.startsWith('Veldra酒店')],
  [['8_5', '9_0,1500'], row => !isFull(row) && row.StarRate === 5],
  [['8_3', '8_4'], row => [3, 4].includes(row.StarRate)],
  [['99_2', '99_3'], row => !!row.PriceGuaranteeFlag && row.SupplierMappings!.includes(18)],
  [['14_32101'], row => row.Distance! <= 5 && row.DistanceText!.startsWith('距虹桥国际机场')],
  [['11_花园'], row => row.HotelName.includes('花园')],
  [['16_reduced'], row => isFull(row) || Number(row.GroupCouponPrice) > 0],
])('%s finds only what fits, and all of it', async (filters, fits) => {
  shanghai()
  const found = (await search(filters)).HotelList!
  expect(found.length).toBeGreaterThan(0)
  expect(found.filter(row => !fits(row))).toEqual([])
  // These two kinds cannot be checked from the rows: they change where distances start, or use data that a row lacks.
  if (!/^1[46]/.test(filters[0]!)) expect(found).toHaveLength((await search()).HotelList!.filter(fits).length)
})

test('a room with breakfast has its own price', async () => {
  shanghai()
  const price = async (filters: string[]) => paid((await search(filters)).HotelList!.find(({ HotelId }) => HotelId === 321003)!)
  expect(await price(['12_1'])).toBeGreaterThan(await price([]))
})

test('a hotel chosen by name comes first, then its neighbours, unless it does not fit', async () => {
  shanghai()
  const { HotelList } = await search(['1_321004'])
  expect(HotelList![0]).toMatchObject({ HotelId: 321004, IsCurrent: true })
  const distances = HotelList!.slice(1).map(({ Distance }) => Distance!)
  expect(distances).toEqual(distances.toSorted((a, b) => a - b))
  expect(HotelList!.filter(({ IsCurrent }) => IsCurrent)).toHaveLength(1)
  expect((await search(['1_321004', '9_0,200'])).HotelList!.some(({ IsCurrent }) => IsCurrent)).toBe(false)
})

test('pages make up the whole list in its order, full hotels last by price', async () => {
  shanghai()
  const whole = await search([], { Rank: 3 })
  const pages = await Promise.all(Array.from({ length: whole.PageInfo!.ResultAmount / 20 + 1 }, (_, index) =>
    search([], { Rank: 3, Page: { Index: index + 1, Size: 20 } })))
  expect(pages.flatMap(({ HotelList }) => HotelList)).toEqual(whole.HotelList)
  expect(pages[0]!.PageInfo).toEqual({ Index: 1, Size: 20, Amount: 12, ResultAmount: 226 })

  const prices = whole.HotelList!.map(row => isFull(row) ? Infinity : paid(row))
  expect(prices).toEqual(prices.toSorted((a, b) => a - b))
  expect(prices.at(-1)).toBe(Infinity)
  expect(whole.RankList!.filter(({ IsSelect }) => IsSelect)).toMatchObject([{ Name: '低价优先' }])
})

test('the map shows the same hotels at the same prices, around its middle', async () => {
  shanghai()
  const listed = new Map((await search()).HotelList!.map(row => [row.HotelId, row.MinPrice]))
  const { HotelList } = await search([], { SearchType: 1, ClientLocationGaode: '31.195,121.437' })
  expect(HotelList!.length).toBeGreaterThan(20)
  expect(HotelList!.filter(row => row.MinPrice !== listed.get(row.HotelId) || row.Distance! > 5)).toEqual([])
  expect((await search([], { SearchType: 1, ClientLocationGaode: '31,123' })).HotelList).toEqual([])
})

test('private stays know nothing of the enterprise', async () => {
  shanghai()
  const [first] = (await search([], { IsTravelBussiness: 0 })).HotelList!
  expect(first).toMatchObject({ HotelId: 321001, MinPrice: first!.OrigionMinPrice, GroupCouponPrice: 0, ProtocolTags: [], SaveMoney: '' })
  expect(await ask(ScatteredGetHotelFilter, { DestCode: '5_321', DataType: [4], IsTravelBussiness: 0 }))
    .not.toHaveProperty('StandardAmount')
})

test('a hotel marked as often used is marked everywhere, for this member', async () => {
  const service = shanghai()
  await $api({
    apiName: frequentlyUsedBusinessAddApi,
    params: { productType: 1, arrivalCity: '321', arrivalCityName: '上海', mainKey: 321003, productName: '长宁国际公寓' },
  })

  const marked = async () => (await search()).HotelList!.filter(({ IsUsuallyUsed }) => IsUsuallyUsed).map(({ HotelId }) => HotelId)
  expect(await marked()).toEqual([321003, 321009])
  const prompts = await ask(SearchPrompts, { DestCode: '5_321', Key: '长宁国际', DepartureDate: '', ArrivalDate: '' })
  expect(prompts!.PromptList).toMatchObject([{ Text: '长宁国际公寓', IsUsuallyUsed: true }])
  const lists = await $api({ apiName: frequentlyUsedBusinessSearchApi, params: { productType: 1, arrivalCity: '321', isWork: 1 } })
  expect(lists.data!.frequentlyUsed).toMatchObject([{ mainKey: 321003 }, { mainKey: 321009 }])

  service.signIn('approver')
  expect(await marked()).toEqual([])
})

test.each<[params: Partial<HotelSearchParams>, code: string]>([
  [{ DestCode: '5_543' }, '0001'],
  [{ DepartureDate: stay.ArrivalDate }, '2000'],
  [{ ArrivalDate: '2026-05-10' }, '2000'],
  [{ ArrivalDate: '2026-05-10', DestCode: '5_3102' }, '0000'],
  [{ ArrivalDate: '2026-05-09', DestCode: '5_3102' }, '2000'],
])('%o is answered with %s', async (params, code) => {
  shanghai()
  expect(await search([], params)).toMatchObject({ Code: code })
})

test('a night can be had until six in the morning', async () => {
  const { world } = shanghai()
  const codeAt = async (now: string) => {
    world.clock.set(now)
    return (await search([], { ArrivalDate: '2026-05-11' })).Code
  }
  expect([await codeAt('2026-05-12 05:59'), await codeAt('2026-05-12 06:00')]).toEqual(['0000', '2000'])
})

test.each([
  ['上海', 0, ['上海', '上海，浦东新区']],
  ['shanghai', 0, ['上海', '上海，浦东新区']],
  ['陆家嘴', 1, ['上海，陆家嘴']],
  ['sh', 0, ['上海', '上饶']],
  ['Singapore', 0, ['新加坡', '新加坡，老城区']],
  ['新加坡', 1, []],
])('destinations called %s', async (keyWord, internationalFlag, names) => {
  shanghai()
  const { data } = await $api({ apiName: abroadHotelRegionSearch, params: { keyWord, Type: 2, internationalFlag } })
  expect(data?.slice(0, 2).map(({ Name }) => Name)).toEqual(names)
})

test.each([
  ['the centre', 1, 31.23, 121.47, { Value: '5_321', Name: '上海', Type: 5 }],
  ['a district, for hotels', 1, 31.205, 121.6, { Value: '4_32101', Name: '浦东新区', Type: 4 }],
  ['a district, for flights', 5, 31.205, 121.6, { Value: 'SHA', Name: '上海' }],
])('a position in %s is named, with its city', async (_, ProductType, CurrentLat, CurrentLon, place) => {
  shanghai()
  const reply = await ask(GetCommonCurrentLocation, { CoordType: 'gcj02', CurrentLat, CurrentLon, ProductType })
  expect(reply!.Result).toMatchObject({ ...place, CityId: 321, CityName: '上海' })
})

test('a located district can be searched', async () => {
  shanghai()
  expect((await search([], { DestCode: '4_32101' })).HotelList).not.toHaveLength(0)
})
