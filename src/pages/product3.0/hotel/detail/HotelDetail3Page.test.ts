import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { addressOf, currentPage, navigateTo, openPage, pages, pressBack, type Query } from '@/kit/page'
import { openedHotel } from '@/common/hotel/openHotel'
import { bookedRoom } from '@/common/hotel/orderHandOver'
import { getHotelSearch } from '@/common/hotel/search'
import { changeSettings, GetSettings } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { givenTop, leaveHotelSearch, ok, openGiven, reloadPage, startService } from '../../../../../service/testing'
import { HotelDetail3Page } from './HotelDetail3Page'

let service: ReturnType<typeof startService>

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-05-11T09:00:00') })
  service = startService({ now: '2026-05-11 09:00' })
  service.signIn('traveller')
  leaveHotelSearch({ CityId: '5_52', CityName: '北京', Date: ['2026-05-12', '2026-05-14'] })
})
afterEach(() => void vi.useRealTimers())

async function open(query: Query = {}) {
  const page = openPage(HotelDetail3Page, { Hid: '321001', ...query })
  await page.fire('load')
  return page
}

test('shows the hotel; the prepared search stays', async () => {
  const page = await open({ standardAmount: '600' })
  expect(page).toMatchObject({ detailData: { HotelName: '江畔花园酒店' }, ShowMap: true, toolbarValue: '外观', suppliersToBind: [2, 10] })
  expect(GetSettings()).toMatchObject({
    isHotelDetailBack: true,
    HotelSearchData: { CityId: '5_52', CityName: '北京', personRooms: [{ NumberOfAdults: 1 }] },
  })
  expect(service.calls('GetRoomList')[0]!.body).toMatchObject({ ArrivalDate: '2026-05-12', StandardAmount: 600, SearchTrack: null })
  expect((await open({ Hid: '321010' })).ShowMap).toBe(false)
})

test('a hotel abroad leaves both searches their cities', async () => {
  service.answerNext('GetHotelDetail', ok({ HotelId: 1, HotelName: '银座', IsInternational: true, City: { Id: 9, Name: '东京' } }))
  await open()
  expect([getHotelSearch().CityName, getHotelSearch(true).CityId, GetSettings().isInternationalHotel]).toEqual(['北京', undefined, true])
})

test('what the list has told of the hotel shows at once, and goes on to the rooms and the form', async () => {
  const row = { HotelId: 321001, HotelName: '列表里的', ImageSrc: 'row.svg', DistanceText: '距您1公里', RecommendRuleId: 'r' }
  const track = { HotelPosition: 2, IsRecommend: true, HotelDistance: 0, RankType: 1, MinPrice: 0, ConditionList: [] }
  const page = openGiven(openedHotel, { row, track }, HotelDetail3Page, { Hid: '321001' })
  expect([page.detailData.HotelName, page.imageList[0]?.Src, page.listed.DistanceText]).toEqual(['列表里的', 'row.svg', '距您1公里'])
  await page.fire('load')
  expect(service.calls('GetRoomList')[0]!.body).toMatchObject({ RecommendRuleId: 'r', SearchTrack: track })
  await page.rooms.goWriteOrder(page.rooms.roomList[0]!.PolicyInfos[0]!)
  expect(givenTop(bookedRoom)).toMatchObject({ opened: { row, track }, lastGuests: expect.any(Array) })
})

test.each([
  ['abc', '酒店ID无效，请重新选择', '知道了'],
  ['321999', '酒店不存在或已下线', '返回列表'],
])('the id %s leads back after a dialog', async (Hid, content, confirmText) => {
  const loading = open({ Hid })
  const opened = currentPage()
  await vi.waitFor(() => expect(dialogs.modals).toMatchObject([{ content, confirmText }]))
  dialogs.modals[0]!.close({ confirm: true, cancel: false })
  await loading
  expect(pages).not.toContain(opened)
})

test('a hotel that did not come can be asked for again; without pictures it shows its main one', async () => {
  service.failNext('GetHotelDetail')
  service.failNext('GetHotelImgList')
  const page = await open()
  expect([page.hasFailed, page.imageList, dialogs.modals]).toEqual([true, [], []])
  service.failNext('GetHotelImgList')
  await page.loadHotel()
  expect([page.hasFailed, page.imageList]).toEqual([false, [{ Src: '/images/hotels/321001.svg' }]])
})

test('whoever is at the order form when the hotel is refused can ask for it again afterwards', async () => {
  const arrive = service.slow('GetHotelDetail')
  const loading = open({ Hid: '321999' })
  const opened = currentPage()
  navigateTo('/pages/product3.0/hotel/writeOrder/writeOrder')
  arrive()
  expect([(await loading).hasFailed, dialogs.modals, pages.includes(opened!)]).toEqual([true, [], true])
})

test('the rooms follow the stay that was booked last from an order form, once', async () => {
  const page = await open()
  leaveHotelSearch({ Date: ['2026-05-20', '2026-05-21'], personRooms: [{ NumberOfAdults: 2 }] })
  await page.fire('show')
  await page.fire('show')
  expect(service.calls('GetRoomList').slice(1)).toMatchObject([
    { body: { ArrivalDate: '2026-05-20', CheckInRoomList: [{ NumberOfAdults: 2, RoomIndex: 1 }] } },
  ])
})

test('the pictures are pulled down, swiped and put back', async () => {
  const page = await open()
  page.dragPanel(50)
  await page.fire('scroll', 160)
  page.dragPanel(200)
  expect(page.showHead).toBe(false)
  await page.fire('scroll', 159)
  page.dragPanel(51)
  for (const [dx, dy] of [[40, 0], [-39, 0], [-40, -40]] as const) page.dragPictures(dx, dy)
  expect([page.showHead, page.currentImgIndex]).toEqual([true, 1])
  page.onToolTypeChange('大堂')
  expect([page.imageList[page.currentImgIndex]!.Src, page.toolbarValue]).toEqual(['/images/hotels/321001/lobby-1.svg', '大堂'])
  page.dragPictures(0, -41)
  expect(page.showHead).toBe(false)
})

test('who may bind what', async () => {
  service.answerNext('GetEnterpriseConfigs', ok({ IsValid: true }))
  expect(openPage(HotelDetail3Page, { Hid: '321001' }).offersBinding).toBeUndefined()
  const page = await open()
  expect(page.suppliersToBind).toEqual([2])
  useCommonStore().setQuvexUserInfo({ QuvexTraceId: 'trace' })
  expect(page.suppliersToBind).toBeUndefined()
  useCommonStore().resetQuvexUserInfo()
  changeSettings({ RefId: '158' })
  expect((await open()).suppliersToBind).toBeUndefined()
})

test('the ways on: reviews with the lowest price, and the list after a payment', async () => {
  const page = await open({ frompage: 'paysuccess' })
  page.handleRemark()
  expect(currentPage()!.query).toEqual({ Hid: '321001', lowestPrice: `${page.rooms.roomList[0]!.showPrice}`, ReviewScoreDesc: '超棒' })
  await pressBack()
  page.back()
  expect(addressOf(currentPage()!)).toBe('/pages/product3.0/hotel/list/list?frompage=paysuccess')
})

test('left open or reloaded over the end of its first night, it tells that the days have moved, once, and lists their rooms', async () => {
  leaveHotelSearch({ Date: ['2026-05-11', '2026-05-12'] })
  const opened = await open()
  const days = () => service.calls('GetRoomList').map(({ body }) => body.ArrivalDate)
  vi.setSystemTime('2026-05-12T05:59:00')
  await opened.fire('show')
  expect([opened.rooms.hotelShowDate.startWeek, dialogs.modals, days()]).toEqual(['今天凌晨', [], ['2026-05-11']])

  vi.setSystemTime('2026-05-12T06:00:00')
  const { page, loaded } = reloadPage(opened, HotelDetail3Page)
  await loaded
  expect([days().at(-1), dialogs.modals.length]).toEqual(['2026-05-12', 1])
  dialogs.modals = []
  vi.setSystemTime('2026-05-13T06:00:00')
  await page.fire('show')
  await page.fire('show')
  expect(days().slice(2)).toEqual(['2026-05-13'])
  expect(dialogs.modals).toMatchObject([{ content: '入住日期已过，已为您改为05月13日入住、05月14日离店' }])
})
