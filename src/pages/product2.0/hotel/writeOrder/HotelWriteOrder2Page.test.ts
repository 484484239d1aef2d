import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { cover } from '@/kit/cover'
import { dialogs } from '@/kit/dialogs'
import { addressOf, currentPage, navigateBack, navigateTo, openPage } from '@/kit/page'
import {
  GetAvailHotelBooking,
  GetBookingPageInfos,
  GetUpRoomInfo,
  SubmitHotelOrder,
  ValidateTravelStandard,
} from '@/common/endpoints/hotel/booking'
import { FinanceCostBelongInfo } from '@/common/endpoints/orderForm/attribution'
import { VerifyReservationPermissions } from '@/common/endpoints/travellers/passengers'
import { bookedRoom } from '@/common/hotel/orderHandOver'
import { changeSettings } from '@/common/settings'
import { noCoupon } from '@/mixins/coupons/chosenCoupon'
import { guaranteedOrder } from '@/mixins/hotel/guarantee/openPayment'
import { payer } from '@/mixins/orderForm/overStandard'
import { outdateTraveller } from '@/mixins/travellers/corrections'
import { chosenTravellers } from '@/mixins/travellers/handOver'
import { financeReasons, projectsOf } from '../../../../../service/subjects/costs/records'
import { quoteWithId } from '../../../../../service/subjects/hotels/quotes'
import type { Member } from '../../../../../service/subjects/members/members'
import type { PersonName } from '../../../../../service/subjects/members/people'
import { orderWithNo } from '../../../../../service/subjects/orders/orders'
import { totalOf } from '../../../../../service/subjects/orders/record'
import { asPassenger, travellersOf } from '../../../../../service/subjects/travellers/travellers'
import {
  answerRow,
  givenTop,
  leaveSettings,
  noFinance,
  ok,
  openGiven,
  plainTravel,
  refuse,
  reloadPage,
  startService,
} from '../../../../../service/testing'
import { HotelWriteOrder2Page } from './HotelWriteOrder2Page'

const now = '2026-03-16T10:00:00+08:00'
const stay = { ArrivalDate: '2026-03-17', DepartureDate: '2026-03-19', Days: 2 }
const detail = '/pages/product2.0/hotel/detail/detail'

let service: ReturnType<typeof startService>
let member: Member
let page: ReturnType<typeof openPage<ReturnType<typeof HotelWriteOrder2Page>>>

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(now) })
  service = startService({ now })
})
afterEach(() => vi.useRealTimers())

const settle = () => vi.advanceTimersByTimeAsync(1500)

async function open(PolicyId: string, bookingMethod: 0 | 1, { rooms = [] as number[], name = 'traveller' as PersonName } = {}) {
  member = service.signIn(name)
  changeSettings({ isOpenBonusPoints: Number(name === 'pointsSaver'), openFinanceSystem: Number(name === 'projectStaff') })
  leaveSettings({ bookingMethod, internationalHotelSearchData: { rooms: rooms.map(personCount => ({ personCount })) } })
  const { price } = quoteWithId(service.world, member, PolicyId, { ...stay, IsTravelBussiness: bookingMethod })!
  const room = { ...stay, HotelId: String(parseInt(PolicyId)), PolicyPriceInfo: { PolicyId, UnitPrice: price } }
  navigateTo(detail)
  page = openGiven(bookedRoom, room, HotelWriteOrder2Page, { isInternational: rooms.length ? '1' : '0' })
  void page.fire('load')
  void page.fire('show')
  await settle()
}

async function comeBack() {
  navigateBack()
  await settle()
}

function putIn(roomId: number, name = member.person.name) {
  const guest = asPassenger(travellersOf(service.world, member).find(({ CustomerName }) => CustomerName === name)!)
  page.addPerson(page.checkRoomList[roomId - 1]!)
  chosenTravellers.give({ roomId, people: [guest] })
  return comeBack()
}

async function run(action: () => unknown) {
  void action()
  await settle()
}
const submit = () => run(page.submitOrder)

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

const bodies = ({ address }: { address: string }) => service.sent(address)
const created = () => orderWithNo(service.world, 'H20269001', 'hotel')!
const here = () => addressOf(currentPage()!)

describe('at home', () => {
  test('rooms that others have booked during the wait are not dropped without a word', async () => {
    await open('321002-1-plain', 0)
    page.selectRoom('plus')
    await putIn(1)
    page.addPerson(page.checkRoomList[1]!)
    const other = travellersOf(service.world, member).find(({ CustomerName }) => CustomerName === '夏小满')!
    chosenTravellers.give({ roomId: 2, people: [asPassenger(other)] })
    service.answerNext(GetAvailHotelBooking.address, ok({ MaxCount: 1, SalesPrice: page.unitPrice }))
    navigateBack()
    await submit()
    await answer('房间数由“2间”变为“1间”', false)
    expect(bodies(SubmitHotelOrder)).toEqual([])
  })

  test('the total follows a gift that comes back by itself', async () => {
    await open('321002-2-plain', 0)
    const { totalPrice } = page.kit
    page.excellentInfo!.IsSelected = true
    await settle()
    expect(page.kit.totalPrice).toBeCloseTo(totalPrice + 29.9)
  })

  test('the phone that he has typed stays when the form\'s own answers come late', async () => {
    service.failNext(GetBookingPageInfos.address)
    await open('321002-2-plain', 0)
    await putIn(1)
    Object.assign(page.submitInfoData, { LastBookContactPhone: '13911112222' })
    await submit()
    expect(bodies(SubmitHotelOrder)).toMatchObject([{ ContactsInfo: { PhoneNum: '13911112222' } }])
  })

  test('a private stay: rooms, gift pack, coupon and points come to what the service charges', async () => {
    await open('321002-2-plain', 0, { name: 'pointsSaver' })
    expect(page.hotelPolicyInfo).toMatchObject({ arriveDate: '03月17日', arriveWeek: '明天', days: 2 })
    page.selectRoom('reduce')
    expect(dialogs.toast?.title).toBe('最少预订1间')
    for (let taps = 0; taps < 3; taps++) page.selectRoom('plus')
    expect(dialogs.toast?.title).toBe('最多预订3间')
    page.selectRoom('reduce')
    await putIn(1)
    await stopsWith('请选择入住人信息')
    await putIn(2, travellersOf(service.world, member).find(({ CustomerName }) => CustomerName !== member.person.name)!.CustomerName)

    page.checkGift()
    const { totalPrice, couponInfo } = page.kit
    page.kit.setDeductionType(1)
    expect(page.periceDetailData).toMatchObject({
      total: page.kit.totalPrice,
      prices: [{ count: '2间', night: '2晚' }],
      pack: { items: [{ price: 29.9 }] },
      coupon: { total: -couponInfo.Price! },
      points: { total: page.kit.deductionPoint },
    })
    expect(page.kit.totalPrice).toBeLessThan(totalPrice)

    Object.assign(page.submitInfoData, { LastBookContactPhone: '13911112222' })
    page.changeRoomAtributeItem(page.lastArrivalDateTimeList.find(({ Desc }) => Desc === '20:00前')!)
    void page.submitOrder()
    await submit()
    const { CostCenter, ...travel } = plainTravel
    expect(bodies(SubmitHotelOrder)).toEqual([{
      ...travel,
      ...noFinance,
      DepartmentId: 11,
      ApprovalerInfos: null,
      IsUseBonusPointsPay: true,
      UsedCoupons: [{ CouponId: 101, CouponType: 15 }],
      HotelCouponId: couponInfo.Id,
      HotelGiftPackageId: 901,
      ContactsInfo: { Name: '叶知秋', PhoneNum: '13911112222' },
      HotelId: '321002',
      PolicyPriceInfo: { PolicyId: '321002-2-plain', UnitPrice: page.unitPrice },
      CheckInDate: '2026-03-17',
      CheckOutDate: '2026-03-19',
      RoomCount: 2,
      ResidentInfos: ['叶知秋', '张敏'].map((ResidentName, index) => expect.objectContaining({ RoomIndex: index + 1, ResidentName })),
      SpecialOptions: [],
      LateArrivalTime: '2026-03-17 20:00:00',
      ExternalBusinessOrderIds: [],
      IsTravelBussiness: 0,
      ResonId: 99,
      ExcessAmount: 0,
      SearchTrack: null,
    }])
    expect(totalOf(created())).toBe(page.kit.totalPrice)
    expect(here()).toBe('/pages/payment/pay/pay?serialNo=H20269001&productType=1')
  })

  test('the coupon page hears the total before coupon and points; looking changes nothing, "none" stays', async () => {
    await open('321002-1-plain', 0, { name: 'pointsSaver' })
    page.kit.setDeductionType(1)
    page.kit.toCheckCoupon()
    expect(here()).toContain(`totalPrice=${page.unitPrice * 2}`)
    await comeBack()
    expect(page.kit.couponInfo.isCustomerCheck).toBeFalsy()

    page.kit.toCheckCoupon()
    answerRow(noCoupon)
    await comeBack()
    page.selectRoom('plus')
    expect(page.kit.couponInfo).toMatchObject({ Id: 0, IsNoCheck: 1 })
  })

  test('the upgrade is judged anew; the company pays the excess for a typed reason, with approvers', async () => {
    await open('321001-1-plain', 1)
    await putIn(1)
    await run(page.toggleUpgrade)
    const { PolicyId, SalesPrice } = page.upgradeRoom!
    expect(bodies(ValidateTravelStandard).at(-1)).toMatchObject({ SingalRoomPrice: SalesPrice })
    expect(bodies(VerifyReservationPermissions)[0]).not.toHaveProperty('ExternalOrderRelationList')
    expect(page.kit).toMatchObject({ isOver: false, amountOfPersonal: page.kit.overAmount, showApproval: true })

    page.kit.changePayType(payer.company)
    await stopsWith('请输入超规原因')
    page.kit.changeOverRuleReason('会场所在酒店')
    await submit()
    expect(bodies(SubmitHotelOrder)).toMatchObject([
      { PolicyPriceInfo: { PolicyId, UnitPrice: SalesPrice }, BreakRuleMsg: '会场所在酒店', IsSelfPaid: false, CostCenter: null },
    ])
    expect(here()).toBe('/pages/order3.0/hotel/detail?orderNo=H20269001')
  })

  test('a guest whose certificate was barred can book once he has corrected it', async () => {
    await open('321002-1-plain', 1)
    const guest = asPassenger(travellersOf(service.world, member).find(({ CustomerName }) => CustomerName === '张敏')!)
    const barred = { ...guest, Usable: false, Message: '证件已过期' }
    service.answerNext(VerifyReservationPermissions.address, ok({ SelectPassengerStuffList: [barred] }))
    await putIn(1, '张敏')
    await stopsWith('张敏证件已过期')
    outdateTraveller({ PassengerId: guest.Id })
    await putIn(1, '张敏')
    await submit()
    expect(bodies(SubmitHotelOrder)).toHaveLength(1)
  })

  test('what the travel standard has said of a dearer room no longer stands beside the guest', async () => {
    await open('321002-1-plain', 1)
    await run(page.toggleUpgrade)
    const BookingConfigList = [{ CustomerId: member.MemberId, IsCanBook: false, BookMsg: '超标不可预订' }]
    service.answerNext(ValidateTravelStandard.address, ok({ BookingConfigList }))
    await putIn(1)
    await stopsWith('陈一鸣超标不可预订')
    await run(page.toggleUpgrade)
    expect(page.kit.travellers).toMatchObject([{ IsCanBook: true, Message: '' }])
  })

  test('a finance system\'s reason and project centre are asked for before a refusal could cost the form', async () => {
    await open('321002-1-plain', 1, { name: 'projectStaff' })
    await putIn(1)
    await stopsWith('请选择消费事由')
    page.kit.chooseFinanceReason()
    answerRow(financeReasons[0]!)
    await comeBack()
    await stopsWith('请选择项目中心')
    page.kit.chooseProjectCenter()
    answerRow({ selectId: projectsOf(service.world, member.enterprise)[0]!.ProjectId })
    await comeBack()
    await submit()
    expect(created().business?.costCenters).toHaveLength(4)
  })

  test('no order goes without the cost\'s department because it was refused to tell which it is', async () => {
    await open('321002-1-plain', 1, { name: 'projectStaff' })
    await putIn(1)
    page.kit.chooseFinanceReason()
    answerRow(financeReasons[0]!)
    await comeBack()
    service.answerNext(FinanceCostBelongInfo.address, refuse('项目已停用'))
    page.kit.chooseProjectCenter()
    answerRow({ selectId: projectsOf(service.world, member.enterprise)[0]!.ProjectId })
    await comeBack()
    service.answerNext(FinanceCostBelongInfo.address, refuse('项目已停用'))
    await stopsWith('项目已停用')
    expect(bodies(SubmitHotelOrder)).toEqual([])
    await submit()
    expect(bodies(SubmitHotelOrder)).toMatchObject([{ CostBelongInfo: { DepartmentId: 11 } }])
  })

  test('after a reload the better room has its guests, also where the other one has too few rooms for them', async () => {
    await open('321019-1-plain', 0)
    expect(page.roomTotalCount).toBe(2)
    await run(page.toggleUpgrade)
    const guests = ['陈一鸣', '夏小满', '林晓']
    for (const [place, name] of guests.entries()) {
      if (place) page.selectRoom('plus')
      await putIn(place + 1, name)
    }
    // Its offer may come later than the other one's inspection.
    service.slow(GetUpRoomInfo.address)
    page = reloadPage(page, HotelWriteOrder2Page).page as typeof page
    await settle()
    const arrive = service.slow(GetUpRoomInfo.address)
    page = reloadPage(page, HotelWriteOrder2Page).page as typeof page
    await settle()
    await run(arrive)
    expect(page.checkRoomList.map(({ personList }) => personList[0]?.Name)).toEqual(guests)
    expect(page.isUpgradeRoomChecked).toBe(true)
    service.answerNext(GetUpRoomInfo.address, ok())
    page = reloadPage(page, HotelWriteOrder2Page).page as typeof page
    await settle()
    expect([page.isUpgradeRoomChecked, dialogs.toast?.title]).toEqual([false, '房型升级不适用于本次预订，请重新选择'])
  })

  test('a tap while the entries come back orders nothing, so that no points are spent that the form does not show yet', async () => {
    await open('321002-1-plain', 0, { name: 'pointsSaver' })
    await putIn(1)
    page.kit.setDeductionType(1)
    page = reloadPage(page, HotelWriteOrder2Page).page as typeof page
    await submit()
    expect([dialogs.toast?.title, page.kit.deductionType, bodies(SubmitHotelOrder)]).toEqual(['正在恢复已填写的内容，请稍候', 1, []])
  })

  test('an upgrade that the service does not grant is taken back', async () => {
    await open('321002-1-plain', 0)
    const { totalPrice } = page.kit
    service.failNext(GetAvailHotelBooking.address)
    await run(page.toggleUpgrade)
    expect(page.chosenUpgrade).toBeUndefined()
    expect(page.kit.totalPrice).toBe(totalPrice)
    expect(cover.value).toBeUndefined()
  })

  test.each([[true, detail], [false, undefined]])('another price: "choose again" is %s', async (confirm, address) => {
    await open('321003-1-plain', 0)
    const { unitPrice } = page
    await answer(`【${unitPrice + 20}元】`, confirm)
    if (address) expect(here()).toBe(address)
    else expect(page.unitPrice).toBe(unitPrice + 20)
  })

  test('a rate that needs a card leads to the guarantee, with the bed that was chosen', async () => {
    await open('321004-1-plain', 0)
    await putIn(1)
    await stopsWith('请输入邮箱')
    page.submitInfoData.LastBookEmail = 'chen@example.com'
    page.changeBed(page.specialOptionList[1]!)
    await submit()
    expect(bodies(GetAvailHotelBooking).at(-1)).toMatchObject({ BedGroupId: 72 })
    expect(created().details).toMatchObject({ bedWish: '尽量安排双床' })
    expect([here(), givenTop(guaranteedOrder)]).toEqual(['/pages/hotel/creditCard/creditCard', { serialNo: 'H20269001', productType: 1 }])
  })
})

test('abroad the total shows as the service writes it, and counts as its number', async () => {
  await open('3102001-1-breakfast', 0, { rooms: [2, 1] })
  expect(page).toMatchObject({ selectedNum: 2, internationalPersonCount: 3, upgradeRoom: null, showsBlocks: true })
  expect(page.totalText).toMatch(/^\d,\d{3}\.00$/)
  expect(page.additionalPayment).toMatch(/^¥\d+\.00$/)
  expect(page.periceDetailData).toMatchObject({ total: page.totalText, coupon: { typeName: '到店另付' } })
  await putIn(1)
  await putIn(2, '夏小满')
  page.submitInfoData.LastBookEmail = 'chen@example.com'
  await submit()
  expect(bodies(SubmitHotelOrder)).toMatchObject([{ ResidentInfos: [{ NumberOfAdults: 2 }, { NumberOfAdults: 1 }] }])
  expect(totalOf(created())).toBe(page.kit.totalPrice)
  expect(created().details).toMatchObject({ isOnRequest: true })
})

test('a hotel that turns out to be abroad is priced by the service abroad', async () => {
  service.answerNext(GetAvailHotelBooking.address, ok({ MaxCount: 5, SalesPrice: 839 }))
  await open('3102001-1-breakfast', 0)
  expect(page.totalText).toBe('1,678.00')
})

describe('on a bad network', () => {
  test('a lost offer and a lost check end their waits; no order goes out until the check has passed', async () => {
    service.failNext(GetUpRoomInfo.address)
    await open('321002-1-plain', 1)
    expect(page.showsBlocks).toBe(true)

    service.failNext(VerifyReservationPermissions.address)
    await putIn(1)
    service.failNext(VerifyReservationPermissions.address)
    await submit()
    expect(bodies(SubmitHotelOrder)).toEqual([])
    expect(cover.value).toBeUndefined()

    await answer('')
    await submit()
    expect(bodies(SubmitHotelOrder)).toHaveLength(1)
  })

  test('the form does not wait long for an offer, which may still come', async () => {
    const arrive = service.slow(GetUpRoomInfo.address)
    await open('321002-1-plain', 1)
    expect([page.showsBlocks, page.upgradeRoom]).toEqual([true, null])
    arrive()
    await settle()
    expect([!!page.upgradeRoom, page.isOfferLate]).toEqual([true, true])
  })

  test.each([[false, 1], [true, 0]])('the submission waits for a slow check; form left: %s', async (isLeft, orders) => {
    await open('321002-1-plain', 1)
    const arrive = service.slow(VerifyReservationPermissions.address)
    await putIn(1)
    await submit()
    expect(cover.value).toBeDefined()
    if (isLeft) navigateBack()
    arrive()
    await settle()
    expect(bodies(SubmitHotelOrder)).toHaveLength(orders)
  })

  test('an order without a reply may exist', async () => {
    await open('321002-1-plain', 0)
    await putIn(1)
    service.failNext(SubmitHotelOrder.address)
    await submit()
    expect(page.kit.isClickCreateOrder).toBe(false)
    await answer('订单可能已经生成')
    expect(here()).toContain('triplist')
  })
})
