import type { Page } from '@playwright/test'
import { expect, test } from '../app'

const search = '/pages/product3.0/integratedTraffic/index?productType=6'

const buttonOf = (page: Page) => (name: string | RegExp) => page.getByRole('button', { name, exact: true }).filter({ visible: true })
/** The middle of a row is its timetable. */
const atItsTime = { position: { x: 40, y: 40 } }

async function searchTomorrow(page: Page) {
  const button = buttonOf(page)
  await button('请选择出发地').click()
  await button('上海').first().click()
  await button('请选择目的地').click()
  await button('北京').first().click()
  await button('查询').click()
  await button(/^3月17日/).click()
  await expect(button('G2次')).toBeVisible()
}

test('a train is found by filters, day and route, and its seat goes to the order form', async ({ page, signIn, service }) => {
  await signIn('traveller', search)
  await searchTomorrow(page)
  const button = buttonOf(page)
  const rows = button(/^[GDZK]\d+次$/)

  await button('耗时最短').click()
  await expect(rows.first()).toHaveAccessibleName('G2次')
  await button('高铁动车').click()
  await button('上午').click()
  await expect(button('K2次')).toBeHidden()
  await button('筛选 3').click()
  await button('北京').click()
  await button('确认').click()
  await expect(page.getByText('暂无符合条件的车次')).toBeVisible()
  await button('删除北京').click()
  await expect(rows.first()).toHaveAccessibleName('G2次')

  await service.fail('GetTrainList', { once: true })
  await button(/^3月18日/).click()
  await button('重新加载').click()
  await button('上海 ⇀ 北京').click()
  await button('交换出发地和目的地').click()
  await button('完成').click()
  await button('G1时刻表').click()
  await expect(page.getByRole('cell', { name: '济南西' })).toBeVisible()
  await page.keyboard.press('Escape')
  await page.getByRole('listitem').filter({ has: button('G1次') }).getByRole('button', { name: '常用' }).click()

  await button('G7次').click(atItsTime)
  await expect(button(/可候补/)).toHaveCount(5)
  await page.goBack()
  await button('G1次').click(atItsTime)
  await expect(button('已添加常用')).toBeDisabled()
  await button(/^一等座/).click()
  await button('订').nth(1).click()
  await expect(page).toHaveURL(/train\/writeOrder\/writeOrder/)
})

test('the transfers show after the rail sign-in, and a seat of each leg goes to the order form', async ({ page, signIn }) => {
  await signIn('traveller', search)
  await searchTomorrow(page)
  const button = buttonOf(page)

  await page.getByRole('tab', { name: '中转火车' }).click()
  await button('取消').click()
  await expect(button('G2次')).toBeVisible()

  await page.getByRole('tab', { name: '中转火车' }).click()
  await page.getByPlaceholder('请填写12306用户名/手机号/邮箱').fill('rail_ok')
  await page.getByPlaceholder('请填写12306密码').fill('rail1234')
  await button('登录').click()
  await button('G2转G6 南京南').click(atItsTime)
  await page.getByRole('region', { name: '第2程' }).getByRole('button', { name: '一等座' }).click()
  await expect(page.getByText('两程票价￥827').first()).toBeVisible()
  await button('预订').first().click()
  await button('知道了').click()
  await expect(page).toHaveURL(/train\/writeOrder\/writeOrder\?ispoint=0/)
})
