import { beforeEach, expect, test } from 'vitest'
import { keepPages } from '@/kit/draft'
import { keepPage } from '@/kit/frame/keptPages'
import { currentPage, navigateBack, navigateTo, pages, redirectTo, reLaunch, setUpAs, startPages } from '@/kit/page'
import { noAddressBar } from '@/kit/web/addressBar'
import { entryPage, routes } from '@/routes'
import { leaveSettings, startService } from '../../service/testing'
import { setCustomerNull } from './members/member'
import { changeSettings, GetSettings, searchAnew } from './settings'
import { beginTrip, endApplication, fixSearch, tripFor } from './trip'

const home = '/pages/index3.0/index'
const search = '/pages/product3.0/hotel/index/index'
const list = '/pages/product3.0/hotel/list/list'
const form = '/pages/product3.0/train/writeOrder/writeOrder'
const booked = () => [GetSettings().bookingMethod, GetSettings().ProcessInstanceId]

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
  service.signIn('traveller')
  reLaunch(home)
})

test('a trip reaches the pages that open from it, and no other', () => {
  navigateTo(search)
  leaveSettings({ bookingMethod: 0, ProcessInstanceId: 'A' })
  navigateTo(list)
  expect(booked()).toEqual([0, 'A'])
  // What is left in the record by others changes nothing.
  changeSettings(settings => Object.assign(settings, { bookingMethod: 1, ProcessInstanceId: 'B' }))
  expect(booked()).toEqual([0, 'A'])
  navigateTo('/pages/order3.0/triplist')
  expect(booked()).toEqual([1, ''])
  navigateBack()
  expect(booked()).toEqual([0, 'A'])
  navigateBack(2)
  expect(booked()).toEqual([1, ''])
  navigateTo(search)
  leaveSettings({ bookingMethod: 0 })
  reLaunch(home)
  expect(booked()).toEqual([1, ''])
})

test('whoever opens a booking says what it is for, once', () => {
  beginTrip({ bookingMethod: 0, ProcessInstanceId: 'A' }, () => navigateTo(list))
  expect(booked()).toEqual([0, 'A'])
  navigateBack()
  navigateTo(list)
  expect(booked()).toEqual([1, ''])
  navigateBack()
  navigateTo(search, { isPrivate: 1 })
  expect(booked()).toEqual([0, ''])
})

test('what a coupon asks for goes with the search that it has opened, and with no other', () => {
  const filters = () => currentPage()!.matter.hotelCouponFilter
  beginTrip({ hotelCouponFilter: '12_1' }, () => navigateTo(search))
  navigateTo(list)
  expect(filters()).toBe('12_1')
  navigateBack()
  redirectTo(home)
  navigateTo(search)
  expect(filters()).toBeUndefined()
})

test('an order ends its application on every page, and a channel\'s member keeps his', () => {
  beginTrip({ ProcessInstanceId: 'A' }, () => navigateTo(search))
  navigateTo(list)
  endApplication()
  expect(pages.map(({ matter }) => matter.ProcessInstanceId)).toEqual(['', '', ''])
  changeSettings({ RefId: '151' })
  leaveSettings({ ProcessInstanceId: 'A' })
  reLaunch(home)
  expect(booked()).toEqual([1, 'A'])
})

test('after a reload each page is about what it was about before', () => {
  const stack = [{ id: 'a', address: search }, { id: 'b', address: list }]
  const start = () => startPages({ routes, entryPage, matterOf: tripFor, addressBar: { ...noAddressBar, read: () => stack } })
  start()
  leaveSettings({ bookingMethod: 0 })
  navigateBack()
  expect([currentPage()!.id, ...booked()]).toEqual(['a', 1, ''])
  start()
  expect([currentPage()!.id, ...booked()]).toEqual(['b', 0, ''])
})

test('pages that open from one another share a search, and an order form finds again what it was opened with', () => {
  const stack = [{ id: 'home', address: home }, { id: 'list', address: list }]
  let forward = (_pages: typeof stack) => {}
  const addressBar = { ...noAddressBar, read: () => stack, onUserMove: (follow: typeof forward) => void (forward = follow) }
  const start = () => startPages({ routes, entryPage, matterOf: tripFor, addressBar })
  const search = (cityName: string) => void changeSettings({ tapArrive: { cityName } })
  const searched = () => GetSettings().tapArrive?.cityName
  start()
  search('北京')
  navigateTo(form)
  setUpAs(currentPage()!, fixSearch)
  navigateTo('/pages/product2.0/train/departure/departure')
  search('天津')
  navigateBack()
  expect(searched()).toBe('天津')
  navigateTo(list)
  search('广州')
  navigateBack()
  expect(searched()).toBe('天津')
  // The train that he looks for is for the next list alone.
  searchAnew()
  search('杭州')
  navigateTo(list)
  expect(searched()).toBe('杭州')
  navigateBack(2)
  expect(searched()).toBe('北京')

  // The phone ends the app: the home is loaded anew, and follows the list all the same.
  keepPages()
  search('成都')
  keepPage(currentPage()!)
  start()
  expect(searched()).toBe('成都')
  search('西安')
  navigateBack()
  expect(searched()).toBe('西安')

  // "Forward" finds the list as it was, and leaves what he has searched since alone.
  search('长沙')
  forward(stack)
  expect(searched()).toBe('西安')
  navigateBack()
  expect(searched()).toBe('长沙')

  // A picker to which it leads chooses for the page below, though that one has searched anew since.
  const picking = [stack[0]!, { id: 'picker', address: '/pages/product2.0/train/departure/departure' }]
  forward(picking)
  navigateBack()
  search('武汉')
  forward(picking)
  search('重庆')
  navigateBack()
  expect(searched()).toBe('重庆')
})

test('who signs in again finds what he had at hand, and nobody else does', () => {
  navigateTo(list)
  changeSettings({ tapArrive: { cityName: '北京' }, webUrl: 'https://meals.example/' })
  const found = () => [GetSettings().tapArrive?.cityName, GetSettings().webUrl]
  setCustomerNull()
  navigateTo('/pages/loginAndRegister/login/login')
  expect(found()).toEqual([undefined, undefined])
  service.signIn('traveller')
  navigateBack()
  expect(found()).toEqual(['北京', 'https://meals.example/'])
})
