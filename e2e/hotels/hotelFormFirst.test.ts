/*
 * Books a rate from the dialog with its rules and goes on in the order form that opens: rooms with
 * guests and an invoice, the way back past a reason page, and the rows that finance requires.
 * `handsOn` ties the finders to one page and adds `book`, which needs a hotel's page to be open
 * already. Two of the tests follow the order through to the cashier.
 */
import type { Page } from '@playwright/test'
import { expect, keptOfPages, test } from '../app'
import { openGiven } from '../openForm'

function handsOn(page: Page) {
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).filter({ visible: true }).first()
  const choose = (role: 'radio' | 'checkbox', name: string | RegExp) => page.getByRole(role, { name }).filter({ visible: true }).tap()
  const text = (words: string) => page.getByText(words).filter({ visible: true }).first()
  async function book() {
    await button('取消规则').tap()
    await page.getByRole('dialog').getByRole('button', { name: '预订' }).tap()
  }
  return { button, choose, text, book }
}

test('three rooms with their guests and an invoice, and on to the cashier', async ({ page, signIn }) => {
  const { button, choose, book } = handsOn(page)
  await signIn('traveller', '/pages/hotel/detail/detail?Hid=321002')
  await book()
  await button(/^房间数/).tap()
  await choose('radio', '3间')
  // Room 1 is left as the form fills it; only the two added rooms are given a guest here.
  for (const [room, guest] of [[/^房间2/, '张敏'], [/^房间3/, '王芳']] as const) {
    await button(room).tap()
    await choose('checkbox', guest)
    await button(/^确认/).tap()
    // Waits for the guest to appear in this room's row before the next room is opened.
    await expect(button(room)).toContainText(guest)
  }
  await page.getByRole('switch', { name: '发票' }).tap()
  await button('开票信息').tap()
  await button(/发票抬头/).tap()
  await button(/^江畔酒店/).tap()
  await page.getByPlaceholder('用于接收发票短信').fill('13800000001')
  await button('保存').tap()
  await button('支付').tap()
  await expect(page).toHaveURL(/payment\/pay\/pay\?serialNo=H20269001/)
})

test('a reason in his own words leads to the form, whose way back skips the reason page', async ({ page, signIn }) => {
  const { button, choose, book } = handsOn(page)
  await signIn('traveller', '/pages/hotel/detail/detail?Hid=321003')
  await book()
  await button('重选房型').tap()
  await expect(page).toHaveURL(/hotel\/detail/)
  // `keptOfPages` gives one JSON text per line. A page without a `bookedRoom` draft adds nothing,
  // thanks to the empty array, and the destructuring takes the first room found.
  const [bookedRoom] = (await keptOfPages(page)).split('\n').flatMap(kept => JSON.parse(kept).drafts.bookedRoom ?? [])
  // The reason page is opened by its address, so the room read above has to be handed to it.
  await openGiven(page, '/components/overStandard?productType=1', { bookedRoom })
  await choose('radio', '其他原因')
  // The ampersand and the spaces would damage the reason if an address carried it unencoded.
  await page.getByPlaceholder('请填写超标原因').fill('展会 & 客户')
  await button('继续预订').tap()
  await button('重选房型').tap()
  await expect(page).toHaveURL(/hotel\/detail/)
})

test('the finance form asks for its rows one by one', async ({ page, signIn }) => {
  const { button, text, book } = handsOn(page)
  await signIn('projectStaff', '/pages/index/index')
  // The setting comes some time after the page, so it is polled for and must be in storage before
  // the test moves on to the hotel.
  await expect.poll(() => page.evaluate(() => localStorage.getItem('settings'))).toContain('"openFinanceSystem":1')
  await page.goto('/index.html#/pages/hotel/detail/detail?Hid=321002')
  await book()
  // The rows stand in the order in which the form asks for them. Each round pays too early, is
  // told what is missing and fills in just that.
  for (const [missing, choice] of [['请选择消费事由', '客户拜访'], ['请选择项目中心', '智慧园区一期'], ['请选择费用归属项目', 'ERP升级']] as const) {
    await button('支付').tap()
    // The words stand in the row itself, which is found by them below, and once more in the answer
    // to the refused payment.
    await expect(page.getByText(missing).filter({ visible: true })).toHaveCount(2)
    await button(new RegExp(missing)).tap()
    await text(choice).tap()
  }
  await button('支付').tap()
  await expect(page).toHaveURL(/payment\/pay\/pay\?serialNo=H20269001/)
})
