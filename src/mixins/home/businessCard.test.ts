import { beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { currentPage, openPage } from '@/kit/page'
import { phone } from '@/kit/phone'
import {
  bindEnterprisePayApi,
  checkWaitPerfectApi,
  getAlipayPayLinkApi,
  getTripPayInfoListApi,
  GetUserBindInfo,
} from '@/common/endpoints/payment/alipay'
import { changeAccount } from '@/common/members/login'
import { changeSettings, GetSettings } from '@/common/settings'
import { ok, refuse, startService } from '../../../service/testing'
import { alipayOf } from '../../../service/subjects/businessCard/records'
import { businessCard } from './businessCard'
import { initTripay } from './tripay'
import { homeDailog } from './dailog'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
  phone.openAddress = vi.fn(async () => {})
})

test('the member binds his account in Alipay, then pays with it', async () => {
  service.signIn('traveller')
  const showCard = vi.fn()
  const card = openPage(() => businessCard({ showCard }))
  await initTripay()
  await card.toBusinessPay(1)
  expect([showCard.mock.calls.length, service.calls(getAlipayPayLinkApi.address)]).toEqual([1, []])

  await card.bindZFBAccount()
  expect(dialogs.toast?.title).toBe('请输入支付宝账号')
  card.tripayPhone.value = '13800000001'
  await card.bindZFBAccount()
  expect([card.tripaySignStatus.value, vi.mocked(phone.openAddress).mock.calls]).toEqual([2, [['/partners/alipay?back=%2F']]])

  // Back from Alipay the app asks by itself.
  await card.fire('show')
  await card.updateBinding()
  expect([card.tripaySignStatus.value, dialogs.toast?.title]).toEqual([1, '绑定成功'])
  service.answerNext(GetUserBindInfo.address, refuse('账户核实中'))
  await expect(card.updateBinding()).rejects.toMatchObject({ Msg: '账户核实中' })
  await card.toBusinessPay(2)
  expect(phone.openAddress).toHaveBeenCalledTimes(2)
  await card.getConsumptionList()
  expect(card.consumptions.value).toHaveLength(4)

  changeSettings({ isWriteReason: true })
  await card.toBusinessPay(1)
  expect(currentPage()!.route).toBe('pages/index/controlInformation')
})

test('the payments of one enterprise do not stand under another, whose own do not come', async () => {
  alipayOf(service.world, service.signIn('traveller')).signStatus = 1
  service.answerNext(checkWaitPerfectApi.address, ok(true))
  const card = openPage(businessCard)
  await card.getConsumptionList()
  await card.checkIsAvailable()
  const shown = () => [card.consumptions.value?.length, card.hasWaitPerfect.value]
  expect(shown()).toEqual([4, true])
  changeAccount(GetSettings().Customers![1]!, {})
  service.failNext(getTripPayInfoListApi.address)
  await card.getConsumptionList()
  expect(shown()).toEqual([undefined, false])
})

test('a phone without Alipay binds nothing', async () => {
  service.signIn('traveller')
  const card = openPage(businessCard)
  await initTripay()
  phone.openAddress = () => Promise.reject(new Error('nothing opens alipays:'))
  card.tripayPhone.value = '13800000001'
  await card.bindZFBAccount()
  expect([card.tripaySignStatus.value, dialogs.toast?.title, service.calls(bindEnterprisePayApi.address).length])
    .toEqual([0, '打开支付宝失败！请检查是否已安装？', 1])
})

test.each([
  ['classic', ''],
  ['pointsSaver', '贵公司尚未邀请您使用商务卡，请联系管理员'],
] as const)('%s reads why the card is not open to him', async (name, tip) => {
  service.signIn(name)
  const card = openPage(businessCard)
  const box = homeDailog()
  await initTripay()
  await card.toBusinessPay(1)
  expect([box.showdailog.value, box.bannerTip.value]).toEqual([true, tip])
  box.closeDailog()
  expect(box.showdailog.value).toBe(false)
})

test('when a booking waits for the binding, the member goes back to it', async () => {
  const member = service.signIn('traveller')
  alipayOf(service.world, member).signStatus = 1
  openPage(() => ({}))
  const card = openPage(() => businessCard({ bindType: () => 1 }), {}, 'pages/index2.0/businessCard')
  const isDone = card.updateBinding()
  await vi.waitFor(() => expect(dialogs.modals[0]?.content).toBe('恭喜您绑定成功，返回继续预订'))
  dialogs.modals[0]!.close({ confirm: true, cancel: false })
  await isDone
  expect(currentPage()!.route).toBe('pages/test')
})
