import type { Page } from '@playwright/test'
import { expect, test } from '../app'
import { handsOn } from '../billHands'

const costs = (page: Page, amounts: number[]) =>
  amounts.map(amount => page.getByRole('checkbox', { name: new RegExp(`￥${amount}(?![\\d.])`) }).filter({ visible: true }))

async function claimFromBook(page: Page, ...amounts: number[]) {
  const { tap } = handsOn(page)
  await tap('选择')
  for (const cost of costs(page, amounts)) await cost.tap()
  await tap('创建报销单', '差旅报销单')
}

async function reject(page: Page, reason: string) {
  const { tap, type, text } = handsOn(page)
  await tap('驳回')
  await type('(选填)请填写驳回原因', reason)
  await page.getByRole('dialog').getByRole('button', { name: '驳回' }).tap()
  await expect(text('已驳回')).toBeVisible()
}

test('two costs are claimed against the loans, rejected, sent again and paid', async ({ page, signIn }) => {
  const { tap, text, type, select, submit } = handsOn(page)
  const book = '/pages/bill/accountBook/index/index'
  await signIn('clerk', book)
  await claimFromBook(page, 760, 73)
  await expect(page.getByRole('button', { name: /^报销人.*唐棠/ })).toBeVisible()
  await tap('取消关联', /^关联申请/)
  await type('搜索出差事由/申请描述/单号', '00101')
  await expect(page.getByRole('listitem').filter({ visible: true })).toHaveCount(1)
  await tap(/差旅申请单.*\d/)
  await type('请输入报销描述', '杭州差旅<b>费</b>')
  await select(/^付款单位/, '松岭机械有限公司')
  await expect(text('杭州出差备用金')).toBeVisible()
  await expect(text('企业应付:￥133.00')).toBeVisible()
  const bill = await submit()
  await signIn('clerk', book)
  await select(/^未报销/, '报销中')
  await expect(text('￥760')).toBeVisible()

  await signIn('bookkeeper', `${bill}&isApproval=1`)
  await expect(text('杭州差旅<b>费</b>')).toBeVisible()
  await reject(page, '请补充说明')
  await signIn('clerk', bill)
  await expect(text('请补充说明')).toBeVisible()
  await tap('重新提交')
  await expect(text('企业应付:￥133.00')).toBeVisible()
  await signIn('bookkeeper', `${await submit()}&isApproval=1`)
  await tap('通过', '确认')
  await expect(text('审批通过')).toBeVisible()
  await signIn('clerk', book)
  await select(/^未报销/, '已报销')
  await expect(text('￥760')).toBeVisible()
})

test('a claim of the new module gets its project, stands in the bill list, and is sent again', async ({ page, signIn }) => {
  const { tap, text, type, select, submit } = handsOn(page)
  await signIn('traveller')
  // The home page learns which module his enterprise uses.
  await page.waitForFunction(() => localStorage.getItem('settings')?.includes('"IsUserNewExpense":true'))
  await page.goto('/index.html#/pages/expenseControl/costList')
  await claimFromBook(page, 760, 73)
  await type('请输入报销描述', '杭州回访差旅')
  await tap(/^项目归属/, 'XM002-客户交付', /^所在部门/, '产品部')
  await select(/^付款单位/, '江畔科技有限公司')
  await expect(text('核销金额:￥700.00')).toBeVisible()
  const bill = await submit()
  await expect(text('客户交付')).toBeVisible()
  await expect(text('核销￥500')).toBeVisible()

  await signIn('approver', `${bill}&isApproval=1`)
  await reject(page, '项目选错了')
  await signIn('traveller', '/pages/expenseControl/expenseBillList')
  await tap('查看已完成单据', /差旅报销单.*杭州回访差旅/, '重新提交')
  await expect(text('核销金额:￥700.00')).toBeVisible()
  expect(await submit()).not.toBe(bill)
})

test('a corporate claim is revoked, comes back filled, and is paid by the finance office', async ({ page, context, signIn }) => {
  const { tap, text, type, submit } = handsOn(page)
  await signIn('clerk', '/pages/bill/CorporateReimbursementBill/create')
  await type('请输入申请描述', '办公室采购')
  await tap('从账本导入')
  for (const cost of costs(page, [12.5, 7])) await cost.tap()
  await tap('确定', /^收款信息/, /9001/)
  await submit()
  await tap('撤销', '确定', '重新提交')
  await expect(page.getByPlaceholder('请输入申请描述')).toHaveValue('办公室采购')
  await expect(text('企业应付:￥19.50')).toBeVisible()
  await expect(text('(企业)')).toBeVisible()

  await submit()
  const desk = await context.newPage()
  await desk.goto('/desk')
  await desk.getByRole('button', { name: 'Approve', exact: true }).tap()
  await expect(desk.getByText('Corporate claims wait here')).toBeVisible()
  await page.reload()
  await expect(text('审批通过')).toBeVisible()
})
