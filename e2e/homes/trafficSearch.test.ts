import type { Page } from '@playwright/test'
import { expect, test } from '../app'

const home = '/pages/product3.0/integratedTraffic/index'

/** All three forms are in the DOM, and so are the pages below. */
const buttonOf = (page: Page) => (name: string | RegExp) => page.getByRole('button', { name, exact: true }).filter({ visible: true })

test('a train is searched by station and day, after a swap', async ({ page, signIn }) => {
  await signIn('traveller', `${home}?productType=6`)
  const button = buttonOf(page)

  await button('请选择出发地').click()
  await button('北京').first().click()
  await button('请选择目的地').click()
  await page.getByPlaceholder(/车站中文/).fill('shanghai')
  await button(/车站 上海虹桥/).click()
  await button('交换出发地和目的地').click()
  await expect(button(/G2 07:00出发/)).toBeVisible()

  await button(/03月16日 今天/).click()
  await expect(button(/^4月15日/)).toBeDisabled()
  const prefetch = page.waitForRequest(request => request.url().endsWith('GetTrainList') && request.postData()!.includes('2026-03-18'))
  await button(/^3月18日/).click()
  expect((await prefetch).postDataJSON()).toMatchObject({ DepartStationList: ['上海虹桥'], ArriveStationCode: 'BJS' })
  await button('查询').click()
  await expect(page).toHaveURL(/train\/list\?ispoint=0/)
})

test('a round trip is searched by letter, keyword and history; a reload keeps it', async ({ page, signIn }) => {
  await signIn('traveller', home)
  const button = buttonOf(page)

  await button('请选择出发地').click()
  await page.getByPlaceholder(/机场中文/).fill('beijing')
  await button('北京').click()
  await button('北京').click()
  await button('S').click()
  await expect(button('上海').last()).toBeInViewport()
  await button('上海').last().click()
  await button('请选择目的地').click()
  await page.getByPlaceholder(/机场中文/).focus()
  await expect(page.getByText('热门城市')).toBeHidden()
  await button('北京').click()
  await expect(page.getByText('常飞航班')).toBeVisible()

  await page.reload()
  await page.getByRole('radio', { name: '往返' }).click()
  await expect(page.getByText('常飞航班')).toBeHidden()
  await button(/03月16日 今天/).click()
  await expect(button(/^3月16日/)).toContainText('去程')
  await expect(button(/^3月17日/)).toContainText('返程')
  await button(/^3月18日/).click()
  await button(/^3月20日/).click()
  await expect(button(/03月18日 后天.*03月20日 周五/)).toBeVisible()
  await button('查询').click()
  await expect(page).toHaveURL(/flight\/list\?lineType=1/)
})

test('a member who must have an application is asked for it, and it fills the form', async ({ page, signIn }) => {
  await signIn('applicant', home)
  const button = buttonOf(page)
  for (const [side, city] of [['请选择出发地', '广州'], ['请选择目的地', '成都']] as const) {
    await button(side).click()
    await button(city).first().click()
  }
  await button('查询').click()
  await expect(page.getByText('请选择出差单')).toBeVisible()

  await button('选择出差单，快速预订').click()
  await button(/去预订/).first().click()
  await expect(button(/03月19日/)).toBeVisible()
  await expect(button('北京')).toBeVisible()
  await button('查询').click()
  await expect(page).toHaveURL(/flight\/list\?lineType=0/)
})

test('a city abroad is found for a bill', async ({ page, signIn }) => {
  await signIn('traveller', '/pages/bill/travelCity?type=2')
  await page.getByPlaceholder('请输入城市中英文或拼音').fill('东京')
  await expect(page.getByText('日本')).toBeVisible()
  await buttonOf(page)('东京').click()
  await expect(page).not.toHaveURL(/travelCity/)
})
