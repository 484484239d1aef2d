import type { Page } from '@playwright/test'
import { endApp, expect, test } from './app'

const top = (page: Page) => page.locator('.kit-page:not(.kit-page--covered)')
const button = (page: Page, name: string | RegExp) => top(page).getByRole('button', { name }).first()
const atPartner = (page: Page, name: string) => top(page).frameLocator('iframe').getByRole('button', { name })

test('who has paid on a web page goes on in the one app, also after the phone has ended it', async ({ page, signIn }) => {
  await signIn('finance', '/pages/payment/pay/pay?serialNo=H20260022&productType=1')
  await button(page, '确认支付').tap()
  await atPartner(page, '确认付款').tap()
  await expect(top(page).getByRole('heading', { name: '支付成功' })).toBeVisible()
  await expect(page).toHaveURL(/paySuccess/)
  await button(page, '返回首页').tap()
  await expect(page).toHaveURL(/index\/index$/)
  await endApp(page)
  await expect(page).toHaveURL(/index\/index$/)
  await expect(page.locator('iframe')).toHaveCount(0)
})

test('a member binds Fliggy once he agrees there', async ({ page, signIn }) => {
  await signIn('traveller', '/pages/my/bindAccount/bindList')
  const fliggy = top(page).getByRole('listitem').filter({ hasText: '飞猪' })
  for (const [answer, state] of [['拒绝', '立即绑定'], ['同意授权', '解除绑定']] as const) {
    await fliggy.getByRole('button', { name: '立即绑定' }).tap()
    await atPartner(page, answer).tap()
    await expect(page).toHaveURL(/bindList$/)
    await expect(fliggy.getByRole('button', { name: state })).toBeVisible()
  }
})

test('the points mall leads back to the page that has opened it', async ({ page, signIn }) => {
  await signIn('pointsSaver', '/pages/my2.0/index/integralDetail')
  await button(page, '积分商城').tap()
  await atPartner(page, '返回商旅').tap()
  await expect(page).toHaveURL(/integralDetail$/)
})

test('on a phone, where the web site is another one, its pages lead back to the app', async ({ page, context, baseURL, signIn }) => {
  const [app, webSite] = ['https://localhost', 'https://m.norvant.example']
  for (const site of [app, webSite]) {
    await context.route(`${site}/**`, async (route) => {
      const response = await route.fetch({ url: route.request().url().replace(site, baseURL!) })
      await route.fulfill({ response })
    })
  }
  await context.route('**/partners/fliggy/*', route =>
    route.fulfill({ body: `<script>location = '${webSite}/hybrid/html/feizhu_middle.html'</script>`, contentType: 'text/html' }))
  await signIn('traveller')
  const settings = await page.evaluate(() => localStorage.getItem('settings')!)
  await page.goto(`${app}/desk/members`)
  await page.evaluate(settings => localStorage.setItem('settings', settings), settings)

  await page.goto(`${app}/#/pages/my/bindAccount/bindList`)
  await top(page).getByRole('listitem').filter({ hasText: '飞猪' }).getByRole('button', { name: '立即绑定' }).tap()
  await expect(page.getByText('尚未完成飞猪授权')).toBeVisible()
  await expect(page).toHaveURL(/bindList$/)

  const order = '/pages/order3.0/hotel/detail?orderNo=H20260001'
  await page.goto(`${app}/index.html#/pages/index/iframeWeb?url=${encodeURIComponent(`${webSite}/#${order}`)}`)
  await expect(page).toHaveURL(`${app}/index.html#${order}`)
  await expect(top(page).getByText('江畔花园酒店').first()).toBeVisible()
  await context.unrouteAll({ behavior: 'ignoreErrors' })
})

test('in WeChat, whose code the cashier needs first, the way back leads to the order from which he came', async ({ page, signIn }) => {
  await page.addInitScript(() => Object.defineProperty(navigator, 'userAgent', { value: 'MicroMessenger/8.0' }))
  await signIn('traveller', '/pages/order3.0/hotel/detail?orderNo=H20260015')
  const authorised = page.waitForRequest(/wechat\/authorize/)
  await button(page, '去支付').tap()
  await authorised
  await expect(button(page, '确认支付')).toBeVisible()
  await button(page, '返回').tap()
  await expect(page).toHaveURL(/hotel\/detail\?orderNo=H20260015$/)
  await expect(button(page, '去支付')).toBeVisible()
})
