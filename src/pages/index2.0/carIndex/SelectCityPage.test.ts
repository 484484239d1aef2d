import { beforeEach, expect, test } from 'vitest'
import { openPage } from '@/kit/page'
import { GetCarCityList } from '@/common/endpoints/car/places'
import { changeSettings, GetSettings } from '@/common/settings'
import type { PickedCity } from '@/mixins/car/placeSearch'
import { pickerPage } from '@/mixins/pickers/picker'
import { enterPage, startService } from '../../../../service/testing'
import { SelectCityPage } from './SelectCityPage'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
  service.signIn('traveller')
})

/** Chooses a city on a page that another one has opened; gives what that one hears. */
async function choose(name: string) {
  const heard: unknown[] = []
  const opener = openPage(() => ({ ask: pickerPage<PickedCity>('/pages/index2.0/carIndex/selectCity', 'city', city => heard.push(city)) }))
  opener.ask()
  const page = enterPage(SelectCityPage)
  await Promise.allSettled([page.fire('load')])
  page.selectCity(name)
  await opener.fire('show')
  return heard
}

test('the page that has asked gets the record of the city, or its name if there is none', async () => {
  expect([await choose('上海'), await choose('火星')]).toEqual([[{ CityName: '上海', Id: 321 }], [{ CityName: '火星' }]])
})

test('the history keeps the last eight', async () => {
  const eight = ['北京', '上海', '广州', '深圳', '成都', '杭州', '西安', '南京']
  changeSettings({ cityRecordListN: eight })
  await choose('武汉')
  expect(GetSettings().cityRecordListN).toEqual(['武汉', ...eight.slice(0, 7)])
  changeSettings({ cityRecordListN: ['北京', '', '上海'] })
  await choose('上海')
  expect(GetSettings().cityRecordListN).toEqual(['上海', '北京'])
})

test('without a list of cities the hot ones can still be chosen', async () => {
  service.failNext(GetCarCityList.address)
  expect(await choose('北京')).toEqual([{ CityName: '北京' }])
})
