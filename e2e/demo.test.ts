import type { Page } from '@playwright/test'
import { expect, test } from './app'

const address = '/pages/demo'

/** The page's parts are loaded with their section. */
const openSection = (page: Page, name: string) => page.getByRole('heading', { name, exact: true }).click()

const picture = (name: string) => ({
  name,
  mimeType: 'image/png',
  buffer: Buffer.from('iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNImPDhPwAGFALgInWzzgAAAABJRU5ErkJggg==', 'base64'),
})

test('at three in the morning a stay begins with the night that has begun', async ({ page, context, signIn }) => {
  const time = '2026-03-17T03:00:00+08:00'
  await context.request.post('/desk/clock', { data: { now: time } })
  await context.clock.setSystemTime(time)
  await signIn('traveller', address)
  await openSection(page, '日历')
  const stay = page.getByRole('button', { name: '入住离店' })
  const calendar = page.getByRole('dialog', { name: '选择日期' })

  await stay.click()
  await calendar.getByRole('button', { name: '今天凌晨' }).click()
  await calendar.getByRole('button', { name: '3月19日' }).click()
  await expect(stay).toContainText('03月17日 今天凌晨 — 03月19日 后天')
})

test('a flight comes back on the day it leaves, and a train may leave on several days', async ({ page, signIn }) => {
  await signIn('traveller', address)
  await openSection(page, '日历')
  const flight = page.getByRole('button', { name: '往返机票' })
  const days = page.getByRole('button', { name: '备选日期' })
  const day = (name: string) => page.getByRole('dialog').getByRole('button', { name })

  await flight.click()
  await day('3月20日').click()
  await day('3月20日').click()
  await expect(flight).toContainText('03月20日 周五 — 03月20日 周五')
  await flight.click()
  await expect(day('3月20日')).toContainText('去/返')
  await day('关闭').click()

  await days.click()
  for (const name of ['3月18日', '4月2日', '3月20日']) await day(name).click()
  await day('3月20日').click()
  await expect(page.getByText('已选择 3 天')).toBeVisible()
  await day('确定').click()
  await expect(days).toContainText('03-18、04-02')
})

test('alternative trains are sorted, filtered until none is left, and picked', async ({ page, signIn }) => {
  await signIn('traveller', address)
  await openSection(page, '列表')
  const trains = page.getByRole('button', { name: '备选车次' })
  await trains.click()
  const popup = page.getByRole('dialog', { name: '多选车次' })
  const train = popup.getByRole('button', { name: /\d\d:\d\d/ })

  await popup.getByRole('button', { name: '出发最早' }).click()
  await popup.getByRole('button', { name: '耗时最短', exact: true }).click()
  await popup.getByRole('button', { name: '筛选', exact: true }).click()
  const filter = page.getByRole('dialog', { name: '高级筛选' })
  await filter.getByRole('button', { name: '直达(Z)' }).click()
  await filter.getByRole('button', { name: '凌晨 00:00-06:00' }).first().click()
  await filter.getByRole('button', { name: '确认' }).click()
  await expect(popup.getByText('暂无符合条件的车次')).toBeVisible()
  await popup.getByRole('button', { name: '清空' }).click()

  await train.nth(0).click()
  await train.nth(1).click()
  await popup.getByRole('button', { name: '确定' }).click()
  await expect(trains).toContainText(/[GDZK]\d+、[GDZK]\d+/)

  // The slider starts at its first step; choosing that step must still be reported after the page showed another.
  await page.getByText('抢票速度：极速').locator('..').getByRole('button', { name: '低速' }).click()
  await expect(page.getByText('抢票速度：低速')).toBeVisible()
})

test('the grabbing speed slides, and the service button comes to rest at the nearer edge', async ({ page, signIn }) => {
  await signIn('traveller', address)
  const speed = page.getByRole('slider')
  // Waits until the new page takes taps and stands still.
  await speed.hover()
  const { x, y, width, height } = (await speed.boundingBox())!
  await page.mouse.move(x + 1, y + height / 2)
  await page.mouse.down()
  await page.mouse.move(x + width * 0.7, y + height / 2, { steps: 5 })
  await page.mouse.up()
  await expect(speed).toHaveAttribute('aria-valuetext', '极速')
  await speed.press('ArrowRight')
  await expect(speed).toHaveAttribute('aria-valuetext', '光速')
  await page.getByRole('button', { name: '低速' }).click()
  await expect(speed).toHaveAttribute('aria-valuetext', '低速')

  await openSection(page, '标签与浮层')
  const service = page.getByRole('button', { name: '在线客服' })
  await service.hover()
  await page.mouse.down()
  await page.mouse.move(150, 300, { steps: 5 })
  await page.mouse.up()
  // It docks at the nearer side, and then withdraws half out of the page.
  await expect.poll(async () => (await service.boundingBox())!.x).toBeLessThan(0)
})

test('two pictures are uploaded and seen full screen', async ({ page, signIn }) => {
  await signIn('traveller', address)
  await openSection(page, '上传')
  await page.getByRole('button', { name: '添加图片' }).click()
  const choosing = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: '照片图库' }).click()
  await (await choosing).setFiles([picture('a.png'), picture('b.png')])

  await page.getByRole('button', { name: '查看第2张图片' }).click()
  const preview = page.getByRole('dialog', { name: '图片预览' })
  await expect(preview).toContainText('2/2')
  await preview.getByRole('button', { name: '关闭' }).click()
  await expect(preview).toBeHidden()
})
