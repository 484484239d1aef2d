import { beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { currentPage, openPage } from '@/kit/page'
import { currentDay, dateHelper } from '@/common/calendar/date'
import { bookedRoom } from '@/common/hotel/orderHandOver'
import { changeSettings } from '@/common/settings'
import { givenTop, reloadPage, startService } from '../../../../service/testing'
import { HotelDetailPage } from './HotelDetailPage'
import { HotelPersonCountPage } from './HotelPersonCountPage'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService({ now: new Date() })
  service.signIn('traveller')
})

async function open(Hid: string) {
  const page = openPage(HotelDetailPage, { Hid })
  await page.fire('load')
  return page
}

test('one room is unfolded at a time, and a booking takes the listed price along', async () => {
  const page = await open('321001')
  const unfolded = () => page.roomList.filter(room => room.IsShowPolicy).map(({ Name }) => Name)
  expect(unfolded()).toEqual(['大床房'])
  page.unfold(page.roomList[1]!)
  page.unfold(page.roomList[1]!)
  expect(unfolded()).toEqual(['双床房'])

  const rate = page.roomList[1]!.PolicyInfos[0]!
  page.toCreateOrder(rate)
  expect(givenTop(bookedRoom)).toMatchObject({ HotelId: '321001', PolicyPriceInfo: { UnitPrice: rate.showPrice + 60 } })
  expect(currentPage()!.route).toBe('pages/hotel/writeOrder/writeOrder')
})

test('the persons of a room are saved once every child has an age, and the rooms follow them', async () => {
  changeSettings({ isInternationalHotel: true })
  const page = await open('3102001')
  const persons = openPage(HotelPersonCountPage)
  persons.changeAdults(1)
  for (let child = 0; child < 5; child++) persons.addChild()
  persons.removeChild()
  persons.checkAgeValue(0)
  persons.submitCheck()
  expect(dialogs.toast?.title).toBe('请选择儿童2的年龄')
  persons.checkAgeEvent(1)
  persons.checkAgeValue(5)
  persons.submitCheck()

  await page.fire('show')
  expect(service.calls('GetRoomList').map(({ body }) => body))
    .toMatchObject([{ NumberOfAdults: 1 }, { NumberOfAdults: 2, ChildAges: [0, 5] }])
})

test('a reload lists the rooms of the stay that was chosen here', async () => {
  const page = await open('321001')
  const day = (days: number) => dateHelper.add(currentDay(), days)
  page.dateControlCheck({ ...page.stay!, fullDate: [day(3), day(5)] })
  await vi.waitFor(() => expect(service.sent('GetRoomList')).toHaveLength(2))
  const again = reloadPage(page, HotelDetailPage)
  await again.loaded
  expect(again.page.Date).toEqual([day(3), day(5)])
  expect(service.sent('GetRoomList').at(-1)).toMatchObject({ ArrivalDate: day(3), DepartureDate: day(5) })
})
