import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { onEvent } from '@/kit/events'
import { addressOf, currentPage, navigateBack, navigateTo, openPage, pages, pressBack, type Query } from '@/kit/page'
import { GetExternalOrderInfos } from '@/common/endpoints/applications/applications'
import { GetMyCouponList } from '@/common/endpoints/coupons/coupons'
import { ValidateFlightOrder } from '@/common/endpoints/flight/cabins'
import { GetFlightListV2 } from '@/common/endpoints/flight/list'
import {
  AdditionalProductInfo,
  CreateFlightOrder,
  CreateReturnFlightOrder,
  GetFlightOrderSubmitInfo,
  GetLastFlightOrderCustomer,
} from '@/common/endpoints/flight/orderForm'
import { GetBaggageruleAndRefundModifyStipulate } from '@/common/endpoints/flight/rules'
import { type PassengerRecord, VerifyReservationPermissions } from '@/common/endpoints/travellers/passengers'
import { changeSettings } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { pick } from '@/common/utils/pick'
import { type ChosenFlight, type ChosenFlights, chosenFlights } from '@/mixins/flight/handOver'
import { changeCabinMixin } from '@/mixins/flight/order/changeCabin'
import { payer } from '@/mixins/orderForm/overStandard'
import { isOrderUnderWay } from '@/mixins/orderForm/underWay'
import { chosenTravellers } from '@/mixins/travellers/handOver'
import { applicationWithId, asTravelApplication } from '../../../../../service/subjects/applications/applications'
import { cityNamed } from '../../../../../service/subjects/cities/cities'
import { lastTravellersOf } from '../../../../../service/subjects/flightBooking/submitInfo'
import { findOffer, offersOf, takeSeats } from '../../../../../service/subjects/flights/offers'
import { tripsOn } from '../../../../../service/subjects/flights/timetable'
import type { Member } from '../../../../../service/subjects/members/members'
import type { PersonName } from '../../../../../service/subjects/members/people'
import { cancelOrder } from '../../../../../service/subjects/orders/life'
import { orderWithNo } from '../../../../../service/subjects/orders/orders'
import { totalOf } from '../../../../../service/subjects/orders/record'
import { asPassenger, travellersOf } from '../../../../../service/subjects/travellers/travellers'
import {
  answerRow,
  givenTop,
  leaveSettings,
  noFinance,
  okFields,
  openGiven,
  plainTravel,
  refuse,
  reloadPage,
  startService,
} from '../../../../../service/testing'
import { FlightWriteOrder3Page } from './FlightWriteOrder3Page'

const now = '2026-03-16T10:00:00+08:00'
const [accident, delay] = [61, 62]

let service: ReturnType<typeof startService>
let member: Member
let page: ReturnType<typeof openPage<ReturnType<typeof FlightWriteOrder3Page>>>
const overlay = { loading: vi.fn(), done: vi.fn() }
/** With which the form opens. */
let flights: ChosenFlights

function signIn(name: PersonName, bookingMethod: 0 | 1) {
  member = service.signIn(name)
  const [depAddressData, arrAddressData] = ['上海', '北京'].map(cityName => ({ cityName }))
  leaveSettings({ bookingMethod, depAddressData, arrAddressData })
}

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(now) })
  service = startService({ now })
})
afterEach(() => vi.useRealTimers())

const settle = () => vi.advanceTimersByTimeAsync(1000)

/** A flight is named by its number, or on the way back by its place in the day. */
function seat(flight: string | number, cabinId: string): ChosenFlight {
  const [from, to, day] = typeof flight === 'string' ? ['上海', '北京', '2026-03-17'] : ['北京', '上海', '2026-03-19']
  const trips = tripsOn(service.world, cityNamed(from), cityNamed(to), day)
  const trip = typeof flight === 'string' ? trips.find(({ flights }) => flights[0].no === flight)! : trips[flight]!
  const { policyId, cabin } = offersOf(service.world, trip).find(offer => offer.cabin.id === cabinId)!
  return { FlightInfoKey: trip.key, FlightNo: trip.flights[0].no, PolicyId: policyId, SeatCode: cabin.code, OrgCity: '上海', DstCity: '北京' }
}

const keyOf = (flight: ChosenFlight) => pick(flight, ['FlightInfoKey', 'FlightNo', 'PolicyId', 'SeatCode'])

async function load(query: Query = {}) {
  for (const step of ['list', 'detail', 'list?lineType=2', 'detail?lineType=2'] as const) navigateTo(`/pages/product3.0/flight/${step}`)
  page = openGiven(chosenFlights, flights, FlightWriteOrder3Page, query)
  void page.fire('load')
  void page.fire('show')
  await settle()
  page.isAgreement = true
}

function open(out: ChosenFlight, back?: ChosenFlight, found?: ChosenFlights) {
  flights = { out, back, ...found }
  return load(back && { lineType: '2' })
}

async function comeBack() {
  navigateBack()
  await settle()
}

const traveller = (name: string) => asPassenger(travellersOf(service.world, member).find(({ CustomerName }) => CustomerName === name)!)

const named = (...names: string[]) => names.map(Name => expect.objectContaining({ Name, IdentityType: 1, IdentityNo: expect.any(String) }))

function choose(...people: PassengerRecord[]) {
  page.selectPassenger()
  chosenTravellers.give({ people })
  return comeBack()
}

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

const created = () => orderWithNo(service.world, 'F20269001', 'flight')!
const here = () => addressOf(currentPage()!)
const cashier = '/pages/payment/pay/pay?serialNo=F20269001&productType=5&CreateOrder=true'

describe('in private', () => {
  beforeEach(() => signIn('pointsSaver', 0))
  const both = () => choose(lastTravellersOf(service.world, member, false)[0]!, traveller('夏小满'))

  test('two travellers with insurance, coupon and points pay what the form said, and the offer adds to it', async () => {
    changeSettings({ isOpenBonusPoints: 1 })
    await open(seat('HU7604', 'V'))
    // No coupon applies to an order of nothing yet, but there is one.
    expect([page.passengerList, page.kit.usedCoupons, page.kit.couponHint]).toEqual([[], [], '请选择优惠券'])
    await stopsWith('请添加乘机人')
    await both()
    page.checkInsurance(delay)
    page.kit.setDeductionType(1)
    expect([page.kit.totalPrice, page.kit.amountOfPersonal, page.kit.totalPoint]).toEqual([1241.8, 0, 621])
    page.isAgreement = false
    await stopsWith('请阅读并同意购票须知及其他政策')

    page.isAgreement = true
    await Promise.all([submit(), submit()])
    expect(service.calls(CreateFlightOrder.address)).toHaveLength(1)
    expect(totalOf(created())).toBe(1241.8)
    expect(service.calls(ValidateFlightOrder.address)).toEqual([])

    service.answerNext(AdditionalProductInfo.address, refuse('暂不可售'))
    await expect(page.buyOffer()).rejects.toMatchObject({ Msg: '暂不可售' })
    expect(page.saveCreateOrderData).toBeDefined()
    expect(isOrderUnderWay(5)).toBe(true)
    const buying = page.buyOffer()
    await pressBack()
    expect(here()).not.toBe(cashier)
    await buying
    expect([here(), totalOf(created()), isOrderUnderWay(5)]).toEqual([cashier, 1265.8, false])
  })

  test('a round trip names the included insurance on its leg and the coupon on the way out; cancelled, it frees its seats', async () => {
    const back = seat(1, 'K-gift')
    await open(seat('CA1520', 'V'), back)
    await answer('每人立减20元')
    expect([page.pageTitle, page.excellentCount, page.excellentLineType]).toEqual(['上海-北京', 1, 1])
    await both()
    page.checkInsurance(delay)
    page.contactPhone = '13911112222'
    await submit()
    page.closeOffer()

    const order = {
      ...plainTravel,
      ...noFinance,
      DepartmentId: 11,
      ContactPhone: '13911112222',
      ExternalBusinessOrderIds: [],
      BookPassengerList: named('叶知秋', '夏小满'),
      IsPrivilegeStaffs: false,
    }
    const coupon = { CouponIds: [113], UsedCoupons: [{ CouponId: 113, CouponType: 15 }] }
    expect(service.sent(CreateReturnFlightOrder.address)).toEqual([{
      DepartParams: { ...order, ...keyOf(seat('CA1520', 'V')), ...coupon, InsuranceIds: [delay] },
      BackParams: { ...order, ...keyOf(back), InsuranceIds: [accident, delay] },
      ApprovalerInfos: null,
      IsTravelBussiness: 0,
      IsPrivilegeStaffs: false,
      IsSelfPaid: false,
    }])
    expect([here(), totalOf(created())]).toEqual([cashier, page.kit.totalPrice])
    expect(findOffer(service.world, back)!.seatsLeft).toBe(28)
    cancelOrder(service.world, created())
    expect(findOffer(service.world, back)!.seatsLeft).toBe(30)
  })

  test.each([
    ['a connecting flight', () => seat('MU2151', 'V')],
    ['a free-refund service', () => seat('MU5101', 'E-refund')],
    ['add-ons', () => ({ ...seat('MU5101', 'H-addOns'), SelectBundledSaleProductTypeList: [401, 403] })],
    ['a compulsory insurance', () => seat('CA1558', 'K-gift')],
  ])('%s costs what the form said', async (_, chosen) => {
    await open(chosen())
    await both()
    await submit()
    expect(totalOf(created())).toBe(page.kit.totalPrice)
  })

  test('a gift and a compulsory insurance are ticked, and the compulsory one stays', async () => {
    await open(seat('CA1558', 'V'))
    page.checkInsurance(63)
    expect(dialogs.toast?.title).toBe('该舱位须与航司综合险一同购买')
    expect(page.insurances.map(({ IsSelect }) => IsSelect)).toEqual([false, false, true, true])
  })

  test('another cabin takes over what he has ticked himself, and nothing that the service had', async () => {
    await open(seat('CA1558', 'V'))
    page.checkInsurance(delay)
    page.kit.bookAnother()
    await open(seat('CA1520', 'V'))
    const compulsory = page.insurances.filter(({ IsMustBuy, Worth = 0 }) => IsMustBuy || Worth > 0)
    expect(page.insurances.filter(({ IsSelect }) => IsSelect).map(({ InsuranceId }) => InsuranceId).sort())
      .toEqual([...compulsory.map(({ InsuranceId }) => InsuranceId), delay].sort())
  })

  test('a rule reply that says nothing can be asked for again', async () => {
    service.answerNext(GetBaggageruleAndRefundModifyStipulate.address, okFields({}))
    await open(seat('HU7604', 'V'))
    expect(page.rulesFailure?.message).toBe('没有加载出来')
    page.rulesFailure!.retry()
    await settle()
    expect([page.rulesFailure, !!page.legs[0].rules]).toEqual([undefined, true])
  })

  test('another certificate of the same traveller is taken', async () => {
    await open(seat('HU7604', 'V'))
    await choose(traveller('夏小满'))
    await choose({ ...traveller('夏小满'), IdentityNo: 'E12345678' })
    expect(page.passengerList[0]!.IdentityNo).toBe('E12345678')
  })
})

describe('on business', () => {
  beforeEach(() => signIn('traveller', 1))

  test('paying the excess himself the traveller needs neither reason nor approval, also with another insurance', async () => {
    await open(seat('CA1520', 'Y'))
    await stopsWith('请输入超规原因')
    page.kit.changePayType(payer.traveller)
    page.checkInsurance(delay)
    await settle()
    expect([page.kit.totalPrice, page.kit.amountOfPersonal, page.kit.isOver]).toEqual([1459.9, 219.9, false])
    page.contactPhone = '13911112222'
    page.kit.changeTravelDepartment()
    answerRow({ selectId: 12, selectName: '市场部' })
    await comeBack()
    page.kit.costs.updateData({ modelCode: 'projectCenter', memberId: member.MemberId, selected: [{ id: 303 }] })
    const { groups } = page.kit.costs
    await submit()
    expect(service.sent(CreateFlightOrder.address)).toEqual([{
      ...plainTravel,
      ...noFinance,
      ...keyOf(seat('CA1520', 'Y')),
      ApprovalerInfos: null,
      IsTravelBussiness: 1,
      DepartmentId: 12,
      CostCenterListV2: groups,
      ContactPhone: '13911112222',
      ContactName: '',
      InsuranceIds: [delay],
      ExternalBusinessOrderIds: [],
      BookPassengerList: named('陈一鸣'),
      CouponIds: [203],
      UsedCoupons: [{ CouponId: 203, CouponType: 22 }],
      DepartParams: { PolicyId: seat('CA1520', 'Y').PolicyId },
      IsPrivilegeStaffs: false,
      IsSelfPaid: true,
      SelectBundledSaleProductTypeList: [],
    }])
    expect([here(), created().selfPaid]).toEqual([cashier, 219.9])
  })

  test('each traveller is bound to his application, and the order waits for approval', async () => {
    service.withoutGaps()
    changeSettings({ businessTripForTravelers: true })
    await open(seat('CA1520', 'V'))
    await choose(traveller('孙悦'), traveller('钱程'))
    for (const [index, id] of ['SQ20260003', 'SQ20260004'].entries()) {
      await stopsWith(`请选择${page.passengerList[index]!.Name}的出差单`)
      page.kit.openRow(page.kit.needTravelFormOfPassengerList[index]!)
      answerRow({ applications: [asTravelApplication(applicationWithId(service.world, id)!, member)] })
      await comeBack()
    }
    await submit()
    expect(here()).toBe('/pages/order3.0/flight/detail?orderNo=F20269001')
    expect(created()).toMatchObject({ state: 'approving', business: { applicationIds: ['SQ20260003', 'SQ20260004'] } })
  })

  test('a barred traveller stops the order until he is deleted', async () => {
    service.withoutGaps()
    await open(seat('CA1520', 'V'))
    await choose(page.passengerList[0]!, traveller('马骁'))
    await stopsWith('马骁差旅权限已暂停，请联系管理员')
    page.delPassenger(page.passengerList[1]!)
    await submit()
    expect(created().travellers).toMatchObject([{ name: '陈一鸣', identityName: '身份证' }])
  })

  test('a late verdict on earlier travellers is dropped, and a form that was left creates nothing', async () => {
    service.withoutGaps()
    await open(seat('CA1520', 'V'))
    const judge = service.slow(ValidateFlightOrder.address)
    await choose(page.passengerList[0]!, traveller('孙悦'))
    const arrive = service.slow(ValidateFlightOrder.address)
    page.delPassenger(page.passengerList[1]!)
    judge()
    await submit()
    expect([page.kit.isClickCreateOrder, page.kit.needTravelForm]).toEqual([true, 0])
    navigateBack()
    arrive()
    await settle()
    expect(service.calls(CreateFlightOrder.address)).toEqual([])
  })

  test('a percentage coupon is priced in yuan and judged, and a lost coupon list holds no price back', async () => {
    signIn('privileged', 1)
    await open(seat('CA1520', 'Y'))
    expect([page.kit.couponInfo.Price, page.kit.totalPrice]).toEqual([74, 1396])
    expect(service.calls(ValidateFlightOrder.address).at(-1)!.body.CouponIds).toEqual([page.kit.couponInfo.Id])
    service.failNext(GetMyCouponList.address)
    await load()
    expect(page.kit.totalPrice).toBe(1470)
  })

  test('an application that does not fit the flight leaves the form', async () => {
    useCommonStore().travelBillCanChange = false
    leaveSettings({ ProcessInstanceId: 'SQ20260001' })
    await open(seat('CA1520', 'V'))
    expect(service.calls(GetExternalOrderInfos.address)[0]!.body).toMatchObject({ OrgCity: '上海', DstCity: '北京', IsInternational: false })
    // The traveller of the last flight is asked about before it is known whether it fits.
    expect(service.calls(VerifyReservationPermissions.address)[0]!.body).toMatchObject({ ExternalIds: ['SQ20260001'] })
    await answer('行程不符')
    expect(page.kit.isOpen()).toBe(false)
  })

  test.each([
    ['no reply', () => service.failNext(GetFlightOrderSubmitInfo.address)],
    ['a refusal', () => service.answerNext(GetFlightOrderSubmitInfo.address, refuse('系统繁忙'))],
  ])('after %s the form offers to load again', async (_, spoil) => {
    spoil()
    await open(seat('CA1520', 'V'))
    expect([page.hasFailed, page.kit.isLoaded, page.pageTitle]).toEqual([true, false, '上海-北京'])
    await page.load()
    expect([page.hasFailed, page.kit.isLoaded]).toEqual([false, true])
  })

  test('a cabin that has sold out sends the user back, at the opening and at the creation', async () => {
    const heard = vi.fn()
    onEvent('cabinGone', heard)
    await open(seat('MU5101', 'V'))
    takeSeats(service.world, findOffer(service.world, seat('MU5101', 'V'))!, 2)
    await submit()
    await answer('已售罄')
    expect([page.kit.isOpen(), heard.mock.calls.length]).toEqual([false, 0])
    await load()
    await answer('已售罄')
    expect([page.kit.isOpen(), heard.mock.calls.length]).toEqual([false, 1])
  })

  test('a lost creation frees the button, and an order that is not yet audited opens its page', async () => {
    await open(seat('CA1520', 'V'))
    service.failNext(CreateFlightOrder.address)
    await submit()
    await answer('订单可能已经生成', false)
    service.answerNext(CreateFlightOrder.address, okFields({ OrderSerialNo: 'F1', IsBoss: false, AuditStatus: 0, CanPay: true }))
    await submit()
    expect([page.kit.isClickCreateOrder, currentPage()?.route]).toEqual([true, 'pages/order3.0/flight/detail'])
  })

  test('a changed cabin is checked and booked under its new code', async () => {
    await open(seat('MU5129', 'M'))
    await answer('您预订的机票由M舱变为Z舱')
    expect(page.headerDetail.depart.SeatName).toBe('经济舱(Z舱)')
    expect(service.calls(ValidateFlightOrder.address).at(-1)!.body.DepartParams).toMatchObject({ SeatCode: 'Z' })
    await submit()
    expect(here()).toBe(cashier)
  })

  test.each([
    ['M', 'V', '去程由M舱变为Z舱,是否', 4],
    ['M', 'M', '去程由M舱变为Z舱,返程由M舱变为Z舱,是否', 1],
  ])('declining the change of %s out and %s back leaves the form', async (out, back, text, steps) => {
    await open(seat('MU5129', out), seat(9, back))
    const depth = pages.length
    if (page.submitInfoData.CouponsAmount) await answer('立减')
    await answer(text, false)
    expect(depth - pages.length).toBe(steps)
  })

  test('the change of cabin lists those of the form\'s flight, not of the one that a recommendation has replaced', async () => {
    const search = { DepartAirportCode: 'SHA', ArriveAirportCode: 'BJS' }
    await open(seat('HU7604', 'V'), undefined, { listed: { FlightNo: 'MU5101', FlightCode: 'MU5101-0317' }, search })
    const change = openPage(() => changeCabinMixin(page.change))
    void change.open()
    await settle()
    expect(new Set(change.cabins.tabItems[0]!.list.map(({ FlightNo }) => FlightNo))).toEqual(new Set(['HU7604']))
  })

  test('a tap on the header is not lost while the form loads', async () => {
    const arrive = service.slow(GetFlightOrderSubmitInfo.address)
    await open(seat('HU7604', 'V'))
    page.openChangeCabinPopup()
    await settle()
    expect(page.isChangingCabin).toBe(false)
    arrive()
    await settle()
    expect(page.isChangingCabin).toBe(true)
  })

  test.each([
    ['joins the form', [], ['陈一鸣']],
    ['replaces nobody', ['张敏'], ['张敏']],
  ])('the last traveller, told late, %s', async (_, chosen, travelling) => {
    const tell = service.slow(GetLastFlightOrderCustomer.address)
    await open(seat('HU7604', 'V'))
    await vi.advanceTimersByTimeAsync(2000)
    if (chosen.length) await choose(...chosen.map(name => traveller(name)))
    tell()
    await settle()
    expect(page.passengerList.map(({ Name }) => Name)).toEqual(travelling)
  })

  describe('the often-used flight', () => {
    async function openOftenUsed(departureDateFull: string) {
      const often = { productType: 5, mainKey: 'NV1021', departureCode: 'SHA', arrivalCode: 'BJS', departureDateFull }
      flights = { often, out: { OrgCity: '上海', DstCity: '北京', DepartDate: departureDateFull } }
      await load({ bookType: '1' })
    }

    test('loads without the last traveller when he cannot be had', async () => {
      service.answerNext(GetLastFlightOrderCustomer.address, refuse('系统繁忙'))
      await openOftenUsed('2026-03-17')
      expect([page.passengerList, page.headerDetail.depart.time]).toEqual([[], '08:00'])
      await choose(traveller('张敏'))
      await submit()
      expect(here()).toBe(cashier)
    })

    test('a reload finds its flight', async () => {
      await openOftenUsed('2026-03-17')
      const { query, route, id } = page.close()
      page = openPage(FlightWriteOrder3Page, query, route, id)
      void page.fire('load')
      await settle()
      expect(service.calls(GetLastFlightOrderCustomer.address)).toHaveLength(2)
      expect(page.headerDetail.depart.time).toBe('08:00')
    })

    test('sold out, it has after a reload what he has entered', async () => {
      await openOftenUsed('2026-03-22')
      Object.assign(page, { contactPhone: '13911112222' })
      page.delPassenger(page.passengerList[0]!)
      await settle()
      ;({ page } = reloadPage(page, FlightWriteOrder3Page))
      await settle()
      expect([page.isSellOut, page.contactPhone, page.passengerList]).toEqual([true, '13911112222', []])
    })

    test('sold out, it takes no order; of two quick days in the change of cabin the last one counts', async () => {
      await openOftenUsed('2026-03-22')
      await stopsWith('该产品已售罄,请更改舱位')
      const change = openPage(() => changeCabinMixin(page.change))
      const arrive = service.slow(GetFlightListV2.address)
      void change.open()
      await settle()
      void change.fetchData('2026-03-26')
      await settle()
      arrive()
      await settle()
      expect([change.cabins.isLoaded, change.dateList[0]?.fulldate]).toEqual([true, '2026-03-19'])

      await change.cabins.handleBooking(change.cabins.tabItems[0]!.list[0]!)
      expect(here()).toContain('writeOrder?lineType=0&isTransfer=0')
      expect(givenTop(chosenFlights)?.out?.PolicyId).toContain('NV1021:2026-03-26')
    })
  })
})
