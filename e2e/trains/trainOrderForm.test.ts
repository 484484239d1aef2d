import type { Page } from '@playwright/test'
import { expect, leaveInRecord, test } from '../app'

function handsOn(page: Page) {
  const shown = (role: 'button' | 'checkbox' | 'radio', name: string | RegExp) =>
    page.getByRole(role, { name, exact: role === 'button' }).filter({ visible: true })
  const button = (name: string | RegExp) => shown('button', name)
  const total = page.getByText('总金额').filter({ visible: true })

  /** The list of trains from Shanghai to Beijing, for a business trip. */
  async function openList(fulldate: string) {
    const city = (szm: string, name: string) => ({ szm, name, cityName: name, type: 'city' })
    const search = { tapDepat: city('SHA', '上海'), tapArrive: city('BJS', '北京'), DepartDateTrainJson: { fulldate } }
    await leaveInRecord(page, search)
    await page.goto('/index.html#/pages/product3.0/integratedTraffic/index?productType=6')
    await button('查询').tap()
  }

  /** The middle of a row is its timetable. */
  const openTrain = (name: string) => button(name).tap({ position: { x: 40, y: 40 } })

  async function signInToRail() {
    await page.getByPlaceholder('请填写12306用户名/手机号/邮箱').fill('rail_ok')
    await page.getByPlaceholder('请填写12306密码').fill('rail1234')
    await button('登录').tap()
  }

  return { shown, button, total, openList, openTrain, signInToRail }
}

test('from the list to the paid order: two travellers, their seats and insurances', async ({ page, signIn }) => {
  const { shown, button, total, openList, openTrain } = handsOn(page)
  await signIn('traveller')
  await openList('2026-03-17')
  await openTrain('G2次')
  await button('订').nth(1).tap()
  await button('添加乘车人').tap()
  await shown('checkbox', '张敏').tap()
  await button(/^确认/).tap()
  await page.getByRole('group', { name: '第1排' }).getByRole('checkbox', { name: 'A' }).tap()
  await page.getByRole('group', { name: '第2排' }).getByRole('checkbox', { name: 'F' }).tap()
  await expect(page.getByRole('region', { name: '坐席确认' })).toContainText('2/2')
  await expect(total).toContainText('￥1164')
  await shown('checkbox', '铁路意外险').tap()
  await shown('checkbox', '列车延误险').tap()
  await button('明细').tap()
  await expect(page.getByRole('dialog', { name: '费用明细' })).toContainText(/￥1264.*车票票价2×￥572.*铁路意外险2×￥20/)
  await button('关闭').last().tap()

  await button('提交订单').tap()
  await expect(page).toHaveURL(/payment\/pay\/pay\?serialNo=T20269001/)
  await button(/确认支付/).tap()
  await page.frameLocator('iframe').getByRole('button', { name: '确认付款' }).tap()
  await expect(page.getByRole('heading', { name: '支付成功' })).toBeVisible()
  await page.goto('/index.html#/pages/order3.0/triplist?productType=6')
  await expect(page.getByText('张敏').filter({ visible: true })).toBeVisible()
})

test('a transfer over the standard asks for a reason once the company is to pay', async ({ page, service, signIn }) => {
  await service.withoutGaps()
  const { shown, button, openList, openTrain, signInToRail } = handsOn(page)
  await signIn('traveller')
  await openList('2026-03-17')
  await page.getByRole('tab', { name: '中转火车' }).tap()
  await signInToRail()
  await openTrain('G2转G6 南京南')
  await page.getByRole('region', { name: '第2程' }).getByRole('button', { name: '一等座' }).tap()
  await button('预订').first().tap()
  await button('知道了').tap()
  await shown('checkbox', /^A$/).tap()
  await page.getByRole('tab', { name: '第2程' }).tap()
  await expect(page.getByText('该车票暂不支持选座服务')).toBeVisible()
  await expect(page.getByText('自付100元')).toBeVisible()
  await shown('radio', '公司全额支付').tap()
  await button('提交订单').tap()
  await expect(page.getByText('请输入超规原因')).toBeVisible()
  await shown('radio', '超标自付').tap()
  await button('提交订单').tap()
  await expect(page).toHaveURL(/train\/detail\?orderNo=T20269001/)
})

test('a train before its sale is grabbed with other days, trains and seats', async ({ page, signIn }) => {
  const { shown, button, total, openList, openTrain, signInToRail } = handsOn(page)
  await signIn('traveller')
  await openList('2026-04-02')
  await openTrain('G2次')
  await button('预约').last().tap()
  await signInToRail()
  await button(/^备选日期/).tap()
  for (const day of [3, 4, 5]) await page.getByRole('dialog').getByRole('button', { name: `4月${day}日` }).tap()
  await button('确定').tap()
  await button(/^备选车次/).tap()
  await button(/K23/).tap()
  await button('确定').tap()
  await shown('checkbox', '硬卧').tap()
  await page.getByRole('dialog', { name: '选择座席' }).getByRole('button', { name: '确定' }).tap()
  await expect(button(/^备选座席/)).toContainText('硬卧')
  await button('高速').tap()
  await shown('radio', '发车前1小时').tap()
  await expect(total).toContainText('￥592')
  await button('提交订单').tap()
  await expect(page).toHaveURL(/payment\/pay\/pay\?serialNo=T20269001/)
})

test('another day and ticket open a new form', async ({ page, signIn }) => {
  const { button, total, openList, openTrain } = handsOn(page)
  await signIn('traveller')
  await openList('2026-03-17')
  await openTrain('G2次')
  await button('订').nth(1).tap()
  await expect(total).toContainText('￥582')
  await button('更改日期或座席').tap()
  await button(/^3月19日/).tap()
  await button(/^一等座/).tap()
  await button('订').nth(1).tap()
  await expect(total).toContainText('￥932')
  await expect(page.getByText('03月19日').filter({ visible: true }).first()).toBeVisible()
})
