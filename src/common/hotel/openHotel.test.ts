import { beforeEach, expect, test } from 'vitest'
import { currentPage } from '@/kit/page'
import { startService } from '../../../service/testing'
import { globalData } from '../globalData'
import { useIndexHotelStore } from '../store/indexHotel'
import { openHotel } from './openHotel'
import { sethotelConditions } from './searchTrack'
import type { HotelRow } from './types'

const hotel = (HotelId: number, more: Partial<HotelRow> = {}): HotelRow =>
  ({ HotelId, HotelName: '江畔花园酒店', StarRate: 4, ImageSrc: '', Address: '', OrigionMinPrice: 400, MinPrice: 350, Distance: 1.2, ...more })

beforeEach(() => void startService())

test('the detail page learns where in the list its hotel stood', () => {
  const chosen = hotel(2, { IsRecommend: true })
  openHotel(chosen, { allList: [hotel(1), chosen], rankType: '3', StandardAmount: 600, source: 'list' })
  expect(globalData).toMatchObject({
    hotelListIndex: 1,
    hotelListRecommend: true,
    hotelDistance: 1.2,
    hotelRankType: '3',
    hotelMinPrice: 350,
    hotelListToDetailInfo: chosen,
  })
  expect(currentPage()).toMatchObject({
    route: 'pages/product3.0/hotel/detail/detail',
    query: { Hid: '2', frompage: 'list', isInternational: '0', standardAmount: '600' },
  })
  expect(useIndexHotelStore().hotelDetailInfo).toEqual(chosen)

  // What stands over the list may open another one.
  openHotel(hotel(9), { allList: [chosen] })
  expect(globalData).toMatchObject({ hotelListIndex: 1, hotelListToDetailInfo: { HotelId: 9 } })
  expect([sethotelConditions(2)?.HotelPosition, sethotelConditions(9)]).toEqual([1, null])
})

test('a row without a hotel opens nothing', () => {
  const { route } = currentPage()!
  openHotel(hotel(0), {})
  expect(currentPage()!.route).toBe(route)
})
