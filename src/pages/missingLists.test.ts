import { beforeEach, expect, test } from 'vitest'
import { reactive } from 'vue'
import { dialogs } from '@/kit/dialogs'
import { openPage } from '@/kit/page'
import { ScatteredGetHotelFilter } from '@/common/endpoints/hotel/search'
import { $request } from '@/common/request'
import { HotelCityPage } from '@/components/hotel/places/HotelCityPage'
import { NationalityPage } from '@/components/travellers/NationalityPage'
import { openShown, startService } from '../../service/testing'
import { tripListMixin } from './bill/travelApply/tripList'
import { SelectCityPage } from './index2.0/carIndex/SelectCityPage'
import { TripListPage } from './order3.0/TripListPage'
import { panelGroups } from './product3.0/hotel/list/panels'
import { TrainStationPicker3Page } from './product3.0/train/departure/TrainStationPicker3Page'

beforeEach(() => {
  const service = startService({ now: '2026-03-16 10:00' })
  service.signIn('traveller')
  service.withGaps()
})

const inChina = (city: string) => ({ city, cityCode: '', isInternational: 0, name: '', location: '' })

/** What stands where the last letter, group or day has nothing in its list. */
test.each<[string, () => Promise<unknown>]>([
  ['the cities of a travel application', async () => {
    const trips = openPage(() => reactive(tripListMixin(() => true)))
    Object.assign(trips.travelList[0]!, { depart: inChina('上海'), arrive: inChina('某镇') })
    return await trips.knowsCities() && trips.travelList[0]!.depart.cityCode
  }],
  ['the cities of a ride', async () => {
    const page = await openShown(SelectCityPage)
    page.selectCity('某镇')
    return page.cities.value?.length
  }],
  ['the cities of a hotel search abroad', async () => {
    const { groups } = (await openShown(HotelCityPage, { isInternational: '1' })).sideOf(true)
    return groups.length && groups.every(({ cities }) => cities)
  }],
  ['stations', async () => (await openShown(TrainStationPicker3Page)).book.groups[0]!.StationList.length],
  ['a station search without a match', async () => {
    const page = openPage(TrainStationPicker3Page)
    page.SearchValue = '某镇'
    await page.KeyInput()
    return page.searchNoResult
  }],
  ['nationalities', async () => {
    const page = openPage(NationalityPage)
    page.SearchValue = '国'
    await page.KeyInput()
    return page.SearchData.length && page.SearchData.every(Boolean)
  }],
  ['all filters of a hotel list', async () => {
    const filters = await $request({ apiName: ScatteredGetHotelFilter, params: { DestCode: '5_321', DataType: [] } })
    const brands = { ...filters.FilterBrand!, List: undefined }
    return panelGroups(3, { ...filters, FilterBrand: brands }).some(({ parts }) => parts.some(({ List }) => List.length))
  }],
  ['trips', async () => {
    const { isLoaded, failure } = await openShown(TripListPage, { productType: '10', orderNo: 'W1' })
    return isLoaded && !failure
  }],
])('%s', async (_, read) => {
  expect(await read()).toBeTruthy()
  expect(dialogs.toast).toBeUndefined()
})
