import type { Page } from '@playwright/test'
import { railPassword } from '../../service/subjects/railAccounts/accounts'
import { expect, test } from '../app'

function handsOn(page: Page) {
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).filter({ visible: true }).last()
  const shown = (role: 'checkbox' | 'radio' | 'heading', name: string | RegExp) => page.getByRole(role, { name }).filter({ visible: true })
  const text = (words: string | RegExp) => page.getByText(words).filter({ visible: true })
  const seatClass = (name: string) => page.getByRole('region', { name }).filter({ visible: true })
  const openTrain = (no: string) =>
    page.goto(`/index.html#/pages/train/detail/detail?trainid=${no}&departId=SHA&arriveId=BJS&departTime=2026-03-17`)

  async function buyWithOwnAccount() {
    await openTrain('G2')
    await seatClass('二等座').getByRole('button', { name: '预订' }).tap()
    await page.getByRole('button', { name: '买票' }).first().tap()
  }

  /** The sign-in page leads to the newest form, so the ticket is chosen once more. */
  async function openForm() {
    await buyWithOwnAccount()
    await page.getByPlaceholder('请填写12306用户名/手机号/邮箱').fill('rail_ok')
    await page.getByPlaceholder('请填写12306密码').fill(railPassword)
    await button('登 录').tap()
    await expect(page).toHaveURL(/writeOrder/)
    await buyWithOwnAccount()
  }

  async function fillIn(passengers: string[]) {
    await button('添加乘车人').tap()
    for (const name of passengers) await shown('checkbox', name).tap()
    await button('确定').tap()
    for (const name of ['A', 'C']) await page.getByRole('group', { name: '第1排' }).getByRole('checkbox', { name }).tap()
    await button('不购买').tap()
    await shown('radio', /极速出票说明/).tap()
    await button('确定').tap()
  }

  return { button, shown, text, seatClass, openTrain, openForm, fillIn }
}

test('two passengers with seats and the speed ticket: the seats are occupied, then the order is cancelled', async ({ page, signIn }) => {
  const { button, shown, openForm, fillIn } = handsOn(page)
  await signIn('traveller')
  await openForm()
  await fillIn(['张敏'])
  await button('明细').tap()
  await expect(page.getByRole('dialog', { name: '费用明细' })).toContainText(/车票票价\s*￥572×2人.*极速出票\s*￥15×2人.*￥1174/)
  await button('关闭').tap()
  await button('提交').tap()
  await expect(page.getByRole('progressbar', { name: '占座进度' })).toBeVisible()
  await expect(button('去支付')).toBeVisible({ timeout: 30_000 })
  await expect(page.getByRole('timer')).toContainText(/剩余时间 : \d+分/)
  await button('取消订单').tap()
  await button('确定').tap()
  await expect(shown('heading', '已取消')).toBeVisible()
})

test('a sold-out seat is ordered at another speed, paid and grabbed for', async ({ page, signIn }) => {
  const { button, shown, text, seatClass, openTrain } = handsOn(page)
  await signIn('traveller')
  await openTrain('G8')
  await seatClass('二等座').getByRole('button', { name: '抢票' }).tap()
  await shown('radio', /高速/).tap()
  await button('提交').tap()
  await button(/确认支付/).tap()
  await expect(shown('heading', '支付成功')).toBeVisible()
  await page.goto('/index.html#/pages/order/trainOrderDetail/trainOrderDetail?orderNo=T20269001')
  await expect(text('抢票速度 : 高速抢票')).toBeVisible()
})

test('through the finance system, with another rail account', async ({ page, signIn }) => {
  const { button, text, openForm, fillIn } = handsOn(page)
  await signIn('projectStaff', '/pages/index/index')
  await expect.poll(() => page.evaluate(() => localStorage.getItem('settings'))).toContain('"openFinanceSystem":1')
  await openForm()
  await expect(button('删除罗青')).toBeVisible()
  await button('切换12306账号').tap()
  await page.getByPlaceholder('搜索所属人姓名').fill('杨帆')
  await button(/rail_7/).tap()
  await button('登 录').tap()
  await expect(page).toHaveURL(/financeOrderWrite/)
  await expect(text('rail_7')).toBeVisible()
  await expect(button('删除罗青')).toBeHidden()

  await fillIn(['罗青', '刘洋'])
  for (const [row, choice] of [['请选择消费事由', '客户拜访'], ['请选择项目中心', '智慧园区一期'], ['请选择费用归属项目', 'ERP升级']] as const) {
    await button(new RegExp(row)).tap()
    await text(choice).tap()
  }
  await button('提交').tap()
  await expect(page).toHaveURL(/trainOrderDetail\?orderNo=T20269001/)
  await expect(text('￥ 1184')).toBeVisible()
})

for (const change of ['deletion', 'reload']) {
  test(`after a ${change} and a look at another order its passengers are still his choice`, async ({ page, signIn, service }) => {
    const isReloaded = change === 'reload'
    const { button, shown, text, seatClass, openTrain } = handsOn(page)
    const createOrder = 'TrainTicket/CreateTrainOrder'
    await signIn('traveller')
    await service.fail(createOrder, { once: true })
    await openTrain('G2')
    await seatClass('二等座').getByRole('button', { name: '预订' }).tap()
    await page.getByRole('button', { name: '买票' }).nth(1).tap()
    await button('添加乘车人').tap()
    await shown('checkbox', '张敏').tap()
    await button(/^确[定认]/).tap()
    if (isReloaded) await page.reload()
    await expect(text('张敏').first()).toBeVisible()
    if (!isReloaded) await button('删除陈一鸣').tap()
    await expect(button('张敏的成本中心 产品部')).toBeVisible()

    await button('提交').tap()
    await button('查看订单').tap()
    const order = page.getByRole('article', { name: '订单T20260005' })
    await order.click()
    await expect(text('因公').first()).toBeVisible()
    await page.goBack()
    await order.waitFor()
    await page.goBack()
    const sending = page.waitForRequest(request => request.url().endsWith(createOrder))
    await button('提交').tap()
    const names = (await sending).postDataJSON().BookPassengerList.map(({ Name }: { Name: string }) => Name)
    expect(names).toEqual(isReloaded ? ['陈一鸣', '张敏'] : ['张敏'])
  })
}
