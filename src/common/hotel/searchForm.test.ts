import { expect, test } from 'vitest'
import { priceAndStarText } from './priceAndStar'
import { formFields } from './searchForm'
import type { HotelSearchData } from './types'

const days = ['2026-05-12', '2026-05-14']
const city: HotelSearchData = { CityId: '5_321', CityName: '上海' }
const district: HotelSearchData = { DestId: '4_3211', DestName: '浦东新区' }
const keyword = { Id: '3_32102', Name: '外滩' }
const located = { Name: '13_上海', Location: [31.2, 121.4], CoordType: 'gcj02' }

test.each<[string, HotelSearchData, HotelSearchData]>([
  ['a city is the destination', city, { DestId: '5_321', DestName: '上海', IndexKey: { Id: '', Name: '' }, postion: {} }],
  ['so may be a part of it', { ...city, ...district }, district],
  [
    'a keyword is looked for in all of it',
    { ...city, ...district, IndexKey: keyword },
    { DestId: '5_321', DestName: '上海', IndexKey: keyword },
  ],
  ['a list begins in its first order', { ...city, Rank: 3 }, { Rank: 1, Date: days }],
  ['prices of older versions go', { Price: JSON.parse('[null, 300]') }, { Price: [] }],
  ['a place stays with its position', { ...city, postion: located }, { postion: located }],
  ['but not for long', { ...city, ...district, postion: { ...located, LocatedAt: 1 } }, { DestId: '5_321' }],
])('%s', (_, search, fields) => {
  expect(formFields(search, days, false)).toMatchObject(fields)
  expect(formFields(search, days, false)).not.toHaveProperty('rooms')
})

test.each<[HotelSearchData, boolean, string]>([
  [{ Price: [150, 300], Stars: [4, 3] }, false, '￥150-300/三星/准四、四星/准五'],
  [{ Stars: [5] }, false, '五星/豪华'],
  [{ Price: [1000, 999999] }, false, '￥1000以上'],
  [{ Price: [0, 250], Stars: [3] }, true, '￥250以下/三钻/舒适'],
  [{ Price: [0, 0], Stars: [] }, true, ''],
  [{ Price: [200, 800] }, false, '￥200-800'],
])('%j reads "%s"', (search, isInternational, text) => {
  expect(priceAndStarText(search, isInternational)).toBe(text)
})
