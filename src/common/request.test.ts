import { beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { carrier } from '@/kit/http'
import { currentPage, pages, reLaunch } from '@/kit/page'
import { leaveSettings, ok, refuse, startService } from '../../service/testing'
import { deployment } from './deployment'
import { getPlatInfoApi, GetServerPhone, GetSystemTime } from './endpoints/app/config'
import { getHolidayCalendarApi } from './endpoints/app/holidays'
import { GetPartnerLoginUrl } from './endpoints/home/partners'
import { CancelHotelOrder } from './endpoints/hotel/order'
import { Loading } from './feedback'
import { globalData } from './globalData'
import { tellRefusal } from './refusals'
import { $api, $request, ask, Post, request } from './request'
import { apiRequestList } from './sender'
import { changeSettings, GetSettings } from './settings'
import { useRootStore } from './store'

let service: ReturnType<typeof startService>

beforeEach(() => {
  service = startService()
  service.signIn('traveller')
})

const post = (params: object = {}, keepLoading = false) =>
  new Promise(resolve => Post(GetSystemTime, params as never, resolve, () => resolve('no reply'), keepLoading))

test.each([
  { about: 'no method chosen', settings: {}, params: {}, sent: 1 },
  { about: 'a private booking', settings: { bookingMethod: 0 }, params: {}, sent: 0 },
  { about: 'the caller knows better', settings: { bookingMethod: 1 }, params: { IsTravelBussiness: 0 }, sent: 0 },
  { about: 'an always private channel', settings: { RefId: deployment.dingTalkLiteRefId }, params: { IsTravelBussiness: 1 }, sent: 0 },
])('the purpose of a booking: $about', async ({ settings, params, sent }) => {
  leaveSettings(settings)
  await post(params)
  await $request({ apiName: GetServerPhone, params: params as never })
  expect([GetSystemTime, GetServerPhone].map(({ address }) => service.calls(address)[0]!.body.IsTravelBussiness)).toEqual([sent, sent])
})

test('identity: Post keeps what the caller names, request puts the stored member over it, and nobody writes into the fields', async () => {
  changeSettings({ RefId: '77', platId: '1083' })
  const { MemberId, Token } = GetSettings().MemberInfo!
  const fields = Object.freeze({ MemberId: 'another', Token: 'his', RefId: '5', PlatId: '9' })
  await post(fields)
  request(getPlatInfoApi, fields as never)
  await $api({ apiName: getHolidayCalendarApi, params: { month: 12 } })
  const [posted, requested, got] = [GetSystemTime, getPlatInfoApi, getHolidayCalendarApi].map(({ address }) => service.calls(address)[0]!)
  expect(posted!.body).toMatchObject(fields)
  expect(posted!.headers).toMatchObject({ MemberId: 'another', Token: 'his', RefId: '5', PlatId: '1083' })
  expect(requested!.body).toMatchObject({ MemberId, Token, RefId: '77', PlatId: '9', Version: '8.13.00' })
  expect(requested!.headers).toMatchObject({
    MemberId, Token, RefId: '77', PlatId: '9', Version: '8.13.00', sessionId: globalData.sessionId,
  })
  expect(got!.url).toContain('month=12')
  expect(got!.url).not.toContain('Token')
  expect(got!.headers.Token).toBe(Token)
})

test('a newer request gives an older one up only when that one allowed it', async () => {
  const arrive = service.slow(GetSystemTime.address)
  const older = $request({ apiName: GetSystemTime })
  const newer = $request({ apiName: GetSystemTime })
  await expect(older).rejects.toBeUndefined()
  await expect(newer).resolves.toMatchObject({ Code: '0000', code: '0000' })
  arrive()

  const arriveLate = service.slow(GetSystemTime.address)
  const lasting = $request({ apiName: GetSystemTime, config: { notNeedAbort: true } })
  await $request({ apiName: GetSystemTime })
  arriveLate()
  await expect(lasting).resolves.toMatchObject({ code: '0000' })
  expect(apiRequestList).toEqual([])
})

const cancellation = (SerialNo: string) => ({ SerialNo, ReasonId: 1, ReasonStr: '', applyCancel: false })
type Cancel = (params: ReturnType<typeof cancellation>) => Promise<unknown>

test.each<[string, Cancel]>([
  ['$request', params => $request({ apiName: CancelHotelOrder, params })],
  ['$api', params => $api({ apiName: CancelHotelOrder, params, config: { needAbort: true } })],
  ['Post', params => new Promise((resolve, reject) => Post(CancelHotelOrder, params, resolve, reject, false, true))],
  ['request', params => new Promise((resolve, reject) => request(CancelHotelOrder, params, resolve, reject, false, true))],
])('%s never gives a command up: both of two cancellations hear their outcome', async (_, cancel) => {
  service.answerNext(CancelHotelOrder.address, ok())
  service.answerNext(CancelHotelOrder.address, ok())
  const outcomes = await Promise.all([cancel(cancellation('first')), cancel(cancellation('second'))])
  expect(outcomes).toMatchObject([{ Code: '0000' }, { Code: '0000' }])
})

test('the end of a given-up request leaves its successor in the list, so that it can be given up in turn', async () => {
  service.silent(GetSystemTime.address)
  const calls = [1, 2, 3].map(() => $request({ apiName: GetSystemTime }))
  await expect(calls[0]).rejects.toBeUndefined()
  await expect(calls[1]).rejects.toBeUndefined()
  expect(apiRequestList).toHaveLength(1)
})

test.each([
  [Post, { Code: '8000' }],
  [Post, { code: '8000' }],
  [request, { code: '8001' }],
  [request, { Code: '8001' }],
])('%o hears the end of the session in %j', async (call, code) => {
  service.answerNext(GetSystemTime.address, { ...ok(), fields: { Code: undefined, ...code } })
  const onReply = vi.fn()
  call(GetSystemTime, {}, onReply)
  await vi.waitFor(() => expect(apiRequestList).toEqual([]))
  expect([onReply.mock.calls, currentPage()!.route, GetSettings().isLogin]).toEqual([[], 'pages/loginAndRegister/login/login', false])
})

test('an ended session clears the member once, opens one login page, and every promise ends', async () => {
  const poll = setInterval(() => {}, 1e6)
  const stop = vi.spyOn(globalThis, 'clearInterval')
  for (const { address } of [GetSystemTime, GetServerPhone]) service.answerNext(address, refuse('登录已失效', '8000'))
  await expect(Promise.all([
    $request({ apiName: GetSystemTime, params: { intervalTimer: poll } as never }),
    $request({ apiName: GetServerPhone }),
  ])).rejects.toMatchObject({ Msg: '登录已失效' })
  await vi.waitFor(() => expect(apiRequestList).toEqual([]))
  expect(stop).toHaveBeenCalledWith(poll)
  expect(pages.filter(page => page.route.endsWith('login'))).toHaveLength(1)
  expect(GetSettings()).toMatchObject({ isLogin: false, Customers: [], MemberInfo: { CustomerName: '', EnterpriseId: 0 } })
  await expect($api({ apiName: getHolidayCalendarApi, params: { month: 12 } })).rejects.toBeUndefined()
})

test.each([
  '<html>502 Bad Gateway</html>',
  '{"Message":"An error has occurred."}',
  '{"timestamp":"2026-03-16","status":500,"error":"Internal Server Error","message":""}',
])('what a gateway or a broken service writes is no reply, and the user reads so: %s', async (text) => {
  carrier.fetch = async () => new Response(text, { status: 500 })
  expect([await post(), await ask(GetSystemTime, {})]).toEqual(['no reply', undefined])
  await $request({ apiName: GetServerPhone }).catch(tellRefusal)
  expect(dialogs.toast?.title).toBe('网络异常，请检查网络')
})

test('without a network the error page opens once, and every call ends as a failure without reply', async () => {
  reLaunch('/pages/index/index')
  service.offline()
  Loading()
  expect(await post()).toBe('no reply')
  const calls = [$request({ apiName: GetSystemTime }), $api({ apiName: getHolidayCalendarApi, params: { month: 12 } })]
  expect((await Promise.allSettled(calls)).map(({ status }) => status)).toEqual(['rejected', 'rejected'])
  expect(pages.map(page => page.route)).toEqual(['pages/index/index', 'components/netError'])
  expect([useRootStore().loading, dialogs.toast?.mask]).toEqual([false, undefined])
})

test('the newest answer about the network counts: a call goes out when it is back', async () => {
  service.offline()
  await post()
  reLaunch('/pages/index/index')
  service.offline(false)
  expect(await post()).toMatchObject({ Code: '0000' })
  expect(currentPage()!.route).toBe('pages/index/index')
})

test('the overlay stays only for a caller who will hide it', async () => {
  Loading()
  await post({}, true)
  expect(useRootStore().loading).toBe(true)
  service.failNext(GetSystemTime.address)
  Post(GetSystemTime, {}, undefined, undefined, true)
  await vi.waitFor(() => expect(useRootStore().loading).toBe(false))
})

test('ask leaves the overlay of another call alone, and hides it when told', async () => {
  Loading()
  await ask(GetSystemTime, {})
  service.failNext(GetSystemTime.address)
  await ask(GetSystemTime, {})
  expect(useRootStore().loading).toBe(true)
  await ask(GetSystemTime, {}, { hideLoading: true })
  expect(useRootStore().loading).toBe(false)
})

test('an endpoint of another module, an id and the edition\'s own address make the path', async () => {
  await $request({ apiName: getHolidayCalendarApi, id: 42 }).catch(() => {})
  await $request({ apiName: GetPartnerLoginUrl }).catch(() => {})
  expect(service.calls('getInfoByMonth/42')[0]!.url).toContain('/norvant/norvant-m-api/holidayCalendar/getInfoByMonth/42')
  expect(service.calls('GetPartnerLoginUrl')[0]!.url).toBe('/norvant/common//api/partner/GetPartnerLoginUrl')
})
