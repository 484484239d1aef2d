import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { currentPage, navigateBack, openPage, pages, redirectTo } from '@/kit/page'
import { phone } from '@/kit/phone'
import { WaimaiPresave } from '@/common/endpoints/meals/takeout'
import { $request } from '@/common/request'
import { changeSettings, GetSettings } from '@/common/settings'
import { getCustomerIndexInfo } from '@/common/members/customer'
import { beginTrip } from '@/common/trip'
import { tellMealOutcomeOnLeaving } from '@/mixins/meals/leaving'
import { TakeoutPage } from '@/mixins/meals/takeout'
import { noteOrder } from '@/mixins/orderForm/underWay'
import { ok, refuse, startService } from '../../../service/testing'
import { carSlideMixin } from './booking/carSlide'
import { tellOutcomeOnLeaving } from './order/leaving'

let service: ReturnType<typeof startService>
beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2026, 2, 16, 10) })
  service = startService()
  service.signIn('approver')
})
afterEach(() => void vi.useRealTimers())

const pass = () => vi.advanceTimersByTimeAsync(1000)
const told = () => dialogs.modals[0]?.content ?? dialogs.toast?.title

async function openSlide(id?: string) {
  const slide = openPage(() => carSlideMixin({ carIsTravelBussiness: () => 1 }), {}, undefined, id)
  await Promise.all([slide.form.reloadParam(), pass()])
  return slide
}

test('a reloaded form of the second home makes the same order, from the same start', async () => {
  phone.position = async () => ({ longitude: 121.4737, latitude: 31.2304 })
  const before = await openSlide()
  await before.form.validateOrder(2)
  before.form.checkUseType(before.form.choices.useTypes[2]!)
  Object.assign(before.form.choices, { useReason: '赶飞机', typedPhone: '13911112222' })
  await Promise.all([before.map.handleMapDragend([121.46, 31.22]), pass()])
  const [order, start, { id }] = [before.form.saveTcCarParams(), before.map.regeocode, before.close()]

  const after = await openSlide(id)
  await pass()
  expect([after.form.saveTcCarParams(), after.map.regeocode]).toEqual([order, start])
})

test('a refused DiDi order names the reason that the service gives, though an empty verdict lies beside it', async () => {
  const { form } = await openSlide()
  await form.validateOrder(3)
  form.ddUseTypeChange(1)
  await pass()
  const ValidateResult = { IsUsable: false, UnusableCarReasonType: 0, WarningMsg: '' }
  service.answerNext('api/order/SubmitOrder', { ...refuse('该时段暂不可预约'), data: { ValidateResult } })
  await Promise.all([form.submitOrder(), pass()])
  expect(told()).toBe('该时段暂不可预约')
})

test('who leaves while a DiDi order is being made reads that no car has been called', async () => {
  openPage(() => ({}))
  const { form } = await openSlide()
  await form.validateOrder(3)
  form.ddUseTypeChange(1)
  await pass()
  const arrive = service.slow('api/order/SubmitOrder')
  void form.submitOrder()
  await pass()
  navigateBack()
  arrive()
  await pass()
  expect([told(), currentPage()?.route]).toEqual(['您已离开页面，尚未在滴滴叫车', 'pages/test'])
})

test.each([
  [ok({ ProcessOrderList: [{ SupplyType: 3 }] }), '您有未完成的滴滴订单'],
  [ok({ ProcessOrderList: [{ SupplyType: 2 }] }), '没有进行中的滴滴订单'],
  [refuse('繁忙'), '订单可能已经生成'],
])('who leaves DiDi\'s page reads what the service knows (%#)', async (reply, text) => {
  changeSettings({ isCallingAtDidi: true })
  service.answerNext('GetBookingInfosFast', reply)
  openPage(() => (tellOutcomeOnLeaving(), {})).close()
  await pass()
  expect(told()).toContain(text)
})

test('whom DiDi leads on to the cashier reads nothing of it', async () => {
  changeSettings({ isCallingAtDidi: true })
  openPage(() => (tellOutcomeOnLeaving(), {}))
  redirectTo('/pages/payment/pay/pay')
  await pass()
  expect(service.calls('GetBookingInfosFast')).toEqual([])
})

test('who leaves the car-hailing page before its order is answered is warned', () => {
  noteOrder(7)
  openPage(() => (tellOutcomeOnLeaving(), {})).close()
  expect(told()).toContain('订单可能已经生成')
})

test('who leaves while a meal is being saved reads that it is not ordered', async () => {
  await getCustomerIndexInfo()
  openPage(() => ({}))
  const form = openPage(() => TakeoutPage(3))
  await Promise.all([form.fire('load'), pass()])
  form.phone = '13900000001'
  const arrive = service.slow('order/presave')
  const sending = form.submitOrder()
  await pass()
  form.close()
  arrive()
  await Promise.all([sending, pass()])
  expect(told()).toBe('您已离开页面，外卖尚未下单')
})

test.each([true, false])('back from a partner\'s page (a meal\'s: %s) his own meal is offered again', async (isAtMealPartner) => {
  const params = { PayDomain: '', Phone: '13900000001', IsTravelBussiness: 0 }
  await $request({ apiName: WaimaiPresave, params })
  const { url } = (await $request({ apiName: WaimaiPresave, params })).data
  changeSettings({ isAtMealPartner, webUrl: url })
  openPage(() => ({}))
  beginTrip({ bookingMethod: 0 }, () => openPage(() => (tellMealOutcomeOnLeaving(), {}))).close()
  await pass()
  const open = pages.length
  dialogs.modals[0]?.close({ confirm: true, cancel: false })
  await pass()
  expect([pages.length - open, GetSettings().webUrl]).toEqual([Number(isAtMealPartner), url])
  expect(currentPage()!.matter.bookingMethod).toBe(Number(!isAtMealPartner))
})
