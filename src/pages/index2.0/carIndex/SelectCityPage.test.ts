import { beforeEach, expect, test } from 'vitest'
import { onEvent } from '@/kit/events'
import { currentPage, openPage } from '@/kit/page'
import { GetCarCityList } from '@/common/endpoints/car/places'
import { changeSettings, GetSettings } from '@/common/settings'
import { startService } from '../../../../service/testing'
import { SelectCityPage } from './SelectCityPage'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
  service.signIn('traveller')
})

/** Chooses a city on a page opened with the query; gives what other pages hear. */
async function choose(name: string, query = {}) {
  const heard: unknown[] = []
  const events = ['setCity', 'setCityData', 'setCityDataFromPopup'] as const
  const stops = events.map(event => onEvent(event, value => void heard.push([event, value])))
  openPage(() => ({}))
  const below = currentPage()
  const page = openPage(SelectCityPage, query)
  await Promise.allSettled([page.fire('load')])
  page.selectCity(name)
  for (const stop of stops) stop()
  expect(currentPage()).toBe(below)
  return heard
}

test('the choice goes to the page that asked, with the record of the city if there is one', async () => {
  expect(await choose('上海', { pageFrom: 'page' })).toEqual([['setCity', '上海'], ['setCityData', { CityName: '上海', Id: 321 }]])
  expect(await choose('火星', { pageFrom: 'popup', placeType: '2' }))
    .toEqual([['setCity', '火星'], ['setCityDataFromPopup', { CityName: '火星' }]])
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
  expect(await choose('北京')).toEqual([['setCity', '北京'], ['setCityDataFromPopup', { CityName: '北京' }]])
})
