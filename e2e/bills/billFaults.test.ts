import type { Page } from '@playwright/test'
import { expect, keptOfPages, test } from '../app'
import { handsOn } from '../billHands'

/** Taps, and waits until the request is on its way. */
const sends = (page: Page, address: string, tap: () => Promise<void>) =>
  Promise.all([page.waitForRequest(request => request.url().endsWith(address)), tap()])

test('a bill that was sent before a reload is found in the list; one sent before going back is told', async ({ page, signIn, service }) => {
  const { tap, text, type, select } = handsOn(page)
  async function send(remark: string) {
    await type('请填写申请描述', remark)
    await select(/^消费类别/, '团队建设')
    await type('请填写消费金额', '10')
    await sends(page, 'CreateDailyApplyBill', () => tap('提交'))
  }
  await signIn('clerk', '/pages/bill/CreateDailyApplyBill')
  const arrive = await service.slow('CreateDailyApplyBill')
  await send('春游')
  await page.reload()
  await expect(text('上次提交的单据可能已经生成')).toBeVisible()
  await tap('查看单据')
  await expect(page.getByText('春游')).toHaveCount(1)

  await page.goBack()
  await send('秋游')
  await tap('返回')
  await expect(page).not.toHaveURL(/CreateDaily/)
  arrive()
  await expect(text('单据已提交')).toBeVisible()
})

for (const [way, outcome] of [['goBack', '支付成功'], ['reload', '已确认']] as const) {
  test(`a payment is not offered again after ${way} half-way`, async ({ page, signIn, service }) => {
    const { tap, text } = handsOn(page)
    await signIn('traveller', '/pages/order3.0/hotel/detail?orderNo=H20260015')
    await tap('去支付')
    const arrive = await service.slow('GetPayInfoByPayType')
    await sends(page, 'GetPayInfoByPayType', () => tap('确认支付'))
    await page[way]()
    arrive()
    await expect(text(outcome)).toBeVisible()
    await expect(page.getByRole('button', { name: /确认支付|去支付/ }).filter({ visible: true })).toHaveCount(0)
  })
}

test('a decision that was sent before a reload shows on the bill', async ({ page, signIn, service }) => {
  const { tap, text } = handsOn(page)
  await signIn('bookkeeper', '/pages/bill/TravelApplyBillDetail?BillSerialNo=SQ20260301&isApproval=1')
  await service.slow('ApprovalBill')
  await tap('驳回')
  await sends(page, 'ApprovalBill', () => page.getByRole('dialog').getByRole('button', { name: '驳回' }).tap())
  await page.reload()
  await expect(text('已驳回')).toBeVisible()
})

test('a claim outlives reloads, also on its pickers, and no card number is stored for that', async ({ page, signIn }) => {
  const { tap, text, type, submit } = handsOn(page)
  const tick = (name: RegExp) => page.getByRole('checkbox', { name }).tap()
  await signIn('clerk', '/pages/bill/CorporateReimbursementBill/create')
  await type('请输入申请描述', '办公室采购')
  await tap('从账本导入')
  await tick(/￥12\.5/)
  await tap('确定', /^收款信息/)
  await expect(text(/9001/)).toBeVisible()
  await page.reload()
  await tap(/9001/, '从账本导入')
  await expect(page.getByRole('checkbox', { checked: true })).toBeVisible()
  await page.reload()
  await tick(/￥7(?![\d.])/)
  expect(await keptOfPages(page)).toContain('办公室采购')
  expect(await keptOfPages(page)).not.toMatch(/Bank|\d{12}/)
  await tap('确定')
  await expect(page.getByPlaceholder('请输入申请描述')).toHaveValue('办公室采购')
  await expect(text('企业应付:￥19.50')).toBeVisible()
  await expect(text(/9001/)).toBeVisible()

  await submit()
  await page.reload()
  expect(await keptOfPages(page)).not.toContain('办公室采购')
})

test('a claim names no sum to be paid before its loans are known', async ({ page, signIn, service }) => {
  const { tap, text } = handsOn(page)
  await signIn('clerk')
  const arrive = await service.slow('GetBillList')
  await service.refuse('GetBillList', { once: true, message: '借款正在核算' })
  await page.goto('/index.html#/pages/bill/CreateReimbursementBill?billType=4&reSubmitSerialNo=BX20260302')
  await expect(text('报销金额:￥282.80')).toBeVisible()
  await expect(text(/企业应付:\s*$/)).toBeVisible()
  arrive()
  await expect(text('借款正在核算')).toBeVisible()
  await tap(/借款正在核算，点按重试/)
  await expect(text('企业应付:￥0.00')).toBeVisible()
})
