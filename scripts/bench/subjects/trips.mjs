/*
 * Measures scrolling through 200 trips that all show a running countdown, as the median of three
 * fresh pages.
 */
import { changeReplies, member, open, repeat } from '../tools.mjs'

export const rows = [
  { name: 'Trips: a frame while 200 count down and are scrolled', unit: 'ms', goal: 18, measure: () => repeat(3, scrollTrips) },
]

async function scrollTrips() {
  const { context, page } = await open('pages/order3.0/triplist', await member())
  await page.waitForLoadState('networkidle')
  // Has to be in place before the tap on the tab, whose request brings the lengthened list.
  await changeReplies(page, 'GetTripList', ({ Data }) => {
    // Only trips that show an expiry are copied, because the wait below needs exactly 200 timers.
    const counting = Data.ToTravelModel.WaitingList.filter(({ TipsInfo }) => TipsInfo.IsShowExpire)
    // Without its deadline a trip counts down an hour, so that none runs out meanwhile.
    const trip = index => ({ ...counting[index % counting.length], OrderSerialNo: `${index}`, ExpireTime: '' })
    Data.ToTravelModel = { WaitingList: Array.from({ length: 200 }, (_, index) => trip(index)) }
  })
  await page.getByRole('tab', { name: '待出行' }).click()
  const frame = await page.evaluate(async () => {
    await window.drawn('[role=timer]', 200)
    return window.scrollFrame(document.querySelector('.kit-scroller'), 60)
  })
  await context.close()
  return frame
}
