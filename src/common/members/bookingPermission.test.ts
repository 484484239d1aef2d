import { beforeEach, expect, test } from 'vitest'
import { createApp } from 'vue'
import { dialogs } from '@/kit/dialogs'
import { addressOf, currentPage, pages, startPages } from '@/kit/page'
import { checkStandard, getBusinessCanUsed, initBookMethod, initHeader } from './bookingPermission'
import { productTypeConfig } from '../products'
import { SetSettings } from '../settings'
import { createStore } from '../store'

const { hotel, flight, train, car, takeout } = productTypeConfig
const routes = Object.fromEntries([
  'pages/index/index',
  'pages/loginAndRegister/login/login',
  'pages/product3.0/hotel/list/list',
  'pages/product2.0/hotel/list/list',
  'pages/product3.0/hotel/detail/detail',
  'pages/product3.0/flight/list',
  'pages/flight/list/list',
  'pages/product2.0/national_flight/list/list',
  'pages/product2.0/national_flight/list/list_go_back',
].map(route => [route, { title: '' }]))

beforeEach(() => {
  createApp({}).use(createStore())
  startPages({ routes, entryPage: 'pages/index/index' })
  dialogs.modals = []
})

/** The address that opened, if one did. */
const opened = () => (pages.length > 1 ? addressOf(currentPage()!) : undefined)

const privately = 0
const onBusiness = 1
test.each<[number, Parameters<typeof checkStandard>, string | undefined]>([
  [privately, [hotel, false, 0, '', 1], '/pages/product3.0/hotel/list/list?ispoint=1'],
  [privately, [hotel, true, 0, '', 0, 7], '/pages/product2.0/hotel/list/list'],
  [privately, [hotel, false, 0, '', 1, 7], '/pages/product3.0/hotel/detail/detail?Hid=7&isInternational=0'],
  [privately, [flight, false, 1, '2.0'], '/pages/product3.0/flight/list?lineType=1'],
  [privately, [flight, false, 1, '', 1], '/pages/flight/list/list?lineType=1&ispoint=1'],
  [privately, [flight, true, 0, '', 1], '/pages/product2.0/national_flight/list/list?ispoint=1'],
  [privately, [flight, true, 1], '/pages/product2.0/national_flight/list/list_go_back'],
  [privately, [flight, true, 2], undefined],
  [privately, [train], undefined],
  [onBusiness, [hotel, false, 0, '', 1], '/pages/product3.0/hotel/list/list'],
  [onBusiness, [flight, false, 0, '2.0', 1], '/pages/product3.0/flight/list?lineType=0'],
])('bookingMethod %i, search %j opens %s', (bookingMethod, search, address) => {
  SetSettings({ isLogin: true, bookingMethod, IsPermittedBookHotel: !!bookingMethod, IsPermittedBookFlight: !!bookingMethod })
  expect(checkStandard(...search)).toBe(true)
  expect(opened()).toBe(address)
  expect(dialogs.modals).toEqual([])
})

test.each([
  [hotel, false, '酒店'],
  [hotel, true, '国际酒店'],
  // The service has given no reason.
  [flight, true, '您暂无因公预订权限，如有需要请联系管理员'],
  [train, false, '火车'],
  [car, false, '用车'],
])('a business booking of product %i (international: %s) is refused with "%s"', (type, isInternational, content) => {
  SetSettings({
    bookingMethod: 1,
    HotelCanNotBookingMsg: '酒店',
    InternationalHotelCanNotBookingMsg: '国际酒店',
    TrainCanNotBookingMsg: '火车',
    CarCanNotBookingMsg: '用车',
  })
  expect(initBookMethod(type, isInternational)).toBe(false)
  expect(checkStandard(type, isInternational)).toBe(false)
  expect(dialogs.modals).toMatchObject([{ title: '提示', content, confirmText: '知道了' }])
  expect(getBusinessCanUsed(type, isInternational)).toBe(type === car)
  expect(opened()).toBeUndefined()
})

test.each([[onBusiness, false], [privately, true]])('bookingMethod %i: the bar goes without its button: %s', (bookingMethod, isPlain) => {
  const page = currentPage()!
  page.matter.bookingMethod = bookingMethod
  expect([initHeader(page), !!page.isBarPlain]).toEqual([isPlain, isPlain])
})

test('any kind of ride permits cars, and other products need no permission', () => {
  SetSettings({ bookingMethod: 1, IsPermittedUseCarWork: true })
  expect([checkStandard(car), checkStandard(takeout)]).toEqual([true, true])
})

test('who is not signed in signs in first', () => {
  SetSettings({ bookingMethod: 0 })
  checkStandard(hotel)
  expect(opened()).toBe('/pages/loginAndRegister/login/login')
})
