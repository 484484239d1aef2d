import { median, once, open, pageSizes, repeat } from '../tools.mjs'
import { searchingShanghai } from './hotels.mjs'

const bookings = once(book)
const timeOf = async step => median((await bookings()).map(times => times[step]))
/** ms: a tap feels answered for so long. */
const patience = 400

export const rows = [
  { name: 'Hotel detail: its script', unit: 'KB', goal: 45, measure: () => pageSizes(/product3.0\/hotel\/detail\/detail.vue$/)[0] },
  { name: 'Hotel form: its script', unit: 'KB', goal: 45, measure: () => pageSizes(/product3.0\/hotel\/writeOrder\/writeOrder.vue$/)[0] },
  { name: 'From a hotel\'s row to its rooms, the first time', unit: 'ms', measure: () => repeat(5, openHotel) },
  { name: 'From a hotel\'s row to its rooms', unit: 'ms', goal: patience, measure: () => timeOf('rooms') },
  { name: 'From "订" to the form', unit: 'ms', goal: patience, measure: () => timeOf('form') },
]

/** Opens the first hotel of a list, with its page's script still to be loaded. */
async function openHotel() {
  const { context, page } = await open('pages/product3.0/hotel/list/list', await searchingShanghai())
  await page.waitForLoadState('networkidle')
  const time = await page.getByRole('button', { name: '江畔花园酒店' }).evaluate(async (button) => {
    const start = performance.now()
    button.click()
    return await window.drawn('[aria-label="推荐房型"]', 1) - start
  })
  await context.close()
  return time
}

/** Goes from the list to the form and back, again and again. */
async function book() {
  const { context, page } = await open('pages/product3.0/hotel/list/list', await searchingShanghai())
  await page.getByText('江畔花园酒店').first().waitFor()
  const times = await page.evaluate(async () => {
    const [list, detail] = ['list/list', 'detail/detail'].map(path => `[data-route="pages/product3.0/hotel/${path}"]`)
    const rest = () => new Promise(resolve => setTimeout(resolve, 1000))
    const take = async (within, text, drawn) => {
      await rest()
      const button = [...document.querySelectorAll(`${within} button`)].find(button => button.textContent.trim().startsWith(text))
      const start = performance.now()
      button.click()
      return await window.drawn(drawn, 1) - start
    }
    const times = []
    for (let count = 0; count < 7; count++) {
      times.push({
        rooms: await take(list, '江畔花园酒店', '[aria-label="推荐房型"]'),
        form: await take(detail, '订', '[aria-label="选择入住人"]'),
      })
      await rest()
      window.navigateBack(2)
    }
    return times
  })
  await context.close()
  return times
}
