import { beforeEach, expect, test, vi } from 'vitest'
import { cover } from '@/kit/cover'
import { dialogs } from '@/kit/dialogs'
import { openPage } from '@/kit/page'
import { POIPlaceText, SearchGeocodeReGeo } from '@/common/endpoints/car/places'
import { getFrequentlyUsedIndex } from '@/common/travel/frequentlyUsed'
import { changeSettings } from '@/common/settings'
import { startService } from '../../../service/testing'
import { type FoundPlace, highLight, showDistanceValue } from './foundPlace'
import { placePopupMixin, type PlacePopupProps } from './placePopup'

let service: ReturnType<typeof startService>
let picked: FoundPlace[]
beforeEach(() => {
  service = startService()
  service.signIn('traveller')
  picked = []
})

const defaultCityData = { cityId: 321, cityCode: '321', cityName: '上海' }
const open = (props: PlacePopupProps = {}) =>
  openPage(() => placePopupMixin({ defaultCityData, ...props }, { picked: place => picked.push(place), filed() {} }))
const place = (name: string, location = '121.49,31.24') => ({ name, location, city: '上海', cityCode: '321' })

test('only the newest search counts', async () => {
  service.withoutGaps()
  const popup = open()
  const arrive = service.slow(POIPlaceText.address)
  popup.searchVal = '机场'
  await vi.waitFor(() => expect(popup.searchLoading).toBe(true), 3000)
  popup.searchVal = '张江'
  await vi.waitFor(() => expect(popup.searchList).toHaveLength(2), 3000)
  arrive()
  await popup.pick(popup.searchList[1]!, popup.searchList[1]!.SubPois![0])
  expect([popup.searchList[0]!.name, picked[0]!.name]).toEqual(['张江', '张江国际中心-东门'])
})

test('a search without a reply says so for as long as it stands, and can be repeated', async () => {
  const popup = open()
  service.failNext(POIPlaceText.address)
  popup.searchVal = '张江'
  await vi.waitFor(() => expect(popup.searchFailure).toBe('网络异常，请检查网络'), 3000)
  await popup.getPlaceList()
  expect([popup.searchFailure, popup.searchList.length]).toEqual(['', 2])
})

test('a failed look-up is told and leaves the next tap alive', async () => {
  const popup = open()
  service.failNext(SearchGeocodeReGeo.address)
  const picking = popup.pick(place('外滩'))
  expect(cover.value).toBeDefined()
  await picking
  expect([dialogs.toast?.title, !!cover.value, picked]).toEqual(['网络异常，请检查网络', false, []])
  await popup.pick(place('外滩'))
  expect(picked).toHaveLength(1)
})

test('a full history drops its oldest place before the duplicate', async () => {
  changeSettings({ posiRecordListN: [...'12345678'].map(name => place(name)) })
  const popup = open()
  await popup.pick(place('3'))
  expect(popup.historyPlaceList.map(({ name }) => name).join('')).toBe('3124567')
})

test('a station takes a set point, which is then filed as home', async () => {
  const popup = open({ selectType: 'add', activeCarItem: { productType: 7, productCode: 1 } })
  await popup.pick({ ...place('上海站', '121.455,31.249'), IsGreenArea: true }, place('东门'))
  expect(popup.zone.isOpen).toBe(true)
  await popup.confirmZonePoint([121.4545, 31.248])
  const { data } = await getFrequentlyUsedIndex({ productType: 7, arrivalCity: '321' })
  expect([dialogs.toast?.title, data!.frequentlyUsed![0]])
    .toEqual(['设置成功', expect.objectContaining({ productCode: 1, productName: '上海站-南1出口' })])
})

test('the search text is marked as it stands, whatever its case; far places say so', () => {
  expect(highLight(place('虹桥T2(到达)t2('), 't2(')).toEqual(['虹桥', 'T2(', '到达)t2('])
  expect(['800', '1.2k', '150k'].map(showDistanceValue)).toEqual(['800m', '1.2km', '>150km'])
})
