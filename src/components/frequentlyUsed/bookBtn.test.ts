import { beforeEach, expect, test } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { addressOf, currentPage, navigateBack } from '@/kit/page'
import type { FrequentlyUsedItem } from '@/common/endpoints/member/frequentlyUsed'
import { GetUserBindInfo } from '@/common/endpoints/payment/alipay'
import { globalData } from '@/common/globalData'
import { bookedRoom } from '@/common/hotel/orderHandOver'
import { changeSettings, GetSettings } from '@/common/settings'
import { destination } from '@/mixins/car/rideTo'
import { chosenFlights } from '@/mixins/flight/handOver'
import { bookedTrain } from '@/mixins/train/handOver'
import { givenTop, leaveSettings, ok, startService } from '../../../service/testing'
import { handleBtnBook } from './bookBtn'

const hotel = { productType: 1, mainKey: 321009, productName: '徐汇林荫酒店', arrivalCityName: '上海' }
const trip = {
  departureCity: '321',
  departureCityName: '上海',
  departureCode: 'SHA',
  arrivalCity: '53',
  arrivalCityName: '北京',
  arrivalCode: 'BJS',
}
const flight = { ...trip, productType: 5, mainKey: 'NV1021', departureInfo: '虹桥机场T2' }
const train = {
  ...trip,
  productType: 6,
  mainKey: 'G2',
  departureInfo: '上海虹桥',
  arrivalInfo: '北京南',
  departureDate: '07:00',
  arrivalDate: '12:18',
}
const car = {
  productType: 7,
  productName: '江畔科技大厦',
  arrivalInfo: '滨江大道1200号',
  arrivalCity: '321',
  arrivalCityName: '上海',
  lat: '31.2412',
  lng: '121.5018',
}

const opened = () => addressOf(currentPage()!)

let service: ReturnType<typeof startService>
/** The world's today is 2026-03-16, a Monday. */
beforeEach(() => {
  service = startService({ now: '2026-03-16T23:30:00+08:00' })
  globalData.clockLag = service.world.clock.now().valueOf() - Date.now()
  service.signIn('traveller')
})

test.each([
  ['no search yet', undefined, true, ['2026-03-16', '2026-03-17']],
  ['a search that does not count here', ['2026-04-01', '2026-04-03'], false, ['2026-03-16', '2026-03-17']],
  ['a search still to come', ['2026-04-01', '2026-04-03'], true, ['2026-04-01', '2026-04-03']],
  ['a stay that has begun', ['2026-03-15', '2026-03-18'], true, ['2026-03-16', '2026-03-18']],
  ['a stay that has ended', ['2026/03/10', '2026/03/12'], true, ['2026-03-16', '2026-03-17']],
  ['a stay without a night', ['2026-04-01', '2026-04-01'], true, ['2026-04-01', '2026-04-02']],
])('a hotel, with %s', async (_, Date, isUseCacheDate, stay) => {
  const HotelSearchData = { CityId: '5_53', ...Date && { Date } }
  leaveSettings({ HotelSearchData, ProcessInstanceId: 'of another search' })
  await handleBtnBook(hotel, { isUseCacheDate })
  expect(opened()).toBe('/pages/product3.0/hotel/writeOrder/writeOrder?hotelId=321009&bookType=1')
  expect(GetSettings()).toMatchObject({
    HotelSearchData,
    ProcessInstanceId: '',
  })
  expect(givenTop(bookedRoom))
    .toMatchObject({ ArrivalDate: stay[0], DepartureDate: stay[1], CityName: '上海', HotelId: 321009, HotelName: '徐汇林荫酒店' })
})

test('a hotel from the keywords of a search abroad is booked for the days of that search', async () => {
  leaveSettings({
    isInternationalHotel: true,
    HotelSearchData: { Date: ['2026-04-01', '2026-04-03'] },
    internationalHotelSearchData: { Date: ['2026-05-01', '2026-05-02'] },
  })
  await handleBtnBook(hotel, { isUseCacheDate: true })
  expect(givenTop(bookedRoom)).toMatchObject({ ArrivalDate: '2026-05-01', DepartureDate: '2026-05-02' })
})

test.each([
  ['the chosen day', '2026-03-17', '2026-03-17'],
  ['the last search\'s day', undefined, '2026-03-20'],
  ['today, when the day has passed', '2026/03/15', '2026-03-16'],
])('a flight leaves on %s', async (_, startDate, day) => {
  changeSettings({
    DepartDateFlightJson: { fulldate: '2026-03-20' },
    depAddressData: { cityId: 226, cityName: '广州', airCode: 'CAN' },
  })
  await handleBtnBook(flight, { startDate, processInstanceId: 'SQ20260001' })
  expect(opened()).toBe('/pages/product3.0/flight/writeOrder/writeOrder?lineType=0&bookType=1')
  expect(GetSettings()).toMatchObject({
    ProcessInstanceId: 'SQ20260001',
    depAddressData: { cityId: 321, cityName: '上海', airCode: 'SHA', airName: '虹桥机场' },
  })
  expect(givenTop(chosenFlights)).toMatchObject({
    often: { mainKey: 'NV1021', departureDateFull: day },
    out: { OrgCity: '上海', DstCity: '北京', DepartDate: day },
  })
  navigateBack()
  expect(GetSettings().depAddressData?.cityName).toBe('广州')
})

test('a train leaves tomorrow, and arrives when its travel time is over', async () => {
  changeSettings({ DepartDateTrainJson: { fulldate: '2026-03-20' } })
  await handleBtnBook(train)
  expect(opened()).toBe('/pages/product3.0/train/writeOrder/writeOrder?bookType=1')
  expect(GetSettings()).toMatchObject({
    tapArrive: { CityId: 53, name: '北京南', szm: 'BJS', isStation: true },
    tapDepat: { szm: 'SHA' },
  })
  const arrival = { ArriveTimeMD: '03月17日', ArriveTimeWeek: '明天' }
  expect(givenTop(bookedTrain)).toMatchObject({
    legs: [{ TrainId: 'G2', DepCode: 'SHA', ArrCode: 'BJS', DepDate: '2026-03-17 07:00' }],
    heads: [{ DepartDate: '2026-03-17', DepartTimeMD: '03月17日', DepartTimeWeek: '明天', ...arrival }],
  })
  navigateBack()
  await handleBtnBook(train, { isUseCacheDate: true })
  expect(givenTop(bookedTrain)?.legs[0].DepDate).toBe('2026-03-20 07:00')
  navigateBack()
  // The list of trains files date and time.
  await handleBtnBook({ ...train, departureDate: '2025-11-03 22:50', arrivalDate: '2025-11-05 00:00', requiredTime: '25小时10分' })
  expect(givenTop(bookedTrain)).toMatchObject({
    legs: [{ DepDate: '2026-03-17 22:50' }],
    heads: [{ DepartTimeHM: '22:50', ArriveTimeMD: '03月19日', ArriveTimeHM: '00:00' }],
  })
})

test.each([hotel, flight, train])('a channel\'s member books under the application with which he came in: $mainKey', async (item) => {
  leaveSettings({ ProcessInstanceId: 'SQ20260001', RefId: '188' })
  await handleBtnBook(item)
  expect([opened().split('/').at(-1)!.split('?')[0], GetSettings().ProcessInstanceId]).toEqual(['writeOrder', 'SQ20260001'])
})

test('a ride goes to the place', async () => {
  await handleBtnBook(car)
  expect(opened()).toBe('/pages/product3.0/car/index/index')
  expect(givenTop(destination)).toMatchObject({
    Name: '江畔科技大厦',
    Address: '滨江大道1200号',
    CityCode: '321',
    Longitude: 121.5018,
    Latitude: 31.2412,
  })
})

test('who may not book reads why, and nothing is written; private bookings always go on', async () => {
  const refused = async (item: FrequentlyUsedItem, message: string) => {
    const before = GetSettings()
    await handleBtnBook(item)
    expect([opened(), dialogs.modals.at(-1)?.content]).toEqual(['/pages/index2.0/start', message])
    expect(GetSettings()).toMatchObject(before)
  }
  changeSettings({ IsPermittedBookHotel: false, HotelCanNotBookingMsg: '贵公司暂未开通国内酒店预订' })
  await refused(hotel, '贵公司暂未开通国内酒店预订')
  changeSettings({ DebitType: 6 })
  service.answerNext(GetUserBindInfo.address, ok({ enterpriseOpenStatus: 0 }))
  await refused(flight, '请联系您的企业管理员开通“支付宝(单位代付)”')
  leaveSettings({ bookingMethod: 0 })
  await handleBtnBook(hotel)
  expect(opened()).toContain('hotel/writeOrder')
})
