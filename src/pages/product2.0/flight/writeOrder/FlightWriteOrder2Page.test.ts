import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { addressOf, currentPage, navigateBack, navigateTo, openPage, type Query } from '@/kit/page'
import { GetFlightOrderDetailV2 } from '@/common/endpoints/flight/order'
import { type PassengerRecord, VerifyReservationPermissions } from '@/common/endpoints/travellers/passengers'
import { $request } from '@/common/request'
import { sumYuan } from '@/common/utils/money'
import { type ChosenFlight, chosenFlights } from '@/mixins/flight/handOver'
import type { Leg } from '@/mixins/flight/order/legs'
import { chosenTravellers } from '@/mixins/travellers/handOver'
import { cityNamed } from '../../../../../service/subjects/cities/cities'
import { flightCities } from '../../../../../service/subjects/cities/flightCities'
import { accident, compulsory } from '../../../../../service/subjects/flightBooking/cases'
import { offersOf } from '../../../../../service/subjects/flights/offers'
import { tripsOn } from '../../../../../service/subjects/flights/timetable'
import { journeysOf, keyOf, offersAbroadOf } from '../../../../../service/subjects/flightsAbroad/offers'
import type { Member } from '../../../../../service/subjects/members/members'
import { orderWithNo } from '../../../../../service/subjects/orders/orders'
import { totalOf } from '../../../../../service/subjects/orders/record'
import { asPassenger, travellersOf } from '../../../../../service/subjects/travellers/travellers'
import { openGiven, noFinance, ok, okFields, plainTravel, refuse, startService, leaveSettings } from '../../../../../service/testing'
import { type FlightForm2, FlightWriteOrder2Page } from './FlightWriteOrder2Page'
import { orderLinesOf } from './priceDetail'

const now = '2026-03-16T10:00:00+08:00'
const delay = 62

let service: ReturnType<typeof startService>
let member: Member
let page: ReturnType<typeof openPage<FlightForm2>>

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(now) })
  service = startService({ now })
  member = service.signIn('traveller')
  leaveSettings({ bookingMethod: 1 })
})
afterEach(() => vi.useRealTimers())

const settle = () => vi.advanceTimersByTimeAsync(1000)

/** The first flight of the day that has this cabin, unless one is named. */
function seat(cabinId: string, no?: string, isBack = false): ChosenFlight {
  const [from, to, day] = isBack ? ['北京', '上海', '2026-03-19'] : ['上海', '北京', '2026-03-17']
  const { trip, policyId, cabin } = tripsOn(service.world, cityNamed(from), cityNamed(to), day)
    .flatMap(trip => offersOf(service.world, trip))
    .find(({ trip, cabin }) => cabin.id === cabinId && trip.flights[0].no === (no ?? trip.flights[0].no))!
  return { FlightInfoKey: trip.key, FlightNo: trip.flights[0].no, PolicyId: policyId, SeatCode: cabin.code, SeatPrice: cabin.price }
}

/** With a change of planes on the way out. */
function fareAbroad(returnDate = '') {
  const [from, to] = ['上海', '新加坡'].map(name => flightCities.find(city => city.name === name)!)
  const search = { from: from!, to: to!, departDate: '2026-03-20', returnDate }
  const journey = journeysOf(service.world, search).find(({ go }) => go.length === 2)!
  const offer = offersAbroadOf(journey).find(({ cabins }) => cabins[0] === 'Y')!
  return { offer, chosen: { PolicyId: offer.policyId, RedisKey: keyOf(search) } }
}

async function open(out: ChosenFlight, back?: ChosenFlight, query: Query = {}) {
  navigateTo('/pages/product2.0/flight/detail/detail')
  page = openGiven(chosenFlights, { out, back }, FlightWriteOrder2Page, { lineType: back ? '2' : '0', ...query })
  void page.fire('load')
  void page.fire('show')
  await settle()
  page.isAgreement = true
}

function traveller(name: string, certificate = 0): PassengerRecord {
  const found = travellersOf(service.world, member).find(({ CustomerName }) => CustomerName === name)!
  return { ...asPassenger(found), ...found.IdentityInfos[certificate] }
}

async function choose(...people: PassengerRecord[]) {
  page.selectPassenger()
  chosenTravellers.give({ people })
  navigateBack()
  await settle()
}

async function submit() {
  void page.submitOrder()
  await settle()
}

async function stopsWith(message: string) {
  await submit()
  expect([dialogs.toast?.title, page.kit.isClickCreateOrder]).toEqual([message, false])
}

const created = () => orderWithNo(service.world, 'F20269001', 'flight')!
const sent = (address: string) => service.calls(address).at(-1)!.body

test.each([
  [[48], true, ['优享服务 2×48']],
  [[0, 0], true, ['航空意外险 4×30']],
  [[48, 48], false, ['优享服务 4×48', '航空意外险 4×0']],
  [[48, 33.3], true, ['优享服务 2×48', '优享服务 2×33.3', '航空意外险 4×0']],
  [[0, 48], true, ['优享服务 2×48', '航空意外险(去程) 2×30', '航空意外险(返程) 2×0']],
  [[48, 0], true, ['优享服务 2×48', '航空意外险(去程) 2×0', '返程航空意外险 2×30']],
  [[48, 0], false, ['优享服务 2×48', '航空意外险(去程) 2×0']],
])('gift packs at %j, their insurance chosen: %s', (packs, IsSelect, expected) => {
  const legs = packs.map((SalePrice, index): Leg => ({
    lineType: packs.length - 1 && index + 1,
    seat: {},
    services: SalePrice ? { YouXiangServiceInfo: { ProductId: 1, Title: '', SalePrice } } : undefined,
  }))
  const lines = orderLinesOf({ legs, travellers: 2, insurances: [{ ...accident, IsSelect }], isInternational: false })
  expect(lines.filter(({ kind }) => kind !== 'ticket').map(({ name, count, price }) => `${name} ${count}×${price}`)).toEqual(expected)
})

describe('at home', () => {
  test.each(['V', 'K-gift', 'R-guarantee'])('a private order in cabin %s costs what the form said', async (cabin) => {
    member = service.signIn('pointsSaver')
    leaveSettings({ bookingMethod: 0, isOpenBonusPoints: 1 })
    await open(seat(cabin))
    expect([page.kit.totalPrice, page.periceDetailData]).toEqual([0, {}])
    await choose(traveller('叶知秋'), traveller('夏小满'))
    page.checkInsurance(delay)
    page.kit.setDeductionType(1)
    expect(page.periceDetailData).toMatchObject({ total: page.kit.totalPrice, points: { total: 1280 } })
    await submit()
    expect(addressOf(currentPage()!)).toBe('/pages/payment/pay/pay?serialNo=F20269001&productType=5&CreateOrder=true')
    expect([totalOf(created()), service.calls('Flight/ValidateFlightOrder')]).toEqual([page.kit.totalPrice, []])
  })

  test('each leg is ordered as it was chosen, and a refused insurance goes with no leg', async () => {
    const [out, back] = [seat('K-gift'), seat('V', undefined, true)]
    await open(out, back)
    await choose(traveller('陈一鸣'))
    page.contactPhone = '13911112222'
    const { groups } = page.kit.costs
    await Promise.all([submit(), submit()])
    const order = {
      ...plainTravel,
      ...noFinance,
      DepartmentId: 11,
      CostCenterListV2: groups,
      ContactPhone: '13911112222',
      ExternalBusinessOrderIds: [],
      BookPassengerList: [expect.objectContaining({ Name: '陈一鸣', IdentityType: 1 })],
    }
    const keyOf = ({ FlightNo, PolicyId, SeatCode }: Partial<ChosenFlight>) => ({ FlightNo, PolicyId, SeatCode })
    const coupon = { CouponIds: [203], UsedCoupons: [{ CouponId: 203, CouponType: 22 }] }
    expect(service.sent('Flight/CreateReturnFlightOrder')).toEqual([{
      DepartParams: { ...order, ...coupon, ...keyOf(out), FlightInfoKey: out.FlightInfoKey, InsuranceIds: [accident.InsuranceId] },
      BackParams: { ...order, ...keyOf(back), FlightInfoKey: back.FlightInfoKey, InsuranceIds: [] },
      ApprovalerInfos: null,
      IsTravelBussiness: 1,
    }])
    expect(totalOf(created())).toBe(page.kit.totalPrice)
  })

  test('the standard still holds after a traveller has been deleted', async () => {
    service.withoutGaps()
    await open(seat('Y', 'CA1520'))
    await choose(traveller('陈一鸣'), traveller('张敏'))
    page.delPassenger(page.passengerList[1]!)
    await stopsWith('请输入超规原因')
    expect([page.kit.canChoosePayer, page.kit.overRuleReasonList[0]?.BreakRuleCustomerList?.length]).toEqual([false, 1])
  })

  test('why a traveller may not be booked outlasts the next check of the standard', async () => {
    await open(seat('V', 'CA1520'))
    const SelectPassengerStuffList = [{ Id: traveller('陈一鸣').Id, Usable: false, Message: '没有预订权限' }]
    service.answerNext(VerifyReservationPermissions.address, ok({ SelectPassengerStuffList }))
    await choose(traveller('陈一鸣'))
    page.checkInsurance(delay)
    await stopsWith('陈一鸣没有预订权限')
  })

  test('a compulsory insurance, which has no tick, stays after a tap', async () => {
    await open(seat('V', 'CA1558'))
    await choose(traveller('陈一鸣'))
    const before = page.kit.totalPrice
    page.checkInsurance(compulsory.InsuranceId)
    expect([dialogs.toast?.title, page.kit.totalPrice]).toEqual([compulsory.MustBuyMsg, before])
  })

  test('lost submit information can be asked for again, and a lost order frees the button', async () => {
    service.failNext('Flight/GetFlightOrderSubmitInfo')
    await open(seat('V', 'CA1520'))
    expect([page.hasFailed, page.kit.isLoaded]).toEqual([true, false])
    await page.getSubmitInfo()
    await choose(traveller('陈一鸣'))
    service.failNext('Flight/CreateFlightOrder')
    await submit()
    expect([dialogs.modals[0]?.content, page.kit.isClickCreateOrder]).toEqual([expect.stringContaining('订单可能已经生成'), false])
  })
})

describe('abroad', () => {
  const abroad = { isInternational: '1' }

  test('a round trip is one fare, and its order knows both directions', async () => {
    const { offer, chosen } = fareAbroad('2026-03-25')
    await open(chosen, chosen, abroad)
    expect([currentPage()!.title, page.headerDetail.back?.date]).toEqual(['上海-新加坡（往返)', '03月25日'])
    expect(page.rulesAbroad?.BackTripRulesInfo).toBeDefined()
    await choose(traveller('陈一鸣', 1))
    for (const id of [accident.InsuranceId, delay]) page.checkInsurance(id)
    expect(page.periceDetailData.prices).toEqual([
      { name: '成人机票（往返)', count: '1人', price: offer.fare },
      { name: '税费（往返)', count: '1人', price: offer.tax },
    ])
    await submit()
    expect(sent('FlightInternational/FIValidateFlightOrder')).toMatchObject({ DepartParams: { PolicyId: chosen.PolicyId } })
    const total = sumYuan(offer.price, 2 * accident.SalsePrice, 39.8, -page.kit.couponInfo.Price!)
    expect([totalOf(created()), page.kit.totalPrice]).toEqual([total, total])
    // The delay insurance is the traveller's own, and asked for first.
    expect([created().selfPaid, page.kit.amountOfPersonal]).toEqual([39.8, 39.8])
    const { FINationalSegmentsInfos: trips } = await $request({ apiName: GetFlightOrderDetailV2, params: { SerialNo: created().no } })
    expect([trips?.GoTripSegmentInfo?.ArriveCityName, trips?.BackTripSegmentInfo?.DepartCityName]).toEqual(['新加坡', '新加坡'])
  })

  test('it takes a passport, and an order that cannot be paid yet opens the older page', async () => {
    await open(fareAbroad().chosen, undefined, abroad)
    await choose(traveller('陈一鸣'))
    await submit()
    expect(dialogs.modals[0]?.content).toBe('请使用护照预订')
    dialogs.modals[0]!.close({ confirm: true, cancel: false })
    service.answerNext('FlightInternational/FICreateFlightOrder', okFields({ OrderSerialNo: 'F1', IsBoss: false, AuditStatus: 0 }))
    await submit()
    expect(addressOf(currentPage()!)).toBe('/pages/order2.0/flight/detail?orderNo=F1')
  })

  test('a changed cabin is asked about one way, and not there and back', async () => {
    const FlightList = [{ SaleFlightNo: 'SQ851' }]
    const changed = { GoTripSegmentInfo: { FlightList, ChangedSeatCode: 'Z' }, BackTripSegmentInfo: { FlightList } }
    const { chosen } = fareAbroad()
    for (const back of [undefined, chosen]) {
      service.answerNext('FlightInternational/FIGetFlightOrderSubmitInfo', okFields(changed))
      await open(chosen, back, abroad)
    }
    expect(dialogs.modals.map(({ content }) => content)).toEqual(['您预订的机票由原舱变为Z舱'])
  })

  test('refused rules are told and can be asked for again', async () => {
    service.answerNext('Business/GetNationalTicketDetails', refuse('系统繁忙'))
    await open(fareAbroad().chosen, undefined, abroad)
    expect(dialogs.toast?.title).toBe('系统繁忙')
    page.rulesFailure!.retry()
    await settle()
    expect([page.rulesFailure, !!page.rulesAbroad]).toEqual([undefined, true])
  })
})
