import { beforeEach, expect, test, vi } from 'vitest'
import { ref } from 'vue'
import { navigateTo, openPage } from '@/kit/page'
import { GetExternalOrderInfos, type TravelApplication } from '@/common/endpoints/applications/applications'
import { getHotelSearch } from '@/common/hotel/search'
import { productTypeConfig } from '@/common/products'
import { $Sensors } from '@/common/analytics/sensors'
import { GetSettings, notePick } from '@/common/settings'
import { leaveHotelSearch, ok, refuse, reloadPage, startService } from '../../../service/testing'
import { applyDetail } from './applyDetail'

const { hotel, flight, train } = productTypeConfig
const { address } = GetExternalOrderInfos

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService({ now: '2026-03-16 10:00' })
  service.signIn('traveller')
  leaveHotelSearch({ CityId: '5_321' })
})

const application = (ProcessInstanceId: string, ProductType: number) =>
  ({ ProcessInstanceId, ProductType, BusinessTripReason: '', TravelList: [] }) as TravelApplication
const answerNext = (...ProcessInstanceList: TravelApplication[]) => service.answerNext(address, ok({ ProcessInstanceList }))

function open(productType: number, id?: string) {
  const processInstanceId = ref(id)
  const searchFilled = vi.fn()
  return { apply: openPage(() => applyDetail(productType, processInstanceId, searchFilled)), processInstanceId, searchFilled }
}

test('the only application is taken at once and fills the search', async () => {
  answerNext(application('SQ20260001', 0), application('for a train', train))
  const { apply, processInstanceId, searchFilled } = open(hotel)
  await apply.init()
  expect(processInstanceId.value).toBe('SQ20260001')
  await vi.waitFor(() => expect(searchFilled).toHaveBeenCalled())
  expect(getHotelSearch()).toMatchObject({ CityId: '5_53', CityName: '北京', Date: ['2026-03-19', '2026-03-21'] })
})

test.each<[string, string[], string | undefined, string | undefined, () => unknown]>([
  ['there are two', ['SQ20260001', 'another'], undefined, undefined, () => {}],
  ['the member has taken it off', ['SQ20260001'], '', '', () => {}],
  ['it was taken before', ['SQ20260001'], 'SQ20260001', 'SQ20260001', () => {}],
  ['the member is choosing a city', ['SQ20260001'], undefined, undefined, () => navigateTo('/pages/product3.0/hotel/destination/city')],
  ['the member has chosen a city since', ['SQ20260001'], undefined, '', notePick],
])('the search stays as it is when %s', async (_, applications, id, then, meanwhile) => {
  answerNext(...applications.map(id => application(id, hotel)))
  const { apply, processInstanceId } = open(hotel, id)
  const arrived = apply.init()
  meanwhile()
  await arrived
  expect([processInstanceId.value, apply.productExtendOrderList.length]).toEqual([then, applications.length])
  expect(getHotelSearch()).toEqual({ CityId: '5_321' })
})

test('one that was revoked since is not searched under, since no row names it', async () => {
  answerNext(application('another', hotel))
  const { apply, processInstanceId } = open(hotel, 'SQ20260001')
  await apply.init()
  expect(processInstanceId.value).toBe('')
})

test('after a reload the row names the application under which is searched, also when the list does not come', async () => {
  answerNext({ ...application('SQ20260001', hotel), BusinessTripReason: '拜访客户' })
  const { apply, processInstanceId } = open(hotel, 'SQ20260001')
  await apply.init()
  const { page } = reloadPage(apply, () => applyDetail(hotel, processInstanceId, () => {}))
  expect(page.billDetail?.BusinessTripReason).toBe('拜访客户')
  service.failNext(address)
  await page.init()
  expect([page.hasFailed, page.billDetail?.BusinessTripReason]).toEqual([true, '拜访客户'])
  answerNext(application('another', hotel))
  await page.init()
  expect([processInstanceId.value, page.billDetail]).toEqual(['', undefined])
})

test('an application chosen for the train never fills the flight\'s search', async () => {
  answerNext(application('SQ20260001', 0), application('another', 0))
  answerNext(application('SQ20260001', 0), application('another', 0))
  const [flights, trains] = [open(flight), open(train)]
  await Promise.all([flights.apply.init(), trains.apply.init()])
  trains.apply.selectApplyCallback({ ProcessInstanceId: 'SQ20260001' })
  await vi.waitFor(() => expect(trains.searchFilled).toHaveBeenCalled())
  expect(GetSettings().tapArrive).toMatchObject({ cityName: '北京' })
  expect([GetSettings().arrAddressData, flights.processInstanceId.value]).toEqual([undefined, undefined])
  expect(flights.searchFilled).not.toHaveBeenCalled()
})

test('a trip tells its way and its vehicle; the analytics hear of every reply', async () => {
  const told = vi.fn()
  vi.spyOn($Sensors, 'requestTrackCurry').mockReturnValue(label => told(label))
  const Values = [{ Name: '单程往返', Value: '往返' }, { Name: '交通工具', Value: '飞机' }]
  const { apply } = open(hotel, 'SQ20260001')
  service.answerNext(address, refuse('系统繁忙'))
  await apply.init()
  service.failNext(address)
  await apply.init()
  answerNext({ ...application('SQ20260001', hotel), TravelList: [{ Values }] } as TravelApplication)
  await apply.init()
  expect(apply.billDetail!.TravelList).toMatchObject([{ isBack: '往返', vehicle: '飞机' }])
  expect(told.mock.calls).toEqual([['获取第三方出差单'], ['获取第三方出差单']])
})
