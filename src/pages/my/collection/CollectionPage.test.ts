import { beforeEach, expect, test } from 'vitest'
import { openPage } from '@/kit/page'
import { GetCollectionHotelList } from '@/common/endpoints/hotel/favourites'
import { changeSettings, GetSettings } from '@/common/settings'
import { startService } from '../../../../service/testing'
import { CheckHotelDate, CollectionPage } from './CollectionPage'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService({ now: '2026-03-16 10:00' })
  service.signIn('traveller')
})

test.each([
  [['2020-01-01', '2020-01-02'], ['2024-05-10', '2024-05-11']],
  [['2024-05-08', '2024-05-10'], ['2024-05-10', '2024-05-11']],
  [['2024-05-08', '2024-05-12'], ['2024-05-10', '2024-05-12']],
  [['2024/06/01', '2024/06/03'], ['2024-06-01', '2024-06-03']],
  [['2024-06-01'], ['2024-05-10', '2024-05-11']],
])('on 10 May the stay %j becomes %j', (stored, stay) => {
  expect(CheckHotelDate('2024-05-10 23:30:00', stored)).toEqual(stay)
})

test('25 favourites come in three pages, one at a time; a failure keeps what is listed', async () => {
  const { address } = GetCollectionHotelList
  changeSettings({ HotelSearchData: { CityName: '上海', Date: ['2026-03-01', '2026-03-18'] } })
  const page = openPage(CollectionPage)
  await page.fire('load')
  expect(GetSettings().HotelSearchData).toEqual({ CityName: '上海', Date: ['2026-03-16', '2026-03-18'] })

  for (const hook of ['reachBottom', 'pullDownRefresh'] as const) {
    service.failNext(address)
    await page.fire(hook)
    expect([page.list.rows.length, page.list.status, page.list.isEmpty]).toEqual([10, 'more', false])
  }
  for (let round = 0; round < 3; round++) await Promise.all([page.fire('reachBottom'), page.fire('reachBottom')])
  expect([new Set(page.list.rows.map(({ Id }) => Id)).size, page.list.status, service.calls(address).length]).toEqual([25, 'noMore', 6])
})
