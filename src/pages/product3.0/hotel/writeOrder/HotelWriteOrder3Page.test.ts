import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { cover } from '@/kit/cover'
import { dialogs } from '@/kit/dialogs'
import { onEvent } from '@/kit/events'
import { addressOf, currentPage, navigateBack, navigateTo, openPage, pages, type Query } from '@/kit/page'
import { storage } from '@/kit/phone/storage'
import { setClock } from '@/common/clock'
import { GetExternalOrderInfos } from '@/common/endpoints/applications/applications'
import { GetMyCouponList } from '@/common/endpoints/coupons/coupons'
import {
  couponRefused,
  GetAvailHotelBooking,
  GetBookingPageInfos,
  GetHotelLastOrderCustomerInfo,
  GetUpRoomInfo,
  SubmitHotelOrder,
  ValidateTravelStandard,
} from '@/common/endpoints/hotel/booking'
import { getMyDepartmentsApi } from '@/common/endpoints/orderForm/attribution'
import type { PassengerRecord } from '@/common/endpoints/travellers/passengers'
import { type BookedRoom, bookedRoom, roomAt } from '@/common/hotel/orderHandOver'
import type { Rate } from '@/common/hotel/rooms'
import { tapToRetry } from '@/common/refusals'
import { changeSettings, GetSettings } from '@/common/settings'
import { sumYuan } from '@/common/utils/money'
import { noCoupon } from '@/mixins/coupons/chosenCoupon'
import { guaranteedOrder } from '@/mixins/hotel/guarantee/openPayment'
import { payer } from '@/mixins/orderForm/overStandard'
import { chosenFor } from '@/mixins/pickers/picker'
import { outdateTraveller } from '@/mixins/travellers/corrections'
import { chosenTravellers } from '@/mixins/travellers/handOver'
import { applicationWithId, asTravelApplication } from '../../../../../service/subjects/applications/applications'
import { couponWithId } from '../../../../../service/subjects/coupons/coupons'
import { quoteWithId } from '../../../../../service/subjects/hotels/quotes'
import { rateInfoOf, roomFactsOf } from '../../../../../service/subjects/hotels/roomViews'
import type { Member } from '../../../../../service/subjects/members/members'
import type { PersonName } from '../../../../../service/subjects/members/people'
import { cancelOrder } from '../../../../../service/subjects/orders/life'
import { orderWithNo } from '../../../../../service/subjects/orders/orders'
import { totalOf } from '../../../../../service/subjects/orders/record'
import { bonusPointsOf } from '../../../../../service/subjects/points/points'
import { asLastGuest } from '../../../../../service/subjects/hotelBooking/offers'
import { asPassenger, selfOf, travellersOf } from '../../../../../service/subjects/travellers/travellers'
import {
  answerRow,
  givenTop,
  leaveSettings,
  ok,
  openGiven,
  plainTravel,
  refuse,
  reloadPage,
  startService,
} from '../../../../../service/testing'
import { HotelWriteOrder3Page } from './HotelWriteOrder3Page'

const now = '2026-03-16T10:00:00+08:00'
const stay = { ArrivalDate: '2026-03-17', DepartureDate: '2026-03-19', Days: 2 }

let service: ReturnType<typeof startService>
let member: Member
/** What the form is opened for. */
let room: BookedRoom
let lastGuests: BookedRoom['lastGuests']
let page: ReturnType<typeof openPage<ReturnType<typeof HotelWriteOrder3Page>>>
const overlay = { loading: vi.fn(), done: vi.fn() }

function signIn(name: PersonName, bookingMethod: 0 | 1) {
  member = service.signIn(name)
  leaveSettings({ bookingMethod })
  lastGuests = [asLastGuest(selfOf(service.world, member, !!bookingMethod))]
}

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(now) })
  service = startService({ now })
  overlay.done.mockClear()
})
afterEach(() => vi.useRealTimers())

const settle = () => vi.advanceTimersByTimeAsync(1000)
const quoteOf = (id: string) => quoteWithId(service.world, member, id, { ...stay, IsTravelBussiness: Number(GetSettings().bookingMethod) })!
const rateOf = (id: string): Rate => ({ ...rateInfoOf(quoteOf(id)), ...roomFactsOf(quoteOf(id)), showPrice: 0 })

async function load(query: Query = {}) {
  navigateTo('/pages/product3.0/hotel/detail/detail')
  page = openGiven(bookedRoom, room, HotelWriteOrder3Page, query)
  void page.fire('load')
  void page.fire('show')
  await settle()
}

function open(id: string, { rooms = 1, OrginalPolicy = {}, query = {} } = {}) {
  changeSettings({ HotelSearchData: { personRooms: Array.from({ length: rooms }, () => ({ NumberOfAdults: 1 })) } })
  room = { ...roomAt(rateOf(id), { ...stay, HotelId: parseInt(id), lastGuests }), OrginalPolicy }
  return load(query)
}

async function comeBack() {
  navigateBack()
  await settle()
}

const guest = (name: string, nth = 0) =>
  asPassenger(travellersOf(service.world, member).filter(({ CustomerName }) => CustomerName === name)[nth]!)

function putIn(roomId: number, ...people: PassengerRecord[]) {
  page.addPerson(page.checkRoomList[roomId - 1]!)
  chosenTravellers.give({ roomId, people })
  return comeBack()
}

function giveReason() {
  page.kit.checkOverReason()
  answerRow({ ReasonId: 131, Reason: '协议酒店已满房' })
  return comeBack()
}

async function submit() {
  void page.handleSubmit(overlay)
  await settle()
}

async function stopsWith(message: string) {
  await submit()
  expect(dialogs.toast?.title).toBe(message)
  expect(page.kit.isClickCreateOrder).toBe(false)
}

async function answer(content: string, confirm = true) {
  expect(dialogs.modals[0]?.content).toContain(content)
  dialogs.modals[0]!.close({ confirm, cancel: !confirm })
  await settle()
}

const arriveAt = (hour: string) => page.changeRoomAtributeItem(page.lastArrivalDateTimeList.find(({ Desc }) => Desc === `${hour}前`)!)
const guestIn = (RoomIndex: number, ResidentName: string, own = {}) =>
  expect.objectContaining({ RoomIndex, ResidentName, ResidentId: expect.any(Number), IsCheckInCustomer: true, ...own })

const names = () => page.checkRoomList.map(({ personList }) => personList.map(({ Name }) => Name))
const sent = () => service.sent(SubmitHotelOrder.address)
const created = () => orderWithNo(service.world, 'H20269001', 'hotel')!
const here = () => addressOf(currentPage()!)

describe('in private', () => {
  beforeEach(() => signIn('traveller', 0))

  test('two rooms with a coupon and a gift pack go to the cashier, and cost what the form said', async () => {
    const { price, left } = quoteOf('321002-1-plain')
    await open('321002-1-plain')
    expect(names()).toEqual([['陈一鸣']])
    page.selectRoom(2)
    page.checkGift()
    await stopsWith('请选择入住人信息')
    await putIn(2, guest('夏小满'))
    expect(page.kit.totalPrice).toBe(price * 4 - 50 + 29.9)

    const contact = { LastBookContactName: '夏小满', LastBookContactPhone: '13911112222', LastBookEmail: 'xia@example.com' }
    Object.assign(page.submitInfoData, contact)
    arriveAt('20:00')
    await Promise.all([submit(), submit()])
    await submit()
    expect(sent()).toEqual([{
      ...plainTravel,
      DepartmentId: 11,
      ApprovalerInfos: null,
      UsedCoupons: [{ CouponId: 101, CouponType: 15 }],
      HotelCouponId: 101,
      HotelGiftPackageId: 901,
      ContactsInfo: { Name: '夏小满', PhoneNum: '13911112222', Email: 'xia@example.com' },
      HotelId: 321002,
      SupplierType: 2,
      PolicyPriceInfo: { PolicyId: '321002-1-plain', UnitPrice: price },
      CheckInDate: stay.ArrivalDate,
      CheckOutDate: stay.DepartureDate,
      RoomCount: 2,
      ResidentInfos: [guestIn(1, '陈一鸣'), guestIn(2, '夏小满')],
      SpecialOptions: [],
      LateArrivalTime: '2026-03-17 20:00:00',
      ExternalBusinessOrderIds: [],
      IsTravelBussiness: 0,
      IsPrivilegeStaffs: false,
      SearchTrack: null,
      IsFreeCancelReplace: false,
    }])
    expect(here()).toBe('/pages/payment/pay/pay?serialNo=H20269001&productType=1')
    expect(totalOf(created())).toBe(page.periceDetailData.TotalAmount)
    expect(created().travellers).toMatchObject([{ name: '陈一鸣', room: 1 }, { name: '夏小满', room: 2 }])
    expect(service.calls(ValidateTravelStandard.address)).toEqual([])

    const taken = () => [left - quoteOf('321002-1-plain').left, !!couponWithId(service.world, member, 101)!.isUsed]
    expect(taken()).toEqual([2, true])
    cancelOrder(service.world, created())
    expect(taken()).toEqual([0, false])
  })

  test.each([
    ['left open', () => page.fire('show')],
    ['reloaded', () => load()],
  ])('a form that is %s until its first night is over shows the stay that it sends, and then sends it no more', async (_, comeBack) => {
    await open('321002-1-plain')
    const until = async (hour: string) => {
      vi.setSystemTime(`2026-03-18T${hour}:00+08:00`)
      setClock(`2026-03-18 ${hour}:00`)
      void comeBack()
      await settle()
    }
    await until('05:59')
    expect(page.hotelPolicyInfo).toMatchObject({ arriveDate: '03月18日', arriveWeek: '今天凌晨', departDate: '03月19日', days: 2 })
    expect(dialogs.modals).toEqual([])
    await until('06:00')
    await answer('入住日期已过，请重新选择')
    await submit()
    expect(sent()).toEqual([])
  })

  test('points pay after the coupon, and come back with a cancellation', async () => {
    signIn('pointsSaver', 0)
    changeSettings({ isOpenBonusPoints: 1 })
    const balance = () => bonusPointsOf(service.world, member)!.CanUsePoints
    const before = balance()
    await open('321001-1-member')
    page.kit.setDeductionType(1)
    expect(page.kit.totalPrice).toBe(page.unitPrice * 2 - 50 - 40 - before / 10)
    await submit()
    expect([totalOf(created()), created().earnedPoints, balance()]).toEqual([page.kit.totalPrice, page.earnedPoints, 0])
    cancelOrder(service.world, created())
    expect(balance()).toBe(before)
  })

  test.each([GetBookingPageInfos, GetAvailHotelBooking, GetMyCouponList])('$address may answer last', async ({ address }) => {
    const arrive = service.slow(address)
    await open('321001-1-twoRooms')
    arrive()
    await settle()
    expect([names(), page.selectedNum, page.roomTotalCount]).toEqual([[['陈一鸣'], []], 2, 6])
    expect(page.kit.totalPrice).toBe(page.unitPrice * 4 - 50)
  })

  test.each([false, true])('the form waits for its offers and its price, but not for long: %s', async (isLate) => {
    const replies = [GetUpRoomInfo, GetMyCouponList].map(({ address }) => service.slow(address))
    await open('321001-1-plain')
    expect([page.kit.isShown, page.kit.awaitsCoupons]).toEqual([false, true])
    if (isLate) await vi.advanceTimersByTimeAsync(1000)
    expect([page.kit.isShown, page.upgradeRoom]).toEqual([isLate, null])
    for (const arrive of replies) arrive()
    await settle()
    expect([page.kit.isShown, page.isOfferLate, page.kit.awaitsCoupons]).toEqual([true, isLate, false])
  })

  test('the rooms follow the rate\'s minimum and the stock', async () => {
    await open('321001-1-twoRooms')
    page.selectRoom(1)
    expect([page.selectedNum, names().length]).toEqual([2, 2])
    page.close()

    await open('321002-2-plain', { rooms: 5 })
    expect([page.selectedNum, page.roomTotalCount, names().length, dialogs.toast?.title]).toEqual([3, 3, 3, '最多预订3间'])
    page.close()

    const heard = vi.fn()
    onEvent('roomsOutdated', heard)
    service.answerNext(GetAvailHotelBooking.address, ok({ MaxCount: 1, RemainingRoomCount: 1 }))
    await open('321001-1-twoRooms')
    await answer('该政策最少2间起订，当前库存不足')
    expect([currentPage()!.route, heard.mock.calls.length]).toEqual(['pages/product3.0/hotel/detail/detail', 1])
  })

  test('when both first requests are refused, the user goes back one page', async () => {
    service.answerNext(GetBookingPageInfos.address, refuse('酒店已下线'))
    service.answerNext(GetAvailHotelBooking.address, refuse('酒店已下线'))
    await open('321001-1-plain')
    await answer('酒店已下线')
    expect([pages.length, dialogs.modals]).toEqual([2, []])
  })

  test('a changed price is asked about each time the popup closes, until it is taken', async () => {
    const { price } = quoteOf('321003-1-plain')
    await open('321003-1-plain')
    await answer(`系统检测到该房型价格变更为【${price + 20}元】，是否继续预订？`)
    expect(page.isChoosingRoom).toBe(true)
    await page.fire('show')
    page.roomTypeClose()
    await answer('是否继续预订', false)
    expect([page.isChoosingRoom, page.kit.totalPrice]).toEqual([false, (price + 20) * 2 - 50])
    await submit()
    expect(totalOf(created())).toBe(page.kit.totalPrice)
  })

  test('a better room costs what its offer says, also after a price has changed, and the form names it', async () => {
    await open('321003-1-plain')
    await answer('是否继续预订', false)
    const { unitPrice, diffPrice } = page
    await page.toggleUpgrade()
    await settle()
    expect(sumYuan(page.unitPrice, -unitPrice)).toBe(diffPrice)
    const [room] = page.periceDetailData.FeeDetailList![0]!.SubFeeLDetailist!
    expect(room).toMatchObject({ Title: expect.stringContaining('景观大床房'), UnitPrice: page.unitPrice })
    expect(page.bookedRate.roomName).toBe('景观大床房')
    await page.toggleUpgrade()
    await settle()
    expect([page.bookedRate.roomName, page.diffPrice]).toEqual(['大床房', diffPrice])
  })

  test('the better room is booked with a bed of its own, or without a wish', async () => {
    await open('321004-1-breakfast')
    for (const SpecialOptionList of [[{ Id: 91, Name: '1.8米大床' }], []]) {
      service.answerNext(GetAvailHotelBooking.address, ok({ MaxCount: 5, SalesPrice: page.upgradeRoom!.SalesPrice, SpecialOptionList }))
      await page.toggleUpgrade()
      expect(page.checkBedLikeItem).toEqual(SpecialOptionList[0])
      await page.toggleUpgrade()
    }
  })

  test('an expired price cannot be closed away', async () => {
    await open('321003-1-breakfast')
    await answer('该价格已失效')
    await page.fire('show')
    page.roomTypeClose()
    await answer('该房型价格已过期,请您重选房型')
    expect(page.isChoosingRoom).toBe(true)
  })

  test('a tap before the arrival times have come waits for them', async () => {
    const arrive = service.slow(GetAvailHotelBooking.address)
    await open('321001-1-plain')
    await submit()
    expect([dialogs.toast?.title, sent()]).toEqual([undefined, []])
    arrive()
    await settle()
    expect(dialogs.modals).toMatchObject([{ content: expect.stringMatching(/^信息已更新：预计到店为“\d\d:00前”。是/) }])
    dialogs.modals[0]!.close({ confirm: true, cancel: false })
    await settle()
    expect(sent()).toMatchObject([{ LateArrivalTime: expect.stringMatching(/\d/) }])
  })

  test('a price that changes while the order waits stops it', async () => {
    await open('321001-1-plain')
    const arrive = service.slow(GetAvailHotelBooking.address)
    page.unitPrice -= 10
    await putIn(1, guest('夏小满'))
    await submit()
    arrive()
    await settle()
    expect([sent(), dialogs.modals.length]).toEqual([[], 1])
    expect(overlay.done).toHaveBeenCalledWith({ animated: false })
  })

  test('a refused coupon is dropped for good, and the next tap books', async () => {
    await open('321005-1-plain')
    await submit()
    await answer('不能使用优惠券')
    expect(page.kit.totalPrice).toBe(page.unitPrice * 2)
    await submit()
    expect(totalOf(created())).toBe(page.unitPrice * 2)
  })

  test.each([false, true])('another room, reloaded at once: %s, takes the coupon that this one has refused', async (isReloaded) => {
    await open('321005-1-plain')
    await submit()
    await answer('不能使用优惠券')
    page.kit.bookAnother()
    if (isReloaded) service.slow(GetBookingPageInfos.address)
    await open('321005-1-breakfast')
    if (isReloaded) page = reloadPage(page, HotelWriteOrder3Page).page
    await settle()
    expect(page.kit.usedCoupons).toMatchObject([{ CouponId: 101 }])
  })

  test('without a reply the form can go on, and says that the order may exist', async () => {
    service.failNext(GetAvailHotelBooking.address)
    await open('321001-1-plain')
    await answer('网络异常')
    service.failNext(SubmitHotelOrder.address)
    await submit()
    await answer('订单可能已经生成', false)
    expect(overlay.done).toHaveBeenCalledWith({ animated: false })
    await submit()
    expect(here()).toContain('payment/pay')
  })

  test('one answer repeats all that a bad network has lost', async () => {
    for (const { address } of [GetBookingPageInfos, GetAvailHotelBooking, GetMyCouponList]) service.failNext(address)
    await open('321001-1-plain')
    await answer('网络异常')
    expect([dialogs.modals, names(), page.kit.totalPrice]).toEqual([[], [['陈一鸣']], page.unitPrice * 2 - 50])
    expect(page.checkLastArrTime).toBeDefined()
  })

  test('an upgrade that refuses the coupon still shows its own price', async () => {
    await open('321001-1-plain')
    service.answerNext(GetAvailHotelBooking.address, refuse('该房型不能使用优惠券', '0009'))
    await page.toggleUpgrade()
    await answer('不能使用优惠券')
    expect(page.kit.totalPrice).toBe(quoteOf('321001-3-plain').price * 2)
  })

  test('a form starts without the upgrade that an earlier one, still open below, has ticked', async () => {
    await open('321001-1-plain')
    await page.toggleUpgrade()
    await open('321002-1-plain')
    await submit()
    expect([created().details.roomName, totalOf(created())]).toEqual(['大床房', page.kit.totalPrice])
  })

  test('a form that was left submits nothing', async () => {
    await open('321001-1-plain')
    void page.handleSubmit(overlay)
    page.close()
    await settle()
    expect(sent()).toEqual([])
  })

  test('who leaves as his order has just been made is told of it', async () => {
    await open('321001-1-plain')
    const arrive = service.slow(SubmitHotelOrder.address)
    await submit()
    arrive()
    await vi.advanceTimersByTimeAsync(100)
    page.close()
    await settle()
    expect([created().state, dialogs.toast?.title]).toEqual(['toPay', '订单已提交，请在行程中查看'])
  })

  test('contact and flight are asked for in order; a guarantee goes to the credit card', async () => {
    await open('321004-1-breakfast')
    const contact = page.submitInfoData
    for (const [change, message] of [
      [{ LastBookContactPhone: '' }, '请输入手机号'],
      [{ LastBookContactPhone: '23800000001' }, '请输入正确的手机号'],
      [{ LastBookContactPhone: '13900000001' }, '请输入邮箱'],
      [{ LastBookEmail: 'chen@' }, '请输入正确的邮箱'],
      [{ LastBookEmail: 'chen@example.com' }, '请填写航班号'],
    ] as const) {
      Object.assign(contact, change)
      await stopsWith(message)
    }
    Object.assign(page.ticket, { ticketNo: '781', filghtNo: 'NV1' })
    await stopsWith('请选择起飞日期')
    Object.assign(page.ticket, { depart: '北京', arrive: '上海', date: '2026-03-17' })
    await submit()
    expect(created().details).toMatchObject({ ticket: { FlightNo: 'NV1', DepCity: '北京' }, bedWish: '尽量安排大床' })

    leaveSettings({ ProcessInstanceId: 'SQ20260001' })
    await open('321004-1-plain')
    await submit()
    expect(here()).toBe('/pages/hotel/creditCard/creditCard')
    expect([givenTop(guaranteedOrder), GetSettings().ProcessInstanceId]).toEqual([{ serialNo: 'H20269002', productType: 1 }, ''])
  })

  test('the insurance needs consent, and takes a guest once his certificate is another', async () => {
    await open('321001-1-insured')
    await stopsWith('请阅读并同意保险条款及授权委托书等')
    page.isCheckedInsure = true
    const self = page.checkRoomList[0]!.personList[0]!
    await putIn(1, { ...self, IdentityType: 2 })
    await stopsWith('酒店取消险不支持中国护照，请维护其他证件')
    await putIn(1, { ...self, IdentityType: 1 })
    await submit()
    expect(created().details.insurance?.status).toBe(10)
  })

  test('the swap opens a form for the rate with free cancellation', async () => {
    await open('321001-1-plain', { OrginalPolicy: rateOf('321001-1-refund') })
    await page.toggleUpgrade()
    page.handleBooking()
    expect(here()).toBe('/pages/product3.0/hotel/writeOrder/writeOrder?IsFreeCancelReplace=1')
    room = givenTop(bookedRoom)!
    await load({ IsFreeCancelReplace: '1' })
    expect([page.hotelPolicyInfo.OrginalPolicy, page.chosenUpgrade, dialogs.toast]).toEqual([undefined, undefined, undefined])
    await submit()
    expect(sent()).toMatchObject([{ IsFreeCancelReplace: true, PolicyPriceInfo: { PolicyId: '321001-1-refund' } }])
  })

  test('no more guests are put into a room than it takes', async () => {
    const party = ['陈一鸣', '夏小满', '张敏'].map(name => guest(name))
    lastGuests = party
    await open('321002-1-plain')
    expect([names(), dialogs.toast?.title]).toEqual([[['陈一鸣', '夏小满']], '每间房最多入住2人，请确认入住人'])
    await putIn(1, ...party)
    page.kit.bookAnother()
    await open('321002-1-plain')
    expect([names(), dialogs.toast?.title]).toEqual([[['陈一鸣', '夏小满']], '部分房间的入住人不适用于本次预订，请重新选择'])
  })

  test('rooms that others have booked during the wait are not dropped without a word', async () => {
    await open('321002-1-plain', { rooms: 2 })
    page.addPerson(page.checkRoomList[1]!)
    chosenTravellers.give({ roomId: 2, people: [guest('夏小满')] })
    service.answerNext(GetAvailHotelBooking.address, ok({ MaxCount: 1, SalesPrice: page.unitPrice }))
    navigateBack()
    await submit()
    await answer('房间数由“2间”变为“1间”', false)
    expect(sent()).toEqual([])
  })

  test('neither are they after a reload, and the better room may have more of them', async () => {
    await open('321001-1-plain')
    await page.toggleUpgrade()
    page.selectRoom(3)
    const fewer = () => service.answerNext(GetAvailHotelBooking.address, ok({ MaxCount: 2, SalesPrice: quoteOf('321001-1-plain').price }))
    fewer()
    page = reloadPage(page, HotelWriteOrder3Page).page
    await settle()
    expect([names().length, dialogs.toast?.title]).toEqual([3, undefined])
    await page.toggleUpgrade()
    fewer()
    fewer()
    page = reloadPage(page, HotelWriteOrder3Page).page
    await settle()
    expect([names().length, dialogs.toast?.title]).toEqual([2, '最多预订2间'])
  })

  test('abroad the service names the total, for the rooms of the search', async () => {
    changeSettings({ internationalHotelSearchData: { rooms: [{ personCount: 2 }, { personCount: 1 }] } })
    await open('3124001-1-plain', { query: { isInternational: '1' } })
    const ofOneRoom = page.kit.totalPrice / 2
    expect(page.periceDetailData).toMatchObject({ TotalAmount: ofOneRoom * 2, FeeDetailList: [{ TotalAmount: ofOneRoom * 2 }] })
    expect([page.selectedNum, ofOneRoom]).toEqual([2, page.unitPrice * 2])
    page.selectRoom(1)
    page.submitInfoData.LastBookEmail = 'chen@example.com'
    await submit()
    expect([totalOf(created()), page.kit.totalPrice]).toEqual([ofOneRoom, ofOneRoom])
    expect(sent()).toMatchObject([{ ResidentInfos: [{ NumberOfAdults: 2 }] }])
  })

  test('abroad, fewer rooms than were asked for are priced anew', async () => {
    const forBoth = { MaxCount: 1, Inclusive: 856, FeeList: [{ Type: 10, Value: '￥1712' }] }
    changeSettings({ internationalHotelSearchData: { rooms: [{ personCount: 1 }, { personCount: 1 }] } })
    service.answerNext('order/GetAvailHotelBooking', ok(forBoth))
    await open('3124001-1-plain', { query: { isInternational: '1' } })
    expect([page.selectedNum, page.kit.totalPrice]).toEqual([1, page.unitPrice * 2])
  })

  test('a rate abroad that is sold from two rooms on is priced for two', async () => {
    await open('3102006-1-twoRooms', { query: { isInternational: '1' } })
    expect([page.selectedNum, page.kit.totalPrice]).toEqual([2, page.unitPrice * 4])
  })

  test('opened before the hotel page knew the last guests, it asks for them itself; who is put elsewhere stays there alone', async () => {
    lastGuests = undefined
    const arrive = service.slow(GetHotelLastOrderCustomerInfo.address)
    await open('321002-1-plain', { rooms: 2 })
    page.addPerson(page.checkRoomList[1]!)
    arrive()
    await settle()
    expect(names()).toEqual([['陈一鸣'], []])
    chosenTravellers.give({ roomId: 2, people: page.checkRoomList[0]!.personList })
    await comeBack()
    expect(names()).toEqual([[], ['陈一鸣']])
  })

  test('a hotel abroad that the newest hotel page has opened takes the rooms of that page', async () => {
    changeSettings({ internationalHotelSearchData: { rooms: [{ personCount: 3 }] } })
    await open('3124001-1-plain', { rooms: 2 })
    const one = { AdultCount: 1 }
    const asked = () => service.sent('hotel-abroad-front/order/GetAvailHotelBooking')
    expect(asked()).toMatchObject([{ Occupants: [one, one] }])
    page.selectRoom(3)
    await settle()
    expect(asked().at(-1)).toMatchObject({ Quantity: 3, Occupants: [one, one, one] })
    page.selectRoom(1)
    page.submitInfoData.LastBookEmail = 'chen@example.com'
    await submit()
    expect(sent()).toMatchObject([{ ResidentInfos: [{ NumberOfAdults: 1 }] }])
  })
})

describe('on business', () => {
  beforeEach(() => signIn('traveller', 1))

  test('what the word on the guests may push takes no tap until it has come', async () => {
    await open('321001-1-plain')
    const tell = service.slow(ValidateTravelStandard.address)
    await putIn(1, guest('孙悦'))
    expect([page.kit.isTripShown, page.kit.isTripAsked]).toEqual([true, true])
    tell()
    await settle()
    expect(page.kit.isTripAsked).toBe(false)
  })

  test('who pays the excess himself needs neither reason nor approval', async () => {
    await open('321001-3-plain')
    const excess = (page.unitPrice - 660) * 2
    expect(page.periceDetailData).toMatchObject({ AmountOfPersonal: excess, AmountOfCompany: page.kit.totalPrice - excess })
    await submit()
    expect(created()).toMatchObject({ state: 'toPay', selfPaid: excess })
    expect(totalOf(created())).toBe(page.kit.totalPrice)
  })

  test('a room for which the service offers no arrival times is booked without one', async () => {
    service.answerNext(GetAvailHotelBooking.address, ok({ MaxCount: 5, SalesPrice: quoteOf('321001-1-plain').price }))
    await open('321001-1-plain')
    expect(page.lastArrivalDateTimeList).toEqual([])
    await submit()
    expect(sent()).toMatchObject([{ LateArrivalTime: '' }])
  })

  test('nobody pays more himself than the order costs', async () => {
    await open('321001-3-plain')
    page.kit.takeVerdict({ overAmount: page.kit.totalPrice + 100 })
    expect(page.periceDetailData).toMatchObject({ AmountOfPersonal: page.kit.totalPrice, AmountOfCompany: 0 })
  })

  test('at the company\'s cost the order needs a reason and an application, and waits for approval', async () => {
    await open('321001-3-plain')
    page.kit.changePayType(payer.company)
    await stopsWith('请输入超规原因')
    await giveReason()
    await putIn(1, guest('孙悦'))
    await stopsWith('请选择出差申请单')
    page.checkApplyBill()
    const application = asTravelApplication(applicationWithId(service.world, 'SQ20260003')!, member)
    answerRow({ applications: [application] })
    await comeBack()
    await stopsWith('请输入超规原因')
    await giveReason()
    arriveAt('20:00')
    page.kit.costs.updateData({ modelCode: 'projectCenter', memberId: guest('孙悦').CustomerId!, selected: [{ id: 303 }] })
    const { groups } = page.kit.costs
    await submit()
    expect(here()).toBe('/pages/order3.0/hotel/detail?orderNo=H20269001')
    expect(created()).toMatchObject({
      state: 'approving',
      selfPaid: 0,
      business: { applicationIds: ['SQ20260003'], overStandard: { reason: '协议酒店已满房' } },
    })
    expect(sent()).toEqual([{
      ...plainTravel,
      DepartmentId: 11,
      CostCenterListV2: groups,
      BreakRuleMsg: '协议酒店已满房',
      ResonId: 131,
      Reson: '协议酒店已满房',
      IsSelfPaid: false,
      ExcessAmount: 72,
      ApprovalerInfos: { AuditType: 1, TravelApprovalerNotifiers: [expect.objectContaining({ AuditorName: '林晓' })] },
      UsedCoupons: [{ CouponId: 201, CouponType: 15 }],
      HotelCouponId: 201,
      ContactsInfo: { Name: '陈一鸣', PhoneNum: '13800000001' },
      HotelId: 321001,
      SupplierType: 2,
      PolicyPriceInfo: { PolicyId: '321001-3-plain', UnitPrice: 696 },
      CheckInDate: stay.ArrivalDate,
      CheckOutDate: stay.DepartureDate,
      RoomCount: 1,
      ResidentInfos: [guestIn(1, '孙悦', { CustomerId: guest('孙悦').CustomerId, ProcessInstanceId: 'SQ20260003' })],
      SpecialOptions: [],
      LateArrivalTime: '2026-03-17 20:00:00',
      ExternalBusinessOrderIds: ['SQ20260003'],
      IsTravelBussiness: 1,
      IsPrivilegeStaffs: false,
      SearchTrack: null,
      IsFreeCancelReplace: false,
    }])
  })

  test('another room has the gift package that he has ticked, not the one that came ticked', async () => {
    await open('321002-1-plain')
    const { submitInfoData: info } = page
    const ticked = ok({ ...info, HotelGiftPackageInfo: { ...info.HotelGiftPackageInfo, IsSelected: true } })
    service.answerNext(GetBookingPageInfos.address, ticked)
    await open('321002-1-plain')
    // A reload makes nothing his own.
    service.answerNext(GetBookingPageInfos.address, ticked)
    page = reloadPage(page, HotelWriteOrder3Page).page
    await settle()
    expect(page.chosenGift).toBeDefined()
    page.kit.bookAnother()
    await open('321002-1-plain')
    expect(page.chosenGift).toBeUndefined()
    page.checkGift()
    page.kit.bookAnother()
    await open('321002-1-plain')
    expect(page.chosenGift).toBeDefined()
  })

  test('another room asks anew who pays its excess, and why', async () => {
    await open('321001-3-plain')
    page.kit.changePayType(payer.company)
    await giveReason()
    page.kit.bookAnother()
    await open('321001-3-breakfast')
    expect([page.kit.overPayType, page.kit.overRuleData.ReasonId]).toEqual([payer.traveller, undefined])
  })

  test('an application of which nobody knows whether it fits another room is dropped', async () => {
    await open('321001-1-plain')
    await putIn(1, guest('孙悦'))
    page.checkApplyBill()
    answerRow({ applications: [asTravelApplication(applicationWithId(service.world, 'SQ20260003')!, member)] })
    await comeBack()
    expect(page.kit.applicationIds).toEqual(['SQ20260003'])
    page.kit.bookAnother()
    service.failNext(GetExternalOrderInfos.address)
    await open('321002-1-plain')
    expect(page.kit.applicationIds).toEqual([])
  })

  test('with an outside guest the company pays all, and wants a reason', async () => {
    service.withoutGaps()
    await open('321001-3-plain')
    await putIn(1, guest('陈一鸣'), guest('刘洋'))
    expect(page.periceDetailData).toMatchObject({ AmountOfPersonal: 0, AmountOfCompany: page.kit.totalPrice })
    await giveReason()
    await submit()
    expect(sent()[0]).not.toHaveProperty('IsSelfPaid')
    expect(created().state).toBe('approving')
  })

  test('a guest whom the standard bars is named', async () => {
    await open('321001-1-plain')
    await putIn(1, guest('马骁'))
    await stopsWith(`马骁${page.kit.travellers[0]!.Message}`)
    await putIn(1, guest('马骁'))
    await submit()
    expect(sent()).toEqual([])
  })

  test('what a newer verdict no longer objects to is no longer told', async () => {
    await open('321001-1-plain')
    const { CustomerId } = guest('孙悦')
    const judged = (BookMsg: string) => ok({ BookingConfigList: [{ CustomerId, BookMsg, IsCanBook: !BookMsg }] })
    service.answerNext(ValidateTravelStandard.address, judged('超标不可预订'))
    await putIn(1, guest('孙悦'), guest('张敏'))
    const [room] = page.checkRoomList
    const message = () => page.kit.travellers[0]!.Message
    expect(message()).toBe('超标不可预订')
    service.answerNext(ValidateTravelStandard.address, judged(''))
    page.delPassenger(room!, room!.personList[1]!)
    await settle()
    expect(message()).toBe('')
  })

  test('without the coupon that the service refuses, the guests are judged anew', async () => {
    await open('321001-1-plain')
    service.answerNext(SubmitHotelOrder.address, refuse('优惠券不可用', couponRefused))
    await submit()
    expect(service.sent(ValidateTravelStandard.address).at(-1)).toMatchObject({ HotelCouponId: 0, UsedCoupons: [] })
  })

  test('two employees of one name are two guests', async () => {
    service.withoutGaps()
    await open('321001-1-plain')
    await putIn(1, guest('张伟'), guest('张伟', 1))
    const room = page.checkRoomList[0]!
    page.delPassenger(room, room.personList[1]!)
    await submit()
    expect(created().travellers).toMatchObject([{ customerId: guest('张伟').CustomerId }])
  })

  test('a guest who is edited from the list of another room is booked under the new name', async () => {
    signIn('traveller', 0)
    await open('321001-2-plain', { rooms: 2 })
    await putIn(1, guest('夏小满'))
    await putIn(2, guest('陈一鸣'))
    page.addPerson(page.checkRoomList[1]!)
    const companion = travellersOf(service.world, member).find(({ CustomerName }) => CustomerName === '夏小满')!
    companion.CustomerName = '夏大满'
    outdateTraveller({ PassengerId: companion.Id })
    await comeBack()
    await submit()
    expect(sent().at(-1)).toMatchObject({ ResidentInfos: [{ ResidentName: '夏大满' }, { ResidentName: '陈一鸣' }] })
  })

  test('a guest of the last stay who was corrected since the hotel\'s page has asked is booked as he is now', async () => {
    signIn('traveller', 0)
    const self = selfOf(service.world, member, false)
    self.CustomerName = '陈一明'
    storage.set('savedTravellers', JSON.stringify({ [self.Id]: 1 }))
    await open('321001-1-plain')
    expect(names()).toEqual([['陈一明']])
  })

  test('the upgrade is judged anew and booked, and keeps what was typed', async () => {
    await open('321001-1-plain')
    page.submitInfoData.LastBookContactPhone = '13900000001'
    expect([page.kit.overAmount, page.diffPrice]).toEqual([0, quoteOf('321001-3-plain').price - page.unitPrice])
    await page.toggleUpgrade()
    await settle()
    expect([page.kit.overAmount > 0, !!cover.value]).toEqual([true, false])
    await submit()
    expect(created()).toMatchObject({ details: { roomName: '景观大床房' }, contact: { phone: '13900000001' }, selfPaid: page.kit.overAmount })
    expect(totalOf(created())).toBe(page.kit.totalPrice)
  })

  test('a new price of the better room is asked about, though the two rooms differ', async () => {
    await open('321001-1-plain')
    await page.toggleUpgrade()
    const price = page.unitPrice
    service.answerNext(GetAvailHotelBooking.address, ok({ MaxCount: 5, SalesPrice: price }))
    await putIn(1, guest('孙悦'))
    expect(dialogs.modals).toEqual([])
    service.answerNext(GetAvailHotelBooking.address, ok({ MaxCount: 5, SalesPrice: price + 100 }))
    await putIn(1, guest('张敏'))
    await answer(`价格变更为【${price + 100}元】`, false)
    expect(page.unitPrice).toBe(price + 100)
  })

  test('who would pay more than he saw at the tap is asked first', async () => {
    service.withoutGaps()
    await open('321001-3-plain')
    page.kit.changePayType(payer.traveller)
    const own = page.kit.amountOfPersonal
    page.selectRoom(2)
    await settle()
    const judge = service.slow(ValidateTravelStandard.address)
    await putIn(2, guest('张敏'))
    void page.handleSubmit(overlay)
    await settle()
    judge()
    await settle()
    await answer(`个人支付由￥${own}变为￥${own * 2}`, false)
    expect(sent()).toEqual([])
  })

  test('after a reload the upgrade waits for its offer, and is judged before its payer comes back', async () => {
    await open('321001-1-plain')
    await page.toggleUpgrade()
    await settle()
    page.kit.changePayType(payer.company)
    const { totalPrice, overAmount } = page.kit
    const arrive = service.slow(GetUpRoomInfo.address)
    page = reloadPage(page, HotelWriteOrder3Page).page
    await settle()
    arrive()
    await settle()
    expect(page.kit).toMatchObject({ totalPrice, overAmount, overPayType: payer.company })
    expect(page.chosenUpgrade).toBeDefined()
  })

  test('what he changes before the entries of a reload are back stays, and the others come back', async () => {
    await open('321001-1-plain')
    page.selectRoom(2)
    await putIn(2, guest('张敏'))
    Object.assign(page.submitInfoData, { LastBookContactPhone: '13911112222' })
    page.kit.changeDiyValue({ type: 'travelReason', val: '拜访客户' })
    const arrive = service.slow(getMyDepartmentsApi.address)
    page = reloadPage(page, HotelWriteOrder3Page).page
    await settle()
    await putIn(1, guest('孙悦'))
    page.kit.changeDiyValue({ type: 'travelReason', val: '参加展会' })
    expect([page.checkRoomList.length, page.kit.isRestored()]).toEqual([1, false])
    // A second reload finds both.
    page = reloadPage(page, HotelWriteOrder3Page).page
    arrive()
    await settle()
    expect(page.checkRoomList.map(({ personList }) => personList.map(({ Name }) => Name))).toEqual([['孙悦'], ['张敏']])
    expect([page.submitInfoData.LastBookContactPhone, page.kit.travelReason]).toEqual(['13911112222', '参加展会'])
  })

  test.each(['SQ20260003', ''])('an application revoked before a reload is neither shown nor sent (begun under "%s")', async (begun) => {
    leaveSettings({ ProcessInstanceId: begun })
    await open('321001-1-plain')
    await putIn(1, guest('孙悦'))
    const application = applicationWithId(service.world, 'SQ20260003')!
    page.checkApplyBill()
    answerRow({ applications: [asTravelApplication(application, member)] })
    await comeBack()
    async function reload() {
      page = reloadPage(page, HotelWriteOrder3Page).page
      await settle()
      return page.kit.applicationIds
    }
    // Who refuses to look it up doesn't say that it is gone.
    for (let left = 2; left; left--) service.answerNext(GetExternalOrderInfos.address, refuse('系统繁忙'))
    expect(await reload()).toEqual(['SQ20260003'])
    service.world.faults.clear()
    const looks = () => service.calls(GetExternalOrderInfos.address).length
    const before = looks()
    expect([await reload(), looks() - before]).toEqual([['SQ20260003'], 1])
    application.state = 'revoked'
    expect([await reload(), dialogs.toast?.title]).toEqual([[], '出差单不适用于本次预订，请重新选择'])
    await stopsWith('请选择出差申请单')
  })

  test('an order does not wait for a service that never says whether a restored application is gone', async () => {
    await open('321001-1-plain')
    await putIn(1, guest('孙悦'))
    page.checkApplyBill()
    answerRow({ applications: [asTravelApplication(applicationWithId(service.world, 'SQ20260003')!, member)] })
    await comeBack()
    service.silent(GetExternalOrderInfos.address)
    page = reloadPage(page, HotelWriteOrder3Page).page
    await vi.advanceTimersByTimeAsync(7000)
    await submit()
    expect(sent()).toMatchObject([{ ExternalBusinessOrderIds: ['SQ20260003'] }])
  })

  test('after a reload, a refused coupon leaves the trip to be filled in', async () => {
    await open('321001-1-plain')
    service.answerNext(GetAvailHotelBooking.address, refuse('优惠券不可用', couponRefused))
    page = reloadPage(page, HotelWriteOrder3Page).page
    await vi.advanceTimersByTimeAsync(2000)
    expect([page.kit.hasFailedCheck(), page.kit.isTripShown, page.kit.isTripAsked]).toEqual([true, true, false])
  })

  test('an arrival chosen while the rooms are being checked is sent', async () => {
    await open('321001-1-plain')
    const arrive = service.slow(GetAvailHotelBooking.address)
    await putIn(1, guest('张敏'))
    arriveAt('20:00')
    arrive()
    await settle()
    expect(page.checkLastArrTime?.Time).toBe('2026-03-17 20:00:00')
  })

  test('after a reload his arrival is still the hour that he has chosen', async () => {
    await open('321001-1-plain')
    arriveAt('20:00')
    page = reloadPage(page, HotelWriteOrder3Page).page
    await settle()
    expect(page.checkLastArrTime?.Time).toBe('2026-03-17 20:00:00')
  })

  test('an arrival that has passed while the form was open is chosen anew', async () => {
    const tonight = { ArrivalDate: '2026-03-16', DepartureDate: '2026-03-17', Days: 1, HotelId: 321001 }
    room = roomAt(rateOf('321001-1-plain'), tonight)
    await load()
    await answer('价格变更')
    expect(page.checkLastArrTime?.Time).toBe('2026-03-16 18:00:00')
    const later = '2026-03-16T18:01:00+08:00'
    vi.setSystemTime(new Date(later))
    service.world.clock.set(later)
    await submit()
    await answer('预计到店时间已过')
    expect(sent()).toEqual([])
    expect(page.checkLastArrTime?.Time).toBe('2026-03-16 20:00:00')
  })

  test('a coupon and a department chosen before a reload come back when they load at last', async () => {
    signIn('marketer', 1)
    await open('321001-1-plain')
    const chosen = page.kit.couponList.find(({ CouponId, IsVaild }) => IsVaild && CouponId !== page.kit.usedCoupons[0]?.CouponId)!
    page.kit.toCheckCoupon()
    answerRow(chosen)
    await comeBack()
    page.kit.changeTravelDepartment()
    answerRow({ selectId: 77, selectName: '市场部' })
    await comeBack()
    for (const _ of ['refused', 'refused again']) {
      for (const { address } of [GetMyCouponList, getMyDepartmentsApi]) service.answerNext(address, refuse('请稍候'))
      page = reloadPage(page, HotelWriteOrder3Page).page
      await settle()
      expect([page.kit.couponHint, page.kit.departmentHint]).toEqual([tapToRetry, tapToRetry])
    }
    page.kit.toCheckCoupon()
    page.kit.changeTravelDepartment()
    await settle()
    expect(page.kit).toMatchObject({ usedCoupons: [{ CouponId: chosen.CouponId }], bookDepartmentId: 77 })
  })

  test.each([
    ['guest', () => page.addPerson(page.checkRoomList[0]!),
      () => chosenTravellers.give({ roomId: 1, people: [guest('孙悦')] }, currentPage()), { validatePassengerList: [{ Name: '孙悦' }] }],
    ['coupon', () => page.kit.toCheckCoupon(), () => chosenFor('coupon').give(noCoupon, currentPage()), { usedCoupons: [] }],
    ['department', () => page.kit.changeTravelDepartment(),
      () => chosenFor('department').give({ selectId: 77, selectName: '市场部' }, currentPage()), { bookDepartmentId: 77 }],
  ])('a %s chosen after a reload on its picker counts', async (_, openPicker, choice, outcome) => {
    await open('321001-1-plain')
    expect(page.kit).not.toMatchObject(outcome)
    openPicker()
    page = reloadPage(page, HotelWriteOrder3Page, choice).page
    await settle()
    expect(page.kit).toMatchObject(outcome)
  })

  test('older replies change nothing', async () => {
    await open('321001-1-plain')
    const { unitPrice } = page
    const arrive = service.slow(GetAvailHotelBooking.address)
    void page.toggleUpgrade()
    await settle()
    await page.toggleUpgrade()
    arrive()
    const judge = service.slow(ValidateTravelStandard.address)
    await putIn(1, guest('孙悦'))
    await putIn(1, guest('张敏'))
    judge()
    await settle()
    expect([page.unitPrice, page.kit.validataCount]).toEqual([unitPrice, 0])
    expect(page.kit.validatePassengerList).toMatchObject([{ Name: '张敏' }])
  })

  test('a percentage coupon leaves out the excess that the traveller pays', async () => {
    signIn('privileged', 1)
    await open('321002-1-plain')
    expect(page.kit.couponInfo.Price).toBe(Math.round(page.unitPrice * 2 / 20))
    page.kit.takeVerdict({ overAmount: 200 })
    page.kit.changePayType(payer.traveller)
    expect(page.kit.couponInfo.Price).toBe(Math.round((page.unitPrice * 2 - 200) / 20))
    page.selectRoom(3)
    expect(page.kit.couponInfo.Price).toBe(60)
  })

  test.each([
    ['traveller', {}, []],
    ['traveller', { RefId: '151', ProcessInstanceId: 'SQ20260005' }, ['SQ20260005']],
    ['traveller', { RefId: '151' }, []],
    ['sales', {}, undefined],
    ['sales', { isPrivilegeStaffs: true }, []],
  ] as const)('%s with %o names the applications %o', async (name, settings, ids) => {
    signIn(name, 1)
    leaveSettings(settings)
    await open('321001-1-plain')
    await submit()
    expect(sent().map(body => body.ExternalBusinessOrderIds)).toEqual([ids])
  })

  test('on other days a quick booking keeps its rooms and guests', async () => {
    changeSettings({ HotelSearchData: {} })
    room = { ...stay, HotelId: 321002 }
    await load({ bookType: '1' })
    page.selectRoom(2)
    await putIn(2, guest('张敏'))
    page.kit.bookAnother()
    await open('321002-1-plain', { query: { reselectRoomType: '1' } })
    expect(page.checkRoomList.map(({ personList }) => personList.map(({ Name }) => Name))).toEqual([['陈一鸣'], ['张敏']])
  })

  test('a quick booking finds its rate and guests, or says that there is none', async () => {
    room = { ...stay, HotelId: 321008 }
    await load({ bookType: '1' })
    expect(page.hotelPolicyInfo.arriveDate).toBe('03月17日')
    await stopsWith('暂无房型,请更改日期或酒店')
    page.close()

    room = { ...stay, HotelId: 321002 }
    await load({ bookType: '1' })
    for (const roomName of ['景观大床房', '大床房']) {
      await page.toggleUpgrade()
      await settle()
      expect([page.hotelPolicyInfo.roomName, dialogs.modals]).toEqual([roomName, []])
    }
    await submit()
    expect(created()).toMatchObject({ cashBack: page.kit.cashbackAmount, travellers: [{ name: '陈一鸣' }] })
    expect(totalOf(created())).toBe(page.kit.totalPrice)
  })
})
