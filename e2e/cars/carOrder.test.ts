import type { Page } from '@playwright/test'
import { expect, test } from '../app'

test.use({ permissions: ['geolocation'], geolocation: { longitude: 121.4737, latitude: 31.2304 } })

const carPage = '/pages/product3.0/car/index/index'
const tap = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true }).last().click()
const toUsualPlace = (page: Page, index: number) => page.getByText('打车', { exact: true }).nth(index).click()

/** Sets the service's clock, and lets the next poll come. */
async function turnTo(page: Page, time: string) {
  await page.request.post('/desk/clock', { data: { now: `2026-03-16T${time}+08:00` } })
  await page.clock.fastForward(3500)
}

async function callCars(page: Page) {
  const call = page.getByRole('button', { name: '呼叫3种车型' })
  await expect(call).toBeVisible()
  await turnTo(page, '10:10:00')
  await call.click()
  await expect(page.getByText('正在通知司机接单…')).toBeVisible()
  await turnTo(page, '10:10:12')
  await expect(page.getByText('王师傅')).toBeVisible()
}

test('a ride from the call to its fare, of which the rider pays a part', async ({ page, signIn }) => {
  await signIn('traveller', carPage)
  await page.getByRole('radio', { name: '临时' }).click()
  await toUsualPlace(page, 1)
  await page.getByLabel('用车事由').fill('赶飞机')
  await tap(page, '确认')
  await expect(page.getByText(/企业付20元 自付/)).toBeVisible()
  await callCars(page)
  await turnTo(page, '10:10:50')
  await expect(page.getByRole('heading', { name: '行程中' })).toBeVisible()
  await turnTo(page, '10:12:00')
  await expect(page.getByText(/\(需自付￥[\d.]+\)/)).toBeVisible()
  await tap(page, '立即支付')
  await expect(page).toHaveURL(/payment\/pay\/pay\?serialNo=C\d+&productType=7/)
})

test('large text on a small phone leaves prices and phone number readable beside the call', async ({ page, signIn }) => {
  await page.setViewportSize({ width: 320, height: 568 })
  await signIn('traveller', carPage)
  await page.evaluate(() => Object.entries({ tiny: 29, small: 31, base: 36, large: 42, title: 52 }).forEach(([name, size]) =>
    document.documentElement.style.setProperty(`--text-${name}`, `${size / 100}rem`)))
  await toUsualPlace(page, 0)
  const covered = await page.getByRole('button', { name: '呼叫3种车型' }).evaluate((call) => {
    const texts = [...call.parentElement!.parentElement!.querySelectorAll('button, p')]
    return texts.filter(one => one.scrollWidth > one.clientWidth).map(one => one.textContent)
  })
  expect(covered).toEqual([])
})

test('a ride whose driver is coming is cancelled with a reason', async ({ page, signIn }) => {
  await signIn('traveller', carPage)
  await toUsualPlace(page, 0)
  await callCars(page)
  await tap(page, '取消用车')
  await tap(page, '确定取消')
  await page.getByRole('radio', { name: '联系不上司机' }).click()
  await tap(page, '确认取消')
  await expect(page.getByText('(企业已支付)')).toBeVisible()
  await expect(page.getByRole('button', { name: '再次预订' })).toBeVisible()
})

test('DiDi alone leads through the box to DiDi\'s page', async ({ page, signIn }) => {
  await signIn('traveller', carPage)
  await toUsualPlace(page, 0)
  for (const name of ['青禾出行', '远山专车', '橙光出行', '滴滴出行']) await page.getByText(name).first().click()
  await tap(page, '呼叫1种车型')
  await expect(page.getByText(/即将进入滴滴企业版页面/)).toBeVisible()
  await tap(page, '知道了')
  await expect(page.frameLocator('iframe').getByText(/→ 江畔科技大厦/)).toBeVisible()
  await page.goBack()
  await expect(page.getByRole('button', { name: '呼叫1种车型' })).toBeVisible()
})

test('the DiDi tab starts a ride under a rule of the travel application', async ({ page, signIn }) => {
  await signIn('pointsSaver', carPage)
  await page.getByText('滴滴打车').click()
  await expect(page.getByText('北京客户拜访')).toBeVisible()
  await expect(async () => {
    // The cost fields count as loaded a moment after they show.
    if (!page.url().includes('checkUseType')) await page.getByRole('button', { name: '开始打车' }).click({ timeout: 2000 })
    await expect(page).toHaveURL(/checkUseType/, { timeout: 500 })
  }).toPass()
  await tap(page, '去用车')
  const didi = page.frameLocator('iframe')
  await didi.getByRole('button', { name: '呼叫快车' }).click()
  await expect(didi.getByText('等待接单')).toBeVisible()
  await tap(page, '返回')
  await expect(page).toHaveURL(/checkUseType/)
  await tap(page, '返回')
  await page.getByRole('button', { name: /人民广场.*虹桥火车站/ }).first().click()
  await expect(didi.getByRole('button', { name: '取消订单' })).toBeVisible()
})

test('a ride from the list is paid, and then shows its way', async ({ page, signIn }) => {
  await signIn('traveller', `${carPage}?orderNo=C20260001`)
  await expect(page.getByText('(需全额自付)')).toBeVisible()
  await tap(page, '立即支付')
  await tap(page, /确认支付/)
  await page.frameLocator('iframe').getByRole('button', { name: '确认付款' }).click()
  await tap(page, '查看订单')
  await expect(page.getByText('(已全额自付)').last()).toBeVisible()
  await expect(page.getByText('19:02:00 到达').last()).toBeVisible()
})
