import type { Page } from '@playwright/test'
import { expect, test } from '../app'

const top = (page: Page) => page.locator('.kit-page:not(.kit-page--covered)')
const row = (page: Page, orderNo: string) => page.getByRole('button', { name: `订单号：${orderNo}` })
const goBack = (page: Page) => top(page).getByRole('button', { name: '返回', exact: true }).click()

async function decide(page: Page, decision: '审批通过' | '审批不通过') {
  await page.getByRole('button', { name: decision }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await expect(page.getByRole('heading', { name: decision })).toBeVisible()
}

test('an approver filters, searches and rejects the third row, which leaves without a reload', async ({ page, signIn }) => {
  await signIn('approver')
  await page.getByRole('button', { name: /^审批/ }).click()
  for (const tab of ['待办事项', '已办事项', '抄送我的']) await expect(page.getByText(tab)).toBeVisible()
  await page.getByRole('button', { name: '全部' }).click()
  await page.getByRole('button', { name: '差旅订单', exact: true }).click()
  await page.getByRole('button', { name: '确认' }).click()
  await page.getByPlaceholder('搜索提交人/内容描述/单号').fill('H2026030')
  const rows = page.getByRole('button', { name: '订单号：' })
  await expect(rows).toHaveCount(4)

  let reloads = 0
  page.on('request', request => request.url().endsWith('GetApproveOrderList') && reloads++)
  await rows.nth(2).click()
  await expect(page.getByText('东京展会')).toBeVisible()
  await decide(page, '审批不通过')
  await goBack(page)
  await expect(rows).toHaveText([/H20260301/, /H20260302/, /H20260304/])
  expect(reloads).toBe(0)
})

test('a link from a message signs the approver in, and the booker then sees the decision', async ({ page, context, signIn }) => {
  const links: { address: string }[] = await (await context.request.get('/desk/links')).json()
  await page.goto(`/index.html#${links.find(({ address }) => address.includes('redirectPage'))!.address}`)
  await expect(page.getByRole('timer')).toContainText('47时')
  await decide(page, '审批通过')
  await page.getByRole('button', { name: '费用明细' }).click()
  await expect(page.getByRole('dialog')).toContainText('订单金额: ￥1224')

  await signIn('traveller', '/pages/order3.0/hotel/detail?orderNo=H20260004')
  await expect(page.getByRole('heading', { name: '待支付' })).toBeVisible()
})

test('an approver opens an order of each product, approves one and rejects one', async ({ page, signIn }) => {
  await signIn('approver', '/pages/order3.0/approvalList')
  const orders = [
    ['H20260301', '协议酒店已满房', undefined],
    ['F20260301', '最低价￥980，所订航班￥1490，高出￥510', '审批通过'],
    ['T20260301', '5小时18分', '审批不通过'],
    ['C20260301', '王师傅', undefined],
  ] as const
  for (const [orderNo, text, decision] of orders) {
    await row(page, orderNo).click()
    await expect(top(page).getByText(text)).toBeVisible()
    if (decision) await decide(page, decision)
    await goBack(page)
    await expect(page).toHaveURL(/approvalList/)
    await expect(row(page, orderNo)).toHaveCount(decision ? 0 : 1)
  }
  await page.getByText('已办事项').click()
  await expect(row(page, 'F20260301')).toContainText('审批通过')
  await expect(row(page, 'T20260301')).toContainText('审批不通过')
})
