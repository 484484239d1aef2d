import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { cover } from '@/kit/cover'
import { dialogs } from '@/kit/dialogs'
import { onEvent } from '@/kit/events'
import { addressOf, currentPage, navigateTo, openPage, pages, type Query } from '@/kit/page'
import { phone } from '@/kit/phone'
import { storage } from '@/kit/phone/storage'
import { type RailAccount, type RailLoginReply, Train12306TravelerLogin } from '@/common/endpoints/train/account12306'
import { setCustomerNull } from '@/common/members/member'
import { tellSignOut } from '@/common/members/onSignOut'
import { changeSettings, GetSettings } from '@/common/settings'
import { chosenRailAccount } from '@/mixins/train/rail/handOver'
import { loginFormMixin } from '@/mixins/train/rail/loginForm'
import { bookedTrain, type BookedTrain } from '@/mixins/train/handOver'
import { passwordForFaceCheck, rememberedPassword } from '@/mixins/train/rail/password'
import { settleSignIn, type Trail } from '@/mixins/train/rail/signIn'
import { memberNamed } from '../../../../service/subjects/orders/orders'
import { railPassword, signInToRail } from '../../../../service/subjects/railAccounts/accounts'
import { givenTop, okFields, reloadPage, startService } from '../../../../service/testing'
import { FaceIDPage } from './FaceIDPage'
import { Login12306Page, ValidLogin12306Page } from './railLoginPages'

const { address } = Train12306TravelerLogin
const login = { AccountName: '顾远', AccountNo: 'rail_face', AccountPwd: railPassword, CaptchaCode: '', CaptchaPhone: '' }
const announced = vi.fn()
onEvent('login12306Success', announced)

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
  tellSignOut()
  service.signIn('traveller')
  announced.mockClear()
})
afterEach(() => vi.useRealTimers())

function popupFor(AccountNo: string) {
  const popup = openPage(() => loginFormMixin(() => ({ step: 'popup', source: 'writeOrderPopup', OrderSerialNo: 'T1' })))
  Object.assign(popup.form, { AccountNo, AccountPwd: railPassword })
  return popup
}
/** Gives the logic to the page that has just been opened. */
function arrive<Logic extends object>(logic: () => Logic) {
  const { query, route } = pages.pop()!
  return openPage(logic, query, route)
}
async function confirmDialog(running: Promise<unknown>) {
  const { content, close } = await vi.waitUntil(() => dialogs.modals[0])
  close({ confirm: true, cancel: false })
  await running
  return content
}

const signedIn = { Code: '0000', IsLogin: 1 }
const rebuy = { Code: '0001', IsChangeRebuy: 1 }
const form = '/pages/product3.0/train/writeOrder/writeOrder'
test.each<[Trail['step'], string, RailLoginReply, backOrAddress: number | string, isAnnounced: boolean]>([
  ['popup', 'orderDetail', signedIn, 0, true],
  ['popup', 'trainTransfer', rebuy, 0, true],
  ['popup', 'triplist', rebuy, 2, false],
  ['page', 'accountlist', signedIn, 2, false],
  ['page', 'detail', rebuy, `${form}?ispoint=1&isInternational=0&bookType=0`, false],
  ['page', 'writeOrderPopup', rebuy, 2, false],
  ['sms', 'accountlist', signedIn, 3, false],
  ['sms', 'writeOrder', signedIn, 1, true],
  ['sms', 'triplist', signedIn, 1, true],
  ['sms', 'triplist', rebuy, 3, false],
  ['face', 'accountlist', signedIn, 4, false],
  ['face', 'writeOrder', signedIn, 2, true],
  ['face', 'writeOrderPopup', signedIn, 2, true],
  ['face', 'trainTransfer', signedIn, '/pages/product3.0/train/list?ispoint=1&activeTab=1', true],
  ['face', '', signedIn, `${form}?ispoint=0&account12306=rail_face&bookType=0`, false],
  ['olderPage', 'accountlist', signedIn, 2, false],
  ['olderPage', 'detail', rebuy, '/pages/train/writeOrder/writeOrder', false],
  ['olderPage', 'detail', { ...signedIn, IsChangeRebuy: 1 }, '/pages/train/writeOrder/writeOrder', false],
])('%s for "%s" with %o leads to %s', (step, source, reply, way, isAnnounced) => {
  for (let count = 0; count < 5; count++) openPage(() => ({}))
  const before = pages.length
  const ticket: BookedTrain = { legs: [{ DepDate: '' }], heads: [], is12306Account: true, IsChangeRebuy: false }
  settleSignIn(reply, login, { step, source, ispoint: 1, delta: step === 'face' ? 2 : undefined, ticket }).go()
  expect(typeof way === 'number' ? before - pages.length : addressOf(currentPage()!)).toBe(way)
  expect([announced.mock.calls.length > 0, !GetSettings().IsChangeRebuy]).toEqual([isAnnounced, reply === signedIn])
  const booked = reply === signedIn ? ticket : { is12306Account: !!reply.IsLogin, IsChangeRebuy: 1 }
  if (addressOf(currentPage()!).includes('writeOrder')) expect(givenTop(bookedTrain)).toMatchObject(booked)
})

test('the form takes the place of the sign-in\'s pages, which the way back would meet', () => {
  const folder = 'pages/product2.0/train'
  for (const page of ['detail/detail', 'login12306', 'faceID']) openPage(() => ({}), {}, `${folder}/${page}`)
  settleSignIn(signedIn, login, { step: 'face', source: 'detail' }).go()
  expect(pages.slice(-2).map(addressOf)).toEqual([`/${folder}/detail/detail`, expect.stringContaining(form)])
})

test('nothing is sent for a Chinese name or without the agreement, and nothing kept of a refusal or a silence', async () => {
  const popup = popupFor('陈一鸣')
  await popup.login()
  expect([dialogs.toast?.title, popup.form.AccountNo]).toEqual(['用户名禁止输入中文', ''])
  popup.form.AccountNo = 'rail_locked'
  popup.isAgreed = false
  await popup.login()
  expect([popup.isAskingAgreement, service.calls(address)]).toEqual([true, []])

  expect(await confirmDialog(popup.agreeAndLogin())).toContain('已被锁定')
  service.failNext(address)
  await expect(popup.login()).rejects.toBeNull()
  expect([GetSettings().account12306, await rememberedPassword('rail_locked')]).toEqual([undefined, ''])

  popup.form.AccountNo = 'rail_ok'
  await Promise.all([popup.login(), popup.login()])
  expect([service.calls(address).length, announced.mock.calls.length]).toEqual([3, 1])
})

test('a sign-in whose reply was lost counts when the railway knows of it', async () => {
  signInToRail(service.world, memberNamed(service.world, 'traveller'), 'rail_2')
  service.failNext(address)
  await popupFor('rail_2').login()
  expect([announced.mock.calls.length, GetSettings().account12306]).toEqual([1, 'rail_2'])
})

test('the password comes back from the secure store for its own account only, and goes at sign-out', async () => {
  const secrets = new Map<string, string>()
  Object.assign(phone, {
    keepSecret: async (name: string, text: string) => void secrets.set(name, text),
    secret: async (name: string) => secrets.get(name),
    forgetSecrets: async () => secrets.clear(),
  })
  await popupFor('rail_ok').login()
  expect(storage.get('settings')).not.toContain(railPassword)

  // A new run of the app.
  tellSignOut()
  const page = openPage(Login12306Page)
  await vi.waitFor(() => expect(page.form).toMatchObject({ AccountNo: 'rail_ok', AccountPwd: railPassword }))
  await page.login()
  expect(service.calls(address).map(({ body }) => body.IsPwdChange)).toEqual([true, false])
  page.form.AccountNo = 'rail_1'
  page.leaveAccount()
  expect([page.form.AccountPwd, await rememberedPassword('rail_1')]).toEqual(['', ''])
  setCustomerNull()
  expect(await rememberedPassword('rail_ok')).toBe('')
})

test('an account chosen on the list fills in one form', () => {
  changeSettings({ account12306: 'rail_ok' })
  chosenRailAccount.put({ AccountName: '韩雪', AccountNo: 'rail_3', Password: 'secret' } as RailAccount)
  const chosen = openPage(Login12306Page)
  expect(chosen.form).toMatchObject({ AccountName: '韩雪', AccountNo: 'rail_3', AccountPwd: 'secret' })
  const { page, stored } = reloadPage(chosen, Login12306Page)
  expect(page.form).toEqual({ AccountName: '韩雪', AccountNo: 'rail_3', AccountPwd: '', IdentityNo: '' })
  expect(stored).not.toContain('secret')
  expect(openPage(Login12306Page).form).toMatchObject({ AccountNo: 'rail_ok', AccountPwd: '' })
})

test('by code and then by face in the web view, with no secret in an address', async () => {
  const popup = popupFor('rail_both')
  const host = currentPage()
  await popup.login()
  // Nobody is signed in yet.
  expect(GetSettings().account12306).toBeUndefined()
  const sms = arrive(ValidLogin12306Page)
  for (const [validCode, phoneNumber, toast] of [['', '', '请输入验证码'], ['1', '', '请输入核验手机号'], ['1', '23800000001', '请输入正确的手机号']]) {
    await Object.assign(sms, { validCode, phoneNumber }).verify()
    expect(dialogs.toast?.title).toBe(toast)
  }
  sms.phoneNumber = '13800000001'
  expect(await confirmDialog(sms.verify())).toContain('验证码错误')
  sms.validCode = service.world.sms.outbox[0]!.code
  expect(await confirmDialog(sms.verify())).toContain('人脸识别')
  expect(service.calls(address).at(-1)!.body).toMatchObject({ AccountPwd: railPassword, OrderSerialNo: 'T1' })

  const face = arrive(FaceIDPage)
  expect(face.src).toContain('rail_both')
  expect([face.src, ...pages.map(addressOf)].join()).not.toMatch(/rail1234|AccountPwd|Token|MemberId/)
  const answer = vi.fn()
  face.hear({ action: 'faceReady' }, answer)
  expect(answer).toHaveBeenCalledWith({ action: 'railPassword', AccountPwd: railPassword })
  vi.useFakeTimers()
  face.hear({ action: 'faceReplied', reply: signedIn }, answer)
  vi.advanceTimersByTime(2000)
  expect([currentPage(), announced.mock.calls.length, GetSettings().account12306]).toEqual([host, 1, 'rail_both'])
})

test('whoever proves himself without a remembered password types it beside the code', async () => {
  signInToRail(service.world, memberNamed(service.world, 'traveller'), 'rail_2')
  changeSettings({ account12306: 'rail_2' })
  const sms = openPage(ValidLogin12306Page, { source: 'writeOrder' })
  const page = currentPage()
  await Object.assign(sms, { validCode: '1', phoneNumber: '13800000001' }).verify()
  expect([dialogs.toast?.title, sms.typedPassword, currentPage()]).toEqual(['请输入密码', '', page])
  sms.typedPassword = 'typed'
  // The end of his session forgets the account.
  const { page: reloaded, stored } = reloadPage(sms, ValidLogin12306Page, () => changeSettings({ account12306: undefined }))
  expect(stored).not.toContain('typed')
  service.answerNext(address, okFields({ IsLogin: 1 }))
  await Object.assign(reloaded, { typedPassword: 'typed' }).verify()
  expect(service.calls(address)).toMatchObject([{ body: { AccountNo: 'rail_2', AccountPwd: 'typed' } }])
  expect(announced).toHaveBeenCalledOnce()
})

async function openCamera(query: Query = {}) {
  const camera = { snapshot: vi.fn(async () => 'data:image/jpeg;base64,/9j/AA'), close: vi.fn() }
  const frontCamera = vi.fn(async () => camera)
  Object.assign(phone, { system: 'iOS', frontCamera })
  vi.useFakeTimers()
  navigateTo('/pages/order3.0/triplist')
  const { AccountPwd, ...shown } = login
  passwordForFaceCheck.put(AccountPwd)
  const page = openPage(FaceIDPage, { loginParams: JSON.stringify(shown), ...query })
  await page.fire('show')
  return { page, camera, frontCamera }
}

test.each([[true, 1], [false, 2]])('iOS takes the photo itself; with a reply %s it ends in state %i', async (isAnswered, resultType) => {
  const { page, camera } = await openCamera({ source: 'triplist', delta: '0' })
  if (!isAnswered) service.failNext(address)
  await vi.advanceTimersByTimeAsync(800)
  camera.snapshot.mockRejectedValueOnce(new Error('dark'))
  await page.camera!.capture()
  void page.camera!.capture()
  await vi.advanceTimersByTimeAsync(1000)
  await vi.waitFor(() => expect([page.resultType, page.camera!.loading]).toEqual([resultType, false]))
  expect(service.calls(address).map(({ body }) => body.FacePicture)).toEqual(['/9j/AA'])
  expect([camera.close.mock.calls.length, GetSettings().account12306]).toEqual([1, isAnswered ? 'rail_face' : undefined])
  await vi.advanceTimersByTimeAsync(2000)
  expect([currentPage()!.route, announced.mock.calls.length]).toEqual(['pages/order3.0/triplist', Number(isAnswered)])
})

test('a hidden face page opens no camera', async () => {
  const { page, frontCamera } = await openCamera()
  await page.fire('hide')
  await vi.advanceTimersByTimeAsync(800)
  expect([frontCamera.mock.calls, !!cover.value]).toEqual([[], false])
})
