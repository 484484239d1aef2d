import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { cover } from '@/kit/cover'
import { dialogs } from '@/kit/dialogs'
import { onEvent } from '@/kit/events'
import { addressOf, currentPage, navigateBack, navigateTo, type Opened, type Query } from '@/kit/page'
import { GetExternalOrderInfos } from '@/common/endpoints/applications/applications'
import { GetCostCenter } from '@/common/endpoints/bills/create'
import { FinanceCostBelongInfo } from '@/common/endpoints/orderForm/attribution'
import { GetAvailHotelBooking, GetBookingPageInfos, SubmitHotelOrder, ValidateTravelStandard } from '@/common/endpoints/hotel/booking'
import { type PassengerRecord } from '@/common/endpoints/travellers/passengers'
import { bookedRoom } from '@/common/hotel/orderHandOver'
import { type Settings } from '@/common/settings'
import { tapToRetry } from '@/common/refusals'
import type { TravelApplyBill } from '@/mixins/applications/trips'
import { noCoupon } from '@/mixins/coupons/chosenCoupon'
import { askedRow, chosenFor } from '@/mixins/pickers/picker'
import { outdateTraveller } from '@/mixins/travellers/corrections'
import { chosenTravellers } from '@/mixins/travellers/handOver'
import { applicationWithId, asTravelApplication } from '../../../../service/subjects/applications/applications'
import { spendCoupon } from '../../../../service/subjects/coupons/coupons'
import { quoteWithId } from '../../../../service/subjects/hotels/quotes'
import type { Member } from '../../../../service/subjects/members/members'
import type { PersonName } from '../../../../service/subjects/members/people'
import { orderWithNo } from '../../../../service/subjects/orders/orders'
import { totalOf } from '../../../../service/subjects/orders/record'
import { asPassenger, staffOf, travellersOf } from '../../../../service/subjects/travellers/travellers'
import { answerRow, givenTop, leaveSettings, ok, openGiven, refuse, reloadPage, startService } from '../../../../service/testing'
import { type HotelForm1, HotelWriteOrderPage } from './HotelWriteOrderPage'
import { excessOf, serviceFeeOf } from './prices'

const now = '2026-03-16T10:00:00+08:00'
const stay = { ArrivalDate: '2026-03-17', DepartureDate: '2026-03-19', Days: 2 }
const detail = '/pages/hotel/detail/detail'
const orderPage = '/pages/order/hotelOrderDetail/hotelOrderDetail?orderNo=H20269001'
const cashier = '/pages/payment/pay/pay?serialNo=H20269001&productType=1'
const plain = '321002-1-plain'
const dear = '321001-3-plain'
const reduced = '321001-1-plain'

let service: ReturnType<typeof startService>
let member: Member
let page: HotelForm1

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(now) })
  service = startService({ now })
})
afterEach(() => vi.useRealTimers())

async function run(action: () => unknown) {
  void action()
  await vi.advanceTimersByTimeAsync(1000)
}

function open(PolicyId: string, settings: Partial<Settings> = {}, name: PersonName = 'traveller', query: Query = {}) {
  member = service.signIn(name)
  const isFinance = member.enterprise.configs[64] === '1'
  const { bookingMethod } = leaveSettings({ bookingMethod: 1, openFinanceSystem: Number(isFinance), ...settings })
  const { price } = quoteWithId(service.world, member, PolicyId, { ...stay, IsTravelBussiness: Number(bookingMethod) })!
  const room = { ...stay, HotelId: String(parseInt(PolicyId)), PolicyPriceInfo: { PolicyId, UnitPrice: price } }
  navigateTo(detail)
  if ('resonId' in query) navigateTo('/components/overStandard')
  const opened = page = openGiven(bookedRoom, room, () => HotelWriteOrderPage(isFinance), query)
  return run(() => [opened.fire('load'), opened.fire('show')])
}

/** Fills a row on the page that it opens. */
function fill(openPicker: () => unknown, answer: object) {
  openPicker()
  answerRow(answer)
  return run(navigateBack)
}

function moveIn(roomId: number, guest: PassengerRecord) {
  page.addPerson(roomId)
  chosenTravellers.give({ roomId, people: [guest] })
  return run(navigateBack)
}
const putIn = (roomId: number, name: string) =>
  moveIn(roomId, asPassenger(travellersOf(service.world, member).find(({ CustomerName }) => CustomerName === name)!))

const submit = () => run(page.submitHotelOrder)

async function stopsWith(message: string) {
  await submit()
  expect(dialogs.toast?.title).toBe(message)
}

function answer(content: string, confirm = true) {
  expect(dialogs.modals[0]?.content).toContain(content)
  return run(() => dialogs.modals[0]!.close({ confirm, cancel: !confirm }))
}

const giveReasons = (...texts: string[]) =>
  page.kit.callbackOverReason(page.kit.ResidentOverList.map((record, place) => ({ ...record, writeOverReason: texts[place] })))
const sent = () => service.sent(SubmitHotelOrder.address).at(-1)!
/** What every order says where nothing else was chosen. */
const ordered = {
  CheckInDate: stay.ArrivalDate,
  CheckOutDate: stay.DepartureDate,
  RoomResidentNames: [],
  SpecialOptions: [],
  LateArrivalTime: '2026-03-17 18:00:00',
  ResonId: 99,
  Reson: '',
  IsSelfPaid: false,
  ExcessAmount: 0,
  Remark: '',
  OtherCostDepartments: '',
  BookingReason: '',
  OtherReson: '',
  DepartmentId: 11,
  ExternalBusinessOrderIds: [],
  TravelChangeReason: '',
  TravelBusinessCertifyList: [],
  IsCustomerPaid: false,
}
const guestIn = (RoomIndex: number, ResidentName: string, OverReason = '') =>
  expect.objectContaining({ RoomIndex, ResidentName, ResidentId: expect.any(Number), OverReason })
const here = () => addressOf(currentPage()!)

/** One that covers the member. */
const application = (ProcessInstanceId: string, IsMatchTravel = true): TravelApplyBill => ({
  ProcessInstanceId,
  ProductType: 0,
  BusinessTripReason: '',
  TravelPassengers: [{ CustomerId: member.MemberId, Name: member.person.name }],
  TravelList: [],
  IsMatchTravel,
})

test('fee and excess', () => {
  const charges = { price: 350, rooms: 2, nights: 3, serverModel: 2, servicePrice: 20 }
  expect([2, 1].map(serverModel => serviceFeeOf({ ...charges, serverModel }))).toEqual([120, 20])
  expect(excessOf(charges, 60, 300)).toEqual({ ExcessAmount: 50, ExcessTotalAmount: 300 })
  expect([excessOf(charges, 300, 300), excessOf(charges, 0)]).toEqual([undefined, undefined])
})

describe('the plain form', () => {
  test('a private stay needs a guest in every room, and a title for its invoice', async () => {
    await open(plain, { bookingMethod: 0 })
    await run(() => page.selectRoom(2))
    await stopsWith('请选择入住人信息')
    await putIn(2, '夏小满')
    page.needApplyInvoice = true
    await stopsWith('请设置开票信息')
    page.toCheckInvoice()
    await run(navigateBack)
    await stopsWith('请设置开票信息')
    const beforeItsCorrection = { Tid: '1', Title: '江畔酒店', No: '', Mobile: '13800000001' }
    await fill(page.toCheckInvoice, beforeItsCorrection)
    expect(page.kit.CouponInfo.Price).toBe(30)
    page.submitInfoData!.LastBookContactPhone = '13911112222'
    await run(() => [page.submitHotelOrder(), page.submitHotelOrder()])

    expect(here()).toBe(cashier)
    expect(service.calls(SubmitHotelOrder.address)).toHaveLength(1)
    expect(sent()).toEqual({
      ...ordered,
      HotelId: '321002',
      PolicyPriceInfo: { PolicyId: plain, UnitPrice: 392 },
      ContactsInfo: { Name: '陈一鸣', PhoneNum: '13911112222' },
      RoomCount: 2,
      ResidentInfos: [guestIn(1, '陈一鸣'), guestIn(2, '夏小满')],
      IsTravelBussiness: 0,
      ApplyInvoiceInfo: {
        InvoiceTitleId: '1',
        InvoiceTitle: '江畔酒店集团有限公司',
        InvoiceTaxNum: '91310000MA1K000017',
        Mobile: '13800000001',
      },
      HotelCouponId: 102,
    })
    expect(totalOf(orderWithNo(service.world, 'H20269001')!)).toBe(page.TotalPrice)
  })

  test('a room keeps its reason while it keeps its guests, and each guest his cost centre', async () => {
    service.withoutGaps()
    await open(dear)
    await stopsWith('请填写超标原因')
    giveReasons('展会')
    page.kit.selectTravelCostCenter(page.kit.travelCostCenters[0]!)
    await run(navigateBack)
    await fill(() => page.kit.selectTravelCostCenter(page.kit.travelCostCenters[0]!), { selectId: 12, selectName: '市场部', selectType: 1 })
    await run(() => page.selectRoom(2))
    await putIn(2, '林晓')
    expect(page.kit.ResidentOverList.map(({ overReasonInfo }) => overReasonInfo)).toEqual(['展会', ''])
    expect(page.kit.overReasonInfo).toBe('')
    giveReasons('展会', '陪同')
    await submit()
    expect(sent()).toEqual({
      ...ordered,
      HotelId: '321001',
      PolicyPriceInfo: { PolicyId: dear, UnitPrice: 696 },
      ContactsInfo: { Name: '陈一鸣', PhoneNum: '13800000001' },
      RoomCount: 2,
      ResidentInfos: [guestIn(1, '陈一鸣', '展会'), guestIn(2, '林晓', '陪同')],
      IsTravelBussiness: 1,
      Reson: '展会',
      ExcessAmount: 144,
      CostCenter: null,
      CostCenterList: [
        expect.objectContaining({ CostCenterId: 12, CostCenterName: '市场部', PassengerName: '陈一鸣' }),
        expect.objectContaining({ CostCenterId: 11, CostCenterName: '产品部', PassengerName: '林晓' }),
      ],
      HotelCouponId: 202,
    })
    expect(orderWithNo(service.world, 'H20269001')).toBeDefined()
  })

  test('who pays the excess himself gives no reason, until an outsider joins', async () => {
    await open(dear)
    giveReasons('展会')
    page.overPayType = 1
    await submit()
    expect(sent()).toMatchObject({ IsSelfPaid: true, ExcessAmount: page.overAmount, Reson: '', ResidentInfos: [{ OverReason: '' }] })
    await run(navigateBack)
    await putIn(1, '刘洋')
    await stopsWith('请填写超标原因')
    // Who may choose again begins with the company.
    await putIn(1, '林晓')
    expect([page.canChoosePayer, page.overPayType]).toEqual([true, 0])
  })

  test('why the trip differs goes only with an application that does not fit', async () => {
    await open(plain)
    Object.assign(page.kit, { NeedTravelForm: 1, IsCanChangeTravel: true })
    page.kit.choose([application('A', false)])
    await stopsWith('请输入行程变更原因')
    page.kit.changeReason = '改期'
    page.kit.choose([application('A')])
    await submit()
    expect(sent()).toMatchObject({ TravelChangeReason: '', ExternalBusinessOrderIds: ['A'] })
  })

  test('the application of the search is taken by its id, stays whoever stays, and can be taken away for good', async () => {
    service.withoutGaps()
    member = service.signIn('applicant')
    const found = ok({ ProcessInstanceList: ['A', 'B'].map(id => application(id)) })
    for (let looks = 2; looks; looks--) service.answerNext(GetExternalOrderInfos.address, found)
    await open(plain, { ProcessInstanceId: 'B' }, 'applicant')
    await putIn(1, '姜宁')
    await run(() => page.selectRoom(2))
    expect(page.kit.applicationIds).toEqual(['B'])
    await putIn(2, '苏晴')
    await submit()
    expect(sent()).toMatchObject({ ExternalBusinessOrderIds: ['B'] })

    await open(plain, { ProcessInstanceId: 'B' }, 'applicant')
    await fill(page.selectBusinessTrip, { applications: [] })
    service.answerNext(GetExternalOrderInfos.address, ok({ ProcessInstanceList: [application('B', false)] }))
    const { page: reloaded, loaded } = reloadPage(page as Opened<HotelForm1>, HotelWriteOrderPage)
    page = reloaded
    await run(() => loaded)
    await submit()
    expect(sent()).toMatchObject({ ExternalBusinessOrderIds: [] })
  })

  test('an application that is revoked before a reload is neither shown nor sent', async () => {
    await open(plain)
    await putIn(1, '孙悦')
    const chosen = applicationWithId(service.world, 'SQ20260003')!
    page.kit.choose([asTravelApplication(chosen, member)])
    async function reload() {
      const { page: reloaded, loaded } = reloadPage(page as Opened<HotelForm1>, HotelWriteOrderPage)
      page = reloaded
      await run(() => loaded)
      return page.kit.instanceList.map(({ ProcessInstanceId }) => ProcessInstanceId)
    }
    expect(await reload()).toEqual(['SQ20260003'])
    chosen.state = 'revoked'
    expect([await reload(), dialogs.toast?.title]).toEqual([[], '出差单不适用于本次预订，请重新选择'])
  })

  test('what has become dearer since the tap is asked about; then the same guests lead to their order, others to a new one', async () => {
    service.withoutGaps()
    await open(dear)
    page.overPayType = 1
    await run(() => page.selectRoom(2))
    const arrive = service.slow(ValidateTravelStandard.address)
    await putIn(2, '林晓')
    await submit()
    await run(arrive)
    await answer('个人支付由￥72变为￥144')
    expect(sent()).toMatchObject({ IsSelfPaid: true, ExcessAmount: 144 })

    await run(navigateBack)
    await submit()
    await answer('修改不会生效')
    expect([here(), service.calls(SubmitHotelOrder.address).length]).toEqual([orderPage, 1])
    await run(navigateBack)
    await putIn(2, '韩雪')
    await submit()
    await run(navigateBack)
    // Over a reload too.
    const { page: reloaded, loaded } = reloadPage(page as Opened<HotelForm1>, HotelWriteOrderPage)
    page = reloaded
    await run(() => loaded)
    expect(page.guests.map(({ Name }) => Name)).toEqual(['陈一鸣', '韩雪'])
    await putIn(2, '林晓')
    await submit()
    await answer('修改不会生效')
    expect([here(), service.calls(SubmitHotelOrder.address).length]).toEqual([orderPage, 2])
  })

  test('a title for the invoice that was saved while the app had ended is taken', async () => {
    await open(plain, { bookingMethod: 0 })
    page.toCheckInvoice()
    const invoiceTitle = { Tid: '1', Title: '陈一鸣', No: '', Mobile: '13800000001' }
    const { page: reloaded, loaded } = reloadPage(page as Opened<HotelForm1>, HotelWriteOrderPage, () =>
      chosenFor('invoice').give(invoiceTitle, currentPage()))
    await run(() => loaded)
    expect(reloaded.applyInvoiceDetail).toEqual(invoiceTitle)
  })

  test('two rooms of one name keep their own reasons over a reload', async () => {
    await open(dear)
    await run(() => page.selectRoom(2))
    const namesakes = staffOf(service.world, member.enterprise).filter(({ CustomerName }) => CustomerName === '张伟').map(asPassenger)
    for (const [index, guest] of namesakes.entries()) await moveIn(index + 1, guest)
    giveReasons('展会', '陪同')
    const { page: reloaded, loaded } = reloadPage(page as Opened<HotelForm1>, HotelWriteOrderPage)
    page = reloaded
    await run(() => loaded)
    expect(page.kit.ResidentOverList.map(({ overReasonInfo }) => overReasonInfo)).toEqual(['展会', '陪同'])
  })

  test('after a reload the guests are his own, also when their check is lost or fewer rooms are left', async () => {
    await open(plain, { ProcessInstanceId: 'none' })
    await run(() => page.selectRoom(2))
    await putIn(1, '林晓')
    await putIn(2, '夏小满')
    service.answerNext(GetAvailHotelBooking.address, ok({ ...page.bookNumData, RemainingRoomCount: 1 }))
    service.failNext(ValidateTravelStandard.address)
    const { page: reloaded, loaded } = reloadPage(page as Opened<HotelForm1>, HotelWriteOrderPage)
    await run(() => loaded)
    expect(reloaded.guests.map(({ Name }) => Name)).toEqual(['林晓', '夏小满'])

    service.failNext(GetExternalOrderInfos.address)
    page = reloadPage(reloaded, HotelWriteOrderPage).page
    await run(() => {})
    await putIn(1, '孙悦')
    await stopsWith('正在恢复已填写的内容，请稍候')
    expect(page.guests.map(({ Name }) => Name)).toEqual(['孙悦', '夏小满'])
  })

  test('an enterprise with subjects of its own needs no cost centre', async () => {
    await open(plain, {}, 'owner')
    expect(service.calls(GetCostCenter.address)).toEqual([])
  })

  test('a failed check keeps the excess, and is repeated before the order', async () => {
    await open(dear)
    const { overAmount } = page
    // The suggested coupon comes after the guest.
    const coupons = [undefined, 202]
    expect(service.sent(ValidateTravelStandard.address).map(({ HotelCouponId }) => HotelCouponId)).toEqual(coupons)
    service.failNext(ValidateTravelStandard.address)
    await run(() => page.selectArriveTime(page.arrivals[0]!))
    expect([page.overAmount, dialogs.toast?.title]).toEqual([overAmount, '网络异常，请检查网络'])
    service.answerNext(ValidateTravelStandard.address, refuse(''))
    await stopsWith('出错了，请稍后再试')
    await stopsWith('请填写超标原因')
    expect(service.calls(ValidateTravelStandard.address)).toHaveLength(coupons.length + 3)
  })

  test('an arrival that has passed while the form was open is chosen anew', async () => {
    await open(plain)
    const later = '2026-03-17T18:01:00+08:00'
    vi.setSystemTime(new Date(later))
    service.world.clock.set(later)
    await submit()
    await answer('预计到店时间已过')
    expect([service.calls(SubmitHotelOrder.address), page.arrival?.Time]).toEqual([[], '2026-03-17 20:00:00'])
  })

  test('a late check does not bring back the guests that were replaced', async () => {
    await open(plain)
    const arrive = service.slow(ValidateTravelStandard.address)
    await putIn(1, '孙悦')
    await putIn(1, '林晓')
    await run(arrive)
    expect(page.kit.ResidentOverList).toMatchObject([{ Name: '林晓' }])
  })

  test('a guest who has corrected his record is judged anew', async () => {
    await open(plain)
    await putIn(1, '张敏')
    const checks = service.calls(ValidateTravelStandard.address)
    const before = checks.length
    const [guest] = page.guests
    outdateTraveller({ PassengerId: guest!.Id! })
    await putIn(1, '张敏')
    expect(service.calls(ValidateTravelStandard.address)).toHaveLength(before + 1)
  })

  test('a room that is given up takes its verdict along, also when the availability is not told', async () => {
    await open(dear)
    await run(() => page.selectRoom(3))
    await putIn(3, '林晓')
    service.failNext(GetAvailHotelBooking.address)
    await run(() => page.selectRoom(1))
    await run(() => page.selectRoom(2))
    expect([page.kit.ResidentOverList.length, page.kit.travelCostCenters.length]).toEqual([1, 1])
  })

  test('a changed price is judged again; "重选房型" skips the reason page', async () => {
    await open('321003-1-plain', {}, 'traveller', { resonId: '99' })
    const before = page.unitPrice
    await answer('价格变更', false)
    expect(service.calls(ValidateTravelStandard.address).at(-1)!.body).toMatchObject({ SingalRoomPrice: before + 20 })
    // Whoever pays the excess owes no reason.
    await open('321003-1-plain', {}, 'traveller', { resonId: '' })
    const heard = vi.fn()
    onEvent('roomsOutdated', heard)
    await answer('价格变更')
    expect([here(), heard.mock.calls.length]).toEqual([detail, 1])
  })

  test.each([GetBookingPageInfos, GetAvailHotelBooking])('without a reply of $address it can be tried again', async ({ address }) => {
    service.failNext(address)
    await open(plain)
    expect([!!cover.value, page.kit.hasFailedCheck()]).toEqual([false, true])
    await run(page.kit.retryFailedChecks)
    expect(page.bookNumData?.PayNode).toBe(1)
  })

  test('an order without a reply may exist; a guaranteed one leads to the card', async () => {
    await open('321004-1-plain', { bookingMethod: 0 })
    service.failNext(SubmitHotelOrder.address)
    await submit()
    await answer('订单可能已经生成', false)
    await submit()
    expect(here()).toBe('/pages/hotel/creditCard/creditCard')
  })

  test('a rate for two rooms or more begins with two, abroad too', async () => {
    await open('3102006-1-twoRooms', { bookingMethod: 0, isInternationalHotel: true })
    expect([page.selectedNum, page.roomList[0]]).toEqual([2, 2])
    await run(() => page.selectRoom(3))
    expect(page.internationalRoomList.map(({ roomId }) => roomId)).toEqual([1, 2, 3])
  })

  test('a department that chooses its approvers can book above the standard', async () => {
    await open(dear, {}, 'marketer')
    giveReasons('展会')
    await stopsWith('请选择所属部门')
    // The phone has ended the app while the picker lay on the form.
    navigateTo('/components/common/list')
    const { page: reloaded, loaded } = reloadPage(page as Opened<HotelForm1>, HotelWriteOrderPage, () =>
      chosenFor('department').give({ selectId: 12, selectName: '市场部' }, currentPage()))
    page = reloaded
    await run(() => loaded)
    expect(page.kit.DepartmentName).toBe('市场部')
    await submit()
    expect(here()).toBe('/pages/order/hotelOrderDetail/hotelOrderDetail?orderNo=H20269001')
  })

  test('channel 152 names the application of the search, and no cost centre', async () => {
    await open(plain, { RefId: '152', ProcessInstanceId: '001_7' })
    await submit()
    expect(sent().ExternalBusinessOrderIds).toEqual(['001_7'])
    expect(Object.keys(sent()).filter(key => key.startsWith('CostCenter'))).toEqual([])
  })

  test('coupons that were refused are asked for again by a tap', async () => {
    service.answerNext('GetMyCouponList', refuse('系统繁忙'))
    await open(plain, { bookingMethod: 0 })
    expect([page.kit.CouponStatus, page.kit.CouponInfo.Price]).toEqual([tapToRetry, undefined])
    await run(page.kit.toCheckCoupon)
    expect(page.kit.CouponInfo.Price).toBe(30)
  })

  test('a suggested coupon takes nothing off an order below its minimum', async () => {
    const suggested = { CouponId: 9, CouponAmount: 50, IncrementType: 15, IsSelect: true, IsVaild: true }
    service.answerNext('GetMyCouponList', ok({ CouponList: [{ ...suggested, RuleInfo: { RuleDetails: { MinimumCharge: 1000 } } }] }))
    await open(plain, { bookingMethod: 0 })
    expect([page.kit.couponId, page.TotalPrice]).toEqual([undefined, 784])
    await run(() => page.selectRoom(2))
    expect([page.kit.couponId, page.TotalPrice]).toEqual([9, 1518])
  })

  test.each([
    ['left open', () => navigateBack()],
    ['ended at the cashier', () => (page = reloadPage(page as Opened<HotelForm1>, HotelWriteOrderPage).page)],
  ])('a second order does not carry the coupon of the first from a form that was %s', async (_, comeBack) => {
    await open(plain, { bookingMethod: 0 })
    await fill(page.kit.toCheckCoupon, { CouponId: 102, CouponAmount: 30 })
    await submit()
    expect(sent().HotelCouponId).toBe(102)
    await run(comeBack)
    await putIn(1, '夏小满')
    await submit()
    expect(sent().HotelCouponId).not.toBe(102)
    expect(totalOf(orderWithNo(service.world, 'H20269002')!)).toBe(page.TotalPrice)
  })

  test('channel 158 takes the largest coupon until the user wants none', async () => {
    await open(plain, { bookingMethod: 0, RefId: '158' })
    expect(page.kit.CouponInfo.Price).toBe(50)
    await fill(page.kit.toCheckCoupon, noCoupon)
    await run(() => page.selectRoom(2))
    expect([page.kit.CouponStatus, page.TotalPrice]).toEqual(['不使用', page.unitPrice * 4])
    await run(page.kit.toCheckCoupon)
    expect(givenTop(askedRow)).toMatchObject({ current: { IsNoCheck: 1 } })
  })

  test('a discount coupon takes its percentage', async () => {
    await open(plain, {}, 'privileged')
    await fill(page.kit.toCheckCoupon, { CouponId: 232, CouponAmount: 5, IncrementType: 32, CouponType: 1 })
    expect(page.kit.CouponInfo.Price).toBe(Math.round(page.roomTotal * 0.05))
    // Its enterprise's coupons reduce only what the enterprise pays, a gift pack included.
    page.excellentInfo!.IsSelected = true
    Object.assign(page, { overAmount: 200, overPayType: 1 })
    expect(page.isSelfPaid).toBe(true)
    expect(page.kit.CouponInfo.Price).toBe(Math.round((page.roomTotal + 29.9 - 200) * 0.05))
  })

  test('who has used up a discount coupon in another tab is asked before he pays more', async () => {
    await open(plain, {}, 'privileged')
    const coupon = { CouponId: 232, CouponAmount: 5, IncrementType: 32, CouponType: 1, MonthBalanceAmount: 60 }
    await fill(page.kit.toCheckCoupon, coupon)
    spendCoupon(service.world, member, 232, 55)
    await submit()
    await answer(`变为￥${page.roomTotal - 5}`)
    expect(totalOf(orderWithNo(service.world, 'H20269001')!)).toBe(page.TotalPrice)
  })

  test('what the enterprise has taken off is off the total too', async () => {
    await open(reduced)
    await submit()
    expect(page.supplierCoupons).toMatchObject([{ Name: '企业立减' }])
    expect(totalOf(orderWithNo(service.world, 'H20269001')!)).toBe(page.TotalPrice)
  })
})

describe('the finance form', () => {
  test('asks for pictures and each finance row in turn', async () => {
    await open(plain, { IsUploadTravelBusinessCertify: true }, 'auditor')
    await stopsWith('请上传出差凭证')
    page.kit.uploadCallBack(['/a.png'])
    await stopsWith('请选择消费事由')
    await fill(page.kit.chooseFinanceReason, { id: 501, reason: '客户拜访' })
    await stopsWith('请选择项目中心')
    await fill(page.kit.chooseProjectCenter, { selectId: 301, selectName: '智慧园区一期' })
    await stopsWith('请选择费用归属项目')
    await fill(page.kit.chooseFinanceProject, { selectId: 303, selectName: 'ERP升级' })
    expect(page.kit.checkFinanceDepartment.selectId).toBe(11)
    // After a reload, another project centre has to bring its own.
    expect(page.kit.financeChoices().department).toBeUndefined()
    await fill(page.kit.chooseFinanceDepartment, { selectId: 12, selectName: '市场部' })
    await submit()
    expect(sent()).toMatchObject({
      CostCenter: null,
      TravelBusinessCertifyList: ['/a.png'],
      ConsumeReasonsId: 501,
      ProjectCentreId: 301,
      CostBelongInfo: { DepartmentId: 12, CostProjectId: 303 },
    })
    expect(totalOf(orderWithNo(service.world, 'H20269001')!)).toBe(page.TotalPrice)
  })

  test('what follows from the project centre stays over a visit to a picker, and is asked for again when it was lost', async () => {
    await open(plain, {}, 'projectStaff')
    await fill(page.kit.chooseFinanceReason, { id: 501, reason: '客户拜访' })
    service.failNext(FinanceCostBelongInfo.address)
    await fill(page.kit.chooseProjectCenter, { selectId: 302, selectName: '智慧园区二期' })
    expect([page.kit.costBelonging.failure, page.kit.financeCostBelong.departCanEdit]).toEqual(['网络异常，请检查网络', 1])
    await submit()
    await answer('费用归属部门为“')
    expect(sent()).toMatchObject({ ProjectCentreId: 302, CostBelongInfo: { DepartmentId: 11, CostProjectId: 302 } })
    await run(navigateBack)
    await putIn(1, '张敏')
    expect([page.kit.checkFinanceDepartment.selectId, service.calls(FinanceCostBelongInfo.address).length]).toEqual([11, 2])
  })

  test('a cost that the departments of all travellers bear needs no choice of one', async () => {
    await open(plain, {}, 'projectStaff')
    await fill(page.kit.chooseFinanceReason, { id: 501, reason: '客户拜访' })
    service.answerNext(FinanceCostBelongInfo.address, ok({ multiConsumerDepart: true, departCanEdit: 0, projectFollowProjectCenter: 1 }))
    await fill(page.kit.chooseProjectCenter, { selectId: 302, selectName: '智慧园区二期' })
    expect(page.kit.checkFinanceDepartment.selectName).toBe('出行人所在部门')
    await submit()
    expect(sent()).toMatchObject({ CostBelongInfo: { DepartmentId: 0, CostProjectId: 302 } })
  })

  test('a private stay needs none of them', async () => {
    await open(plain, { bookingMethod: 0 }, 'projectStaff')
    await submit()
    expect(here()).toBe(cashier)
    expect(sent()).toMatchObject({ ConsumeReasonsId: 0, ProjectCentreId: 0 })
  })
})
