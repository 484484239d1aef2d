import { expect, test } from 'vitest'
import { cover } from '@/kit/cover'
import { dialogs } from '@/kit/dialogs'
import { openPage } from '@/kit/page'
import { useIndexCarStore } from '@/common/store/indexCar'
import type { PositionUpdate } from '@/mixins/car/ride'
import { pickerPage } from '@/mixins/pickers/picker'
import { enterPage, reloadPage, startService } from '../../../../service/testing'
import { SelectPlacePage } from './SelectPlacePage'

test('a first hasty tap and the destination itself are no start; an entrance is, under its full name', async () => {
  startService().signIn('traveller')
  useIndexCarStore().endPlaceInfo = { Name: '外滩', Longitude: 121.49, Latitude: 31.24 }
  const heard: PositionUpdate[] = []
  const take = (update: PositionUpdate) => heard.push(update)
  openPage(() => ({ choose: pickerPage('/pages/index3.0/carIndex/selectPlace', 'place', take, { isAtOnce: true }) })).choose()
  const page = enterPage(SelectPlacePage)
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
  store.updateCarMainInfo({ placeType: 2 })
  await store.getPositionDetail({ location: '121.49,31.24' })
  const { page, loaded } = reloadPage(openPage(SelectPlacePage), SelectPlacePage, () => store.$reset())
  await loaded
  expect([page.placeType, page.cityName]).toEqual([2, '上海'])
})
