import { afterEach, expect, test, vi } from 'vitest'
import { deployment } from '../deployment'
import {
  canUseWechatPay,
  isPersonalWechat,
  removeQueryParamFromUrl,
} from './StaticUtil'

afterEach(() => vi.unstubAllGlobals())

test.each([
  ['/p?token=1&a=2', '/p?a=2'],
  ['/p?a=2&token=1', '/p?a=2'],
  ['/p?a=2&Token=1&b=3', '/p?a=2&b=3'],
  ['/p?token=1', '/p'],
  ['/p?mytoken=1', '/p?mytoken=1'],
])('%s without its token is %s', (address, rest) => {
  expect(removeQueryParamFromUrl(address, 'token')).toBe(rest)
})

test('WeChat pay needs personal WeChat and an address that may offer it', () => {
  expect(isPersonalWechat() || canUseWechatPay()).toBe(false)
  vi.stubGlobal('location', { origin: 'https://a.example' })
  vi.stubGlobal('navigator', { userAgent: 'Mobile MicroMessenger/8.0' })
  expect(isPersonalWechat() && canUseWechatPay()).toBe(true)
  vi.stubGlobal('navigator', { userAgent: 'Mobile MicroMessenger/8.0 wxwork/4.1' })
  deployment.noWechatPayOrigins.push('https://a.example')
  expect(isPersonalWechat() || canUseWechatPay()).toBe(false)
})
