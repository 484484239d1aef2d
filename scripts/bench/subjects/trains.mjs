/*
 * Measures the train pages: their script sizes, the time from a search to its first rows, and the
 * frame time of long scrolls. The opening and list rows read from one shared run of three tours,
 * started by whichever row asks first, while the popup row opens a fresh page for each of its
 * three runs.
 */
import { changeReplies, median, member, once, open, pageSizes, repeat } from '../tools.mjs'

const listTours = once(tourList)
/**
 * Takes one field, opening or frame, from each tour; openings of 420, 380 and 400 ms give 400.
 */
const timeOf = async step => median((await listTours()).map(tour => tour[step]))

export const rows = [
  { name: 'Train list: its script', unit: 'KB', goal: 45, measure: () => pageSizes(/product3.0\/train\/list.vue$/)[0] },
  { name: 'Train order form: its script', unit: 'KB', goal: 45, measure: () => pageSizes(/3.0\/train\/.*\/writeOrder.vue$/)[0] },
  { name: 'Trains: from "查询" to the first rows', unit: 'ms', measure: () => timeOf('opening') },
  { name: 'Train list: a frame while 300 are scrolled', unit: 'ms', goal: 18, measure: () => timeOf('frame') },
  { name: 'Trains: a frame while 500 are scrolled', unit: 'ms', goal: 18, measure: () => repeat(3, scrollTrains) },
]

/** Scrolls through the popup with alternative trains. */
async function scrollTrains() {
  const { context, page } = await open('pages/demo', await member())
  await changeReplies(page, 'GetTrainList', reply => repeatTrains(reply, 500))
  await page.getByRole('button', { name: '火车票多选车次' }).tap()
  const frame = await page.evaluate(async () => {
    const rows = '[role=dialog] li'
    // Resolves only when exactly 500 rows match and rejects after 30 seconds, so this number must
    // equal the length given to repeatTrains.
    await window.drawn(rows, 500)
    return window.scrollFrame(document.querySelector(rows).closest('.overflow-y-auto'), 60)
  })
  await context.close()
  return frame
}

/** Searches from the form on, and scrolls through 300 trains. */
async function tourList() {
  const city = (szm, name) => ({ szm, name, cityName: name, type: 'city' })
  const state = await member({
    tapDepat: city('SHA', '上海'),
    tapArrive: city('BJS', '北京'),
    DepartDateTrainJson: { fulldate: new Date(Date.now() + 2 * 86_400_000).toISOString().slice(0, 10) },
  })
  const tours = []
  for (let count = 0; count < 3; count++) {
    const { context, page } = await open('pages/product3.0/integratedTraffic/index?productType=6', state)
    // The form asks for the trains ahead.
    await page.waitForLoadState('networkidle')
    const list = '[data-route="pages/product3.0/train/list"]'
    // Clicks inside the page, so that start and the end that drawn returns come from the same
    // clock and no round trip to Playwright counts.
    const opening = await page.getByRole('button', { name: '查询', exact: true }).evaluate(async (button, list) => {
      const start = performance.now()
      button.click()
      return await window.drawn(`${list} li`, 20) - start
    }, list)
    // Set only now, so that the opening above is timed with the service's own reply.
    await changeReplies(page, 'GetTrainList', reply => repeatTrains(reply, 300))
    await page.getByRole('button', { name: '耗时最短' }).tap()
    const frame = await page.evaluate(async (list) => {
      await window.drawn(`${list} li`, 300)
      return window.scrollFrame(document.querySelector(`${list} .kit-scroller`), 60)
    }, list)
    tours.push({ opening, frame })
    await context.close()
  }
  return tours
}

/**
 * Changes the reply in place, since changeReplies sends on that same object. The trains repeat in
 * order with their index as TrainSign: of 40 trains, the first returns at index 40 with the sign
 * "40".
 */
function repeatTrains({ TrainResponse }, length) {
  const { TrainList: trains } = TrainResponse
  TrainResponse.TrainList = Array.from({ length }, (_, index) => ({ ...trains[index % trains.length], TrainSign: `${index}` }))
}
