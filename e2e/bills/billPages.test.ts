import type { Page } from '@playwright/test'
import { expect, test } from '../app'

const top = (page: Page) => page.locator('.kit-page:not(.kit-page--covered)')
const button = (page: Page, name: string) => top(page).getByRole('button', { name, exact: true })
const card = (page: Page, text: string) => top(page).getByRole('button', { name: text })
const inDialog = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).last()

test('an approver rejects a daily application; its owner finds it, reads why and writes it again', async ({ page, signIn }) => {
  await signIn('bookkeeper', '/pages/order3.0/approvalList')
  await card(page, '季度客户答谢').click()
  await button(page, '驳回').click()
  await page.getByPlaceholder('(选填)请填写驳回原因').fill('<b>请附名单</b>')
  await page.getByRole('dialog').getByRole('button', { name: '驳回' }).click()
  await expect(top(page).getByText('已拒绝')).toBeVisible()
  await button(page, '返回').click()
  await expect(card(page, '客户现场备用金')).toBeVisible()
  await expect(card(page, '季度客户答谢')).toHaveCount(0)

  await signIn('clerk', '/pages/bill/billList/billList')
  await button(page, '查看已完成单据').click()
  await button(page, '全部').click()
  await page.getByRole('radio', { name: '日常申请单' }).click()
  await page.getByPlaceholder('搜索单号/事由及描述').fill('答谢')
  await expect(top(page).getByRole('listitem')).toHaveCount(1)
  await card(page, '季度客户答谢').click()
  await expect(top(page).getByText('<b>请附名单</b>')).toBeVisible()
  await button(page, '重新提交').click()
  await expect(page).toHaveURL(/CreateDailyApplyBill\?reSubmitSerialNo=RC20260301&billType=2/)
})

test('a loan is passed from the new to-do list and stands among the loans; a repayment is revoked', async ({ page, signIn }) => {
  await signIn('approver', '/pages/expenseControl/approve/index/index')
  await page.getByPlaceholder('搜索提交人/内容描述/单号').fill('JK2026')
  await card(page, '客户现场备用金').click()
  await button(page, '通过').click()
  await inDialog(page, '确认').click()
  await expect(top(page).getByText('已付款')).toBeVisible()
  await expect(top(page).getByText('收款信息')).toHaveCount(0)

  await signIn('traveller', '/pages/expenseControl/expenseBillList')
  await card(page, '归还展会结余').click()
  await button(page, '撤销').click()
  await inDialog(page, '确定').click()
  await expect(button(page, '重新提交')).toBeVisible()

  await signIn('traveller', '/pages/expenseControl/myLoan')
  await expect(card(page, '客户现场备用金')).toContainText('剩余金额：800元')
  await expect(card(page, '北京展会物料')).toContainText('剩余金额：1000元')
})

test('a link from a message lets an approver pass a trip without signing in', async ({ page, context }) => {
  const links: { address: string }[] = await (await context.request.get('/desk/links')).json()
  await page.goto(`/index.html#${links.find(({ address }) => address.includes('TravelApplyBillDetail'))!.address}`)
  await button(page, '通过').click()
  await inDialog(page, '确认').click()
  await expect(top(page).getByText('已同意')).toBeVisible()
  await card(page, '张敏、王芳、李强等4人').click()
  await expect(page.getByRole('dialog').getByRole('listitem')).toHaveCount(4)
})

test('an approved trip is revoked with a reason', async ({ page, signIn }) => {
  const trip = '/pages/bill/TravelApplyBillDetail?BillSerialNo=SQ20260301'
  await signIn('bookkeeper', `${trip}&isApproval=1`)
  await button(page, '通过').click()
  await inDialog(page, '确认').click()
  await expect(top(page).getByText('已同意')).toBeVisible()

  await signIn('clerk', trip)
  await expect(button(page, '确认本次出差')).toBeVisible()
  await button(page, '撤销/修改').click()
  await inDialog(page, '确认撤销').click()
  await expect(page.getByText('请输入撤销原因')).toBeVisible()
  await page.getByPlaceholder('请填写撤销原因').fill('论坛延期')
  await inDialog(page, '确认撤销').click()
  await expect(button(page, '重新提交')).toBeVisible()
  await expect(top(page).getByText('论坛延期')).toBeVisible()
})
