import type { Page } from '@playwright/test'
import { expect, test } from './app'

/** Draws a finger over the screen. */
async function drag(page: Page, from: [x: number, y: number], to: [x: number, y: number]) {
  const devtools = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...points: [x: number, y: number][]) =>
    devtools.send('Input.dispatchTouchEvent', { type, touchPoints: points.map(([x, y]) => ({ x, y })) })
  await touch('touchStart', from)
  for (const part of [0.2, 0.5, 0.8, 1]) await touch('touchMove', [from[0] + (to[0] - from[0]) * part, from[1] + (to[1] - from[1]) * part])
  await touch('touchEnd')
}

async function openMap(page: Page) {
  await page.evaluate(() => {
    const HotelSearchData = { CityId: '5_321', CityName: '上海', Date: ['2026-03-17', '2026-03-19'] }
    localStorage.setItem('settings', JSON.stringify({ ...JSON.parse(localStorage.getItem('settings')!), HotelSearchData }))
  })
  await page.goto('/index.html#/pages/product3.0/hotel/list/list')
  await page.getByRole('button', { name: '地图' }).tap()
  await expect(page.getByText('当前区域共226家酒店，展示前20家酒店')).toBeVisible()
}

const middle: [number, number] = [195, 450]

test('a traveller looks for hotels on the map and opens one', async ({ page, context, signIn }) => {
  await context.grantPermissions(['geolocation'])
  await context.setGeolocation({ latitude: 31.23, longitude: 121.47 })
  const searches: { ClientLocationGaode: string }[] = []
  page.on('request', request => request.url().endsWith('Hotel/Search') && searches.push(request.postDataJSON()))
  const button = (name: string | RegExp) => page.getByRole('button', { name })
  const card = (name: string) => page.locator('.van-swipe-item').filter({ hasText: name })

  await signIn('traveller')
  await openMap(page)
  await button(/^江畔花园酒店 ￥\d+$/).tap()
  await expect(card('江畔花园酒店')).toBeInViewport()
  await card('江畔花园酒店').getByRole('button', { name: /优惠￥60/ }).tap()
  await expect(page.getByRole('dialog')).toContainText('优惠后房费')
  await button('关闭').first().tap()
  await drag(page, [300, 720], [80, 720])
  await expect(card('云栖精选酒店')).toBeInViewport({ ratio: 0.9 })
  await expect(button(/^云栖精选酒店 ￥\d+$/)).toBeInViewport()

  const before = searches.length
  await drag(page, middle, [195, 470])
  await drag(page, middle, [350, 250])
  await expect.poll(() => searches.length).toBe(before + 1)
  expect(searches.at(-1)!.ClientLocationGaode).toMatch(/^31\.\d+,121\.\d+$/)
  await expect(page.getByText(/当前区域共\d+家酒店/)).not.toContainText('226')
  await expect(card('云栖精选酒店')).toBeHidden()

  await button('定位').tap()
  await expect.poll(() => searches.at(-1)!.ClientLocationGaode).toBe('31.23,121.47')
  await button(/^人民广场城市酒店 满房$/).tap()
  await card('人民广场城市酒店').tap()
  await expect(page).toHaveURL(/hotel\/detail\/detail\?Hid=321008/)
  await page.goBack()
  await expect(card('人民广场城市酒店')).toBeInViewport()
})

test('a map without an answer says so and asks again', async ({ page, service, signIn }) => {
  await signIn('traveller')
  await openMap(page)
  await service.fail('Hotel/Search')
  await drag(page, middle, [350, 250])
  const retry = page.getByRole('button', { name: '没有查询到酒店信息，点击重试' })
  await expect(retry).toBeVisible()
  await service.recover()
  await retry.tap()
  await expect(page.getByText(/当前区域共\d+家酒店/)).toBeVisible()
})

test('markers, areas and routes stand on every map', async ({ page, signIn }) => {
  await signIn('traveller', '/pages/demo')
  await page.getByRole('heading', { name: '地图' }).click()
  await expect(page.getByText('6.5公里，14分钟')).toBeVisible()
  await page.getByRole('button', { name: '全程' }).tap()
  await expect(page.getByText('缩放 13')).toBeVisible()
  await page.getByRole('button', { name: '上海站' }).tap()
  await expect(page.getByText('上海站', { exact: true })).toHaveCount(2)
})
