import { expect, test } from 'vitest'
import { openPage } from '@/kit/page'
import { businessAreas } from '@/common/hotel/keywords'
import { changeSettings, GetSettings } from '@/common/settings'
import { openGiven, startService } from '../../../../service/testing'
import { HotelPointPage } from './HotelPointPage'

test('business areas: those handed over, else the city\'s; the choice narrows the search of its side', async () => {
  startService().signIn('traveller')
  changeSettings({ isInternationalHotel: true, HotelSearchData: { CityId: '5_321' }, internationalHotelSearchData: { CityId: '5_3187' } })
  const reloaded = openPage(HotelPointPage)
  await reloaded.fire('load')
  expect(reloaded.list!.map(({ Name }) => Name)).toContain('会展中心')

  const given = [{ Name: '不限', Value: '' }, { Name: '', Value: '3_1' }, { Name: '滨海湾', Value: '3_2' }]
  const page = openGiven(businessAreas, given, HotelPointPage)
  await page.fire('load')
  expect(page.list).toEqual([{ Name: '滨海湾', Value: '3_2' }])
  page.checkData(page.list![0]!)
  expect(GetSettings()).toMatchObject({
    HotelSearchData: { CityId: '5_321' },
    internationalHotelSearchData: { IndexKey: { Id: '3_2', Name: '滨海湾' } },
  })
  expect(GetSettings().HotelSearchData!.IndexKey).toBeUndefined()
})
