// The main roads on the smallest phone, with a screen reader's needs, and with the keyboard open.
import AxeBuilder from '@axe-core/playwright'
import type { Page } from '@playwright/test'
import type { PersonName } from '../service/subjects/members/people'
import { expect, people, test } from './app'
import { unfoldRoom } from './atRest'
import { walkWholeTrip, whereabouts } from './wholeTrip'

const smallPhone = { width: 320, height: 568 }
const aboveKeyboard = { width: 390, height: 480 }

test.use({ ...whereabouts, viewport: smallPhone, actionTimeout: 30_000 })

const topPage = (page: Page) => page.locator('.kit-page:not(.kit-page--covered)')

/** The brand's blue, the prices' red, the hotels' gold and the grey of a list's end are given, though short of 4.5 : 1. */
const houseColours = ['#057bff', '#fa2c2c', '#bb8352', '#777777']
const isHouseColour = ({ fgColor, bgColor }: { fgColor: string, bgColor: string }) =>
  houseColours.includes(fgColor === '#ffffff' ? bgColor : fgColor)

async function axeFaults(page: Page) {
  // The legacy mode needs no second tab, and reads frames of the app's own origin all the same.
  const { violations } = await new AxeBuilder({ page }).setLegacyMode().options({ resultTypes: ['violations'] })
    .exclude('.kit-page--covered').analyze()
  return violations.filter(({ impact }) => impact === 'serious' || impact === 'critical').flatMap(({ id, nodes }) => nodes
    .filter(({ any }) => id !== 'color-contrast' || !isHouseColour(any[0]!.data))
    .map(({ html, failureSummary }) => `${id}: ${html}\n${failureSummary}`))
}

/** Texts and controls that reach over the screen's edge, other than in what scrolls, swipes or docks sideways. */
const overflowing = (page: Page) => page.evaluate(() => {
  const moving = '.overflow-x-auto, .van-swipe, .van-swipe-cell, .van-notice-bar, .leaflet-container, .fixed[aria-label=出行管家]'
  return [...document.querySelectorAll('#app *')].filter((element) => {
    const hasText = [...element.childNodes].some(node => node instanceof Text && node.data.trim())
    if (!hasText && !element.matches('button, input, textarea')) return false
    if (!element.checkVisibility({ visibilityProperty: true })) return false
    const { left, right } = element.getBoundingClientRect()
    return (left < -1 || right > document.documentElement.clientWidth + 1) && !element.closest(moving)
  }).map(element => `over the edge: ${element.outerHTML.slice(0, 200)}`)
})

async function inspect(page: Page) {
  await expect(topPage(page).locator('.animate-pulse, [aria-busy=true]').filter({ visible: true })).toHaveCount(0)
  // Half-faded text has another contrast.
  await expect.poll(() => page.evaluate(() => document.getAnimations()
    .some(({ effect, playState }) => playState === 'running' && Number(effect?.getComputedTiming().endTime) < 1000))).toBe(false)
  // A toast or a late reply may change the page while it is read.
  await expect.soft.poll(async () => [...await overflowing(page), ...await axeFaults(page)], { message: page.url(), timeout: 30_000 })
    .toEqual([])
}

/** Each field can be seen while it is written in, and the form can be sent without closing the keyboard. */
async function expectRoomToType(page: Page, submit: string) {
  await page.setViewportSize(aboveKeyboard)
  for (const field of await topPage(page).getByRole('textbox', { disabled: false }).all()) {
    await field.focus()
    await expect.soft.poll(() => field.evaluate((element) => {
      const { x, y, width } = element.getBoundingClientRect()
      return document.elementFromPoint(x + width / 2, y + 8) === element ? '' : element.outerHTML
    }), { message: 'nothing covers the field', timeout: 3000 }).toBe('')
  }
  const button = topPage(page).getByRole('button', { name: submit, exact: true }).last()
  await button.scrollIntoViewIfNeeded()
  await expect(button).toBeInViewport({ ratio: 0.99 })
  await page.setViewportSize(smallPhone)
}

/** A button's name, or something else to do. */
type Step = string | RegExp | ((page: Page) => Promise<unknown>)
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true }).filter({ visible: true }).last()
const back: Step = page => page.goBack()
const typing = (submit: string): Step => page => expectRoomToType(page, submit)
const nth = (index: number, name: string): Step => page => page.getByRole('button', { name, exact: true }).nth(index).tap()
const cities = ['请选择出发地', nth(0, '上海'), '请选择目的地', nth(0, '北京')]
/** The middle of a row is its timetable. */
const train: Step = page => button(page, 'G2次').tap({ position: { x: 30, y: 30 } })
const room: Step = page => unfoldRoom(page.getByRole('listitem', { name: '大床房', exact: true }))
const rate: Step = page => page.getByRole('listitem', { name: '标准价' }).getByRole('button', { name: /订/ }).last().tap()
const cabin: Step = page => page.getByRole('group', { name: /￥620/ }).getByRole('button', { name: '订' }).last().tap()
/** Sets the service's clock, by which a ride moves. */
const at = (time: string, text = '呼叫3种车型'): Step => async (page) => {
  await page.request.post('/desk/clock', { data: { now: `2026-03-16T${time}` } })
  await expect(topPage(page).getByText(text).first()).toBeVisible()
}

const roads: Record<string, [member: PersonName | null, address: string, ...steps: Step[]]> = {
  'signing in': [null, '/', typing('登录')],
  'the newest home': ['pointsSaver', ''],
  'the first home': ['classic', ''],
  'the tabs': ['traveller', '', '行程', '审批', '我的'],
  'a hotel': ['traveller', '/pages/product3.0/hotel/index/index', '查 询', '位置区域', '更多筛选', '更多筛选', /^鹿野酒店（上海人民广场店）/,
    '1间·1人', back, room, rate, typing('提交订单'), '明细', back, '选择房间1的入住人'],
  'a flight': ['traveller', '/pages/product3.0/integratedTraffic/index', ...cities, '查询', /^3月17日/, /^筛选/, back, /HU7604/, cabin,
    typing('提交订单'), '明细'],
  'a train': ['traveller', '/pages/product3.0/integratedTraffic/index?productType=6', ...cities, '查询', /^3月17日/, /^筛选/, back,
    'G2时刻表', back, train, nth(1, '订'), typing('提交订单'), '明细', back, '添加乘车人'],
  'a car': ['traveller', '/pages/product3.0/car/index/index', '您的目的地', page => page.getByRole('textbox').last().fill('虹桥'),
    /^虹桥国际机场 闵行区/, at('10:10:00'), '呼叫3种车型', at('10:10:12', '王师傅'), at('10:12:00', '一口价￥49.1')],
  'a ride to pay': ['rider', '', '查看订单'],
  'a train\'s order': ['owner', '/pages/order3.0/train/detail?orderNo=T20260401', '退票'],
  'a flight\'s order': ['owner', '/pages/order3.0/flight/detail?orderNo=F20260301'],
  'a travel application': ['voyager', '', '出差申请', typing('提交'), /^开始时间/],
  'a cost': ['voyager', '', /未报销$/, '添加费用', back, /快递邮寄/, typing('保存')],
  'an invoice\'s title': ['accountant', '/pages/invoice/title/addTitle', typing('保存')],
  'an invoice\'s address': ['accountant', '/pages/invoice/address/addAddress', typing('保存')],
  'a claim': ['voyager', '', /未报销$/, '选择', page => page.getByRole('checkbox').first().tap(), '创建报销单', '差旅报销单', typing('提交')],
}

for (const [name, [member, address, ...steps]] of Object.entries(roads)) {
  test(`for everybody: ${name}`, async ({ page, signIn }) => {
    test.slow()
    let calls = 0
    page.on('request', () => calls++)
    page.on('requestfinished', () => calls--)
    page.on('requestfailed', () => calls--)
    async function settle() {
      await topPage(page).locator('main > *').first().waitFor({ state: 'attached' })
      for (let round = 0; round < 2; round++) {
        await page.waitForTimeout(250)
        await expect.poll(() => calls).toBeLessThanOrEqual(0)
      }
    }
    await (member ? signIn(member, address) : page.goto(address))
    // Calls that a new load of the app has cut short never end.
    await page.waitForLoadState('networkidle')
    calls = 0
    for (const step of [() => Promise.resolve(), ...steps]) {
      await (typeof step === 'function' ? step(page) : button(page, step).tap())
      await settle()
      if (step !== back) await inspect(page)
    }
  })
}

test('a keyboard that lies over the page, as on an iPhone, leaves the submit bar above it', async ({ page, signIn }) => {
  await signIn('voyager')
  await button(page, '出差申请').tap()
  await page.getByRole('textbox', { name: '出差事由' }).focus()
  const show = (height: number, offsetTop: number) => page.evaluate((view) => {
    for (const [key, value] of Object.entries(view)) Object.defineProperty(visualViewport, key, { value, configurable: true })
    visualViewport!.dispatchEvent(new Event('resize'))
  }, { height, offsetTop })
  const lowerEdge = () => button(page, '提交').evaluate(element => element.getBoundingClientRect().bottom)
  const before = await lowerEdge()
  await show(smallPhone.height - 260, 40)
  expect(await lowerEdge()).toBeCloseTo(before - 260 + 40, 0)
  await show(smallPhone.height, 0)
  expect(await lowerEdge()).toBe(before)

  await page.goto('/index.html#/pages/product3.0/car/index/index')
  await button(page, '设置').tap()
  const sheet = page.getByRole('dialog', { name: /^设置.+的地点$/ })
  await expect(sheet.getByRole('textbox')).toBeVisible()
  await show(smallPhone.height - 260, 0)
  await expect.poll(async () => (await sheet.boundingBox())!.y, 'the sheet leaves some of the page').toBeGreaterThan(20)
})

test('for everybody: the whole trip', async ({ browser, context, page, signIn }) => {
  test.setTimeout(600_000)
  const hisPhone = await browser.newContext({ storageState: { cookies: await context.cookies(), origins: [] } })
  await hisPhone.clock.install({ time: '2026-03-16T10:00:00+08:00' })
  const approver = await hisPhone.newPage()
  const members: { phone: string, backLoginToken: string }[] = await (await context.request.get('/desk/members')).json()
  const { backLoginToken } = members.find(({ phone }) => phone === people.supervisor.phone)!
  await approver.goto(`/#/pages/index2.0/start?backlogintoken=${backLoginToken}`)
  await signIn('voyager')

  // Each page and each popup once.
  const seen = new Set<string>()
  await walkWholeTrip(page, approver, async (one) => {
    const popups = await one.getByRole('dialog').evaluateAll(all => all.map(popup => popup.ariaLabel))
    const view = [await topPage(one).getAttribute('data-route'), ...popups].join()
    if (!seen.has(view)) await inspect(one)
    seen.add(view)
  })
  await hisPhone.close()
})
