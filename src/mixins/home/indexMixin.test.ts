import { expect, test, vi } from 'vitest'
import { openPage } from '@/kit/page'
import { deployment } from '@/common/deployment'
import { GetJsApiConfig } from '@/common/endpoints/app/config'
import { CheckCustomerPhone, SaveExtUserInfos } from '@/common/endpoints/member/profile'
import { changeSettings } from '@/common/settings'
import { startService } from '../../../service/testing'
import { indexMixin } from './indexMixin'
import { homeMixin } from './member'

test('the Huazhu reminder comes once a day, also while its home stays open', () => {
  startService()
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-12-01T23:00+08:00') })
  const homes = [openPage(indexMixin), openPage(indexMixin)]
  const remind = () => homes.map((home) => {
    home.initHuaZhuPopup()
    const type = home.imagePopopType.value
    home.imagePopopType.value = 0
    return type
  })
  const first = remind()
  vi.setSystemTime(new Date('2026-12-02T00:10+08:00'))
  expect([first, remind()]).toEqual([[1, 0], [1, 0]])
  vi.useRealTimers()
})

test.each([
  ['6.0.9', 'app.dingtalk.example', [1, 0, 2]],
  ['6.0.10', 'app.dingtalk.example', [1, 1, 1]],
  ['6.0.10', 'app.example', [0, 0, 2]],
])('DingTalk %s at %s: %j calls for the number', async (version, host, calls) => {
  const service = startService()
  service.signIn('traveller').customer.IsHasPhone = false
  changeSettings({ corpId: 'ding1', IsHasPhone: false })
  deployment.dingTalkHosts = ['dingtalk']
  const openAuthMiniApp = vi.fn(async () => ({ status: 'ok', result: { authCode: 'code' } }))
  vi.stubGlobal('location', { host, origin: `https://${host}` })
  vi.stubGlobal('dd', { version, openAuthMiniApp })
  const notHasPhone = vi.fn()
  const home = openPage(() => ({ ...homeMixin({ notHasPhone }), ...indexMixin() }))
  await home.oaConfigInit()
  vi.unstubAllGlobals()
  await home.checkHasPhone()
  await home.checkHasPhone()
  expect([GetJsApiConfig, SaveExtUserInfos, CheckCustomerPhone].map(({ address }) => service.calls(address).length)).toEqual(calls)
  expect(notHasPhone.mock.calls.length).toBe(home.isHasPhone.value ? 0 : 2)
})
