import { beforeEach, expect, test } from 'vitest'
import { currentPage, openPage, type Query } from '@/kit/page'
import { parseQuery } from '@/kit/query'
import { strangerOf } from '@/common/addresses'
import { openCustomerService } from '@/common/customerService'
import { GetPublicConfigValue } from '@/common/endpoints/app/config'
import { useCommonStore } from '@/common/store/common'
import { useTemporaryStore } from '@/common/store/temporary'
import { startService } from '../../../service/testing'
import { IframeWebPage } from './IframeWebPage'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
})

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
  [{ url: 'https://[' }, ''],
  [{}, ''],
])('%o shows %s', async (query, address) => {
  useCommonStore().updateEnterpriseInfo({ agentPlatId: 1004 })
  expect(await open(query)).toBe(address)
})

test.each([
  ['https://user:m.qelvio.example@evil.example:8443/m.qelvio.example/', 'evil.example:8443'],
  ['//m.norvant.example.evil.example', 'm.norvant.example.evil.example'],
  ['https://M.qelvio.example/x', ''],
  ['https://uri.amap.com/marker?position=1,2', ''],
  ['/agreement/', ''],
])('whose %s is: "%s"', (url, stranger) => expect(strangerOf(url)).toBe(stranger))

test.each([
  ['', { appKey: 'desk', groupid: '1,100' }, 1],
  ['1004', { appKey: 'desk1004', groupid: '1,104', agentPlatId: '1004' }, 0],
])('the chat of edition "%s" learns what the member asks about, whatever the texts hold', async (agentPlatId, chat, isAgent) => {
  service.signIn('traveller')
  useCommonStore().updateEnterpriseInfo({ agentPlatId, serviceType: 1 })
  const hotelInfo = { hotelName: 'A&B=酒店 100%' }
  await openCustomerService({ productType: 1, orderNo: 'H1', orderStatus: '待确认&退款', hotelInfo })
  service.failNext(GetPublicConfigValue.address)
  const page = openPage(IframeWebPage, currentPage()!.query)
  await page.fire('load')
  expect([page.url, page.failure]).toEqual([undefined, '网络异常，请检查网络'])

  await page.load()
  const [address, query] = page.url!.split('?')
  const { settingInfo, ...told } = parseQuery(query!)
  expect(address).toBe('./hybrid/html/online_service.html')
  expect(told).toEqual({
    ...chat,
    productType: '1',
    orderNo: 'H1',
    orderStatus: '待确认&退款',
    hotelInfo: JSON.stringify(hotelInfo),
    isApp: '1',
  })
  expect(JSON.parse(settingInfo!)).toMatchObject({ isAgent, RefId: 0 })

  useTemporaryStore().defaultGroupId = ''
  service.failNext(GetPublicConfigValue.address)
  expect(parseQuery((await open({ pageType: 'onlineService', groupid: '0,105' }))!.split('?')[1]!).groupid).toBe('0,105')
  await open({ pageType: 'onlineService' })

  const asked = service.calls(GetPublicConfigValue.address).length
  expect(parseQuery((await open({ pageType: 'onlineService', groupid: '0,105' }))!.split('?')[1]!))
    .toMatchObject({ groupid: '0,105', hotelInfo: '{}' })
  expect(service.calls(GetPublicConfigValue.address)).toHaveLength(asked)
})
