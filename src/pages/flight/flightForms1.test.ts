import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { cover } from '@/kit/cover'
import { dialogs } from '@/kit/dialogs'
import { onEvent } from '@/kit/events'
import { addressOf, currentPage, navigateBack, navigateTo, type Opened } from '@/kit/page'
import { GetExternalOrderInfos } from '@/common/endpoints/applications/applications'
import { GetCostCenter } from '@/common/endpoints/bills/create'
import { GetMyCouponList } from '@/common/endpoints/coupons/coupons'
import { GetSegmentsInfos, ValidateFlightOrder } from '@/common/endpoints/flight/cabins'
import { CreateInternationalFlightOrder } from '@/common/endpoints/flight/firstForm'
import { CreateFlightOrder, CreateReturnFlightOrder, GetFlightOrderSubmitInfo } from '@/common/endpoints/flight/orderForm'
import { GetBaggageruleAndRefundModifyStipulate } from '@/common/endpoints/flight/rules'
import { GetSettings, type Settings } from '@/common/settings'
import { $request } from '@/common/request'
import { cabinAbroad, type ChosenFlights, chosenFlights } from '@/mixins/flight/handOver'
import { type FlightForm1, flightFormMixin } from '@/mixins/flight/v1/form/flightForm'
import { personalShareOf } from '@/mixins/flight/v1/form/priceDetail'
import { chosenTravellers } from '@/mixins/travellers/handOver'
import { flightCities } from '../../../service/subjects/cities/flightCities'
import { financeReasons, projectsOf } from '../../../service/subjects/costs/records'
import { flightCity } from '../../../service/subjects/flights/airports'
import { offersOf } from '../../../service/subjects/flights/offers'
import { tripsOn } from '../../../service/subjects/flights/timetable'
import { journeysOf } from '../../../service/subjects/flightsAbroad/offers'
import type { Member } from '../../../service/subjects/members/members'
import type { PersonName } from '../../../service/subjects/members/people'
import { orderWithNo } from '../../../service/subjects/orders/orders'
import { totalOf } from '../../../service/subjects/orders/record'
import { asPassenger, travellersOf } from '../../../service/subjects/travellers/travellers'
import { answerRow, leaveSettings, openGiven, reloadPage, startService } from '../../../service/testing'
import { FlightWriteOrderInternationalPage } from './writeOrderInternational/FlightWriteOrderInternationalPage'

const now = '2026-03-16T10:00:00+08:00'
const [list, cabins] = ['/pages/flight/list/list', '/pages/flight/detail/detail'] as const
const orderPage = '/pages/order/flightOrderDetail/flightOrderDetail?orderNo=F20269001'
const cashier = '/pages/payment/pay/pay?serialNo=F20269001&productType=5'

let service: ReturnType<typeof startService>
let member: Member
let page: Opened<FlightForm1>

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(now) })
  service = startService({ now })
})
afterEach(() => vi.useRealTimers())

async function run(action: () => unknown) {
  void action()
  await vi.advanceTimersByTimeAsync(1000)
}

/** `flight` is a number, or the flight's place in its day. */
function cabin(flight: string | number, id: string, isBack = false) {
  const [from, to] = (isBack ? ['PEK', 'SHA'] : ['SHA', 'PEK']).map(code => flightCity(undefined, code)!)
  const trips = tripsOn(service.world, from!, to!, isBack ? '2026-03-19' : '2026-03-17').filter(({ flights }) => flights.length === 1)
  const trip = typeof flight === 'number' ? trips.at(flight)! : trips.find(({ flights }) => flights[0].no === flight)!
  const { policyId, cabin } = offersOf(service.world, trip).find(({ cabin }) => cabin.id === id)!
  return { FlightInfoKey: trip.key, FlightNo: trip.flights[0].no, PolicyId: policyId, SeatCode: cabin.code }
}

const department = { selectId: 12, selectName: '市场部', selectType: 1 }
const passengers = (...names: string[]) =>
  names.map(name => asPassenger(travellersOf(service.world, member).find(({ CustomerName }) => CustomerName === name)!))

async function show<Logic extends object>(open: () => Opened<Logic>, settings: Partial<Settings>, name: PersonName) {
  member = service.signIn(name)
  leaveSettings({ bookingMethod: 1, openFinanceSystem: Number(member.enterprise.configs[64] === '1'), ...settings })
  for (const address of [list, cabins]) navigateTo(address)
  const opened = open()
  await run(() => [opened.fire('load'), opened.fire('show')])
  return opened
}

async function open({ out, back, ...settings }: Partial<Settings> & ChosenFlights, name: PersonName = 'traveller') {
  const logic = () => flightFormMixin({ isRoundTrip: !!back, isFinance: !!GetSettings().openFinanceSystem })
  page = await show(() => openGiven(chosenFlights, { out, back }, logic), settings, name)
}

/** Fills a row on the page that it opens. */
function fill(openPicker: () => unknown, answer: object) {
  openPicker()
  answerRow(answer)
  return run(navigateBack)
}

function seat(form: Pick<FlightForm1, 'selectPassenger'>, ...names: string[]) {
  form.selectPassenger()
  chosenTravellers.give({ people: passengers(...names) })
  return run(navigateBack)
}
const putIn = (...names: string[]) => seat(page, ...names)

function submit() {
  page.kit.handleAgreement(true)
  return run(page.submitPlaneOrder)
}

async function stopsWith(message: string, tap = submit) {
  await tap()
  expect(dialogs.toast?.title).toBe(message)
}

function answer(content: string, confirm = true) {
  expect(dialogs.modals[0]?.content).toContain(content)
  return run(() => dialogs.modals[0]!.close({ confirm, cancel: !confirm }))
}

const sent = ({ address }: { address: string } = CreateFlightOrder) => service.sent(address).at(-1)!
/** What every order on business says where nothing else was chosen. */
const ordered = {
  IsTravelBussiness: 1,
  ContactName: '',
  ContactPhone: '13911112222',
  OtherContactPhone: '',
  ResonId: 0,
  Reson: '',
  OtherCostDepartments: '',
  BookingReason: '',
  OtherReson: '',
  TravelBusinessCertifyList: [],
  DepartmentId: 11,
  ExternalBusinessOrderIds: [],
  TravelChangeReason: '',
  CostCenter: null,
  IsCustomerPaid: false,
}
const named = (Name: string, own = {}) => expect.objectContaining({ Name, IdentityType: 1, ...own })
const chargedTo = (CostCenterId: number, PassengerName: string) =>
  expect.objectContaining({ CostCenterId, CostCenterType: 1, PassengerName })
const here = () => addressOf(currentPage()!)
const order = () => orderWithNo(service.world, 'F20269001')!

describe('one way', () => {
  test('is checked in its order, priced as the service prices it, and created once', async () => {
    await open({ out: cabin('HU7608', 'V') })
    await stopsWith('请添加乘机人')
    await putIn('张敏', '马骁')
    await submit()
    await answer('马骁差旅权限已暂停')
    await run(() => page.delPassenger(page.planeSelPassengerList[1]!))
    await putIn('张敏', '孙悦')
    await stopsWith('请选择出差申请单')
    await putIn('张敏', '刘洋')
    await run(() => page.selectInsurance(1))
    page.kit.handleAgreement(false)
    await stopsWith('请阅读并同意购票须知及其他政策', () => run(page.submitPlaneOrder))
    await fill(() => page.kit.selectTravelCostCenter(page.kit.travelCostCenters[1]!), department)
    page.contactPhone = '13911112222'
    await run(() => [submit(), submit()])

    expect(here()).toBe(cashier)
    expect(sent()).toEqual({
      ...ordered,
      ...cabin('HU7608', 'V'),
      BookPassengerList: [named('张敏'), named('刘洋')],
      InsuranceIds: [62],
      CostCenterList: [chargedTo(11, '张敏'), chargedTo(12, '刘洋')],
    })
    expect(page.totalPrice).toBe(1319.8 - (page.kit.CouponInfo.Price ?? 0))
    expect([totalOf(order()), order().selfPaid]).toEqual([page.totalPrice, personalShareOf(page.priceDetail)])
    expect(order().selfPaid).toBe(39.8)
    await run(navigateBack)
    await submit()
    await answer('修改不会生效')
    expect([here(), service.calls(CreateFlightOrder.address).length]).toEqual([orderPage, 1])
  })

  test('its own insurances and cost centres come back with a reload, beside those that are chosen meanwhile', async () => {
    await open({ out: cabin('HU7608', 'V') })
    await putIn('张敏', '刘洋')
    const charge = (traveller: number) =>
      fill(() => page.kit.selectTravelCostCenter(page.kit.travelCostCenters[traveller]!), department)
    await run(() => page.selectInsurance(0))
    await charge(0)
    const arrive = service.slow(GetMyCouponList.address)
    page = reloadPage(page, () => flightFormMixin({})).page
    await run(() => {})
    await run(() => page.selectInsurance(1))
    await charge(1)
    await run(arrive)
    expect(page.insurances.map(({ IsSelect }) => IsSelect)).toEqual([true, true])
    expect(page.kit.travelCostCenters.map(({ CostCenterId }) => CostCenterId)).toEqual([12, 12])
  })

  test('the application that comes late is the one under which the booking was begun, and its cost centre is asked for', async () => {
    service.withoutGaps()
    const arrive = service.slow(GetExternalOrderInfos.address)
    await open({ out: cabin('HU7608', 'V'), ProcessInstanceId: 'SQ20260002' }, 'applicant')
    await putIn('苏晴')
    await submit()
    expect(service.calls(CreateFlightOrder.address)).toEqual([])
    await run(arrive)
    expect(sent(GetCostCenter)).toMatchObject({ ExternalIds: ['SQ20260002'] })
    await answer('出差申请为“深圳展会布展”')
    expect(sent()).toMatchObject({ ExternalBusinessOrderIds: ['SQ20260002'] })
  })

  test('travellers are judged with the coupon of their order, also when it is chosen after them', async () => {
    await open({ out: cabin('HU7608', 'V') })
    await putIn('张敏')
    await fill(page.kit.toCheckCoupon, { CouponId: 203, CouponName: '立减', CouponAmount: 30 })
    await submit()
    expect([sent(ValidateFlightOrder).CouponIds, sent().CouponIds]).toEqual([[203], [203]])
  })

  test('a coupon list that is lost at the tap takes away no coupon that the form has suggested', async () => {
    await open({ out: cabin('HU7608', 'V') }, 'privileged')
    await putIn('顾远')
    const { totalPrice } = page
    service.failNext(GetMyCouponList.address)
    await submit()
    expect([here(), totalOf(order()), page.kit.couponId]).toEqual([cashier, totalPrice, 233])
  })

  test('whoever comes back brings his application', async () => {
    await open({ out: cabin('HU7608', 'V') }, 'applicant')
    await putIn('苏晴')
    const [application] = (await $request({ apiName: GetExternalOrderInfos, params: {} })).Data!.ProcessInstanceList!
    await fill(page.selectBusinessTrip, { applications: [application] })
    await run(() => page.delPassenger(page.planeSelPassengerList[0]!))
    await putIn('张敏')
    expect([page.kit.showApplyInfo, page.kit.applicationIds]).toEqual([false, []])
    await putIn('苏晴')
    await submit()
    expect(sent()).toMatchObject({ ExternalBusinessOrderIds: [application!.ProcessInstanceId] })
  })

  test('a private trip with the premium service and a chosen coupon', async () => {
    await open({ out: cabin('MU5109', 'K-gift'), bookingMethod: 0 })
    await putIn('夏小满')
    await fill(() => {
      page.kit.toCheckCoupon()
      expect(here()).toContain('totalPrice=1068')
    }, { CouponId: 7, CouponName: '立减', CouponAmount: 8 })
    expect([page.totalPrice, page.priceDetail.CouponInfo]).toMatchObject([1060, [{ Name: '立减', Price: 8 }]])
    await submit()
    await answer('优惠券')
    await fill(page.kit.toCheckCoupon, { Id: 0, Price: 0, IsNoCheck: 1 })
    await submit()
    expect(sent()).toMatchObject({ IsTravelBussiness: 1, CostCenter: null, InsuranceIds: [61] })
    expect([totalOf(order()), order().business]).toEqual([1068, undefined])
  })

  test('an order that is neither approved nor waiting opens its page; channel 152 names no cost centre', async () => {
    await open({ out: cabin('MU5113', 'V'), RefId: '152' })
    await putIn('张敏')
    await submit()
    expect([here(), sent().CostCenter, !!order().business]).toEqual([orderPage, null, true])
  })

  test('a changed cabin is judged and booked once it is accepted', async () => {
    await open({ out: cabin('MU5129', 'M') })
    await putIn('张敏')
    await answer('您预订的机票由M舱变为Z舱')
    expect(sent(ValidateFlightOrder)).toMatchObject({ DepartParams: { SeatCode: 'Z' } })
    await submit()
    expect([sent().SeatCode, page.legs[0].flight?.SeatMsg, here()]).toEqual(['Z', '经济舱(Z舱)', cashier])
  })

  test('a cabin that is gone leads back to the list', async () => {
    await open({ out: cabin('CA1502', 'T') })
    const heard = vi.fn()
    onEvent('cabinGone', heard)
    await answer('已售罄')
    expect([here(), heard.mock.calls.length]).toEqual([list, 1])
  })

  test('without replies nothing is booked unseen, and nothing stays dead', async () => {
    service.failNext(GetFlightOrderSubmitInfo.address)
    await open({ out: cabin('MU5103', 'V'), bookingMethod: 0 })
    await putIn('夏小满')
    await stopsWith('订单信息尚未加载，请稍后再试')
    await run(page.kit.retryFailedChecks)
    service.failNext(CreateFlightOrder.address)
    await submit()
    await answer('订单可能已经生成', false)
    await submit()
    expect(here()).toBe(cashier)
  })
})

describe('there and back', () => {
  test('each leg has its own reasons, insurances and rules', async () => {
    const arrive = service.slow(GetBaggageruleAndRefundModifyStipulate.address)
    await open({ out: cabin('CA1520', 'K-gift'), back: cabin(0, 'Y', true) })
    if (page.submitInfoData?.CouponsAmount) await answer('立减')
    await run(arrive)
    expect(page.ruleData.map(({ lineType }) => lineType)).toEqual(['去程', '返程'])
    await putIn('张敏')
    await run(() => page.selectInsurance(0))
    expect(sent(ValidateFlightOrder)).toMatchObject({ DepartParams: { InsuranceIds: [61] }, BackParams: { InsuranceIds: [61] } })
    await stopsWith('请输入超标原因')
    expect(page.kit.ResidentOverList).toMatchObject([{ CustomerNames: '张敏', IsOver: false, IsBackOver: true }])
    page.kit.callbackOverReason(page.kit.ResidentOverList.map(record => ({ ...record, backWriteOverReason: '赶会' })))
    page.contactPhone = '13911112222'
    await submit()

    const both = { ...ordered, InsuranceIds: [61], CostCenterList: [chargedTo(11, '张敏')] }
    expect(sent(CreateReturnFlightOrder)).toEqual({
      DepartParams: { ...both, ...cabin('CA1520', 'K-gift'), BookPassengerList: [named('张敏', { OverReason: '' })] },
      BackParams: { ...both, ...cabin(0, 'Y', true), BookPassengerList: [named('张敏', { OverReason: '赶会' })] },
      IsTravelBussiness: 1,
    })
    expect([totalOf(order()), order().details]).toMatchObject([page.totalPrice, { way: 'roundTrip' }])
  })

  test('the discount never makes the total negative', async () => {
    await open({ out: cabin('CA1520', 'V'), back: cabin(0, 'V', true) })
    await putIn('张敏')
    page.submitInfoData!.CouponsAmount = 30
    await fill(page.kit.toCheckCoupon, { Id: 1, Price: 9999 })
    expect([page.totalPrice, page.priceDetail.returnDiscount]).toEqual([0, [{ Name: '往返优惠', Price: 30, count: 1 }]])
  })
})

describe('through the finance system', () => {
  test('a round trip needs its certificate and its finance rows, and names the reason once', async () => {
    const legs = { out: cabin('HU7604', 'V'), back: cabin(0, 'V', true) }
    await open({ ...legs, IsUploadTravelBusinessCertify: true }, 'auditor')
    await putIn('张敏')
    await stopsWith('请上传出差凭证')
    page.kit.uploadCallBack(['/pictures/1.png'])
    await stopsWith('请选择消费事由')
    const project = { selectId: projectsOf(service.world, member.enterprise)[0]!.ProjectId, selectName: '项目' }
    await fill(page.kit.chooseFinanceReason, financeReasons[0]!)
    await fill(page.kit.chooseProjectCenter, project)
    await fill(page.kit.chooseFinanceProject, project)
    page.kit.handleAgreement(false)
    await run(page.submitPlaneOrder)

    expect(here()).toBe('/pages/payment/pay/pay?CreateOrder=true&serialNo=F20269001&productType=5')
    const { DepartParams, BackParams } = sent(CreateReturnFlightOrder)
    expect(DepartParams).toMatchObject({ ConsumeReasonsId: financeReasons[0]!.id, CostCenter: { CostCenterId: '', CostCenterType: '' } })
    expect(BackParams).toMatchObject({ ProjectCentreId: project.selectId, CostCenter: { CostCenterId: 0 } })
    expect(BackParams).not.toHaveProperty('ConsumeReasonsId')
    expect(totalOf(order())).toBe(page.totalPrice)
  })

  test('a private trip needs none of them', async () => {
    await open({ out: cabin('MU5103', 'V'), bookingMethod: 0 }, 'projectStaff')
    await putIn('夏小满')
    await submit()
    expect([here(), sent()]).toMatchObject([cashier, { ConsumeReasonsId: 0, ProjectCentreId: 0, CostCenter: null }])
  })
})

describe('abroad', () => {
  async function openAbroad(fare: string, returnDate: string, name: PersonName = 'traveller', settings: Partial<Settings> = {}) {
    const [from, to] = ['上海', '新加坡'].map(name => flightCities.find(city => city.name === name)!)
    const { key } = journeysOf(service.world, { from: from!, to: to!, departDate: '2026-03-18', returnDate })[2]!
    const cabin = { FlightCode: key, PolicyId: `${key}:${fare}` }
    const abroad = await show(() => openGiven(cabinAbroad, cabin, FlightWriteOrderInternationalPage), settings, name)
    await seat(abroad, '李强')
    return Object.assign(abroad, { submit: () => run(abroad.submitPlaneOrder) })
  }

  test('a written reason goes with the order on every channel', async () => {
    const abroad = await openAbroad('business', '2026-03-25')
    expect(abroad.segments.map(({ departDateStr }) => departDateStr)).toEqual(['03-18', '03-25'])
    abroad.kit.callbackOverReason(abroad.kit.ResidentOverList.map(record => ({ ...record, writeOverReason: '长途' })))
    abroad.contactPhone = '13911112222'
    await abroad.submit()
    expect(sent(CreateInternationalFlightOrder)).toEqual({
      ...abroad.cabin,
      ContactPhone: '13911112222',
      BookPassengerList: [expect.objectContaining({ Name: '李强', OverReason: '长途' })],
      InsuranceIds: [61],
      IsTravelBussiness: 1,
      OtherCostDepartments: '',
      OtherReson: '',
      BookingReason: '',
      CostCenter: { CostCenterId: 11, CostCenterType: 1, CostCenterName: '产品部' },
      TravelBusinessCertifyList: [],
      ExternalBusinessOrderIds: [],
      TravelChangeReason: '',
    })
    expect([here(), totalOf(order())]).toEqual([cashier, abroad.totalPrice])
  })

  test('only channel 152 requires it, and sends no cost centre', async () => {
    const abroad = await openAbroad('business', '', 'traveller', { RefId: '152' })
    await stopsWith('请输入超标原因', abroad.submit)
    abroad.kit.callbackOverReason(abroad.kit.ResidentOverList.map(record => ({ ...record, writeOverReason: '长途' })))
    await abroad.submit()
    expect(sent(CreateInternationalFlightOrder).CostCenter).toEqual({})
  })

  test('one of two departments and a cost centre have to be chosen; lost segments stop nothing', async () => {
    service.failNext(GetSegmentsInfos.address)
    const abroad = await openAbroad('saver', '', 'marketer')
    expect(cover.value).toBeUndefined()
    await stopsWith('请选择所属部门', abroad.submit)
    abroad.selectDepartment(abroad.departments[1]!)
    await stopsWith('请选择成本中心', abroad.submit)
    await fill(abroad.kit.chooseCostCenter, department)
    await abroad.submit()
    expect(here()).toBe(cashier)
  })
})
