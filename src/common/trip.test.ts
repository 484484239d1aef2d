import { beforeEach, expect, test } from 'vitest'
import { currentPage, navigateBack, navigateTo, pages, redirectTo, reLaunch, startPages } from '@/kit/page'
import { noAddressBar } from '@/kit/web/addressBar'
import { entryPage, routes } from '@/routes'
import { leaveSettings, startService } from '../../service/testing'
import { changeSettings, GetSettings } from './settings'
import { beginTrip, endApplication, tripFor } from './trip'

const home = '/pages/index3.0/index'
const search = '/pages/product3.0/hotel/index/index'
const list = '/pages/product3.0/hotel/list/list'
const booked = () => [GetSettings().bookingMethod, GetSettings().ProcessInstanceId]

beforeEach(() => {
  startService().signIn('traveller')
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
