import type { Page, Request } from '@playwright/test'
import { firstPages, routes } from '../src/routes'
import { expect, test } from './app'

/** So many routes share a browser and a sign-in. `ROUTES=hotel npx playwright test routes` opens only those with "hotel". */
const groupSize = 8
const chosen = Object.keys(routes).filter(route => route.includes(process.env.ROUTES ?? ''))

const topPage = (page: Page) => page.locator('.kit-page:not(.kit-page--covered)')

/** Gives a function that waits until the page has all its answers and its short timers have run. */
function watchCalls(page: Page) {
  const open = new Set<Request>()
  page.on('request', request => open.add(request))
  page.on('requestfinished', request => open.delete(request))
  page.on('requestfailed', request => open.delete(request))
  page.on('framenavigated', () => page.url() === 'about:blank' && open.clear())
  return async () => {
    for (let round = 0; round < 2; round++) {
      await expect.poll(() => [...open].map(request => request.url()), { message: 'every call ends', intervals: [25] }).toEqual([])
      await page.clock.fastForward(500)
    }
  }
}

async function expectSoundPage(page: Page) {
  const top = topPage(page)
  const waiting = top.locator('.spinner, .animate-spin, .animate-pulse, [aria-busy=true], img[src*=loading]').filter({ visible: true })
  await expect(waiting, 'no endless wait').toHaveCount(0)
  await expect(top.locator('.kit-content'), 'the page is drawn').toBeAttached()
  const content = top.locator('.kit-content').first()
  // A page with nothing but its title bar counts as blank.
  await expect.poll(() => content.evaluate((element: HTMLElement) => {
    const text = element.innerText.replace(element.querySelector('h1')?.innerText ?? '', '').trim()
    return !!text || !!element.querySelector('img, iframe, canvas, input, textarea')
  }), { message: 'the page is not blank' }).toBe(true)
  const shown = await page.evaluate(() => [
    document.body.innerText,
    ...[...document.querySelectorAll<HTMLInputElement>('input, textarea')].map(({ value, placeholder }) => `${value} ${placeholder}`),
  ].join('\n'))
  expect(shown, 'no missing value shows').not.toMatch(/undefined|NaN|\bnull\b|Invalid Date|\[object /)
}

async function expectWayBack(page: Page) {
  const top = topPage(page)
  const route = await top.getAttribute('data-route')
  if (firstPages.includes(route!) || await top.getByRole('navigation', { name: '主导航' }).count()) return
  // The car-hailing page draws its own, in the web view.
  const drawn = route === 'pages/car/index/index' ? top.frameLocator('iframe') : top
  const back = drawn.getByRole('button', { name: '返回', exact: true }).first()
  await expect(back, 'a way back').toBeVisible()
  // Not a tap, which would wait for the guard against double taps to end.
  await back.dispatchEvent('click')
  const leftOrAsked = page.locator(`.kit-page:not(.kit-page--covered):not([data-route="${route}"]), .kit-modal, [role=dialog]`)
  await expect(leftOrAsked.filter({ visible: true }).first(), 'the way back leads away, or asks first').toBeVisible()
}

for (let first = 0; first < chosen.length; first += groupSize) {
  const group = chosen.slice(first, first + groupSize)

  test(`pages open cold: ${group[0]} to ${group.at(-1)}`, async ({ page, signIn }) => {
    test.setTimeout(30_000 + group.length * 15_000)
    const settle = watchCalls(page)
    let errors: string[] = []
    page.on('pageerror', error => errors.push(error.stack ?? error.message))
    // The browser also logs every reply that is no 200; what matters is what the page makes of it.
    page.on('console', line => line.type() === 'error' && !line.text().startsWith('Failed to load resource') && errors.push(line.text()))

    await signIn('traveller')
    await settle()
    // Restores the storage, so that no route sees data left by an earlier one.
    await page.addInitScript((items) => {
      if (window !== top || location.href === 'about:blank') return
      localStorage.clear()
      Object.assign(localStorage, items)
    }, await page.evaluate(() => ({ ...localStorage })))

    const faults: string[] = []
    for (const route of group) {
      await test.step(route, async () => {
        await page.goto('about:blank')
        errors = []
        await page.goto(`/#/${route}`)
        await topPage(page).locator('main > *').first().waitFor({ state: 'attached', timeout: 10_000 })
        await settle()
        await expectSoundPage(page)
        await expectWayBack(page)
        expect(errors, 'no error').toEqual([])
      }).catch((error: Error) => faults.push(`${route}: ${[error.message, ...errors].join('\n')}`))
    }
    if (faults.length) throw new Error(faults.join('\n\n'))
  })
}
