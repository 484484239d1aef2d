import { expect, people, test } from './app'
import { walkWholeTrip, whereabouts } from './wholeTrip'

test.use(whereabouts)

test('one trip from its application to its invoice, by taps alone', async ({ browser, context, page, signIn }) => {
  test.slow()
  // The approver has a phone of his own in the same world.
  const hisPhone = await browser.newContext({ storageState: { cookies: await context.cookies(), origins: [] } })
  await hisPhone.clock.install({ time: '2026-03-16T10:00:00+08:00' })
  const approver = await hisPhone.newPage()
  const errors: Error[] = []
  for (const one of [page, approver]) one.on('pageerror', error => errors.push(error))
  const members: { phone: string, backLoginToken: string }[] = await (await context.request.get('/desk/members')).json()
  const { backLoginToken } = members.find(({ phone }) => phone === people.supervisor.phone)!
  await approver.goto(`/#/pages/index2.0/start?backlogintoken=${backLoginToken}`)
  await signIn('voyager')

  await walkWholeTrip(page, approver)
  expect(errors).toEqual([])
  await hisPhone.close()
})
