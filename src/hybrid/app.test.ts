import { beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { carrier } from '@/kit/http'
import { command, type Envelope, query } from '@/common/endpoint'
import { GetHotelGeo } from '@/common/endpoints/hotel/geo'
import { changeSettings, GetSettings, SetSettings } from '@/common/settings'
import { leaveSettings, refuse, startService } from '../../service/testing'
import { asForm, GetResultState, Post, SerializeJson } from './app'
import { checkMobile, GetMobileType } from './mobile'
import { getQueryString } from './query'
import { loading, showWaiting, tellRefusal } from './widgets'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
  service.signIn('traveller')
})

async function sent(module: string, address: string, params = {}) {
  await Post(query<object, Envelope>(module, address), params)
  return service.calls(address).at(-1)!
}

test.each([
  ['common', 'a/b', 'default', '/api/common/a/b', true],
  ['common', 'a/b', 'grey', '/own-common/a/b', true],
  ['waimai', 'a/b', '', '/own-meals/a/b', true],
  ['norvant-m-api', 'frequently/add', '', '/api/norvant-m-api/frequently/add', true],
  ['norvant-m-api', 'coupon/give', '', '/api/norvant-m-api/coupon/give', false],
  ['common', 'GetOutCustomerOrderInfo', '', '/api/common/GetOutCustomerOrderInfo', false],
])('%s %s with key "%s" goes to %s', async (module, address, EnterpriseKey, url, hasIdentity) => {
  changeSettings({ currentApi: '/api/', commonApiUrl: '/own-common/', wmApiUrl: '/own-meals/', EnterpriseKey, platId: '1083' })
  const call = await sent(module, address, { PlatId: 'own' })
  expect([call.url, call.headers.ikey, 'Token' in call.body]).toEqual([url, EnterpriseKey === 'grey' ? 'grey' : '', hasIdentity])
  expect(call.body.PlatId).toBe(hasIdentity ? '1083' : 'own')
})

test.each([[0, 1, 0], ['0', 1, 1], [undefined, 0, 0], [undefined, undefined, 1]])(
  'a purpose of %j with the booking method %j is sent as %i',
  async (IsTravelBussiness, bookingMethod, expected) => {
    leaveSettings({ bookingMethod })
    expect((await sent('b2b', 'a/b', { IsTravelBussiness })).body.IsTravelBussiness).toBe(expected)
  },
)

test('a hotel is asked for by form, as the member of a wrapped record; no reply ends the wait', async () => {
  SetSettings({ data: GetSettings() } as object)
  expect(GetResultState(await Post(GetHotelGeo, { HotelId: '321001' }))).toBe(true)
  expect(service.calls(GetHotelGeo.address)[0]!.headers['Content-Type']).toContain('x-www-form-urlencoded')

  loading.open()
  service.failNext(GetHotelGeo.address)
  expect([await Post(GetHotelGeo, { HotelId: '321001' }), loading.isOpen]).toEqual([undefined, false])
  expect(dialogs.toast?.title).toBe('网络异常，请检查网络')
})

test('what a gateway writes is no reply: the command may have been carried out', async () => {
  carrier.fetch = async () => new Response('{"status":503}', { status: 503 })
  expect(await Post(command<object, Envelope>('car', 'order'), {})).toBeUndefined()
})

test('in a page that works for somebody else, so does the web view', async () => {
  vi.stubGlobal('parent', { lenderOf: (isCommand?: boolean) => isCommand ? undefined : { MemberId: 'lender', Token: 'lent' } })
  const { body, headers } = await sent('b2b', 'a/b')
  await Post(command<object, Envelope>('b2b', 'a/c'), {})
  vi.unstubAllGlobals()
  expect([body.MemberId, headers.Token]).toEqual(['lender', 'lent'])
  expect(service.calls('a/c')[0]!.headers.MemberId).toBe(GetSettings().MemberInfo!.MemberId)
})

test('a form names what is nested in brackets', () => {
  expect(decodeURIComponent(String(asForm({ a: { b: 1 }, c: [2, 3], d: [{ e: true }], f: null, g: undefined }))))
    .toBe('a[b]=1&c[]=2&c[]=3&d[0][e]=true&f=')
})

test('a record is flattened under the way to each value', () => {
  expect(SerializeJson({ a: { b: 1 }, c: [2, { d: true }], e: null, f: undefined, g: new Date() }))
    .toEqual({ 'a.b': 1, 'c[0]': 2, 'c[1].d': true })
})

test('in the app a wait ends with the next answer, elsewhere it does not show', async () => {
  showWaiting('请稍候')
  expect(dialogs.toast).toBeUndefined()

  vi.stubGlobal('location', { search: '?isApp=1' })
  showWaiting('请稍候')
  expect(dialogs.toast).toMatchObject({ title: '请稍候', mask: true })
  await sent('b2b', 'a/b')
  vi.unstubAllGlobals()
  expect(dialogs.toast).toBeUndefined()
})

test('phones are known by their numbers and their browsers', () => {
  expect(['13800000000', '12800000000', '1380000000'].map(checkMobile)).toEqual([true, false, false])
  expect([
    'Mozilla/5.0 (iPhone; CPU iPhone OS 15_0 like Mac OS X) Mobile/15E148',
    'Mozilla/5.0 (Linux; Android 12; Pixel 6) Mobile',
    'Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7)',
  ].map(GetMobileType)).toEqual(['iphone', 'android', ''])
})

test('of a query value the first counts, in any case, with its plus signs', () => {
  expect(['orderno', 'none'].map(name => getQueryString(name, '?orderNo=a+%E5%A5%BD%26&orderNo=2'))).toEqual(['a+好&', null])
})

test('nor is a refusal without a word silent here', async () => {
  service.answerNext(GetHotelGeo.address, refuse('', '2000'))
  tellRefusal(await Post(GetHotelGeo, { HotelId: '321001' }))
  expect(dialogs.toast?.title).toBe('出错了，请稍后再试')
})
