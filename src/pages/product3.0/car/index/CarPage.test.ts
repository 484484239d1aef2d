import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { emitEvent } from '@/kit/events'
import { currentPage, navigateBack, navigateTo, openPage } from '@/kit/page'
import { phone } from '@/kit/phone'
import { ConvertCoordinate, SearchGeocodeReGeo } from '@/common/endpoints/car/places'
import { DriverNearByCar, GetBookingInfosFast, QueryPrice, ValidTravelStandard } from '@/common/endpoints/car/prices'
import { frequentlyUsedBusinessIndexApi } from '@/common/endpoints/member/frequentlyUsed'
import { getMyDepartmentsApi } from '@/common/endpoints/orderForm/attribution'
import { GetSettings } from '@/common/settings'
import { useConfigStore } from '@/common/store/config'
import { useIndexCarStore } from '@/common/store/indexCar'
import { useTempCarStore } from '@/common/store/tempCar'
import { beginTrip } from '@/common/trip'
import type { LngLat } from '@/components/map/engine'
import { chosenCodes } from '@/mixins/car/ownChoice'
import type { PositionUpdate } from '@/mixins/car/ride'
import { destination } from '@/mixins/car/rideTo'
import { chosenFor } from '@/mixins/pickers/picker'
import { applicationsOf, asTravelApplication, covers } from '../../../../../service/subjects/applications/applications'
import { answerRow, leaveSettings, ok, openGiven, refuse, reloadPage, rowOnTop, startService } from '../../../../../service/testing'
import { CarPage } from './CarPage'
import { groupAt, toggleAll } from './offers'
import { defaultPointOf, shortestPlaceTo } from './pickUpPoints'

const street: LngLat = [121.4751, 31.2309]
const station: LngLat = [121.455, 31.2485]
const office = { Name: '江畔科技大厦', CityName: '上海', CityCode: '321', Longitude: 121.5018, Latitude: 31.2412 }

let service: ReturnType<typeof startService>
let page: ReturnType<typeof openPage<ReturnType<typeof CarPage>>>
const pass = async (ms = 0) => {
  await vi.advanceTimersByTimeAsync(ms)
  for (let turn = 0; turn < 10; turn++) await new Promise(resolve => setImmediate(resolve))
}
const count = ({ address }: { address: string }) => service.calls(address).length

async function open(query = {}, to?: typeof office) {
  page = openGiven(destination, to, CarPage, query)
  await page.fire('load')
  await pass()
}
async function openPrices(query = {}) {
  await open(query, office)
  await pass(500)
}
/** The place page's answer. */
function takePlace(update: PositionUpdate) {
  chosenFor<PositionUpdate>('place').give(update, currentPage())
  emitEvent('answered', currentPage()!)
}
async function dragTo(center: LngLat) {
  page.mapDragstart()
  void page.mapDragend({ center, shortestPlace: shortestPlaceTo(center, page.recommendPositions) })
  await pass(200)
}
const chooseUseType = (UseType: number) => page.checkUseType(page.useTypeList.findIndex(entry => entry.UseType === UseType))

beforeEach(() => {
  const now = '2026-03-16T10:00:00+08:00'
  vi.useFakeTimers({ now: new Date(now), toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date'] })
  service = startService({ now })
  service.signIn('traveller')
  phone.position = async () => ({ longitude: street[0], latitude: street[1] })
})
afterEach(() => {
  page?.close()
  vi.useRealTimers()
})

test('the member is located without a second conversion, and cars are asked for until there is a destination', async () => {
  await open()
  expect(service.calls(ConvertCoordinate.address)[0]!.body.CoordType).toBe('gcj02')
  expect(page.startPosition).toMatchObject({ Longitude: street[0], Latitude: street[1], CityName: '上海' })
  expect([page.recommendPositions.points.length, page.nearbyCarList.length]).toEqual([3, 6])
  await pass(10_000)
  expect(count(DriverNearByCar)).toBe(2)
  takePlace({ type: 'useCar', data: office })
  await pass(30_000)
  expect([count(DriverNearByCar), page.nearbyCarList, page.step]).toEqual([2, [], 2])
})

test('without a position the start has to be chosen first', async () => {
  phone.position = () => Promise.reject(new Error('denied'))
  await open()
  page.handleToSelectPlace(2)
  expect([page.isPositioning, dialogs.toast?.title]).toEqual([false, '请选择出发地'])
})

test('what nobody has tapped for says nothing when it is refused without a reason', async () => {
  const unasked = [frequentlyUsedBusinessIndexApi, frequentlyUsedBusinessIndexApi, getMyDepartmentsApi]
  for (const { address } of unasked) service.answerNext(address, refuse(''))
  await open()
  expect([page.usualFailure, dialogs.toast]).toEqual(['没有加载出来', undefined])
})

test('in a station the start snaps to set points, and can be dragged out again', async () => {
  await open()
  await dragTo(station)
  expect([page.startPosition.Name, page.recommendPositions.outline?.Name]).toEqual(['南广场网约车区', '上海站南广场'])
  const lookups = count(SearchGeocodeReGeo)
  await dragTo([121.454, 31.248])
  expect([page.startPosition.Name, count(SearchGeocodeReGeo), useTempCarStore().isDragging]).toEqual(['南1出口', lookups, false])
  await pass(10_000)
  expect(count(DriverNearByCar)).toBe(1)
  await dragTo(street)
  expect([page.startPosition.Longitude, page.recommendPositions.outline]).toEqual([street[0], undefined])
})

test('the way back closes the list of pick-up points, and the destination stays', async () => {
  phone.position = async () => ({ longitude: station[0], latitude: station[1] })
  await openPrices()
  await page.handleMarkerClick(1)
  expect([page.mode, page.step]).toEqual(['recommend', 2])
  page.onBackClick()
  expect([page.mode, page.step, page.endPosition.Name]).toEqual(['index', 2, office.Name])
})

test('the list of pick-up points is that of the start, whatever was looked up since', async () => {
  phone.position = async () => ({ longitude: station[0], latitude: station[1] })
  await open()
  await useIndexCarStore().getPositionDetail({ location: street.join() })
  page.handleToSelectPlace(1)
  expect([page.mode, useIndexCarStore().positionDetail.RecommendChoiceList?.[0]?.Name]).toEqual(['recommend', '上海站南广场-地面层'])
})

test('a drag sets the start, whatever was asked before it', async () => {
  const arrive = service.slow(ConvertCoordinate.address)
  await open()
  await dragTo(station)
  arrive()
  await pass()
  expect(page.startPosition.Name).toBe('南广场网约车区')
  page.handleToSelectPlace(2)
  navigateBack()
  await dragTo(street)
  expect([page.startPosition.Longitude, page.endPosition.Name]).toEqual([street[0], ''])
})

test('a dragged start is not lost to the look-up of a destination', async () => {
  await open()
  const arrive = service.slow(SearchGeocodeReGeo.address)
  await dragTo(station)
  const placePage = openPage(() => useIndexCarStore().getPositionDetail({ location: street.join() }))
  arrive()
  await pass()
  placePage.close()
  await page.fire('show')
  await pass()
  expect([page.startPosition.Name, useTempCarStore().isDragging]).toEqual(['南广场网约车区', false])
})

test('the way back from the prices does not undo a drag whose start is still being looked up', async () => {
  await open()
  const arrive = service.slow(SearchGeocodeReGeo.address)
  await dragTo(station)
  takePlace({ type: 'useCar', data: office })
  page.onBackClick()
  arrive()
  await pass()
  expect([page.step, page.startPosition.Name]).toEqual([1, '南广场网约车区'])
})

test('a picked start keeps its name on the way back from the prices', async () => {
  await open()
  const data = await useIndexCarStore().getPositionDetail({ location: street.join(), Name: '云间咖啡' })
  takePlace({ type: 'select', data })
  takePlace({ type: 'useCar', data: office })
  page.onBackClick()
  await pass()
  expect([page.step, page.startPosition.Name]).toEqual([1, '云间咖啡'])
})

test('when the phone is not found after a drag, the map goes back to the start', async () => {
  await open()
  service.slow(SearchGeocodeReGeo.address)
  await dragTo(station)
  phone.position = () => Promise.reject(new Error('no signal'))
  await page.clickPositionIcon()
  expect([page.mapCommand?.center, useTempCarStore().isDragging]).toEqual([street, false])
})

test('a car is not called to where the rider was hours ago, unless he wants it there', async () => {
  await openPrices()
  page = reloadPage(page, CarPage).page
  phone.position = async () => ({ longitude: station[0], latitude: station[1] })
  await pass(400_000)
  page.order.travel.fields.setReason('赶飞机')
  void page.order.bar.handleCallCar()
  await pass()
  expect(dialogs.modals[0]?.content).toBe('上车地点“梧桐路613号”距您约2.7公里。是否继续呼叫？')
  dialogs.modals[0]!.close({ confirm: false, cancel: true })
  await pass(1000)
  expect([page.step, page.startPosition.Name, service.sent('SubmitOrderNew')]).toEqual([2, '梧桐路613号', []])
})

test('a ride has no price while its dragged start is being looked up', async () => {
  await open()
  const arrive = service.slow(SearchGeocodeReGeo.address)
  await dragTo(station)
  takePlace({ type: 'useCar', data: office })
  await pass(1000)
  expect([page.step, page.showBottomSubmit]).toEqual([2, false])
  arrive()
  await pass()
  await pass(1000)
  expect([page.showBottomSubmit, service.sent(QueryPrice.address).map(({ StartAddress }) => StartAddress)]).toEqual([true, ['南广场网约车区']])
})

test.each([
  ['position that comes late', () => page.clickPositionIcon()],
  ['map that comes to rest late', () => page.mapDragend({ center: station })],
])('a %s leaves the search for a destination alone', async (_, findStart) => {
  await open()
  phone.position = async () => ({ longitude: station[0], latitude: station[1] })
  const placePage = openPage(() => ({}))
  const lookups = count(SearchGeocodeReGeo)
  void findStart()
  await pass()
  expect(count(SearchGeocodeReGeo)).toBe(lookups)
  placePage.close()
  await page.fire('show')
  await pass()
  expect(page.startPosition.Name).toBe('南广场网约车区')
})

test('use types that failed to load are asked for again with the prices', async () => {
  service.failNext(GetBookingInfosFast.address)
  await open()
  takePlace({ type: 'useCar', data: office })
  await pass()
  await pass(500)
  expect(service.calls(QueryPrice.address).at(-1)!.body.TravelStandardType).toBe(1)
})

test('the choice of offers outlives the page, unless none of it can be had', async () => {
  useIndexCarStore().userSelectedPrice = ['别处出行_1']
  await openPrices()
  expect(useIndexCarStore().userSelectedPrice).toEqual(['青禾出行_1', '远山专车_1', '橙光出行_1'])
  toggleAll(page.selectedPriceList[0]!)
  toggleAll(page.selectedPriceList[0]!)
  page.selectedPriceList[1]!.CarPriceList![0]!.IsSelected = true
  page.submitChangePrice()
  await openPrices()
  expect(chosenCodes(page.selectedPriceList)).toEqual(['远山专车_2'])

  // What he has unticked on this page is not ticked again for him.
  page.submitChangePrice()
  service.answerNext(QueryPrice.address, ok({ PriceList: page.selectedPriceList.slice(0, 1).map(group =>
    ({ ...group, CarPriceList: group.CarPriceList!.map(offer => ({ ...offer, IsSelected: true })) })) }))
  await page.queryPriceAgain()
  expect([chosenCodes(page.selectedPriceList), dialogs.modals[0]?.content]).toEqual([[], '舒适型远山专车不适用于本次预订，请重新选择'])
})

test('a car type without offers leaves those of the others', async () => {
  service.withGaps()
  await openPrices()
  const offers = page.selectedPriceList.map(({ CarPriceList }) => CarPriceList?.length)
  expect([offers.at(-1), offers.slice(0, -1).every(Boolean), dialogs.toast]).toEqual([0, true, undefined])
})

test('a use type brings its policy box or its form; private rides are not checked', async () => {
  await openPrices()
  chooseUseType(2)
  await pass(500)
  expect([page.showConfirmBox, page.validTravelStandardData.BookOverMsg]).toEqual([true, expect.stringContaining('\r\n')])
  const checks = count(ValidTravelStandard)
  chooseUseType(3)
  await pass(400)
  chooseUseType(100)
  await pass(500)
  expect([count(ValidTravelStandard), count(QueryPrice)]).toEqual([checks, 3])
  expect(service.calls(QueryPrice.address).at(-1)!.body.IsTravelBussiness).toBe(0)
})

test('a change of application does not swallow the prices that were due', async () => {
  await openPrices()
  chooseUseType(3)
  await pass(100)
  Object.assign(page.order.travel.fields, { useReason: '赶飞机' })
  await pass(500)
  expect([page.enterprisePay, page.isCanSelfPay]).toEqual([20, true])
})

test('prices are renewed after nine minutes, but only after a call that has failed in the meantime', async () => {
  await openPrices()
  await pass(540_000)
  expect(count(QueryPrice)).toBe(2)
  useIndexCarStore().carUseTimeInfo = { timeVal: '2026-03-17 09:00', timeValFormat: '' }
  await pass(400)
  page.goNext()
  await pass(600_000)
  expect([page.step, count(QueryPrice)]).toEqual([3, 2])
  page.step = 2
  await pass()
  expect([count(QueryPrice), page.showBottomSubmit]).toEqual([3, true])
  page.goNext()
  await pass(540_000)
  page.step = 2
  await pass()
  expect([count(QueryPrice), page.showBottomSubmit]).toEqual([4, true])
})

test.each([
  ['refused', () => service.answerNext(QueryPrice.address, refuse('暂无运力')), '暂无运力'],
  ['unanswered', () => service.failNext(QueryPrice.address), '网络异常，请检查网络'],
  ['answered without offers', () => service.answerNext(QueryPrice.address, ok({ PriceList: [{ CarType: '经济型', CarTypeId: 1 }] })), ''],
])('a price query that is %s says why and can be repeated', async (_, spoil, message) => {
  spoil()
  await openPrices()
  expect([page.priceLoaded, page.priceNoDataMsg, page.showBottomSubmit]).toEqual([true, message, false])
  await page.queryPriceAgain()
  expect(page.showBottomSubmit).toBe(true)
})

test('a ride for points is private and without DiDi, and so is the next one', async () => {
  await openPrices({ isPoint: '1' })
  expect(page.useTypeList.map(({ UseType }) => UseType)).toEqual([100])
  expect(service.calls(QueryPrice.address)[0]!.body.IsUsePoint).toBe(1)
  expect(page.selectedPriceList.flatMap(group => group.CarPriceList!).some(offer => offer.CarSupplier === 3)).toBe(false)
  page.step = 3
  page.onBackClick(true)
  expect(currentPage()!.query).toEqual({ isPoint: '1', isPrivate: '1' })

  const paid = { orderDetail: { orderStatus: 31, startName: office.Name }, orderDesc: { IsUseBonusPointsPay: true } }
  service.answerNext('QueryOrderExt', ok(paid))
  await beginTrip({ bookingMethod: 0 }, () => open({ orderNo: 'C1', isList: '1' }))
  page.onBackClick(true)
  expect(currentPage()!.query).toEqual({ isPoint: '1', isPrivate: '1' })
})

test.each([
  [[2, 3], false, [2], false],
  [[2, 3], true, [2, 3], true],
  [[3], true, [3], true],
  [[2], false, [2], true],
])('providers %j with an entrance for DiDi (%s) give the tabs %j', async (carServiceProvider, isDidiEntrance, tabs, isFiltered) => {
  await open()
  useConfigStore().setAppConfig({ carServiceProvider, isDidiEntrance })
  expect([page.carServiceProvider, page.carPlatFormType, page.isFilterDidi]).toEqual([tabs, tabs[0], isFiltered])
})

test('DiDi is not called beside an unfinished ride, also when that was not known at first', async () => {
  service.failNext(GetBookingInfosFast.address)
  await open()
  useConfigStore().setAppConfig({ carServiceProvider: [3], isDidiEntrance: true })
  await pass(1000)
  page.order.didiForm.fields.setPhone('13911112222')
  await page.order.didiForm.sumbit()
  expect([dialogs.toast?.title, service.sent('api/order/SubmitOrder')]).toEqual(['您有订单未支付，请尽快处理', []])
})

test('whoever comes back from DiDi to the prices is known to have an unfinished ride there', async () => {
  service.signIn('marketer')
  await openPrices()
  expect(page.ProcessOrderList).toEqual([])
  navigateTo('/pages/car/didi/ios')
  service.answerNext(GetBookingInfosFast.address, ok({ IsUsable: true, ProcessOrderList: [{ OrderSerialNo: 'D1', SupplyType: 3 }] }))
  navigateBack()
  await pass()
  expect([page.step, page.ProcessOrderList.length]).toEqual([2, 1])
})

test('a ride is not called while another destination is being chosen for it', async () => {
  await openPrices()
  page.order.travel.fields.setReason('赶飞机')
  const arrive = service.slow(QueryPrice.address)
  void page.queryPriceAgain()
  const call = page.order.bar.handleCallCar()
  await page.handleMarkerClick(2)
  arrive()
  await call
  expect([page.step, service.sent('SubmitOrderNew')]).toEqual([2, []])
})

test.each([
  ['turns to a private ride', () => chooseUseType(100)],
  ['picks another destination', () => takePlace({ type: 'useCar', data: { ...office, Name: '外滩' } })],
  ['chooses another time', () => (useIndexCarStore().carUseTimeInfo.timeVal = '2026-03-17 09:00')],
  ['looks at another page', async () => {
    const other = openPage(() => ({}))
    await page.fire('hide')
    other.close()
  }],
  ['looks at the other tab', () => (page.showPlatform(3), page.showPlatform(2))],
  ['is asked for what is missing', () => page.order.travel.open()],
])('who has tapped and then %s has called nothing', async (_, change) => {
  const arrive = service.slow(ValidTravelStandard.address)
  await openPrices()
  void page.order.bar.handleCallCar()
  await pass()
  expect(page.order.bar.isWaiting).toBe(true)
  await change()
  expect(page.order.bar.isWaiting).toBe(false)
  arrive()
  for (const ms of [500, 500, 500]) await pass(ms)
  expect([page.step, service.sent('SubmitOrderNew')]).toEqual([2, []])
})

test('the application that he has picked for a kind of ride is that of its next one too', async () => {
  const { MemberId } = service.signIn('applicant')
  const [found, other] = ['SQ1', 'SQ2'].map(ProcessInstanceId =>
    ({ ProcessInstanceId, IsMatchTravel: true, TravelPassengers: [{ CustomerId: MemberId }] }))
  service.answerNext('GetExternalOrderInfos', ok({ ProcessInstanceList: [found] }))
  await openPrices()
  page.order.travel.fields.selectBusinessTrip()
  answerRow({ applications: [other] })
  await page.fire('show')
  for (const UseType of [2, 100, 1]) {
    chooseUseType(UseType)
    for (const ms of [500, 500]) await pass(ms)
  }
  const { ExternalBusinessOrderId } = service.sent(QueryPrice.address).at(-1)!
  expect([page.order.travel.getTravelInfo().applyId, ExternalBusinessOrderId]).toEqual([['SQ2'], 'SQ2'])
})

test('a business ride that follows a private trip asks for what business rides need', async () => {
  await beginTrip({ bookingMethod: 0 }, openPrices)
  const asked = ['GetMyDepartments', 'queryEnterpriseBelong'].flatMap(address => service.sent(address))
  expect(asked.map(({ IsTravelBussiness }) => IsTravelBussiness)).toEqual([1, 1])
})

test('what is missing is asked for on its own tab', async () => {
  await openPrices()
  useConfigStore().setAppConfig({ carServiceProvider: [2, 3], isDidiEntrance: true })
  const arrive = service.slow(QueryPrice.address)
  chooseUseType(3)
  await pass(500)
  page.showPlatform(3)
  arrive()
  for (const ms of [500, 500]) await pass(ms)
  expect(page.order.travel.isOpen).toBe(false)
  page.showPlatform(2)
  for (const ms of [500, 500]) await pass(ms)
  expect(page.order.travel.isOpen).toBe(true)
})

test('the default set point is the first marked one of the last section that has any', () => {
  const sections = (...marks: number[][]) => marks.map(points => ({ SubItemList: points.map(mark => ({ IsDefaultSelected: !!mark })) }))
  expect(defaultPointOf(sections([1], [0, 1, 1], [0]))).toEqual({ section: 1, index: 1 })
  expect(defaultPointOf(sections([0], [0]))).toEqual({ section: 0, index: 0 })
})

test('scrolling marks the group at the top, and near the end the last', () => {
  expect([0, 301, 369, 370].map(top => groupAt([300, 300, 100], top, 300))).toEqual([0, 1, 1, 2])
})

test('a found application does not open the form while its cost fields are still coming, and is found again', async () => {
  const { MemberId } = service.signIn('applicant')
  const found = { ProcessInstanceId: 'SQ1', IsMatchTravel: true, TravelPassengers: [{ CustomerId: MemberId }] }
  const find = () => service.answerNext('GetExternalOrderInfos', ok({ ProcessInstanceList: [found] }))
  find()
  await openPrices()
  await pass(300)
  expect([page.order.travel.fields.costs.isLoaded, page.order.travel.isOpen]).toEqual([true, false])

  find()
  for (const [UseType, applications] of [[100, []], [1, ['SQ1']]] as const) {
    chooseUseType(UseType)
    await pass(500)
    expect(page.order.travel.getTravelInfo().applyId).toEqual(applications)
  }
})

/** For business rides there is one regulation of DiDi's, for temporary trips. */
function offerTemporaryRule() {
  const rule = { RegulationId: 'R3', RegulationName: '临时', NeedTravelForm: 1, IsTemporaryForBusinessTrip: true }
  const ExternalRegulationList = { IsFetchSuccess: true, RegulationList: [rule] }
  const UseTypeList = [{ UseType: 1, UseTypeName: '差旅', IsUsable: true, NeedTravelForm: 1, ExternalRegulationList }]
  service.answerNext(GetBookingInfosFast.address, ok({ IsUsable: true, UseTypeList }))
  useConfigStore().setAppConfig({ carServiceProvider: [2, 3], isDidiEntrance: false })
}

test('DiDi does not come and go for ever when it is offered only without the application that its regulation wants', async () => {
  offerTemporaryRule()
  useIndexCarStore().userSelectedPrice = ['青禾出行_1', '滴滴出行_1']
  for (const ProcessInstanceId of ['SQ1', 'T1', 'SQ1']) {
    service.answerNext('GetExternalOrderInfos', ok({ ProcessInstanceList: [{ ProcessInstanceId, IsMatchTravel: true }] }))
  }
  const offers = [{ ShortName: '青禾出行', CarSupplier: 11, IsCanSelected: true }, { ShortName: '滴滴出行', CarSupplier: 3, IsCanSelected: true }]
  for (const CarPriceList of [offers, offers.slice(0, 1)]) {
    service.answerNext(QueryPrice.address, ok({ PriceList: [{ CarTypeId: 1, CarPriceList }] }))
  }
  await openPrices()
  for (let second = 0; second < 5; second++) await pass(1000)
  expect(service.sent(QueryPrice.address).map(({ ExternalBusinessOrderId }) => ExternalBusinessOrderId)).toEqual(['SQ1', 'T1', 'SQ1'])
})

test('DiDi\'s regulation for temporary trips brings another application, and his own choice is back without DiDi', async () => {
  const { MemberId } = service.signIn('traveller')
  const held = (ProcessInstanceId: string) => ({ ProcessInstanceId, IsMatchTravel: true, TravelPassengers: [{ CustomerId: MemberId }] })
  offerTemporaryRule()
  service.answerNext('GetExternalOrderInfos', ok({ ProcessInstanceList: [held('SQ1')] }))
  await openPrices()
  await pass(1000)
  page.order.travel.fields.selectBusinessTrip()
  answerRow({ applications: [held('SQ2')] })
  await page.fire('show')
  await pass(1000)
  service.answerNext('GetExternalOrderInfos', ok({ ProcessInstanceList: [held('T1')] }))
  for (const application of ['T1', 'SQ2']) {
    const didi = page.selectedPriceList[0]!.CarPriceList!.find(({ CarSupplier }) => CarSupplier === 3)!
    didi.IsSelected = !didi.IsSelected
    page.submitChangePrice()
    for (const ms of [500, 500, 500]) await pass(ms)
    expect([page.isIncludeDidi, page.order.travel.getTravelInfo().applyId]).toEqual([application === 'T1', [application]])
  }
  expect(service.sent('GetExternalOrderInfos').map(({ TicketModel }) => TicketModel)).toEqual([undefined, 71])
})

test('a temporary ride is not called while the verdict is missing that tells whether it needs an application', async () => {
  await openPrices()
  for (const _ of ['load', 'tap']) service.answerNext(ValidTravelStandard.address, refuse('系统繁忙'))
  chooseUseType(3)
  await pass(1000)
  page.order.travel.fields.setReason('赶飞机')
  await page.order.bar.handleCallCar()
  expect([page.step, service.sent('SubmitOrderNew')]).toEqual([2, []])
})

test('a reload keeps the ride and its entries, asks for the prices afresh, and finds the order again', async () => {
  async function reload() {
    const { id } = page.close()
    useIndexCarStore().$reset()
    page = openPage(CarPage, {}, undefined, id)
    await page.fire('load')
    const firstStep = page.step
    for (const ms of [0, 500, 500]) await pass(ms)
    return firstStep
  }
  await open()
  await dragTo([121.46, 31.22])
  chooseUseType(3)
  useIndexCarStore().carUseTimeInfo = { timeVal: '2026-03-17 09:00', timeValFormat: '明天' }
  page.endPosition = office
  page.order.travel.fields.setPhone('13911112222')
  Object.assign(page.order.travel.fields, { useReason: '赶飞机' })
  await pass(500)
  expect(await reload()).toBe(2)
  const [before, after] = service.calls(QueryPrice.address).map(({ body }) => body)
  expect(after).toEqual(before)
  expect(page.order.travel.getTravelInfo()).toMatchObject({ useReason: '赶飞机', contactPhone: '13911112222' })

  await page.order.bar.handleCallCar()
  const { orderNo } = page
  await reload()
  expect([page.step, page.orderNo, page.order.panel.endName]).toEqual([3, orderNo, office.Name])
  // What has become of it meanwhile is not known before it has been read.
  service.failNext('QueryOrderExt')
  await reload()
  expect([page.order.panel.validateStep, page.order.panel.title]).toEqual([0, ''])
})

test('whoever has gone back from the prices of a given destination finds the places again after a reload', async () => {
  await openPrices()
  page.onBackClick()
  await pass()
  const start = page.startPosition.Name
  const again = reloadPage(page, CarPage)
  page = again.page
  await again.loaded
  expect([page.step, page.startPosition.Name, page.endPosition.Name]).toEqual([1, start, ''])
})

test('a destination and an application that are picked after the app was ended under the picker are those of the ride', async () => {
  const { MemberId } = service.signIn('applicant')
  const [found, other] = ['SQ1', 'SQ2'].map(ProcessInstanceId => ({ ProcessInstanceId, TravelPassengers: [{ CustomerId: MemberId }] }))
  const findOne = () => service.answerNext('GetExternalOrderInfos', ok({ ProcessInstanceList: [{ ...found, IsMatchTravel: true }] }))
  async function pickAfterEnd(pick: () => unknown) {
    findOne()
    const again = reloadPage(page, CarPage, () => void pick())
    page = again.page
    await again.loaded
    for (const ms of [500, 500]) await pass(ms)
    const { EndAddress, ExternalBusinessOrderId } = service.sent(QueryPrice.address).at(-1)!
    return [EndAddress, ExternalBusinessOrderId]
  }
  findOne()
  await openPrices()
  page.handleToSelectPlace(2)
  const choosePlace = rowOnTop()
  const data = await useIndexCarStore().getPositionDetail({ location: '121.49,31.24', Name: '外滩' })
  expect(await pickAfterEnd(() => choosePlace({ type: 'useCar', data: data.Regeocode }, currentPage()))).toEqual(['外滩', 'SQ1'])
  page.order.travel.fields.selectBusinessTrip()
  const answer = rowOnTop()
  expect(await pickAfterEnd(() => answer({ applications: [other] }, currentPage()))).toEqual(['外滩', 'SQ2'])
})

test('a picked application that is revoked before a reload is not that of the ride', async () => {
  const member = service.signIn('applicant')
  await openPrices()
  const chosen = applicationsOf(service.world).find(one => one.state === 'approved' && covers(one, member.MemberId))!
  page.order.travel.fields.selectBusinessTrip()
  answerRow({ applications: [asTravelApplication(chosen, member)] })
  await page.fire('show')
  async function reload() {
    const again = reloadPage(page, CarPage)
    page = again.page
    await again.loaded
    for (const ms of [500, 500]) await pass(ms)
    return service.sent(QueryPrice.address).at(-1)!.ExternalBusinessOrderId
  }
  expect(await reload()).toBe(chosen.no)
  chosen.state = 'revoked'
  expect([await reload(), dialogs.modals[0]?.content]).toEqual(['', '出差单不适用于本次预订，请重新选择'])
})

test('a change of the ride takes its prices away at once; his own application stays, and its reason goes with the ride', async () => {
  const { MemberId } = service.signIn('applicant')
  const [first, second] = ['SQ1', 'SQ2'].map(ProcessInstanceId =>
    ({ ProcessInstanceId, IsMatchTravel: true, TravelPassengers: [{ CustomerId: MemberId }] }))
  const changes = [
    () => answerRow({ applications: [second] }),
    () => (page.endPosition = { ...office, Name: '外滩' }),
    () => (useIndexCarStore().carUseTimeInfo = { timeVal: '2026-03-16 12:00', timeValFormat: '' }),
  ]
  service.answerNext('GetExternalOrderInfos', ok({ ProcessInstanceList: [first, second] }))
  const ChangeReasonList = [{ ReasonId: 1, Reason: '改期' }]
  service.answerNext(ValidTravelStandard.address, ok({ IsBookable: true, IsChangeTravel: true, ChangeReasonList }))
  await openPrices()
  const { travel } = page.order
  travel.checkOverReason()
  travel.changeReasons.radioChange(1)
  travel.submitReason()
  expect([travel.getTravelInfo().applyId, travel.travelChangeReason]).toEqual([['SQ1'], '改期'])
  travel.fields.selectBusinessTrip()
  for (const change of changes) {
    change()
    await page.fire('show')
    expect([page.showBottomSubmit, page.priceLoaded]).toEqual([false, false])
    await pass(500)
    expect([page.showBottomSubmit, travel.getTravelInfo().applyId, travel.travelChangeReason]).toEqual([true, ['SQ2'], ''])
  }
  const asked = service.calls(QueryPrice.address).map(({ body }) => [body.ExternalBusinessOrderId, body.EndAddress, body.UseTime])
  expect(asked).toEqual([['SQ1', office.Name, ''], ['SQ2', office.Name, ''], ['SQ2', '外滩', ''], ['SQ2', '外滩', '2026-03-16 12:00']])
  // Nobody can leave at a time that has passed while the phone slept.
  vi.setSystemTime(new Date('2026-03-17T09:00:00+08:00'))
  await pass(1000)
  expect(service.calls(QueryPrice.address).at(-1)!.body.UseTime).toBe('')
})

test('an application with which the page was opened is taken by its number', async () => {
  service.signIn('applicant')
  const ProcessInstanceList = ['SQ1', 'SQ2'].map(ProcessInstanceId => ({ ProcessInstanceId, IsMatchTravel: true }))
  service.answerNext('GetExternalOrderInfos', ok({ ProcessInstanceList }))
  openPage(() => ({}))
  leaveSettings({ ProcessInstanceId: 'SQ2' })
  await openPrices()
  expect(page.order.travel.getTravelInfo().applyId).toEqual(['SQ2'])
})

test('without the service\'s use types a private ride can still be had, and no other is asked for', async () => {
  service.answerNext(GetBookingInfosFast.address, refuse('无权限'))
  service.answerNext(GetBookingInfosFast.address, refuse('无权限'))
  await openPrices()
  expect([page.useTypeList.map(({ UseType }) => UseType), count(QueryPrice)]).toEqual([[100], 0])
  page.checkUseType(0)
  await pass(500)
  expect([service.calls(QueryPrice.address)[0]!.body.IsTravelBussiness, count(ValidTravelStandard)]).toEqual([0, 0])
})

test('a private coupon is for one ride', async () => {
  await openPrices({ isPrivate: '1' })
  expect([page.activeUseTypeItem.UseType, GetSettings().bookingMethod]).toEqual([100, 0])
  page.close()
  await openPrices()
  expect([page.activeUseTypeItem.UseType, GetSettings().bookingMethod]).toEqual([1, 1])
})
