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
import { Confirm, inform } from './feedback'
import { globalData } from './globalData'
import { failureText, refusalText, tellRefusal } from './refusals'
import { $api, $request, ask, type Envelope, messageOf, Post, request } from './request'
import { apiRequestList } from './sender'
import { changeSettings, GetSettings } from './settings'

let service: ReturnType<typeof startService>

beforeEach(() => {
  service = startService()
  service.signIn('traveller')
})

const post = (params: object = {}) => ask(GetSystemTime, params as never)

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

test('identity: ask keeps what the caller names, $api puts the stored member over it, and nobody writes into the fields', async () => {
  changeSettings({ RefId: '77', platId: '1083' })
  const { MemberId, Token } = GetSettings().MemberInfo!
  const fields = Object.freeze({ MemberId: 'another', Token: 'his', RefId: '5', PlatId: '9' })
  await post(fields)
  await $api({ apiName: getPlatInfoApi, params: fields as never })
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

test('a caller with callbacks hears every reply, and a call that was given up or lost; not the end of his session', async () => {
  for (const call of [Post, request]) {
    const heard: unknown[] = []
    const ask = (isCancellable = false) =>
      call(GetServerPhone, {}, reply => heard.push(reply.Code), () => heard.push('lost'), false, undefined, isCancellable)
    service.answerNext(GetServerPhone.address, refuse('稍后再试'))
    ask(true)
    ask()
    await vi.waitFor(() => expect(heard).toEqual(['lost', '0000']))
    service.answerNext(GetServerPhone.address, refuse('登录已失效', '8000'))
    ask()
    await vi.waitFor(() => expect(GetSettings().isLogin).toBe(false))
    expect(heard).toHaveLength(2)
    service.signIn('traveller')
  }
})

const cancellation = (SerialNo: string) => ({ SerialNo, ReasonId: 1, ReasonStr: '', applyCancel: false })
type Cancel = (params: ReturnType<typeof cancellation>) => Promise<unknown>

test.each<[string, Cancel]>([
  ['$request', params => $request({ apiName: CancelHotelOrder, params })],
  ['$api', params => $api({ apiName: CancelHotelOrder, params })],
  ['ask', params => ask(CancelHotelOrder, params)],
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
  [post, { Code: '8000' }],
  [post, { code: '8000' }],
  [() => $api({ apiName: GetSystemTime }).catch(reason => reason), { code: '8001' }],
  [() => $api({ apiName: GetSystemTime }).catch(reason => reason), { Code: '8001' }],
])('%o hears the end of the session in %j', async (call, code) => {
  service.answerNext(GetSystemTime.address, { ...ok(), fields: { Code: undefined, ...code } })
  expect([await call(), currentPage()!.route, GetSettings().isLogin]).toEqual([undefined, 'pages/loginAndRegister/login/login', false])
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
  [500, '<html>502 Bad Gateway</html>'],
  [500, '{"Message":"An error has occurred."}'],
  [500, '{"timestamp":"2026-03-16","status":500,"error":"Internal Server Error","message":""}'],
  [500, '{"code":504,"message":"The upstream server is timing out"}'],
  [200, '{"code":500}'],
  [200, '{"code":500,"message":null,"data":{}}'],
])('what a gateway or a broken service writes is no reply, and the user reads so: %i %s', async (status, text) => {
  carrier.fetch = async () => new Response(text, { status })
  expect(await post()).toBeUndefined()
  await $request({ apiName: GetServerPhone }).catch(tellRefusal)
  expect(dialogs.toast?.title).toBe('网络异常，请检查网络')
})

test('a refusal without a word still says that something failed, unless its page knows better', async () => {
  service.answerNext(GetServerPhone.address, refuse(''))
  const refusal = await $request({ apiName: GetServerPhone }).catch(refusal => refusal)
  tellRefusal(refusal)
  expect([dialogs.toast?.title, failureText(refusal)]).toEqual(['出错了，请稍后再试', '没有加载出来'])
  void inform(messageOf(refusal))
  expect(dialogs.modals[0]?.content).toBe('出错了，请稍后再试')
  for (const title of ['提示', '是否确定取消订单']) void Confirm(title, '')
  expect(dialogs.modals.slice(1).map(({ content }) => content)).toEqual(['出错了，请稍后再试', ''])
  const words = (reply?: Envelope | null) => [refusalText(reply), refusalText(reply, '提交失败')]
  expect([{}, { Msg: ' ' }, { message: '已售完' }, { Code: '8000' }, undefined].map(words))
    .toEqual([['出错了，请稍后再试', '提交失败'], ['出错了，请稍后再试', '提交失败'], ['已售完', '已售完'], ['', ''], ['', '']])
})

test('without a network the error page opens once, and every call ends as a failure without reply', async () => {
  reLaunch('/pages/index/index')
  service.offline()
  expect(await post()).toBeUndefined()
  const calls = [$request({ apiName: GetSystemTime }), $api({ apiName: getHolidayCalendarApi, params: { month: 12 } })]
  expect((await Promise.allSettled(calls)).map(({ status }) => status)).toEqual(['rejected', 'rejected'])
  expect(pages.map(page => page.route)).toEqual(['pages/index/index', 'components/netError'])
})

test('the newest answer about the network counts: a call goes out when it is back', async () => {
  service.offline()
  await post()
  reLaunch('/pages/index/index')
  service.offline(false)
  expect(await post()).toMatchObject({ Code: '0000' })
  expect(currentPage()!.route).toBe('pages/index/index')
})

test('an endpoint of another module, an id and the edition\'s own address make the path', async () => {
  await $request({ apiName: getHolidayCalendarApi, id: 42 }).catch(() => {})
  await $request({ apiName: GetPartnerLoginUrl }).catch(() => {})
  expect(service.calls('getInfoByMonth/42')[0]!.url).toContain('/norvant/norvant-m-api/holidayCalendar/getInfoByMonth/42')
  expect(service.calls('GetPartnerLoginUrl')[0]!.url).toBe('/norvant/common//api/partner/GetPartnerLoginUrl')
})
