import type { Page } from '@playwright/test'
import { homes } from '../../src/routes'
import { expect, test } from '../app'
import { atRest } from '../atRest'

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true }).filter({ visible: true })
const tab = (page: Page, name: string | RegExp) => page.getByRole('tab', { name }).filter({ visible: true })

test('home 3.0 reminds of an unpaid ride until it is paid, and unfolds the bill tools', async ({ page, signIn }) => {
  await signIn('rider')
  await expect(page).toHaveURL(/index3.0\/index/)
  await button(page, '立即支付').tap()
  await button(page, '确认支付').tap()
  await page.frameLocator('iframe').getByRole('button', { name: '确认付款' }).tap()
  await button(page, '返回首页').tap()
  await button(page, '申请、报销').tap()
  await expect(page.getByText('您有一笔用车订单待支付')).toBeHidden()
  await button(page, '发票识别').tap()
  await expect(button(page, '智能拍票')).toBeVisible()
})

test('without points: the first home with its two panes, and the way to a train search', async ({ page, signIn }) => {
  await signIn('classic')
  await expect(page.getByRole('tab')).toHaveText(['商务消费', '商务卡'])
  await expect(page.getByText('出行人：').first()).toBeVisible()
  await tab(page, '商务卡').tap()
  await button(page, '我知道了').tap()
  await button(page, '火车票').tap()
  await button(page, /03月16日/).tap()
  await button(page, /^3月18日/).tap()
  await expect(button(page, /03月18日 后天/)).toBeVisible()
})

test('the line index at one in the night: hotels at home and abroad, then a flight', async ({ page, context, signIn }) => {
  const now = '2026-03-17T01:00:00+08:00'
  await context.request.post('/desk/clock', { data: { now } })
  await context.clock.setSystemTime(now)
  const scripts: string[] = []
  page.on('request', request => scripts.push(request.url()))
  await signIn('classic', '/pages/product2.0/lineIndex?productType=1')

  await button(page, /03月17日 今天/).tap()
  await page.getByRole('dialog').getByRole('button', { name: /凌晨/ }).tap()
  await button(page, '3月17日 周二 今天').tap()
  await expect(button(page, /03月17日 今天凌晨/)).toBeVisible()
  await expect(page.getByText('当前已过0点，已选择今天凌晨6点前入住，中午离店')).toBeVisible()

  for (const name of ['价格/星级', '￥150-300', '四星/准五', '三星/准四', '确认']) await button(page, name).tap()
  await expect(button(page, '￥150-300/三星/准四、四星/准五')).toBeVisible()
  await button(page, '清除价格和星级').tap()
  await expect(button(page, '价格/星级')).toBeVisible()

  await tab(page, '国际').tap()
  for (const name of ['1间房 1成人', '增加房间数', '增加房间数']) await button(page, name).tap()
  await button(page, '增加成人数').first().tap()
  await button(page, '增加成人数').last().tap()
  await button(page, '确认').tap()
  await expect(button(page, '3间房 5成人')).toBeVisible()

  await tab(page, '国内').tap()
  expect(scripts.filter(address => /FlightSearchTab|TrainSearchTab|CarIndex/.test(address))).toEqual([])
  await tab(page, '机票').tap()
  for (const [side, city] of [['请选择出发地', '北京'], ['请选择目的地', '上海']] as const) {
    await button(page, side).tap()
    await button(page, city).first().tap()
    await expect(page).toHaveURL(/lineIndex/)
  }
  await button(page, '交换出发地和目的地').tap()
  await button(page, '查询').tap()
  await expect(page).toHaveURL(/flight\/list\?lineType=0/)
  await expect(page.getByText(/虹桥/).first()).toBeVisible()
})

test('the line index starts a ride for business, and asks a private rider only for his number', async ({ page, signIn }) => {
  await signIn('accountant')
  await button(page, '用车').tap()
  await button(page, '所属部门 财务部').tap()
  await page.getByText('市场部', { exact: true }).tap()
  await expect(button(page, '所属部门 市场部')).toBeVisible()
  await page.getByRole('radio', { name: '临时' }).tap()
  await page.getByPlaceholder('请填写用车事由').fill('拜访客户')
  await button(page, '开始用车').tap()
  await expect(page).toHaveURL(/pages\/car\/index\/index/)

  await page.goto('/index.html#/pages/product2.0/lineIndex?productType=7&istravelbussiness=0')
  await expect(page.getByPlaceholder('方便司机与您联系')).toBeVisible()
  await expect(page.getByText('用车场景')).toBeHidden()
})

test('home 2.0: four purposes, a search under an application, and offers near the phone', async ({ page, context, signIn }) => {
  await context.grantPermissions(['geolocation'])
  await context.setGeolocation({ latitude: 31.236, longitude: 121.505 })
  await signIn('applicant', '/pages/index2.0/index')
  await expect(page.getByRole('tablist').first().getByRole('tab')).toHaveText(['因公出行', '费用报销', '个人消费', '商务卡'])
  await button(page, '选择出差单，快速预订').tap()
  await button(page, /深圳展会布展/).tap()
  await expect(button(page, '深圳')).toBeVisible()

  await tab(page, '费用报销').tap()
  await expect(page.getByText('费用总览')).toBeVisible()
  await tab(page, '个人消费').tap()
  await expect(button(page, /上海\s*北京.*起/)).toBeVisible()
  await button(page, /更多上海优选酒店/).tap()
  await expect(page).toHaveURL(/hotel\/list\/list\?from-private-recommend/)
  await expect(button(page, /^上海 住/)).toBeVisible()
})

const allStyles = /assets\/pages-.*css/

for (const home of homes) {
  test(`${home} lacks no style before those of all pages have come`, async ({ page, signIn }) => {
    await signIn('applicant')
    let letThrough = () => {}
    const isLet = new Promise<void>(resolve => (letThrough = resolve))
    await page.goto('about:blank')
    await page.route(allStyles, route => isLet.then(() => route.continue()))
    await Promise.all([page.waitForRequest(allStyles), page.goto(`/#/${home}`, { waitUntil: 'domcontentloaded' })])
    await page.getByRole('button', { name: /查 询|行程/ }).first().waitFor()

    const ruled = () => page.evaluate(() =>
      [...document.styleSheets].flatMap(sheet => [...sheet.cssRules]).map(rule => rule.cssText).join())
    const selectors = await page.evaluate(() =>
      [...document.querySelectorAll('body *')].flatMap(({ classList }) => [...classList]).map(name => `.${CSS.escape(name)} `))
    const before = await ruled()
    letThrough()
    await page.waitForFunction(() => [...document.styleSheets].some(({ href }) => href?.includes('/pages-')))
    const after = await ruled()
    expect(selectors.filter(selector => after.includes(selector) && !before.includes(selector))).toEqual([])
  })
}

test('the second home keeps the place of the line with the travel application', async ({ page, signIn }) => {
  await signIn('applicant')
  let send = () => {}
  const isSent = new Promise<void>(resolve => (send = resolve))
  await page.route('**/assets/*.js', async (route) => {
    const response = await route.fetch()
    if ((await response.text()).includes('选择出差单，快速预订')) await isSent
    return route.fulfill({ response })
  })
  await page.goto('/index.html#/pages/index2.0/index')
  const search = page.getByRole('button', { name: '查 询' }).filter({ visible: true })
  await atRest(search)
  const { y } = (await search.boundingBox())!
  send()
  await expect(page.getByText('选择出差单，快速预订')).toBeVisible()
  expect((await search.boundingBox())!.y).toBeCloseTo(y, -1)
  // Further scripts are still being fetched ahead.
  await page.unrouteAll({ behavior: 'ignoreErrors' })
})
