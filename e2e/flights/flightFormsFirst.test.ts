import type { Page } from '@playwright/test'
import { expect, test } from '../app'
import { searchOnChannel160 } from '../channel160'

function handsOn(page: Page) {
  const shown = { visible: true }
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).filter(shown).first()
  const choose = (role: 'radio' | 'checkbox', name: string | RegExp) => page.getByRole(role, { name }).filter(shown).first().tap()
  const flights = page.getByRole('list', { name: '航班', exact: true }).getByRole('listitem').filter(shown)
  const book = (cabin: RegExp, action: string) =>
    page.getByRole('group', { name: cabin }).filter(shown).getByRole('button', { name: action }).first().tap()

  async function search(from = '上海', to = '北京') {
    for (const name of ['出发地', from, '目的地', to, '查询']) await button(name).tap()
    // The day stays while the list is on its way.
    await expect(flights.first()).toBeVisible()
    await button('后一天').tap()
    await expect(button(/^03-17/)).toBeVisible()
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
  // Nobody approves in his enterprise, so an order over the standard can be paid at once.
  await signIn('classic', '/pages/flight/index/index')
  await search('北京', '上海')
  await flights.first().tap()
  await book(/全价/, '预订')
  await addPassengers('孙悦', '钱程')

  await button(/请输入超标原因/).tap()
  for (const field of await page.getByPlaceholder('请填写超标原因').all()) await field.fill('陪同客户')
  await button('确定').tap()
  await choose('checkbox', '航班延误险')
  await button('出差申请').tap()
  await choose('checkbox', /CC20260005/)
  await button(/^确/).tap()
  await button(/^钱程的成本中心/).tap()
  await page.getByRole('tab', { name: '项目搜索' }).tap()
  await page.getByPlaceholder('搜索项目名称').fill('ERP')
  await text('ERP升级').last().tap()
  await expect(button(/^钱程的成本中心/)).toContainText('ERP升级')

  await button(/^优惠券/).tap()
  await button('立即使用').tap()
  await expect(button(/^优惠券/)).toContainText('-￥30')

  const total = await text(/^在线付/).locator('.num').innerText()
  await button('明细').tap()
  await expect(page.getByRole('dialog', { name: '费用明细' })).toContainText(`订单金额：${total}`)
  await page.goBack()
  await choose('checkbox', '同意协议')
  await button('支付').tap()
  await expect(page).toHaveURL(/pay\?serialNo=F20269001/)
  await page.goto('/#/pages/order3.0/triplist')
  await expect(text('出行人：孙悦、钱程')).toBeVisible()
})

test('a round trip shows the rules of both legs and is paid as one order', async ({ page, signIn }) => {
  const { button, choose, flights, book, search, addPassengers, text } = handsOn(page)
  await signIn('traveller')
  await searchOnChannel160(page)
  await search()
  await flights.filter({ hasText: 'HU7604' }).tap()
  await book(/￥680/, '设为去程')
  await expect(page).toHaveURL(/lineType=2/)
  await flights.filter({ hasNotText: 'HU' }).last().tap()
  await button('设为返程').tap()

  await button(/退改签规则$/).tap()
  await expect(page.getByRole('dialog', { name: '退改签规则' })).toContainText(/去程.*退票费.*返程.*退票费/)
  await page.goBack()
  await expect(text('返程航空意外险')).toHaveCount(1)
  await addPassengers('张敏')
  await choose('checkbox', '同意协议')
  await button('支付').tap()
  await expect(page).toHaveURL(/pay\?CreateOrder=true&serialNo=F20269001/)
  await choose('radio', '企业账户')
  for (const name of ['确认支付', '查看订单']) await button(name).tap()
  await expect(page).toHaveURL(/flight\/detail\?orderNo=F20269001/)
  for (const leg of ['上海 - 北京', '北京 - 上海']) await expect(text(leg)).toBeVisible()
})

test('the finance form tells of a changed cabin on the way back, and goes back to its cabins', async ({ page, signIn }) => {
  const { button, flights, book, search, text } = handsOn(page)
  await signIn('projectStaff')
  await expect.poll(() => page.evaluate(() => localStorage.getItem('settings'))).toContain('"openFinanceSystem":1')
  await searchOnChannel160(page)
  await search()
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
