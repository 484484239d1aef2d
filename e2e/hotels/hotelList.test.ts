/*
 * Follows one traveller through the hotel list: ordering and filtering, loading further rows,
 * opening a hotel, coming back and changing the city. A running count of the paged searches is
 * compared after each stage, so a needless or a missing request shows up where it happens. The
 * figures build on one another, and a step added in between shifts those after it.
 */
import type { Page } from '@playwright/test'
import { expect, leaveInRecord, test } from '../app'

const HotelSearchData = { CityId: '5_321', CityName: '上海', Date: ['2026-03-17', '2026-03-19'] }

/** Opens the hotel home with a search that was made before. */
async function openHome(page: Page) {
  // The record has to hold the search before the page is opened, since the home page starts from
  // it.
  await leaveInRecord(page, { HotelSearchData })
  await page.goto('/index.html#/pages/product3.0/hotel/index/index')
}

test('a traveller narrows the hotels down, opens one and finds the list as he left it', async ({ page, signIn }) => {
  let searches = 0
  // A hotel's page searches for its neighbours at the same address, without paging.
  page.on('request', request => searches += Number(request.url().endsWith('Hotel/Search') && request.postData()!.includes('"Page"')))
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
  const hotel = (name: string) => page.getByRole('listitem').filter({ hasText: name })

  await signIn('traveller')
  await openHome(page)
  await page.waitForResponse(/Hotel\/Search$/)
  await button('查 询').tap()
  await expect(hotel('江畔花园酒店')).toBeVisible()
  // The one search is that of the home page, awaited above; tapping 查 询 must not send another.
  expect(searches).toBe(1)

  await button('舒适优先').tap()
  await button('低价优先').tap()
  await button('位置区域').tap()
  await button('商业区').tap()
  await button('陆家嘴').tap()
  await button('确认').tap()
  await button('更多筛选').tap()
  await button('Veldra酒店').tap()
  await button('云锦酒店').tap()
  await button('价格').tap()
  await page.getByRole('slider', { name: '最高价' }).fill('700')
  await button('确认').tap()
  await expect(page.getByText('￥0-700').filter({ visible: true }).last()).toBeVisible()
  await button('删除云锦酒店').tap()
  await expect(button('删除云锦酒店')).toBeHidden()
  await expect(hotel('Veldra酒店（陆家嘴滨江店）')).toBeVisible()
  await button('清空').tap()
  await expect(hotel('江畔花园酒店')).toBeVisible()
  // Seven more than before, which fits one each for the order, the area, the two brands, the
  // price, the brand removed and the clearing.
  expect(searches).toBe(8)

  const rows = page.getByRole('listitem')
  // Bringing the last row into view loads 20 more, so the rows go from 20 to 40 to 60.
  for (const count of [20, 40]) {
    await expect(rows).toHaveCount(count)
    await rows.last().scrollIntoViewIfNeeded()
  }
  await expect(rows).toHaveCount(60)
  const chosen = rows.nth(45)
  await chosen.scrollIntoViewIfNeeded()
  // Measured after scrolling, as a position on the screen. Coming back must restore the same x, y,
  // width and height, and thus the scroll position.
  const place = await chosen.boundingBox()
  await chosen.tap()
  await expect(page).toHaveURL(/hotel\/detail\/detail\?Hid=/)
  await page.goBack()
  await expect(rows).toHaveCount(60)
  expect(await chosen.boundingBox()).toEqual(place)
  // 8 and the two further loads make 10; the way back from the hotel adds none.
  expect(searches).toBe(10)

  await button(/^上海 住/).tap()
  await page.getByRole('region', { name: '修改搜索' }).getByRole('button', { name: '上海' }).tap()
  await button('北京').first().tap()
  await button('完成').tap()
  await expect(hotel('国贸小院')).toBeVisible()
  // Changing the city costs a single search, sent for the finished form and not for each tap in
  // it.
  expect(searches).toBe(11)
})
