import { median, member, once, open, pageSizes } from '../tools.mjs'

export const searchingShanghai = () => member({ HotelSearchData: { CityId: '5_321', CityName: '上海' } })
const hotelTours = once(tourHotels)
const medianOf = async figure => median((await hotelTours()).map(tour => tour[figure]))

export const rows = [
  { name: 'Hotel list: its script', unit: 'KB', goal: 40, measure: () => pageSizes(/product3.0\/hotel\/list\/list.vue$/)[0] },
  { name: 'Hotels: from "查 询" to the first rows', unit: 'ms', measure: () => medianOf('opening') },
  { name: 'Hotels: from "完成" to new rows', unit: 'ms', measure: () => medianOf('searching') },
  { name: 'Hotels: a frame while 200 are scrolled', unit: 'ms', goal: 18, measure: () => medianOf('frame') },
]

/** Searches the hotels of a city from the form on, searches again, and scrolls through 200. */
async function tourHotels() {
  const state = await searchingShanghai()
  const tours = []
  for (let count = 0; count < 3; count++) {
    const { context, page } = await open('pages/product3.0/hotel/index/index', state)
    // The form asks for the first hotels ahead.
    await page.waitForLoadState('networkidle')
    tours.push(await page.evaluate(async () => {
      const list = '[data-route="pages/product3.0/hotel/list/list"]'
      const rows = `${list} li:has(img)`
      const tap = text => [...document.querySelectorAll('button')]
        .find(button => button.textContent.includes(text) && button.checkVisibility({ visibilityProperty: true }))
        .click()
      const timeToRows = async (text) => {
        for (const old of document.querySelectorAll(rows)) old.dataset.old = ''
        const start = performance.now()
        tap(text)
        return await window.drawn(`${rows}:not([data-old])`, 20) - start
      }
      const opening = await timeToRows('查 询')
      tap('住 ')
      await window.drawn(`${list} section`, 1)
      const searching = await timeToRows('完成')

      const scroller = document.querySelector(`${list} .kit-scroller`)
      // Asking for `rows` in every frame would add a tenth to what is measured.
      const shown = document.querySelector(rows).closest('[role=list]').getElementsByTagName('li')
      const frame = await window.scrollFrame(scroller, 40, () => shown.length >= 200)
      return { opening, searching, frame }
    }))
    await context.close()
  }
  return tours
}
