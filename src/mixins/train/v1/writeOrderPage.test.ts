import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { cover } from '@/kit/cover'
import { dialogs } from '@/kit/dialogs'
import { addressOf, currentPage, navigateBack, navigateTo, type Opened, openPage, pages } from '@/kit/page'
import { GetExternalOrderInfos } from '@/common/endpoints/applications/applications'
import { GetCostCenter } from '@/common/endpoints/bills/create'
import { CheckTrainStandard, CreateTrainOrder, GetTrainOrderSubmit } from '@/common/endpoints/train/booking'
import { type PassengerRecord } from '@/common/endpoints/travellers/passengers'
import { setCustomerNull } from '@/common/members/member'
import { changeSettings, type Settings } from '@/common/settings'
import { phonesToVerify } from '@/mixins/train/rail/handOver'
import { chosenTravellers } from '@/mixins/travellers/handOver'
import { ownApplicationNo } from '../../../../service/subjects/applications/applications'
import type { Member } from '../../../../service/subjects/members/members'
import type { PersonName } from '../../../../service/subjects/members/people'
import { orderWithNo } from '../../../../service/subjects/orders/orders'
import { totalOf } from '../../../../service/subjects/orders/record'
import { signInToRail } from '../../../../service/subjects/railAccounts/accounts'
import { seatCodes } from '../../../../service/subjects/trains/trains'
import { asPassenger, staffOf, travellersOf } from '../../../../service/subjects/travellers/travellers'
import { givenTop, leaveSettings, ok, openGiven, reloadPage, startService } from '../../../../service/testing'
import { type BookedLeg, bookedTrain, type BookedTrain } from '../handOver'
import { getPrice } from './prices'
import { TrainFinanceWriteOrderPage, type TrainForm1, TrainGrabWriteOrderPageV1, TrainWriteOrderPageV1 } from './writeOrderPage'

const now = '2026-03-16T10:00:00+08:00'
const detail = '/pages/train/detail/detail'
const orderPage = '/pages/order/trainOrderDetail/trainOrderDetail?orderNo=T20269001'

let service: ReturnType<typeof startService>
let member: Member
let page: TrainForm1

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(now) })
  service = startService({ now })
})
afterEach(() => vi.useRealTimers())

async function run(action: () => unknown) {
  void action()
  await vi.advanceTimersByTimeAsync(1000)
}

type Logic = () => TrainForm1
type Ticket = Partial<BookedLeg> & Pick<BookedTrain, 'Resonid'>
function open(logic: Logic, wanted: Ticket = {}, name: PersonName = 'traveller', bookingMethod = 1, ProcessInstanceId = '') {
  const { Resonid, ...ticket } = wanted
  member = service.signIn(name)
  const { SeatName = '二等座' } = ticket
  const usual = { TrainId: 'G2', SeatName, SeatCode: seatCodes[SeatName], DepCode: 'SHA', ArrCode: 'BJS', TicketModel: 3 }
  const leg = { ...usual, DepDate: '2026-03-17', ...ticket }
  leaveSettings({ bookingMethod, ProcessInstanceId, openFinanceSystem: Number(logic === TrainFinanceWriteOrderPage) })
  navigateTo(detail)
  if (Resonid) navigateTo('/components/overStandard')
  const opened = page = openGiven(bookedTrain, { legs: [leg], heads: [], Resonid, is12306Account: leg.TicketModel === 1 }, logic)
  return run(() => [opened.fire('load'), opened.fire('show')])
}

/** What a picker would leave. */
function pick(choice: Partial<Settings>, openPicker: () => unknown = () => navigateTo('/components/common/list')) {
  openPicker()
  changeSettings(choice)
  return run(navigateBack)
}

function choose(...people: PassengerRecord[]) {
  page.addPassenger()
  chosenTravellers.give({ people })
  return run(navigateBack)
}
function seat(...names: string[]) {
  const travellers = travellersOf(service.world, member)
  return choose(...names.map(name => asPassenger(travellers.find(({ CustomerName }) => CustomerName === name)!)))
}

const tap = (line: number, letter: string) => page.seatsClick(page.seats.showSeatList[0]![line]!.find(({ key }) => key === letter)!)
const submit = () => run(page.submitOrder)
const address = () => addressOf(currentPage()!)
const sent = () => service.sent(CreateTrainOrder.address)
const created = () => orderWithNo(service.world, 'T20269001', 'train')!
/** What every order says where nothing else was chosen. */
const ordered = {
  DepCode: 'SHA',
  ArrCode: 'BJS',
  DepDate: '2026-03-17',
  IsTravelBussiness: 1,
  ResonId: 0,
  Reson: '',
  ContactName: '陈一鸣',
  OtherReson: '',
  InsuranceIds: null,
  BookType: '0',
  DepartmentId: 11,
  TravelBusinessCertifyList: [],
  TravelChangeReason: '',
  BookingReason: '',
  ExternalBusinessOrderIds: [],
}

async function stopsWith(message: string) {
  await submit()
  expect(dialogs.toast?.title).toBe(message)
}

function answer(content: string) {
  expect(dialogs.modals[0]?.content).toContain(content)
  return run(() => dialogs.modals[0]!.close({ confirm: true, cancel: false }))
}

function giveReason() {
  page.kit.callbackOverReason(page.kit.ResidentOverList.map(record => ({ ...record, writeOverReason: '陪同客户' })))
}

test.each([
  [{ count: 3, fare: 73.1 }, 219.3, []],
  [{ count: 3, fare: 100, fee: { ServiceModel: 2, ServicePrice: 5 } }, 315, [3]],
  [{ count: 3, fare: 100, fee: { ServiceModel: 1, ServicePrice: 5 } }, 305, [0]],
  [{ count: 0, fare: 100, fee: { ServiceModel: 1, ServicePrice: 5 } }, 0, []],
  [{ count: 2, fare: 100, speed: { UnitFee: 10 } }, 220, []],
  [{ count: 2, fare: 100, speed: {} }, 200, []],
])('%j comes to %d', (purchase, total, feeCounts) => {
  const price = getPrice(purchase)
  expect([price.total, price.serverPrice.map(({ count }) => count)]).toEqual([total, feeCounts])
})

describe('the plain form', () => {
  test('two passengers, their seats and the speed ticket go out once, at the price shown', async () => {
    service.withoutGaps()
    await open(TrainWriteOrderPageV1)
    page.order.contactPhone = '13900001111'
    await seat('陈一鸣', '张敏')
    tap(1, 'F')
    await stopsWith('请按照乘车人个数选择对应的席位')
    tap(0, 'A')
    tap(0, 'C')
    await run(() => page.checkFastTicket(true))
    await pick({})
    const { total } = page.priceDetail
    await run(() => [page.submitOrder(), page.submitOrder()])

    const centre = { CostCenterId: 11, CostCenterType: 1, CostCenterName: '产品部' }
    expect(sent()).toEqual([{
      ...ordered,
      TrainId: 'G2',
      SeatCode: 'O',
      TicketModel: 3,
      Is12306Account: false,
      ContactPhone: '13900001111',
      BookPassengerList: ['陈一鸣', '张敏'].map(Name => expect.objectContaining({ Name, IdentityType: 1 })),
      IsAcceptNoSeat: 1,
      ChooseSeats: [{ line: 1, type: 'F', id: 'F1', index: 6 }, { line: 0, type: 'C', id: 'C0', index: 3 }],
      TopspeedTicketId: 611,
      IsCustomerPaid: false,
      CostCenter: null,
      CostCenterList: ['陈一鸣', '张敏'].map(PassengerName => expect.objectContaining({ ...centre, PassengerName })),
    }])
    expect([address(), totalOf(created())]).toEqual([orderPage, total])
    expect(service.calls(CheckTrainStandard.address)).toHaveLength(2)
  })

  test('the form can be used while only an outdated check is under way', async () => {
    service.silent(CheckTrainStandard.address)
    await open(TrainWriteOrderPageV1)
    expect(cover.value).toBeDefined()
    await run(() => page.delPassenger(page.order.passengerList[0]!))
    expect(cover.value).toBeUndefined()
  })

  test('what was lost is asked for again under the cover', async () => {
    service.failNext(GetCostCenter.address)
    await open(TrainWriteOrderPageV1)
    const arrive = service.slow(GetCostCenter.address)
    await submit()
    expect(cover.value).toBeDefined()
    await run(arrive)
    expect([cover.value, dialogs.modals[0]?.content]).toEqual([undefined, expect.stringContaining('陈一鸣的成本中心为')])
  })

  test('the proposed passenger is held to the standard', async () => {
    await open(TrainWriteOrderPageV1, { SeatName: '一等座' })
    await stopsWith('请输入超标原因')
    giveReason()
    await submit()
    expect(created().business?.overStandard?.reason).toBe('陪同客户')
  })

  test('seats go with their passengers, and passengers with their rail account', async () => {
    await open(TrainWriteOrderPageV1, { TicketModel: 1 })
    tap(0, 'A')
    await seat('张敏')
    expect(page.seats.chosenCount).toBe(0)
    await pick({ account12306: 'rail_ok' })
    tap(0, 'A')
    expect([page.order.passengerList, page.priceDetail.total, dialogs.toast?.title]).toEqual([[], 0, '请添加乘车人'])

    // Another one may have been signed in unheard.
    signInToRail(service.world, member, 'rail_2')
    await seat('张敏')
    changeSettings({ isRailAccountUnknown: true })
    await stopsWith('当前登录的12306账号是rail_2，请重新选择乘车人')
    expect([page.order.account12306, page.order.passengerList]).toEqual(['rail_2', []])
  })

  test('a look at the passengers costs no seat, and of two namesakes the second is booked and charged', async () => {
    await open(TrainWriteOrderPageV1)
    tap(0, 'A')
    await pick({}, page.addPassenger)
    expect(page.seats.chosenCount).toBe(1)
    const namesakes = staffOf(service.world, member.enterprise).filter(({ CustomerName }) => CustomerName === '张伟').map(asPassenger)
    for (const one of namesakes) await choose(one)
    expect(service.sent(CheckTrainStandard.address).at(-1)).toMatchObject({ CustomerIds: [namesakes[1]!.CustomerId] })
    expect([page.seats.chosenCount, page.kit.travelCostCenters]).toMatchObject([0, [{ CustomerId: namesakes[1]!.CustomerId }]])
  })

  test('a change reason is asked only while it has a field', async () => {
    await open(TrainWriteOrderPageV1)
    await seat('陈一鸣', '孙悦')
    await stopsWith('请选择出差申请单')
    await run(() => page.delPassenger(page.order.passengerList[1]!))
    page.kit.IsCanChangeTravel = true
    page.kit.choose([{ ProcessInstanceId: 'A', ProductType: 0, BusinessTripReason: '', TravelList: [], IsMatchTravel: false }])
    await submit()
    expect(address()).toBe(orderPage)
  })

  test('a refusal is told by its code, and silence leaves the button alive', async () => {
    service.withoutGaps()
    await open(TrainWriteOrderPageV1)
    await seat('赵磊')
    await submit()
    await answer('行程冲突')
    await seat('韩雪')
    await stopsWith('乘车人韩雪已被限制购买该车次，请选择其他车次')
    await seat('陈一鸣', '王芳')
    service.failNext(CreateTrainOrder.address)
    await submit()
    await run(() => dialogs.modals[0]!.close({ confirm: false, cancel: true }))
    await submit()
    await answer('未通过12306核验')
    expect(givenTop(phonesToVerify)).toMatchObject({ List: [{ PassengerName: '陈一鸣' }, { PassengerName: '王芳' }], TicketModel: 0 })
  })

  test.each([[151, 2, true], [152, 1, false]])('channel %i: the speed ticket and cost centres', async (RefId, checks, isCharged) => {
    await open(() => {
      changeSettings({ RefId: String(RefId) })
      return TrainWriteOrderPageV1()
    })
    await run(() => page.checkFastTicket(true))
    await submit()
    expect([service.calls(CheckTrainStandard.address).length, 'CostCenterList' in sent()[0]!]).toEqual([checks, isCharged])
    expect(sent()).toMatchObject([{ ExternalBusinessOrderIds: [] }])
  })

  test('a load without a reply can be repeated', async () => {
    service.failNext(GetTrainOrderSubmit.address)
    await open(TrainWriteOrderPageV1)
    expect(page.isRender).toBe(false)
    await run(page.kit.retryFailedChecks)
    expect(page.order.passengerList).toHaveLength(1)
  })
})

describe('the finance form', () => {
  test('a business trip needs its finance rows', async () => {
    await open(TrainFinanceWriteOrderPage, {}, 'projectStaff')
    await stopsWith('请选择消费事由')
  })

  test('own subjects are asked for, and their project is the cost centre', async () => {
    await open(TrainFinanceWriteOrderPage, {}, 'owner')
    await stopsWith('请选择所属科目')
    page.kit.selctSubjectList(page.kit.SubjectList.findIndex(({ Type }) => Type === 2))
    await stopsWith('请输入项目名称')
    page.kit.costCenter.selectName = '新店筹备'
    page.kit.checkPaymentType(1)
    await submit()
    expect(sent()).toMatchObject([{ IsCustomerPaid: true, CostCenter: { CostCenterId: '', CostCenterType: 3, CostCenterName: '新店筹备' } }])
    expect(address()).toBe(orderPage)
  })

  test('a private trip needs none, pays the fee, and is ordered once for the same people', async () => {
    await open(TrainFinanceWriteOrderPage, {}, 'projectStaff', 0)
    const { total, serverPrice } = page.priceDetail
    await submit()
    expect([address(), totalOf(created()), serverPrice.length]).toEqual([orderPage, total, 1])
    await run(navigateBack)
    await seat('罗青')
    await submit()
    expect(sent()).toMatchObject([{ IsTravelBussiness: 1, CostCenter: null, ConsumeReasonsId: 0 }])
    expect(dialogs.modals[0]!.content).toContain('修改不会生效')
    await run(() => dialogs.modals[0]!.close({ confirm: true, cancel: false }))
    expect(address()).toBe(orderPage)
    await run(navigateBack)
    await seat('张敏')
    await submit()
    expect(sent()).toHaveLength(2)
  })
})

test('after a reload the passengers are his own, also when their check is lost', async () => {
  await open(TrainWriteOrderPageV1)
  await seat('张敏')
  service.failNext(CheckTrainStandard.address)
  const { page: reloaded, loaded } = reloadPage(page as Opened<TrainForm1>, TrainWriteOrderPageV1)
  await run(() => loaded)
  expect(reloaded.order.passengerList.map(({ Name }) => Name)).toEqual(['张敏'])
})

test('another rail account starts without passengers, also when the app was ended under the list of accounts', async () => {
  await open(TrainWriteOrderPageV1, { TicketModel: 1 })
  changeSettings({ account12306: 'rail_ok' })
  await run(() => (page as Opened<TrainForm1>).fire('show'))
  await seat('张敏')
  navigateTo('/pages/train/account12306/account12306List')
  const chooseOther = () => void changeSettings({ account12306: 'other' })
  const { page: reloaded } = reloadPage(page as Opened<TrainForm1>, TrainWriteOrderPageV1, chooseOther)
  await run(() => {})
  expect([reloaded.order.account12306, reloaded.order.passengerList]).toEqual(['other', []])
})

test('whoever signs in again finds the passengers of his rail account', async () => {
  await open(TrainWriteOrderPageV1, { TicketModel: 1 })
  await pick({ account12306: 'rail_ok' })
  await seat('张敏')
  setCustomerNull()
  service.signIn('traveller')
  const { id, query, route } = pages.pop()!
  const again = openPage(TrainWriteOrderPageV1, query, route, id)
  await run(() => [again.fire('load'), again.fire('show')])
  expect([again.order.account12306, again.order.passengerList]).toMatchObject(['rail_ok', [{ Name: '张敏' }]])
})

test('a department that chooses its approvers can book above the standard', async () => {
  await open(TrainWriteOrderPageV1, { SeatName: '商务座' }, 'marketer')
  page.kit.bookDepartmentId = 12
  giveReason()
  await submit()
  expect(address()).toBe(orderPage)
})

describe('the grab form', () => {
  const soldOut = { TrainId: 'K2', SeatName: '软卧', TicketModel: undefined }

  test('stops who may not book, and sends the reasons and the chosen speed', async () => {
    await open(TrainGrabWriteOrderPageV1, soldOut)
    await seat('马骁')
    await submit()
    await answer('马骁差旅权限已暂停')
    // Some replies say it with a number.
    Object.assign(page.order.passengerList[0]!, { IsCanBook: 0 })
    await submit()
    await answer('马骁差旅权限已暂停')
    await seat('陈一鸣')
    await stopsWith('请输入超标原因')
    giveReason()
    page.grabTicketSelect = page.info.GrabTicketInfo!.GrabSpeedLevelInfo![2]
    page.order.contactPhone = '13900001111'
    const { total } = page.priceDetail
    await submit()
    expect(sent()).toEqual([{
      ...ordered,
      TrainId: 'K2',
      SeatCode: '4',
      IsGrabOrder: true,
      ContactPhone: '13900001111',
      BookPassengerList: [expect.objectContaining({ Name: '陈一鸣', OverReason: '陪同客户' })],
      GrabSpeedLevel: 3,
      CostCenter: { CostCenterId: 11, CostCenterType: 1, CostCenterName: '产品部' },
    }])
    expect([address(), totalOf(created())]).toEqual(['/pages/payment/pay/pay?CreateOrder=true&serialNo=T20269001&productType=6', total])
  })

  test('asks for pictures of the trip on a private booking too', async () => {
    await open(TrainGrabWriteOrderPageV1, soldOut, 'traveller', 0)
    changeSettings({ IsUploadTravelBusinessCertify: true })
    await seat('陈一鸣')
    await stopsWith('请上传出差凭证')
    page.kit.uploadCallBack(['/a.png'])
    await submit()
    expect(sent()).toMatchObject([{ TravelBusinessCertifyList: ['/a.png'] }])
  })

  test('a booker of two departments chooses one, and a cost centre', async () => {
    await open(TrainGrabWriteOrderPageV1, soldOut, 'marketer')
    await stopsWith('请选择所属部门')
    page.kit.bookDepartmentId = 12
    await stopsWith('请选择成本中心')
  })

  test('takes only the applications that fit the trip', async () => {
    changeSettings({ tapDepat: { cityName: '上海' }, tapArrive: { cityName: '北京' } })
    await open(TrainGrabWriteOrderPageV1, { TrainId: 'G8', DepDate: '2026-03-19' }, 'applicant')
    await submit()
    expect(sent()).toMatchObject([{ ExternalBusinessOrderIds: [ownApplicationNo(service.world, member, 1)] }])
  })

  test('has its application after a reload too', async () => {
    changeSettings({ tapDepat: { cityName: '上海' }, tapArrive: { cityName: '北京' } })
    await open(TrainGrabWriteOrderPageV1, { TrainId: 'G8', DepDate: '2026-03-19' }, 'applicant')
    const { page: reloaded, loaded } = reloadPage(page as Opened<TrainForm1>, TrainGrabWriteOrderPageV1)
    page = reloaded
    await run(() => loaded)
    await submit()
    expect(sent()).toMatchObject([{ ExternalBusinessOrderIds: [ownApplicationNo(service.world, member, 1)] }])
  })

  test('an application that is only found after the tap is asked about', async () => {
    changeSettings({ tapDepat: { cityName: '上海' }, tapArrive: { cityName: '北京' } })
    service.failNext(GetExternalOrderInfos.address)
    await open(TrainGrabWriteOrderPageV1, { TrainId: 'G8', DepDate: '2026-03-19' }, 'applicant')
    await submit()
    expect(sent()).toEqual([])
    await answer('出差申请为“北京客户拜访”')
    expect(sent()).toMatchObject([{ ExternalBusinessOrderIds: [ownApplicationNo(service.world, member, 1)] }])
  })

  test('of two applications that fit, only the one under which it was begun is attached unasked', async () => {
    member = service.signIn('applicant')
    const TravelPassengers = [{ CustomerId: member.MemberId, Name: '苏晴' }]
    const ProcessInstanceList = ['A', 'B'].map(ProcessInstanceId => ({ ProcessInstanceId, TravelPassengers, IsMatchTravel: true }))
    service.answerNext(GetExternalOrderInfos.address, ok({ ProcessInstanceList }))
    await open(TrainGrabWriteOrderPageV1, { TrainId: 'G8', DepDate: '2026-03-19' }, 'applicant', 1, 'B')
    expect(page.kit.applicationIds).toEqual(['B'])
    expect(service.sent(GetExternalOrderInfos.address)).toMatchObject([{ TicketModel: 0 }])
  })

  test('a refused form leaves the reason page too', async () => {
    await open(TrainGrabWriteOrderPageV1, { TrainId: 'G0', Resonid: 131 })
    await answer('已停止售票')
    expect(address()).toBe(detail)
  })
})
