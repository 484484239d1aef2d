import { beforeEach, expect, test } from 'vitest'
import { createApp } from 'vue'
import { carrier } from '@/kit/http'
import { storage } from '@/kit/phone/storage'
import { createStore } from '.'
import type { GeocodeResult } from '../endpoints/car/places'
import { useIndexCarStore } from './indexCar'
import { useTempCarStore } from './tempCar'

let sent: Record<string, unknown>
function answer(Data: Partial<GeocodeResult> | null) {
  carrier.fetch = async (_, init) => {
    sent = JSON.parse(init!.body as string)
    return Response.json({ Code: '0000', Data })
  }
}

const station: Partial<GeocodeResult> = {
  CityName: '杭州',
  CityCode: '0571',
  IsGreenArea: true,
  Regeocode: { Name: '杭州东站', Address: '天城路1号', Location: '120.21,30.29' },
  ExtraRecommendPointList: [{ Name: '便利店', Address: '', Longitude: 120.2, Latitude: 30.2, Distance: 90 }],
  RecommendPointList: [{ Name: '东广场', Address: '', CityName: '余杭', Longitude: 120.22, Latitude: 30.29 }],
  RecommendChoiceList: [{
    Name: '到达层',
    SubItemList: [{
      SubName: 'P1',
      CityCode: '0572',
      Longitude: 120.2,
      Latitude: 30.28,
      SubItemList: [{ SubName: '1号口', Longitude: 120.2, Latitude: 30.28, TopLabel: 1, IsDefaultSelected: true }],
    }],
    GreenAreaCoordinateList: [{ Longitude: 1, Latitude: 2 }],
  }],
}

beforeEach(() => {
  storage.clear()
  createApp({}).use(createStore())
})

test('a looked-up point comes with the places near it, in one form', async () => {
  answer(station)
  const store = useIndexCarStore()
  const detail = await store.getPositionDetail({ location: '120.2,30.3', operateType: 2, Name: '我的位置' })
  expect(sent).toMatchObject({ CoordinateList: [{ Lon: '120.2', Lat: '30.3' }], GetTimes: 1, CarBoardType: 1, OperateType: 2 })
  expect(detail).toMatchObject({
    Regeocode: { Type: 1, Name: '我的位置', Longitude: 120.21, Latitude: 30.29, CityName: '杭州' },
    RecommendPointList: [{ Type: 4, IsAdsorb: 1, CityName: '余杭', CityCode: '0571', Returnvalue: 'right' }],
    RecommendChoiceList: [{
      Name: '到达层-P1',
      CityCode: '0572',
      Returnvalue: 'left',
      SubItemList: [{
        Type: 4,
        Name: '1号口',
        BelongToName: '到达层',
        IsAdsorb: 1,
        Index: 0,
        IsGreenArea: true,
        IsDefaultSelected: true,
        CityCode: '0572',
        Returnvalue: 'right',
      }],
    }],
    GreenAreaCoordinateList: [{ Name: '到达层', Type: 5, Path: [[1, 2]] }],
  })
  expect(store.positionDetail).toEqual(detail)
  expect(store.nearbyPoints).toMatchObject([{ Name: '便利店', Distance: 90, CityName: '杭州' }])
  expect(useTempCarStore().isPointInRing).toBe(true)
})

test('the end of a ride leaves the points near its start, and an answer may lack every list', async () => {
  answer({ CityName: '杭州', CityCode: '0571' })
  const store = useIndexCarStore()
  store.nearbyPoints = [{ Name: '便利店', Longitude: 1, Latitude: 2 }]
  const detail = await store.getPositionDetail({ location: '120.2,30.3', placeType: 2 })
  expect(detail).toMatchObject({ Regeocode: { Name: '', Longitude: 120.2 }, RecommendChoiceList: [], GreenAreaCoordinateList: [] })
  expect(store.nearbyPoints).toHaveLength(1)
})

test('an answer without a place is a refusal', async () => {
  answer(null)
  await expect(useIndexCarStore().getPositionDetail({ location: '0,0' })).rejects.toMatchObject({ Msg: '获取定位信息失败' })
})
