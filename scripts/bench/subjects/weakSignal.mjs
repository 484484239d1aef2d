/*
 * Times what a user waits for on a slow connection, each row as the median of five runs. The start
 * is timed by open itself, from the navigation to the home's first drawing; the other rows first
 * let a page settle, then time one step from inside the browser.
 */
import { home, member, open, repeat } from '../tools.mjs'
import { toBeijing } from './flights.mjs'

/** What a tap waits for at 1.6 Mbit/s, 150 ms away from the service. */
const weak = { offline: false, latency: 150, downloadThroughput: 200_000, uploadThroughput: 100_000 }
const flightForm = 'pages/product3.0/flight/writeOrder/writeOrder'

export const rows = [
  { name: 'Weak signal: from the start to the home', measure: startApp },
  { name: 'Weak signal: from the home to the trips', measure: () => leaveHome('pages/order3.0/triplist', 'article') },
  { name: 'Weak signal: from the home to the account book', measure: () => leaveHome('pages/bill/accountBook/index/index', 'li') },
  { name: 'Weak signal: from the home to a claim', measure: () => leaveHome('pages/bill/CreateReimbursementBill', 'section') },
  { name: 'Weak signal: from "订" to all cards of a flight form', measure: bookFlight },
].map(row => ({ ...row, unit: 'ms', measure: () => repeat(5, row.measure) }))

/**
 * The start page leads on to the home, so firstDrawn names the home as the page whose drawing ends
 * the time.
 */
async function startApp() {
  const { context, time } = await open('pages/index2.0/start', await member(), { network: weak, firstDrawn: home })
  await context.close()
  return time
}

/** After a look at the home, in which the app fetches what may come next. */
async function leaveHome(route, part) {
  const { context, page } = await open(home, await member(), { network: weak })
  await page.waitForTimeout(20000)
  // The function runs in the browser, where this module's variables do not exist, so route and
  // part are passed in.
  const time = await page.evaluate(([route, part]) => {
    const start = performance.now()
    window.navigateTo(`/${route}`)
    return window.drawnAny(`[data-route="${route}"] ${part}`).then(end => end - start)
  }, [route, part])
  await context.close()
  return time
}

async function bookFlight() {
  const { context, page } = await open('pages/product3.0/flight/list', await member(toBeijing), { network: weak })
  await page.locator('[aria-label="直飞航班"] li button').first().tap()
  const book = page.getByRole('button', { name: '订', exact: true }).first()
  await book.waitFor()
  await page.waitForTimeout(4000)
  const time = await book.evaluate((button, form) => {
    const start = performance.now()
    button.click()
    // The doubled backslashes leave single ones in the selector, which CSS needs to read the
    // brackets as part of the class name.
    return window.drawnAny(`[data-route="${form}"] .icon-\\[tabler--briefcase\\]`).then(end => end - start)
  }, flightForm)
  await context.close()
  return time
}
