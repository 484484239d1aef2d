import type { Page } from '@playwright/test'
import { expect, test } from '../app'

const home = '/pages/product3.0/integratedTraffic/index'

/** The pages below are in the DOM too. */
const buttonOf = (page: Page) => (name: string | RegExp) => page.getByRole('button', { name, exact: true }).filter({ visible: true })
const rowsOf = (page: Page) => page.getByRole('list', { name: '直飞航班' }).getByRole('listitem')

async function pickCity(page: Page, field: string, name: string, pinyin: string) {
  await buttonOf(page)(field).last().click()
  await page.getByPlaceholder(/机场中文/).fill(pinyin)
  await buttonOf(page)(name).last().click()
}

/** Tomorrow's flights from Shanghai to Beijing. */
async function search(page: Page, way = '单程') {
  const button = buttonOf(page)
  await pickCity(page, '请选择出发地', '上海', 'shanghai')
  await pickCity(page, '请选择目的地', '北京', 'beijing')
  await page.getByRole('radio', { name: way }).click()
  await button('查询').click()
  await button('3月17日 明天').click()
}

test('a day\'s flights are sorted, filtered, scrolled through and searched anew', async ({ page, signIn }) => {
  await signIn('traveller', home)
  await search(page)
  const [button, rows] = [buttonOf(page), rowsOf(page)]

  await button('从低到高').click()
  await expect(rows.first()).toContainText('CZ8890')
  await button('上午飞').click()
  await expect(rows.first()).toContainText('HU7604')
  await button(/^筛选/).click()
  for (const name of ['海南航空', '诺万航空', '浦东国际机场', '确认']) await button(name).click()
  await expect(page.getByText('暂无符合条件的航班')).toBeVisible()
  await button('删除浦东国际机场').click()
  await expect(rows).toHaveText([/HU7604/, /NV1021/])
  await button(/^筛选/).click()
  for (const name of ['重置', '确认', '从早到晚', '含共享']) await button(name).click()
  await expect(button(/上航 ?￥790/)).toBeVisible()
  await expect(async () => {
    await page.getByText('没有更多了').scrollIntoViewIfNeeded()
    await expect(rows).toHaveCount(23, { timeout: 200 })
  }).toPass()

  await button(/^上海 ?- ?北京/).click()
  await pickCity(page, '北京', '喀什', 'kashi')
  await button(/2026-03-17/).click()
  await page.getByRole('dialog').getByRole('button', { name: /^3月20日/ }).click()
  await expect(page.getByRole('dialog', { name: '选择日期' })).toBeHidden()
  await button('完成').click()
  await expect(page.getByText('暂无直飞航班')).toBeVisible()
  await expect(button('3月20日 周五')).toHaveAttribute('aria-pressed', 'true')

  await page.getByRole('list', { name: '中转航班' }).getByRole('button').first().click()
  await button(/^经济舱.*折/).click()
  await expect(page.getByText('第2段').first()).toBeVisible()
  await page.goBack()
  await button('订').first().click()
  await expect(page).toHaveURL(/writeOrder\?lineType=0&isTransfer=1/)
})

test('a time that cannot be filtered by yet is not marked', async ({ page, signIn, service }) => {
  await signIn('traveller', home)
  await service.fail('Flight/GetFlightListV2')
  await search(page)
  const button = buttonOf(page)

  await button('上午飞').click()
  await service.recover()
  await button('重新加载').click()
  await expect(rowsOf(page).first()).toBeVisible()
  await expect(button('上午飞')).toHaveAttribute('aria-pressed', 'false')
})

test('cabins are compared, the cheapest flight is declined, and one with add-ons opens the form', async ({ page, signIn }) => {
  await signIn('traveller', home)
  await search(page)
  const button = buttonOf(page)

  await button(/东航MU5101/).click()
  await page.getByRole('tab', { name: '商务/头等舱' }).click()
  await button(/^商务舱/).click()
  await expect(page.getByText('免费托运行李30KG')).toBeVisible()
  await page.goBack()
  await button('订 剩8张').click()
  await expect(button('预订最低价航班')).toBeVisible()
  await page.goBack()

  await page.getByRole('tab', { name: /^经济舱/ }).click()
  await page.getByRole('group', { name: '￥850' }).getByRole('button', { name: '选购' }).click()
  await page.getByRole('checkbox', { name: '改期无忧' }).click()
  await page.getByRole('checkbox', { name: '退改无忧' }).click()
  await expect(page.getByRole('checkbox', { name: '改期无忧' })).not.toBeChecked()
  await button('已选保障服务，继续预订').click()
  await expect(page).toHaveURL(/writeOrder\?lineType=0&isTransfer=0/)
  await expect(button(/提交订单/)).toBeVisible()
})

test('a round trip passes the list and the cabins twice', async ({ page, signIn }) => {
  await signIn('traveller', home)
  await search(page, '往返')
  const button = buttonOf(page)

  await button(/东航MU5103/).click()
  await button('设为去程').first().click()
  await button(/去程 03-17 明天 09:00/).click()
  await button('修改去程').click()
  await button(/东航MU5105/).click()
  await button('设为去程').first().click()
  await expect(page).toHaveURL(/list\?lineType=2/)
  await page.reload()
  await expect(button(/去程 03-17 明天 10:00 东方航空MU5105/)).toBeVisible()
  await expect(page.getByRole('heading', { name: /返程: ?北京 ?- ?上海/ })).toBeVisible()
  await rowsOf(page).first().click()
  await button('设为返程').first().click()
  await expect(page).toHaveURL(/writeOrder\?lineType=2/)
})
