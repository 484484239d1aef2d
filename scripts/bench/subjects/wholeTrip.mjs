import { randomUUID } from 'node:crypto'
import { runnerImport } from 'vite'
import { root } from '../../install.mjs'
import { address, browser } from '../tools.mjs'

export const rows = [
  { name: 'Memory after the whole trip five times, to after once', unit: '×', goal: 1.2, measure: walkFiveTimes },
]

const now = '2026-03-16T10:00:00'
const imported = async file => (await runnerImport(`${root}/${file}`)).module

/** The app is never reloaded; only the service starts afresh, since the same trip cannot be booked twice. */
async function walkFiveTimes() {
  const { walkWholeTrip, whereabouts } = await imported('e2e/wholeTrip.ts')
  const { people } = await imported('service/subjects/members/people.ts')
  const members = await (await fetch(`${address}desk/members`)).json()
  const screen = { viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true, reducedMotion: 'reduce' }
  const phones = [await browser.newContext({ ...screen, ...whereabouts }), await browser.newContext(screen)]

  async function startWorld() {
    const value = randomUUID()
    // Before any page can call: a world dates its records from its first call.
    await fetch(`${address}desk/clock`, { method: 'POST', headers: { cookie: `world=${value}` }, body: JSON.stringify({ now }) })
    for (const phone of phones) {
      await phone.addCookies([{ name: 'world', value, url: address }])
      await phone.clock.setSystemTime(now)
    }
  }

  await startWorld()
  const [traveller, approver] = await Promise.all([people.voyager, people.supervisor].map(async (person, index) => {
    const page = await phones[index].newPage()
    await page.goto(`${address}#/pages/index2.0/start?backlogintoken=${members.find(({ phone }) => phone === person.phone).backLoginToken}`)
    return page
  }))
  const devtools = await phones[0].newCDPSession(traveller)
  const sizes = []
  for (let count = 0; count < 5; count++) {
    if (count) await startWorld()
    await walkWholeTrip(traveller, approver)
    await traveller.waitForTimeout(1000)
    await devtools.send('HeapProfiler.collectGarbage')
    sizes.push((await devtools.send('Runtime.getHeapUsage')).usedSize)
  }
  for (const phone of phones) await phone.close()
  return sizes.at(-1) / sizes[0]
}
