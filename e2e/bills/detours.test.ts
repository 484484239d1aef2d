import type { Page } from '@playwright/test'
import { expect, test } from '../app'
import { handsOn } from '../billHands'

const modules = {
  classic: { member: 'clerk', book: '/pages/bill/accountBook/index/index', create: 'AddReimbursementBill' },
  new: { member: 'traveller', book: '/pages/expenseControl/costList', create: 'SaveExpenseInfo' },
} as const

/** A daily claim of ￥7 that gets no reply leads to the list of bills, where another claim, of ￥282.80, waits. */
const detours: Record<string, (page: Page) => Promise<void>> = {
  async 'looks at another claim'(page) {
    await page.goBack()
  },
  async 'reloads another claim'(page) {
    await page.reload()
    await expect(handsOn(page).text('办公用品及快递费')).toBeVisible()
    await page.goBack()
  },
  async 'begins another claim anew'(page) {
    const { tap, text } = handsOn(page)
    await tap('撤销', '确定', '重新提交')
    await expect(text('企业应付:￥0.00')).toBeVisible()
    await page.goBack()
  },
}

for (const [name, { member, book, create }] of Object.entries(modules)) {
  for (const [what, detour] of Object.entries(detours)) {
    test(`${name}: who ${what} sends his own claim`, async ({ page, signIn, service }) => {
      const { tap, text, type, select } = handsOn(page)
      await signIn(member)
      await page.waitForFunction(() => localStorage.getItem('settings')?.includes('IsUserNewExpense'))
      await page.goto(`/index.html#${book}`)
      await tap('选择')
      await page.getByRole('checkbox', { name: /￥7(?![\d.])/ }).filter({ visible: true }).tap()
      await tap('创建报销单', '日常报销单')
      await type('请输入报销描述', '停车费')
      await select(/^付款单位/, member === 'clerk' ? '松岭机械有限公司' : '江畔科技有限公司')
      if (name === 'new') await tap(/^项目归属/, 'XM002-客户交付', /^所在部门/, '产品部')
      await tap(/^成本中心/)
      await page.getByRole('button', { name: /产品部|生产部|部/ }).filter({ visible: true }).first().tap()
      await service.fail(create, { once: true })
      const send = async () => {
        const [request] = await Promise.all([page.waitForRequest(request => request.url().endsWith(create)), tap('提交')])
        return request.postData()
      }
      const chosen = await send()
      await tap('查看单据', /办公用品及快递费/)
      await expect(text('办公用品及快递费')).toBeVisible()
      await expect(page).toHaveURL(/Detail/)
      await detour(page)
      await expect(page).toHaveURL(/List/)
      await page.goBack()
      await expect(text('报销金额:￥7.00')).toBeVisible()
      expect(await send()).toBe(chosen)
    })
  }
}

test('a loan keeps its payee while another one is written over it', async ({ page, signIn, service }) => {
  const { tap, text, type, select, pickDay } = handsOn(page)
  await signIn('clerk', '/pages/bill/CreateLoanApplyBill')
  await type('请填写借款描述', '备用金')
  await type('请输入借款金额', '100')
  await pickDay(/^借款日期/, 17)
  await pickDay(/^还款日期/, 20)
  await tap(/^收款信息/, /王海/)
  await select(/^付款单位/, '松岭机械有限公司')
  await service.fail('CreateLoanApplyBill', { once: true })
  const send = async () => {
    const [request] = await Promise.all([page.waitForRequest(request => request.url().endsWith('/CreateLoanApplyBill')), tap('提交')])
    return request.postData()
  }
  const chosen = await send()
  await tap('查看单据', '查看已完成单据', /团建预支/, '重新提交')
  await expect(page.getByPlaceholder('请填写借款描述').last()).toHaveValue('团建预支')
  await tap(/^收款信息/, /唐棠.*6214/)
  await expect(text(/6214/)).toBeVisible()
  await page.goBack()
  await expect(page).toHaveURL(/List/)
  await page.goBack()
  await expect(page.getByPlaceholder('请填写借款描述')).toHaveValue('备用金')
  expect(await send()).toBe(chosen)
})

test('a cost brings its application into the claim for which it is saved', async ({ page, signIn }) => {
  const { tap, text } = handsOn(page)
  await signIn('traveller')
  await page.waitForFunction(() => localStorage.getItem('settings')?.includes('"IsUserNewExpense":true'))
  await page.goto('/index.html#/pages/expenseControl/costList')
  await tap(/￥760/, '保存并报销', '差旅报销单')
  await expect(text('SQ20260101')).toBeVisible()
  await expect(page.getByText(/^产品部$/).filter({ visible: true }).first()).toBeVisible()
})

test('a refused claim leads to the row that is missing, above the bar', async ({ page, signIn }) => {
  const { tap, text, type } = handsOn(page)
  await signIn('clerk', '/pages/bill/CreateLoanApplyBill')
  await type('请填写借款描述', '备用金')
  await type('请输入借款金额', '100')
  await tap('提交')
  const row = page.locator('[data-missing]')
  await expect(row).toContainText('借款日期')
  await expect(row).toBeInViewport({ ratio: 1 })
  await expect(text('请选择借款日期')).toBeVisible()
  await row.dispatchEvent('pointerdown')
  await expect(row).toHaveCount(0)
})

test('a travel application that was left is there again, until it is sent', async ({ page, signIn }) => {
  const { tap, type } = handsOn(page)
  await signIn('clerk', '/pages/index/index')
  await tap('+ 创建出差单')
  await type('请填写出差事由', '拜访客户')
  await tap('返回')
  await expect(page).not.toHaveURL(/CreateTravel/)
  await page.reload()
  await tap('+ 创建出差单')
  await expect(page.getByPlaceholder('请填写出差事由')).toHaveValue('拜访客户')
})

test('applications of the classic module open from the list of the new one', async ({ page, signIn }) => {
  const { tap, text } = handsOn(page)
  await signIn('traveller')
  await page.waitForFunction(() => localStorage.getItem('settings')?.includes('"IsUserNewExpense":true'))
  await page.goto('/index.html#/pages/expenseControl/expenseBillList')
  await tap(/季度客户答谢/)
  await expect(text('撤销')).toBeVisible()
  await page.goBack()
  await tap(/展台搭建尾款/)
  await expect(text('付款单号')).toBeVisible()
})
