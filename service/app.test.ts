import { expect, test } from 'vitest'
import { endpoint } from '../src/common/endpoint'
import { b2bEndpoints } from '../src/common/endpoints/b2b'
import { commonEndpoints } from '../src/common/endpoints/common'
import { getHolidayCalendarApi, queryBonuspointsSummaryApi } from '../src/common/endpoints/member'
import { takeOverAccounts } from '../src/common/login'
import { $api, $request, ask, network } from '../src/common/request'
import { GetSettings } from '../src/common/settings'
import { app } from './app'
import { refuse, startService } from './testing'

/** A browser with its own world, seen from outside. */
function browser(world: string) {
  const headers = { cookie: `world=${world}` }
  return {
    get: async (path: string) => (await app.request(path, { headers }, {})).json(),
    post: async (path: string, body: object) => (await app.request(path, { method: 'POST', headers, body: JSON.stringify(body) }, {})).text(),
  }
}

test('a member signs in with his code, once, and learns what he may do', async () => {
  const { world } = startService()
  const phone = '13800000003'
  await ask(b2bEndpoints.SendVerificationCode, { phone, sendtype: 1 })
  const { code } = world.sms.outbox[0]!
  const login = { phone, type: 1, code }

  expect(await ask(b2bEndpoints.Login, { ...login, code: '0000' })).toMatchObject({ Code: '2000', Msg: '验证码错误或已失效' })
  const reply = await ask(b2bEndpoints.Login, login)
  expect(await ask(b2bEndpoints.Login, login)).toMatchObject({ Code: '2000' })

  takeOverAccounts(reply!.Customers)
  const { Data } = await $request({ apiName: commonEndpoints.GetCustomerIndexInfo })
  expect(Data.Customer.PermittedBook).toMatchObject({ Hotel: false, Flight: true, HotelCanNotBookingMsg: expect.stringContaining('酒店') })
})

test('each module answers in its own envelope, and names what it lacks', async () => {
  const service = startService({ now: '2026-05-11 09:00' })
  service.signIn('traveller')
  expect(await ask(b2bEndpoints.GetSystemTime, {})).toMatchObject({ Code: '0000', Now: expect.stringMatching(/^2026-05-11 09:00/) })
  expect(await $api({ apiName: queryBonuspointsSummaryApi, params: { ownerType: 0 } })).toMatchObject({ code: '0000', data: { balancePoints: 1280 } })
  expect(await ask(endpoint('b2b', 'No/Such'), {})).toMatchObject({ Msg: expect.stringContaining('b2b/No/Such') })

  const { data } = await $api({ apiName: getHolidayCalendarApi, params: { month: 12 } })
  expect(data.map(({ holidayDate, isRest }) => [holidayDate, isRest])).toEqual([['2026-05-17', 1], ['2026-05-22', 2], ['2026-05-23', 2], ['2026-05-24', 2]])
})

test('a session ends by time', async () => {
  const { world, signIn } = startService()
  signIn('expiring')
  await $request({ apiName: commonEndpoints.GetPublicConfigure })
  world.clock.set(world.clock.now().add(3, 'minute'))
  await expect($request({ apiName: commonEndpoints.GetPublicConfigure })).rejects.toMatchObject({ Code: '8000' })
  expect(GetSettings().isLogin).toBe(false)
})

test('calls go wrong as a test wants it', async () => {
  const service = startService()
  const address = 'Order/GetServerPhone'
  const call = () => ask(b2bEndpoints.GetServerPhone, {})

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
