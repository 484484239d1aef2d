import type { Page } from '@playwright/test'
import { expect, test } from '../app'

const hotelHome = '/pages/product3.0/hotel/index/index'
const button = (page: Page, name: string | RegExp) => page.locator('.kit-page:not([inert])').getByRole('button', { name, exact: true })

test('a district or a city abroad becomes the destination; what was chosen at home is offered again', async ({ page, signIn }) => {
  await signIn('traveller', hotelHome)
  await button(page, '请选择入住城市').click()
  const field = page.getByPlaceholder('请输入城市(如上海/shanghai/sh)')
  await field.fill('上海')
  await button(page, '上海，浦东新区').click()
  await expect(button(page, '浦东新区')).toBeVisible()

  await button(page, '上海').click()
  await field.focus()
  await expect(button(page, '上海，浦东新区')).toBeVisible()
  await expect(page.getByText('热门城市')).toBeHidden()
  await field.blur()
  await page.getByRole('tab', { name: '国际/中国港澳台' }).click()
  await button(page, 'T').click()
  await button(page, /^东京/).last().click()
  await expect(button(page, '东京,日本')).toBeVisible()
})

test('a hotel found by its name becomes often used, and the keyword; so does a brand', async ({ page, signIn }) => {
  await signIn('traveller', hotelHome)
  await button(page, '请选择入住城市').click()
  await button(page, '上海').first().click()
  await button(page, /^关键词/).click()
  await page.getByPlaceholder('如：苏州香格里拉大酒店').fill('外滩云锦')
  await expect(page.getByText('曾用名:外滩中心饭店')).toBeVisible()
  await button(page, '常用').click()
  await expect(page.getByText('已设为常用')).toBeVisible()
  await button(page, '外滩云锦酒店').click()

  await button(page, '外滩云锦酒店').click()
  const card = (title: string) => page.locator('.kit-page:not([inert]) section', { hasText: title })
  await expect(card('历史搜索')).toContainText('外滩云锦酒店')
  await expect(card('常住酒店')).toContainText('外滩云锦酒店')
  await button(page, '全部热门品牌').click()
  await button(page, '高档型').click()
  await button(page, '松月酒店').click()
  await expect(button(page, '松月酒店')).toBeVisible()
})

test('a search that fails says so and goes on; a late answer never covers a newer one', async ({ page, signIn, service }) => {
  await signIn('traveller', '/pages/product3.0/hotel/destination/city?isInternational=0')
  const field = page.getByRole('search').getByRole('textbox')
  await service.fail('hotel-region/search', { once: true })
  await field.fill('北京')
  await button(page, '重新加载').click()
  await expect(button(page, '北京')).toBeVisible()

  const arrive = await service.slow('hotel-region/search')
  await field.fill('上')
  await page.clock.runFor(400)
  await field.fill('')
  await field.fill('南京')
  await page.clock.runFor(400)
  arrive()
  await expect(button(page, '南京')).toBeVisible()
  await expect(button(page, '上海')).toBeHidden()
})

test('the older city page says "正在定位" while the position has no name', async ({ page, context, signIn }) => {
  await context.grantPermissions(['geolocation'])
  await context.setGeolocation({ latitude: 31.23, longitude: 121.47 })
  await signIn('traveller')
  await page.route('**/Common/GetCurrentLocation', route => route.fulfill({ json: { Code: '0000', Result: {} } }))
  await page.goto('/index.html#/pages/product2.0/hotel/destination/city?isInternational=0')
  const position = page.locator('section', { hasText: '您的位置' })
  await expect(position).toContainText('正在定位')
  await page.unrouteAll()
  await button(page, '刷新位置').click()
  await expect(position).toContainText(/上海|区/)
})
