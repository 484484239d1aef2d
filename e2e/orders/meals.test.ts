import type { Page } from '@playwright/test'
import { expect, test } from '../app'

const button = (page: Page, name: string) => page.getByRole('button', { name }).filter({ visible: true }).last()

/** The home page brings them. */
const hasPermissions = (page: Page) => page.waitForFunction(() => localStorage.getItem('settings')?.includes('"IsPermittedUseWork":true'))

async function checkOut(page: Page, ...choices: string[]) {
  const partner = page.frameLocator('iframe')
  // A form that was just loaded again asks for a moment's patience.
  await expect(async () => {
    await button(page, '开始点单').click({ timeout: 1000 })
    await expect(partner.getByText('去结算')).toBeVisible({ timeout: 5000 })
  }).toPass()
  for (const choice of [...choices, '去结算']) await partner.getByText(choice).click()
  return partner
}

test('a meal on a business trip is paid and stands in the trips; then a private one', async ({ page, signIn }) => {
  await signIn('applicant')
  await hasPermissions(page)
  await button(page, '外卖').click()
  await page.getByRole('radio', { name: '出差' }).click()
  await button(page, '出差申请').click()
  await expect(page).toHaveURL(/applyBill/)
  await expect(page.getByText('CC20260002')).toBeVisible()
  await page.goBack()
  // The first day of his trip.
  const now = '2026-03-19T10:00:00+08:00'
  await page.request.post('/desk/clock', { data: { now } })
  await page.clock.setSystemTime(now)
  await page.reload()
  await expect(button(page, '北京客户拜访')).toBeVisible()
  await button(page, '所属部门').click()
  await page.getByText('市场部').click()
  await expect(button(page, '所属部门')).toContainText('市场部')
  await page.getByLabel('手机号码').fill('13900000001')
  await checkOut(page)
  await button(page, '确认支付').click()
  await expect(page).toHaveURL(/paySuccess/)
  await page.goto('/index.html#/pages/order3.0/triplist?productType=10')
  await expect(page.getByText('招牌牛肉饭')).toBeVisible()

  await page.goto('/#/pages/product3.0/takeout/index')
  await page.getByText('因私预订').click()
  await expect(page.getByLabel('手机号码')).toBeDisabled()
  await page.reload()
  await expect(page.getByLabel('手机号码')).toBeDisabled()
  await expect(page.getByRole('radio')).toHaveCount(0)
  await checkOut(page, '十人聚餐')
  await expect(page).toHaveURL(/pay\/pay\?productType=10/)
  await expect(page.getByText('328').first()).toBeVisible()
})

test('a meal over the standard and off the trip asks for a reason before the cashier', async ({ page, signIn }) => {
  await signIn('traveller')
  await hasPermissions(page)
  await page.goto('/index.html#/pages/takeOutFood/index')
  await expect(page.getByLabel('手机号码')).toBeDisabled()
  await page.getByRole('radio', { name: '出差' }).click()
  const partner = await checkOut(page, '双人套餐', '苏州市')
  await partner.getByRole('button', { name: '继续支付' }).click()
  await expect(page).toHaveURL(/overStandard.*isjourney=1/)
  await page.getByRole('textbox').last().fill('客户改在苏州见面')
  await page.getByRole('button', { name: /支付|提交|确定|继续/ }).last().click()
  await expect(page).toHaveURL(/pay\/pay/)
})

test('the browser\'s first back leaves the cashier of a meal, and the next one returns to the form', async ({ page, signIn }) => {
  await signIn('traveller')
  await hasPermissions(page)
  await page.goto('/index.html#/pages/takeOutFood/index')
  await expect(page.getByLabel('手机号码')).toBeDisabled()
  const steps = () => page.evaluate(() => history.length)
  const atForm = await steps()
  await checkOut(page)
  await expect(button(page, '确认支付')).toBeVisible()
  await expect.poll(steps).toBe(atForm + 1)
  await page.evaluate(() => history.back())
  await expect(page).toHaveURL(/triplist/)
  await page.evaluate(() => history.back())
  await expect(button(page, '您有一笔待支付的外卖订单')).toBeVisible()
})

test('a shared order opens the same hotel, or says that it has expired', async ({ page, signIn }) => {
  await signIn('approver', '/pages/home/ddShareTravel?orderNo=H20260001')
  await expect(page).toHaveURL(/hotel\/detail\/detail\?Hid=321001/)
  await expect(page.getByRole('button', { name: /03-19.*03-21/ })).toBeVisible()

  await page.goto('/#/pages/home/ddShareTravel?orderNo=H20260101')
  await expect(page.getByText('此行程已过期，请重新选择')).toBeVisible()
  await button(page, '知道了').click()
  await expect(page).toHaveURL(/hotel\/detail\/detail/)
})
