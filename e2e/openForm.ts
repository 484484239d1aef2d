import type { Page } from '@playwright/test'

/** Opens a page, over another one, with what that would have given it. The app does not run meanwhile. */
export async function openGiven(page: Page, address: string, drafts: object, below?: string) {
  await page.goto('/desk/members')
  await page.evaluate(({ address, drafts, below }) => {
    const { MemberInfo } = JSON.parse(localStorage.getItem('settings')!)
    sessionStorage.setItem('page given', JSON.stringify({ drafts, owner: MemberInfo.MemberId }))
    const [pages, ids] = below ? [[below, address], ['below', 'given']] : [[address], ['given']]
    history.replaceState({ pages, ids }, '', `/index.html#${address}`)
  }, { address, drafts, below })
  await page.reload()
}

/** Books a hotel again, as its button among the often-used ones does. */
export function openForm(page: Page, HotelId: number, bookingMethod: 0 | 1) {
  const bookedRoom = { HotelId, CityName: '上海', ArrivalDate: '2026-03-17', DepartureDate: '2026-03-18' }
  return openGiven(page, `/pages/product3.0/hotel/writeOrder/writeOrder?bookType=1&isPrivate=${1 - bookingMethod}`, { bookedRoom })
}
