/*
 * Fills in the hotel search on the home page, at home, abroad and from a travel application, and
 * looks for the same choices after a reload or a way back. The first test also counts requests, to
 * show that the list needs no search of its own. The last one makes a service call fail and then
 * recover, with the application still chosen at the end.
 */
import type { Page } from '@playwright/test'
import { expect, test } from '../app'

const home = '/pages/product3.0/hotel/index/index'
const search = 'b2b/Hotel/Search'

/** The domestic and the international form are both in the DOM; only one is visible. */
const buttonOf = (page: Page) => (name: string | RegExp) => page.getByRole('button', { name, exact: true }).filter({ visible: true })

test('a stay is searched by city, days, keyword and saving bonus; the list comes at once; a restart keeps it', async ({ page, signIn }) => {
  await signIn('traveller', home)
  const button = buttonOf(page)

  await button('请选择入住城市').click()
  await page.getByPlaceholder(/请输入城市/).fill('上海')
  await button(/上海，浦东新区/).click()
  await expect(button('浦东新区')).toBeVisible()

  await button(/03月16日 今天/).click()
  await button(/^3月18日/).click()
  await button(/^3月20日/).click()
  await expect(page.getByText('共2晚')).toBeVisible()

  await button('清除关键词').click()
  await button(/^关键词/).click()
  await page.getByPlaceholder(/香格里拉/).fill('陆家嘴')
  // More than one visible button can carry this name, and Playwright refuses to click when a
  // locator matches several.
  await button('陆家嘴').first().click()
  await expect(button('清除关键词')).toBeVisible()

  await button(/是否主动降低差标/).click()
  await button(/低于差标10%/).click()
  await page.waitForResponse(response => response.url().endsWith(search))
  await expect(page.getByText('是否主动降低差标，获取更多节省奖励？')).toBeVisible()
  // Counting begins once the home page has had the answer to its own search, so 0 at the end means
  // that opening the list sent no second one.
  let searches = 0
  page.on('request', request => searches += Number(request.url().endsWith(search)))
  await button('查询节省奖励酒店').click()
  await expect(page).toHaveURL(/hotel\/list\/list/)
  await expect(page.getByText(/陆家嘴店/).first()).toBeVisible()
  expect(searches).toBe(0)

  await page.goto(`/#${home}`)
  // A change after the # alone loads no new document; the reload makes sure that the app starts
  // from what it has stored.
  await page.reload()
  await expect(button('上海')).toBeVisible()
  await expect(button(/03月18日.*03月20日/)).toBeVisible()
  await expect(button('清除关键词')).toBeVisible()
})

test('abroad: three rooms and a class of hotels, still there after a restart', async ({ page, signIn }) => {
  await signIn('traveller', home)
  const button = buttonOf(page)
  await page.getByRole('tab', { name: '国际酒店' }).click()
  await button('1间房 1成人').click()
  // Two more rooms make three, with an adult in each, and one more adult in the first room makes
  // four: 3间房 4成人.
  await button('增加房间数').click()
  await button('增加房间数').click()
  await button('增加成人数').first().click()
  await button('确认').click()
  await button('酒店钻级').click()
  await button('五钻/豪华').click()
  await button('确认').click()
  await page.reload()
  await page.getByRole('tab', { name: '国际酒店' }).click()
  await expect(button('3间房 4成人')).toBeVisible()
  await expect(button('五钻/豪华')).toBeVisible()
})

test('a required travel application fills the search; a silent or absent service loses nothing', async ({ page, service, signIn }) => {
  await signIn('applicant', home)
  const button = buttonOf(page)
  await button('选择出差单，快速预订').click()
  await button(/北京客户拜访/).click()
  await expect(button('北京')).toBeVisible()
  await expect(button(/03月19日.*03月21日/)).toBeVisible()

  // While this call fails, 查 询 must report the network and stay on the home page; the list must
  // not open unchecked.
  await service.fail('VerifyHomeIntervalExternalOrder')
  await button('查 询').click()
  await expect(page.getByText('网络异常，请检查网络')).toBeVisible()
  await expect(page).toHaveURL(new RegExp(home))
  await service.recover()
  // Two quick clicks may open the list only once, since a single step back has to land on the home
  // page again.
  await button('查 询').dblclick()
  await expect(page).toHaveURL(/hotel\/list\/list/)
  await page.goBack()
  await expect(button('北京客户拜访')).toBeVisible()
})
