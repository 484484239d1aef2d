import { beforeEach, expect, test } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { currentPage, openPage, pages } from '@/kit/page'
import { SendVerificationCode } from '@/common/endpoints/signIn/codes'
import { globalData } from '@/common/globalData'
import { reloadPage, startService } from '../../../../service/testing'
import { people } from '../../../../service/subjects/members/people'
import { passwordsOf } from '../../../../service/subjects/signIn/passwords'
import { checkedCode } from '@/mixins/signIn/checkedCode'
import { ResetPasswordStep1Page, ResetPasswordStep2Page, ResetPasswordStep3Page } from './ResetPasswordSteps'

const { phone } = people.traveller
const password = '654321'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
})

test('whoever gets the number\'s messages sets a new password, also when he goes back a step', async () => {
  const first = openPage(ResetPasswordStep1Page)
  first.phoneValue = '13900000001'
  await expect(first.nextStep()).rejects.toMatchObject({ Msg: '该手机号未注册' })
  first.phoneValue = phone
  await first.nextStep()

  let second = openPage(ResetPasswordStep2Page, currentPage()!.query)
  await second.fire('load')
  // He reads the message in another app, and the phone ends this one.
  const reloaded = reloadPage(second, ResetPasswordStep2Page)
  await reloaded.loaded
  second = reloaded.page
  expect([service.world.sms.outbox.length, second.isShowSend]).toEqual([1, false])
  second.code = '0000'
  await expect(second.nextStep()).rejects.toMatchObject({ Msg: '验证码错误或已失效' })
  second.code = service.world.sms.outbox[0]!.code
  await second.nextStep()
  const { query } = currentPage()!
  expect(query).toEqual({ phone })
  pages.pop()
  await second.nextStep()
  expect(currentPage()!.route).toBe('pages/loginAndRegister/resetPassword/resetPassword3')

  const { page: third, stored } = reloadPage(openPage(ResetPasswordStep3Page, query), ResetPasswordStep3Page, () => {
    globalData.sessionId = 'of the next run'
  })
  third.password = password
  await third.reset()
  expect(passwordsOf(service.world).isRight(phone, password)).toBe(true)
  expect([pages.map(({ route }) => route), dialogs.toast?.title]).toEqual([['pages/loginAndRegister/login/login'], '修改成功'])
  expect(stored).not.toContain(password)
})

test('a refused first message leaves the button', async () => {
  service.failNext(SendVerificationCode.address)
  const page = openPage(ResetPasswordStep2Page, { phone })
  await page.fire('load')
  expect([page.isShowSend, dialogs.toast?.title]).toEqual([true, '网络异常，请检查网络'])
})

test.each([
  ['a number that was not checked', () => ({ phone: people.approver.phone }), 'mine'],
  ['a code that was not sent', () => ({ code: '0000' }), 'mine'],
  ['another run of the app', () => ({}), 'another'],
])('nobody sets a password with %s', async (_, changed, sessionId) => {
  globalData.sessionId = 'mine'
  const checking = openPage(ResetPasswordStep2Page, { phone })
  await checking.fire('load')
  checking.code = service.world.sms.outbox[0]!.code
  await checking.nextStep()

  globalData.sessionId = sessionId
  const { code, ...query } = { phone, code: checking.code, ...changed() }
  checkedCode.put(code)
  const page = openPage(ResetPasswordStep3Page, query)
  page.password = password
  await expect(page.reset()).rejects.toMatchObject({ Msg: '请先验证手机号' })
  expect(passwordsOf(service.world).isRight(query.phone, password)).toBe(false)
})
