import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { ref } from 'vue'
import { cover } from '@/kit/cover'
import { dialogs } from '@/kit/dialogs'
import { currentPage, openPage, type OpenPage, pages } from '@/kit/page'
import { phone } from '@/kit/phone'
import { GetExternalOrderInfos } from '@/common/endpoints/applications/applications'
import type { DidiOrderParams } from '@/common/endpoints/car/submit'
import { costCenterCode, queryEnterpriseBelongApi } from '@/common/endpoints/costs/costModules'
import { GetCustomerIndexInfo } from '@/common/endpoints/member/customerIndex'
import { queryBonuspointsSummaryApi } from '@/common/endpoints/points/points'
import { changeAccount, getCustomerIndex } from '@/common/members/login'
import { type Account, changeSettings, GetSettings } from '@/common/settings'
import { useIndexCarStore } from '@/common/store/indexCar'
import { chosenFor, takeAskedRow } from '@/mixins/pickers/picker'
import { waitLimit } from '@/mixins/orderForm/waiting'
import type { PersonName } from '../../../../service/subjects/members/people'
import { enterPage, leaveSettings, noFinance, ok, refuse, reloadPage, startService } from '../../../../service/testing'
import { beginRide, rideAtHand } from '../rideRecord'
import { carBookingMixin } from './carBooking'
import { placeTypes } from './carMap'
import { carSlideMixin } from './carSlide'
import { choosePlatform } from './rules'

let service: ReturnType<typeof startService>
beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2026, 2, 16, 10) })
  service = startService()
})
afterEach(() => void vi.useRealTimers())

const pass = () => vi.advanceTimersByTimeAsync(1000)
/** Whoever taps may have to wait for answers. */
const meanwhile = async <Result>(tap: Promise<Result>) => (await Promise.all([tap, pass()]))[0]
const infos = 'api/order/GetBookingInfosFast'
const geocode = 'api/guide/SearchGeocodeReGeo'
const square: [number, number] = [121.4737, 31.2304]
const airport: [number, number] = [121.336, 31.198]

async function openSlide(member: PersonName = 'approver', purpose = 1) {
  service.signIn(member)
  const slide = openPage(() => carSlideMixin({ carIsTravelBussiness: () => purpose, tabType: () => Number(!purpose) }))
  await slide.form.reloadParam()
  await pass()
  return slide
}

/** The next booking information names unfinished orders of these types. */
const withOrders = (...types: number[]) => service.answerNext(infos, ok({
  IsUsable: true,
  LastContacterPhone: '13800000001',
  SupplierTypeInfos: [{ SupplierType: 2 }, { SupplierType: 3 }],
  UseTypeList: [{ UseType: 2, UseTypeName: '加班', IsUsable: true, NeedTravelForm: 0 }],
  ProcessOrderList: types.map((Type, index) => ({ Type, OrderSerialNo: `C${index}`, SupplyType: 2 })),
}))

test.each([[[2, 3], [3, 2], 3], [[2, 3], [0, 3], 3], [[2, 3], [-1], 2], [[], [2], 0]])('of %j with %j: %i', (offered, wishes, chosen) => {
  expect(choosePlatform(offered, ...wishes)).toBe(chosen)
})

describe('the form', () => {
  test('a temporary ride needs its reason, is validated once and handed over', async () => {
    const { form } = await openSlide()
    form.checkUseType(form.choices.useTypes[2]!)
    await meanwhile(form.submitOrder())
    expect(dialogs.toast?.title).toBe('请填写用车事由')
    form.choices.trimValue('赶 飞  机')
    Object.assign(form.choices, { typedPhone: '13911112222' })
    changeSettings({ RefId: '162' })
    await meanwhile(form.submitOrder())
    expect(dialogs.modals[0]?.content).toBe('您的企业尚未开通用车功能')
    changeSettings({ RefId: '0' })
    await Promise.all([form.submitOrder(), form.submitOrder(), pass()])
    const order = {
      SupplierType: 2,
      IsTravelBussiness: 1,
      ContacterInfo: { Name: '林晓', Phone: '13911112222' },
      PayerType: 0,
      Reason: '赶飞机',
      CarUseType: 3,
      TravelChangeReason: '',
      RegulationId: 'R1',
      SceneId: 96,
      ...noFinance,
      DepartmentId: 11,
      ExternalBusinessOrderIds: [],
      CostCenterListV2: form.costs.groups,
    }
    expect(service.sent('api/order/ValidateBookableFast')).toEqual([order])
    expect(rideAtHand().tcCarParams).toEqual(order)
    expect(currentPage()?.route).toBe('pages/car/index/index')
  })

  test.each([[[0], 2, false], [[1, 1], 2, true], [[1], 3, false], [[1, 1, 1], 2, false]])(
    'unfinished %j on platform %i: may book %s, and may again when they are over', async (types, platform, mayBook) => {
      withOrders(...types)
      const { form, fire } = await openSlide()
      await form.validateOrder(platform)
      expect([await meanwhile(form.validateIsCanUseCar()), form.cptIsCanUse]).toEqual([mayBook, !mayBook])
      withOrders()
      await fire('show')
      expect(await meanwhile(form.validateIsCanUseCar())).toBe(true)
    })

  test('who may not ride, and is given no reason, does not tap in vain', async () => {
    service.answerNext(infos, ok({ IsUsable: false, SupplierTypeInfos: [{ SupplierType: 2 }] }))
    const { form } = await openSlide()
    await meanwhile(form.submitOrder())
    expect(dialogs.modals.map(({ content }) => content)).toEqual(['您的企业尚未开通用车功能'])
  })

  test('a ride that was ordered meanwhile is not overlooked when the reload on return was lost', async () => {
    withOrders()
    const { form, fire } = await openSlide()
    beginRide({ OrderSerialNo: 'C1' })
    service.failNext(infos)
    await fire('show')
    withOrders(0)
    expect([await meanwhile(form.validateIsCanUseCar()), dialogs.toast?.title]).toEqual([false, '您有订单未支付，请尽快处理'])
  })

  test('a ride under way opens the page with type 1; an unpaid one of platform 0 only the cashier', async () => {
    withOrders(1)
    const { form } = await openSlide()
    await meanwhile(form.submitOrder())
    await pass()
    expect(currentPage()?.query).toMatchObject({ type: '1' })
    await form.orderClick({ id: 'C9', title: '', code: '待支付', supplyType: 0 })
    await pass()
    expect([currentPage()?.route, service.calls('api/didi/FetchTicekt')]).toEqual(['pages/payment/pay/pay', []])
  })

  test('without a reply it can be loaded again, and an order is said to be uncertain', async () => {
    service.failNext(infos)
    const { form } = await openSlide()
    expect(form.failure).toBe('网络异常，请检查网络')
    await form.reloadParam()
    await form.validateOrder(3)
    await pass()
    form.ddUseTypeChange(1)
    await pass()
    service.failNext('api/order/SubmitOrder')
    await meanwhile(form.sumbit())
    expect(dialogs.modals[0]?.content).toContain('订单可能已经生成')
    await Promise.all([form.sumbit(), pass()])
    expect(currentPage()?.route).toBe('pages/car/didi/ios')
  })

  test('without a page below, an application that does not fit leads nowhere', async () => {
    const UseTypeList = [{ UseType: 1, UseTypeName: '出差用车', IsUsable: true, NeedTravelForm: 2 }]
    service.answerNext(infos, ok({ IsUsable: true, SupplierTypeInfos: [{ SupplierType: 2 }], UseTypeList }))
    service.answerNext(GetExternalOrderInfos.address, ok({ ProcessInstanceList: [{ IsMatchTravel: false }] }))
    await openSlide()
    const below = pages.shift()
    expect(dialogs.modals[0]?.content).toBe('行程不符，请确认行程后再预订！')
    dialogs.modals[0]!.close({ confirm: true, cancel: false })
    await pass()
    expect(pages.map(({ route }) => route)).toEqual(['pages/test'])
    pages.unshift(below!)
  })

  test.each([[true, '加班:'], [false, '拜访客户:']])('with DiDi too the use type begins the reason; usable: %s', async (IsUsable, Reason) => {
    const UseTypeList = [{ UseType: 2, UseTypeName: '加班', IsUsable }]
    service.answerNext(infos, ok({ SupplierTypeInfos: [{ SupplierType: 3 }], UseTypeList }))
    const { form } = await openSlide()
    expect(form.saveTcCarParams()).toMatchObject({ SupplierType: 3, RegulationId: 'R1', Reason })
  })

  test('another enterprise starts with its own use type', async () => {
    const { form } = await openSlide()
    form.checkUseType(form.choices.useTypes[2]!)
    changeSettings({ EnterpriseId: 1002 })
    withOrders()
    await form.reloadParam()
    expect(form.choices.checkUserTypeItem?.UseTypeName).toBe('加班')
  })

  test('a call that writes ids as texts does not empty the form', async () => {
    const { form } = await openSlide()
    const { Data } = (await meanwhile(getCustomerIndex()))!
    const { EnterpriseId } = Data.Enterprise
    service.answerNext(GetCustomerIndexInfo.address, ok({ ...Data, Enterprise: { ...Data.Enterprise, EnterpriseId: `${EnterpriseId}` } }))
    await meanwhile(getCustomerIndex())
    expect(form.choices.useTypes.map(({ UseTypeName }) => UseTypeName)).toEqual(['差旅用车', '加班', '临时'])
  })

  test.each([Number, String])('nor does a new sign-in that writes them as %o', async (written) => {
    const { form } = await openSlide()
    const account = GetSettings().MemberInfo as Account
    changeAccount({ ...account, EnterpriseId: written(account.EnterpriseId) as number }, {})
    await pass()
    expect(form.choices.useTypes.map(({ UseTypeName }) => UseTypeName)).toEqual(['差旅用车', '加班', '临时'])
  })

  test('a private ride does not inherit the last business ride\'s record', async () => {
    const { map, selectEndPlace } = await openSlide('pointsSaver', 0)
    beginRide({ tcCarParams: { PayerType: 0, ExternalBusinessOrderIds: ['SQ1'] } as DidiOrderParams })
    await map.handleMapDragend(square)
    await selectEndPlace()
    expect(rideAtHand().tcCarParams).toMatchObject({ PayerType: 1, ContacterInfo: { Phone: '13800000008' } })
    expect(rideAtHand().tcCarParams).not.toHaveProperty('ExternalBusinessOrderIds')
  })

  test('a tap waits for the cost fields, and orders nothing once he has changed the ride', async () => {
    const { form } = await openSlide()
    await form.validateOrder(2)
    const chooseTime = () => (useIndexCarStore().carUseTimeInfo.timeVal = '2026-03-17 09:00')
    for (const change of [() => form.selectScene(2), chooseTime, () => {}]) {
      const arrive = service.slow(queryEnterpriseBelongApi.address)
      form.costs.updateData({ modelCode: costCenterCode, memberId: '', selected: [] })
      const tap = form.submitOrder()
      await pass()
      expect([form.isWaiting, service.sent('api/order/ValidateBookableFast')]).toEqual([true, []])
      change()
      arrive()
      await meanwhile(tap)
    }
    expect(service.sent('api/order/ValidateBookableFast')).toMatchObject([{ SceneType: 2 }])
  })

  test('a tap beside rows that are still grey commits him to nothing that they will show', async () => {
    const { form } = await openSlide()
    form.drawRows(false)
    const tap = form.submitOrder()
    await pass()
    expect(dialogs.modals[0]?.content).toMatch(/^信息已更新：手机号码为“\d+”；用车场景为“差旅用车”；.*成本中心为“.+”。是否继续用车？$/)
    dialogs.modals[0]!.close({ confirm: false, cancel: true })
    await tap
    expect(rideAtHand()).toEqual({})
  })

  test('an answer that does not come holds the other rows no longer than an order waits for it', async () => {
    const { form } = await openSlide()
    const arrive = service.slow(queryEnterpriseBelongApi.address)
    form.costs.updateData({ modelCode: costCenterCode, memberId: '', selected: [] })
    expect(form.isTripAsked).toBe(true)
    await vi.advanceTimersByTimeAsync(waitLimit)
    expect([form.costs.loading, form.isTripAsked]).toEqual([true, false])
    arrive()
  })

  test('a lost reply is not "no regulation"', async () => {
    service.failNext('api/didi/QueryDidiRegulations')
    const { form } = await openSlide()
    await form.validateOrder(3)
    expect([form.choices.didiFailure, form.choices.currentDidiType]).toEqual(['网络异常，请检查网络', undefined])
    const tap = form.submitOrder()
    await pass()
    expect(form.choices.currentDidiType?.RegulationId).toBe('R1')
    // His application has come with the regulation: he has not seen it on its row.
    expect(dialogs.modals[0]?.content).toMatch(/^信息已更新：用车场景为“差旅用车”；出差申请为“.+”。是否继续用车？$/)
    dialogs.modals[0]!.close({ confirm: false, cancel: true })
    await tap
    expect(rideAtHand()).toEqual({})
  })

  test('a ride that was ordered leaves neither its time nor its reasons to the next', async () => {
    const { form, fire } = await openSlide()
    const enter = () => {
      useIndexCarStore().carUseTimeInfo = { timeVal: '2026-03-16 15:00', timeValFormat: '' }
      form.choices.trimValue('接客户')
    }
    const kept = async () => (await fire('show'), [useIndexCarStore().carUseTimeInfo.timeVal, form.choices.useReason])
    enter()
    beginRide({})
    expect(await kept()).toEqual(['2026-03-16 15:00', '接客户'])
    beginRide({ OrderSerialNo: 'C1' })
    expect(await kept()).toEqual(['', ''])
    enter()
    expect(await kept()).toEqual(['2026-03-16 15:00', '接客户'])
    // Another form has begun a further ride meanwhile.
    beginRide({ OrderSerialNo: 'C2' })
    beginRide({})
    expect(await kept()).toEqual(['', ''])
    // DiDi names no order.
    await form.validateOrder(3)
    form.ddUseTypeChange(1)
    enter()
    await Promise.all([form.submitOrder(), pass()])
    expect([currentPage()?.route, await kept()]).toEqual(['pages/car/didi/ios', ['', '']])
  })

  test('no ride leaves its application behind whose look-up is late or was lost', async () => {
    const UseTypeList = [{ UseType: 1, UseTypeName: '出差用车', IsUsable: true, NeedTravelForm: 1 }]
    service.answerNext(infos, ok({ IsUsable: true, SupplierTypeInfos: [{ SupplierType: 2 }], UseTypeList }))
    service.failNext(GetExternalOrderInfos.address)
    const { form } = await openSlide('applicant')
    const arrive = service.slow(GetExternalOrderInfos.address)
    const tap = form.validateIsCanUseCar()
    await pass()
    expect([form.applyId, rideAtHand()]).toEqual([[], {}])
    arrive()
    await meanwhile(tap)
    expect(form.applyId).toHaveLength(1)
  })

  test('a tap that still waits orders nothing beside the next one, nor once another page lies on top', async () => {
    withOrders()
    const { form, fire } = await openSlide()
    beginRide({ OrderSerialNo: 'C1' })
    service.failNext(infos)
    await fire('show')
    const arrive = service.slow(infos)
    const taps = [form.submitOrder(), form.submitOrder()]
    await pass()
    const picker = openPage(() => ({}))
    arrive()
    await Promise.all(taps)
    expect([service.sent('api/order/ValidateBookableFast'), currentPage()?.id]).toEqual([[], picker.close().id])
  })

  test('a form that was opened for a private ride finds the application when it turns to business', async () => {
    service.signIn('applicant')
    const purpose = ref(0)
    const form = openPage(() => carBookingMixin({ carIsTravelBussiness: () => purpose.value }))
    await form.reloadParam()
    purpose.value = 1
    await pass()
    expect(form.applyId).toHaveLength(1)
  })

  test('a private ride is not charged to what was chosen for a business one', async () => {
    service.signIn('applicant')
    const purpose = ref(1)
    const form = openPage(() => carBookingMixin({ carIsTravelBussiness: () => purpose.value }))
    await form.reloadParam()
    form.finance.restoreFinance({ enterprise: GetSettings().EnterpriseId, reason: { id: 5, reason: '' }, center: { selectId: 6 } })
    expect(form.saveTcCarParams()).toMatchObject({ ConsumeReasonsId: 5, ProjectCentreId: 6 })
    purpose.value = 0
    expect(form.saveTcCarParams()).toMatchObject(noFinance)
  })

  test('the application that he began from is taken, not the first that fits', async () => {
    const ProcessInstanceList = ['SQ1', 'SQ2'].map(ProcessInstanceId => ({ ProcessInstanceId, IsMatchTravel: true }))
    service.answerNext('GetExternalOrderInfos', ok({ ProcessInstanceList }))
    openPage(() => ({}))
    leaveSettings({ ProcessInstanceId: 'SQ2' })
    const { form } = await openSlide('applicant')
    expect(form.applyId).toEqual(['SQ2'])
  })

  test('what is picked after the app was ended under the picker takes the place of the earlier choice', async () => {
    const slide = await openSlide('marketer')
    function pickOver(selectId: number, form?: OpenPage) {
      chosenFor('department').give({ selectId, selectName: '部门' }, form)
      chosenFor('reason').give({ id: selectId, reason: '' }, form)
    }
    slide.form.selectDep()
    pickOver(11)
    await slide.fire('show')
    slide.form.selectDep()
    const { page: form } = reloadPage(slide, () => {
      const again = carBookingMixin({ carIsTravelBussiness: () => 1 })
      void again.reloadParam()
      return again
    }, () => pickOver(12, currentPage()))
    service.failNext(infos)
    await pass()
    await form.reloadParam()
    expect([form.DepartmentId, form.finance.checkFinanceReason.id]).toEqual([12, 12])
  })

  test('a private ride waits for its points, and for no switch of the enterprise', async () => {
    service.signIn('pointsSaver')
    changeSettings({ openFinanceSystem: undefined })
    service.answerNext('GetEnterpriseConfigListByConfigType', refuse('无权限'))
    const arrive = service.slow(queryBonuspointsSummaryApi.address)
    const slide = openPage(() => carSlideMixin({ carIsTravelBussiness: () => 0, tabType: () => 1 }))
    await slide.form.reloadParam()
    expect([slide.form.failure, slide.form.isInited]).toEqual([undefined, true])
    const answer = slide.form.validateIsCanUseCarPerson()
    arrive()
    expect([await answer, dialogs.modals]).toEqual([true, []])
  })

  test('a private ride with too few points is refused', async () => {
    const { form } = await openSlide('approver', 0)
    changeSettings({ BonusPointsUseCarLimited: 999999 })
    expect(await form.validateIsCanUseCarPerson()).toBe(false)
    expect(dialogs.modals[0]?.content).toBe('您的可使用积分低于999999，无法积分用车。')
  })
})

describe('the map', () => {
  test('the car-hailing page begins where the rider was last, as the map counts it', async () => {
    const locate = vi.spyOn(phone, 'position').mockResolvedValue({ latitude: 31.23, longitude: 121.47, type: 'wgs84' })
    const { map } = await openSlide()
    const { CurrentLat = 0, CurrentLon = 0 } = GetSettings().carMapDetailPosition ?? {}
    expect([CurrentLon, CurrentLat]).toEqual(useIndexCarStore().mapCenter)
    expect(CurrentLon).not.toBe(121.47)
    locate.mockRejectedValue(new Error('no position'))
    await map.getCurLocation(2)
    expect(GetSettings().carMapDetailPosition).toBeNull()
    locate.mockRestore()
  })

  test.each([true, false])('a start that was being looked up when he enlarged the map is there on the way back (%s)', async (isFound) => {
    const { map } = await openSlide()
    const arrive = service.slow(geocode)
    void map.handleMapDragend(square)
    map.clickSizeIcon()
    if (isFound) arrive()
    await pass()
    map.clickSizeIcon()
    arrive()
    await pass()
    expect(useIndexCarStore().startPlaceInfo.Regeocode?.Location).toBe(square.join())
  })

  test('only the newest look-up counts, also after a failed one', async () => {
    const { map } = await openSlide()
    service.answerNext(geocode, refuse('繁忙'))
    await map.handleMapDragend(square)
    expect([map.loadingStatus, useIndexCarStore().requestLoading, map.regeocode]).toEqual([false, false, undefined])
    await Promise.all([map.handleMapDragend(airport), map.handleMapDragend(square)])
    expect([map.isInZone, map.recommendPointList.length]).toEqual([false, 3])
  })

  test('a start that is found while another page lies on top is there on the way back', async () => {
    const { map, fire } = await openSlide()
    const arrive = service.slow(geocode)
    const finding = map.handleMapDragend(square)
    const other = openPage(() => ({}))
    arrive()
    await pass()
    useIndexCarStore().startPlaceInfo = {}
    other.close()
    await fire('show')
    await finding
    expect(map.regeocode?.Name).toBeTruthy()
  })

  test('a start in an airport that is found after the destination was asked for does not become that', async () => {
    const { map, fire } = await openSlide()
    const finding = map.handleMapDragend(airport)
    const places = openPage(() => ({}))
    useIndexCarStore().placeType = placeTypes.end
    await pass()
    places.close()
    await fire('show')
    await finding
    await map.confirmStartPoint(airport)
    expect([currentPage()!.route, useIndexCarStore().endPlaceInfo]).toEqual(['pages/test', {}])
  })

  test('in an airport a set point is asked for once; the enlarged map changes the start only when confirmed', async () => {
    const { map } = await openSlide()
    const start = () => useIndexCarStore().startPlaceInfo.Regeocode?.Name
    await map.handleMapDragend(airport)
    expect([map.isInZone, map.greenAreaCoordinateList.length]).toEqual([true, 5])
    await map.confirmStartPoint(airport)
    expect([map.isInZone, start()]).toEqual([false, '虹桥国际机场-6号门'])
    map.clickSizeIcon()
    await map.handleMapDragend(square)
    const proposed = map.regeocode?.Name
    expect(start()).toBe('虹桥国际机场-6号门')
    map.confirmBtnClick()
    expect([start(), useIndexCarStore().mapEnlarge]).toEqual([proposed, false])
  })

  test('the destination hands both places over, in the place page\'s stead', async () => {
    const { map, selectEndPlace } = await openSlide()
    await selectEndPlace()
    expect(dialogs.toast?.title).toBe('请选择出发地!')
    await map.handleMapDragend(square)
    await selectEndPlace()
    await pass()
    enterPage(() => takeAskedRow<object>()).answer({ location: '121.49,31.24', locationName: '外滩', placeType: 2 })
    await pass()
    expect(pages.map(({ route }) => route).slice(-2)).toEqual(['pages/test', 'pages/car/index/index'])
    expect(rideAtHand().carInfo).toMatchObject({
      startPlaceCityInfo: { CityName: '上海' },
      endPlaceInfo: { Regeocode: { Name: '外滩' } },
      carUseTimeInfo: { timeVal: '' },
    })
    expect(useIndexCarStore().endPlaceInfo).toEqual({})
  })

  test('no ride goes on whose start was lost while its destination was looked up', async () => {
    const { map, selectEndPlace } = await openSlide()
    await map.handleMapDragend(square)
    await selectEndPlace()
    await pass()
    useIndexCarStore().startPlaceInfo = {}
    enterPage(() => takeAskedRow<object>()).answer({ location: '121.49,31.24', locationName: '外滩', placeType: 2 })
    await pass()
    expect([pages.some(({ route }) => route === 'pages/car/index/index'), dialogs.toast?.title]).toEqual([false, '请选择出发地!'])
  })

  test('the place page waits under a cover for its destination, and gives way where that needs a set point', async () => {
    const { map, selectEndPlace } = await openSlide()
    await map.handleMapDragend(square)
    await selectEndPlace()
    await pass()
    const arrive = service.slow(geocode)
    enterPage(() => takeAskedRow<object>()).answer({ location: airport.join(), locationName: '虹桥国际机场', placeType: 2 })
    await pass()
    expect(cover.value).toBeDefined()
    arrive()
    await pass()
    expect([cover.value, currentPage()!.route, map.isInZone]).toEqual([undefined, 'pages/test', true])
    await map.confirmStartPoint(airport)
    expect(currentPage()!.route).toBe('pages/car/index/index')
  })

  test('a place that is chosen after the app was ended under the place page is taken as what it was chosen for', async () => {
    const slide = await openSlide()
    await slide.map.handleMapDragend(square)
    const start = useIndexCarStore().startPlaceInfo.Regeocode?.Name
    const place = { location: '121.49,31.24', locationName: '外滩' }
    const choose = (placeType: number) => chosenFor('place').give({ ...place, placeType }, currentPage())
    const open = () => carSlideMixin({ carIsTravelBussiness: () => 1 })
    const { page } = reloadPage(slide, open, () => choose(2))
    await pass()
    const { startPlaceInfo, endPlaceInfo } = rideAtHand().carInfo as Record<string, { Regeocode: object }>
    expect([startPlaceInfo!.Regeocode, endPlaceInfo!.Regeocode]).toMatchObject([{ Name: start }, { Name: '外滩' }])
    reloadPage(page, open, () => choose(1))
    await pass()
    expect(useIndexCarStore().startPlaceInfo.Regeocode?.Name).toBe('外滩')
  })
})
