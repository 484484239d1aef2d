import type { Page } from '@playwright/test'
import { expect, test } from '../app'

function handsOn(page: Page) {
  const shown = (role: 'button' | 'checkbox' | 'radio', name: string | RegExp) =>
    page.getByRole(role, { name, exact: true }).filter({ visible: true })
  return {
    shown,
    async tap(...names: (string | RegExp)[]) {
      for (const name of names) await shown('button', name).last().tap()
    },
    see: (words: string | RegExp) => expect(page.getByText(words).filter({ visible: true }).first()).toBeVisible(),
  }
}

test('three subsidy records of one trip, less a breakfast, become a cost', async ({ page, signIn }) => {
  const { shown, tap, see } = handsOn(page)
  await signIn('traveller')
  await page.waitForLoadState('networkidle')
  await page.goto('/index.html#/pages/bill/travel-subsidy/my-travel-subsidy')
  await tap(/SQ20260101/, '早')
  await see('￥80')
  await tap('仅保存', '批量选择')
  for (const index of [0, 1, 2]) await shown('checkbox', /SQ20260101/).nth(index).tap()
  await see('已选择3条差旅补贴')
  await tap('生成费用', /支付日期/, '确定', '保存')
  await expect(page).toHaveURL(/costList/)
  await see(/280/)
})

test('two days join a month\'s report; the approver lowers one and passes it', async ({ page, signIn }) => {
  const { shown, tap, see } = handsOn(page)
  await signIn('clerk', '/pages/bill/subsidy-v3/subsidy-list')
  await tap(/2026-03/)
  for (const day of ['03-09', '03-10']) {
    await tap('新增', /请选择日期/, day, /请选择报备项目/)
    await shown('radio', '客户拜访').tap()
    await tap('确认', /请选择扣除项目/)
    await shown('checkbox', '无').tap()
    await tap('确认', /请选择城市/)
    await shown('button', '北京').first().tap()
    await see('北京')
    await expect(shown('button', /请选择城市/)).toHaveCount(0)
    await tap('保存')
    await see(`2026-${day}`)
  }
  await see('￥500')
  await tap('提交审批', '确认')
  await see('撤销审批')

  await page.evaluate(() => localStorage.clear())
  await signIn('bookkeeper', '/pages/order3.0/approvalList')
  await page.getByText('2026-03月').tap()
  await tap('编辑')
  await page.getByPlaceholder('请输入修改金额').fill('120.505')
  await tap('确认')
  await see('￥470.5')
  await see('金额有修改')
  await tap('通过', '确认')
  await see('已通过')
})

test('a drive is recorded, corrected and made a cost; others are printed', async ({ page, context, signIn }) => {
  const { shown, tap, see } = handsOn(page)
  const driveTo = (longitude: number, latitude: number) => context.setGeolocation({ longitude, latitude })
  await context.grantPermissions(['geolocation', 'clipboard-read', 'clipboard-write'])
  await driveTo(121.47, 31.23)
  await signIn('traveller')
  await page.waitForLoadState('networkidle')
  await page.goto('/index.html#/pages/scgy/record')
  await see('说明')
  await see('日常差旅')
  await page.waitForLoadState('networkidle')
  await tap('开始行程', '知道了')
  await see('结束行程时记录')
  await driveTo(121.1, 31.15)
  await tap('记录途径地点')
  await see(/时速超过/)
  await driveTo(121.8, 31.15)
  await tap('结束行程')
  await see('温馨提示')
  await tap('删除途径点', '确定')
  await expect(page.getByText('温馨提示')).toBeHidden()
  await tap('计算补贴', '修改')
  await page.getByPlaceholder('请填写修改金额').fill('33')
  await tap('确认')
  await see('￥33')
  await tap('查看行驶路线')
  await see('终点')
  await page.goBack()
  await tap('保存并生成费用', /支付日期/, '确定', '保存')
  await expect(page).toHaveURL(/costList/)

  await page.goto('/#/pages/scgy/list')
  await tap('批量打印')
  for (const index of [0, 1]) await shown('checkbox', /￥/).nth(index).tap()
  await tap('复制打印链接', '好的')
  expect(await page.evaluate(() => navigator.clipboard.readText())).toBe('https://print.example/mileage/3027-3026')
})
