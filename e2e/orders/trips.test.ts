import type { Page } from '@playwright/test'
import { expect, test } from '../app'

const list = '/pages/order3.0/triplist'

function handsOn(page: Page) {
  return {
    button: (name: string) => page.getByRole('button', { name, exact: true }).filter({ visible: true }),
    tab: (name: string) => page.getByRole('tab', { name }),
    card: (no: string) => page.getByRole('article', { name: no }).filter({ visible: true }),
  }
}

test('an unpaid order counts down, and once paid stands under its day', async ({ page, signIn }) => {
  const { button, card } = handsOn(page)
  await signIn('traveller', list)
  const timer = card('H20260018').getByRole('timer')
  await expect(timer).toHaveText(/^7[45]:\d\d$/)
  await page.clock.fastForward('02:00')
  await expect(timer).toHaveText(/^7[23]:\d\d$/)
  await expect(card('H20260003')).toContainText('订单状态已改变，请下拉刷新页面')

  await card('H20260015').getByRole('button', { name: '去支付' }).tap()
  await page.getByRole('button', { name: '确认支付' }).tap()
  await expect(page).toHaveURL(/paySuccess/)
  await page.goto(`/#${list}`)
  const booked = page.getByRole('region', { name: '03月21日' }).getByRole('article', { name: 'H20260015' })
  await booked.getByText('出行人').tap()
  await expect(page).toHaveURL(/order3.0\/hotel\/detail\?orderNo=H20260015/)
  await button('返回').tap()
  await expect(booked).toBeVisible()
})

test('an order that is cancelled on its own pages has left the list when the user is back', async ({ page, signIn }) => {
  const { button, card } = handsOn(page)
  await signIn('traveller', list)
  await card('H20260015').getByText('出行人').tap()
  await button('取消订单').tap()
  await page.getByRole('radio', { name: '行程变更' }).tap()
  await button('确认取消').tap()
  await expect(page).toHaveURL(/order3.0\/hotel\/detail/)
  await button('返回').tap()
  await expect(card('H20260018')).toBeVisible()
  await expect(card('H20260015')).toHaveCount(0)
})

test('a list that is refused says why for as long as it stands so', async ({ page, service, signIn }) => {
  const { button, card } = handsOn(page)
  await signIn('traveller')
  await service.refuse('GetTripList', { message: '行程服务维护中' })
  await page.goto(`/index.html#${list}`)
  await expect(page.getByText('行程服务维护中')).toBeVisible()
  await page.clock.fastForward('01:00')
  await expect(page.getByText('行程服务维护中')).toBeVisible()
  await expect(page.getByText('您暂无行程')).toBeHidden()
  await service.recover()
  await button('重新加载').tap()
  await expect(card('H20260018')).toBeVisible()
})

test('a revoked order has failed, with a dot that clears; a traveller is searched; the history is paged', async ({ page, signIn }) => {
  const { button, tab, card } = handsOn(page)
  await signIn('traveller', list)
  await card('H20260004').getByRole('button', { name: '撤销审批' }).tap()
  await button('确认').tap()
  await expect(page.getByText('撤销成功')).toBeVisible()
  await expect(card('H20260004')).toHaveCount(0)
  const dot = tab('失败订单').locator('.bg-price')
  await expect(dot).toBeVisible()
  await tab('失败订单').tap()
  await expect(card('H20260004')).toContainText('已撤销')
  await expect(dot).toBeHidden()

  await button('搜索').tap()
  await page.getByPlaceholder('请输入出行人名称').fill('韩雪')
  await button('搜索').tap()
  await expect(card('H20260005')).toContainText('陈一鸣、韩雪')
  await button('取消').tap()

  await tab('历史').tap()
  await button('机票').tap()
  await expect(card('订单F')).toHaveCount(10)
  await expect(async () => {
    await page.locator('.kit-scroller').evaluate(scroller => scroller.scrollBy(0, 2000))
    await expect(card('订单F')).toHaveCount(15, { timeout: 300 })
  }).toPass()
})

test('the order centre filters and searches', async ({ page, signIn }) => {
  const { button, tab } = handsOn(page)
  const rows = page.getByRole('listitem')
  await signIn('traveller', '/pages/order/index/index')
  await expect(rows).toHaveCount(10)
  await tab('待付款').tap()
  await button('用车').tap()
  await expect(rows).toHaveText([/虹桥机场-江畔花园酒店.*￥46.35/])
  await tab('全部').tap()
  await button('搜索订单').tap()
  await page.getByPlaceholder('出行人姓名').fill('韩雪')
  await button('搜索').tap()
  await expect(rows).toHaveCount(1)
  await rows.tap()
  await expect(page).toHaveURL(/detail\?orderNo=H20260005&isList=1/)
})
