import type { Page } from '@playwright/test'
import { expect, leaveInRecord, test } from './app'
import { unfoldRoom } from './atRest'
import { openForm } from './openForm'

/** From now on the server has another version, and mostly the files of this one are gone. */
async function deploy(page: Page, areOldKept = false) {
  let isOldOpen = true
  await page.route('**/assets/**', route => isOldOpen && !areOldKept ? route.fulfill({ status: 404 }) : route.continue())
  await page.route(({ pathname }) => /^\/(index\.html)?$/.test(pathname), async (route) => {
    const reply = await route.fetch()
    if (route.request().isNavigationRequest()) isOldOpen = false
    // Another list of scripts, though of the same ones.
    await route.fulfill({ response: reply, body: (await reply.text()).replace(/<script type="module".*<\/script>/, '$&$&') })
  })
  return () => !isOldOpen
}

test('a form whose parts are gone says so and goes on in the new version with its entries', async ({ page, signIn }) => {
  const tap = (name: string) => page.getByRole('button', { name }).filter({ visible: true }).last().tap()
  await signIn('traveller')
  const city = (szm: string, name: string) => ({ szm, name, cityName: name, type: 'city' })
  await leaveInRecord(page, {
    tapDepat: city('SHA', '上海'), tapArrive: city('BJS', '北京'), DepartDateTrainJson: { fulldate: '2026-03-17' },
  })
  await page.goto('/index.html#/pages/product3.0/integratedTraffic/index?productType=6')
  await tap('查询')
  await page.getByRole('button', { name: 'G2次' }).tap({ position: { x: 40, y: 40 } })
  await page.getByRole('button', { name: '订', exact: true }).nth(1).tap()
  await page.getByPlaceholder(/手机号/).last().fill('13912345678')
  const isTakenOver = await deploy(page)

  await tap('明细')
  await expect(page.getByRole('alert')).toContainText('应用已更新，重新加载后可以继续，已填写的内容会保留')
  await tap('明细')
  await expect(page.getByRole('alertdialog')).toContainText('应用已更新')
  expect(isTakenOver()).toBe(false)
  await page.getByRole('alertdialog').getByRole('button', { name: '重新加载' }).tap()
  await expect(page.getByPlaceholder(/手机号/).last()).toHaveValue('13912345678')
  await tap('明细')
  await expect(page.getByRole('dialog', { name: '费用明细' })).toBeVisible()
})

test('a tap that needs a missing file offers the new version', async ({ page, signIn }) => {
  await signIn('traveller', '/pages/demo')
  await page.getByRole('heading', { name: '上传', exact: true }).click()
  await page.getByRole('button', { name: '添加图片' }).click()
  const choosing = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: '照片图库' }).click()
  const buffer = Buffer.from('R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7', 'base64')
  await (await choosing).setFiles({ name: 'a.gif', mimeType: 'image/gif', buffer })
  const picture = page.getByRole('button', { name: '查看第1张图片' })
  await expect(picture).toBeVisible()
  const isTakenOver = await deploy(page)
  await picture.click()
  await expect(page.getByRole('alertdialog')).toContainText('应用已更新')
  await page.getByRole('button', { name: '重新加载' }).click()
  await expect.poll(isTakenOver).toBe(true)
})

test('a popup over a form offers the new version at every tap that needs it', async ({ page, signIn }) => {
  await signIn('traveller')
  await openForm(page, 321010, 1)
  await page.getByRole('button', { name: '更改日期或房型' }).tap()
  const days = page.getByRole('dialog', { name: '选择日期或房型' }).getByRole('button', { name: /明天.*后天/ })
  await expect(days).toBeVisible()
  await page.waitForLoadState('networkidle')
  await deploy(page)
  for (const _ of ['first', 'again']) {
    await days.tap()
    await expect(page.getByRole('alertdialog')).toContainText('应用已更新')
    await page.getByRole('button', { name: '稍后' }).tap()
    await expect(page.getByRole('alertdialog')).toBeHidden()
  }
})

test('a part that its page draws by itself is missed at every tap, in whichever row', async ({ page, signIn }) => {
  await signIn('traveller', '/pages/product3.0/hotel/detail/detail?Hid=321001')
  const room = page.getByRole('listitem', { name: '大床房', exact: true })
  await unfoldRoom(room)
  await page.waitForLoadState('networkidle')
  await deploy(page)
  const terms = room.getByRole('button', { name: /取消/ })
  await terms.first().tap()
  await expect(page.getByRole('alert')).toContainText('应用已更新')
  // The page's own bar lies below it.
  await page.getByRole('alert').getByRole('button').tap({ trial: true })
  for (const row of [terms.first(), terms.last()]) {
    await row.tap()
    await expect(page.getByRole('alertdialog')).toContainText('应用已更新')
    await page.getByRole('button', { name: '稍后' }).tap()
    await expect(page.getByRole('alertdialog')).toBeHidden()
  }
})

const tabOf = (page: Page) => page.getByRole('button', { name: '我的', exact: true })

test('a new version is taken over by itself where nothing is lost', async ({ page, signIn }) => {
  await signIn('traveller')
  await expect(tabOf(page)).toBeVisible()
  const isTakenOver = await deploy(page)
  await tabOf(page).tap()
  await expect(tabOf(page)).toHaveAttribute('aria-current', 'page')
  expect(isTakenOver()).toBe(true)
})

test('whoever comes back after a while gets it too, though the old files are still there', async ({ page, signIn }) => {
  await signIn('traveller')
  await expect(tabOf(page)).toBeVisible()
  const isTakenOver = await deploy(page, true)
  const asked = page.waitForResponse(reply => /\/(index\.html)?$/.test(reply.url()))
  await page.clock.fastForward(600_000)
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await (await asked).finished()
  expect(isTakenOver()).toBe(false)
  await tabOf(page).tap()
  await expect(tabOf(page)).toHaveAttribute('aria-current', 'page')
  expect(isTakenOver()).toBe(true)
})

test('the login page of a Wi-Fi in place of the styles leaves no page without them', async ({ page, signIn }) => {
  await signIn('traveller')
  const styles = '**/assets/pages-*.css'
  await page.route(styles, route => route.fulfill({ contentType: 'text/html', body: '<form>' }))
  await page.goto('/index.html#/pages/order3.0/triplist')
  await expect(page.getByText('你的网络不太给力哦')).toBeVisible()
  await page.unroute(styles)
  await page.getByRole('button', { name: '重新加载' }).tap()
  await expect(page.getByText('待出行').first()).toBeVisible()
})
