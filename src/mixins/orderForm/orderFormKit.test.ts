import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { reactive, toRefs } from 'vue'
import { dialogs } from '@/kit/dialogs'
import { currentPage, navigateBack, openPage, pages } from '@/kit/page'
import { command, type Envelope, query, type Reply } from '@/common/endpoint'
import { GetEnterpriseConfigListByConfigType } from '@/common/endpoints/enterprise/config'
import { FinanceCostBelongInfo } from '@/common/endpoints/orderForm/attribution'
import type { NamedTraveller, TravelFields } from '@/common/endpoints/orderForm/types'
import { queryBonuspointsSummaryApi } from '@/common/endpoints/points/points'
import type { PassengerRecord } from '@/common/endpoints/travellers/passengers'
import { productTypeConfig, publicConfigKey } from '@/common/products'
import { tapToRetry, tellRefusal } from '@/common/refusals'
import { ask } from '@/common/request'
import { changeSettings } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { noCoupon } from '@/mixins/coupons/chosenCoupon'
import { chosenFor } from '@/mixins/pickers/picker'
import { answer } from '../../../service/machinery/answer'
import type { PersonName } from '../../../service/subjects/members/people'
import { spendCoupon } from '../../../service/subjects/coupons/coupons'
import { objectionTo, type Verdict, verdictOf } from '../../../service/subjects/orderForm/verdict'
import { bonusPointsOf, pointsFor, refundPoints, spendPoints } from '../../../service/subjects/points/points'
import { staffOf } from '../../../service/subjects/travellers/travellers'
import {
  answerRow,
  leaveSettings,
  ok,
  refuse,
  reloadPage,
  startService,
} from '../../../service/testing'
import { orderFormKit } from './orderFormKit'
import type { Cost } from './price'
import { waitLimit } from './waiting'

// The least product that can stand on the kit: a price for each traveller, and a standard of 500.
interface Booked {
  productType: number
  travellers: NamedTraveller[]
  price: number
}
type Ordered = Booked & TravelFields & { IsSelfPaid: boolean, ExternalBusinessOrderIds: string[] }
const Check = query<Booked, Reply<Partial<Verdict>>>('b2b', 'Sample/Check')
const Create = command<Ordered, Envelope>('b2b', 'Sample/Create')
const judged = ({ productType, travellers, price }: Booked) => ({ productType, travellers, overPrice: price > 500 ? travellers : [] })
answer(Check, (booked, { world, member }) => ok(verdictOf(world, member, judged(booked))))
answer(Create, (order, { world, member }) => {
  const objection = objectionTo(verdictOf(world, member, judged(order)), order)
  return objection ? refuse(objection) : ok()
})

function SampleForm(productType: number) {
  const state = reactive({ price: 400, travellers: [] as PassengerRecord[], overlay: [] as string[] })
  const named = ({ Id, CustomerId, Name }: NamedTraveller) => ({ Id, CustomerId, Name })
  const booked = () => ({ productType, price: state.price, travellers: state.travellers.map(named) })
  const kit = orderFormKit({ productType, cost, follow, validataStandard })
  kit.travellersOf = () => state.travellers

  function cost(): Cost {
    const total = state.price * state.travellers.length
    return { beforeCoupon: total, total: off => total - off, personal: () => 0 }
  }

  function validataStandard(): void {
    if (!state.travellers.length) return kit.clearVerdict()
    const params = booked()
    kit.simplePassengerList = params.travellers
    void kit.checkStandard(Check, params, ({ Data: { BreakRuleList: rules, BreakRuleReasonInfos: reasons, PassengerList, ...rest } }) => {
      kit.takeVerdict({ overAmount: Math.max(0, params.price - 500), rules, reasons, passengers: PassengerList, ...rest })
    })
  }

  function follow(hasChanged: boolean) {
    if (hasChanged) kit.passengerChangeValidate()
  }

  const overlay = {
    loading: () => state.overlay.push('open'),
    done: ({ animated = true } = {}) => state.overlay.push(animated ? 'ticked' : 'closed'),
  }
  const submit = () => kit.submitOrder(overlay, {
    commitment: () => ({ 手机号: '' }),
    check: () => kit.checkTravelInfo() && kit.checkBookable(),
    send: () =>
      ask(Create, { ...booked(), ...kit.orderFields(), IsSelfPaid: kit.isSelfPaid, ExternalBusinessOrderIds: kit.applicationIds }),
    onCreated: () => kit.openCreatedOrder({ serialNo: 'X1', CanPay: !kit.showApproval }),
    onRefused: ({ Msg }) => state.overlay.push(Msg!),
  })

  return reactive({ ...toRefs(kit), ...toRefs(state), submit })
}

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] })
})
afterEach(() => void vi.useRealTimers())

/** Lets replies arrive while so many ms pass. */
async function pass(ms = 1000) {
  for (let round = 0; round < 20; round++) {
    await new Promise(resolve => setImmediate(resolve))
    await vi.advanceTimersByTimeAsync(ms / 20)
  }
}
const day = (days: number) => service.world.clock.now().add(days, 'day').format('YYYY-MM-DD')
const toast = () => dialogs.toast?.title
const orders = () => service.calls('Sample/Create').map(({ body }) => body)
function agree() {
  answerDialog(true)
  return pass()
}
const answerDialog = (confirm: boolean, cancel = !confirm) => dialogs.modals[0]!.close({ confirm, cancel })

async function open({ productType = 1, who = 'traveller' as PersonName, settings = {}, isLoaded = true } = {}) {
  const member = service.signIn(who)
  leaveSettings(settings)
  const form = openPage(() => SampleForm(productType))
  form.isLoaded = isLoaded
  void form.fire('load')
  void form.fire('show')
  await pass()

  function travel(names: string[], price = 400) {
    const staff = staffOf(service.world, member.enterprise)
    form.price = price
    form.travellers = names.map((Name) => {
      const { Id, CustomerId } = staff.find(({ CustomerName }) => CustomerName === Name)!
      return { Id, CustomerId, Name, CustomerName: Name }
    })
    form.passengerChangeValidate()
    return pass()
  }
  const tap = (ms?: number) => Promise.race([form.submit().then(() => pass(0)), pass(ms)])
  /** The picker that has opened leaves its choice and goes back. */
  function pick(leave: () => unknown) {
    leave()
    navigateBack()
    return pass()
  }
  const giveReason = () => {
    form.checkOverReason()
    return pick(() => answerRow({ ReasonId: 142, Reason: '只剩这间' }))
  }
  return { form, member, travel, tap, pick, giveReason }
}

test('over the standard an order needs a reason and approvers, and a new verdict drops the reason', async () => {
  service.withoutGaps()
  const { form, travel, tap, giveReason } = await open({ settings: { isOpenBonusPoints: 1 } })
  form.canUseBonusPoint = { CanUsePoints: 1000, PersonalUseScale: 10 }
  form.setDeductionType(1)
  await travel(['陈一鸣'], 600)
  await giveReason()
  await travel(['陈一鸣', '林晓'], 600)
  await tap()
  expect([toast(), form.isClickCreateOrder, form.overlay]).toEqual(['请输入超规原因', false, []])

  await giveReason()
  await Promise.all([tap(), tap()])
  await tap()
  expect(orders()).toMatchObject([{
    BreakRuleMsg: '只剩这间',
    DepartmentId: 11,
    CostCenter: null,
    ApprovalerInfos: { TravelApprovalerNotifiers: [{ AuditorName: '林晓' }] },
    // Points pay for private orders alone.
    IsUseBonusPointsPay: false,
  }])
  expect(orders()[0]!.CostCenterListV2).not.toHaveLength(0)
  expect(form.overlay).toEqual(['open', 'ticked'])
  expect(currentPage()).toMatchObject({ route: 'pages/order3.0/hotel/detail', query: { orderNo: 'X1' } })
  expect(dialogs.modals[0]?.content).toContain('订单已提交')

  dialogs.modals = []
  const { page: again } = reloadPage(form, () => SampleForm(1))
  await pass()
  void again.submit()
  await pass()
  expect([dialogs.modals[0]?.content, orders().length]).toEqual([expect.stringContaining('订单已提交'), 1])
})

test.each([[1, true, false], [5, false, false], [6, true, true]])('product %d: who pays the excess, also after a new verdict', async (
  productType,
  paysAtFirst,
  paysAgain,
) => {
  const { form, travel } = await open({ productType })
  form.isCanSelfPaid = true
  await travel(['陈一鸣'], 600)
  expect([form.isSelfPaid, form.isOver, form.showApproval]).toEqual([paysAtFirst, !paysAtFirst, !paysAtFirst])
  expect(form.overRuleData.reasons!.every(({ ReasonId }) => ReasonId)).toBe(true)

  form.changePayType(paysAtFirst ? 0 : 1)
  expect(form.isOver).toBe(paysAtFirst)
  await travel(['陈一鸣'], 700)
  expect(form.isSelfPaid).toBe(paysAgain)

  form.changePayType(1)
  await travel(['陈一鸣'], 400)
  form.changePayType(0)
  expect(form.isOver).toBe(false)
})

test.each([['others', ['林晓']], ['nobody', []]])('a late verdict does not count once %s travel', async (_, names) => {
  const { form, travel } = await open()
  const arrive = service.slow('Sample/Check')
  await travel(['陈一鸣'], 600)
  await travel(names)
  expect(form.validataCount).toBe(0)
  arrive()
  await pass()
  expect(form.isOver).toBe(false)
})

test('a verdict that arrives during the wait stops the order', async () => {
  const { form, travel, tap } = await open()
  const arrive = service.slow('Sample/Check')
  await travel(['陈一鸣'], 600)
  await tap()
  arrive()
  await pass()
  expect([toast(), form.overlay, form.isClickCreateOrder, orders()]).toEqual(['请输入超规原因', ['open', 'closed'], false, []])
})

test('the wait has a limit, and a form that was left sends nothing', async () => {
  const { form, travel, tap } = await open()
  await pass()
  const arrive = service.slow('VerifyReservationPermissions')
  await travel(['陈一鸣'])
  expect(form.isTripAsked).toBe(true)
  await tap(waitLimit)
  await pass(0)
  expect([toast(), form.overlay, form.isClickCreateOrder]).toEqual(['订单校验超时，请稍后重试', ['open', 'closed'], false])
  expect(form.isTripAsked).toBe(false)

  await tap()
  form.close()
  arrive()
  await pass()
  expect(orders()).toEqual([])
})

test.each(['Sample/Check', 'VerifyReservationPermissions', 'queryEnterpriseBelong'])('a lost %s is asked again', async (address) => {
  const { form, travel, tap } = await open()
  service.failNext(address)
  service.failNext(address)
  await travel(['陈一鸣'])
  dialogs.modals = []
  await tap()
  expect([form.overlay, form.validataCount, orders()]).toEqual([['open', 'closed'], 0, []])
  await tap()
  // What he had not seen before.
  if (address === 'queryEnterpriseBelong') await agree()
  expect(currentPage()).toMatchObject({ route: 'pages/payment/pay/pay', query: { serialNo: 'X1', productType: '1' } })
})

test('whoever taps while rows are looked up waits, and reads in one question what has filled them', async () => {
  const arrive = ['GetExternalOrderInfos', 'GetMyDepartments', 'queryEnterpriseBelong'].map(address => service.slow(address))
  const { form, travel, tap } = await open({ who: 'applicant', settings: { ProcessInstanceId: 'SQ20260002' } })
  form.externalParam = { ProductType: 1, DstCity: '深圳', departDate: day(8), BackDate: day(9) }
  void form.GetExternalOrder()
  await travel(['苏晴'])
  await tap()
  expect([toast(), form.overlay, orders()]).toEqual([undefined, ['open'], []])
  arrive.forEach(come => come())
  await pass()
  expect(dialogs.modals.map(({ content }) => content)).toEqual([
    '信息已更新：出差单为“深圳展会布展”；预订部门为“产品部”；苏晴的成本中心为“日常差旅”；审批人为“林晓”；抄送人为“顾远”。是否继续预订？',
  ])
  expect(orders()).toEqual([])
  await agree()
  expect(orders()).toMatchObject([{ DepartmentId: 11, ExternalBusinessOrderIds: ['SQ20260002'] }])
})

test('he has seen no row that the form did not show yet', async () => {
  const arrive = service.slow('GetMyDepartments')
  const { form, travel, tap } = await open({ isLoaded: false })
  await travel(['陈一鸣'])
  form.isLoaded = true
  await tap()
  arrive()
  await pass()
  expect(dialogs.modals[0]?.content).toBe('信息已更新：预订部门为“产品部”；陈一鸣的成本中心为“日常差旅”。是否继续预订？')
})

test('whoever orders before the form shows a total is asked about it', async () => {
  const arrive = service.slow('GetMyCouponList')
  const { form, travel, tap } = await open({ settings: { bookingMethod: 0 } })
  form.isCanUseCoupon = true
  void form.getCouponDetail()
  await travel(['陈一鸣'])
  await tap()
  arrive()
  await pass()
  expect([dialogs.modals[0]?.content, orders()]).toEqual([`信息已更新：总价为￥${form.totalPrice}。是否继续预订？`, []])
})

test('nobody is asked about a department that has no row', async () => {
  const arrive = service.slow('GetMyDepartments')
  const { form, travel, tap } = await open({ productType: productTypeConfig.flight })
  form.isNeedBookReason = true
  await travel(['陈一鸣'])
  await tap()
  arrive()
  await pass()
  expect([dialogs.modals, orders()]).toEqual([[], [expect.objectContaining({ DepartmentId: 11 })]])
})

test('two refusals lead back one page, not two', async () => {
  openPage(() => ({}), {}, 'pages/below')
  const { travel } = await open()
  service.answerNext('Sample/Check', refuse('差标服务繁忙'))
  service.answerNext('VerifyReservationPermissions', refuse('权限服务繁忙'))
  await travel(['陈一鸣'])
  answerDialog(false)
  await pass()
  expect(pages.at(-1)!.route).toBe('pages/below')
  expect(dialogs.modals).toEqual([])
})

test('an order without a reply may exist: the user is led to his trips, and the button lives', async () => {
  const { form, travel, tap } = await open()
  await travel(['陈一鸣'])
  service.failNext('Sample/Create')
  await tap()
  expect([form.overlay, form.isClickCreateOrder]).toEqual([['open', 'closed'], false])
  expect(dialogs.modals[0]!.content).toContain('订单可能已经生成')
  answerDialog(true)
  await pass()
  expect(currentPage()!.route).toBe('pages/order3.0/triplist')
})

test('a traveller who may not be booked is named', async () => {
  service.withoutGaps()
  const { travel, tap } = await open()
  await travel(['陈一鸣', '张建国'])
  await tap()
  expect(toast()).toMatch(/^张建国./)
  expect(orders()).toEqual([])
})

test('without a department a ticket goes out, unless it needs approval', async () => {
  service.answerNext('GetMyDepartments', ok({}))
  const { travel, tap, giveReason } = await open({ productType: 5 })
  await travel(['陈一鸣'], 600)
  await giveReason()
  await tap()
  expect(toast()).toBe('请选择所属部门')
  await travel(['陈一鸣'])
  await tap()
  expect(orders()).toMatchObject([{ DepartmentId: null, ApprovalerInfos: null }])
})

test('another department brings its own approvers, whom the user may have to choose', async () => {
  const { form, travel, tap, pick, giveReason } = await open()
  await travel(['陈一鸣'], 600)
  await giveReason()
  form.changeTravelDepartment()
  await pick(() => answerRow({ selectId: 12, selectName: '市场部' }))
  await tap()
  expect([form.departmentName, toast()]).toEqual(['市场部', '请选择第（1）级审批人'])
})

const applicationFor = (traveller: NamedTraveller, id: string) =>
  ({ ProcessInstanceId: id, BusinessNo: id, ProductType: 0, BusinessTripReason: '', TravelList: [], TravelPassengers: [traveller] })

test('the applications of an order have to cover all who need one', async () => {
  const { form, travel, tap, pick } = await open()
  await travel(['孙悦', '钱程'])
  await tap()
  expect(toast()).toBe('请选择出差申请单')

  form.openApplications()
  // It knows him by name alone.
  await pick(() => answerRow({ applications: [applicationFor({ Name: '孙悦' }, 'SQ20260003')] }))
  await tap()
  expect(dialogs.modals[0]!.content).toBe('出差申请单和出行人不匹配，请重新选择。')
  expect(form.travellers.map(({ CustomerId }) => form.getMatchingBusinessTripFormForTravelers(CustomerId))).toEqual(['SQ20260003', ''])
})

test('while the switches are unknown, he does not change an application that may be fixed', async () => {
  service.signIn('traveller').enterprise.configs = { [publicConfigKey.travelBillCanChange]: '1' }
  const { form } = await open({ productType: 5, settings: { ProcessInstanceId: 'SQ20260001' } })
  const own = currentPage()
  changeSettings({ openFinanceSystem: undefined })
  service.failNext(GetEnterpriseConfigListByConfigType.address)
  await pass()
  const tap = async () => {
    void Promise.resolve(form.openApplications()).catch(tellRefusal)
    await pass()
    return [currentPage() === own, form.isPickerClosed]
  }
  service.failNext(GetEnterpriseConfigListByConfigType.address)
  expect([await tap(), toast()]).toEqual([[true, false], '网络异常，请检查网络'])
  expect(await tap()).toEqual([true, true])
})

test('where the application of the search was used up meanwhile, another one can be chosen, also if it is fixed', async () => {
  const { form, travel, tap } = await open({ productType: 5, settings: { ProcessInstanceId: 'SQ20260001' } })
  useCommonStore().travelBillCanChange = false
  expect(form.isPickerClosed).toBe(true)
  service.withTraits('application: used up by a booking')
  await form.GetExternalOrder()
  await travel(['孙悦'])
  await tap()
  expect([toast(), form.isPickerClosed]).toEqual(['请选择出差申请单', false])
})

test('an enterprise that takes a typed reason instead of an application demands none', async () => {
  const { form, travel, tap } = await open()
  form.isNeedBookReason = true
  await travel(['孙悦'])
  await tap()
  expect(orders()).toHaveLength(1)
})

test('with one application for each traveller, his own survives the next verdict', async () => {
  const { form, travel, tap, pick } = await open({ settings: { businessTripForTravelers: true } })
  await travel(['孙悦', '钱程'])
  form.openRow(form.needTravelFormOfPassengerList[1]!)
  await pick(() => answerRow({ applications: [applicationFor(form.travellers[1]!, 'SQ20260004')] }))
  await travel(['钱程', '陈一鸣', '孙悦'])
  await tap()
  expect([toast(), form.applicationIds]).toEqual(['请选择孙悦的出差单', ['SQ20260004']])
  expect(form.needTravelFormOfPassengerList.map(({ BTF }) => BTF?.BusinessNo)).toEqual(['SQ20260004', undefined])
})

test.each([['北京', true], ['成都', false]])('the application of the search, for a stay in %s', async (DstCity, fits) => {
  const { form } = await open({ settings: { ProcessInstanceId: 'SQ20260001' } })
  form.externalParam = { ProductType: 1, DstCity, departDate: day(3), BackDate: day(4) }
  await form.GetExternalOrder()
  expect(form.applicationIds).toEqual(fits ? ['SQ20260001'] : [])
  expect(dialogs.modals[0]?.content).toBe(fits ? undefined : '行程不符，请确认行程后再预订！')
})

test('the application of the search is asked for again when its reply was lost', async () => {
  const { form } = await open({ settings: { ProcessInstanceId: 'SQ20260001' } })
  form.externalParam = { ProductType: 1, DstCity: '北京', departDate: day(3), BackDate: day(4) }
  service.failNext('GetExternalOrderInfos')
  await form.GetExternalOrder()
  answerDialog(true)
  await pass()
  expect(form.applicationIds).toEqual(['SQ20260001'])
})

test('the coupon follows the total until the user chooses, and points pay what it leaves', async () => {
  const { form, member, travel, pick } = await open({ who: 'pointsSaver', settings: { bookingMethod: 0, isOpenBonusPoints: 1 } })
  Object.assign(form, { isCanUseCoupon: true, canUseBonusPoint: bonusPointsOf(service.world, member), travellers: [{}], price: 200 })
  await form.getCouponDetail({ StartDate: day(1), EndDate: day(2) }, () => {})
  expect(form.totalPrice).toBe(170)
  form.toCheckCoupon()
  await pick(() => {})
  await travel(['叶知秋'], 300)
  form.setDeductionType(1)
  expect([form.couponInfo.Price, form.deductionPoint, form.totalPrice]).toEqual([50, 1280, 122])
  expect(pointsFor(service.world, member, 250)).toEqual({ points: 1280, yuan: 128 })

  form.toCheckCoupon()
  expect(currentPage()!.query).toMatchObject({ couponId: '101', totalPrice: '300' })
  await pick(() => answerRow(noCoupon))
  await travel(['叶知秋'], 400)
  expect([form.couponInfo.IsNoCheck, form.totalPrice]).toEqual([1, 272])
  expect(form.orderFields()).toMatchObject({ UsedCoupons: [], IsUseBonusPointsPay: true })
})

test('the coupon that the form holds already is no change when it is tapped again', async () => {
  const { form, travel, pick } = await open()
  form.isCanUseCoupon = true
  await travel(['陈一鸣'])
  const checks: number[] = []
  for (const CouponId of [102, 102, 103]) {
    form.toCheckCoupon()
    await pick(() => answerRow({ CouponId, CouponAmount: 5 }))
    checks.push(service.calls('Sample/Check').length)
    expect(form.usedCoupons).toMatchObject([{ CouponId }])
  }
  expect(checks).toEqual([2, 2, 3])
})

test('his own coupon goes while the order does not reach its minimum, and the row says so', async () => {
  const { form, travel, pick } = await open({ who: 'pointsSaver', settings: { bookingMethod: 0 } })
  form.isCanUseCoupon = true
  await form.getCouponDetail({ StartDate: day(1), EndDate: day(2) }, () => {})
  await travel(['叶知秋'], 300)
  const large = form.couponList.find(({ CouponId }) => CouponId === form.usedCoupons[0]!.CouponId)
  form.toCheckCoupon()
  await pick(() => answerRow(large!))
  const seen: unknown[] = []
  for (const price of [200, 300]) {
    await travel(['叶知秋'], price)
    seen.push([form.totalPrice, form.usedCoupons.length, form.couponHint])
  }
  expect(seen).toEqual([[200, 0, '订单金额不满足使用条件'], [250, 1, '请选择优惠券']])
})

test('a late reply waits while another trip lies on the form, so that it asks nothing there', async () => {
  const { form } = await open({ who: 'pointsSaver', settings: { bookingMethod: 0 } })
  const arrive = [service.slow('GetMyCouponList'), service.slow('Sample/Check')]
  Object.assign(form, { isCanUseCoupon: true, travellers: [{ Id: 1 }] })
  void form.getCouponDetail({}, () => {})
  form.passengerChangeValidate()
  const other = openPage(() => ({}), {}, 'pages/other')
  service.answerNext('Sample/Check', refuse('差标服务繁忙'))
  arrive.forEach(come => come())
  await pass()
  expect(dialogs.modals).toEqual([])
  other.close()
  void form.fire('show')
  await pass()
  expect([form.totalPrice, form.validataCount]).toEqual([350, 0])
})

test('refused coupons and a refused department are not taken for none: a tap asks again', async () => {
  service.answerNext('GetMyDepartments', refuse('系统繁忙'))
  const { form, travel } = await open({ who: 'pointsSaver', settings: { bookingMethod: 0 } })
  expect([form.departmentName, form.departmentHint, toast()]).toEqual(['', tapToRetry, '系统繁忙'])
  form.changeTravelDepartment()
  await pass()
  expect([form.departmentName, form.canEditDepart]).toEqual(['设计部', true])

  form.isCanUseCoupon = true
  service.answerNext('GetMyCouponList', refuse('优惠券服务繁忙'))
  await form.getCouponDetail({ StartDate: day(1), EndDate: day(2) }, () => {})
  await travel(['叶知秋'], 300)
  expect([form.couponHint, form.totalPrice, toast()]).toEqual([tapToRetry, 300, '优惠券服务繁忙'])
  form.toCheckCoupon()
  await pass()
  expect([form.couponHint, form.totalPrice]).toEqual(['请选择优惠券', 250])
})

test('an order waits for the department only on business', async () => {
  service.answerNext('GetMyDepartments', refuse('系统繁忙'))
  const business = await open()
  await business.travel(['陈一鸣'])
  for (const [message, told] of [['仍然繁忙', '仍然繁忙'], ['', '出错了，请稍后再试']] as const) {
    service.answerNext('GetMyDepartments', refuse(message))
    await business.tap()
    expect([toast(), orders()]).toEqual([told, []])
  }
  await business.tap()
  await agree()
  expect(orders()).toMatchObject([{ DepartmentId: 11 }])

  service.slow('GetMyDepartments')
  const own = await open({ settings: { bookingMethod: 0 } })
  await own.travel(['陈一鸣'])
  await own.tap()
  expect(orders()).toHaveLength(2)
})

test('wanting no coupon counts though none applies yet', async () => {
  const { form, travel, pick } = await open({ who: 'pointsSaver', settings: { bookingMethod: 0 } })
  Object.assign(form, { isCanUseCoupon: true, travellers: [{}], price: 1 })
  await form.getCouponDetail({ StartDate: day(1), EndDate: day(2) })
  form.couponList = form.couponList.filter(({ RuleInfo }) => RuleInfo)
  expect(form.couponInfo).toEqual({})
  form.toCheckCoupon()
  await pick(() => answerRow(noCoupon))
  await travel(['叶知秋'], 400)
  expect([form.couponInfo.IsNoCheck, form.totalPrice]).toEqual([1, 400])
})

test('an order that can have no coupon offers none', async () => {
  const { form } = await open({ who: 'pointsSaver', settings: { bookingMethod: 0 } })
  await form.getCouponDetail({}, () => {})
  form.toCheckCoupon()
  expect([form.couponHint, currentPage()!.route]).toEqual(['', 'pages/test'])
})

test('the price is computed though the coupons never come', async () => {
  const { form } = await open()
  form.travellers = [{ Id: 1, Name: '', CustomerName: '' }]
  service.failNext('GetMyCouponList')
  await form.getCouponDetail({}, () => {})
  expect(form.totalPrice).toBe(400)
})

test('who has spent his points in another tab is asked before his order costs more than the form says', async () => {
  const { form, member, travel, tap } = await open({ who: 'pointsSaver', settings: { bookingMethod: 0, isOpenBonusPoints: 1 } })
  form.canUseBonusPoint = bonusPointsOf(service.world, member)
  await travel(['叶知秋'])
  form.setDeductionType(1)
  expect(form.totalPrice).toBe(272)
  service.slow(queryBonuspointsSummaryApi.address)
  await tap(waitLimit)
  await pass(0)
  expect([toast(), form.isClickCreateOrder]).toEqual(['订单校验超时，请稍后重试', false])
  spendPoints(service.world, member, { serialNo: 'X1', productLine: 1, points: 1280 })
  void tap()
  await pass()
  expect([form.totalPrice, orders(), dialogs.modals[0]?.content]).toEqual([400, [], expect.stringContaining('400')])
  answerDialog(true)
  await pass()
  expect(orders()).toHaveLength(1)
})

test('so is who has used up his percentage coupon there', async () => {
  const { form, member, travel, tap } = await open({ who: 'privileged' })
  form.isCanUseCoupon = true
  await travel(['顾远'])
  await form.getCouponDetail()
  expect(form.totalPrice).toBe(380)
  spendCoupon(service.world, member, form.couponInfo.Id!, 55)
  void tap()
  await pass()
  expect([form.totalPrice, orders(), dialogs.modals[0]?.content]).toEqual([395, [], expect.stringContaining('395')])
})

test('a coupon list that is lost at the tap takes no coupon away, and is not told', async () => {
  const { form, travel, tap } = await open({ who: 'privileged' })
  form.isCanUseCoupon = true
  await travel(['顾远'])
  await form.getCouponDetail()
  service.failNext('GetMyCouponList')
  await tap()
  expect([toast(), orders()]).toMatchObject([undefined, [{ UsedCoupons: [{ CouponId: form.couponInfo.Id }] }]])
})

test('points that an order has spent come back once', () => {
  const { world } = service
  const member = service.signIn('pointsSaver')
  const balance = () => bonusPointsOf(world, member)!.CanUsePoints
  spendPoints(world, member, { serialNo: 'X1', productLine: 1, points: pointsFor(world, member, 19.9).points })
  expect(balance()).toBe(1081)
  refundPoints(world, member, 'X1')
  refundPoints(world, member, 'X1')
  expect(balance()).toBe(1280)
})

test('a subject needs its project and a bearer', async () => {
  const { form, pick } = await open()
  const missing = () => form.validateSubject() ? '' : toast()
  form.isDiyProject = true
  expect([missing(), form.diySubjectCostCenter]).toEqual(['请选择所属科目', {}])
  form.changeCheckSubject({ SubjectName: '售前', Type: 1 })
  expect(missing()).toBe('请选择项目')
  form.checkDiyProject()
  await pick(() => answerRow({ selectId: 7, selectName: '江畔二期', selectType: 3 }))
  expect(missing()).toBe('请选择费用承担方')
  expect(form.orderFields().CostCenter).toEqual({ CostCenterId: 7, CostCenterType: 3, CostCenterName: '江畔二期' })

  form.changeCheckSubject({ SubjectName: '其他', Type: 2 })
  await form.fire('show')
  expect(missing()).toBe('请输入项目名称')
})

test('a finance system asks for reason and project centre, from which the rest may follow', async () => {
  const { form } = await open({ productType: 5, settings: { openFinanceSystem: 1 } })
  const missing = () => form.checkBeLongCanSubmit() ? '' : toast()
  async function choose(row?: string, choice = {}) {
    if (row) chosenFor(row).give(choice, currentPage())
    await form.fire('show')
    return form.costBelonging.demand()
  }
  const FinanceConfig = { needTripReason: 1, costBelongConfigs: [{ rangeValue: 1 }, { rangeValue: 2 }] }
  form.financeInit({ FinanceCheckInfo: { IsProjectCenterRequired: true, FinanceConfig } })
  expect(missing()).toBe('请选择消费事由')
  await choose('reason', { id: 3 })
  expect(missing()).toBe('请选择项目中心')
  await choose('projectCenter', { selectId: 21 })
  expect(missing()).toBe('请选择费用归属项目')
  // Whoever has no row to choose the department himself can't go on.
  for (const reply of [refuse('项目已停用'), refuse('项目已停用')]) service.answerNext(FinanceCostBelongInfo.address, reply)
  expect(await choose('projectCenter', { selectId: 22 })).toBe(false)
  expect([toast(), missing()]).toEqual(['项目已停用', '请选择费用归属部门'])
  // Back on the form from any page, it is asked again.
  await choose()
  expect(missing()).toBe('')
  expect(form.financeFields())
    .toEqual({ ConsumeReasonsId: 3, ProjectCentreId: 22, CostBelongInfo: { DepartmentId: 11, CostProjectId: 22 } })

  await choose('projectCenter', { selectId: 21 })
  await choose('financeProject', { selectId: 23, selectName: '二期' })
  expect(form.checkFinanceProject.selectName).toBe('二期')
  const arrive = service.slow(FinanceCostBelongInfo.address)
  const isKnown = choose('projectCenter', { selectId: 24, selectName: '三期' })
  await pass()
  // It may not hold any more.
  expect(form.checkFinanceProject.selectName).toBeUndefined()
  arrive()
  await isKnown
  expect(form.checkFinanceProject.selectName).toBe('三期')
})

test.each([['stays', 1], ['leaves', 0]])('what follows from the project centre is asked again: who %s gets %i', async (does, count) => {
  const { form, travel, tap } = await open({ settings: { openFinanceSystem: 1 } })
  await travel(['张敏'])
  service.failNext(FinanceCostBelongInfo.address)
  chosenFor('projectCenter').give({ selectId: 22 }, currentPage())
  void form.fire('show')
  await pass()
  expect([form.financeFields().CostBelongInfo.DepartmentId, form.costBelonging.failure]).toEqual([0, '网络异常，请检查网络'])
  const arrive = service.slow(FinanceCostBelongInfo.address)
  await tap()
  if (does === 'leaves') form.close()
  arrive()
  await pass()
  expect([form.financeFields().CostBelongInfo.DepartmentId, orders().length]).toEqual([11, count])
})
