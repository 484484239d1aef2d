import type { Page } from '@playwright/test'
import { expect, test } from './app'
import { openForm } from './openForm'

function handsOn(page: Page) {
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).filter({ visible: true }).last()
  const tap = async (...names: (string | RegExp)[]) => {
    for (const name of names) await button(name).tap()
  }
  const text = (words: string | RegExp) => page.getByText(words).filter({ visible: true }).first()
  return {
    tap,
    text,
    type: (placeholder: string, words: string) => page.getByPlaceholder(placeholder).last().fill(words),
    async select(row: RegExp, option: string) {
      await tap(row)
      await page.getByRole('radio', { name: option, exact: true }).tap()
      await expect(page.getByRole('dialog')).toBeHidden()
    },
    async pickDay(row: RegExp, day: number) {
      await tap(row)
      await page.getByRole('option', { name: `${day}日`, exact: true }).dispatchEvent('click')
      await tap('确定')
      await expect(page.getByRole('dialog')).toBeHidden()
    },
    /** The address of the bill's page, once it has replaced the form. */
    async submit() {
      await tap('提交')
      await expect(page).toHaveURL(/Detail\?/)
      return new URL(page.url()).hash.slice(1)
    },
  }
}

test('a daily application is rejected, comes back filled, and is sent again', async ({ page, signIn, service }) => {
  const { tap, text, type, select, submit } = handsOn(page)
  await signIn('clerk', '/pages/bill/CreateDailyApplyBill')
  await type('请填写申请描述', '季度团建')
  await select(/^消费类别/, '团队建设')
  await type('请填写消费金额', '10')
  await tap('+ 增加明细')
  await select(/^消费类别/, '市内交通')
  await type('请填写消费金额', '20.5')
  await expect(text('30.50')).toBeVisible()
  await service.fail('CreateDailyApplyBill', { once: true })
  await tap('提交')
  await expect(text('网络异常')).toBeVisible()
  const bill = await submit()

  await signIn('bookkeeper', `${bill}&isApproval=1`)
  await tap('驳回')
  await type('(选填)请填写驳回原因', '请写明人数')
  await page.getByRole('dialog').getByRole('button', { name: '驳回' }).tap()
  await expect(text('已驳回')).toBeVisible()

  await signIn('clerk', bill)
  await expect(text('请写明人数')).toBeVisible()
  await tap('重新提交')
  await expect(page.getByPlaceholder('请填写申请描述')).toHaveValue('季度团建')
  await expect(page.getByRole('region', { name: '消费明细(2)' })).toContainText('市内交通')
  expect(await submit()).not.toBe(bill)
  await expect(text('审批中')).toBeVisible()
})

test('a trip is estimated and applied for; once approved, the hotel form offers it', async ({ page, signIn }) => {
  const { tap, text, type, pickDay, submit } = handsOn(page)
  await signIn('applicant', '/pages/bill/CreateTravelApplyBill')
  await type('请填写出差事由', '两地巡店')
  for (const [from, to, day] of [['北京', '上海', 17], ['上海', '杭州', 19]] as const) {
    if (day > 17) await tap('+ 增加明细')
    await tap(/^出发城市/, from, /^到达城市/, to)
    await pickDay(/^开始时间/, day)
    await pickDay(/^结束时间/, day + 2)
  }
  await tap(/^同行人/)
  for (const name of ['张敏', '孙悦', '钱程', '王芳']) await page.getByRole('checkbox', { name }).tap()
  await tap('确定')
  await expect(text('张敏、孙悦、钱程等4人')).toBeVisible()
  await tap(/^开票单位/, /北京分公司$/, /^项目中心/, 'ERP升级', '费用明细')
  await expect(page.getByRole('dialog')).toContainText(/苏晴的差旅费用预估总额.*飞机：3月17日 北京-上海.*王芳的差旅费用预估总额/)
  await tap('关闭')
  const bill = await submit()

  await signIn('approver', `${bill}&isApproval=1`)
  await tap('通过', '确认')
  await expect(text('审批通过')).toBeVisible()

  await signIn('applicant')
  await openForm(page, 321010, 1)
  await tap(/^出差单/)
  await page.getByRole('checkbox', { name: 'CC20261001' }).tap()
  await tap('确定')
  await expect(text('两地巡店')).toBeVisible()
})

test('a loan is applied for, approved and partly paid back', async ({ page, signIn }) => {
  const { tap, text, type, select, pickDay, submit } = handsOn(page)
  await signIn('traveller', '/pages/expenseControl/CreateLoanApplyBill')
  await type('请填写借款描述', '驻场备用金')
  await type('请输入借款金额', '500')
  await pickDay(/^借款日期/, 17)
  await pickDay(/^还款日期/, 19)
  await tap(/^所在部门/, '行政部')
  await expect(text('无需审批')).toBeVisible()
  await tap(/^所在部门/, '产品部')
  await expect(text('林晓')).toBeVisible()
  await select(/^付款单位/, '江畔科技有限公司')
  const loan = await submit()

  await signIn('approver', `${loan}&isApproval=1`)
  await tap('通过', '确认')
  await expect(text('已付款')).toBeVisible()

  await signIn('traveller', '/pages/expenseControl/CreateRepayBill/CreateRepayBill')
  await type('请填写还款描述', '先还一部分')
  await type('请填写还款金额', '200')
  await tap(/^借款单号/)
  await page.getByRole('checkbox', { name: '驻场备用金' }).tap()
  await tap('确定')
  await pickDay(/^还款时间/, 17)
  await tap('请选择还款信息', /北京分公司/, /^所在部门/, '产品部')
  await submit()
  await expect(text(loan.split('=')[1]!)).toBeVisible()
})
