import { oldestBrowser } from '../scripts/install.mjs'
import { test as base, expect, people, prepare } from './app'
import { atRest, unfoldRoom } from './atRest'

/** All pages of this browser share one process, so each road starts its own. */
const test = base.extend({
  async context({ playwright, baseURL }, use) {
    test.skip(!oldestBrowser, 'It runs on Linux only.')
    const browser = await playwright.chromium.launch({ executablePath: oldestBrowser })
    const context = await browser.newContext()
    await prepare(context, baseURL)
    await use(context)
    await browser.close()
  },
  async page({ page, context }, use) {
    // Playwright asks elements whether they can be seen, from a world of its own, and this browser cannot tell yet.
    const devtools = await context.newCDPSession(page)
    devtools.on('Runtime.executionContextCreated', ({ context: { id: contextId } }) => void devtools.send('Runtime.evaluate', {
      contextId, expression: 'Element.prototype.checkVisibility ??= function () { return this.getClientRects().length > 0 }',
      // One that is made while the road ends is of no use to anybody.
    }).catch(() => {}))
    await devtools.send('Runtime.enable')
    await use(page)
  },
})

test('in the oldest browser a member signs in and books a hotel', async ({ page, service }) => {
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).filter({ visible: true }).last()
  await page.goto('/')
  await page.getByLabel('手机号', { exact: true }).fill(people.traveller.phone)
  await button('获取验证码').tap()
  await expect(page.getByText(/^\d+s$/)).toBeVisible()
  await page.getByLabel('验证码', { exact: true }).fill(await service.smsCode())
  await button('登录').tap()
  await button('同意').tap()

  await button('酒店').tap()
  await page.getByRole('tab', { name: '因私出行' }).tap()
  await button('请选择入住城市').tap()
  // Among the popular cities: the long list of all draws its rows anew while it scrolls.
  await page.getByRole('button', { name: '上海', exact: true }).filter({ visible: true }).first().tap()
  await button('查 询').tap()
  const hotel = button(/^云栖精选酒店/)
  await atRest(hotel)
  await hotel.tap()
  const room = page.getByRole('listitem', { name: '大床房', exact: true })
  await unfoldRoom(room)
  await room.getByRole('listitem', { name: '标准价' }).getByRole('button', { name: /订/ }).last().tap()
  await button('提交订单').tap()
  await expect(page).toHaveURL(/payment\/pay|order3.0\/hotel\/detail/)
})

const webPages = {
  'hotel/detail/addressDetail?HotelId=321001': '导航',
  'index/iframeWeb?pageType=onlineService': '关闭在线客服',
  'car/index/index': '输入您的目的地',
}
for (const [address, button] of Object.entries(webPages)) {
  test(`in the oldest browser the web view draws ${address}`, async ({ page, signIn }) => {
    await signIn('traveller', `/pages/${address}`)
    await expect(page.frameLocator('iframe').getByRole('button', { name: button })).toBeVisible()
  })
}

test('in the oldest browser the other pages of the web view are drawn too', async ({ page, signIn }) => {
  await signIn('traveller')
  const texts = {
    'cancel.html': '行程有变，暂时不需要用车',
    'face_id.html': '开始识别',
    'onlinepay.html?productType=10': '订单已失效',
    'online_service_template.html': '订单列表',
  }
  for (const [address, text] of Object.entries(texts)) {
    await page.goto(`/hybrid/html/${address}`)
    await expect(page.getByText(text)).toBeVisible()
  }
})

base('a still older browser is told what to update, in the web view too', async ({ page }) => {
  await page.addInitScript(() => (CSS.supports = () => false))
  for (const address of ['/', '/hybrid/html/tc_car.html']) {
    await page.goto(address)
    await expect(page.getByRole('heading')).toHaveText('手机的浏览器版本太旧')
  }
})
