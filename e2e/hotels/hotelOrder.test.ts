/*
 * Opens hotel orders by number and checks what their pages tell: a countdown, fees, services,
 * travel information and new dates. `detail` builds the address and takes the third generation
 * unless told otherwise. Tests that depend on time move the page's clock forward, and one sets the
 * service's clock as well, so no real minutes pass. One order is reached through a shared link
 * instead.
 */
import { expect, test } from '../app'

const detail = (orderNo: string, generation = 3) => `/pages/order${generation}.0/hotel/detail?orderNo=${orderNo}`

test('an unpaid order counts down and is then cancelled; back leads to the trips', async ({ page, context, signIn }) => {
  await signIn('traveller', detail('H20260003'))
  await expect(page.getByRole('timer')).toHaveText(/1分\d+秒/)
  // The service and the page have separate clocks. The service is moved first, so that it already
  // counts the order as expired when the page's countdown runs out.
  await context.request.post('/desk/clock', { data: { now: '2026-03-16T10:02:00+08:00' } })
  await page.clock.fastForward(90_000)
  await expect(page.getByRole('heading', { name: '已取消' })).toBeVisible()
  await expect(page.getByRole('button', { name: '去支付' })).toBeHidden()
  await page.getByRole('button', { name: '返回' }).click()
  await expect(page).toHaveURL(/triplist/)
})

test('a confirmed order tells its fee, its services and its travel information', async ({ page, signIn }) => {
  await signIn('traveller', detail('H20260005'))
  await page.getByRole('button', { name: '明细' }).click()
  await expect(page.getByText('3晚×2间×￥628')).toBeVisible()
  // Other close buttons can be on the page at the same time; the last one in the document is that
  // of the fee sheet.
  await page.getByRole('button', { name: '关闭' }).last().click()

  await page.getByRole('button', { name: '保障与服务' }).click()
  await expect(page.getByText('共￥29(￥29/份×1份)')).toBeVisible()
  // The services open as a page of their own, so a step back leads to the order, whereas the fee
  // sheet had to be closed.
  await page.goBack()
  await page.getByRole('button', { name: '差旅信息' }).click()
  await expect(page.getByText('已同意')).toBeVisible()
  await page.getByRole('button', { name: '超规详情' }).click()
  await expect(page.getByText('超出每晚600元的差旅标准：陈一鸣')).toBeVisible()
})

test('an order abroad waits for its hotel; the service is reminded, and the roller goes with the answer', async ({ page, signIn }) => {
  await signIn('traveller', detail('H20260009', 2))
  await expect(page.getByRole('timer')).toHaveText(/19:\d\d/)
  await page.getByRole('button', { name: '催确认' }).click()
  await expect(page.getByText(/预计确认时间：19:\d\d内/)).toBeVisible()
  await page.getByRole('button', { name: '确定' }).click()

  // Each round moves the clock by 20 seconds and looks for the answer. The interval of 0 leaves no
  // pause between rounds, and the timeout of 200 ms keeps an unsuccessful one short.
  await expect(async () => {
    await page.clock.fastForward(20_000)
    await expect(page.getByRole('heading', { name: '已确认' })).toBeVisible({ timeout: 200 })
  }).toPass({ intervals: [0] })
  await expect(page.getByText('正在确认中')).toBeHidden()
})

test('a shared link opens the order for a colleague', async ({ page, signIn }) => {
  await signIn('owner')
  // The link leads to the root of the app with the order in its query, and the account differs
  // from the one that opens this order elsewhere. The colleague sees the order but gets no 去酒店.
  await page.goto('/?shareType=detail&orderNo=H20260001&productType=1&shareTravelBusinessId=&shareBookMemberId=Zu5kh2zYGsRDL03U+TO7HA==')
  await expect(page.getByRole('heading', { name: '已确认' })).toBeVisible()
  await expect(page.getByRole('button', { name: '去酒店' })).toBeHidden()
})

test('after an early departure the order shows its new dates and its new price', async ({ page, signIn }) => {
  await signIn('traveller', detail('H20260002'))
  await page.getByRole('button', { name: '提前离店' }).click()
  await page.getByText('请选择提前离店日期').click()
  await page.getByRole('button', { name: /17/ }).first().click()
  await page.getByLabel('申请原因').fill('会议提前结束')
  await page.getByRole('button', { name: '提交申请' }).click()
  // A second step confirms the application; `exact` keeps 提交 from matching 提交申请.
  await page.getByRole('button', { name: '提交', exact: true }).click()
  await expect(page.getByText('共1晚')).toBeVisible()
  await page.getByRole('button', { name: '明细' }).click()
  // A string given to `toHaveText` must equal the whole text, so 396 for the one night left cannot
  // pass as part of a longer figure.
  await expect(page.getByText('在线支付')).toHaveText('在线支付￥396')
})
