import { beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { users } from '@/kit/frame/owner'
import { currentPage, navigateBack, navigateTo, openPage } from '@/kit/page'
import { $dataManager } from '@/common/dataManager'
import { getPlatInfoApi } from '@/common/endpoints/app/config'
import { GetCustomerIndexInfo, isPrivilegeStaffsApi } from '@/common/endpoints/member/customerIndex'
import { SendVerificationCode } from '@/common/endpoints/signIn/codes'
import { getLoginUserInfosApi, Login } from '@/common/endpoints/signIn/login'
import { bindMemberApi } from '@/common/endpoints/signIn/officialAccount'
import { changeAccount, temporaryCodeLogin } from '@/common/members/login'
import { setCustomerNull } from '@/common/members/member'
import { tellRefusal } from '@/common/refusals'
import { changeSettings, GetSettings } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { beginRide, calledRide, keepCalledRide, rideAtHand } from '@/mixins/car/rideRecord'
import { people } from '../../../../service/subjects/members/people'
import { weChatOf } from '../../../../service/subjects/signIn/officialAccount'
import { signOnCodesOf } from '../../../../service/subjects/signIn/signOnCodes'
import { okFields, refuse, startService } from '../../../../service/testing'
import { LoginPage } from './LoginPage'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
})

test('signing in: checks, agreement, refusal, success', async () => {
  const page = openPage(LoginPage, { ticket: 'old' })
  const { query } = currentPage()!
  await page.fire('load')
  const says = async (message: string, tap: () => unknown = page.login) => {
    await Promise.resolve(tap()).catch(tellRefusal)
    expect(dialogs.toast?.title).toBe(message)
  }
  await says('请输入手机号')
  page.phoneValue = '23800000001'
  await says('请输入正确的手机号')
  page.phoneValue = '13800000001'
  await says('请输入验证码')
  await Promise.all([page.sendCode(), page.sendCode()])
  expect(service.calls(SendVerificationCode.address)).toHaveLength(1)

  page.code = '0000'
  await page.login()
  expect([page.showAgreementBox, service.calls(Login.address)]).toEqual([true, []])
  await says('验证码错误或已失效', page.finallyLogin)
  expect(GetSettings().isLogin).toBeUndefined()

  service.answerNext(Login.address, { fields: { Customers: [] } })
  await says('登录失败，请稍后再试')
  service.answerNext(Login.address, refuse('账号已停用', '2000'))
  await says('账号已停用')

  page.code = service.world.sms.outbox[0]!.code
  const sent = service.calls(Login.address).length
  await Promise.all([page.login(), page.login()])
  expect(service.calls(Login.address)).toHaveLength(sent + 1)
  expect([currentPage()!.route, GetSettings().phone, query]).toEqual(['pages/index3.0/veldra/index', '13800000001', {}])
})

test.each([
  ['wechatBind/index', 'pages/loginAndRegister/wechatBind/index'],
  ['the form where his session has ended', 'pages/my2.0/feedback/edit'],
])('a binding that got no answer is tried again without another code, and leads to %s', async (_, route) => {
  if (route.endsWith('edit')) {
    service.signIn('traveller')
    openPage(() => ({}), {}, route)
    setCustomerNull()
  }
  await $dataManager.setCacheData('environment', 'wechat_gzh')
  await $dataManager.setCacheData('_wx_gzh_', weChatOf(service.world).visit('me'))
  const page = openPage(LoginPage)
  await page.fire('show')
  service.world.sms.sendCode('13800000001', 1)
  Object.assign(page, { phoneValue: '13800000001', code: service.world.sms.outbox[0]!.code, isAgreeCheck: true })
  service.failNext(bindMemberApi.address)
  await expect(page.login()).rejects.toBeNull()
  await page.login()
  expect(currentPage()!.route).toBe(route)
})

test.each([
  ['signs in', false, 'form'],
  ['signs in and has gone back', false, undefined],
  ['binds his WeChat', true, 'form'],
  ['signs in by a partner\'s code', false, 'code'],
])('who %s, and is signed in with another number before the answer, stays that', async (_, isWeChat, way) => {
  openPage(() => ({}), {}, 'pages/index/index')
  if (isWeChat) await $dataManager.setCacheData('environment', 'wechat_gzh')
  const page = openPage(LoginPage, {}, 'pages/loginAndRegister/login/login')
  await page.fire('show')
  const phone = '13800000001'
  service.world.sms.sendCode(phone, 1)
  Object.assign(page, { phoneValue: phone, code: service.world.sms.outbox[0]!.code, isAgreeCheck: true })
  const arrive = service.slow(Login.address)
  const login = way === 'code' ? temporaryCodeLogin({ TmpAuthCode: signOnCodesOf(service.world).issue(phone), type: 5 }) : page.login()
  const ended = Promise.resolve(login).catch((refusal: unknown) => expect(refusal).toBeUndefined())
  navigateBack()
  const { MemberId } = way ? service.signIn('director') : {}
  arrive()
  await ended
  expect([currentPage()!.route, GetSettings().MemberInfo?.MemberId]).toEqual(['pages/index/index', MemberId])
  expect(service.calls(bindMemberApi.address)).toEqual([])
})

test.each([
  ['by SMS'],
  ['by SMS, which does not name his work number,', true],
  ['by a partner\'s code'],
])('whoever signs in again %s goes on with the account that he had chosen', async (way, isUnnamed = false) => {
  service.signIn('traveller')
  const [own, other] = GetSettings().Customers!
  changeAccount(other!, {})
  if (isUnnamed) {
    service.answerNext(Login.address, okFields({ Customers: [own] }))
    service.failNext(getLoginUserInfosApi.address)
  }
  // A partner's app opens its own enterprise, unless his pages wait in another.
  const isByPartner = way === 'by a partner\'s code'
  if (isByPartner) openPage(() => ({}), {}, 'pages/my2.0/feedback/edit')
  setCustomerNull()
  const page = openPage(LoginPage, {}, 'pages/loginAndRegister/login/login')
  const phone = '13800000001'
  service.world.sms.sendCode(phone, 1)
  Object.assign(page, { phoneValue: phone, code: service.world.sms.outbox[0]!.code, isAgreeCheck: true })
  await (isByPartner ? temporaryCodeLogin({ TmpAuthCode: signOnCodesOf(service.world).issue(phone), type: 5 }) : page.login())
  expect(GetSettings().CompanyName).toBe('云栖设计有限公司')
})

test('on a shared phone nobody goes on in the enterprise of the colleague before him', async () => {
  service.signIn('traveller')
  changeAccount(GetSettings().Customers![1]!, {})
  setCustomerNull()
  const page = openPage(LoginPage, {}, 'pages/loginAndRegister/login/login')
  const { phone } = people.director
  service.world.sms.sendCode(phone, 1)
  Object.assign(page, { phoneValue: phone, code: service.world.sms.outbox[0]!.code, isAgreeCheck: true })
  await page.login()
  expect(GetSettings().CompanyName).toBe('江畔科技有限公司')
})

test('whoever waits under one of two accounts in his enterprise goes on there, and stays when he goes back by himself', async () => {
  service.signIn('traveller')
  const [own, other] = GetSettings().Customers!
  changeAccount(other!, {})
  for (const route of ['pages/index3.0/index', 'pages/my2.0/feedback/edit']) openPage(() => ({}), {}, route)
  setCustomerNull()
  const page = openPage(LoginPage, {}, 'pages/loginAndRegister/login/login')
  service.answerNext(Login.address, okFields({ Customers: [{ ...own!, EnterpriseId: other!.EnterpriseId }, other] }))
  const arrive = service.slow(GetCustomerIndexInfo.address)
  Object.assign(page, { phoneValue: '13800000001', code: '1234', isAgreeCheck: true })
  const login = page.login()
  await vi.waitFor(() => expect(service.calls(GetCustomerIndexInfo.address)).toHaveLength(1))
  navigateBack()
  currentPage()!.isLoaded = true
  arrive()
  await login
  expect([currentPage()!.route, GetSettings().MemberInfo?.MemberId]).toEqual(['pages/my2.0/feedback/edit', other!.MemberId])
})

test('who has gone on by himself, and to another enterprise, before the first answers come, is not led home', async () => {
  openPage(() => ({}), {}, 'pages/index/index')
  const page = openPage(LoginPage, {}, 'pages/loginAndRegister/login/login')
  service.world.sms.sendCode('13800000001', 1)
  Object.assign(page, { phoneValue: '13800000001', code: service.world.sms.outbox[0]!.code, isAgreeCheck: true })
  const arrive = service.slow(getPlatInfoApi.address)
  const login = page.login()
  await vi.waitFor(() => expect(service.calls(getPlatInfoApi.address)).toHaveLength(1))
  navigateBack()
  navigateTo('/pages/my2.0/feedback/edit')
  changeAccount(GetSettings().Customers![1]!, {})
  arrive()
  await login
  expect(currentPage()!.route).toBe('pages/my2.0/feedback/edit')
})

test('whose session ends under a web page goes on there, with his ride and what his enterprise asks', async () => {
  service.signIn('traveller')
  for (const route of ['pages/my2.0/feedback/edit', 'pages/car/index/index']) openPage(() => ({}), {}, route)
  beginRide({ OrderSerialNo: 'R1' })
  keepCalledRide(rideAtHand())
  users.endSession()
  const page = openPage(LoginPage, {}, 'pages/loginAndRegister/login/login')
  await page.fire('load')
  service.world.sms.sendCode('13800000001', 1)
  Object.assign(page, { phoneValue: '13800000001', code: service.world.sms.outbox[0]!.code, isAgreeCheck: true })
  // A refusal is an answer.
  service.world.faults.add({ address: isPrivilegeStaffsApi.address, way: 'answering', once: false, reply: refuse('未开通') })
  service.failNext(GetCustomerIndexInfo.address)
  const login = page.login()
  await vi.waitFor(() => expect(dialogs.modals).toHaveLength(1))
  expect(currentPage()!.route).toBe('pages/loginAndRegister/login/login')
  dialogs.modals[0]!.close({ confirm: true, cancel: false })
  await login
  expect([currentPage()!.route, rideAtHand().OrderSerialNo, !!calledRide('R1')]).toEqual(['pages/car/index/index', 'R1', true])
  expect(GetSettings()).toMatchObject({ IsUserNewExpense: expect.any(Boolean), isWriteReasonRequiredInfo: expect.any(Array) })
})

test.each([
  ['an edition', getPlatInfoApi],
  ['work numbers', getLoginUserInfosApi],
])('%s without an answer: nobody is kept from his home', async (_, { address }) => {
  vi.useFakeTimers()
  service.silent(address)
  changeSettings({ lastAccount: 1 })
  const page = openPage(LoginPage)
  service.world.sms.sendCode('13800000009', 1)
  Object.assign(page, { phoneValue: '13800000009', code: service.world.sms.outbox[0]!.code, isAgreeCheck: true })
  void page.login()
  await vi.advanceTimersByTimeAsync(21_000)
  vi.useRealTimers()
  expect(currentPage()!.route).toBe('pages/index/index')
})

test('in a channel the number and code of its panel sign in, in the channel\'s name', async () => {
  useCommonStore().setQuvexUserInfo({ QuvexTraceId: 't1', appkey: 'channel' })
  const page = openPage(LoginPage)
  await page.fire('load')
  service.world.sms.sendCode('13800000001', 1)
  await page.personalLogin({ phoneValue: '13800000001', code: service.world.sms.outbox[0]!.code })
  expect(service.calls(Login.address)[0]!.body).toMatchObject({ phone: '13800000001', MemberId: 'channel' })
  expect([currentPage()!.route, GetSettings().RefId]).toEqual(['pages/product3.0/hotel/index/index', '219'])
  expect(useCommonStore().QuvexUserInfo.phone).toBeUndefined()
})

test('the countdown shows 60 down to 0 and gives the button back a second later', async () => {
  vi.useFakeTimers()
  const page = openPage(LoginPage)
  page.phoneValue = '13800000001'
  const sending = page.sendCode()
  await vi.advanceTimersByTimeAsync(0)
  await sending
  const seen = [page.count]
  await vi.advanceTimersByTimeAsync(60_000)
  seen.push(page.count)
  expect([seen, page.isShowSend]).toEqual([[60, 0], false])
  await vi.advanceTimersByTimeAsync(1000)
  expect([page.isShowSend, page.sendText]).toEqual([true, '重新发送'])
  vi.useRealTimers()
})
