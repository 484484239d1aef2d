import { beforeEach, expect, test } from 'vitest'
import { currentPage } from '@/kit/page'
import { givenTop, leaveHotelSearch, startService } from '../../../service/testing'
import { openedHotel, openHotel } from './openHotel'
import type { HotelCondition, HotelRow } from './types'

const hotel = (HotelId: number, more: Partial<HotelRow> = {}): HotelRow =>
  ({ HotelId, HotelName: '江畔花园酒店', StarRate: 4, ImageSrc: '', Address: '', OrigionMinPrice: 400, MinPrice: 350, Distance: 1.2, ...more })

beforeEach(() => void startService())

test('the detail page learns where in the list its hotel stood', () => {
  leaveHotelSearch({ postion: { Name: '13_外滩' } })
  const chosen = hotel(2, { IsRecommend: true })
  const conditions: HotelCondition[] = [{ Value: '6_301', Name: 'Veldra酒店', Type: 'brand' }]
  const list = { allList: [hotel(1), chosen], conditions, rankType: '3', StandardAmount: 600, source: 'list' }
  const track = { HotelPosition: 1, IsRecommend: true, HotelDistance: 1.2, RankType: '3', MinPrice: 350 }
  const [brand, place] = [{ UniqueKey: 'Veldra酒店', UniqueKeyType: '6' }, { UniqueKey: '外滩', UniqueKeyType: '13' }]
  openHotel(chosen, list)
  expect(givenTop(openedHotel)).toEqual({ row: chosen, track: { ...track, ConditionList: [brand, place] } })
  expect(currentPage()).toMatchObject({
    route: 'pages/product3.0/hotel/detail/detail',
    query: { Hid: '2', frompage: 'list', isInternational: '0', standardAmount: '600' },
  })
  openHotel(chosen, { ...list, generation: 2 })
  expect(givenTop(openedHotel)!.track!.ConditionList).toEqual([brand])

  // What stands over the list may open another one.
  openHotel(hotel(9), { allList: [chosen] })
  expect(givenTop(openedHotel)).toEqual({ row: hotel(9), track: undefined })
})

test('a row without a hotel opens nothing', () => {
  const { route } = currentPage()!
  openHotel(hotel(0), {})
  expect(currentPage()!.route).toBe(route)
})
