import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { openPage } from '@/kit/page'
import { phone } from '@/kit/phone'
import type { DidiOrderParams } from '@/common/endpoints/car/submit'
import { changeSettings, GetSettings } from '@/common/settings'
import { beginRide, keepCalledRide, type Ride, rideAtHand } from '@/mixins/car/rideRecord'
import { zonesIn } from '../../../service/subjects/cars/places'
import { cityNamed } from '../../../service/subjects/cities/cities'
import { orderWithNo } from '../../../service/subjects/orders/orders'
import { ok, refuse, startService } from '../../../service/testing'
import { loading } from '../widgets'
import { CancelPage } from './cancel/CancelPage'
import { type CarHailing, CarHailingPage } from './CarHailingPage'
import { roles } from './citySelect'
import { views } from './trip'

let service: ReturnType<typeof startService>
let page: ReturnType<typeof openPage<CarHailing>>
let form: Partial<DidiOrderParams>

beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2026-03-16T10:00:00'), toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date'] })
  service = startService({ now: '2026-03-16T10:00:00' })
  const { departments, person } = service.signIn('traveller')
  const ContacterInfo = { Name: person.name, Phone: person.phone }
  form = { PayerType: 0, CarUseType: 3, DepartmentId: departments[0]!.DepartmentId, ContacterInfo }
  phone.position = async () => ({ longitude: 121.4737, latitude: 31.2304, type: 'gcj02' })
})
afterEach(() => {
  page?.close()
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

async function pass(ms: number) {
  for (let left = ms; left > 0; left -= 500) await vi.advanceTimersByTimeAsync(Math.min(left, 500))
  await vi.advanceTimersByTimeAsync(0)
}
const elsewhere = async () => ({ longitude: 121.435, latitude: 31.198, type: 'gcj02' })
const answer = (confirm: boolean) => dialogs.modals[0]!.close({ confirm, cancel: !confirm })

async function open(more: Partial<DidiOrderParams> = {}, ride: Ride = { picksPlaces: true }) {
  if (!rideAtHand().OrderSerialNo) beginRide({ ...ride, tcCarParams: { ...form, ...more } as DidiOrderParams })
  page = openPage(CarHailingPage)
  await page.init()
  await page.onMapLoaded()
}

async function pick(role: number, text: string, index = 0) {
  page.openPicker(role)
  page.picker.searchText = text
  await pass(700)
  void page.picker.choose(page.picker.list[index]!)
  await pass(100)
}

async function order(destination = '陆家嘴', more: Partial<DidiOrderParams> = {}) {
  await open(more)
  await pick(roles.end, destination)
  await Promise.all([page.submitOrder(), page.submitOrder()])
  await pass(100)
  expect([page.trip.carStep, service.calls('SubmitOrderNew').length]).toEqual([views.waiting, 1])
}

test('a car is not called to where a form has found the rider hours ago, unless he wants it there', async () => {
  const side = (Name: string, Location: string) => ({ Regeocode: { Name, Location } })
  const city = { CityName: '上海', CityCode: '321' }
  const rider = { point: [121.47, 31.23], at: Date.now() }
  const places = { startPlaceInfo: { ...side('甲', '121.47,31.23'), rider }, endPlaceInfo: side('乙', '121.5,31.24') }
  phone.position = elsewhere
  await pass(400_000)
  await open({}, { carInfo: { ...places, startPlaceCityInfo: city, endPlaceCityInfo: city } })
  void page.submitOrder()
  await pass(1000)
  expect([dialogs.modals[0]?.content, service.calls('SubmitOrderNew')]).toEqual(['上车地点“甲”距您约4.9公里。是否继续呼叫？', []])
  answer(false)
  await pass(1000)
  expect([page.trip.carStep, service.calls('SubmitOrderNew').length]).toEqual([views.prices, 0])
  const ordering = page.submitOrder()
  await pass(1000)
  answer(true)
  await ordering
  expect(orderWithNo(service.world, page.trip.OrderSerialNo)?.details).toMatchObject({ start: { longitude: 121.47 }, to: '乙' })
})

describe('who is asked whether the car may come to the start that he has left', () => {
  async function ask(ms: number) {
    await open()
    await pick(roles.end, '陆家嘴')
    phone.position = elsewhere
    await pass(ms)
    void page.submitOrder()
    await pass(1000)
    expect(dialogs.modals[0]?.content).toMatch('是否继续呼叫？')
  }

  test('is asked no more once he has gone back from the prices', async () => {
    await ask(400_000)
    void page.back()
    await pass(100)
    expect([dialogs.modals, loading.isOpen, service.calls('SubmitOrderNew')]).toEqual([[], false, []])
  })

  test('does not order at prices that have run out meanwhile, also while the new ones are on their way', async () => {
    await ask(870_000)
    service.slow('QueryPrice')
    await pass(10_000)
    answer(true)
    await pass(100)
    expect([service.calls('SubmitOrderNew'), dialogs.toast?.title]).toEqual([[], '价格已更新，请重新确认'])
  })
})

test('only the latest drag sets the start; a refused one leaves the map usable', async () => {
  await open()
  await pass(2000)
  const arrive = service.slow('SearchGeocodeReGeo')
  page.position.moveEnd([121.46, 31.22])
  await pick(roles.start, '云间咖啡', 1)
  arrive()
  await pass(1000)
  expect(page.trip.lineData.start).toMatchObject({ name: '云间咖啡', location: GetSettings().posiRecordListN![0]!.location })

  service.answerNext('SearchGeocodeReGeo', refuse('不在范围内'))
  page.position.moveEnd([121.45, 31.22])
  await pass(100)
  expect([page.trip.lineData.start.name, page.position.isFindingStart]).toEqual(['', false])
  page.position.moveEnd([121.44, 31.22])
  await pass(100)
  expect(page.trip.lineData.start.city).toBe('上海')
})

test('no destination is asked for before the start where the pin now stands is known', async () => {
  await open()
  await pass(2000)
  page.position.moveEnd([121.46, 31.22])
  await pass(100)
  page.position.moveEnd([121.45, 31.225])
  page.openPicker(roles.end)
  expect([page.picker.view, dialogs.toast?.title]).toEqual(['', '请选择出发地!'])
  await pass(1000)
  page.openPicker(roles.end)
  expect([page.picker.view, page.trip.lineData.start.location]).toEqual(['places', '121.45,31.225'])
})

/** He looks for another start while this destination is still being looked up. */
async function turnToStart(destination: string) {
  await open()
  await pass(2000)
  page.openPicker(roles.end)
  page.picker.searchText = destination
  await pass(700)
  const arrive = service.slow('SearchGeocodeReGeo')
  void page.picker.choose({ ...page.picker.list[0]!, IsGreenArea: undefined })
  page.openPicker(roles.start)
  arrive()
  await pass(500)
}

test('no other start can be chosen once the prices have come', async () => {
  await turnToStart('陆家嘴')
  expect([page.trip.carStep, page.picker.view]).toEqual([views.prices, ''])
})

test('of two places of one name the tapped one is taken, and a recommended point has its city', async () => {
  await open()
  await pick(roles.end, '云间咖啡', 1)
  await page.back()
  await pick(roles.end, '云间咖啡', 0)
  await page.back()
  expect(new Set(GetSettings().posiRecordListN!.map(place => place.location)).size).toBe(2)
  page.openPicker(roles.start)
  await pass(600)
  await page.picker.choose(page.picker.list[1]!)
  expect(page.trip.lineData.start).toMatchObject({ name: expect.stringContaining('北门'), cityCode: '321' })
})

test('an airport is reached at a set point, and the time stays', async () => {
  await open()
  page.trip.lineData.time = '2026-03-16 14:30'
  await pick(roles.end, '浦东国际机场')
  expect(page.position.area.texts.fMsg).toBe('不在该机场下车')
  void page.position.changeVal(1, 0)
  await page.position.confirmArea()
  expect([page.trip.carStep, page.trip.lineData.end.name]).toEqual([views.prices, '浦东国际机场-3号门'])
  await page.back()
  expect(page.trip.lineData).toMatchObject({ time: '2026-03-16 14:30', end: { name: '' } })
})

test('at a station with several squares, the wheels begin at the one where the start lies', async () => {
  service.withoutGaps()
  await open()
  await pass(2000)
  const [, north] = zonesIn(cityNamed('上海')).find(({ name }) => name === '上海站')!.sections
  const { longitude, latitude } = north!.points.at(-1)!
  page.position.moveEnd([longitude, latitude])
  await pass(100)
  const { area } = page.position
  expect([page.trip.lineData.start.name, area.roller.chosen[0]?.text]).toEqual(['上海站-P1停车场C区', '上海站北广场'])
})

test('a start that is chosen over the set points of the destination gets one of its own first', async () => {
  await turnToStart('浦东国际机场')
  const { area } = page.position
  expect([area.show, area.isEnd]).toEqual([true, true])
  page.picker.searchText = '虹桥国际机场'
  await pass(700)
  void page.picker.choose(page.picker.list[0]!)
  await pass(100)
  expect([area.show, area.isEnd]).toEqual([true, false])
  void page.position.changeVal(1, 0)
  await page.position.confirmArea()
  expect([area.show, area.isEnd]).toEqual([true, true])
  await page.position.confirmArea()
  expect([page.trip.carStep, page.trip.lineData.start.name, page.trip.lineData.end.name])
    .toEqual([views.prices, '虹桥国际机场-3号门', expect.stringMatching(/^浦东国际机场-/)])
})

test('a destination that is still being looked up gives way to the one chosen after it', async () => {
  await open()
  await pick(roles.end, '浦东国际机场')
  const arrive = service.slow('SearchGeocodeReGeo')
  void page.position.changeVal(1, 0)
  page.openPicker(roles.end)
  arrive()
  await pass(100)
  expect([page.trip.carStep, page.picker.view]).toEqual([views.start, 'places'])

  page.picker.searchText = '张江'
  await pass(700)
  const arriveLate = service.slow('SearchGeocodeReGeo')
  void page.picker.choose({ ...page.picker.list[0]!, IsGreenArea: undefined })
  const check = service.slow('ValidTravelStandard')
  await pick(roles.end, '陆家嘴')
  arriveLate()
  await pass(100)
  check()
  await pass(500)
  expect([page.trip.carStep, page.trip.lineData.end.name]).toEqual([views.prices, '陆家嘴'])
})

test.each([
  ['dragged', () => page.position.moveEnd([121.44, 31.22]), '121.44,31.22'],
  ['chosen', () => pick(roles.start, '张江'), expect.any(String)],
])('a start that is %s while the destination is still being looked up counts', async (_, chooseStart, location) => {
  await open()
  await pass(2000)
  await pick(roles.end, '陆家嘴')
  await page.back()
  await pass(2000)
  page.openPicker(roles.end)
  await pass(600)
  const before = page.trip.lineData.start.location
  const arrive = service.slow('SearchGeocodeReGeo')
  const [end] = page.picker.list
  void page.picker.choose({ ...end!, IsGreenArea: undefined })
  await chooseStart()
  arrive()
  await pass(2000)
  expect([page.trip.carStep, page.trip.lineData.end.location]).toEqual([views.prices, end!.location])
  expect(page.trip.lineData.start.location).toEqual(location)
  expect(page.trip.lineData.start.location).not.toBe(before)
})

test('a start within an airport is left at a set point, also where the destination is chosen before that is known', async () => {
  await open()
  await pass(2000)
  const arrive = service.slow('SearchGeocodeReGeo')
  await pick(roles.start, '浦东国际机场')
  await pick(roles.end, '陆家嘴')
  arrive()
  await pass(1000)
  expect([page.trip.carStep, page.position.area.texts.btnMsg]).toEqual([views.start, '确认上车点'])
  await page.position.confirmArea()
  await pass(500)
  const { start, end } = page.trip.lineData
  expect([page.trip.carStep, start.name, end.name]).toEqual([views.prices, expect.stringMatching('浦东国际机场-'), '陆家嘴'])
})

test('the same place twice and a forbidden ride lead back to the places', async () => {
  await open({ CarUseType: 2 })
  await pick(roles.start, '陆家嘴')
  await pick(roles.end, '陆家嘴')
  expect(dialogs.toast?.title).toBe('出发地目的地不能相同')
  await pick(roles.end, '张江')
  expect(dialogs.modals[0]!.content).toContain('不可使用加班用车')
  answer(true)
  await pass(100)
  expect([page.trip.carStep, page.trip.lineData.end.name]).toEqual([views.start, ''])
})

test('a form\'s places are checked at once; prices that fail or come late leave the page usable', async () => {
  const side = (Name: string, Location: string) => ({ Regeocode: { Name, Location } })
  const city = { CityName: '上海', CityCode: '321' }
  const places = { startPlaceInfo: side('甲', '121.47,31.23'), endPlaceInfo: side('乙', '121.5,31.24') }
  service.failNext('QueryPrice')
  await open({}, { carInfo: { ...places, startPlaceCityInfo: city, endPlaceCityInfo: city } })
  expect([page.trip.carStep, page.offers.isLoading, page.offers.hasFailed]).toEqual([views.prices, false, true])
  await page.offers.queryPrice()

  service.answerNext('SubmitOrderNew', refuse('余额不足'))
  await page.submitOrder()
  await vi.advanceTimersByTimeAsync(880_000)
  await pass(100)
  expect(service.calls('QueryPrice')).toHaveLength(3)

  const arrive = service.slow('QueryPrice')
  const submitted = page.submitOrder()
  await pass(0)
  void page.offers.queryPrice()
  await submitted
  arrive()
  await pass(100)
  expect([page.trip.carStep, page.offers.priceList.UnitedPricekey]).toEqual([views.waiting, expect.any(String)])
})

test('a changed ride needs its reason, and an order without a reply may exist', async () => {
  await open()
  service.answerNext('ValidTravelStandard', ok({ IsBookable: true, IsChangeTravel: true }))
  await pick(roles.end, '陆家嘴')
  await page.submitOrder()
  expect(dialogs.toast?.title).toBe('请选择行程变更原因')
  await page.reason.open()
  page.reason.selectedId = 132
  page.reason.confirm()
  expect(dialogs.toast?.title).toBe('请填写行程变更原因')
  page.reason.textarea = '改道'
  page.reason.confirm()
  service.failNext('SubmitOrderNew')
  void page.submitOrder()
  await pass(100)
  expect([dialogs.modals[0]!.content, loading.isOpen]).toEqual([expect.stringContaining('订单可能已经生成'), false])
})

test('where the enterprise lists no reasons for a change, he gives one in his own words', async () => {
  await open()
  service.answerNext('QueryTripChangeReason', ok({}))
  await page.reason.open()
  page.reason.selectedId = page.reason.list[0]!.ReasonId
  page.reason.textarea = '改道'
  page.reason.confirm()
  expect([page.reason.text, page.reason.visible]).toEqual(['改道', false])
})

test('the reasons for a change do not open over the wait for a driver', async () => {
  await open()
  await pick(roles.end, '陆家嘴')
  const arrive = service.slow('QueryTripChangeReason')
  void page.reason.open()
  await page.submitOrder()
  arrive()
  await pass(100)
  expect([page.trip.carStep, page.reason.visible]).toEqual([views.waiting, false])
})

test('a refused cancellation goes on following the order; one with a reason starts the page over for good', async () => {
  await order()
  service.answerNext('CancelOrder', { ...ok({ Status: false }), message: '暂时无法取消' })
  void page.cancel.cancelWithConfirmation()
  await pass(100)
  answer(true)
  await pass(100)
  expect([dialogs.toast?.title, rideAtHand().isSettled]).toEqual(['暂时无法取消', false])
  await pass(8000)
  expect([page.trip.carStep, page.order.orderInfo?.driverDetail?.driverName]).toEqual([views.order, '王师傅'])

  void page.cancel.cancelWithConfirmation()
  await pass(100)
  answer(true)
  await pass(100)
  await page.cancel.cancelForReason()
  expect(dialogs.toast?.title).toBe('请选择取消原因！')
  page.cancel.selectId = 11
  await page.cancel.cancelForReason()
  const polls = service.calls('QueryOrderExt').length
  await pass(8000)
  expect([page.trip.carStep, rideAtHand().isSettled, service.calls('QueryOrderExt').length]).toEqual([views.start, true, polls])
})

test('a wait is resumed, and ordered anew only once the old order is cancelled', async () => {
  await order('滴水湖')
  page.close()
  await vi.advanceTimersByTimeAsync(300_000)
  await open()
  await pass(4200)
  expect(page.wait.waittime).toMatch(/^05:0\d$/)
  await pass(12_000)
  service.failNext('CancelOrder')
  answer(true)
  await pass(1500)
  expect([page.trip.carStep, dialogs.toast?.title]).toEqual([views.waiting, '没有收到结果，订单可能已取消'])
  const arrive = service.slow('ValidTravelStandard')
  answer(true)
  await pass(8000)
  arrive()
  await pass(100)
  expect([page.trip.carStep, page.trip.lineData.end.name, page.offers.summary.checkPriceList.length]).toEqual([views.prices, '滴水湖', 3])

  vi.stubGlobal('location', { search: `?orderNo=${page.trip.OrderSerialNo}` })
  await page.submitOrder()
  await page.init()
  expect(page.trip.OrderSerialNo).toBe(rideAtHand().OrderSerialNo)
})

test('a driver who accepts while the offer to order anew stands keeps his ride', async () => {
  await order('滴水湖')
  await pass(320_000)
  const { orderDetail, ...ride } = page.wait.ride!
  const accepted = ok({ ...ride, orderDetail: { ...orderDetail, orderStatus: 10 } })
  for (const _ of ['asked before cancelling', 'shown']) service.answerNext('QueryOrderExt', accepted)
  answer(true)
  await pass(0)
  expect([service.calls('CancelOrder'), page.trip.carStep]).toEqual([[], views.order])
})

test('a driver who gives the ride back leaves as much time to find another', async () => {
  await order('滴水湖')
  await pass(250_000)
  const { orderDetail, ...ride } = page.wait.ride!
  const currentTime = '2026-03-16 10:04:14'
  const isGivenBack = { orderStatus: 1, IsReDispatch: true, currentTime }
  for (const news of [{ orderStatus: 10 }, { orderStatus: 10 }, isGivenBack, isGivenBack]) {
    service.answerNext('QueryOrderExt', ok({ ...ride, orderDetail: { ...orderDetail, ...news } }))
  }
  await pass(10_000)
  expect(page.trip.carStep).toBe(views.waiting)
  await pass(280_000)
  expect(dialogs.modals).toEqual([])
  await pass(40_000)
  expect(dialogs.modals).toHaveLength(1)
  answer(false)
})

test('the offer to order anew goes once a driver has accepted', async () => {
  await order('滴水湖')
  await pass(320_000)
  const { orderDetail, ...ride } = page.wait.ride!
  const accepted = ok({ ...ride, orderDetail: { ...orderDetail, orderStatus: 10 } })
  for (const _ of ['polled', 'shown']) service.answerNext('QueryOrderExt', accepted)
  expect(dialogs.modals).toHaveLength(1)
  await pass(3500)
  expect([page.trip.carStep, dialogs.modals]).toEqual([views.order, []])
})

test('the offer to order anew does not queue behind a cancellation, nor is an earlier ride handed to DiDi', async () => {
  keepCalledRide({ OrderSerialNo: 'C1', didiOrderParams: { isIncludeDidi: true, didiDelayTime: 1 } as DidiOrderParams })
  await order('滴水湖')
  void page.cancel.cancelWithConfirmation()
  await pass(320_000)
  answer(true)
  await pass(2000)
  expect([page.trip.carStep, dialogs.modals, page.wait.showsDidi]).toEqual([views.order, [], false])
})

test('what cancelling costs comes too late to be asked about the next ride', async () => {
  await order('滴水湖')
  await pass(309_000)
  const arrive = service.slow('GetCancelConsume')
  void page.cancel.cancelWithConfirmation()
  await pass(10_000)
  answer(true)
  await pass(100)
  await page.submitOrder()
  arrive()
  await pass(100)
  expect([page.trip.carStep, dialogs.modals]).toEqual([views.waiting, []])
  void page.cancel.cancelWithConfirmation()
  await pass(100)
  expect(dialogs.modals).toHaveLength(1)
})

test('the offer to go over to DiDi ends with its ride', async () => {
  await order('滴水湖')
  const { OrderSerialNo } = page.trip
  keepCalledRide({ ...rideAtHand(), didiOrderParams: { isIncludeDidi: true, didiDelayTime: 1 } as DidiOrderParams })
  void page.wait.init()
  await pass(2000)
  expect(page.wait.showsDidi).toBe(true)
  await pass(320_000)
  answer(true)
  await pass(100)
  await page.submitOrder()
  await pass(2000)
  expect([page.trip.carStep, page.wait.showsDidi]).toEqual([views.waiting, false])
  expect(page.trip.OrderSerialNo).not.toBe(OrderSerialNo)
})

test('a private ride needs no contact and the enterprise pays nothing, whatever the last form left', async () => {
  await open({ ContacterInfo: undefined, PayerType: 1, IsTravelBussiness: 0 })
  await pick(roles.end, '陆家嘴')
  expect([page.trip.carStep, page.offers.priceList.ExpendPrice]).toEqual([views.prices, -1])
  await page.submitOrder()
  expect(page.trip.carStep).toBe(views.waiting)
})

test('a ride is resumed until it is settled', async () => {
  await order()
  await pass(70_000)
  const { orderInfo } = page.order
  expect([orderInfo?.orderDetail.orderStatus, rideAtHand().isSettled]).toEqual([30, false])
  service.answerNext('QueryOrderExt', ok({ orderDetail: { ...orderInfo?.orderDetail, orderStatus: 31 } }))
  await page.order.resume()
  expect([page.order.orderInfo?.orderDetail.orderStatus, rideAtHand().isSettled]).toEqual([31, true])
})

test('a ride that was broken off shows that it is paid, also where it keeps its status', async () => {
  service.withTraits('ride: broken off and to be paid')
  await order()
  await pass(120_000)
  const brokenOff = page.order.orderInfo!
  expect([brokenOff.orderDetail.orderStatus, brokenOff.carButtonControl]).toEqual([45, [50, 30]])
  page.order.pay()
  await pass(4000)
  service.answerNext('QueryOrderExt', ok({ ...brokenOff, carButtonControl: [20] }))
  await pass(4000)
  expect(page.order.orderInfo?.carButtonControl).toEqual([20])
  const { length } = service.calls('QueryOrderExt')
  await pass(20_000)
  expect(service.calls('QueryOrderExt').length - length).toBeLessThan(2)
})

test('a new driver is named without a new status', async () => {
  await order('张江')
  await pass(32_000)
  expect([page.order.orderInfo?.driverDetail?.driverName, page.order.isReDispatching]).toEqual(['李师傅', false])
})

test('the phone stands in for a car without a position', async () => {
  await order('北外滩')
  await pass(42_000)
  expect([page.order.orderInfo?.orderDetail.orderStatus, page.order.car]).toEqual([12, [121.4737, 31.2304]])
})

test('the cancel page leaves only when the order is cancelled', async () => {
  service.withoutGaps()
  await order()
  const replace = vi.fn()
  vi.stubGlobal('location', { search: `?OrderSerialNo=${page.trip.OrderSerialNo}`, replace })
  const cancelPage = CancelPage()
  await cancelPage.load()
  cancelPage.selectedId = cancelPage.listGroup[1]!.list[0]!.ReasonId
  service.answerNext('CancelOrder', ok({ Status: false }))
  await cancelPage.confirm()
  expect(replace).not.toHaveBeenCalled()
  await cancelPage.confirm()
  expect(replace).toHaveBeenCalledWith(`tc_car.html?orderNo=${page.trip.OrderSerialNo}`)
})

async function visit(v: number) {
  page?.close()
  vi.stubGlobal('location', { search: `?v=${v}` })
  await open()
  await pass(100)
}

test('a station that was being looked up at a reload still asks for its set point', async () => {
  await visit(1)
  service.slow('SearchGeocodeReGeo')
  await pick(roles.start, '虹桥国际机场')
  service.world.faults.clear()
  await visit(1)
  expect([page.trip.lineData.start.name, page.position.area.show]).toEqual([expect.stringMatching(/^虹桥国际机场-/), true])
  await page.position.confirmArea()
  await visit(1)
  expect(page.position.area.show).toBe(false)
})

test('a reload and new prices keep the route and what he has chosen; a new visit starts empty', async () => {
  await visit(1)
  await pick(roles.end, '陆家嘴')
  const chosen = () => [page.offers.summary.checkPriceList.map(({ Code, CarTypeId }) => [Code, CarTypeId]), page.offers.isCheckedInsurance]
  const preselected = chosen()
  const [type] = page.offers.priceList.PriceList!
  page.offers.toggleInsurance()
  page.offers.choose(type!, type!.CarPriceList!.find(({ IsSelected }) => IsSelected))
  const own = chosen()
  expect(own).not.toEqual(preselected)
  await pass(100)
  await visit(1)
  const [before, after] = service.calls('QueryPrice').map(({ body }) => body)
  expect([page.trip.carStep, after, chosen()]).toEqual([views.prices, before, own])
  await pass(880_000)
  expect([service.calls('QueryPrice').length, chosen(), dialogs.modals]).toEqual([3, own, []])

  const { priceList } = page.offers
  const left = priceList.PriceList!.slice(1, 2).map(type =>
    ({ ...type, CarPriceList: type.CarPriceList!.map(offer => ({ ...offer, IsSelected: true })) }))
  service.answerNext('QueryPrice', ok({ ...priceList, PriceList: left, CarInsurance: undefined }))
  await page.offers.queryPrice()
  expect([chosen(), dialogs.modals[0]?.content]).toEqual([[[], false], expect.stringMatching(/出行保障不适用于本次预订，请重新选择$/)])
  answer(true)
  await visit(2)
  expect([page.trip.carStep, page.trip.lineData.end.name]).toEqual([views.start, ''])
})

test('an insurance that the service has ticked is not his choice, and what it frees can be chosen', async () => {
  await open()
  await pick(roles.end, '陆家嘴')
  const { PriceList, CarInsurance, ...prices } = page.offers.priceList
  const [type] = PriceList!
  const ask = async (InsuranceShowType: number, isBarred = false) => {
    const CarPriceList = type!.CarPriceList!.map(offer => ({ ...offer, IsCanSelected: !isBarred, IsSelected: false }))
    const list = { ...prices, ExpendPrice: -1, PriceList: [{ ...type!, IsLimit: true, CarPriceList }] }
    service.answerNext('QueryPrice', ok({ ...list, CarInsurance: { ...CarInsurance!, InsuranceShowType } }))
    await page.offers.queryPrice()
    return [page.offers.isCheckedInsurance, page.offers.summary.checkPriceList.length, dialogs.modals.length]
  }
  const [optional, preselected, required] = [2, 3, 4]
  expect(await ask(required)).toEqual([true, 0, 0])
  page.offers.choose(page.offers.priceList.PriceList![0]!, page.offers.priceList.PriceList![0]!.CarPriceList![0])
  expect(await ask(optional, true)).toEqual([false, 1, 0])
  expect(await ask(preselected)).toEqual([true, 1, 0])
  page.offers.toggleInsurance()
  expect(await ask(preselected)).toEqual([false, 1, 0])
})

test('an appointment that passes while the page waits becomes a ride for now, at its own prices', async () => {
  await open()
  page.trip.lineData.time = '2026-03-16 10:10'
  await pick(roles.end, '陆家嘴')
  vi.setSystemTime(new Date('2026-03-16T10:11:00'))
  await pass(1000)
  expect([page.trip.lineData.time, page.trip.carStep, service.calls('QueryPrice').length]).toEqual(['', views.prices, 2])
})

test('the app around the page hears of an order, whose application has served', async () => {
  await open()
  await pick(roles.end, '陆家嘴')
  const app = { postMessage: vi.fn() }
  vi.stubGlobal('window', {})
  vi.stubGlobal('parent', app)
  vi.stubGlobal('location', { search: '', origin: 'https://app' })
  await page.submitOrder()
  expect(app.postMessage).toHaveBeenCalledWith({ action: 'ordered' }, 'https://app')
})

test('"back" while the order is on its way does not take its destination', async () => {
  await open()
  await pick(roles.end, '陆家嘴')
  const arrive = service.slow('SubmitOrderNew')
  const ordering = page.submitOrder()
  await pass(0)
  void page.back()
  arrive()
  await ordering
  expect([page.trip.carStep, page.trip.lineData.end.name]).toEqual([views.waiting, '陆家嘴'])
})

describe('an order that was opened by its number', () => {
  const other = { PayerType: 0, IsTravelBussiness: 1, DepartmentId: 12, ExternalBusinessOrderIds: ['SQ1'] } as DidiOrderParams

  async function orderAnew(OrderSerialNo: string) {
    page.close()
    // Another form has been open in this tab since.
    beginRide({ picksPlaces: true, tcCarParams: other })
    vi.stubGlobal('location', { search: `?orderNo=${OrderSerialNo}`, replace: vi.fn() })
    page = openPage(CarHailingPage)
    await Promise.all([page.init(), page.onMapLoaded()])
    await pass(320_000)
    answer(true)
    await pass(500)
  }

  test.each([{}, { PayerType: 1, IsTravelBussiness: 0 }])('is ordered anew on its own terms (%o)', async (terms) => {
    await order('滴水湖', terms)
    const first = orderWithNo(service.world, page.trip.OrderSerialNo)!
    await orderAnew(first.no)
    await page.submitOrder()
    const second = orderWithNo(service.world, page.trip.OrderSerialNo)!
    expect(second.no).not.toBe(first.no)
    expect([second.business, second.contact, second.details]).toMatchObject([first.business, first.contact, { to: '滴水湖' }])
  })

  test('is not called anew to where he was then, unless he wants it there', async () => {
    await order('滴水湖')
    phone.position = elsewhere
    await orderAnew(page.trip.OrderSerialNo)
    void page.submitOrder()
    await pass(1000)
    expect([dialogs.modals[0]?.content, service.calls('SubmitOrderNew').length]).toEqual([expect.stringContaining('是否继续呼叫？'), 1])
  })

  test('but was made elsewhere leads to a form, where the next ride is a private one for points too', async () => {
    beginRide({ picksPlaces: true, isPoints: true, tcCarParams: form as DidiOrderParams })
    page = openPage(CarHailingPage)
    await Promise.all([page.init(), page.onMapLoaded()])
    await pick(roles.end, '滴水湖')
    await page.submitOrder()
    changeSettings({ calledRides: [] })
    await orderAnew(page.trip.OrderSerialNo)
    expect(location.replace).toHaveBeenCalledWith('../../#/pages/product3.0/car/index/index?isPoint=1')
    expect(service.calls('SubmitOrderNew')).toHaveLength(1)
    page.trip.indexParam = { IsTravelBussiness: 0 }
    page.order.bookAgain()
    expect(location.replace).toHaveBeenLastCalledWith('../../#/pages/product3.0/car/index/index?isPoint=1&isPrivate=1')
  })
})

test('nothing of a ride reaches another enterprise', async () => {
  await order()
  page.close()
  service.signIn('approver')
  expect(rideAtHand()).toEqual({})
})
