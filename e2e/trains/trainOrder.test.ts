import type { Page } from '@playwright/test'
import { expect, test } from '../app'

const order = (orderNo: string) => `/pages/order3.0/train/detail?orderNo=${orderNo}`
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true }).filter({ visible: true }).first()
const text = (page: Page, words: string | RegExp) => page.getByText(words).filter({ visible: true }).first()

async function giveReason(page: Page, line: string, reason: string) {
  await button(page, line).tap()
  await page.getByRole('radio', { name: reason }).tap()
  await button(page, /^确[认定]$/).tap()
}

test('the percentage grows until the seats are held', async ({ page, signIn }) => {
  await signIn('owner', order('T20260402'))
  await expect(text(page, /^0%$/)).toBeVisible()
  for (const [now, shown] of [['2026-03-16 10:00:25', /^[3-9][05]%$/], ['2026-03-16 10:02', '待支付']] as const) {
    await page.request.post('/desk/clock', { data: { now } })
    await page.clock.runFor(3000)
    await expect(text(page, shown)).toBeVisible()
  }
})

test('a faster grab is bought', async ({ page, signIn }) => {
  await signIn('owner', order('T20260403'))
  await button(page, '立即加速').tap()
  await expect(page.getByRole('radio', { checked: true })).toContainText(/极速抢票.*\+￥20/)
  await button(page, '确认购买').tap()
  await button(page, /确认支付/).tap()
  await expect(text(page, '支付成功')).toBeVisible()
  await signIn('owner', order('T20260403'))
  await expect(text(page, '推荐升至光速抢票')).toBeVisible()
  await expect(text(page, '592')).toBeVisible()
})

test('a ticket is returned with a reason', async ({ page, signIn }) => {
  await signIn('owner', order('T20260401'))
  await button(page, '退票').tap()
  await expect(text(page, '共￥395')).toBeVisible()
  await giveReason(page, '请选择退票原因', '出差计划变更')
  await button(page, '提交申请').tap()
  await expect(text(page, '已退票')).toBeVisible()
})

async function applyForFirstClass(page: Page) {
  await button(page, '改签').tap()
  await button(page, /到达站/).tap()
  await page.getByPlaceholder(/请输入城市/).fill('sh')
  await button(page, '城市 上海').tap()
  await button(page, /出发日期/).tap()
  await button(page, /^3月20日/).tap()
  await button(page, '查询改签车次').tap()
  await expect(text(page, '改签车次列表')).toBeVisible()
  await expect(button(page, '改签车次列表')).toBeHidden()
  // The middle of a row is its timetable.
  await button(page, 'G1次').tap({ position: { x: 40, y: 40 } })
  await expect(page).toHaveURL(/train\/detail\/(index|detail)/)
  await text(page, '一等座').tap()
  await button(page, '改签').tap()
  await giveReason(page, '请选择改签原因', '会议时间调整')
  await button(page, '公司全额支付').tap()
  await button(page, /请自选审批人/).tap()
  await text(page, '林晓').tap()
  await button(page, /^确[认定]/).tap()
}

test('a ticket is changed to another station and day, and the excess is paid', async ({ page, signIn }) => {
  await signIn('owner', order('T20260401'))
  await applyForFirstClass(page)
  await button(page, '超标自付￥100').tap()
  await button(page, '提交申请').tap()
  await button(page, /确认支付/).tap()
  await page.frameLocator('iframe').getByRole('button', { name: '确认付款' }).tap()
  await expect(text(page, /^\s*支付成功/)).toBeVisible()
  await signIn('owner', order('T20260401'))
  await button(page, '查看改签单').tap()
  await expect(text(page, '上海虹桥')).toBeVisible()
})

test('a change that the company is to pay waits for the chosen approver', async ({ page, signIn }) => {
  await signIn('owner', order('T20260401'))
  await applyForFirstClass(page)
  await giveReason(page, '请选择超规原因', '陪同客户出行')
  await button(page, '提交申请').tap()
  await expect(text(page, '改签待审批')).toBeVisible()
})
