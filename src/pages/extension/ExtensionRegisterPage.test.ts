import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { currentPage, openPage } from '@/kit/page'
import { HouseKeeperRegisterH5 } from '@/common/endpoints/signIn/register'
import { changeSettings, GetSettings } from '@/common/settings'
import { textOfPicture } from '../../../service/pictures/pictureCode'
import { startService } from '../../../service/testing'
import { membersOf } from '../../../service/subjects/members/members'
import { ExtensionRegisterPage } from './ExtensionRegisterPage'

const phone = '13900000001'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
})
afterEach(() => void vi.useRealTimers())

test('the form behind a promoter\'s link makes a client, once', async () => {
  const page = openPage(ExtensionRegisterPage, { code: 'P88' })
  const says = async (message: string) => {
    await page.register()
    expect(dialogs.toast?.title).toBe(message)
  }
  await says('请输入真实姓名')
  page.name = '宋泉'
  await says('请输入手机号码')
  page.phone = phone
  await says('请输入短信验证码')
  await page.sendCode()
  page.smsCode = service.world.sms.outbox[0]!.code
  page.isAgreeService = false
  await says('请阅读并同意服务协议')

  page.isAgreeService = true
  await Promise.all([page.register(), page.register()])
  const [sent, ...more] = service.calls(HouseKeeperRegisterH5.address)
  expect([sent!.body, more]).toEqual([expect.objectContaining({ CompanyName: `宋泉${phone}`, ExtensionCode: 'P88' }), []])
  expect(currentPage()!.route).toBe('pages/extension/registerSuccess')
  expect(membersOf(service.world).knows(phone)).toBe(true)
})

test('after the third code a picture is asked for, when the countdown is over and on later visits', async () => {
  vi.useFakeTimers()
  changeSettings({ extensionRegisterCount: 2 })
  const page = openPage(ExtensionRegisterPage)
  page.phone = phone
  const sending = page.sendCode()
  await vi.advanceTimersByTimeAsync(0)
  await sending
  const seen = [page.waitText]
  for (const seconds of [1, 59]) {
    await vi.advanceTimersByTimeAsync(seconds * 1000)
    seen.push(page.waitText)
  }
  expect([seen, page.isShowImageCode]).toEqual([['获取验证码', '60s后可重发', '1s后可重发'], false])
  await vi.advanceTimersByTimeAsync(1000)
  expect([page.sendText, page.isShowImageCode, GetSettings().extensionRegisterCount]).toEqual(['重新发送', true, 3])
  vi.useRealTimers()

  const later = openPage(ExtensionRegisterPage)
  later.phone = phone
  await later.sendCode()
  expect([dialogs.toast?.title, later.codeSrc]).toEqual(['请输入图片验证码', expect.stringMatching(/b2b\/File\/SecurityCode\?v=\d+$/)])
  later.imgCode = textOfPicture(later.checkCode)
  await later.sendCode()
  expect(service.world.sms.outbox).toHaveLength(2)
})
