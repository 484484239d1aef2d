import type { Page } from '@playwright/test'
import { expect, test } from '../app'
import { turnWheel } from '../atRest'

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).filter({ visible: true }).first()

test('a personal payee is added with province, bank and branch', async ({ page, signIn }) => {
  await signIn('traveller', '/components/bill/collectionInfoList?type=2')
  await button(page, '新增收款信息').tap()
  await page.getByLabel('收款户名').fill('李文')
  // From a keyboard that writes digits in full width. Two were forgotten.
  const number = page.getByLabel('银行账号')
  await number.fill('６２２５ ８８００ １２3')
  await expect(number).toHaveValue('62258800123')
  await number.press('ArrowLeft')
  for (const digit of '４5') await page.keyboard.insertText(digit)
  await button(page, '开户行地区').tap()
  await turnWheel(page.getByRole('option', { name: '江苏省' }))
  await turnWheel(page.getByRole('option', { name: '苏州市' }))
  await button(page, '确定').tap()
  await button(page, '请选择开户银行').tap()
  await button(page, '交通银行').tap()
  await button(page, '请选择开户支行').tap()
  await page.getByPlaceholder('搜索开户支行').fill('高新')
  await button(page, '苏州高新区支行').tap()
  await button(page, '请选择供应商').tap()
  await button(page, '远帆物流').tap()
  await button(page, '保存').tap()
  await expect(button(page, '李文')).toHaveText(/交通银行\s*6225880012453\s*供应商: 远帆物流有限公司/)
})

test('a payment by business card is explained first, and gets its voucher afterwards', async ({ page, context, signIn }) => {
  await signIn('privileged', '/pages/index2.0/businessCard')
  await button(page, '因公扫码支付').tap()
  await button(page, '去支付').tap()
  await expect(page.getByText('消费描述不能为空')).toBeVisible()
  await page.getByLabel('消费描述').fill('与客户午餐')
  const opening = context.waitForEvent('page')
  await button(page, '去支付').tap()
  const alipay = await opening
  await alipay.getByRole('button', { name: '确认付款' }).tap()
  await expect(alipay.getByText('付款已完成')).toBeVisible()
  // A browser without a screen never hides a tab.
  for (const value of ['hidden', 'visible']) {
    await page.evaluate((value) => {
      Object.defineProperty(document, 'visibilityState', { value, configurable: true })
      document.dispatchEvent(new Event('visibilitychange'))
    }, value)
  }

  await button(page, '待完善').tap()
  await expect(page.getByText('与客户午餐')).toBeVisible()
  const picture = { name: 'receipt.png', mimeType: 'image/png', buffer: await page.screenshot() }
  const choosing = page.waitForEvent('filechooser')
  await button(page, '拍摄消费凭证').tap()
  await (await choosing).setFiles(picture)
  await expect(page.getByText('1/9')).toBeVisible()
  await button(page, '保存').tap()
  await button(page, '确认').tap()
  await expect(button(page, '拍摄消费凭证')).toBeHidden()
  await button(page, '返回').tap()
  await expect(button(page, '临江小馆')).not.toContainText('待完善')
})
