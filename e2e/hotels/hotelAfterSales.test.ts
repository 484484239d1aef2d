/*
 * Takes hotel orders through what can follow a booking: an early departure, a cancellation, an
 * insurance claim and a saved voucher. Each test signs in straight onto the page of its own order
 * number, so none has to book first. The steps go through `button` and `text`, which drop hidden
 * matches and take the first that is left.
 */
import type { Page } from '@playwright/test'
import { expect, test } from '../app'

const order = (orderNo: string) => `/pages/order3.0/hotel/detail?orderNo=${orderNo}`
/**
 * Playwright heeds `exact` for string names only, so /^3月19日/ still finds a day whose name goes on
 * after the date.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true }).filter({ visible: true }).first()
const text = (page: Page, words: string) => page.getByText(words).filter({ visible: true }).first()

test('one room is given up a day early, and the order shows it', async ({ page, signIn }) => {
  await signIn('traveller', order('H20260005'))
  await button(page, '提前离店').tap()
  await button(page, '请选择提前离店日期').tap()
  await button(page, /^3月19日/).tap()
  await page.getByLabel('申请原因').fill('会议提前结束')
  await button(page, '提交申请').tap()
  await expect(text(page, '房间1: 申请03月19日离店')).toBeVisible()
  await button(page, '提交').tap()
  await expect(text(page, '19日提前离店')).toBeVisible()
  expect(await page.evaluate(() => localStorage.getItem('settings'))).not.toContain('2026-03-19')
})

test('an order is cancelled with a typed reason', async ({ page, signIn }) => {
  await signIn('traveller', order('H20260001'))
  await button(page, '取消订单').tap()
  await page.getByRole('radio', { name: '其他' }).tap()
  await page.getByPlaceholder('请填写取消原因').fill('会议改期')
  await button(page, '确认取消').tap()
  await expect(text(page, '已取消')).toBeVisible()
})

test('the insurance is claimed with two pictures', async ({ page, signIn }) => {
  await signIn('traveller', order('H20260011'))
  await button(page, /保障与服务/).tap()
  await button(page, '申请理赔').tap()
  const picture = { name: 'order.png', mimeType: 'image/png', buffer: await page.screenshot() }
  for (const count of [1, 2]) {
    // The wait has to begin before the tap that brings the chooser; awaited at this point, it
    // would block the tap it depends on.
    const chooser = page.waitForEvent('filechooser')
    await button(page, '点击上传').tap()
    await (await chooser).setFiles(picture)
    // Holds the next round back until this picture has its own delete button: one after the first
    // round, two after the second.
    await expect(page.getByRole('button', { name: '删除图片' })).toHaveCount(count)
  }
  await button(page, '提 交').tap()
  await button(page, '理赔进度').tap()
  await expect(page.locator('img[src*=uploads]')).toHaveCount(2)
})

test('the voucher is saved in English; its renderer comes only then', async ({ page, signIn }) => {
  await signIn('traveller', '/pages/order2.0/hotel/detail?orderNo=H20260010')
  await button(page, /酒店入住单/).tap()
  await expect(text(page, 'Hotel confirmation No.')).toBeVisible()
  // Both waits are set up before the tap, so neither event can slip by. Had the script been loaded
  // with the page, no request for it would follow and the test would time out.
  const [download] = await Promise.all([page.waitForEvent('download'), page.waitForRequest(/\.js$/), button(page, 'Save picture').tap()])
  expect(download.suggestedFilename()).toMatch(/^\d{13}\.png$/)
})
