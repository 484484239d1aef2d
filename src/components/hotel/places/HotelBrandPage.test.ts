import { beforeEach, expect, test } from 'vitest'
import { currentPage, openPage } from '@/kit/page'
import { ScatteredGetHotelFilter } from '@/common/endpoints/hotel/search'
import { getHotelPlaces } from '@/common/hotel/keywords'
import { changeSettings, GetSettings } from '@/common/settings'
import { okFields, startService } from '../../../../service/testing'
import { HotelBrandPage } from './HotelBrandPage'

const { address } = ScatteredGetHotelFilter
let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
  service.signIn('traveller')
})

test('a brand of any group narrows the search, and leads past the keyword page', async () => {
  changeSettings({ HotelSearchData: { CityId: '5_321' } })
  const home = currentPage()
  openPage(() => ({}))
  service.failNext(address)
  const page = openPage(() => HotelBrandPage())
  await page.fire('load')
  expect(page).toMatchObject({ failure: '网络异常，请检查网络', group: undefined })
  await page.load()
  page.dataIndex = 1
  const [brand] = page.group!.List
  expect(brand!.Name).toBe('全部经济型')
  page.checkData(brand!)
  expect(currentPage()).toBe(home)
  expect(GetSettings()).toMatchObject({
    HotelSearchData: { IndexKey: { Id: brand!.Value, Name: '全部经济型' } },
    HotelBusinessHistoryData: [{ Name: '全部经济型', CityId: '5_321' }],
  })
})

test('abroad there are the hot brands that the keyword page has asked for', async () => {
  changeSettings({ isInternationalHotel: true, internationalHotelSearchData: { CityId: '5_3187' } })
  const { HotelBrand } = await getHotelPlaces('5_3187', true)
  const page = openPage(() => HotelBrandPage())
  await page.fire('load')
  expect(page.group!.List).toEqual(HotelBrand)
  expect(service.calls('hotel-region/vicinity')).toHaveLength(1)
  expect(service.calls(address)).toHaveLength(0)
})

test('the first generation has all brands abroad too, and its choice belongs to no city', async () => {
  changeSettings({ isInternationalHotel: true, internationalHotelSearchData: { CityId: '5_3187' } })
  const page = openPage(() => HotelBrandPage(true))
  await page.fire('load')
  expect(service.calls(address)[0]!.body).toMatchObject({ DestCode: '5_3187', DataType: [3, 4] })
  page.dataIndex = 1
  page.checkData(page.group!.List[0]!)
  const { internationalHotelBusinessHistoryData: [chosen] = [], internationalHotelSearchData } = GetSettings()
  expect(chosen).toMatchObject({ Name: '全部经济型' })
  expect(chosen).not.toHaveProperty('CityId')
  expect(internationalHotelSearchData!.IndexKey!.Name).toBe('全部经济型')
})

test('a city without brands still has its areas', async () => {
  service.world.empties = 'null'
  const HotelArea = [{ Name: '黄浦区', Value: '4_32102' }]
  const FilterBrandAll = { Name: '品牌', Level: 2, List: [] }
  service.answerNext(address, okFields({ FilterBrandAll, FilterArea: { Name: '行政区', Level: 2, List: HotelArea } }))
  expect(await getHotelPlaces('5_321', false)).toMatchObject({ HotelBrand: [], HotelArea })
})
