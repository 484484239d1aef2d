import type { Page } from '@playwright/test'
import { expect, test } from './app'

function handsOn(page: Page) {
  const shown = { visible: true }
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).filter(shown).first()
  const choose = (role: 'radio' | 'checkbox', name: string | RegExp) => page.getByRole(role, { name }).filter(shown).first().tap()
  const flights = page.getByRole('list', { name: '航班', exact: true }).getByRole('listitem').filter(shown)
  const book = (cabin: RegExp, action: string) =>
    page.getByRole('group', { name: cabin }).filter(shown).getByRole('button', { name: action }).first().tap()

  async function search(RefId?: string) {
    await button('出发地').waitFor()
    await page.evaluate((RefId) => {
      localStorage.setItem('settings', JSON.stringify({ ...JSON.parse(localStorage.getItem('settings')!), RefId }))
    }, RefId)
    for (const name of ['出发地', '上海', '目的地', '北京', '查询', '后一天']) await button(name).tap()
  }

  async function addPassengers(...names: string[]) {
    await button('添加乘机人').tap()
    for (const name of names) await choose('checkbox', name)
    await button(/^确认/).tap()
  }
  return { button, choose, flights, book, search, addPassengers, text: (words: string | RegExp) => page.getByText(words).filter(shown) }
}

test('two travellers over the standard fly one way, with everything that the form offers', async ({ page, signIn }) => {
  const { button, choose, flights, book, search, addPassengers, text } = handsOn(page)
  await signIn('applicant', '/pages/flight/index/index')
  await search()
  for (const day of [/^03-18/, /^03-19/]) {
    await button('后一天').tap()
    await expect(button(day)).toBeVisible()
  }
  await flights.filter({ hasText: 'MU5103' }).tap()
  await book(/全价/, '预订')
  await addPassengers('苏晴', '张敏')

  await button(/请输入超标原因/).tap()
  for (const field of await page.getByPlaceholder('请填写超标原因').all()) await field.fill('陪同客户')
  await button('确定').tap()
  await choose('checkbox', '航班延误险')
  await button('出差申请').tap()
  await choose('checkbox', /北京/)
  await button(/^确/).tap()
  await button(/^张敏的成本中心/).tap()
  await page.getByRole('tab', { name: '项目搜索' }).tap()
  await page.getByPlaceholder('搜索项目名称').fill('ERP')
  await text('ERP升级').last().tap()
  await expect(button(/^张敏的成本中心/)).toContainText('ERP升级')

  await button(/^优惠券/).tap()
  await button('立即使用').tap()
  await expect(button(/^优惠券/)).toContainText('-￥30')

  const total = await text(/^在线付/).locator('.num').innerText()
  await button('明细').tap()
  await expect(page.getByRole('dialog', { name: '费用明细' })).toContainText(`订单金额：${total}`)
  await page.goBack()
  await choose('checkbox', '同意协议')
  await button('支付').tap()
  // Her trips need approval, so the order opens in place of the cashier.
  await expect(page).toHaveURL(/flightOrderDetail\?orderNo=F20269001/)
})

test('a round trip shows the rules of both legs and goes to the cashier as one order', async ({ page, signIn }) => {
  const { button, choose, flights, book, search, addPassengers, text } = handsOn(page)
  await signIn('traveller', '/pages/flight/index/index?planeType=1')
  await search('160')
  await flights.filter({ hasText: 'HU7604' }).tap()
  await book(/￥680/, '设为去程')
  await expect(page).toHaveURL(/lineType=2/)
  await flights.filter({ hasNotText: 'HU' }).last().tap()
  await button('设为返程').tap()

  await button('退改签规则').tap()
  await expect(page.getByRole('dialog', { name: '退改签规则' })).toContainText(/去程.*退票费.*返程.*退票费/)
  await page.goBack()
  await expect(text('返程航空意外险')).toHaveCount(1)
  await addPassengers('张敏')
  await choose('checkbox', '同意协议')
  await button('支付').tap()
  await expect(page).toHaveURL(/pay\?CreateOrder=true&serialNo=F20269001/)
  await page.goto('/index.html#/pages/order/flightOrderDetail/flightOrderDetail?orderNo=F20269001')
  await expect(page.getByRole('region', { name: '航班信息' }).filter({ visible: true })).toContainText(/去程.*返程/)
})

test('the finance form tells of a changed cabin on the way back, and goes back to its cabins', async ({ page, signIn }) => {
  const { button, flights, book, search, text } = handsOn(page)
  await signIn('projectStaff', '/pages/index/index')
  await expect.poll(() => page.evaluate(() => localStorage.getItem('settings'))).toContain('"openFinanceSystem":1')
  await page.goto('/index.html#/pages/flight/index/index?planeType=1')
  await search('160')
  await flights.filter({ hasText: 'MU5103' }).tap()
  await button('设为去程').tap()
  await expect(page).toHaveURL(/lineType=2/)
  await flights.last().tap()
  await book(/￥970/, '设为返程')
  await expect(page).toHaveURL(/writeOrderWf\/financeOrderWrite\?lineType=2/)
  await expect(text('您预订的机票返程由M舱变为Z舱,是否继续预订？')).toHaveCount(1)
  await button('取消').tap()
  await expect(page).toHaveURL(/flight\/detail\/detail\?lineType=2/)
})
