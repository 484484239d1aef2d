import { beforeEach, expect, test, vi } from 'vitest'
import { phone } from '@/kit/phone'
import { GetCommonCurrentLocation } from '@/common/endpoints/cities/location'
import { getCurrentLocation } from '@/common/travel/position'
import { productTypeConfig } from '@/common/products'
import { $permissionManager } from '@/common/utils/permission'
import { okFields, refuse, startService } from '../../../service/testing'
import { cityPosition } from './cityPosition'

const { hotel, flight, train } = productTypeConfig
const { address } = GetCommonCurrentLocation

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
  service.signIn('traveller')
})

const suzhou = { latitude: 31.3, longitude: 120.6 }
const zhoushan = { latitude: 30, longitude: 122.2, type: 'wgs84' }

test.each([
  [hotel, zhoushan, '舟山', '5_549'],
  [flight, zhoushan, '舟山', 'HSN'],
  [train, zhoushan, '舟山，无火车站，请选择其他城市', undefined],
  [train, suzhou, '苏州', 'SZV'],
  [flight, suzhou, '苏州，无机场，请选择其他城市', undefined],
])('product %i at %j: %s', async (productType, place, status, value) => {
  phone.position = async () => place
  const position = cityPosition(productType)
  const finding = position.locate()
  expect(position.status).toBe('正在获取定位...')
  await finding
  expect([position.status, position.city?.Value, position.isDenied]).toEqual([status, value, false])
  // Where the map counts from, which only hotels need.
  if (value) expect(position.city!.point).toEqual(value === '5_549' ? { Latitude: 29.998, Longitude: 122.2045 } : undefined)
  expect(service.calls(address)[0]!.body).toMatchObject({
    CoordType: 'type' in place ? 'wgs84' : 'gcj02',
    CurrentLat: place.latitude,
    CurrentLon: place.longitude,
    ProductType: productType,
  })
})

test('each failure has its words', async () => {
  const position = cityPosition(hotel)
  const statusWith = async (getPosition: typeof phone.position) => {
    phone.position = getPosition
    await position.locate()
    return [position.status, position.isDenied]
  }
  const unknown = ['无法获取定位，请您搜索预订城市', false]
  expect(await statusWith(() => Promise.reject({ code: 1 }))).toEqual(['未开启定位权限', true])
  expect(await statusWith(() => Promise.reject({ code: 3 }))).toEqual(unknown)
  expect(await statusWith(async () => ({ latitude: 52.5, longitude: 13.4 }))).toEqual(unknown)
  service.answerNext(address, refuse('系统繁忙'))
  expect(await statusWith(async () => suzhou)).toEqual(unknown)
  service.answerNext(address, okFields({ Result: { Value: '5_1' } }))
  expect(await statusWith(async () => suzhou)).toEqual(unknown)
  expect(await statusWith(async () => suzhou)).toEqual(['苏州', false])
})

test('without the permission the phone is not asked', async () => {
  const request = vi.spyOn($permissionManager, 'requestApplicationPermission').mockRejectedValueOnce(undefined).mockResolvedValueOnce(false)
  Object.assign(phone, { system: 'iOS', position: vi.fn(async () => suzhou) })
  const position = cityPosition(hotel)
  await position.locate()
  expect([position.status, position.isDenied]).toEqual(['未开启定位权限', true])
  await expect(getCurrentLocation()).rejects.toBeUndefined()
  expect(phone.position).not.toHaveBeenCalled()
  request.mockRestore()
  Object.assign(phone, { system: '' })
})
