import { expect, test } from 'vitest'
import { currentPage, openPage, type Query } from '@/kit/page'
import { phone } from '@/kit/phone'
import { changeSettings } from '@/common/settings'
import { useIndexCarStore } from '@/common/store/indexCar'
import { chosenFor, pickerPage } from '@/mixins/pickers/picker'
import { enterPage, reloadPage, startService } from '../../../../service/testing'
import { SelectPlacePage } from './SelectPlacePage'

const bund = { name: '外滩', location: '121.49,31.24', city: '上海' }

test.each<[Query, object]>([
  [{ source: 'bill', placeType: '2' }, { cityName: '上海', locationName: '外滩', location: bund.location }],
  [{}, { location: bund.location, locationName: '外滩', placeType: 1 }],
  [{ placeType: '2' }, { location: bund.location, locationName: '外滩', placeType: 2 }],
])('opened with %j, a choice is sent as %j', async (query, sent) => {
  startService().signIn('traveller')
  const heard: unknown[] = []
  const address = '/pages/index2.0/carIndex/selectPlace'
  openPage(() => ({ choose: pickerPage(address, 'place', place => heard.push(place), { isAtOnce: true }) })).choose(undefined, query)
  const page = enterPage(SelectPlacePage)
  await page.fire('load')
  await page.savePlaceHistory(bund)
  expect(heard).toEqual([sent])
})

test('a trip of a bill is looked for where the last one was, at first where the phone is', async () => {
  startService().signIn('traveller')
  const cityOf = async () => {
    const page = openPage(SelectPlacePage, { source: 'bill' })
    await page.fire('load')
    return page.cityName
  }
  phone.position = async () => ({ latitude: 31.23, longitude: 121.47 })
  expect(await cityOf()).toBe('上海')
  changeSettings({ cityRecordListN: ['北京'] })
  expect(await cityOf()).toBe('北京')
})

test('the city that he picks while the phone has ended the app is the one in which he looks, also after the next end', async () => {
  startService().signIn('traveller')
  useIndexCarStore().startPlaceInfo = { CityName: '上海' }
  const page = openPage(SelectPlacePage)
  await page.fire('load')
  page.handleToSelectCity()
  const again = reloadPage(page, SelectPlacePage, () => chosenFor('City').give({ CityName: '北京' }, currentPage()))
  await again.loaded
  const last = reloadPage(again.page, SelectPlacePage)
  await last.loaded
  expect([again.page.cityName, last.page.cityName]).toEqual(['北京', '北京'])
})

test('a destination in an airport is settled by one of its set points', async () => {
  startService().signIn('traveller')
  const page = openPage(SelectPlacePage, { placeType: '2' })
  await page.fire('load')
  await page.savePlaceHistory({ name: '虹桥国际机场', location: '121.336,31.198' })
  expect([page.isInZone, useIndexCarStore().endPlaceInfo]).toEqual([true, {}])
  await page.confirmStartPoint([121.336, 31.198])
  expect(useIndexCarStore().endPlaceInfo.Regeocode?.Name).toBe('虹桥国际机场-6号门')
})
