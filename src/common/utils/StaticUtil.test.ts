import { afterEach, expect, test, vi } from 'vitest'
import { deployment } from '../deployment'
import {
  canUseWechatPay,
  encodeUrlParam,
  get,
  getQueryParamFromUrl,
  hexToRgb,
  isPersonalWechat,
  removeQueryParamFromUrl,
} from './StaticUtil'

afterEach(() => vi.unstubAllGlobals())

test.each([
  [{ one: { two: Number.NaN } }, 'one.two', 5],
  [{ one: {} }, 'one.three', 5],
  [undefined, 'one', 5],
  [{ one: null }, 'one.two', 5],
  [{ one: 0 }, 'one', 0],
  [{ one: '' }, 'one', ''],
  [{ list: [{ Longitude: 120 }] }, 'list[0].Longitude', 120],
  [{ 'a.b': { c: 1 } }, '["a.b"].c', 1],
])('get of %o at %s gives %o', (object, path, value) => {
  expect(get<unknown>(object, path, 5)).toBe(value)
})

test.each([
  ['#f80', [255, 136, 0]],
  ['#0a141e', [10, 20, 30]],
  ['red', [0, 0, 0]],
])('the colour %s', (colour, rgb) => {
  expect(Object.values(hexToRgb(colour))).toEqual(rgb)
})

test.each([
  ['/p?x=a%20b&y=2', 'x', 'a b'],
  ['/p?xy=1&y=2', 'y', '2'],
  ['/p?x=1', 'z', null],
  ['/p', 'x', null],
  ['/p?x=100%', 'x', '100%'],
])('in %s the key %s is %s', (address, key, value) => {
  expect(getQueryParamFromUrl(address, key)).toBe(value)
})

test.each([
  ['/p?token=1&a=2', '/p?a=2'],
  ['/p?a=2&token=1', '/p?a=2'],
  ['/p?a=2&Token=1&b=3', '/p?a=2&b=3'],
  ['/p?token=1', '/p'],
  ['/p?mytoken=1', '/p?mytoken=1'],
])('%s without its token is %s', (address, rest) => {
  expect(removeQueryParamFromUrl(address, 'token')).toBe(rest)
})

test.each([
  ['/p?a=&b=1 2', '/p?b=1%202'],
  ['/p?url=/q?c=d', '/p?url=%2Fq%3Fc%3Dd'],
  ['/p?', '/p?'],
  ['/p', '/p'],
])('%s is encoded as %s', (address, encoded) => {
  expect(encodeUrlParam(address)).toBe(encoded)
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
