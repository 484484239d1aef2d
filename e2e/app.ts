import { randomUUID } from 'node:crypto'
import { test as base, type BrowserContext, expect, type Page } from '@playwright/test'
import { mannerOf } from '../service/machinery/empties'
import { people, type PersonName } from '../service/subjects/members/people'

export { expect, people }

/** A Monday. The clocks of the browser and the service start here. */
const now = '2026-03-16T10:00:00+08:00'

/** The travel service of one test, with its own data. An address is the end of a call's path. */
function serviceOf(context: BrowserContext) {
  const desk = context.request
  const fault = (way: string) => async (address = '', more: { once?: boolean, message?: string, code?: string } = {}) => {
    await desk.post('/desk/faults', { data: { way, address, ...more } })
  }
  return {
    /** Calls get no reply, as without a network. */
    fail: fault('failing'),
    /** Calls never end. */
    silence: fault('silent'),
    /** Calls are answered with this message and code. */
    refuse: fault('answering'),
    recover: () => desk.delete('/desk/faults'),
    /** For a road that needs what stands in a list within a list. */
    withoutGaps: () => desk.post('/desk/empties', { data: { manner: mannerOf(base.info().title) } }),
    /** Holds back the replies of an address until the returned function is called. */
    async slow(address: string) {
      let arrive = () => {}
      const arrival = new Promise<void>(resolve => (arrive = resolve))
      await context.route(({ pathname }) => pathname.endsWith(address), async (route) => {
        const reply = await route.fetch()
        await arrival
        await route.fulfill({ response: reply })
      })
      return arrive
    },
    /** The code that was sent last. */
    async smsCode(): Promise<string> {
      const { sms } = await (await desk.get('/desk/state')).json()
      return sms[0].code
    },
  }
}

interface Fixtures {
  service: ReturnType<typeof serviceOf>
  /** Signs a member in and opens the home page, or the given address. */
  signIn(name: PersonName, address?: string): Promise<void>
}

/** Where a page's own script lies. */
export async function scriptOf({ request }: Page, route: string): Promise<string> {
  const manifest = await (await request.get('/.vite/manifest.json')).json()
  return `**/${manifest[`src/${route}.vue`].file}`
}

/** For the page that is opened next. The app does not run meanwhile, since its own writes would undo this. */
export async function leaveInRecord(page: Page, fields: object) {
  await page.goto('/desk/members')
  await page.evaluate((fields) => {
    localStorage.setItem('settings', JSON.stringify({ ...JSON.parse(localStorage.getItem('settings')!), ...fields }))
  }, fields)
}

/** A field of the record that belongs to this tab alone. */
export const heldInTab = (page: Page, field: string) =>
  page.evaluate<unknown>(`JSON.parse(ofTab.search.texts.${field} ?? 'null')`)

/** All that the tab has kept of its pages, for the next start of the app. */
export const keptOfPages = (page: Page) => page.evaluate(() => {
  dispatchEvent(new Event('pagehide'))
  return Object.entries(sessionStorage).filter(([key]) => key.startsWith('page ')).map(([, text]) => text).join('\n')
})

/** The phone ends the app in the background, where it can keep nothing more, and loads it again when the user comes back. */
export async function endApp(page: Page) {
  await page.evaluate(() => {
    Object.defineProperty(document, 'visibilityState', { value: 'hidden', configurable: true })
    document.dispatchEvent(new Event('visibilitychange'))
    Storage.prototype.setItem = () => {}
  })
  await page.reload()
}

/** Gives the browser a world of its own, and sets the clocks of both. */
export async function prepare(context: BrowserContext, baseURL?: string) {
  await context.addCookies([{ name: 'world', value: randomUUID(), url: baseURL }])
  await context.request.post('/desk/clock', { data: { now } })
  const { title } = base.info()
  await context.request.post('/desk/empties', { data: { manner: mannerOf(title), gaps: title } })
  await context.clock.install({ time: now })
  await context.addInitScript(agreeToNews)
}

/** On a busy machine a road taps before all rows have come. It agrees to what it is then asked about. */
export const agreeToNews = () => new MutationObserver(() => {
  const question = document.querySelector('[role=alertdialog]')
  if (question?.textContent.includes('信息已更新：')) question.querySelector<HTMLElement>('.kit-modal__confirm')!.click()
}).observe(document, { childList: true, subtree: true })

export const test = base.extend<Fixtures>({
  async context({ context, baseURL }, use) {
    await prepare(context, baseURL)
    const refused: string[] = []
    // The browser also tells of handlers in the service's markup that are about to be taken out.
    const isOurs = (text: string) => text.includes('Content Security Policy') && !text.includes('inline event handler')
    context.on('console', line => isOurs(line.text()) && refused.push(line.text()))
    await use(context)
    expect(refused, 'the pages keep to their policy').toEqual([])
  },
  service: ({ context }, use) => use(serviceOf(context)),
  signIn: ({ page, context }, use) => use(async (name, address) => {
    const members: { phone: string, backLoginToken: string }[] = await (await context.request.get('/desk/members')).json()
    const { backLoginToken } = members.find(({ phone }) => phone === people[name].phone)!
    // The agency's back office signs members in this way.
    await page.goto(`/#/pages/index2.0/start?backlogintoken=${backLoginToken}`)
    await expect(page).not.toHaveURL(/start/)
    // Another path, since a new hash alone loads nothing.
    if (address) await page.goto(`/index.html#${address}`)
  }),
})
