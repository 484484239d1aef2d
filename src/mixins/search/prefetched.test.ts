import { expect, test } from 'vitest'
import { HotelSearch } from '@/common/endpoints/hotel/search'
import { changeAccount } from '@/common/members/login'
import { GetSettings } from '@/common/settings'
import { useSearchStore } from '@/common/store/search'
import { ok, startService } from '../../../service/testing'
import { prefetched } from './prefetched'

test('what was found in one enterprise counts in no other', async () => {
  const service = startService()
  service.signIn('traveller')
  service.answerNext(HotelSearch.address, ok({}))
  await useSearchStore().fetchData('hotelList')
  const found = () => prefetched('hotelList', () => true)
  expect(await found()).toBeDefined()
  changeAccount(GetSettings().Customers![1]!, {})
  expect(await found()).toBeUndefined()
})
