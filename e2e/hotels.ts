import type { Page } from '@playwright/test'
import { expect, leaveInRecord } from './app'

/** Draws a finger over the screen, once it takes touches: a page that has just come to the front doesn't. */
export async function drag(page: Page, from: [x: number, y: number], to: [x: number, y: number]) {
  const isTaken = () => page.evaluate(([x, y]) => !!document.elementFromPoint(x, y)?.closest('.kit-page'), from)
  await expect.poll(isTaken).toBe(true)
  const devtools = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...points: [x: number, y: number][]) =>
    devtools.send('Input.dispatchTouchEvent', { type, touchPoints: points.map(([x, y]) => ({ x, y })) })
  await touch('touchStart', from)
  for (const part of [0.2, 0.5, 0.8, 1]) await touch('touchMove', [from[0] + (to[0] - from[0]) * part, from[1] + (to[1] - from[1]) * part])
  await touch('touchEnd')
}

export async function openHotelList(page: Page) {
  await leaveInRecord(page, { HotelSearchData: { CityId: '5_321', CityName: '上海', Date: ['2026-03-17', '2026-03-19'] } })
  await page.goto('/index.html#/pages/product3.0/hotel/list/list')
}
