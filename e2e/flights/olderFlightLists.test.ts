import type { Locator, Page } from '@playwright/test'
import { expect, test } from '../app'
import { expectDrawn, holdMotion } from '../atRest'

test.use({ reducedMotion: 'no-preference' })

/** The pages below are in the DOM too. */
const buttonOf = (page: Page) => (name: string | RegExp) => page.getByRole('button', { name, exact: true }).filter({ visible: true })
const rowsOf = (page: Page) => page.getByRole('list', { name: '航班', exact: true }).getByRole('listitem')

async function pickRoute(page: Page, arrival: string, form: Page | Locator = page) {
  for (const [field, name] of [['请选择出发地', '上海'], ['请选择目的地', arrival]] as const) {
    await form.getByRole('button', { name: field, exact: true }).filter({ visible: true }).last().click()
    await page.getByPlaceholder(/机场中文/).fill(name)
    await buttonOf(page)(new RegExp(`^(城市 ?)?${name}( .*)?$`)).last().click()
  }
}

async function searchAbroad(page: Page, way: string) {
  await page.getByRole('tab', { name: /国际/ }).click()
  // The tab before slides away.
  await pickRoute(page, '东京', page.getByRole('tabpanel', { name: '国际机票' }))
  await page.getByRole('radio', { name: way }).click()
  const letMove = await holdMotion(page)
  await buttonOf(page)('查询').click()
  await expectDrawn(rowsOf(page).first())
  await letMove()
}

test('a flight abroad is found, its rules are read and its price goes to the form', async ({ page, signIn }) => {
  await signIn('traveller', '/pages/product3.0/integratedTraffic/index')
  await searchAbroad(page, '单程')
  const [button, rows] = [buttonOf(page), rowsOf(page)]

  await button('3月18日 后天').click()
  await expect(rows).toHaveCount(10)
  await expect(async () => {
    await page.locator('.kit-scroller').last().evaluate(scroller => scroller.scrollBy(0, 700))
    await expect(rows).toHaveCount(23, { timeout: 200 })
  }).toPass({ intervals: [100] })
  await button('仅看直飞').click()
  await expect(rows).toHaveCount(9)
  for (const name of ['价格 低 → 高', '耗时 短 → 长']) await button(name).click()
  await expect(rows.first()).toContainText('MU501')

  await rows.filter({ hasText: 'CZ505' }).click()
  await button(/^商务舱/).last().click()
  await expect(page.getByText('航班信息已过期，请重新查询')).toBeVisible()
  await button(/^经济舱/).first().click()
  await expect(page.getByRole('dialog', { name: '机票详情' })).toContainText('1件，每件不超过23公斤')
  await page.keyboard.press('Escape')
  await button('订').first().click()
  await expect(page).toHaveURL(/product2.0\/flight\/writeOrder\/writeOrder\?lineType=0&isInternational=1/)
})

test('a round trip abroad gets new dates and is booked as one', async ({ page, signIn }) => {
  await signIn('traveller', '/pages/product3.0/integratedTraffic/index')
  await searchAbroad(page, '往返')
  const [button, rows] = [buttonOf(page), rowsOf(page)]

  await button(/^03-16/).click()
  for (const day of [/3月20日/, /3月25日/]) await page.getByRole('dialog').getByRole('button', { name: day }).first().click()
  await expect(button(/^03-20.*03-25/)).toBeVisible()
  for (const name of [/^直飞优选/, '不限', '确定']) await button(name).click()
  await expect(button('直飞优选')).toHaveAttribute('aria-pressed', 'false')
  await page.getByRole('group', { name: '快捷筛选' }).getByRole('button', { name: '去程直飞' }).click()
  await expect(button('筛选 1')).toBeVisible()

  await rows.filter({ hasText: 'HU507' }).click()
  await button('展开详情').click()
  await expect(page.getByRole('region', { name: '航班信息' })).toContainText(/去程03-20.*返程03-25/)
  await button(/^经济舱/).first().click()
  await page.getByRole('tab', { name: '返程' }).last().click()
  await expect(page.getByRole('dialog', { name: '机票详情' })).toContainText('退改规则去程返程东京-上海')
  await page.keyboard.press('Escape')
  await button('订').first().click()
  await expect(page).toHaveURL(/writeOrder\?lineType=2&isInternational=1/)
})

test('the second generation searches, lists and books a cabin for points', async ({ page, signIn }) => {
  await signIn('traveller', '/pages/product2.0/flight/index/index')
  const [button, rows] = [buttonOf(page), rowsOf(page)]
  await pickRoute(page, '北京')
  for (const isOn of [true, false]) await page.getByRole('switch', { name: '因私出行' }).setChecked(isOn)
  await button('查询').click()
  await expect(page).toHaveURL(/product3.0\/flight\/list\?lineType=0/)

  await page.goto(page.url().replace(/product3.0.*/, 'product2.0/flight/list/list?lineType=0&ispoint=1'))
  for (const name of ['3月17日 明天', '价格']) await button(name).click()
  await expect(rows.first()).toContainText(/\d+分.*CZ8890/)
  await button('出差标准').click()
  await expect(page.getByText('￥1200及以下')).toBeVisible()
  await page.keyboard.press('Escape')
  await button('筛选').first().click()
  for (const name of ['诺万航空', '确认']) await button(name).click()
  await rows.filter({ hasText: 'NV1021' }).click()

  await page.getByRole('tabpanel', { name: '经济舱' }).evaluate((target) => {
    const at = (clientX: number) => [new Touch({ identifier: 0, target, clientX, clientY: 400 })]
    target.dispatchEvent(new TouchEvent('touchstart', { touches: at(300) }))
    target.dispatchEvent(new TouchEvent('touchend', { changedTouches: at(100) }))
  })
  await page.getByRole('tabpanel', { name: '商务/头等舱' }).getByRole('button', { name: /^预订/ }).first().click()
  await expect(page).toHaveURL(/product2.0\/flight\/writeOrder\/writeOrder\?lineType=0/)
})
