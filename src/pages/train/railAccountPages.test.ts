import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { addressOf, currentPage, type Opened, openPage, pages, type Query } from '@/kit/page'
import { storage } from '@/kit/phone/storage'
import {
  Get12306AccountList,
  Get12306PassengerInfo,
  Get12306PassengerList,
  GetTravelerVerifyResult,
  Maintain12306Passenger,
} from '@/common/endpoints/train/account12306'
import { GetSystemTime } from '@/common/endpoints/app/config'
import { GetIdentityTypeList } from '@/common/endpoints/travellers/identity'
import { askServiceClock } from '@/common/launch'
import { changeSettings, GetSettings } from '@/common/settings'
import { chosenRailAccount } from '@/mixins/train/rail/handOver'
import { rememberedPassword } from '@/mixins/train/rail/password'
import { type ChosenTravellers, type WantedTravellers, wantedTravellers } from '@/mixins/travellers/handOver'
import { validateLastTrainOrderUserType } from '@/mixins/travellers/railAccount'
import type { Member } from '../../../service/subjects/members/members'
import { railPassword, sendRailCode, signInToRail } from '../../../service/subjects/railAccounts/accounts'
import { bookedTripsOf } from '../../../service/subjects/trainBooking/lastTrip'
import { enterPage, openGiven, refuse, reloadPage, startService } from '../../../service/testing'
import { Rail12306AccountListPage } from './account12306/Rail12306AccountListPage'
import { RailLoginPage } from './login12306/RailLoginPage'
import { RailPhoneVerificationPage } from './modifyVerification/RailPhoneVerificationPage'
import { RailPassengerListPage } from './passenger12306/RailPassengerListPage'
import { statusOf } from './passenger12306/readiness'
import { RailPassengerEditPage } from './passengerEdit12306/RailPassengerEditPage'
import { countdownText, RailContactVerificationPage } from './phoneVerification/RailContactVerificationPage'

let service: ReturnType<typeof startService>
let member: Member
beforeEach(() => {
  service = startService()
  member = service.signIn('traveller')
  signInToRail(service.world, member)
})
afterEach(() => vi.useRealTimers())

async function shown<Logic extends object>(page: Opened<Logic>) {
  await page.fire('load')
  await page.fire('show')
  return page
}
const open = <Logic extends object>(logic: () => Logic, query?: Query) => shown(openPage(logic, query))
/** Gives the logic to the page that has just been opened. */
const arrive = <Logic extends object>(logic: () => Logic) => shown(enterPage(logic))
const lastBody = ({ address }: { address: string }) => service.calls(address).at(-1)!.body
async function closeDialog(running: Promise<unknown>) {
  const { content, close } = await vi.waitUntil(() => dialogs.modals[0])
  close({ confirm: true, cancel: false })
  await running
  return content
}
async function openList(wanted?: WantedTravellers) {
  // The order form.
  openPage(() => ({}))
  const list = await shown(openGiven(wantedTravellers, wanted, RailPassengerListPage))
  return { list, row: (name: string) => list.passengers!.find(({ PassengerName }) => PassengerName === name)! }
}

/** What the form finds when the list has closed. */
const handed = () => currentPage()!.drafts.travellers as ChosenTravellers | undefined

test('the older sign-in takes the code itself, keeps no secret and uses its redirect once', async () => {
  changeSettings({ login12306_redirectUrl: '/pages/train/writeOrder/financeOrderWrite' })
  chosenRailAccount.put({ AccountName: '林晓', AccountNo: 'rail_rebuy', Password: railPassword, IdentityType: 9, IdentityNo: 'H123' })
  const page = await open(RailLoginPage)
  expect(await closeDialog(page.login())).toContain('代购')
  page.form.AccountNo = 'rail_sms'
  page.leaveAccount()
  expect(page.form).toMatchObject({ AccountPwd: '', IdentityNo: '' })
  // From the contacts.
  page.form.AccountNo = '+86 138-0000-0001'
  page.leaveAccount()
  expect(page.form.AccountNo).toBe('13800000001')
  page.form.AccountNo = 'rail_sms'
  Object.assign(page.form, { AccountPwd: railPassword, IdentityNo: 'H456' })
  await page.login()
  expect([page.NeedCode, page.NeedPhone, GetSettings().account12306]).toEqual([true, true, undefined])
  await Object.assign(page, { CaptchaCode: service.world.sms.outbox[0]!.code }).login()
  expect(dialogs.toast?.title).toBe('请输入核验手机号')
  await Object.assign(page, { CaptchaPhone: member.person.phone }).login()
  expect(currentPage()!.route).toBe('pages/train/writeOrder/financeOrderWrite')
  expect(GetSettings()).toMatchObject({ account12306: 'rail_sms', identityType: 9, login12306_redirectUrl: '' })
  expect(storage.get('settings') + await rememberedPassword('rail_sms')).not.toMatch(/rail1234|H456/)
})

test('the account list asks again for a page that failed, tells a refusal and hands an account over', async () => {
  const page = await open(Rail12306AccountListPage)
  service.failNext(Get12306AccountList.address)
  await page.fire('reachBottom')
  await page.fire('reachBottom')
  expect([page.list.rows.length, page.list.status]).toEqual([14, 'noMore'])
  expect(lastBody(Get12306AccountList)).toMatchObject({ Page: { Index: 2, Size: 10, Amount: 2 } })
  service.answerNext(Get12306AccountList.address, refuse('无权查看'))
  await page.search('张')
  expect(page.list.failure).toBe('无权查看')
  await page.search('晶')
  page.choose(page.list.rows[0]!)
  expect(chosenRailAccount.take()).toMatchObject({ AccountName: '张晶晶', Password: railPassword })
  expect(addressOf(currentPage()!)).toBe('/pages/product2.0/train/login12306?frompage=accountlist')
})

test('passengers are picked from the full list, up to the limit, and only when ready', async () => {
  const { list, row } = await openList({ chosen: [], maxCount: 2 })
  for (const name of ['王芳', '李强', '邓子墨', '高原']) list.tick(row(name))
  list.confirm()
  expect(dialogs.toast?.title).toBe('请至少选择一个常用旅客')
  list.tick(row('韩雪'))
  list.keyword = '张'
  list.tick(list.newPassengerList[0]!)
  list.tick(row('赵磊'))
  expect(dialogs.toast?.title).toBe('最多选择2人')
  expect(['张敏', '刘洋', '王芳', '邓子墨', '曹思远'].map(name => statusOf(row(name)).map(({ text, leadsTo }) => leadsTo ?? text)))
    .toEqual([[], ['已通过'], ['手机号待核验'], ['edit'], ['travellers']])
  expect(statusOf({ ...row('王芳'), CheckStatus: 0 }).map(({ text }) => text)).toEqual(['已通过', '、', '手机号待核验'])
  list.confirm()
  const { people } = handed()!
  expect(people).toMatchObject([{ Name: '张敏', IdentityNo: row('张敏').CertNo, Usable: true }, { Name: '韩雪' }])

  service.failNext(Get12306PassengerList.address)
  const again = await openList({ chosen: people }).catch(() => {})
  again?.list.confirm()
  expect(handed()).toEqual({ people })
})

test('who is ticked is handed over by "确定" alone, though an editor was open', async () => {
  const { list, row } = await openList()
  list.tick(row('张敏'))
  list.edit(row('邓子墨'))
  await list.fire('show')
  expect([list.selectPassengerList.map(({ Name }) => Name), handed()]).toEqual([['张敏'], undefined])
})

test('a traveller joins the account, verifies his phone and can then be picked', async () => {
  const { list, row } = await openList()
  list.tick(row('张敏'))
  list.edit(row('邓子墨'))
  expect(addressOf(currentPage()!)).not.toContain(row('邓子墨').CertNo)
  const editor = await arrive(RailPassengerEditPage)
  Object.assign(editor.form, { IdentityNo: '310104199002031234', Sex: 1 })
  await editor.save()
  expect(lastBody(Maintain12306Passenger)).toMatchObject({ IsAdd: false, Birthday: '1990-02-03', Sex: 0 })

  vi.useFakeTimers({ shouldAdvanceTime: true })
  const check = await arrive(RailContactVerificationPage)
  const shown = () => check.countdownOf(check.entries[0]!)
  vi.advanceTimersByTime(65_000)
  await check.fire('hide')
  vi.advanceTimersByTime(65_000)
  expect(shown()).toMatch(/^有效倒计时28分5\d秒$/)
  await check.load()
  expect(check.entries).toMatchObject([{ PhoneStatusDesc: '已通过', Captcha: undefined }])
  service.answerNext(GetTravelerVerifyResult.address, refuse('核验失败'))
  expect([await closeDialog(check.load()), pages.length]).toEqual(['核验失败', 4])

  await list.fire('show')
  list.tick(row('邓子墨'))
  expect(list.selectPassengerList.map(({ Name }) => Name)).toEqual(['张敏', '邓子墨'])
})

test('who comes back to the check from his messages finds whom it is about, though the launch asks for the time as well', async () => {
  const { list, row } = await openList()
  list.tick(row('邓子墨'))
  list.edit(row('邓子墨'))
  const editor = await arrive(RailPassengerEditPage)
  Object.assign(editor.form, { IdentityNo: '310104199002031234', Sex: 1 })
  await editor.save()
  const arriveLate = service.slow(GetSystemTime.address)
  const { page, loaded } = reloadPage(enterPage(RailContactVerificationPage), RailContactVerificationPage)
  askServiceClock()
  arriveLate()
  await loaded
  expect(page.entries).toMatchObject([{ PassengerName: '邓子墨' }])
})

test('another certificate needs a birth date, and a visit to a station', async () => {
  const { list, row } = await openList()
  list.edit(row('李强'))
  const editor = await arrive(RailPassengerEditPage)
  await editor.save()
  expect(dialogs.toast?.title).toBe('请选择出生日期')
  editor.form.Birthday = '1980-01-02'
  expect(await closeDialog(editor.save())).toBe('保存成功，请前往火车站完成乘客身份核验')
})

test('after a reload the editor keeps the type of certificate and the sex', async () => {
  const editor = await open(RailPassengerEditPage, { type: 'edit', name: '李强', notype: '2', sex: '0', cardType: '护照' })
  expect(editor).toMatchObject({ identityName: '护照', isIdCard: false, form: { IsAdd: false, PassengerName: '李强', Sex: 0 } })
})

test('whoever cannot be looked up is not edited until he can, and certificates are asked for again', async () => {
  const { row } = await openList()
  service.failNext(Get12306PassengerInfo.address)
  service.failNext(GetIdentityTypeList.address)
  const { CertNo: no, PassengerName: name } = row('李强')
  const editor = openPage(RailPassengerEditPage, { no, name, notype: '2' })
  await editor.fire('load')
  expect([editor.failure, editor.identityTypeList]).toEqual(['网络异常，请检查网络', []])
  await editor.load()
  expect(editor).toMatchObject({ failure: undefined, form: { PassengerName: '李强', IdentityNo: no } })
  expect([await editor.needTypes(), editor.identityTypeList.length > 0]).toEqual([true, true])
})

test('on a distribution platform a failed look-up leaves what the list knew', async () => {
  changeSettings({ RefId: '188' })
  service.answerNext(Get12306PassengerInfo.address, refuse('没有该乘客'))
  const { form } = await open(RailPassengerEditPage, { no: 'E1', name: '李强', notype: '2', sex: '0' })
  expect(form).toMatchObject({ IsAdd: false, PassengerName: '李强', IdentityNo: 'E1', Sex: 0, AbbreviationName: '中国' })
})

test.each([[3_725_000, '有效倒计时1时2分5秒'], [59_900, '有效倒计时0分59秒'], [999, ''], [Number.NaN, '']])(
  '%d ms read "%s"',
  (ms, text) => expect(countdownText(ms)).toBe(text),
)

test('the check of an order\'s account records the account only with the right code', async () => {
  sendRailCode(service.world, member)
  const page = await open(RailPhoneVerificationPage, { needPhone: '1' })
  await Object.assign(page, { CaptchaPhone: '138000000012', CaptchaCode: '0' }).verification()
  expect(dialogs.toast?.title).toBe('请输入正确的手机号')
  page.CaptchaPhone = member.person.phone
  await expect(page.verification()).rejects.toMatchObject({ Msg: expect.stringContaining('验证码错误') })
  expect(GetSettings().account12306).toBeUndefined()
  await Object.assign(page, { CaptchaCode: service.world.sms.outbox[0]!.code }).verification()
  expect([GetSettings().account12306, pages.length]).toEqual(['rail_ok', 1])
})

test('a quick booking goes the way of the last train order', async () => {
  expect(await validateLastTrainOrderUserType()).toMatchObject({ TicketModeType: '3' })
  bookedTripsOf(service.world, member).push({ isBusiness: true, isOwnAccount: true, travellers: [], phone: '' })
  expect(await validateLastTrainOrderUserType()).toMatchObject({ TicketModeType: '1', AccountNo: 'rail_ok' })
})
