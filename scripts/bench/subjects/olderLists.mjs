/*
 * Measures the mean time of a frame while older list pages are scrolled, as the median of three
 * runs. Each row hands its route to one scroll routine, and all but the hotel list add a service
 * address and a function that lengthens its replies.
 */
import { changeReplies, member, open, repeat } from '../tools.mjs'
import { manyFlights, toBeijing } from './flights.mjs'

const length = 200
const search = { HotelSearchData: { CityId: '5_321', CityName: '上海' }, ...toBeijing }

function manyOrders() {
  let orders
  let count = 0
  // The first reply's orders are the pattern for every later one, and the count runs on across
  // pages and runs, so no OrderSerialNo repeats: the first reply gets 1 to 10, the second 11 to
  // 20.
  return ({ Data }) => {
    orders ??= Data.OrderList
    Data.OrderList = Array.from({ length: 10 }, () => ({ ...orders[count++ % orders.length], OrderSerialNo: `${count}` }))
    Data.PageInfo.PageNums = length
  }
}

export const rows = Object.entries({
  'Hotel list 2.0': ['pages/product2.0/hotel/list/list'],
  'Flight list 2.0': ['pages/product2.0/flight/list/list?lineType=0', 'GetFlightListV2', manyFlights],
  'First flight list': ['pages/flight/list/list?lineType=0', 'GetFlightListV2', manyFlights],
  'Order list': ['pages/order/index/index', 'GetOrderList', manyOrders()],
}).map(([name, list]) => ({
  name: `${name}: a frame while ${length} are scrolled`, unit: 'ms', goal: 18, measure: () => repeat(3, () => scroll(...list)),
}))

/** Opens a list that the service answers at length, and scrolls through it. */
async function scroll(route, address, lengthen) {
  const { context, page } = await open(route, await member(search))
  if (lengthen) {
    // The page has already loaded with the service's own replies, so it must reload to ask again.
    await changeReplies(page, address, lengthen)
    await page.reload()
  }
  await page.waitForLoadState('networkidle')
  const frame = await page.locator('[role=list]:has(li)').first().evaluate(async (list, length) => {
    await Promise.all(list.getAnimations().map(({ finished }) => finished))
    // This collection is live: its length grows as scrolling adds rows, which lets the check below
    // end the scroll.
    const shown = list.getElementsByTagName('li')
    return window.scrollFrame(list.closest('.kit-scroller'), 40, () => shown.length >= length)
  }, length)
  await context.close()
  return frame
}
