import type { Page } from '@playwright/test'
import { expect, test } from '../app'
import { openForm } from '../openForm'

const cashier = (serialNo: string) => `/pages/payment/pay/pay?serialNo=${serialNo}&productType=1`
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).filter({ visible: true })
const text = (page: Page, words: string | RegExp) => page.getByText(words).filter({ visible: true }).first()
const atProvider = (page: Page, name: string) => page.frameLocator('iframe').getByRole('button', { name })

test('a new order is left for a look, then paid by Alipay at the second try, and shows as paid', async ({ page, signIn }) => {
  await signIn('pointsSaver')
  await openForm(page, 321009, 0)
  await page.getByRole('button', { name: /提交订单|去支付/ }).tap()
  await expect(page.getByRole('timer')).toHaveText(/29分\d+秒/)
  await page.goBack()
  await expect(page).toHaveURL(/order3.0\/hotel\/detail/)
  await button(page, '去支付').tap()

  await button(page, '确认支付').tap()
  await atProvider(page, '取消').tap()
  await expect(text(page, '支付失败')).toBeVisible()
  await button(page, '确认支付').tap()
  await atProvider(page, '确认付款').tap()
  await expect(text(page, '03-17 至 03-18')).toBeVisible()
  await expect(text(page, /^\s*本单可得[\d.]+积分/)).toBeVisible()
  await button(page, '查看订单').tap()
  await expect(text(page, '已确认')).toBeVisible()
})

test('a reduction comes off; the provider\'s page can be closed; the company pays', async ({ page, signIn }) => {
  await signIn('traveller', cashier('H20260015'))
  await expect(text(page, '￥120')).toBeVisible()
  await page.getByRole('radio', { name: '微信支付' }).tap()
  await expect(text(page, '￥100')).toBeVisible()
  await button(page, '确认支付').tap()
  await expect(atProvider(page, '确认付款')).toBeVisible()
  await button(page, '关闭').tap()

  await page.getByRole('radio', { name: '企业账户' }).tap()
  await button(page, '确认支付').tap()
  await expect(text(page, /可能刚刚已支付/)).toBeVisible()
  await button(page, '继续支付').tap()
  await expect(page.getByRole('heading', { name: '支付成功' })).toBeVisible()
  await expect(text(page, '因公')).toBeVisible()
})

test('who closes the provider\'s page after the money has gone is shown the paid order', async ({ page, signIn }) => {
  await signIn('traveller', cashier('H20260015'))
  await page.getByRole('radio', { name: '微信支付' }).tap()
  await button(page, '确认支付').tap()
  await expect(atProvider(page, '确认付款')).toBeVisible()
  await page.request.post((await page.locator('iframe').getAttribute('src'))!)
  await button(page, '关闭').tap()
  await expect(page).toHaveURL(/hotel\/detail\?orderNo=H20260015/)
})

test('an order left unpaid ends with the dialog', async ({ page, signIn }) => {
  await signIn('traveller', cashier('H20260003'))
  await expect(page.getByRole('timer')).toBeVisible()
  await page.request.post('/desk/clock', { data: { now: '2026-03-16T10:01:31+08:00' } })
  await page.clock.fastForward(91_000)
  await expect(page.getByRole('alertdialog')).toContainText('订单在规定时间内未支付,订单已取消')
  await button(page, '确定').tap()
  await expect(page).toHaveURL(/hotel\/detail\?orderNo=H20260003/)
})
