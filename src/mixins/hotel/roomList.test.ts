import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { cover } from '@/kit/cover'
import { dialogs } from '@/kit/dialogs'
import { addressOf, currentPage, navigateBack, navigateTo, openPage, pages, setUpAs } from '@/kit/page'
import type { DateRange } from '@/common/calendar/dateRange'
import { bookedRoom, hotelOrderForm } from '@/common/hotel/orderHandOver'
import { hotelPlace } from '@/common/hotel/place'
import { changeHotelSearch, getHotelSearch } from '@/common/hotel/search'
import { changeSettings } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { useConfigStore } from '@/common/store/config'
import { useIndexHotelStore } from '@/common/store/indexHotel'
import { fixSearch } from '@/common/trip'
import { quoteWithId, takeRooms } from '../../../service/subjects/hotels/quotes'
import { givenTop, leaveSettings, ok, okFields, refuse, startService } from '../../../service/testing'
import { changeHotel, hotelListPage, nearbyHotelsMixin } from './nearbyHotels'
import { hotelDetail3Mixin, type Rooms } from './roomList'

let service: ReturnType<typeof startService>
let member: ReturnType<typeof service.signIn>
const stay = { ArrivalDate: '2026-05-12', DepartureDate: '2026-05-14' }

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-05-11T09:00:00') })
  service = startService({ now: '2026-05-11 09:00' })
  member = service.signIn('traveller')
  changeHotelSearch({ Date: Object.values(stay) })
})
afterEach(() => void vi.useRealTimers())

async function open(HotelId = 321001, leaveForm?: (isReplaced?: boolean) => void) {
  const hotel = () => ({ HotelId, HotelName: '本店', City: { Id: 321, Name: '上海' } })
  const rooms = openPage(() => hotelDetail3Mixin({ hotel, StandardAmount: () => 600, leaveForm }))
  rooms.initOnLoad()
  await rooms.getList()
  return rooms
}
const names = (list: { Name: string }[]) => list.map(({ Name }) => Name)
const rateOf = (rooms: Rooms, end: string) =>
  rooms.roomList.flatMap(({ PolicyInfos }) => PolicyInfos).find(({ PolicyId }) => PolicyId.endsWith(end))!
const tap = (rooms: Rooms, name: string) => rooms.handleFastTag(rooms.fastTagList.find(({ Name }) => Name === name)!)
const booked = () => givenTop(bookedRoom)

describe('the list', () => {
  test('recommends one rate for each bed, and shows the rooms of the active tab', async () => {
    const rooms = await open()
    expect(rooms.recommendPolicyList).toMatchObject([{ key: '0', label: '大床房', Name: '大床房' }, { key: '1', label: '双床房' }])
    expect([rateOf(rooms, '1-agreement'), names(rooms.showRoomList)]).toEqual([undefined, ['大床房', '景观大床房', '套房']])
    rooms.activeKey = '1'
    expect(names(rooms.showRoomList)).toEqual(['双床房', '家庭房'])
    expect(rooms.showRoompolicy(rooms.roomList[0]!.Id, true)).toBe(false)
    await tap(rooms, '双床')
    expect(rooms.recommendPolicy?.PolicyId).toBe('321001-2-refund')
  })

  test('at equal prices the twin beds are active; a room keeps its only rate', async () => {
    const room = (Id: number, BedType: string) =>
      ({ Id, BedType, SalesPrice: 10, DiscountsPrice: 30, PolicyInfos: [{ SalesPrice: 300, IsSelect: true, RecommendRuleId: 'r' }] })
    service.answerNext('GetRoomList', ok({ Rooms: [room(1, '双床'), room(2, '大/双')] }))
    const rooms = await open()
    expect(rooms).toMatchObject({ activeKey: '1', recommendPolicy: { Id: 1 }, showRoomList: [{ showPrice: 0, PolicyInfos: [{ Id: 1 }] }] })
  })

  test('a room that may have either bed stands under both tabs, and all do where both tabs are for one bed', async () => {
    const room = (Id: number, BedType: string, IsSelect = false) =>
      ({ Id, Name: BedType, BedType, PolicyInfos: [{ SalesPrice: 300, IsSelect }] })
    async function underTabs(...Rooms: object[]) {
      service.answerNext('GetRoomList', ok({ Rooms }))
      const rooms = await open()
      return ['0', '1'].map((key) => {
        rooms.activeKey = key
        return names(rooms.showRoomList)
      })
    }
    service.withoutGaps()
    expect(await underTabs(room(1, '大床', true), room(2, '双床', true), room(3, '大/双床'))).toEqual([['大床', '大/双床'], ['双床', '大/双床']])
    expect(await underTabs(room(1, '大床', true), room(2, '圆床大床', true))).toEqual([['大床', '圆床大床'], ['大床', '圆床大床']])
  })

  test('tags and adults narrow it until nothing is left, and are taken back', async () => {
    const rooms = await open()
    for (const name of ['大床', '含早餐', '双床']) await tap(rooms, name)
    await rooms.saveHotelPerson([{ NumberOfAdults: 3 }, { NumberOfAdults: 1 }])
    expect(names(rooms.fastTagConditions)).toEqual(['双床', '含早餐', '2间·4人'])
    expect([rooms.roomList, rooms.emptyCard]).toEqual([[], { msg: '暂无符合条件的房型', subMsg: '请您尝试修改搜索条件', showOnlineService: false }])
    await rooms.handleTastTagDelete(rooms.fastTagConditions[0]!)
    expect(names(rooms.roomList)).toEqual(['家庭房', '套房'])
    await rooms.handleTastTagReset()
    expect([rooms.fastTagConditions, getHotelSearch().personRooms, rooms.roomList.length]).toEqual([[], [{ NumberOfAdults: 1 }], 5])
  })

  test('a tag can be taken back when the reply to it brings neither rooms nor tags', async () => {
    const rooms = await open()
    service.answerNext('GetRoomList', ok({}))
    await tap(rooms, '含早餐')
    expect([names(rooms.fastTagConditions), rooms.emptyCard.msg]).toEqual([['含早餐'], '暂无符合条件的房型'])
    await rooms.handleTastTagDelete(rooms.fastTagConditions[0]!)
    expect([rooms.fastTagConditions, rooms.roomList.length]).toEqual([[], 5])
  })

  test('its reply may be written as those of the newer services', async () => {
    service.answerNext('GetRoomList', okFields({ data: { Rooms: [{ Id: 1, Name: '大床房', PolicyInfos: [] }] } }))
    expect(names((await open()).roomList)).toEqual(['大床房'])
  })

  test('only the latest request fills it', async () => {
    const rooms = await open()
    const arrive = service.slow('GetRoomList')
    const earlier = tap(rooms, '大床')
    await tap(rooms, '双床')
    arrive()
    await earlier
    expect([names(rooms.roomList), names(rooms.recommendPolicyList)]).toEqual([['双床房'], ['双床房']])
  })

  test('says why it is empty', async () => {
    service.failNext('GetRoomList')
    const rooms = await open(321008)
    expect(rooms).toMatchObject({ showLoading: false, hasFailed: true, emptyCard: { msg: '网络异常，请检查网络' } })
    await rooms.getList()
    expect(rooms).toMatchObject({ hasFailed: false, emptyCard: { msg: '暂无符合条件的房型', showOnlineService: true } })
    service.answerNext('GetRoomList', refuse('酒店装修中，暂停营业'))
    await rooms.getList()
    expect(rooms.emptyCard).toMatchObject({ msg: '酒店装修中，暂停营业', subMsg: '请您尝试更改日期或选择其他酒店' })
  })

  test('booked rooms are missing on their nights until they are given back', async () => {
    const lastNight = quoteWithId(service.world, member, '321001-1-plain', { ...stay, ArrivalDate: '2026-05-13' })!
    const giveBack = takeRooms(service.world, lastNight, 4)
    expect(rateOf(await open(), '1-breakfast').RemainingRoomCount).toBe(2)
    giveBack()
    expect(rateOf(await open(), '1-breakfast').RemainingRoomCount).toBe(6)
  })

  test('nearby hotels are those within the standard, and their link searches around this one, on the days that show', async () => {
    const rooms = await open(321001, () => {})
    const nearby = openPage(() => nearbyHotelsMixin(rooms))
    await vi.waitFor(() => expect(nearby.hotels).not.toEqual([]))
    expect(nearby.hotels.filter(({ HotelId, MinPrice }) => HotelId === 321001 || Number(MinPrice) > 600)).toEqual([])
    changeSettings({ HotelSearchData: { CityId: '5_53', postion: { Name: '13_北京', Location: [39.9, 116.4], CoordType: 'gcj02' } } })
    const Date = ['2026-05-20', '2026-05-21']
    rooms.getSystemTime(Date)
    nearby.lookMore()
    expect(getHotelSearch()).toMatchObject({ IndexKey: { Id: '1_321001', Name: '本店' }, CityId: '5_321', postion: {}, Date })
    expect(getHotelSearch().postion).toEqual({})
  })

  test('a full hotel gives way to the others of its city', async () => {
    changeHotelSearch({ ...hotelPlace({ city: { Value: '5_53', Name: '北京' } }), IndexKey: { Id: '2_1', Name: '国贸' } })
    changeHotel(await open(321008, () => {}))
    expect([addressOf(currentPage()!), getHotelSearch()]).toMatchObject([hotelListPage, { CityId: '5_321', IndexKey: { Id: '' } }])
  })

  test.each([['5_321', undefined], ['5_53', '1_321001']])('few of them leave a search in %s with the keyword %s', async (CityId, Id) => {
    const rooms = await open()
    service.answerNext('Hotel/Search', ok())
    changeHotelSearch({ ...hotelPlace({ city: { Value: CityId, Name: '' } }) })
    openPage(() => nearbyHotelsMixin(rooms)).lookMore()
    expect(getHotelSearch()).toMatchObject({ CityId: '5_321' })
    expect(getHotelSearch().IndexKey?.Id).toBe(Id)
  })
})

describe('booking', () => {
  test('hands the rate over, with the one that can be swapped for it', async () => {
    const rooms = await open()
    const rate = rateOf(rooms, '1-plain')
    await rooms.toCreateOrder(rate)
    expect(addressOf(currentPage()!)).toBe(hotelOrderForm)
    const common = { ...stay, HotelId: 321001, Days: 2, standardAmount: 600, Name: '大床房', minCount: 1 }
    expect(booked()).toMatchObject({ ...common, PolicyPriceInfo: { PolicyId: '321001-1-plain', UnitPrice: rate.SalesPrice } })
    expect(booked()!.OrginalPolicy).toMatchObject({ PolicyId: '321001-1-refund' })
  })

  test.each([['1-member', {}], ['1-refund', {}], ['3-plain', undefined]])('%s has no alternative', async (end, alternative) => {
    const rooms = await open()
    await rooms.toCreateOrder(rateOf(rooms, end))
    expect([booked()!.PolicyId, booked()!.OrginalPolicy]).toEqual([`321001-${end}`, alternative])
  })

  test.each([
    [321001, '1-closed', {}, '暂停预订'],
    [321001, '1-soldOut', {}, '该房型已售完'],
    [321001, '5-plain', {}, '根据贵司政策，您不能预订该房型。'],
    [321012, '1-plain', { RemainingRoomCount: 0, IsFilterRoom: true }, '根据贵司政策，您不能预订该酒店。'],
  ])('%i %s is refused', async (HotelId, end, change, message) => {
    service.withoutGaps()
    const rooms = await open(HotelId)
    await rooms.toCreateOrder({ ...rateOf(rooms, end), ...change })
    expect([dialogs.modals[0]?.content ?? dialogs.toast?.title, booked()]).toEqual([message, undefined])
  })

  test('the policy does not bind a private trip', async () => {
    service.withoutGaps()
    leaveSettings({ bookingMethod: 0 })
    const rooms = await open()
    await rooms.toCreateOrder({ ...rateOf(rooms, '5-plain'), IsFilterRoom: true })
    expect(booked()?.Name).toBe('套房')
  })

  test('a visitor of the channel signs in first', async () => {
    useCommonStore().setQuvexUserInfo({ QuvexTraceId: 'trace' })
    const rooms = await open()
    await rooms.toCreateOrder(rateOf(rooms, '1-soldOut'))
    expect([rooms.popup?.name, dialogs.toast]).toEqual(['signIn', undefined])
  })

  test('a list in a form opens another form, and the list below it still books', async () => {
    const below = await open()
    const leaveForm = vi.fn()
    const inForm = await open(321001, leaveForm)
    const { length } = pages
    await inForm.saveHotelPerson([{ NumberOfAdults: 2 }])
    await inForm.toCreateOrder(rateOf(inForm, '1-twoRooms'))
    expect([addressOf(currentPage()!), pages.length, booked()!.minCount]).toEqual([`${hotelOrderForm}?reselectRoomType=1`, length, 2])
    navigateBack()
    // A form that stays open while he looks for other hotels hands over nothing once he has gone home.
    openPage(() => nearbyHotelsMixin(inForm)).lookMore()
    expect(leaveForm.mock.calls).toEqual([[true], []])
    navigateBack(2)
    await below.toCreateOrder(rateOf(below, '1-plain'))
    expect([addressOf(currentPage()!), booked()!.PolicyId]).toEqual([hotelOrderForm, '321001-1-plain'])
  })

  test('a stay that was booked in a form holds for the hotel\'s own page, also when that is loaded anew', async () => {
    navigateTo('/pages/product3.0/hotel/detail/detail', { Hid: 321001 })
    const ownPage = currentPage()!
    navigateTo(hotelOrderForm)
    setUpAs(currentPage()!, fixSearch)
    const inForm = await open(321001, () => {})
    inForm.dateControlCheck({ fullDate: ['2026-05-20', '2026-05-21'] } as DateRange)
    await vi.waitFor(() => expect(inForm.showLoading).toBe(false))
    await inForm.toCreateOrder(rateOf(inForm, '1-plain'))
    ownPage.isLoaded = false
    navigateBack(2)
    expect([currentPage(), getHotelSearch().Date]).toEqual([ownPage, ['2026-05-20', '2026-05-21']])
  })
})

describe('with the saving bonus', () => {
  beforeEach(async () => {
    useConfigStore().appConfig.openSavingBonus = true
    await useIndexHotelStore().getSavingBonusRule('5_321')
  })

  test('a better rate is compared first, once for two taps', async () => {
    const rooms = await open(321002)
    const rate = rateOf(rooms, '2-breakfast')
    await Promise.all([rooms.toCreateOrder(rate), rooms.toCreateOrder(rate)])
    expect([service.calls('GetBetterRoomList').length, rooms.popup?.name, booked()]).toEqual([1, 'comparison', undefined])
    rooms.goWriteOrder(rooms.roomPKInfo!.recommendPolicy)
    expect(booked()).toMatchObject({ Name: '大床房', PolicyPriceInfo: { PolicyId: '321002-1-plain' } })
  })

  test.each([
    ['nothing is better', '1-plain', () => {}],
    ['the question is refused', '2-plain', () => service.answerNext('GetBetterRoomList', refuse('忙'))],
    ['no reply comes', '2-plain', () => service.failNext('GetBetterRoomList')],
  ])('the chosen rate is booked when %s', async (_, end, prepare) => {
    const rooms = await open(321002)
    prepare()
    await rooms.toCreateOrder(rateOf(rooms, end))
    expect([booked()?.PolicyId, !!cover.value]).toEqual([`321002-${end}`, false])
  })

  test('a page that was left meanwhile books nothing', async () => {
    const rooms = await open(321002)
    const booking = rooms.toCreateOrder(rateOf(rooms, '1-plain'))
    rooms.close()
    await booking
    expect(booked()).toBeUndefined()
  })
})
