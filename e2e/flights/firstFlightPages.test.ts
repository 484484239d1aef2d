import type { Page } from '@playwright/test'
import { expect, test } from '../app'
import { searchOnChannel160 } from '../channel160'

/** The pages below are in the DOM too. */
const buttonOf = (page: Page) => (name: string | RegExp) => page.getByRole('button', { name, exact: true }).filter({ visible: true })
const rowsOf = (page: Page) => page.getByRole('list', { name: '航班', exact: true }).getByRole('listitem')
const cabinOf = (page: Page, name: RegExp) => page.getByRole('group', { name }).filter({ visible: true })

async function pickRoute(page: Page) {
  const button = buttonOf(page)
  await button('出发地').click()
  await page.getByPlaceholder('出发地(如苏州/suzhou/sz)').fill('sz')
  for (const name of ['苏州', '目的地']) await button(name).click()
  await button('北京').first().click()
}

test('the first generation finds flights, sorts and filters them, and remembers the line', async ({ page, signIn }) => {
  await signIn('traveller', '/pages/flight/index/index')
  const [button, rows] = [buttonOf(page), rowsOf(page)]
  await pickRoute(page)
  await button(/^出发日期/).click()
  await page.getByRole('dialog').getByRole('button', { name: /3月18日/ }).first().click()
  await button('查询').click()
  await expect(rows).toHaveCount(20)

  await button('价格').click()
  await expect(rows.first()).toContainText(/\+2天.*HU2959/)
  await button('价格 低 → 高').click()
  await expect(button('价格 高 → 低')).toBeVisible()
  await button('筛选').click()
  await page.locator('.van-overlay:visible').click({ position: { x: 10, y: 10 } })
  await expect(page.getByRole('dialog')).toBeHidden()
  for (const name of ['筛选', '诺万航空', '确定']) await button(name).click()
  await expect(rows).toHaveCount(9)
  await button('后一天').click()
  await expect(button(/^03-19 周四/)).toBeVisible()
  await expect(rows).toHaveCount(9)

  await page.goBack()
  await expect(page.getByRole('region', { name: '近期查询' })).toContainText('苏州 - 北京')
})

test('its cabins are explained, checked and taken for both ways', async ({ page, signIn }) => {
  await signIn('traveller')
  await searchOnChannel160(page)
  const [button, rows] = [buttonOf(page), rowsOf(page)]
  await pickRoute(page)
  await button('查询').click()
  // The day stays while the list is on its way.
  await expect(rows.first()).toBeVisible()
  await button('后一天').click()
  await rows.filter({ hasText: 'NV2951' }).click()
  await expect(page.getByRole('region', { name: '航班信息' })).toContainText(/去程03月17日.*硕放机场/)

  await button(/退改签规则、行李额/).first().click()
  await expect(page.getByRole('dialog', { name: '退改签规则' })).toContainText('同舱改签费')
  await page.goBack()
  await button(/接送机券/).click()
  await expect(page.getByText('优享服务说明')).toBeVisible()
  await page.keyboard.press('Escape')

  const soldOut = cabinOf(page, /￥810/).getByRole('button', { name: '设为去程' })
  await soldOut.click()
  await button('知道了').click()
  await expect(soldOut).toHaveAttribute('aria-disabled', 'true')
  await cabinOf(page, /全价/).getByRole('button', { name: '设为去程' }).click()
  await expect(page.getByText('您选择的机票不是最低价，推荐您预订最低价航班')).toBeVisible()
  await button('预订最低价航班').click()
  await expect(page).toHaveURL(/pages\/flight\/list\/list\?lineType=2/)
  await expect(button(/^去程 ?03-17.*MU2800/)).toBeVisible()
  await rows.filter({ visible: true }).last().click()
  await button('设为返程').first().click()
  await expect(page).toHaveURL(/writeOrderWf\/writeOrder\?lineType=2/)
})

test('its order page leads to change, refund and the insurance claim', async ({ page, signIn }) => {
  await signIn('owner', '/pages/order/flightOrderDetail/flightOrderDetail?orderNo=F20260403&isList=1')
  const button = buttonOf(page)
  for (const [name, address] of [['改签', /rebook\/index/], ['退票', /refund\/index/]] as const) {
    await button(name).click()
    await expect(page).toHaveURL(address)
    await page.goBack()
  }
  for (const name of [/^保险 航空意外险×1份/, /理赔/]) await button(name).click()
  await expect(page).toHaveURL(/insurer/)
})
