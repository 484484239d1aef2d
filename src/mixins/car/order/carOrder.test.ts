import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { computed, reactive } from 'vue'
import { dialogs } from '@/kit/dialogs'
import { carrier } from '@/kit/http'
import { currentPage, navigateBack, openPage } from '@/kit/page'
import { type CarStandard, type DidiRegulation, GetBookingInfosFast, QueryPrice } from '@/common/endpoints/car/prices'
import { $request } from '@/common/request'
import { changeSettings, GetSettings } from '@/common/settings'
import { useIndexCarStore } from '@/common/store/indexCar'
import { ownApplicationNo } from '../../../../service/subjects/applications/applications'
import type { Member } from '../../../../service/subjects/members/members'
import type { PersonName } from '../../../../service/subjects/members/people'
import { payOrder } from '../../../../service/subjects/orders/life'
import { orderWithNo } from '../../../../service/subjects/orders/orders'
import { answerRow, leaveSettings, noFinance, ok, refuse, reloadPage, startService } from '../../../../service/testing'
import { chosenIn, isDidi } from '../ride'
import { rideAtHand } from '../rideRecord'
import { carApplicationsMixin } from './applications'
import { type CarOrderHost, carOrderMixin } from './carOrder'

let service: ReturnType<typeof startService>
let rider: Member
beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2026, 2, 16, 10) })
  service = startService()
})
afterEach(() => void vi.useRealTimers())

const pass = (seconds = 0.1) => vi.advanceTimersByTimeAsync(seconds * 1000)
const sent = (address: string) => service.sent(address)
async function answerDialog(confirm = true) {
  await pass()
  const { content, close } = dialogs.modals[0]!
  close({ confirm, cancel: !confirm })
  await pass()
  return content
}

const place = (Name: string, Longitude: number) =>
  ({ Name, Address: `${Name}路口`, Longitude, Latitude: 31.23, CityName: '上海', CityCode: '321' })

/** Of a ride from 人民广场 to 外滩. */
const ordered = {
  PayerType: 1,
  BookType: 0,
  SupplierType: 0,
  ExternalBusinessOrderIds: [],
  StartCityId: '321',
  StartCityName: '上海',
  StartName: '人民广场',
  StartAddress: '人民广场路口',
  EndCityId: '321',
  EndCityName: '上海',
  EndName: '外滩',
  EndAddress: '外滩路口',
  TravelChangeReason: '',
  SceneType: 1,
  UnitedPricekey: 'U11',
  IsTravelBussiness: 1,
}

/** The car page's part at its prices, with the first use type and the services chosen whose numbers are given. */
async function atPrices(member: PersonName, { to = '外滩', suppliers = [11, 12], useType = {}, platform = 2 } = {}) {
  rider = service.signIn(member)
  const bookInfoData = (await $request({ apiName: GetBookingInfosFast, params: { PayerType: 0 } })).Data!
  const activeUseTypeItem = { ...bookInfoData.UseTypeList![0], SceneType: 1, ...useType }
  const way = { StartAddress: '', EndAddress: '', StartLongitude: 121.47, EndLongitude: 121.53, StartLatitude: 31.23, EndLatitude: 31.23 }
  const ride = { TravelStandardType: activeUseTypeItem.UseType, UseType: 0, UseTime: '', PayerType: 1, IsUsePoint: 0 }
  const params = { ...way, ...ride, RegulationList: [], ExternalBusinessOrderId: '' }
  const prices = (await $request({ apiName: QueryPrice, params })).Data!
  const selectedPriceList = prices.PriceList!.slice(0, 1)
  for (const offer of selectedPriceList[0]!.CarPriceList!) offer.IsSelected = suppliers.includes(offer.CarSupplier)

  const page: CarOrderHost = reactive({
    step: 2,
    mode: 'index',
    orderNo: '',
    validateStep: 0,
    carPlatFormType: platform,
    startPosition: place('人民广场', 121.47),
    endPosition: place(to, 121.53),
    bookInfoData,
    activeUseTypeItem,
    selectedPriceList,
    ProcessOrderList: [],
    validTravelStandardData: {},
    isIncludeDidi: computed(() => selectedPriceList.flatMap(chosenIn).some(isDidi)),
    isCanSelfPay: !!prices.IsCanSelfPay,
    enterprisePay: prices.ExpendPrice!,
    unitedPricekey: prices.UnitedPricekey!,
    didiDelayTime: 2,
    mapDrawingWithOrderNo: { type: '' as const },
    isCheckingStandard: false,
    demandPrices: async () => true,
    confirmStart: async () => true,
    demandBookingInfo: async () => true,
    goNext: () => void (page.step = 3),
    takeVerdict: (verdict: CarStandard) => void (page.validTravelStandardData = verdict),
    showErrorMsg: vi.fn(),
    onBackClick: vi.fn(),
  })
  const order = openPage(() => carOrderMixin(page))
  await pass(1)
  return Object.assign(order, { page })
}

async function called(...options: Parameters<typeof atPrices>) {
  const order = await atPrices(...options)
  order.travel.fields.setReason('拜访客户')
  await order.bar.handleCallCar()
  await pass()
  return order
}

describe('calling', () => {
  test('nobody calls a car that his enterprise refuses, also where that was not known at his tap', async () => {
    const { bar, travel } = await atPrices('traveller')
    rider.customer.PermittedBook.CarCanNotBookingMsg = '贵公司暂未开通用车'
    changeSettings({ IsUserNewExpense: undefined })
    travel.fields.setReason('拜访客户')
    void bar.handleCallCar()
    await vi.waitFor(() => expect(dialogs.modals[0]?.content).toBe('贵公司暂未开通用车'))
  })

  test('two taps make one order, which is followed to the paid ride', async () => {
    const { bar, panel, page, travel, fire } = await atPrices('traveller', { useType: { UseType: 3 } })
    await bar.handleCallCar()
    expect([dialogs.toast?.title, travel.isOpen, page.step]).toEqual(['请填写用车事由', true, 2])
    travel.fields.setReason('拜访客户')
    travel.fields.setPhone('13911112222')
    // A digit too many within the number pushes out none.
    travel.fields.setPhone('139111912222')
    travel.fields.costs.updateData({ modelCode: 'projectCenter', memberId: GetSettings().MemberInfo!.MemberId!, selected: [{ id: 303 }] })
    changeSettings({ RefId: '162' })
    void bar.handleCallCar()
    expect(await answerDialog()).toBe('您的企业尚未开通用车功能')
    changeSettings({ RefId: '0' })
    await Promise.all([bar.handleCallCar(), bar.handleCallCar()])
    expect(sent('SubmitOrderNew')).toEqual([{
      ...ordered,
      TravelStandardType: 3,
      UseTime: '',
      UserType: 0,
      ServiceType: 0,
      CarCreateList: [
        { CarTypeId: 1, Code: '11-1', PriceMark: 'Q1', CarSupplier: 11 },
        { CarTypeId: 1, Code: '12-1', PriceMark: 'Q2', CarSupplier: 12 },
      ],
      ContacterInfo: { Name: '陈一鸣', Phone: '13911112222' },
      DepartmentId: 11,
      CostCenterListV2: travel.fields.costs.groups,
      Reason: '拜访客户',
    }])

    const seen = new Set<string>()
    for (let second = 0; second < 70; second++) {
      await pass(1)
      seen.add(`${panel.orderStatus} ${page.mapDrawingWithOrderNo.type}`)
    }
    expect([...seen]).toEqual(['1 waitingCar', '10 waitingDriver', '11 driverArrived', '12 driving', '30 tripend'])
    expect(panel.result?.orderDetail).toMatchObject({ CompanyPaid: 20, PersonalIsPayFinish: false })
    const polls = sent('QueryOrderExt').length
    await pass(3600)
    expect(sent('QueryOrderExt')).toHaveLength(polls)

    await fire('hide')
    payOrder(service.world, orderWithNo(service.world, page.orderNo)!, 1)
    await fire('show')
    expect([panel.orderStatus, panel.result?.carButtonControl]).toEqual([31, [50, 20]])
  })

  test.each([
    ['a refused check', 'ValidTravelStandard', refuse('系统繁忙'), [11], '系统繁忙'],
    ['an order refused without a word', 'SubmitOrderNew', refuse(''), [11], '提交订单失败'],
    ['DiDi alone without its approval', 'SyncApprovalInfo', refuse('同步失败'), [3], '同步失败'],
    ['an order without a reply', 'SubmitOrderNew', undefined, [11], '订单可能已经生成'],
    ['a DiDi order without a reply', 'api/order/SubmitOrder', undefined, [3], '订单可能已经生成'],
  ])('%s leads back to the prices', async (_, address, reply, suppliers, text) => {
    const { bar, page, travel } = await atPrices('applicant', { suppliers })
    service.answerNext('GetExternalOrderInfos', ok({ ProcessInstanceList: [heldBy(GetSettings().MemberInfo!.MemberId!)] }))
    await travel.fields.findApplication()
    service.answerNext('ValidTravelStandard', address === 'ValidTravelStandard' ? reply! : ok({ IsBookable: true }))
    changeSettings({ rememberDidiNotShow: true })
    await pass(1)
    if (!reply) service.failNext(address)
    else if (address !== 'ValidTravelStandard') service.answerNext(address, reply)
    void bar.handleCallCar()
    expect(await answerDialog(false)).toContain(text)
    expect([page.step, bar.isWaiting]).toEqual([2, false])
  })

  test('what has changed since the tap is not ordered without a word', async () => {
    const { bar, page } = await atPrices('traveller', { suppliers: [11] })
    page.demandPrices = async () => {
      for (const offer of page.selectedPriceList[0]!.CarPriceList!) offer.CarPrice += 10
      return true
    }
    void bar.handleCallCar()
    expect(await answerDialog(false)).toMatch(/车费由￥.+变为￥.+是否继续呼叫？$/)
    expect([page.step, sent('SubmitOrderNew')]).toEqual([2, []])
    page.demandPrices = async () => {
      for (const offer of page.selectedPriceList[0]!.CarPriceList!) offer.IsSelected = false
      return true
    }
    await bar.handleCallCar()
    expect([dialogs.toast?.title, page.step]).toEqual(['请选择至少1种车型', 2])
    // -1 is no limit, so nothing is left for the rider.
    Object.assign(page, { isCanSelfPay: true, enterprisePay: -1 })
    expect(bar.selfPay).toBe('')
  })

  test('nothing is ordered at prices that have run out while he was asked', async () => {
    const { bar, page } = await atPrices('traveller', { suppliers: [11] })
    const { selectedPriceList } = page
    page.demandPrices = async () => {
      for (const offer of selectedPriceList[0]!.CarPriceList!) offer.CarPrice += 10
      return true
    }
    void bar.handleCallCar()
    await pass(1)
    Object.assign(page, { selectedPriceList: [], demandPrices: async () => false })
    await answerDialog()
    expect([page.step, bar.isWaiting, sent('SubmitOrder')]).toEqual([2, false, []])
  })

  test('the last verdict may ask for a reason too', async () => {
    const { bar, page, travel } = await atPrices('applicant')
    service.answerNext('GetExternalOrderInfos', ok({ ProcessInstanceList: [heldBy(GetSettings().MemberInfo!.MemberId!)] }))
    await travel.fields.findApplication()
    await pass(1)
    service.answerNext('ValidTravelStandard', ok({ IsBookable: true, IsChangeTravel: true }))
    await bar.handleCallCar()
    expect([dialogs.toast?.title, page.step, travel.isOpen, sent('SubmitOrderNew')]).toEqual(['请输入行程变更原因', 2, true, []])
  })

  test('a ride against the standard leaves no stage behind for the next order that is opened', async () => {
    const { page, panel } = await called('traveller', { useType: { UseType: 2 } })
    expect(page.showErrorMsg).toHaveBeenCalledOnce()
    page.step = 2
    expect(panel.validateStep).toBe(0)
  })

  test('a page that is left during the check orders nothing', async () => {
    const { bar, close } = await atPrices('traveller')
    const arrive = service.slow('ValidTravelStandard')
    const call = bar.handleCallCar()
    await pass()
    close()
    arrive()
    await call
    expect(sent('SubmitOrderNew')).toEqual([])
  })

  test('DiDi beside our own cars is offered later and takes the order over', async () => {
    const { panel, page, travel, bar } = await atPrices('traveller', { suppliers: [11, 3] })
    const time = { UseTime: '2026-03-17 09:00', UserType: 1 }
    useIndexCarStore().carUseTimeInfo = { timeVal: time.UseTime, timeValFormat: '' }
    travel.fields.setPhone('13911112222')
    await bar.handleCallCar()
    await pass()
    const rider = { ContacterInfo: { Name: '陈一鸣', Phone: '13911112222' }, DepartmentId: 11, CostCenterListV2: travel.fields.costs.groups }
    const CarCreateList = [{ CarTypeId: 1, Code: '11-1', PriceMark: 'Q1', CarSupplier: 11 }]
    expect(sent('SubmitOrderNew')).toEqual([
      { ...ordered, ...time, ...rider, TravelStandardType: 1, ServiceType: 1, CarCreateList, Reason: '' },
    ])
    await pass(2)
    expect(panel.showDidiRemind).toBe(true)
    await panel.createDidiOrder()
    expect(sent('api/order/SubmitOrder')).toEqual([{
      ...time,
      ...rider,
      ...noFinance,
      AddressInfo: {
        StartCityCode: '321',
        StartCityId: '321',
        StartAddress: '人民广场',
        StartLongitude: 121.47,
        StartLatitude: 31.23,
        EndCityCode: '321',
        EndCityId: '321',
        EndAddress: '外滩',
        EndLongitude: 121.53,
        EndLatitude: 31.23,
      },
      SupplierType: 3,
      PayerType: 0,
      IsTravelBussiness: 1,
      Reason: '',
      CarUseType: 1,
      BookType: 0,
      ExternalBusinessOrderIds: [],
      TravelChangeReason: '',
      ValidType: 2,
      SceneType: 1,
      RegulationId: 'R1',
      SceneId: 96,
      OrderSerialNoFromDoVa: page.orderNo,
      isIncludeDidi: true,
      didiDelayTime: 2,
    }])
    expect([currentPage()?.route, orderWithNo(service.world, page.orderNo)?.state]).toEqual(['pages/car/didi/ios', 'cancelled'])
    expect(panel.showDidiRemind).toBe(false)
  })

  test('the box before DiDi can be left, and remembers its tick; DiDi\'s order ends its application too', async () => {
    const { bar, page } = await atPrices('traveller', { suppliers: [3] })
    leaveSettings({ ProcessInstanceId: 'SQ1' })
    for (const close of [() => bar.closeDidiBox(), () => bar.handleDidiShowConfirm(true)]) {
      void bar.handleCallCar()
      await pass()
      expect([bar.showDidiBox, sent('api/order/SubmitOrder')]).toEqual([true, []])
      close()
      await pass()
      expect(page.step).toBe(2)
    }
    const carWebUrl = expect.stringContaining('/partners/didi')
    expect(GetSettings()).toMatchObject({ rememberDidiNotShow: true, carWebUrl, ProcessInstanceId: '' })
  })
})

const ownTrip = () => ownApplicationNo(service.world, rider, 1)
const heldBy = (CustomerId: string) => ({ ProcessInstanceId: ownTrip(), IsMatchTravel: true, TravelPassengers: [{ CustomerId }] })

describe('travel information', () => {
  test('an application and a reason go with the rides that ask for them, never with a private one', async () => {
    const { travel, page, bar } = await atPrices('applicant')
    travel.fields.setReason('拜访客户')
    const find = async (...ProcessInstanceList: object[]) => {
      service.answerNext('GetExternalOrderInfos', ok({ ProcessInstanceList }))
      await Promise.all([travel.fields.findApplication(), pass(1)])
      return travel.getTravelInfo().applyId
    }
    expect(await find(heldBy('another'))).toEqual([ownTrip()])
    await bar.handleCallCar()
    expect(await answerDialog()).toBe('出差申请单和出行人不匹配，请重新选择。')
    expect(await find()).toEqual([])
    await bar.handleCallCar()
    expect([dialogs.toast?.title, page.step]).toEqual(['请选择出差申请单', 2])

    const atWorkPlace = { UseType: 1, SceneType: 2, NeedTravelForm: 2 }
    for (const useType of [atWorkPlace, { UseType: 100, NeedTravelForm: 0 }]) {
      page.activeUseTypeItem = useType
      expect(await find(heldBy('another'))).toEqual([])
      expect(travel.getTravelInfo()).toMatchObject({ useReason: '', travelChangeReason: '' })
    }
    await bar.handleCallCar()
    expect(sent('SubmitOrderNew')).toMatchObject([{ ExternalBusinessOrderIds: [], Reason: '', IsTravelBussiness: 0, DepartmentId: 0 }])
  })

  const temporary = (NeedTravelForm: number) => ({ UseType: 3, UseTypeName: '临时', IsUsable: true, NeedTravelForm })

  test('a temporary ride takes its application along, and the regulation that he has chosen for DiDi', async () => {
    const rule = (RegulationId: string): DidiRegulation => ({ RegulationId, RegulationName: '', NeedTravelForm: 2 })
    const RegulationList = ['R1', 'R2', 'R3'].map(rule)
    const useType = { ...temporary(0), ExternalRegulationList: { IsFetchSuccess: true, RegulationList } }
    const { travel, page, bar } = await atPrices('applicant', { suppliers: [3], useType })
    changeSettings({ rememberDidiNotShow: true })
    const allow = (...rules: DidiRegulation[]): CarStandard =>
      ({ IsBookable: true, UseTypeInfo: { ...temporary(2), ExternalRegulationList: { IsFetchSuccess: true, RegulationList: rules } } })
    page.validTravelStandardData = allow(...RegulationList)
    travel.handleSelectDidiRuleItem(2)
    page.validTravelStandardData = allow(...RegulationList.slice(1))
    service.answerNext('GetExternalOrderInfos', ok({ ProcessInstanceList: [heldBy(GetSettings().MemberInfo!.MemberId!)] }))
    await travel.fields.findApplication()
    await pass(1)
    service.answerNext('ValidTravelStandard', ok(page.validTravelStandardData))
    await bar.handleCallCar()
    expect(sent('ValidTravelStandard')).toMatchObject([{ ExternalBusinessOrderId: [ownTrip()] }])
    expect(sent('api/order/SubmitOrder')).toMatchObject([{ RegulationId: 'R3', ExternalBusinessOrderIds: [ownTrip()] }])
  })

  test('a temporary ride does not go without the application that only its verdict asks for', async () => {
    const { travel, page, bar } = await atPrices('applicant', { useType: temporary(0) })
    travel.fields.setReason('赶飞机')
    service.failNext('GetExternalOrderInfos')
    page.demandPrices = async () => {
      page.validTravelStandardData = { UseTypeInfo: temporary(1) }
      return true
    }
    service.answerNext('GetExternalOrderInfos', ok({ ProcessInstanceList: [heldBy(GetSettings().MemberInfo!.MemberId!)] }))
    const isCalled = bar.handleCallCar()
    await pass(1)
    const question = dialogs.modals.at(-1)!
    expect(question.content).toContain('出差申请为“')
    question.close({ confirm: true, cancel: false })
    await Promise.all([isCalled, pass(1)])
    expect(sent('ValidTravelStandard')).toMatchObject([{ ExternalBusinessOrderId: [ownTrip()] }])
  })

  test('a picked application that differs from the ride needs a reason', async () => {
    const { travel, page, fire } = await atPrices('applicant')
    travel.fields.selectBusinessTrip()
    answerRow({ applications: [heldBy(GetSettings().MemberInfo!.MemberId!)] })
    await fire('show')
    await pass(1)
    page.validTravelStandardData = { IsChangeTravel: true, ChangeReasonList: [{ ReasonId: 132, Reason: '其他' }] }
    expect([travel.checkTravelInfo(), dialogs.toast?.title]).toEqual([false, '请输入行程变更原因'])
    travel.checkOverReason()
    travel.changeReasons.radioChange(132)
    travel.submitReason()
    expect([dialogs.toast?.title, travel.isChoosingReason]).toEqual(['请输入其他原因', true])
    travel.changeReasons.textarea = '改期'
    travel.submitReason()
    expect([travel.checkTravelInfo(), travel.travelChangeReason]).toEqual([true, '改期'])
  })

  test('where the enterprise lists no reasons for that, he gives one in his own words', async () => {
    const { travel, page, fire } = await atPrices('applicant')
    travel.fields.selectBusinessTrip()
    answerRow({ applications: [heldBy(GetSettings().MemberInfo!.MemberId!)] })
    await fire('show')
    await pass(1)
    page.validTravelStandardData = { IsChangeTravel: true, ChangeReasonList: [] }
    travel.checkOverReason()
    travel.changeReasons.textarea = '改期'
    travel.submitReason()
    expect([travel.checkTravelInfo(), travel.travelChangeReason]).toEqual([true, '改期'])
  })

  test('hidden rows show while their value is demanded and missing', async () => {
    service.failNext('GetMyDepartments')
    const { travel: { fields }, page } = await atPrices('applicant')
    changeSettings({ isPrivilegeStaffs: true, openFinanceSystem: 1 })
    expect([fields.NeedTravelForm, fields.showsDepartment]).toEqual([2, true])
    fields.selectDep()
    page.activeUseTypeItem = { UseType: 1, NeedTravelForm: 1 }
    await pass()
    expect([fields.NeedTravelForm, fields.showsDepartment, fields.commitment().所属部门]).toEqual([0, false, ''])
  })

  test('the DiDi tab sends its order, or hands one with an application on', async () => {
    service.failNext('QueryDidiRegulations')
    const { didiForm, page } = await atPrices('pointsSaver', { platform: 3 })
    expect([didiForm.isAnswered, didiForm.errorMsg]).toEqual([false, '网络异常，请检查网络'])
    await didiForm.getDidiUseTypes()
    await pass(1)
    page.ProcessOrderList = [{ OrderSerialNo: '', StartName: '', EndName: '', ProcessType: 1 }]
    await didiForm.sumbit()
    expect(dialogs.toast?.title).toBe('您有订单未支付，请尽快处理')
    Object.assign(page, { ProcessOrderList: [], activeUseTypeItem: { UseType: 100 } })
    await didiForm.handleSelectDidiRuleItem(1)
    await pass(1)
    await didiForm.sumbit()
    expect(sent('api/order/SubmitOrder'))
      .toMatchObject([{ Reason: '加班用车:', CarUseType: 1, ExternalBusinessOrderIds: [], RegulationId: 'R2' }])
    navigateBack()
    await didiForm.handleSelectDidiRuleItem(0)
    await pass(1)
    await didiForm.sumbit()
    expect(currentPage()?.route).toBe('pages/car/didi/checkUseType')
    expect(rideAtHand().tcCarParams?.ExternalBusinessOrderIds).toEqual([ownTrip()])
    // A temporary ride has other applications.
    Object.assign(didiForm.didiUseTypes[1]!, { NeedTravelForm: 1, IsTemporaryForBusinessTrip: true })
    await didiForm.handleSelectDidiRuleItem(1)
    expect(sent('GetExternalOrderInfos').at(-1)?.TicketModel).toBe(71)
  })
})

test('after a reload, the application of a temporary ride is looked for among those of such rides', async () => {
  service.signIn('applicant')
  const host = { travellerName: () => '陈晨', NeedTravelForm: () => 2, isTemporary: () => true, withoutMatch: () => [] }
  const logic = () => carApplicationsMixin(host)
  const page = openPage(logic)
  page.selectBusinessTrip()
  answerRow({ applications: [{ ProcessInstanceId: 'SQ1' }] })
  await page.fire('show')
  const { page: reloaded } = reloadPage(page, logic)
  await pass()
  expect(sent('GetExternalOrderInfos').at(-1)).toMatchObject({ ExternalIdList: ['SQ1'], TicketModel: 71 })
  reloaded.close()
})

describe('following', () => {
  test('a late poll does not bring a cancelled order back', async () => {
    const { panel } = await called('traveller', { to: '滴水湖' })
    const arrive = service.slow('QueryOrderExt')
    await pass(3.5)
    await panel.handleCancelOrder()
    arrive()
    await pass(400)
    expect([panel.orderStatus, panel.validateStep, dialogs.modals]).toEqual([42, 0, []])
  })

  test('a cancellation without a reply is not called a failure', async () => {
    const { panel } = await called('traveller', { to: '滴水湖' })
    service.failNext('CancelOrder')
    expect(await panel.handleCancelOrder()).toBe(false)
    expect(dialogs.toast?.title).toBe('没有收到结果，订单可能已取消')
  })

  test('a cancelled ride does not come back as waiting when the read after it is lost', async () => {
    const { panel } = await called('traveller', { to: '滴水湖' })
    service.failNext('QueryOrderExt')
    expect(await panel.handleCancelOrder()).toBe(true)
    expect(panel.notice).toBe('已提交，最新状态没有加载出来')
    await pass(4)
    expect([panel.notice, panel.orderStatus, panel.validateStep]).toEqual(['', 42, 0])
  })

  test('a driver who accepts while the question stands is not given up', async () => {
    const { panel, page } = await called('traveller', { to: '滴水湖' })
    await pass(312)
    const { orderDetail, ...ride } = panel.result!
    service.answerNext('QueryOrderExt', ok({ ...ride, orderDetail: { ...orderDetail, orderStatus: 10 } }))
    await answerDialog()
    expect(sent('CancelOrder')).toEqual([])
    expect(page.onBackClick).not.toHaveBeenCalled()
  })

  test('the question goes once a driver has accepted', async () => {
    const { panel } = await called('traveller', { to: '滴水湖' })
    await pass(312)
    expect(dialogs.modals).toHaveLength(1)
    const { orderDetail, ...ride } = panel.result!
    service.answerNext('QueryOrderExt', ok({ ...ride, orderDetail: { ...orderDetail, orderStatus: 10 } }))
    await pass(3.5)
    expect([panel.orderStatus, dialogs.modals]).toEqual([10, []])
  })

  test('nobody accepts: one question, also after a lost poll', async () => {
    const { panel, page } = await called('traveller', { to: '滴水湖' })
    service.failNext('QueryOrderExt')
    await pass(308)
    expect([sent('QueryOrderExt').slice(1, 4).map(poll => poll.OrderStatus), dialogs.modals]).toEqual([[1, 1000, 1], []])
    await pass(4)
    expect(await answerDialog()).toBe('附近暂无司机接单，请您重新下单')
    expect([panel.orderStatus, dialogs.modals]).toEqual([42, []])
    expect(page.onBackClick).toHaveBeenCalledWith(true)
  })

  test('a ride that waits for its approval is followed to its driver', async () => {
    const { panel } = await called('traveller')
    const { orderDetail, ...ride } = panel.result!
    service.answerNext('QueryOrderExt', ok({ ...ride, orderDetail: { ...orderDetail, orderStatus: 0 } }))
    await pass(3.5)
    expect(panel.orderStatus).toBe(0)
    await pass(7)
    expect([panel.orderStatus, panel.result?.driverDetail?.driverName]).toEqual([10, '王师傅'])
  })

  test('a booked ride has until shortly before its time to find a driver', async () => {
    useIndexCarStore().carUseTimeInfo = { timeVal: '2026-03-16 10:32', timeValFormat: '' }
    await called('traveller', { to: '滴水湖' })
    await pass(400)
    expect(dialogs.modals).toEqual([])
    await pass(40)
    expect(dialogs.modals).toHaveLength(1)
  })

  test('a ride that its driver gives back has as long as a new one to find another', async () => {
    const { panel } = await called('traveller', { to: '滴水湖' })
    await pass(250)
    const { orderDetail, ...ride } = panel.result!
    const currentTime = '2026-03-16 10:04:14'
    for (const news of [{ orderStatus: 10 }, { orderStatus: 1, IsReDispatch: true, ReDispatchStatus: 100, currentTime }]) {
      service.answerNext('QueryOrderExt', ok({ ...ride, orderDetail: { ...orderDetail, ...news } }))
      await pass(3.5)
    }
    expect(panel.title).toBe('正在改派中，请耐心等待')
    await pass(290)
    expect(dialogs.modals).toEqual([])
    await pass(30)
    expect(dialogs.modals).toHaveLength(1)
  })

  test('the time that an approval takes is no wait for a driver', async () => {
    const { panel } = await called('traveller', { to: '滴水湖' })
    const { orderDetail, ...ride } = panel.result!
    for (const [orderStatus, AuditDesc] of [[0, '待审批'], [1, '审批通过']] as const) {
      const news = { orderStatus, currentTime: '2026-03-16 10:20:00' }
      service.answerNext('QueryOrderExt', ok({ ...ride, orderDesc: { AuditDesc }, orderDetail: { ...orderDetail, ...news } }))
      await pass(3.5)
    }
    await pass(290)
    expect([panel.orderStatus, dialogs.modals]).toEqual([1, []])
  })

  test('what cancelling would cost means nothing any more once the ride is ordered anew', async () => {
    const { panel, page } = await called('traveller', { to: '滴水湖' })
    await pass(308)
    const arrive = service.slow('GetCancelConsume')
    void panel.cancelWaiting()
    await pass(4)
    await answerDialog()
    expect(page.onBackClick).toHaveBeenCalledWith(true)
    arrive()
    await pass()
    expect([panel.orderStatus, dialogs.toast]).toEqual([42, undefined])
  })

  test('he is asked again after a refused cancellation, however late the refusal', async () => {
    const { panel } = await called('traveller', { to: '滴水湖' })
    await pass(312)
    const { fetch } = carrier
    carrier.fetch = async (url, init) => {
      if (String(url).includes('CancelOrder')) await new Promise(resolve => setTimeout(resolve, 2000))
      return fetch(url, init)
    }
    service.answerNext('CancelOrder', refuse('暂时无法取消'))
    await answerDialog()
    await pass(4)
    expect([panel.orderStatus, dialogs.modals.length]).toEqual([1, 1])
  })

  test('who cancels his wait loses nothing unasked: a driver may have accepted since the last answer', async () => {
    const { panel } = await called('traveller')
    await panel.cancelWaiting()
    expect([panel.orderStatus, dialogs.modals]).toEqual([42, []])

    const next = await called('traveller')
    service.silent('QueryOrderExt')
    await pass(8)
    void next.panel.cancelWaiting()
    expect(await answerDialog(false)).toContain('取消费')
    expect([next.panel.validateStep, sent('CancelOrder').length]).toEqual([3, 1])
  })

  test('a new driver is named when he has been found, not only when he is sought', async () => {
    const { panel } = await called('traveller', { to: '张江' })
    await pass(8)
    const { orderDetail, driverDetail, ...ride } = panel.result!
    // The notice comes with the driver's name, which only a whole answer brings.
    const seen: unknown[] = []
    for (const [ReDispatchStatus, driverName] of [[100, '王师傅'], [100, '王师傅'], [0, '赵师傅'], [0, '赵师傅']]) {
      const now = { orderDetail: { ...orderDetail, IsReDispatch: true, ReDispatchStatus }, driverDetail: { ...driverDetail, driverName } }
      service.answerNext('QueryOrderExt', ok({ ...ride, ...now }))
      await pass(3.5)
      seen.push([panel.isReDispatch, panel.result?.orderDetail.ReDispatchStatus, panel.result?.driverDetail?.driverName])
    }
    expect(seen).toEqual([[false, 0, '王师傅'], [true, 100, '王师傅'], [true, 100, '王师傅'], [true, 0, '赵师傅']])
  })

  test('a new driver is named; giving him up costs a fee and a reason', async () => {
    const { panel } = await called('traveller', { to: '张江' })
    await pass(8)
    expect(panel.result?.driverDetail?.driverName).toBe('王师傅')
    await pass(14)
    expect([panel.orderStatus, panel.isReDispatch, panel.result?.driverDetail?.driverName]).toEqual([10, true, '李师傅'])

    void panel.handleBtnClick(60)
    await answerDialog()
    await panel.cancelForReason()
    expect(dialogs.toast?.title).toBe('请选择取消原因')
    panel.chooseReason(11)
    await panel.cancelForReason()
    expect([panel.isChoosingReason, panel.result?.orderDetail]).toMatchObject([false, { orderStatus: 43, totalPrice: 5 }])
  })
})
