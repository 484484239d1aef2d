import { beforeEach, expect, test, vi } from 'vitest'
import { openPage } from '@/kit/page'
import { storage } from '@/kit/phone/storage'
import { deployment } from '../deployment'
import { $Sensors } from './sensors'

const sendBeacon = vi.fn()

/** The batches that have been sent after 15 seconds. */
function sent() {
  vi.advanceTimersByTime(15_000)
  return sendBeacon.mock.calls.map(([, body]) => JSON.parse(body))
}

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('navigator', { sendBeacon })
  sendBeacon.mockClear()
  storage.clear()
  deployment.analyticsDefaultUrl = 'https://usage.example/sa'
  $Sensors.init()
})

test('a request is told once, without what it carried', () => {
  const page = openPage(() => ({}), { url: 'secret' }, 'pages/index/iframeWeb')
  const tracker = $Sensors.requestTrackCurry()
  vi.advanceTimersByTime(120)
  tracker('获取酒店填单信息', { module: 'hotel', address: 'api/hotel/order/GetBookingPageInfos' })
  tracker('获取酒店填单信息', 'hotel')
  page.close()
  expect(sent()).toMatchObject([{ events: [{
    event: 'request',
    properties: {
      name: '获取酒店填单信息',
      duration: 120,
      request_url: 'hotel/api/hotel/order/GetBookingPageInfos',
      $title: 'webview',
      $url_path: '/pages/index/iframeWeb',
    },
  }] }])
  expect(JSON.stringify(sent())).not.toContain('secret')
})

test('events belong to the member from his login on', () => {
  $Sensors.clickTrack('hotel_list_calendar_popup_click', '酒店_列表页_日历')
  $Sensors.login({ MemberId: 'm1', MemberName: '李雷', Token: 'secret' })
  for (let i = 0; i < 100; i++) $Sensors.focusTrack('hotel_search_search_focus', '酒店_搜索页_输入页')
  expect(sendBeacon).toHaveBeenCalledTimes(2)
  const [before, after] = sent()
  expect(before.id).not.toBe('m1')
  expect(after).toMatchObject({ id: 'm1', profile: { MemberId: 'm1', MemberName: '李雷', EnterpriseId: 0, CompanyName: '' } })
  expect(JSON.stringify(after)).not.toContain('secret')
})

test('who has not signed in is still the same at the next start', () => {
  $Sensors.clickTrack('hotel_list_calendar_popup_click', '酒店_列表页_日历')
  $Sensors.init()
  $Sensors.clickTrack('hotel_list_calendar_popup_click', '酒店_列表页_日历')
  const [before, after] = sent()
  expect(after.id).toBe(before.id)
})

test('without an address nothing is sent or kept', () => {
  deployment.analyticsDefaultUrl = ''
  storage.clear()
  $Sensors.init()
  $Sensors.login({ MemberId: 'm1' })
  $Sensors.clickTrack('hotel_list_calendar_popup_click', '酒店_列表页_日历')
  expect(sent()).toEqual([])
  expect(storage.keys()).toEqual([])
})
