import { expect, test } from 'vitest'
import { cover } from '@/kit/cover'
import { dialogs } from '@/kit/dialogs'
import { openPage } from '@/kit/page'
import { useIndexCarStore } from '@/common/store/indexCar'
import type { AskedPlace, PositionUpdate } from '@/mixins/car/ride'
import { pickerPage } from '@/mixins/pickers/picker'
import { enterPage, reloadPage, startService } from '../../../../service/testing'
import { SelectPlacePage } from './SelectPlacePage'

/** Opens the page from one that hears what is chosen: 1 a start, 2 a destination. */
function openPlaces(placeType: number) {
  const heard: PositionUpdate[] = []
  const take = (update: PositionUpdate) => heard.push(update)
  const address = '/pages/index3.0/carIndex/selectPlace'
  openPage(() => ({ choose: pickerPage<PositionUpdate, AskedPlace>(address, 'place', take, { isAtOnce: true }) })).choose({ placeType })
  return { heard, page: enterPage(SelectPlacePage) }
}

test('a first hasty tap and the destination itself are no start; an entrance is, under its full name', async () => {
  startService().signIn('traveller')
  useIndexCarStore().endPlaceInfo = { Name: '外滩', Longitude: 121.49, Latitude: 31.24 }
  const { heard, page } = openPlaces(1)
  const gate = { parentName: '会展中心', name: '东门', location: '121.3,31.19' }

  await page.savePlaceHistory(gate)
  await page.savePlaceHistory({ name: '外滩', location: '121.49,31.24' })
  expect([heard, page.historyPlaceList, dialogs.toast?.title]).toEqual([[], [], '出发地和目的地不能相同'])
  const choosing = page.savePlaceHistory(gate)
  expect(cover.value).toBeDefined()
  await choosing
  expect(heard).toMatchObject([{ type: 'select', data: { Regeocode: { Name: '会展中心-东门' } } }])
})

test('a reload still looks for a destination, in the city of the start', async () => {
  startService().signIn('traveller')
  const store = useIndexCarStore()
  await store.getPositionDetail({ location: '121.49,31.24' })
  const { heard, page: before } = openPlaces(2)
  const { page, loaded } = reloadPage(before, SelectPlacePage, () => store.$reset())
  await loaded
  expect([page.placeType, page.cityName]).toEqual([2, '上海'])
  const place = { name: '外滩', location: '121.49,31.24' }
  await page.savePlaceHistory(place)
  await page.savePlaceHistory(place)
  expect(heard).toMatchObject([{ type: 'useCar', data: { Name: '外滩', CityName: '上海' } }])
})
