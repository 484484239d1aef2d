import { expect, test } from 'vitest'
import { faultsIn, leftOut } from './settings'

test('misspelt settings and half addresses are found before the build', () => {
  expect(faultsIn({ VITE_API_URL: '/norvant/', VITE_WEB_SITE_URL: 'https://travel.firm.test/app', VITE_ANALYTICS_URL: '' })).toEqual([])
  expect(faultsIn({ VITE_API_URI: '/norvant/', VITE_IMAGE_URL: 'images.firm.test', VITE_WEB_SITE_URL: '/app' })).toEqual([
    'VITE_API_URI is no setting',
    'VITE_IMAGE_URL is no full address: images.firm.test',
    'VITE_WEB_SITE_URL is no full address: /app',
  ])
})

test('what still has the value of a trial is named', () => {
  const some = ['VITE_WEB_SITE_URL', 'VITE_IMAGE_URL', 'VITE_PAYEE_CARD_NO', 'VITE_SERVICE_PHONE', 'VITE_WECHAT_APP_ID']
  expect(leftOut({})).toEqual(expect.arrayContaining(some))
  expect(leftOut({ VITE_IMAGE_URL: 'https://images.firm.test/' })).not.toContain('VITE_IMAGE_URL')
  expect(leftOut({})).not.toContain('VITE_RAIL_RULES_URL')
})
