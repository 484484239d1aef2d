/*
 * Looks for hotels on the list and its map, by marker, by card, by moving the map and by the
 * phone's location. `openMap` goes through the list and returns once a marker can be touched;
 * three tests begin with it. Searches are recorded, made to fail or left to the service, depending
 * on what a test has to prove. Markers, areas and routes are tried on the demo page, without a
 * search.
 */
import type { Page } from '@playwright/test'
import { expect, test } from '../app'
import { drag, openHotelList } from '../hotels'

async function openMap(page: Page) {
  await openHotelList(page)
  await page.getByRole('button', { name: '地图' }).tap()
  // 226 belongs to the area the map opens with; after the map is moved, a test below expects the
  // figure to be gone.
  await expect(page.getByText('当前区域共226家酒店，展示前20家酒店')).toBeVisible()
  await expect(page.getByRole('button', { name: /^江畔花园酒店 ￥\d+$/ })).toBeInViewport()
  // A page that has just opened takes no touch.
  await page.getByRole('button', { name: /^江畔花园酒店 ￥\d+$/ }).tap({ trial: true })
}

/**
 * Where the drags on the map begin, as x and y on the screen. Without the annotation TypeScript
 * would infer a number[] of any length instead of a pair.
 */
const middle: [number, number] = [195, 450]

test('a hotel is made often used, and one is chosen for its discounts', async ({ page, signIn }) => {
  const hotel = (name: string) => page.getByRole('listitem').filter({ hasText: name })
  await signIn('traveller')
  await openHotelList(page)
  await hotel('云栖精选酒店').getByRole('button', { name: '常用' }).tap()
  await expect(page.getByText('已设为常用')).toBeVisible()
  await expect(hotel('云栖精选酒店')).toContainText('常住酒店')

  await hotel('外滩云锦酒店').getByRole('button', { name: /奖励￥\d+.*优惠￥80/ }).tap()
  const breakdown = page.getByRole('dialog', { name: '优惠明细' })
  await expect(breakdown).toContainText('03月17日-03月19日2晚')
  await expect(breakdown).toContainText('离店1天后可领')
  await breakdown.getByRole('button', { name: '选择房型' }).tap()
  await expect(page).toHaveURL(/hotel\/detail\/detail\?Hid=321005&/)
})

test('a traveller looks for hotels on the map and opens one', async ({ page, context, signIn }) => {
  const searches: { ClientLocationGaode: string }[] = []
  // The bodies are kept and not just counted, because the coordinates of the latest search are
  // read further down.
  page.on('request', request => request.url().endsWith('Hotel/Search') && searches.push(request.postDataJSON()))
  const button = (name: string | RegExp) => page.getByRole('button', { name })
  const card = (name: string) => page.locator('.van-swipe-item').filter({ hasText: name })

  await signIn('traveller')
  await openMap(page)
  await button(/^江畔花园酒店 ￥\d+$/).tap()
  await expect(card('江畔花园酒店')).toBeInViewport()
  await card('江畔花园酒店').getByRole('button', { name: /优惠￥60/ }).tap()
  const breakdown = page.getByRole('dialog', { name: '优惠明细' })
  await expect(breakdown).toContainText('优惠后房费')
  await breakdown.getByRole('button', { name: '关闭' }).tap()
  await expect(breakdown).toBeHidden()
  // Swipes the cards 220 pixels to the left. The ratio of 0.9 below waits until the next card has
  // all but arrived before it is tapped.
  await drag(page, [300, 720], [80, 720])
  await expect(card('云栖精选酒店')).toBeInViewport({ ratio: 0.9 })
  await expect(button(/^云栖精选酒店 ￥\d+$/)).toBeInViewport()
  await card('云栖精选酒店').tap()
  await expect(page).toHaveURL(/hotel\/detail\/detail\?Hid=321002&/)
  await page.goBack()
  await expect(card('云栖精选酒店')).toBeInViewport()

  const before = searches.length
  // A nudge of 20 pixels, followed by a real move of 155 across and 200 up. The two together may
  // add one search, so a map that searched after each drag would fail.
  await drag(page, middle, [195, 470])
  await drag(page, middle, [350, 250])
  await expect.poll(() => searches.length).toBe(before + 1)
  // Latitude comes first, then longitude.
  expect(searches.at(-1)!.ClientLocationGaode).toMatch(/^31\.\d+,121\.\d+$/)
  await expect(page.getByText(/当前区域共\d+家酒店/)).not.toContainText('226')
  await expect(card('云栖精选酒店')).toBeHidden()

  await context.grantPermissions(['geolocation'])
  // The search is expected to shift these: 31.23 becomes 31.228, and 121.47 becomes 121.4745.
  await context.setGeolocation({ latitude: 31.23, longitude: 121.47 })
  await button('定位').tap()
  // The map counts otherwise than the phone.
  await expect.poll(() => searches.at(-1)!.ClientLocationGaode).toBe('31.228,121.4745')
})

test('a map without an answer says so and asks again', async ({ page, service, signIn }) => {
  await signIn('traveller')
  await openMap(page)
  // Only after the map is open, since `openMap` itself waits for hotels. The drag then causes the
  // search that fails.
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
  // One element tells what the map last reported: first the route's length and time, then the
  // marker tapped, then the zoom.
  const told = page.locator('output')
  await expect(told).toHaveText('5.1公里，11分钟')
  await page.getByRole('button', { name: '上海站' }).tap()
  await expect(told).toHaveText('上海站')
  await page.getByRole('button', { name: '全程' }).tap()
  await expect(told).toHaveText('缩放 13')
})

test('located in a district of another city, the map goes on in that city', async ({ page, context, signIn }) => {
  // `Name` is only the district; the header has to show `CityName` at the end.
  const Result = { Value: '4_5301', Name: '朝阳区', CityId: 53, CityName: '北京' }
  await page.route('**/Common/GetCurrentLocation', route => route.fulfill({ json: { Code: '0000', Result } }))
  await signIn('traveller')
  await openMap(page)
  // Only now: the home page would have made that district the search.
  await context.grantPermissions(['geolocation'])
  await context.setGeolocation({ latitude: 39.92, longitude: 116.45 })
  await page.getByRole('button', { name: '定位' }).tap()
  // The change of city has to be agreed to. `exact` keeps longer names that contain 是 from
  // matching.
  await page.getByRole('button', { name: '是', exact: true }).tap()
  await expect(page.locator('header').getByRole('button', { name: /北京/ })).toBeVisible()
  await expect(page.getByText(/当前区域共\d+家酒店/)).toBeVisible()
})
