import { expect, test } from 'vitest'
import type { HotelRow } from '@/common/hotel/types'
import { priceMarkers, withoutOutliers } from './priceMarkers'

const hotel = (HotelId: number, OrigionMinPrice: number, MinPrice: number | string = OrigionMinPrice): HotelRow =>
  ({ HotelId, HotelName: '', StarRate: 4, ImageSrc: '', Address: '', OrigionMinPrice, MinPrice, AMapGeo: { Lon: 121, Lat: 31 } })

const hotels = [hotel(1, 400, '350'), hotel(2, 0), hotel(3, 500), { ...hotel(4, 600), AMapGeo: undefined }]

test.each([
  ['at first all are plain', [], ['￥350 plain', '满房 plain', '￥500 plain']],
  ['the last one is in focus', [3, 1], ['￥350 active', '满房 plain', '￥500 visited']],
  ['a full hotel keeps no trace', [2, 3], ['￥350 plain', '满房 plain', '￥500 active']],
  ['a second tap changes nothing', [2, 2], ['￥350 plain', '满房 active', '￥500 plain']],
])('%s', (_, focused, markers) => {
  expect(priceMarkers(hotels, focused).map(({ label, look }) => `${label} ${look}`)).toEqual(markers)
})

test('what came into focus later lies higher', () => {
  expect(priceMarkers(hotels, [1, 3, 1]).map(({ layer }) => layer)).toEqual([3, 0, 2])
})

test('a far hotel is left out of the first view, but none of a few', () => {
  const airport: [number, number] = [121.8, 31.15]
  const inTown: [number, number][] = [[121.47, 31.23], [121.48, 31.24], [121.46, 31.22]]
  expect(withoutOutliers([airport, ...inTown]).toSorted()).toEqual(inTown.toSorted())
  expect(withoutOutliers([airport, inTown[0]!])).toHaveLength(2)
  expect(withoutOutliers([])).toEqual([])
})
