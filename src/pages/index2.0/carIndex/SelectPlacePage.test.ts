import { expect, test } from 'vitest'
import { onEvent } from '@/kit/events'
import { openPage } from '@/kit/page'
import { useIndexCarStore } from '@/common/store/indexCar'
import { startService } from '../../../../service/testing'
import { SelectPlacePage } from './SelectPlacePage'

const bund = { name: '外滩', location: '121.49,31.24', city: '上海' }

test.each([
  [{ source: 'bill', placeType: '2' }, 'checkBillCity', { cityName: '上海', locationName: '外滩', location: bund.location, type: 2 }],
  [{}, 'confirmSelectPlace', { location: ['121.49', '31.24'], locationName: '外滩' }],
  [{ placeType: '2' }, 'confirmSelectPlace', { location: ['121.49', '31.24'], locationName: '外滩' }],
])('opened with %j, a choice is sent as %s', async (query, event, sent) => {
  startService().signIn('traveller')
  const heard: unknown[] = []
  const stop = onEvent(event, (value: unknown) => void heard.push(value))
  const page = openPage(SelectPlacePage, query)
  await page.fire('load')
  await page.savePlaceHistory(bund)
  stop()
  expect(heard).toEqual([sent])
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
