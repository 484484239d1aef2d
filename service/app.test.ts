import { expect, test, vi } from 'vitest'
import { type Envelope, type NoParams, query } from '../src/common/endpoint'
import { GetPublicConfigure, GetServerPhone, GetSystemTime } from '../src/common/endpoints/app/config'
import { getHolidayCalendarApi } from '../src/common/endpoints/app/holidays'
import { GetCustomerIndexInfo } from '../src/common/endpoints/member/customerIndex'
import { queryBonuspointsSummaryApi } from '../src/common/endpoints/points/points'
import { SendVerificationCode } from '../src/common/endpoints/signIn/codes'
import { Login } from '../src/common/endpoints/signIn/login'
import { takeOverAccounts } from '../src/common/members/login'
import { $api, $request, ask } from '../src/common/request'
import { network } from '../src/common/sender'
import { GetSettings } from '../src/common/settings'
import { app } from './app'
import { written } from './machinery/empties'
import { worldPart } from './machinery/world'
import { orderWithNo } from './subjects/orders/orders'
import { refuse, startService } from './testing'

/** Calls the service over HTTP, as a browser with its own world would. */
function browser(world: string) {
  const headers = { cookie: `world=${world}` }
  return {
    get: async (path: string) => (await app.request(path, { headers }, {})).json(),
    post: async (path: string, body: object) =>
      (await app.request(path, { method: 'POST', headers, body: JSON.stringify(body) }, {})).text(),
  }
}

test('a member signs in with his code, once, and learns what he may do', async () => {
  const { world } = startService()
  const phone = '13800000003'
  await ask(SendVerificationCode, { phone, sendtype: 1 })
  const { code } = world.sms.outbox[0]!
  const login = { phone, type: 1, code }

  expect(await ask(Login, { ...login, code: '0000' })).toMatchObject({ Code: '2000', Msg: '验证码错误或已失效' })
  const reply = await ask(Login, login)
  expect(await ask(Login, login)).toMatchObject({ Code: '2000' })

  takeOverAccounts(reply!.Customers)
  const { Data } = await $request({ apiName: GetCustomerIndexInfo })
  expect(Data.Customer.PermittedBook).toMatchObject({ Hotel: false, Flight: true, HotelCanNotBookingMsg: expect.stringContaining('酒店') })
})

test('each module answers in its own envelope, and names what it lacks', async () => {
  const service = startService({ now: '2026-05-11 09:00' })
  service.signIn('traveller')
  expect(await ask(GetSystemTime, {})).toMatchObject({ Code: '0000', Now: expect.stringMatching(/^2026-05-11 09:00/) })
  expect(await $api({ apiName: queryBonuspointsSummaryApi, params: { ownerType: 0 } }))
    .toMatchObject({ code: '0000', data: { balancePoints: 1280 } })
  expect(await ask(query<NoParams, Envelope>('b2b', 'No/Such'), {})).toMatchObject({ Msg: expect.stringContaining('b2b/No/Such') })

  const { data } = await $api({ apiName: getHolidayCalendarApi, params: { month: 12 } })
  expect(data?.[0]).toMatchObject({ holidayDate: '2026-05-01', holidayName: '劳动节' })
})

test.each([['kept', ',"cells":[]'], ['null', ',"cells":null'], ['absent', '']] as const)('empty lists are %s', (manner, cells) => {
  const rows = [1, 2].map(no => ({ no, cells: ['A'], Segments: ['B'] }))
  expect(written({ rows, one: [rows[0]] }, manner, () => true)).toBe(
    `{"rows":[{"no":1,"cells":["A"],"Segments":["B"]},{"no":2${cells},"Segments":["B"]}],"one":[{"no":1,"cells":["A"],"Segments":["B"]}]}`)
})

test('a session ends by time', async () => {
  const { world, signIn } = startService()
  signIn('expiring')
  await $request({ apiName: GetPublicConfigure })
  world.clock.set(world.clock.now().add(3, 'minute'))
  await expect($request({ apiName: GetPublicConfigure })).rejects.toMatchObject({ Code: '8000' })
  expect(GetSettings().isLogin).toBe(false)
})

test('calls go wrong as a test wants it', async () => {
  const service = startService()
  const address = 'Order/GetServerPhone'
  const call = () => ask(GetServerPhone, {})

  service.failNext(address)
  service.answerNext(address, refuse('系统繁忙', '0009'))
  expect(await call()).toBeUndefined()
  expect(await call()).toMatchObject({ Code: '0009', Msg: '系统繁忙' })

  const arrive = service.slow(address)
  const order: string[] = []
  const slow = call().then(() => order.push('slow'))
  await call().then(() => order.push('next'))
  arrive()
  await slow
  expect(order).toEqual(['next', 'slow'])

  service.offline()
  expect(await call()).toBeUndefined()
  expect(network.isNoNet).toBe(true)
  expect(service.calls(address)).toHaveLength(5)
})

test('a call that a test has left hanging ends in no later one', async () => {
  vi.useFakeTimers()
  startService().silent(GetSystemTime.address)
  const end = vi.fn()
  $request({ apiName: GetSystemTime }).then(end, end)
  await vi.advanceTimersByTimeAsync(1000)
  startService()
  await vi.advanceTimersByTimeAsync(120_000)
  expect(end).not.toHaveBeenCalled()
})

test('browsers with different worlds do not meet, and each has its own day and troubles', async () => {
  const [one, other] = [browser('one'), browser('other')]
  await one.post('/desk/clock', { now: '2026-02-28 23:00' })
  await one.post('/norvant//b2b/Common/SendVerificationCode', { phone: '13800000001', sendtype: 1 })
  expect(await one.get('/desk/state')).toMatchObject({ now: '2026-02-28 23:00', sms: [{ phone: '13800000001' }] })
  expect(await other.get('/desk/state')).toMatchObject({ sms: [] })

  await one.post('/desk/faults', { way: 'answering', code: '8000' })
  expect(await one.get('/norvant/b2b/Common/GetSystemTime')).toMatchObject({ Code: '8000' })
  expect(await other.get('/norvant/b2b/Common/GetSystemTime')).toMatchObject({ Code: '0000' })
  expect(await other.post('/norvant/b2b/common/getsystemtime', {})).toContain('404')
})

test('a part of the world is made once for each world, and dated from the day on which that world was made', () => {
  const partOf = worldPart(({ clock }) => ({ day: clock.now().format('MM-DD') }))
  const { world } = startService({ now: '2026-05-11 09:00' })
  world.clock.set('2026-06-01 09:00')
  expect([partOf(world).day, world.clock.now().format('MM-DD')]).toEqual(['05-11', '06-01'])
  expect(partOf(world)).toBe(partOf(world))
  expect(partOf(startService().world)).not.toBe(partOf(world))
})

test.each([
  ['/images/hotels/321001.svg', 200, 'image/svg'],
  ['/images/map/14/13720/6694', 200, 'image/svg'],
  ['/images/tmc/veldra/logo_load.png', 200, 'image/svg'],
  ['/images/app/home/market/bg_grzby.png', 200, 'image/svg'],
  ['/norvant/b2b/File/SecurityCode?v=1', 200, 'image/svg'],
  ['/partners/alipay', 200, 'text/html'],
  ['/images/hotels/1.svg', 404, 'text/plain'],
])('the plain route %s answers %i', async (path, status, type) => {
  const reply = await app.request(path, {}, {})
  expect([reply.status, reply.headers.get('Content-Type')]).toEqual([status, expect.stringContaining(type)])
})

test('a case with a deadline counts from when the desk opens it', async () => {
  const { world } = startService({ now: '2026-03-16 10:00' })
  const standing = () => {
    const { state, deadline } = orderWithNo(world, 'H20260021')!
    return [state, deadline?.diff(world.clock.now(), 'minute')]
  }
  const atStart = standing()
  world.clock.set('2026-03-16 13:00')
  expect(standing()[0]).toBe('expired')
  const address = '/pages/payment/pay/pay?productType=1&serialNo=H20260021'
  await app.request('/desk/opened', { method: 'POST', body: JSON.stringify({ address }) }, { world })
  expect(standing()).toEqual(atStart)
})
