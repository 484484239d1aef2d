import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { emitEvent } from '@/kit/events'
import { addressOf, currentPage, navigateBack, navigateTo, openPage, type Query } from '@/kit/page'
import { storage } from '@/kit/phone/storage'
import { GetMyCouponList } from '@/common/endpoints/coupons/coupons'
import { GetEnterpriseConfigListByConfigType } from '@/common/endpoints/enterprise/config'
import { GetEnterpriseBonusPointsOpenStatus } from '@/common/endpoints/points/points'
import { Train12306TravelerLogin, Validate12306TravelerLogin, ValidateLastTrainOrderUserType } from '@/common/endpoints/train/account12306'
import {
  Check12306Passenger,
  CheckTrainStandard,
  CreateTrainOrder,
  CreateTrainTransferOrder,
  GetLastTrainOrderCustomer,
  GetTrainOrderSubmit,
} from '@/common/endpoints/train/booking'
import { insuranceShowTypes } from '@/common/endpoints/train/bookingTypes'
import { type PassengerRecord, VerifyReservationPermissions } from '@/common/endpoints/travellers/passengers'
import { changeSettings } from '@/common/settings'
import { payer } from '@/mixins/orderForm/overStandard'
import { bookedTrain, type BookedTrain } from '@/mixins/train/handOver'
import { changeDateMixin } from '@/mixins/train/order/changeDate'
import { grabSeatOf } from '@/mixins/train/order/seatGroups'
import { refusalOf } from '@/mixins/train/order/travellers'
import { phonesToVerify } from '@/mixins/train/rail/handOver'
import { sendSignIn } from '@/mixins/train/rail/signIn'
import { chosenTravellers } from '@/mixins/travellers/handOver'
import { couponWithId } from '../../../../../service/subjects/coupons/coupons'
import type { Member } from '../../../../../service/subjects/members/members'
import { cancelOrder, payOrder } from '../../../../../service/subjects/orders/life'
import { orderWithNo } from '../../../../../service/subjects/orders/orders'
import { totalOf } from '../../../../../service/subjects/orders/record'
import { railOf, signInToRail } from '../../../../../service/subjects/railAccounts/accounts'
import { bookedTripsOf } from '../../../../../service/subjects/trainBooking/lastTrip'
import { findTicket, findTrain, ticketsOf } from '../../../../../service/subjects/trains/tickets'
import { seatCodes } from '../../../../../service/subjects/trains/trains'
import { asPassenger, selfOf, travellersOf } from '../../../../../service/subjects/travellers/travellers'
import {
  answerRow,
  givenTop,
  leaveSettings,
  noFinance,
  ok,
  okFields,
  openGiven,
  plainTravel,
  refuse,
  reloadPage,
  startService,
} from '../../../../../service/testing'
import { TrainWriteOrderPageV3 } from './TrainWriteOrderPageV3'

const now = '2026-03-16T10:00:00+08:00'
const detailPage = '/pages/product3.0/train/detail/detail'

let service: ReturnType<typeof startService>
let member: Member
let page: ReturnType<typeof openPage<ReturnType<typeof TrainWriteOrderPageV3>>>
const overlay = { loading: vi.fn(), done: vi.fn() }

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(now) })
  service = startService({ now })
  member = service.signIn('traveller')
  leaveSettings({ bookingMethod: 1 })
})
afterEach(() => {
  page?.close()
  vi.useRealTimers()
})

const settle = () => vi.advanceTimersByTimeAsync(1000)
const ticket = (TrainId: string, SeatName = '二等座', own = {}) =>
  ({ TrainId, SeatName, SeatCode: seatCodes[SeatName], DepCode: 'SHA', ArrCode: 'BJS', DepDate: '2026-03-17', TicketModel: 3, ...own })
const train = (TrainId: string) => ({ ...findTrain(service.world, ticket(TrainId))!, IsCommonlyUsed: false })

async function open(first: ReturnType<typeof ticket>, query: Query = {}, more: Partial<BookedTrain> = {}) {
  navigateTo(detailPage)
  page = openGiven(bookedTrain, { legs: [first], heads: [], ...more }, TrainWriteOrderPageV3, query)
  void page.fire('load')
  void page.fire('show')
  await settle()
}

const openOwn = () => open(ticket('G2', '二等座', { TicketModel: 1 }), {}, { is12306Account: true })

function openTransfer(first = ticket('G2'), second = ticket('G6')) {
  const legs: BookedTrain['legs'] = [{ ...first, ArrCode: 'NKG' }, { ...second, DepCode: 'NKG' }]
  return open(first, {}, { legs })
}

const openGrab = (query: Query) =>
  open(ticket('G8', '二等座', { TicketModel: 1 }), query, { seats: ticketsOf(service.world, train('G8')).map(grabSeatOf) })

async function comeBack() {
  navigateBack()
  await settle()
}

/** What every order on business says where nothing else was chosen. */
const ordered = {
  ...plainTravel,
  ...noFinance,
  IsPrivilegeStaffs: null,
  DepartmentId: 11,
  ApprovalerInfos: null,
  UsedCoupons: [],
  IsTravelBussiness: 1,
  ContactName: '陈一鸣',
  Is12306Account: false,
  ExternalBusinessOrderIds: [],
  InsuranceIds: [],
  IsInsuranceSelfPay: false,
  IsTopspeedTickeSelfPay: false,
  IsTicketModelSelfPay: false,
  IsSelfPaid: false,
}
const named = (...names: string[]) => names.map(Name => expect.objectContaining({ Name, IdentityType: 1, IdentityNo: expect.any(String) }))

function choose(...names: string[]) {
  page.addPassenger()
  const everybody = travellersOf(service.world, member)
  chosenTravellers.give({ people: names.map(name => asPassenger(everybody.find(one => one.CustomerName === name)!)) })
  return comeBack()
}

const tap = (line: number, key: string) =>
  page.seatClick(page.seats.showSeatList[page.seats.checkTripVal]![line]!.find(cell => cell.key === key)!)

async function submit() {
  void page.submitOrder(overlay)
  await settle()
}

async function stopsWith(message: string) {
  await submit()
  expect([dialogs.toast?.title, page.kit.isClickCreateOrder]).toEqual([message, false])
}

async function answer(content: string, confirm = true) {
  expect(dialogs.modals[0]?.content).toContain(content)
  dialogs.modals[0]!.close({ confirm, cancel: !confirm })
  await settle()
}

const sent = ({ address }: { address: string } = CreateTrainOrder) => service.sent(address)
const created = () => orderWithNo(service.world, 'T20269001', 'train')!
const here = () => addressOf(currentPage()!)
const lines = () => page.periceDetailDataNew!.FeeDetailList!.flatMap(group => group.SubFeeLDetailist!.map(({ Title }) => Title))

describe('a direct train', () => {
  test('can be ordered in an enterprise with a finance system, for which the form has no rows', async () => {
    member = service.signIn('projectStaff')
    leaveSettings({ bookingMethod: 1, openFinanceSystem: 1 })
    await open(ticket('G2'))
    await submit()
    expect(here()).toContain('serialNo=T20269001')
  })

  test.each([
    [1, GetEnterpriseConfigListByConfigType, 'openFinanceSystem'],
    [0, GetEnterpriseBonusPointsOpenStatus, 'isOpenBonusPoints'],
  ])('for purpose %i a refused answer bars no form, and the order only where it matters', async (bookingMethod, asked, field) => {
    leaveSettings({ bookingMethod, [field]: undefined })
    const refuseIt = () => service.answerNext(asked.address, refuse('暂无权限'))
    refuseIt()
    await open(ticket('G2'))
    if (!bookingMethod) await choose('陈一鸣')
    expect(page.kit.isShown).toBe(true)
    refuseIt()
    if (bookingMethod) await stopsWith('暂无权限')
    await submit()
    expect(here()).toContain('serialNo=T20269001')
  })

  test('two travellers, their seats and both insurances go to the cashier once, at the price shown', async () => {
    service.withoutGaps()
    await open(ticket('G2'))
    expect([page.pageTitle, page.passengerList.length, page.kit.totalPrice]).toEqual(['上海虹桥-北京南', 1, 582])
    await choose('陈一鸣', '张敏')
    tap(0, 'A')
    await stopsWith('请按照乘车人个数选择对应的席位')
    tap(1, 'F')
    tap(0, 'C')
    page.changeInsuranceChecked(0)
    page.changeInsuranceChecked(1)
    expect([page.kit.totalPrice, page.kit.amountOfPersonal]).toEqual([1264, 60])
    expect(lines()).toEqual(['车票票价', '免登录购票服务费', '铁路意外险', '列车延误险(个人支付)'])

    page.contactPhone = '13911112222'
    page.kit.changeTravelDepartment()
    answerRow({ selectId: 12, selectName: '市场部' })
    await comeBack()
    page.kit.costs.updateData({ modelCode: 'projectCenter', memberId: member.MemberId, selected: [{ id: 303 }] })
    const { groups } = page.kit.costs
    await Promise.all([submit(), submit()])
    expect(here()).toBe('/pages/payment/pay/pay?serialNo=T20269001&productType=6&CreateOrder=true')
    expect(sent()).toEqual([{
      ...ordered,
      ...ticket('G2'),
      IsGrabOrder: false,
      ChooseSeats: [{ Line: 0, Type: 'C' }, { Line: 1, Type: 'F' }],
      IsAcceptNoSeat: true,
      ConfirmStage: 0,
      DepartmentId: 12,
      CostCenterListV2: groups,
      ContactPhone: '13911112222',
      BookPassengerList: named('陈一鸣', '张敏'),
      InsuranceIds: [621, 622],
    }])
    expect([totalOf(created()), created().selfPaid, page.kit.isClickCreateOrder]).toEqual([1264, 60, true])
    expect(page.passengerList).toEqual([])

    const left = () => findTicket(service.world, ticket('G2'))!.seat.Seats
    expect(left()).toBe(58)
    cancelOrder(service.world, created())
    expect(left()).toBe(60)
  })

  test('colleagues without a record are told apart', async () => {
    const [zhang, sun] = ['张敏', '孙悦'].map((name) => {
      const { CustomerId } = travellersOf(service.world, member).find(({ CustomerName }) => CustomerName === name)!
      return { Id: 0, CustomerId, CustomerName: name, Name: name }
    })
    const pick = (...people: PassengerRecord[]) => {
      page.addPassenger()
      chosenTravellers.give({ people })
      return comeBack()
    }
    const names = () => page.passengerList.map(({ Name }) => Name)
    await open(ticket('G2'))
    await pick(zhang!)
    await pick(sun!)
    expect(names()).toEqual(['孙悦'])
    await pick(zhang!, sun!)
    page.delPassenger(page.passengerList[0]!)
    expect(names()).toEqual(['孙悦'])
  })

  test('a look at the picker leaves the seats, and a removal only cuts the second row', async () => {
    await open(ticket('G2'))
    tap(0, 'A')
    await choose('陈一鸣')
    expect(page.seats.chosenCount).toBe(1)
    await choose('陈一鸣', '张敏')
    tap(0, 'B')
    tap(1, 'D')
    page.delPassenger(page.passengerList[1]!)
    expect([page.seats.seatsOf(0), page.kit.totalPrice]).toEqual([[{ Line: 0, Type: 'B' }], 582])
  })

  test('a private sleeper: ticked insurances, the coupon, the speed ticket and no standard', async () => {
    leaveSettings({ bookingMethod: 0 })
    await open(ticket('K23', '硬卧', { TicketModel: 2 }))
    await stopsWith('请添加乘车人')
    await choose('夏小满')
    page.changeInsuranceChecked(0)
    page.checkGift()
    expect(lines()).toEqual(['车票票价', '车站代购服务费', '极速出票', '基础意外险', '行李损失险', '火车票立减券'])
    page.contactPhone = '2380000000'
    await stopsWith('请输入正确的手机号')
    page.contactPhone = '13800000001'
    const { totalPrice } = page.kit
    await submit()
    expect([totalOf(created()), totalPrice, sent()[0]!.TicketModel, sent(CheckTrainStandard)]).toEqual([300, 300, 2, []])
  })

  test('a percentage coupon is not taken for yuan, and leaves the personal part alone', async () => {
    Object.assign(couponWithId(service.world, member, 202)!, { kind: 32, amount: 5, products: [6] })
    await open(ticket('G2'))
    page.changeInsuranceChecked(1)
    expect([page.kit.couponInfo.Price, page.kit.totalPrice]).toEqual([31, 581])
    await submit()
    expect([totalOf(created()), created().selfPaid]).toEqual([581, 30])
  })

  test('an excess above the whole price raises nothing', async () => {
    await open(ticket('G2', '一等座'))
    page.kit.takeVerdict({ overAmount: 9999 })
    const { TotalAmount: fares } = page.periceDetailDataNew!.FeeDetailList![0]!
    expect([page.kit.totalPrice, page.kit.amountOfPersonal]).toEqual([fares, fares])
  })

  test('over the standard the traveller pays the excess; if the company does, it wants a reason and approves', async () => {
    await open(ticket('G2', '一等座'))
    expect([page.kit.isOver, page.kit.amountOfPersonal]).toEqual([false, 100])
    page.kit.changePayType(payer.company)
    await stopsWith('请输入超规原因')
    page.kit.checkOverReason()
    answerRow({ ReasonId: 131, Reason: '标准内座席已售完' })
    await comeBack()
    await submit()
    expect([here(), created().state, created().selfPaid]).toEqual(['/pages/order3.0/train/detail?orderNo=T20269001', 'approving', 0])
  })

  test.each([
    ['马骁', '马骁差旅权限已暂停，请联系管理员'],
    ['孙悦', '请选择出差申请单'],
  ])('%s stops the order', async (name, message) => {
    await open(ticket('G2'))
    await choose(name)
    await stopsWith(message)
  })

  test('whom the member may not book stays barred when somebody else is removed', async () => {
    await open(ticket('G2'))
    const { Id } = travellersOf(service.world, member).find(({ CustomerName }) => CustomerName === '张敏')!
    service.answerNext(VerifyReservationPermissions.address, ok({ SelectPassengerStuffList: [{ Id, Usable: false, Message: '无权为其预订' }] }))
    await choose('陈一鸣', '张敏')
    page.delPassenger(page.passengerList[0]!)
    await settle()
    await stopsWith('张敏无权为其预订')

    page.kit.passengerChangeValidate()
    await settle()
    expect(page.kit.travellers).toMatchObject([{ Usable: true, Message: '' }])
  })

  test('the traveller of the last train is asked about, too: the member may no longer book for him', async () => {
    const { Id } = travellersOf(service.world, member).find(({ CustomerName }) => CustomerName === '陈一鸣')!
    service.answerNext(VerifyReservationPermissions.address, ok({ SelectPassengerStuffList: [{ Id, Usable: false, Message: '无权为其预订' }] }))
    await open(ticket('G2'))
    await stopsWith('陈一鸣无权为其预订')
  })

  test('a traveller who fails without a text does not hide the next one', () => {
    const traveller = { Id: 1, Name: '甲', CustomerName: '甲' }
    expect(refusalOf([traveller], true)).toBeUndefined()
    expect(refusalOf([traveller, { ...traveller, CustomerName: '乙', Message: '不可预订' }], true)).toBe('乙不可预订')
  })

  test('the three refusals: verify the phone, stay, or back to the train', async () => {
    await open(ticket('G2'))
    await choose('王芳')
    await submit()
    await answer('手机号未通过')
    expect([here(), givenTop(phonesToVerify)]).toMatchObject([
      '/pages/train/phoneVerification/phoneVerification',
      { List: [{ PassengerName: '王芳', CertType: 1 }], TicketModel: 0 },
    ])
    await comeBack()
    await choose('赵磊')
    await submit()
    await answer('行程冲突')
    await choose('韩雪')
    await submit()
    await answer('限制购买')
    expect([here(), currentPage()!.drafts.outdatedTickets]).toEqual([detailPage, true])
  })

  test('without replies the form can be loaded, checked and sent again', async () => {
    service.failNext(GetTrainOrderSubmit.address)
    await open(ticket('G2'))
    expect(page.hasFailed).toBe(true)
    service.failNext(CheckTrainStandard.address)
    await page.getBookingInfo()
    await settle()
    await answer('网络异常')
    service.failNext(CreateTrainOrder.address)
    await submit()
    await answer('订单可能已经生成', false)
    await submit()
    expect(here()).toContain('/pay/pay')
  })

  test('the timetable can be asked for by the codes of the stations', async () => {
    await open(ticket('G2'), {}, { heads: [train('G2')] })
    const stations = { DepartStationCode: 'SHA', DepartStationName: '上海虹桥', ArriveStationCode: 'BJS', ArriveStationName: '北京南' }
    expect(page.headerDetail).toMatchObject({ TrainNo: 'G2', ...stations })
  })

  test('a ticket that has been sold meanwhile leads back', async () => {
    await open(ticket('G8'))
    await answer('已售罄')
    expect([here(), currentPage()!.drafts.outdatedTickets]).toEqual([detailPage, true])
  })
})

describe('with the own rail account', () => {
  test('the order holds its seats, is paid, and is issued', async () => {
    signInToRail(service.world, member)
    await openOwn()
    expect([page.isReady, page.is12306Account, page.account12306]).toEqual([true, true, 'rail_ok'])
    await submit()
    expect([sent()[0], created().state]).toMatchObject([{ TicketModel: 1, Is12306Account: true }, 'holding'])
    await vi.advanceTimersByTimeAsync(10_000)
    expect(payOrder(service.world, created(), 97)).toBeUndefined()
    await vi.advanceTimersByTimeAsync(10_000)
    expect(created().state).toBe('confirmed')
  })

  test('the confirm stage excludes a standing ticket', async () => {
    signInToRail(service.world, member)
    await openOwn()
    page.stage.checkConfirmStage()
    expect(dialogs.toast?.title).toBe('您已接受无座，不建议中断出票流程')
    page.stage.checkNoSeat()
    page.stage.checkConfirmStage()
    await submit()
    await vi.advanceTimersByTimeAsync(10_000)
    expect([sent()[0], created().details.isSeatOffered]).toMatchObject([{ IsAcceptNoSeat: false, ConfirmStage: 1 }, true])
  })

  test('a refused account hides the form until the sign-in, after which its travellers are checked', async () => {
    await openOwn()
    expect([page.isReady, page.isLoginWanted, page.is12306Account]).toEqual([false, true, false])
    const asked = sent(Check12306Passenger).length
    changeSettings({ IsChangeRebuy: false, account12306: 'rail_ok' })
    emitEvent('login12306Success')
    await settle()
    expect([page.isReady, page.isLoginWanted, page.TicketModel, sent(Check12306Passenger).length]).toEqual([true, false, 1, asked + 1])
  })

  test('a form that books through the agency keeps its mode when a form on top of it signs in', async () => {
    await open(ticket('G2'))
    changeSettings({ IsChangeRebuy: false, account12306: 'rail_ok' })
    emitEvent('login12306Success')
    expect(page.TicketModel).toBe(3)
  })

  test('a check of the account without a reply does not hide the form for ever', async () => {
    signInToRail(service.world, member)
    service.failNext(Validate12306TravelerLogin.address)
    await openOwn()
    expect([page.isReady, page.isLoginWanted, page.is12306Account]).toEqual([true, false, true])

    // Nor does it cost him whom he has chosen meanwhile.
    await choose('张敏')
    page = reloadPage(page, TrainWriteOrderPageV3).page
    await settle()
    expect([page.account12306, page.passengerList]).toMatchObject(['rail_ok', [{ Name: '张敏' }]])
  })

  test.each(['', '系统繁忙'])('an account that may be signed in unheard (%s) is asked for at the tap, and taken over', async (refusal) => {
    signInToRail(service.world, member)
    await openOwn()
    await choose('张敏')
    signInToRail(service.world, member, 'rail_2')
    service.failNext(Train12306TravelerLogin.address)
    if (refusal) service.answerNext(Validate12306TravelerLogin.address, refuse(refusal))
    else service.failNext(Validate12306TravelerLogin.address)
    const login = { AccountName: '', AccountNo: 'rail_2', AccountPwd: '', CaptchaCode: '', CaptchaPhone: '' }
    await expect(sendSignIn(login)).rejects.toBeNull()
    await stopsWith('当前登录的12306账号是rail_2，请重新选择乘车人')
    expect([page.account12306, page.passengerList]).toEqual(['rail_2', []])
    await choose('张敏')
    await submit()
    expect(sent()).toMatchObject([{ Is12306Account: true, BookPassengerList: [{ Name: '张敏' }] }])
  })

  test('a reload keeps the account to which he has switched, and its travellers, though the address names the one before', async () => {
    signInToRail(service.world, member)
    await open(ticket('G2', '二等座', { TicketModel: 1 }), { account12306: 'rail_ok' }, { is12306Account: true })
    page.changeAccountList()
    signInToRail(service.world, member, 'rail_2')
    changeSettings({ account12306: 'rail_2' })
    await comeBack()
    await choose('张敏')
    page = reloadPage(page, TrainWriteOrderPageV3).page
    await settle()
    expect([page.account12306, page.passengerList]).toMatchObject(['rail_2', [{ Name: '张敏' }]])
  })

  test('an unverified traveller stops the order until a refresh passes him; another account starts without travellers', async () => {
    signInToRail(service.world, member)
    await openOwn()
    await choose('罗一舟')
    await answer('需要进行核验', false)
    await stopsWith('罗一舟的手机号未通过12306核验，暂不能购票')

    const data = page.passengerList[0]!
    const error = () => page.kit.travellers[0]!.Error12306
    const done = vi.fn()
    service.failNext(Check12306Passenger.address)
    await page.refreshPassenger({ data, done })
    expect([done.mock.calls.length, error()]).toEqual([1, true])
    railOf(service.world, member).verifications++
    await page.refreshPassenger({ data, done })
    expect(page.kit.travellers[0]).toMatchObject({ Error12306: false, Message: '' })

    page.changeAccountList()
    changeSettings({ account12306: 'other' })
    await comeBack()
    expect([page.account12306, page.passengerList, page.kit.totalPrice]).toEqual(['other', [], 0])

    // The railway leaves the order of this one to the agency.
    await choose('陈一鸣')
    page.changeAccountList()
    changeSettings({ account12306: 'rail_rebuy', IsChangeRebuy: 1 })
    await comeBack()
    expect([page.is12306Account, page.TicketModel, page.passengerList.length]).toEqual([false, 3, 1])
  })

  test('whom the railway has not passed can go when the order is left to the agency, as an earlier one was', async () => {
    signInToRail(service.world, member)
    changeSettings({ IsChangeRebuy: 1 })
    await openOwn()
    await choose('罗一舟')
    await answer('需要进行核验', false)
    page.changeAccountList()
    // The same account, signed in anew.
    changeSettings({ IsChangeRebuy: 1 })
    await comeBack()
    await submit()
    expect(sent()).toMatchObject([{ TicketModel: 3, BookPassengerList: [{ Name: '罗一舟' }] }])
  })
})

describe('a transfer', () => {
  test('charges and insurances count on both legs; each leg has its own seats and choices', async () => {
    service.withoutGaps()
    await openTransfer()
    await choose('陈一鸣', '张敏')
    const before = page.kit.totalPrice
    page.changeInsuranceChecked(0)
    page.changeInsuranceChecked(1)
    expect([page.kit.totalPrice - before, page.kit.amountOfPersonal, page.maxCount]).toEqual([200, 120, 5])
    expect(lines().slice(0, 4)).toEqual(['二等座票价(第1程)', '二等座票价(第2程)', '免登录购票服务费(第1程)', '免登录购票服务费(第2程)'])
    tap(0, 'A')
    await stopsWith('第1程请按照乘车人个数选择对应的席位')
    tap(0, 'B')
    page.seats.changeTrip(1)
    page.stage.checkNoSeat()
    page.contactPhone = '13911112222'
    const { groups } = page.kit.costs
    await submit()
    const ChooseSeats = [{ Line: 0, Type: 'A' }, { Line: 0, Type: 'B' }]
    expect(sent(CreateTrainTransferOrder)).toEqual([{
      ...ordered,
      TrainTransferList: [
        { ...ticket('G2'), ArrCode: 'NKG', ChooseSeats, IsAcceptNoSeat: true, ConfirmStage: 0 },
        { ...ticket('G6'), DepCode: 'NKG', ChooseSeats: [], IsAcceptNoSeat: false, ConfirmStage: 0 },
      ],
      CostCenterListV2: groups,
      ContactPhone: '13911112222',
      BookPassengerList: named('陈一鸣', '张敏'),
      ChooseSeats,
      InsuranceIds: [621, 622],
      TicketModel: 3,
    }])
    expect(totalOf(created())).toBe(before + 200)
  })

  test('without a seat map both legs change together, from what the enterprise has set, and the title names both seats', async () => {
    member.enterprise.configs[196] = '1'
    await openTransfer(ticket('K2', '硬座'), ticket('G6'))
    const accepts = () => page.stage.selectSeats.map(({ IsAcceptNoSeat }) => IsAcceptNoSeat)
    expect(accepts()).toEqual([false, false])
    page.stage.checkNoSeat()
    expect(accepts()).toEqual([true, true])
    expect(page.stage.TrainConfirmInfo.TrainConfirmTitle).toContain('硬座和二等座')
  })

  test('a standing ticket that was refused on one leg of another connection is refused on both where one row shows for both', async () => {
    await openTransfer()
    page.stage.checkNoSeat()
    page.kit.bookAnother()
    await openTransfer(ticket('K2', '硬座'), ticket('G6'))
    expect(page.stage.current.IsAcceptNoSeat).toBe(false)
    await submit()
    expect(sent(CreateTrainTransferOrder)).toMatchObject([{ TrainTransferList: [{ IsAcceptNoSeat: false }, { IsAcceptNoSeat: false }] }])
  })
})

describe('a grab', () => {
  test('is charged at the dearest seat that it may get, and is grabbed once it is paid', async () => {
    await openGrab({ isGrab: 'true', ProductId: '15791' })
    expect([page.kit.totalPrice, lines()]).toEqual([582, ['车票票价(按最高票面价计算)', '快速抢票']])
    const seats = (...names: string[]) => page.grab.seatList.flatMap(group => group.seats).filter(seat => names.includes(seat.SeatName))
    page.grab.chooseDates(['2026-03-18', '2026-03-19'])
    page.grab.chooseTrains([train('K23')])
    page.grab.chooseSeats(seats('硬卧', '一等座'))
    expect(page.seatMaxPrice).toBe(922)
    page.grab.chooseTrains([])
    expect(page.grabTicketVO.SeatCodes).toEqual(['M'])

    page.grab.chooseTrains([train('K23')])
    page.grab.chooseSeats(seats('硬卧', '无座'))
    page.grab.changeSliderIndex(4)
    page.grab.selectTime(6)
    page.contactPhone = '13911112222'
    const { groups } = page.kit.costs
    await submit()
    expect(sent()).toEqual([{
      ...ordered,
      ...ticket('G8'),
      IsGrabOrder: true,
      ChooseSeats: [],
      IsAcceptNoSeat: true,
      ConfirmStage: 0,
      CostCenterListV2: groups,
      ContactPhone: '13911112222',
      BookPassengerList: named('陈一鸣'),
      TrainGrabSubmitInfo: {
        IsGrabOrder: true,
        GrabbingId: 15794,
        IsGrabbingSelfPay: true,
        DepDates: ['2026-03-18', '2026-03-19'],
        TrainIds: [],
        SeatCodes: ['3', 'noseat'],
        GradDeadline: 6,
        TrainInfoList: [{ TrainId: 'K23', DepartStationSZM: 'SHA', ArriveStationSZM: 'BJS' }],
      },
    }])
    expect([totalOf(created()), created().selfPaid, page.applicationQuery.addedDates]).toEqual([622, 50, '2026-03-18,2026-03-19'])
    payOrder(service.world, created(), 97)
    expect(created().state).toBe('holding')
  })

  test.each([
    ['an unknown package gives way to the first', '1', 0, false],
    ['the package with benefits is fixed', '15793', 3, true],
  ])('%s', async (_, ProductId, index, isFixed) => {
    await openGrab({ isReserve: 'true', ProductId })
    const { activeSliderIndex, isSpeedFixed, sliderRate } = page.grab
    expect([activeSliderIndex, isSpeedFixed, page.kit.totalPrice]).toEqual([index, isFixed, 572 + sliderRate[index]!.Price])
  })

  test('other days, trains and seats outlive a reload', async () => {
    await openGrab({ isGrab: 'true', ProductId: '15791' })
    page.grab.chooseDates(['2026-03-18'])
    page.grab.chooseTrains([train('K23')])
    page.grab.chooseSeats(page.grab.seatList.flatMap(group => group.seats).filter(seat => ['硬卧', '一等座'].includes(seat.SeatName)))
    const entered = () => [page.grabTicketVO, page.kit.totalPrice]
    const before = entered()
    page = reloadPage(page, TrainWriteOrderPageV3).page
    await settle()
    expect(entered()).toEqual(before)
  })

  test('takes no extras that its form does not show', async () => {
    service.answerNext(GetTrainOrderSubmit.address, okFields({
      TrainInfo: { TrainNo: 'G8', SalesPrice: 100 },
      InsuranceInfoList: [{ InsuranceId: 621, InsuranceName: '铁路意外险', SalsePrice: 20, InsuranceShowType: insuranceShowTypes.preselected }],
      TopspeedTicketInfo: { ProductId: 7, ProductName: '极速出票', SalsePrice: 30, IsSelected: true },
    }))
    await openGrab({ isGrab: 'true' })
    expect(lines()).toEqual(['车票票价(按最高票面价计算)'])
  })

  test('berths of one name are charged at the dearest, though he taps those of a slower train', async () => {
    await openGrab({ isGrab: 'true' })
    const berth = { Name: '软卧', Code: '4', MaxPrice: 900, Seats: 0, IsGrabed: true }
    page.grab.chooseTrains([{ ...train('D2'), trainSeatList: [berth] }, train('K23')])
    page.grab.chooseSeats(page.grab.seatList[1]!.seats.filter(({ SeatName }) => SeatName === '软卧'))
    expect(page.seatMaxPrice).toBe(900)
  })

  test('a main seat that no group offers is charged at its own price', async () => {
    await open(ticket('G8'), { isGrab: 'true' })
    expect(page.seatMaxPrice).toBe(572)
  })
})

test('another ticket is charged with the extras that were chosen for the one before', async () => {
  await open(ticket('G2'))
  page.changeInsuranceChecked(0)
  page.checkGift()
  const { totalPrice } = page.kit
  page.kit.bookAnother()
  await open(ticket('G2'))
  expect(page.kit.totalPrice).toBe(totalPrice)
})

describe('after a reload', () => {
  test('entries come back with what was changed meanwhile: a certificate in another tab, an insurance in the form', async () => {
    await open(ticket('G2'))
    page.changeInsuranceChecked(0)
    const certificate = travellersOf(service.world, member).find(({ Id }) => Id === page.passengerList[0]!.Id)!.IdentityInfos[0]!
    const arrive = service.slow(GetMyCouponList.address)
    page = reloadPage(page, TrainWriteOrderPageV3, () => {
      certificate.IdentityNo = 'E99999999'
      storage.set('savedTravellers', JSON.stringify({ [page.passengerList[0]!.Id]: 1 }))
    }).page
    await settle()
    page.changeInsuranceChecked(1)
    arrive()
    await settle()
    expect(page.InsuranceInfoList.map(({ isChecked }) => isChecked)).toEqual([true, true])
    expect(page.passengerList).toMatchObject([{ IdentityNo: 'E99999999' }])
  })

  test('what he types counts also where the form has waited no longer for a late reply', async () => {
    await open(ticket('G2'))
    page.contactPhone = '13900000001'
    service.slow(GetLastTrainOrderCustomer.address)
    const judge = [GetMyCouponList, CheckTrainStandard].map(({ address }) => service.slow(address))
    page = reloadPage(page, TrainWriteOrderPageV3).page
    await vi.waitFor(() => expect(page.kit.isLoaded).toBe(true), { timeout: 10_000, interval: 10 })
    page.contactPhone = '13900000002'
    for (const arrive of judge) arrive()
    await settle()
    expect([page.contactPhone, page.kit.isRestored()]).toEqual(['13900000002', true])
  })
})

describe('a quick booking', () => {
  const openQuick = (TrainId: string) =>
    open(ticket(TrainId, '', { TicketModel: undefined, DepDate: '2026-03-17 07:00' }), { bookType: '1' })

  test('takes the last traveller and the seat from the service, and names the stations in full', async () => {
    await openQuick('G2')
    await submit()
    expect(sent()).toMatchObject([{ DepCode: 'shanghai', ArrCode: 'beijing', SeatCode: 'O', BookPassengerList: [{ Name: '陈一鸣' }] }])
    expect(page.change.train()).toMatchObject({ DepartStationCode: 'shanghai', TrainId: 'G2' })
  })

  test('its traveller is judged for the own account, however late the service names that', async () => {
    signInToRail(service.world, member)
    const travellers = [selfOf(service.world, member, true)]
    bookedTripsOf(service.world, member).push({ isBusiness: true, isOwnAccount: true, travellers, phone: '13911112222' })
    const arrive = service.slow(ValidateLastTrainOrderUserType.address)
    await openQuick('G2')
    arrive()
    await settle()
    expect([sent(Check12306Passenger).length, sent(CheckTrainStandard).at(-1)!.TicketModel]).toEqual([1, 1])
  })

  test('sold out, it only offers another day, within the days that can be booked', async () => {
    await openQuick('G8')
    page.addPassenger()
    await stopsWith('该产品已售罄,请更改座席或日期')
    expect(sent()).toEqual([])

    const change = openPage(() => changeDateMixin(page.change))
    await change.open()
    await change.fetchData('2026-04-05')
    expect([change.dateList[0]?.fulldate, change.tickets.trainDetailData?.DepartTime.slice(0, 10)]).toEqual(['2026-03-29', '2026-04-05'])
    expect(['2026-03-15', '2026-04-14', '2026-04-15'].map(change.calendarProps.disabledDate)).toEqual([true, false, true])
  })
})
