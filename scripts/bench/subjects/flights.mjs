import { changeReplies, median, member, once, open, pageSizes } from '../tools.mjs'

const tours = once(tourFlights)
const timeOf = async step => median((await tours()).map(tour => tour[step]))

export const rows = [
  { name: 'Flight list: its script', unit: 'KB', goal: 45, measure: () => pageSizes(/product3.0\/flight\/list.vue$/)[0] },
  { name: 'Flights: from "查询" to the first rows', unit: 'ms', measure: () => timeOf('opening') },
  { name: 'Flights: a frame while 200 are scrolled', unit: 'ms', goal: 18, measure: () => timeOf('frame') },
]

const city = (cityId, cityName, airCode) => ({ cityId, cityName, airName: cityName, airCode, international: false })
export const toBeijing = {
  depAddressData: city(321, '上海', 'SHA'),
  arrAddressData: city(53, '北京', 'BJS'),
  DepartDateFlightJson: { fulldate: new Date(Date.now() + 3 * 86_400_000).toISOString().slice(0, 10) },
}

export function manyFlights({ FlightResponse: found }) {
  const own = found.FlightList.filter(({ IsShare }) => !IsShare)
  found.FlightList = Array.from({ length: 200 }, (_, index) => ({ ...own[index % own.length], FlightNo: `NV${index}` }))
}

/** Searches from the form on, then scrolls through a day of 200 flights. */
async function tourFlights() {
  const state = await member(toBeijing)
  const times = []
  for (let count = 0; count < 3; count++) {
    const { context, page } = await open('pages/product3.0/integratedTraffic/index', state)
    // The form asks for the flights ahead.
    await page.waitForTimeout(2000)
    const rows = '[aria-label="直飞航班"] li'
    const opening = await page.getByRole('button', { name: '查询' }).first().evaluate(async (button, rows) => {
      const start = performance.now()
      button.click()
      return await window.drawn(rows, 10) - start
    }, rows)

    await changeReplies(page, 'GetFlightListV2', manyFlights)
    await page.getByRole('button', { name: '从低到高' }).tap()
    const frame = await page.getByText('NV0 ').evaluate((first) => {
      const shown = first.closest('[role=list]').getElementsByTagName('li')
      return window.scrollFrame(first.closest('.kit-scroller'), 40, () => shown.length >= 200)
    })
    times.push({ opening, frame })
    await context.close()
  }
  return times
}
