import { beforeEach, expect, test } from 'vitest'
import { openPage, type Query } from '@/kit/page'
import { globalData } from '@/common/globalData'
import { useCommonStore } from '@/common/store/common'
import { startService } from '../../../service/testing'
import { IframeWebPage } from './IframeWebPage'

beforeEach(() => void startService())

async function open(query: Query) {
  const page = openPage(IframeWebPage, query)
  await page.fire('load')
  return page.url
}

test.each([
  [{ url: 'https://pay.example/?a=1&b=%2F' }, 'https://pay.example/?a=1&b=%2F'],
  [{ url: '/hybrid/html/tc_car.html?isApp=0' }, '/hybrid/html/tc_car.html?isApp=0'],
  [{ paramUrl: '"https://chat.example/"', url: 'https://other.example/' }, 'https://chat.example/'],
  [{ url: '/agreement/#/pages/zorvel/privacyPolicy' }, '/agreement/#/pages/zorvel/privacyPolicy?agentPlatId=1004'],
  [{ url: ' javascript:alert(1)' }, ''],
  [{ paramUrl: '"data:text/html,x"' }, ''],
  [{}, ''],
])('%o shows %s', async (query, address) => {
  useCommonStore().updateEnterpriseInfo({ agentPlatId: 1004 })
  expect(await open(query)).toBe(address)
})

test('an address that another page left goes first, once', async () => {
  globalData.iframeWebUrl = 'https://banner.example/'
  expect(await open({ paramUrl: '"https://a.example/"' })).toBe('https://banner.example/')
  expect(await open({ url: 'https://b.example/' })).toBe('https://b.example/')
})
