/*
 * Drives two kinds of hotel page up to their order forms, and then orders and an insurance that
 * exist already. Both bookings end by looking in `keptOfPages` for the policy id of the rate that
 * was tapped, so a form opened for another rate fails. The remaining tests start from an order
 * number and finish on what the page shows after the change.
 */
import type { Page } from '@playwright/test'
import { expect, keptOfPages, test } from '../app'
import { drag } from '../hotels'

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true }).filter({ visible: true }).first()
const text = (page: Page, words: string) => page.getByText(words).filter({ visible: true }).first()
const stored = (page: Page) => page.evaluate(() => localStorage.getItem('settings'))
const orderPage = (orderNo: string) => `/pages/order/hotelOrderDetail/hotelOrderDetail?orderNo=${orderNo}`

test('a hotel abroad: pictures, the third room with its policy and price, the reviews, and the booking', async ({ page, signIn }) => {
  await signIn('traveller', '/pages/product2.0/hotel/detail/detail?Hid=3102006&isInternational=1')
  // The drags below go by coordinates and name no element to wait for, so the picture tab is
  // awaited first.
  await page.getByRole('tab', { name: '大堂' }).waitFor()
  await drag(page, [150, 260], [150, 400])
  await drag(page, [300, 350], [100, 350])
  await expect(page.getByRole('img', { name: '第2张图片' })).toBeInViewport({ ratio: 0.9 })
  await drag(page, [195, 500], [195, 300])

  await button(page, '景观大床房').tap()
  const room = page.getByRole('listitem', { name: '景观大床房' })
  // The tap scrolls the page. Polling waits until the top of the room is less than 80 pixels below
  // the top of the screen.
  await expect.poll(async () => (await room.boundingBox())!.y).toBeLessThan(80)
  const rate = room.getByRole('listitem', { name: '含双早' })
  // The button and its sheet have different names: 取消规则, for one, opens the sheet 服务政策, which must
  // contain 非立即确认.
  for (const [opener, title, content] of [['取消规则', '服务政策', '非立即确认'], ['含税/费', '价格详情', '到店另付税费']] as const) {
    await rate.getByRole('button', { name: opener }).tap()
    const sheet = page.getByRole('dialog', { name: title })
    await expect(sheet).toContainText(content)
    await sheet.getByRole('button', { name: '关闭' }).tap()
  }

  await button(page, /条点评/).tap()
  await page.getByRole('list', { name: '点评' }).getByRole('listitem').last().scrollIntoViewIfNeeded()
  await button(page, /查看房型/).tap()
  // With a precision of -1 the difference may be just under 5, so the region passes anywhere
  // between 70 and 80 pixels.
  await expect.poll(async () => (await page.getByRole('region', { name: '入住条件' }).boundingBox())?.y).toBeCloseTo(75, -1)
  // A locator is looked up anew at each use, so `rate` still finds its row after the way down to
  // the reviews and back.
  await rate.getByRole('button', { name: /^预订/ }).tap()
  await expect(page).toHaveURL(/product2.0\/hotel\/writeOrder/)
  // The id begins with the hotel's Hid from the address and ends with the breakfast of the rate
  // 含双早.
  expect(await keptOfPages(page)).toContain('"PolicyPriceInfo":{"PolicyId":"3102006-3-breakfast"')
})

test('the first generation books a rate from its policies', async ({ page, signIn }) => {
  await signIn('traveller', '/pages/hotel/detail/detail?Hid=321002')
  await button(page, '取消规则').tap()
  // This page has the booking button inside the dialog with the rules, so the rules are opened
  // first.
  await page.getByRole('dialog').getByRole('button', { name: '预订' }).tap()
  await expect(page).toHaveURL(/pages\/hotel\/writeOrder\/writeOrder/)
  expect(await keptOfPages(page)).toContain('"PolicyPriceInfo":{"PolicyId":"321002-1-plain"')
})

test('an order is guaranteed with a new card, and found among the trips', async ({ page, signIn }) => {
  await signIn('finance', orderPage('H20260024'))
  await button(page, '去支付').tap()
  await page.getByLabel('信用卡号').fill('6222520000000034')
  await button(page, /^所属银行/).tap()
  await page.getByRole('radio', { name: '交通银行' }).tap()
  await page.getByLabel('CVV2码').fill('123')
  await page.getByLabel('持卡人').fill('陈一鸣')
  await page.getByLabel('证件号码').fill('31010119900101103X')
  await button(page, '担保').tap()
  await expect(text(page, '已确认')).toBeVisible()
  // Looks for the first five digits of the card, so that a shortened number in the record would be
  // noticed too.
  expect(await stored(page)).not.toContain('62225')
  await button(page, '返回').tap()
  await expect(page).toHaveURL(/triplist/)
  await expect(text(page, '虹桥枢纽商务酒店')).toBeVisible()
})

test('the first generation\'s order is left early, and cancelled', async ({ page, signIn }) => {
  await signIn('traveller', orderPage('H20260001'))
  await button(page, '费用明细').tap()
  await expect(text(page, '1间2晚')).toBeVisible()
  await button(page, '关闭').tap()
  await button(page, '提前离店').tap()
  await button(page, /请选择离店日期/).tap()
  await text(page, '2026-03-20').tap()
  await button(page, '确定').tap()
  await page.getByLabel(/申请原因/).fill('会议提前结束')
  await button(page, '提交申请').tap()
  // The anchors keep 提交申请, the button tapped just before, from matching 提交.
  await button(page, /^(确定|确认|提交)$/).tap()
  // The fee sheet said two nights before; leaving on 2026-03-20 takes one away.
  await expect(text(page, '共1晚')).toBeVisible()
  // 取消订单 is tapped twice: here to get to the reasons, and again after 行程变更 is chosen, to send the
  // cancellation.
  await button(page, '取消订单').tap()
  await button(page, '行程变更').tap()
  await button(page, '取消订单').tap()
  await expect(text(page, '已取消')).toBeVisible()
})

test('an insurance is claimed on the insurer\'s page', async ({ page, signIn }) => {
  await signIn('owner', '/pages/order/insuranceDetail/insuranceDetail?orderNo=F20260403')
  await button(page, '申请理赔').tap()
  // The policy is a document of its own inside the iframe, which `page.getByText` does not search.
  await expect(page.frameLocator('iframe').getByText('保单号：PF2026040300')).toBeVisible()
})
