import { expect, test } from 'vitest'
import { GetHotelGeo } from '@/common/endpoints/hotel/geo'
import { okFields, startService } from '../../../service/testing'
import { HotelMapPage } from './HotelMapPage'

test('a hotel that is not on the map has no pin in the sea, and says so', async () => {
  const service = startService()
  for (const Geo of [{ Lat: 0, Lon: 0 }, { Lat: -1, Lon: -1 }, undefined]) {
    service.answerNext(GetHotelGeo.address, okFields({ HotelName: '新店', Geo }))
    const page = HotelMapPage()
    await page.load()
    expect([page.hotel, page.failure]).toEqual([undefined, '暂无该酒店的位置'])
  }
})
