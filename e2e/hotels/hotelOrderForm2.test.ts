import type { Page } from '@playwright/test'
import { expect, leaveInRecord, test } from '../app'
import { unfoldRoom } from '../atRest'

function handsOn(page: Page) {
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).filter({ visible: true })
  const choose = (role: 'radio' | 'checkbox', name: string | RegExp) => page.getByRole(role, { name }).filter({ visible: true }).tap()
  const text = (wanted: string | RegExp) => page.getByText(wanted).filter({ visible: true }).first()

  /** Books a rate of the plainest room on the hotel's page. */
  async function book(query: string, bookingMethod: number, rate: string) {
    const search = { Date: ['2026-03-17', '2026-03-19'], rooms: [{ personCount: 2 }, { personCount: 1 }] }
    await leaveInRecord(page, { HotelSearchData: search, internationalHotelSearchData: search })
    await page.goto(`/index.html#/pages/product2.0/hotel/detail/detail?${query}&isPrivate=${1 - bookingMethod}`)
    const room = page.getByRole('listitem', { name: '大床房', exact: true })
    await unfoldRoom(room)
    await room.getByRole('listitem').filter({ hasText: rate }).getByRole('button', { name: /预订/ }).first().tap()
  }

  async function putIn(room: string, name: string) {
    await button(`${room} 请选择入住人`).tap()
    await choose('checkbox', name)
    await button(/^确认/).tap()
  }

  return { button, choose, text, book, putIn }
}

test('at home: two upgraded rooms and a coupon; the excess needs a reason, or is paid at the cashier', async ({ page, signIn }) => {
  const { button, choose, text, book, putIn } = handsOn(page)
  await signIn('traveller')
  await book('Hid=321001', 1, '标准价')
  await button('增加房间').tap()
  await putIn('房间1', '陈一鸣')
  await putIn('房间2', '张敏')
  await choose('checkbox', /升级入住体验/)
  await expect(text('超标个人自付￥144')).toBeVisible()
  await button(/^优惠券/).tap()
  await button('不使用优惠券').tap()
  await button('优惠券 不使用').tap()
  await button('立即使用').first().tap()

  await button('明细').tap()
  await expect(page.getByRole('dialog', { name: '费用明细' })).toContainText(/个人支付：￥144.*景观大床房.*2晚 × 2间 × ￥696/)
  await button('关闭').last().tap()

  await choose('radio', '公司全额支付')
  await button('提交订单').tap()
  await expect(text('请输入超规原因')).toBeVisible()
  await page.getByLabel('超规原因').fill('会场所在酒店')
  await choose('radio', /超标个人自付/)
  await button('提交订单').tap()
  await expect(page).toHaveURL(/payment\/pay\/pay\?serialNo=H20269001/)
})

test('a rate that needs a card is guaranteed with a new one, and found among the trips', async ({ page, signIn }) => {
  const { button, choose, text, book, putIn } = handsOn(page)
  await signIn('traveller')
  await book('Hid=321004', 0, '标准价')
  await putIn('入住人', '陈一鸣')
  await page.getByLabel('电子邮箱').fill('chen@example.com')
  await button('提交订单').tap()

  await button(/更换/).tap()
  await button('其他信用卡').tap()
  await button(/^所属银行/).tap()
  await choose('radio', '交通银行')
  const card = { 信用卡号: '6222520000000034', CVV2码: '123', 持卡人: '陈一鸣', 证件号码: '310101 19900101 103X' }
  for (const [label, value] of Object.entries(card)) await page.getByLabel(label).fill(value)
  await button('担保').tap()
  await expect(text('已确认')).toBeVisible()
  await button('返回').tap()
  await expect(page).toHaveURL(/triplist/)
  await expect(text(/^大床房/)).toBeVisible()
})

test('abroad: the order is paid, waits for the hotel, and gives its voucher', async ({ page, signIn }) => {
  const { button, text, book, putIn } = handsOn(page)
  await signIn('traveller')
  await book('Hid=3102001&isInternational=1', 1, '含双早')
  await expect(text('共2间 3成人')).toBeVisible()
  await expect(text('总金额')).toContainText(/￥\d,\d{3}\.00/)
  await putIn('房间1', '陈一鸣')
  await putIn('房间2', '张敏')
  await page.getByLabel('电子邮箱').fill('chen@example.com')
  await button('提交订单').tap()

  await button('确认支付').tap()
  await button('查看订单').tap()
  await expect(page).toHaveURL(/order2.0\/hotel\/detail/)
  await expect(text('待确认')).toBeVisible()
  await page.request.post('/desk/clock', { data: { now: '2026-03-16T13:00:00+08:00' } })
  await page.reload()
  await expect(text('已确认')).toBeVisible()
  await button(/酒店入住单/).tap()
  await expect(text('CF2690011,CF2690012')).toBeVisible()
})
