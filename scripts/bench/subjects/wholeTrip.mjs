import { randomUUID } from 'node:crypto'
import { runnerImport } from 'vite'
import { root } from '../../install.mjs'
import { address, browser, once } from '../tools.mjs'

const walks = once(walkFiveTimes)
const growthOf = part => async () => (await walks()).last[part] / (await walks()).first[part]

export const rows = [
  { name: 'Memory after five whole trips, to after one', unit: '×', goal: 1.2, measure: growthOf('data') },
  // The browser compiles what runs often, Playwright's own scripts too; that is no leak.
  { name: 'The same with the browser\'s compiled code', unit: '×', measure: growthOf('heap') },
]

const now = '2026-03-16T10:00:00'
const imported = async file => (await runnerImport(`${root}/${file}`)).module

/** Bytes of the scripts' heap after a collection: all of it, and its objects, texts and closures alone. */
async function memoryOf(page) {
  const devtools = await page.context().newCDPSession(page)
  await page.waitForTimeout(1000)
  await devtools.send('HeapProfiler.collectGarbage')
  const { usedSize: heap } = await devtools.send('Runtime.getHeapUsage')
  let text = ''
  devtools.on('HeapProfiler.addHeapSnapshotChunk', ({ chunk }) => (text += chunk))
  await devtools.send('HeapProfiler.takeHeapSnapshot')
  await devtools.detach()

  const { nodes, snapshot: { meta: { node_fields: fields, node_types: [types] } } } = JSON.parse(text)
  const [type, size] = [fields.indexOf('type'), fields.indexOf('self_size')]
  let data = 0
  for (let at = 0; at < nodes.length; at += fields.length) {
    if (!['code', 'native'].includes(types[nodes[at + type]])) data += nodes[at + size]
  }
  return { heap, data }
}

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
  await walkWholeTrip(traveller, approver)
  const first = await memoryOf(traveller)
  for (let count = 2; count <= 5; count++) {
    await startWorld()
    await walkWholeTrip(traveller, approver)
  }
  const last = await memoryOf(traveller)
  for (const phone of phones) await phone.close()
  return { first, last }
}
