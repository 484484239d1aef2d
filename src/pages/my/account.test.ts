import { beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { onEvent } from '@/kit/events'
import { keptState } from '@/kit/frame/keptPages'
import { currentPage, openPage } from '@/kit/page'
import { openedHotel } from '@/common/hotel/openHotel'
import { GetCustomerInfo } from '@/common/endpoints/member/profile'
import { tellRefusal } from '@/common/refusals'
import { GetSettings } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { entryOf, getBindList, supplierToBind } from '@/common/members/supplierBind'
import { UserInfoPage } from '@/mixins/my/userInfo'
import { insuranceDetailPage } from '@/mixins/orders/v1/insuranceDetail'
import { enterPage, givenTop, openGiven, reloadPage, startService } from '../../../service/testing'
import { consentOf } from './bindAccount/consent'
import { standingOf, SupplierMemberBindListPage } from './bindAccount/SupplierMemberBindListPage'
import { SupplierMemberBindPage } from './bindAccount/SupplierMemberBindPage'
import { BindMobilePage } from './modifyMobileNumber/BindMobilePage'
import { ModifyPasswordPage } from './modifyPsd/ModifyPasswordPage'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService({ now: '2026-03-16 10:00' })
  service.signIn('consultant')
})

const lastCode = () => service.world.sms.outbox[0]!.code

/** Answers the dialog that the action brings up, and gives its text. */
async function answering(action: unknown, confirm = true) {
  const modal = await vi.waitUntil(() => dialogs.modals[0])
  modal.close({ confirm, cancel: !confirm })
  await action
  return modal.content
}

async function toastOf(action: Promise<unknown>) {
  await action.catch(tellRefusal)
  return dialogs.toast?.title
}

test.each([true, false])('a cancellation is sent, and confirmed only when it was accepted (newer page: %s)', async (isNewer) => {
  const page = openPage(() => UserInfoPage({ isNewer }))
  expect(await answering(page.cancelAccount())).toContain('已经提交注销')
  expect([await toastOf(page.cancelAccount()), dialogs.modals]).toEqual(['您已提交过注销申请，请等待客服联系', []])
})

test.each([true, false])('a profile that gets no reply says so, until it is there (newer page: %s)', async (isNewer) => {
  service.failNext(GetCustomerInfo.address)
  const page = openPage(() => UserInfoPage({ isNewer }))
  await page.fire('load')
  expect([page.profile.failure, page.Info.Name]).toEqual(['网络异常，请检查网络', isNewer ? expect.any(String) : undefined])
  await page.profile.load()
  expect([page.profile.failure, !!page.Info.Name]).toEqual([undefined, true])
})

test('what the app knows of its edition may come after the page', () => {
  const page = openPage(() => UserInfoPage({ isNewer: true }))
  const policies = openPage(() => insuranceDetailPage('train'))
  useCommonStore().updateEnterpriseInfo({ agentAppName: 'Norvant', filingInfo: '沪ICP备1号' })
  expect([page.filingInfo, policies.note]).toEqual(['沪ICP备1号', expect.stringContaining('在Norvant平台内')])
})

test('the member stays signed in until the service has signed him out', async () => {
  const page = openPage(() => UserInfoPage({ isNewer: true }))
  await answering(page.logOut(), false)
  service.failNext('LoginOut')
  await answering(toastOf(page.logOut()))
  expect([service.calls('LoginOut').length, GetSettings().isLogin]).toEqual([1, true])
  await answering(page.logOut())
  expect([GetSettings().MemberInfo?.Token, currentPage()!.route]).toEqual([undefined, 'pages/loginAndRegister/login/login'])
})

test('a new password is checked in order, and ends the session however the dialog is closed', async () => {
  const page = openPage(ModifyPasswordPage)
  for (const [fields, toast] of [
    [{}, '请输入旧密码'],
    [{ passwordo: 'wrong!' }, '请输入新密码'],
    [{ password: 'short' }, '请输入6-18位字母/数字/符号'],
    [{ password: 'wrong!' }, '请输入确认密码'],
    [{ repeated: 'Wrong!' }, '新密码和确认密码不一致'],
    [{ repeated: 'wrong!' }, '新密码和旧密码不能一致'],
    [{ password: 'better', repeated: 'better' }, '旧密码不正确'],
  ] as const) {
    Object.assign(page, fields)
    expect(await toastOf(page.save())).toBe(toast)
  }
  page.passwordo = '123456'
  await answering(page.save(), false)
  expect([page.password, GetSettings().MemberInfo?.Token]).toEqual(['', undefined])
  expect(currentPage()!.route).toBe('pages/loginAndRegister/login/login')
})

test('somebody else\'s mobile number cannot be bound', async () => {
  const page = Object.assign(openPage(BindMobilePage), { phone: '13800000001', smsCode: '123' })
  expect(await toastOf(page.bind())).toBe('请输入正确的验证码')
  await page.sendCode()
  page.smsCode = lastCode()
  expect([await toastOf(page.bind()), currentPage()!.route]).toEqual(['该手机号已被其他账号绑定', 'pages/test'])
})

test('each state of a supplier has its tag and action', async () => {
  expect((await getBindList())!.slice(3).map(entry => Object.values(standingOf(entry)))).toEqual([
    ['未绑定', '立即绑定', true],
    ['已绑定', '解除绑定', true],
    ['已绑定', '', true],
    ['', '立即绑定', false],
    ['待上线', '请您签约', false],
  ])
})

test('unbinding asks first, and makes the hotel\'s page reload', async () => {
  const page = openPage(SupplierMemberBindListPage)
  await page.fire('show')
  await answering(page.act(page.binds.value![4]!), false)
  expect(service.calls('UnboundSupplierMember')).toEqual([])
  const heard = vi.fn()
  onEvent('roomsOutdated', heard)
  await answering(page.act(page.binds.value![4]!))
  expect([page.binds.value![4]!.IsContrast, dialogs.toast?.title, heard.mock.calls.length]).toEqual([false, '解绑成功', 1])
})

test.each([[10, '13800000031', true], [10, '', false], [13, '13800000031', false]])(
  'supplier %i with the phone "%s": fixed %s',
  (SupplierType, Phone, isFixed) => {
    expect(openGiven(supplierToBind, entryOf({ SupplierType, Phone }), SupplierMemberBindPage).isPhoneFixed).toBe(isFixed)
  },
)

test('on the way from a hotel over a binding back to it, what its list has told of it is not lost', () => {
  const hotel = { row: { HotelId: 321001, DistanceText: '距您1公里' } }
  const list = openGiven(openedHotel, hotel, SupplierMemberBindListPage, { hotelId: '321001', fromPage: 'hotelInfo' })
  void list.act(entryOf({ SupplierType: 2 }))
  enterPage(SupplierMemberBindPage).toOrder()
  expect([currentPage()!.route, givenTop(openedHotel)]).toEqual(['pages/product3.0/hotel/detail/detail', hotel])
})

test('a binding needs phone, code and consent; the supplier\'s refusal leaves the form filled', async () => {
  const page = openGiven(supplierToBind, entryOf({ SupplierType: 2 }), SupplierMemberBindPage)
  expect(await toastOf(page.bind())).toBe('请输入手机号')
  page.phone = '13900000000'
  expect(await toastOf(page.bind())).toBe('请输入验证码')
  await page.sendCode()
  page.smsCode = lastCode()
  expect(await toastOf(page.bind())).toBe('请阅读并同意协议')
  page.agreeBind = true
  expect([await answering(page.bind()), page.showDialog, page.phone]).toEqual(['该手机号的携程会员已被其他账号绑定', false, '13900000000'])
})

test('whoever reads the SMS in another app finds the form as he left it, and no second code while the first minute runs', async () => {
  const before = openGiven(supplierToBind, entryOf({ SupplierType: 2 }), SupplierMemberBindPage)
  Object.assign(before, { phone: '13900000000', agreeBind: true })
  await before.sendCode()
  before.smsCode = lastCode()
  const { page, stored } = reloadPage(before, SupplierMemberBindPage)
  expect([page.supplierInfo?.SupplierType, page.phone, page.agreeBind, page.smsCode]).toEqual([2, '13900000000', true, lastCode()])
  expect([page.isShowSend, page.count > 50]).toEqual([false, true])
  // "Forward" leads to a closed page, but not to its code.
  expect(stored).toContain(`"smsCode":"${lastCode()}"`)
  expect(JSON.stringify(keptState(page.close().id))).not.toContain('smsCode":')
})

test.each([
  [10, '阅读并同意某某的《华住会员计划与服务条款》和《华住隐私声明》以及Norvant的《信息安全须知》'],
  [401, '阅读并同意某某的Norvant的《信息安全须知》'],
])('the consent for supplier %i', (SupplierType, sentence) => {
  expect(consentOf(entryOf({ SupplierType, SupplierName: '某某' }), 'Norvant').map(({ text }) => text).join('')).toBe(sentence)
})
