import type { Page } from '@playwright/test'
import { expect, heldInTab, leaveInRecord, test } from '../app'
import { atRest } from '../atRest'

function handsOn(page: Page) {
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).filter({ visible: true })
  /** The middle of a row is its timetable. */
  const openRow = (name: string) => button(name).click({ position: { x: 40, y: 30 } })

  async function signInToRail() {
    await page.getByPlaceholder('请填写12306用户名/手机号/邮箱').fill('rail_ok')
    await page.getByPlaceholder('请填写12306密码').fill('rail1234')
    await button('登 录').click()
  }
  return { button, openRow, signInToRail }
}

test('first generation: from the search through 45 trains to a ticket, with and without the rail account', async ({ page, signIn }) => {
  const { button, openRow } = handsOn(page)
  const rows = button(/^[GDZK]\d+次$/)
  await signIn('traveller', '/pages/train/index/index')
  await button('出发地').click()
  await button('南京').first().click()
  await button('目的地').click()
  await button('上海').first().click()
  await button('交换出发地和目的地').click()
  await button('查询').click()
  await expect(button('前一天')).toBeDisabled()
  await page.goBack()
  await button('交换出发地和目的地').click()
  await button('上海 - 南京').click()
  await button('查询').click()
  await button('后一天').click()

  await button('筛选').click()
  await button('快速(K)').click()
  await button('上海虹桥').click()
  await button('确定').click()
  await expect(page.getByText('暂无匹配结果，减少筛选试试!')).toBeVisible()
  await button('删除快速(K)').click()
  await button('删除上海虹桥').click()
  for (const count of [20, 41, 45]) {
    await expect(rows).toHaveCount(count)
    await rows.last().scrollIntoViewIfNeeded()
  }

  await openRow('G2次')
  await page.getByRole('region', { name: '二等座' }).getByRole('button', { name: '预订' }).click()
  await button('买票').first().click()
  await expect(page).toHaveURL(/product2.0\/train\/login12306\?.*frompage=detail/)
  await page.goBack()
  await button('买票').nth(1).click()
  await expect(page).toHaveURL(/pages\/train\/writeOrder\/writeOrder/)
})

test('second generation: the missing leg of an order is looked for, and a train books by its route', async ({ page, signIn }) => {
  const { button } = handsOn(page)
  await signIn('owner')
  const own = { tapDepat: { szm: 'SHA' }, tapArrive: { szm: 'BJS' }, DepartDateTrainJson: { fulldate: '2026-03-24' } }
  await leaveInRecord(page, own)
  await page.goto('/index.html#/pages/order3.0/train/detail?orderNo=T20260407')
  await button('补订此程').click()
  await expect(page).toHaveURL(/product2.0\/train\/list\/list\?orderNo=T20260406/)
  await expect(button(/^G\d+次$/).first()).toBeVisible()
  await page.goBack()
  await expect(button('补订此程')).toBeVisible()
  for (const [field, value] of Object.entries(own)) expect(await heldInTab(page, field)).toEqual(value)

  await page.goto('/index.html#/pages/product2.0/train/detail/detail?trainid=G2&departId=SHA&arriveId=BJS&departTime=2026-03-17')
  await button('买票').nth(1).click()
  await expect(page).toHaveURL(/product3.0\/train\/writeOrder/)
  await expect(button('提交订单')).toBeVisible()
})

test('second generation: a transfer is booked for the passengers of the rail account', async ({ page, signIn }) => {
  const { button, openRow, signInToRail } = handsOn(page)
  await signIn('traveller')
  const search = { tapDepat: { szm: 'SHA' }, tapArrive: { szm: 'BJS' }, DepartDateTrainJson: { fulldate: '2026-03-17' } }
  await leaveInRecord(page, { ...search, trainTransferOpen: true })
  await page.goto('/index.html#/pages/product2.0/train/list/list')
  await page.getByRole('tab', { name: '中转换乘' }).click()
  await openRow('G2转G6 南京南')
  await expect(button('预订').first()).toBeVisible()

  // Only an older version's list leads to the older page.
  await page.evaluate(() => {
    const pages = [...history.state.pages.slice(0, -1), '/pages/product2.0/train/detail/detailTransfer']
    history.replaceState({ ...history.state, pages }, '', `#${pages.at(-1)}`)
  })
  await page.reload()

  async function bookWithAccount() {
    await expect(page.getByText('南京南·同站换乘')).toBeVisible()
    await button('订').first().click()
    await button('知道了').click()
  }
  await bookWithAccount()
  await signInToRail()
  // The login page gives way to the newest form.
  await expect(page).toHaveURL(/product3.0\/train\/writeOrder/)
  await expect(button('提交订单')).toBeVisible()
  await page.goBack()
  await expect(page).toHaveURL(/detailTransfer/)
  await bookWithAccount()

  await button('添加/修改乘车人').click()
  await page.getByRole('checkbox', { name: /张敏/ }).click()
  await button(/^确[定认]/).click()
  await expect(page.getByRole('region', { name: '在线选座' })).toContainText('0/2')
  await button('提交订单').click()
  await expect(page).toHaveURL(/order3.0\/train\/detail\?orderNo=T/)
})

test('second generation: the trains push nothing away when they come', async ({ page, signIn }) => {
  const { button } = handsOn(page)
  await signIn('traveller')
  await leaveInRecord(page, { tapDepat: { szm: 'SHA' }, tapArrive: { szm: 'BJS' }, DepartDateTrainJson: { fulldate: '2026-03-17' } })
  let send = () => {}
  const isSent = new Promise<void>(resolve => (send = resolve))
  await page.route('**/GetTrainList', route => isSent.then(() => route.continue()))
  await page.goto('/index.html#/pages/product2.0/train/list/list')
  const standard = page.getByText('出差标准').filter({ visible: true }).first()
  await atRest(standard)
  const place = await standard.boundingBox()
  send()
  await expect(button(/^G\d+次$/).first()).toBeVisible()
  expect(await standard.boundingBox()).toEqual(place)
})
