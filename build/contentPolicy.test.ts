import { expect, test } from 'vitest'
import { policyOf } from './contentPolicy.ts'

const scriptsOf = (page: string, settings = {}) => policyOf(page, settings).match(/script-src ([^;]*)/)![1]

test.each([
  ['index.html', {}, `'self'`],
  ['index.html', { VITE_AMAP_KEY: 'key' }, `'self' https://*.amap.com 'unsafe-eval'`],
  ['index.html', { VITE_CHAT_SCRIPT_URL: 'https://chat.example/' }, `'self'`],
  ['online_service.html', { VITE_CHAT_SCRIPT_URL: 'https://chat.example/' }, `'self' https:`],
  ['online_service.html', { VITE_CHAT_SCRIPT_URL: '/partners/chat/script/' }, `'self'`],
  ['tc_car.html', {}, `'self' https://res.wx.qq.com`],
  ['tc_car.html', { VITE_ERROR_REPORT_LOADER_URL: 'https://errors.example/a.js' }, `'self' https://res.wx.qq.com https:`],
])('%s with %o takes scripts from %s', (page, settings, expected) => expect(scriptsOf(page, settings)).toBe(expected))

test('where the app lies under https, so does all that it opens', () => {
  expect(policyOf('index.html', { VITE_WEB_SITE_URL: 'https://travel.firm.test' })).toMatch(/; upgrade-insecure-requests$/)
  expect(policyOf('index.html', {})).not.toContain('upgrade')
})
