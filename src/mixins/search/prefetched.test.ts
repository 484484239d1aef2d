import { expect, test } from 'vitest'
import { HotelSearch } from '@/common/endpoints/hotel/search'
import { changeAccount } from '@/common/members/login'
import { GetSettings } from '@/common/settings'
import { useSearchStore } from '@/common/store/search'
import { leaveSettings, ok, startService } from '../../../service/testing'
import { prefetched, searchNow } from './prefetched'

test('what was found serves once, and neither another enterprise nor another purpose', async () => {
  const service = startService()
  service.signIn('traveller')
  const found = () => prefetched('hotelList', () => true)
  for (const [change, isFound] of [
    [() => {}, true],
    [() => leaveSettings({ bookingMethod: 0 }), false],
    [() => changeAccount(GetSettings().Customers![1]!, {}), false],
  ] as const) {
    service.answerNext(HotelSearch.address, ok({}))
    await useSearchStore().fetchData('hotelList')
    change()
    expect([!!await found(), await found()]).toEqual([isFound, undefined])
  }
})

test('a list that opens does not show what another one has found', async () => {
  const service = startService()
  service.signIn('traveller')
  service.answerNext(HotelSearch.address, ok({}))
  expect(await searchNow('hotelList', {})).toBeTruthy()
  expect(await prefetched('hotelList', () => true)).toBeUndefined()
})
