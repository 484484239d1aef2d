/*
 * Takes a stay from the hotel list through the order form, in private and on business. `handsOn`
 * holds the shared steps: `openHotel` records a search and taps a hotel in the list, `book` then
 * picks a rate on its page, and the other helpers work on the form that opens. The tests call them
 * in this order. Prices are checked after a change of rooms, coupon, upgrade or rate, so the
 * figures depend on the steps before them.
 */
import type { Page } from '@playwright/test'
import { expect, leaveInRecord, test } from '../app'
import { atRest, unfoldRoom } from '../atRest'

function handsOn(page: Page) {
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).filter({ visible: true })
  const choose = (role: 'radio' | 'checkbox', name: string | RegExp) => page.getByRole(role, { name }).filter({ visible: true }).tap()
  const total = page.getByText('总金额').filter({ visible: true })

  /** On a hotel's page, or in the form's popup. */
  async function book(room: string, rate: string) {
    // Names match by substring unless `exact` is set, and 大床房 would then find 景观大床房 as well.
    const row = page.getByRole('listitem', { name: room, exact: true }).filter({ visible: true })
    // The rates are looked for inside the room's row, so the row is unfolded first.
    await unfoldRoom(row)
    await row.getByRole('listitem', { name: rate }).getByRole('button', { name: /订/ }).last().tap()
  }

  /** From the list of Shanghai's hotels. `bookingMethod`: 1 business, 0 private. */
  async function openHotel(name: string, bookingMethod: number) {
    const search = { HotelSearchData: { CityId: '5_321', CityName: '上海', Date: ['2026-03-17', '2026-03-19'] } }
    await leaveInRecord(page, search)
    // The address asks the opposite question: business, 1, becomes isPrivate=0, and private, 0,
    // becomes isPrivate=1.
    await page.goto(`/index.html#/pages/product3.0/hotel/list/list?isPrivate=${1 - bookingMethod}`)
    await page.getByText(name).tap()
  }

  return { button, choose, total, book, openHotel }
}

test('in private: two rooms, a guest for the second, another coupon, and on to the cashier', async ({ page, signIn }) => {
  const { button, choose, total, book, openHotel } = handsOn(page)
  await signIn('traveller')
  await openHotel('云栖精选酒店', 0)
  await book('大床房', '标准价')
  await expect(page.getByRole('group', { name: '房间1' })).toContainText('陈一鸣')
  // Two nights at 392 are 784, less the coupon of 50.
  await expect(total).toContainText('￥734')

  await choose('radio', '2间')
  await button('房间2 请选择入住人').tap()
  await choose('checkbox', '夏小满')
  await button(/^确认/).tap()
  // Two rooms for two nights are 4 × 392 = 1568. The coupon of 50 is taken off once and not per
  // room, which leaves 1518.
  await expect(total).toContainText('￥1518')

  // The button's name carries the present choice, so it is found as -￥50 first and as 不使用 after
  // the coupon is dropped.
  await button('优惠券 -￥50').tap()
  await button('不使用优惠券').tap()
  await button('优惠券 不使用').tap()
  await page.getByRole('listitem').filter({ hasText: '￥30' }).getByRole('button', { name: '立即使用' }).tap()
  await button('明细').tap()
  // With the other coupon the sum is 1568 - 30 = 1538. The pattern wants the total, the room line
  // and the coupon in this order.
  await expect(page.getByRole('dialog', { name: '费用明细' })).toContainText(/￥1538.*2晚×2间×￥392.*-￥30/)
  await button('关闭').last().tap()

  await button('提交订单').tap()
  await expect(page).toHaveURL(/payment\/pay\/pay\?serialNo=H20269001/)
})

test('on business: over the standard, with a reason and an application, to the order that waits for approval', async ({ page, signIn }) => {
  const { button, choose, book, openHotel } = handsOn(page)
  await signIn('traveller')
  await openHotel('江畔花园酒店', 1)
  await book('景观大床房', '标准价')
  await expect(page.getByText('自付72元')).toBeVisible()

  await button('选择房间1的入住人').tap()
  for (const name of ['陈一鸣', '孙悦']) await choose('checkbox', name)
  await button(/^确认/).tap()
  await choose('radio', '公司支付')

  await button('出差单 请选择出差单').tap()
  await choose('checkbox', 'CC20260003')
  await button(/^确/).tap()

  // Sent without a reason on purpose: the form must refuse and name what is missing. The same
  // button succeeds further down, once the reason is given.
  await button('提交订单').tap()
  await expect(page.getByText('请输入超规原因')).toBeVisible()
  await button(/^超规原因/).tap()
  await choose('radio', '临近客户公司')
  await button('确认').tap()
  await expect(page.getByRole('region', { name: '差旅信息' })).toContainText(/上海门店巡检.*临近客户公司.*林晓/)
  await button('提交订单').tap()
  await expect(page).toHaveURL(/order3.0\/hotel\/detail\?orderNo=H20269001/)
  await expect(page.getByText('待审批').first()).toBeVisible()
})

test('a changed price leads to other days and another rate, and the way back to the choice', async ({ page, signIn }) => {
  const { button, book, openHotel } = handsOn(page)
  await signIn('traveller')
  await openHotel('长宁国际公寓', 0)
  await book('大床房', '标准价')
  // The popup is closed without a choice and opened again, to show that closing it leaves the form
  // usable.
  await button('重选房型').tap()
  await page.getByRole('dialog', { name: '选择日期或房型' }).getByRole('button', { name: '关闭' }).tap()
  await button('重选房型').tap()

  await button(/^03-17/).tap()
  // First the new arrival, then the departure; from the 23rd to the 24th is the one night expected
  // below.
  await button(/^3月23日/).tap()
  await button(/^3月24日/).tap()
  await expect(button(/^03-23/)).toBeVisible()
  await book('双床房', '含双早')
  // Shows that the choice in the popup has led to a new form address, before the region is read.
  await expect(page).toHaveURL(/reselectRoomType=1/)
  await expect(page.getByRole('region', { name: '入住日期和房型' })).toContainText(/03月23日.*1晚.*双床房/)

  await button('更改日期或房型').tap()
  await book('双床房', '标准价')
  await expect(page.getByRole('region', { name: '入住日期和房型' })).toContainText(/03月23日.*无早餐/)
  // Each of these forms has taken the place of the one before.
  await page.goBack()
  await expect(page).toHaveURL(/hotel\/detail\/detail/)
})

test('the upgrade raises the total, and the swap opens the form for free cancellation', async ({ page, signIn }) => {
  const { button, choose, total, book, openHotel } = handsOn(page)
  await signIn('traveller')
  await openHotel('江畔花园酒店', 0)
  await page.getByRole('tab', { name: '大床房' }).tap()
  await book('大床房', '标准价')
  await expect(total).toContainText('￥1110')
  // 116 for each room and night, with one room and two nights, adds 232: 1110 + 232 = 1342.
  await choose('checkbox', /每间夜加¥116即可升级入住体验/)
  await expect(total).toContainText('￥1342')

  // The swap brings a form with a rate and a total of its own, and that form must not offer a swap
  // again.
  await button('换').tap()
  await expect(page.getByRole('region', { name: '入住日期和房型' })).toContainText('随时退订')
  await expect(total).toContainText('￥1180')
  await expect(button('换')).toHaveCount(0)
})

test('what the service says of a guest later pushes no row away', async ({ page, signIn }) => {
  const { button, choose, book, openHotel } = handsOn(page)
  await signIn('traveller')
  await openHotel('江畔花园酒店', 1)
  await book('大床房', '标准价')
  await button('选择房间1的入住人').tap()
  for (const name of ['陈一鸣', '马骁']) await choose('checkbox', name)
  // `tell` releases the answer held back below. The promise's callback runs at once and replaces
  // the empty function, which is there so that TypeScript sees a value assigned before the call.
  let tell = () => {}
  const isTold = new Promise<void>(resolve => (tell = resolve))
  // Registered before the guests are confirmed, so that the check this sets off is caught and
  // waits for `tell`.
  await page.route('**/ValidateTravelStandard', route => isTold.then(() => route.continue()))
  await button(/^确认/).tap()

  const phone = page.getByRole('textbox', { name: '手机号' }).filter({ visible: true })
  // The form has to be still before it is measured, or a running animation would look like a row
  // pushed away.
  await atRest(phone)
  const place = await phone.boundingBox()
  tell()
  // The message must be on the page before the second measurement; otherwise the old layout would
  // be compared with itself.
  await expect(page.getByText('差旅权限已暂停')).toBeVisible()
  expect(await phone.boundingBox()).toEqual(place)
})
