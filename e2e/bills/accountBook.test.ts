import type { Locator, Page } from '@playwright/test'
import { expect, test } from '../app'

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true }).filter({ visible: true }).last()
const book = '/pages/bill/accountBook/index/index'

async function upload(page: Page) {
  const picture = { name: 'receipt.png', mimeType: 'image/png', buffer: await page.screenshot() }
  await button(page, '添加费用').tap()
  const choosing = page.waitForEvent('filechooser')
  await button(page, '图片上传').tap()
  await (await choosing).setFiles(picture)
}

async function swipe(row: Locator) {
  for (const [type, clientX] of [['touchstart', 300], ['touchmove', 250], ['touchmove', 150], ['touchend', 150]] as const) {
    await row.dispatchEvent(type, { touches: [{ identifier: 0, clientX, clientY: 200 }] })
  }
}

async function chooseTab(page: Page, from: string, to: string) {
  await button(page, from).tap()
  await page.getByRole('dialog').getByText(to).tap()
}

test('a photographed invoice becomes a cost, which is removed and restored', async ({ page, signIn }) => {
  await signIn('clerk', book)
  await upload(page)
  await expect(page.getByPlaceholder('请填写金额')).toHaveValue('468')
  await button(page, /请选择费用类别/).tap()
  await page.getByRole('dialog').getByText('住宿费').tap()
  await button(page, '保存').tap()
  const cost = button(page, /￥468/)
  await expect(cost).not.toContainText('请完善费用信息')

  await swipe(cost)
  await page.getByRole('listitem').filter({ hasText: '￥468' }).getByRole('button', { name: '移除' }).tap()
  await button(page, '确认').tap()
  await expect(cost).toBeHidden()
  await chooseTab(page, '未报销', '已移除')
  await cost.tap()
  await button(page, '恢复').tap()
  await chooseTab(page, '已移除', '未报销')
  await expect(cost).toBeVisible()
})

test('a wrong invoice is corrected and verified, and its cost goes into a claim', async ({ page, context, signIn }) => {
  await signIn('traveller')
  // The home page learns which module the enterprise uses.
  await page.waitForFunction(() => JSON.parse(localStorage.settings).IsUserNewExpense)
  await page.goto('/index.html#/pages/expenseControl/costList')
  await context.request.post('/desk/nextPicture', { data: { gives: 'wrong' } })
  await upload(page)
  await button(page, '编辑').tap()
  await page.getByLabel('发票号码').fill('26088417')
  await button(page, '保存并验真').tap()
  await expect(page.getByText('验真成功')).toBeVisible()
  await button(page, '知道了').tap()
  await button(page, '生成费用').tap()

  await button(page, /请选择费用类别/).tap()
  await button(page, '住宿费').tap()
  await page.getByLabel('住宿城市').fill('苏州')
  for (const row of [/请选择离店日期/, /请选择入住日期/]) {
    await button(page, row).tap()
    await button(page, '确定').tap()
    await expect(page.getByRole('dialog')).toBeHidden()
  }
  await expect(page.getByLabel('单价')).toHaveValue('238.00')
  await button(page, '保存').tap()

  await button(page, '选择').tap()
  for (const amount of [238, 12.5]) await page.getByRole('checkbox', { name: `￥${amount}的` }).tap()
  await expect(page.getByText('已选2条费用，共￥250.50')).toBeVisible()
  await button(page, '创建报销单').tap()
  await button(page, '差旅报销单').tap()
  await expect(page).toHaveURL(/expenseControl\/CreateReimbursementBill\?billType=4/)
})
