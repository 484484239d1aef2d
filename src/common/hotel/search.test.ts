import { expect, test } from 'vitest'
import { navigateBack, navigateTo } from '@/kit/page'
import { startService } from '../../../service/testing'
import { GetSettings, searchAnew, SetSettings } from '../settings'
import { cityOf, hotelPlace } from './place'
import { changeHotelSearch, getHotelSearch, hotelSearchParams, inOrder, isSameSearch, keywordCondition } from './search'
import type { HotelCondition, HotelSearchData } from './types'

const search: HotelSearchData = {
  CityId: '5_321',
  Date: ['2026-05-12', '2026-05-14'],
  postion: { Name: '13_外滩', Location: [31.2, 121.4], CoordType: 'gcj02' },
}
const area: HotelCondition = { Value: '3_32102', Name: '外滩', Type: 'Area' }
const brand: HotelCondition = { Value: '6_301', Name: 'Veldra酒店', Type: 'brand' }
const [keyword] = keywordCondition({ Id: '6_301', Name: 'Veldra酒店' })

test.each([
  ['no other place', [brand], ['13_外滩', '6_301'], '31.2,121.4'],
  ['a keyword', [brand, keyword!], ['6_301'], ''],
  ['an area', [brand, area], ['3_32102', '6_301'], ''],
])('with %s, the located position', (_, conditions, FilterList, ClientLocation) => {
  expect(hotelSearchParams(search, conditions, 1)).toMatchObject({ FilterList, ClientLocation })
})

test('conditions have their order, and the keyword stands for what says the same', () => {
  const offer: HotelCondition = { Value: '99_3', Name: 'Veldra特惠', Type: 'header' }
  expect(inOrder([offer, brand, area, keyword!])).toEqual([keyword, area, offer])
})

test('the same hotels in the same order: whether the request was stored or not', () => {
  const params = hotelSearchParams(search, [], 1)
  expect(isSameSearch(JSON.parse(JSON.stringify(params)), params)).toBe(true)
  const others = [{ CityId: '5_53' }, { Date: ['2026-05-12', '2026-05-13'] }, { Rank: 3 }, { postion: {} }]
  for (const other of others) expect(isSameSearch(hotelSearchParams({ ...search, ...other }, [], 1), params)).toBe(false)
  expect(isSameSearch(hotelSearchParams(search, [], 0), params)).toBe(false)
})

test('a change leaves the fields of others alone', () => {
  SetSettings({ HotelSearchData: { CityId: '5_321', personRooms: [{ NumberOfAdults: 2 }] }, CompanyName: '江畔科技' })
  changeHotelSearch({ Rank: 3 })
  changeHotelSearch({ Stars: [4] }, true)
  expect(GetSettings()).toEqual({
    HotelSearchData: { CityId: '5_321', Rank: 3, personRooms: [{ NumberOfAdults: 2 }] },
    internationalHotelSearchData: { Stars: [4] },
    CompanyName: '江畔科技',
  })
})

test('a stay chosen on a hotel\'s page holds for the list below it, and the place of hotels nearby does not', () => {
  startService()
  changeHotelSearch({ Date: ['2026-05-12', '2026-05-14'], ...hotelPlace({ city: cityOf(321, '上海') }) })
  navigateTo('/pages/product3.0/hotel/list/list')
  navigateTo('/pages/product3.0/hotel/detail/detail')
  changeHotelSearch({ Date: ['2026-05-20', '2026-05-21'] })
  searchAnew()
  changeHotelSearch(hotelPlace({ city: cityOf(53, '杭州') }))
  navigateTo('/pages/product3.0/hotel/list/list')
  expect(getHotelSearch()).toMatchObject({ CityId: '5_53', Date: ['2026-05-20', '2026-05-21'] })
  navigateBack(2)
  expect(getHotelSearch()).toMatchObject({ CityId: '5_321', Date: ['2026-05-20', '2026-05-21'] })
})
