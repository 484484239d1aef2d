import type { Page } from '@playwright/test'

/** Books a hotel again, as its button among the often-used ones does. */
export async function openForm(page: Page, HotelId: number, bookingMethod: 0 | 1) {
  const HotelWriteOrderParmer = { HotelId, CityName: '上海', ArrivalDate: '2026-03-17', DepartureDate: '2026-03-18' }
  await page.addInitScript((change) => {
    localStorage.setItem('settings', JSON.stringify({ ...JSON.parse(localStorage.getItem('settings')!), ...change }))
  }, { HotelWriteOrderParmer })
  await page.goto(`/index.html#/pages/product3.0/hotel/writeOrder/writeOrder?bookType=1&isPrivate=${1 - bookingMethod}`)
}
