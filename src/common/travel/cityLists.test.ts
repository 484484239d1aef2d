import { beforeEach, expect, test } from 'vitest'
import { ok, refuse, startService } from '../../../service/testing'
import { cityLists } from './cityLists'
import { GetCarCityList } from '../endpoints/car/places'

const { address } = GetCarCityList
let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
  service.signIn('traveller')
})

const list = (LastModifyTime: string, CityName: string) => ok({
  LastModifyTime,
  CityGroupList: [{ Keyword: 'A', CityList: [{ CityName, Id: 1 }] }],
})
const names = async () => (await cityLists.car.get()).allCityList.flatMap(({ CityList = [] }) => CityList.map(({ CityName }) => CityName))

test('the list is fetched once, and renewed only by a newer one', async () => {
  expect(await names()).toContain('上海')
  expect(await names()).toContain('上海')
  expect(service.calls(address).map(({ body }) => body.LastModifyTime)).toEqual([null])

  service.answerNext(address, list('2025-01-01 00:00:00', '同时'))
  await cityLists.car.load()
  expect(await names()).toContain('上海')
  service.answerNext(address, list('2025-01-01 00:00:01', '安庆'))
  await cityLists.car.load()
  expect(await names()).toEqual(['安庆'])
  expect(service.calls(address).at(-1)!.body.LastModifyTime).toBe('2025-01-01 00:00:00')
})

test('a refusal and a reply without a list reject, and keep nothing', async () => {
  service.answerNext(address, refuse('系统维护中'))
  await expect(cityLists.car.get()).rejects.toMatchObject({ Msg: '系统维护中' })
  service.answerNext(address, ok(null))
  await expect(cityLists.car.get()).rejects.toMatchObject({ Code: '0000' })
  expect(await names()).toContain('上海')
})
