import type { Page } from '@playwright/test'
import { expect, leaveInRecord, people, scriptOf, test } from '../app'
import { turnWheel } from '../atRest'
import { drag } from '../hotels'

// Just south of the railway station.
test.use({ permissions: ['geolocation'], geolocation: { longitude: 121.4505, latitude: 31.2475 } })

const inFrame = (page: Page) => page.frameLocator('iframe')
const button = (page: Page, name: string | RegExp) => inFrame(page).getByRole('button', { name }).last()
const text = (page: Page, text: string | RegExp) => inFrame(page).getByText(text).first()

test.beforeEach(async ({ page, signIn }) => {
  await signIn('traveller')
  await page.waitForFunction(() => JSON.parse(localStorage.settings).CustomerDepartmentList)
  const { CustomerDepartmentList, MemberInfo: { MemberId } } = await page.evaluate(() => JSON.parse(localStorage.settings))
  const { name: Name, phone: Phone } = people.traveller
  const { DepartmentId } = CustomerDepartmentList[0]
  const tcCarParams = { PayerType: 0, CarUseType: 3, DepartmentId, ContacterInfo: { Name, Phone } }
  await leaveInRecord(page, { ride: { MemberId, picksPlaces: true, tcCarParams } })
  await page.goto('/index.html#/pages/car/index/index')
  await expect(text(page, '公交站旁')).toBeVisible()
})

/** Sets the service's clock, and lets the next poll come. */
async function turnTo(page: Page, time: string) {
  await page.request.post('/desk/clock', { data: { now: `2026-03-16T${time}+08:00` } })
  await page.clock.fastForward(3500)
}

async function rideTo(page: Page, name: string) {
  await button(page, '输入您的目的地').click()
  await inFrame(page).getByLabel('您要去哪儿').fill(name)
  await button(page, new RegExp(`^${name}国际中心`)).click()
  await expect(text(page, /预估距离丨[\d.]+公里/)).toBeVisible()
}

async function callCars(page: Page) {
  await turnTo(page, '10:10:00')
  await button(page, '立即打车').click()
  await expect(text(page, '正在为您寻找呼叫')).toBeVisible()
}

test('"back" closes the place picker, then the prices, and only then the page', async ({ page }) => {
  // A step within the frame is no navigation of the page, for which `goBack` would wait.
  const back = () => page.evaluate(() => void setTimeout(() => history.back()))
  await button(page, '输入您的目的地').click()
  await expect(inFrame(page).getByLabel('您要去哪儿')).toBeVisible()
  await back()
  await expect(inFrame(page).getByLabel('您要去哪儿')).toBeHidden()

  await rideTo(page, '徐家汇')
  await back()
  await expect(button(page, '输入您的目的地')).toBeVisible()
  await expect(page).toHaveURL(/pages\/car\/index\/index/)
  await back()
  await expect(page).not.toHaveURL(/pages\/car\/index\/index/)
})

test('what did not come at a tap comes at the next', async ({ page }) => {
  async function tapTwice(part: string, opener: string, shown: string) {
    await page.route(await scriptOf(page, `hybrid/car/parts/${part}`), route => route.abort(), { times: 1 })
    await button(page, opener).click()
    await button(page, '稍后').click()
    await button(page, opener).click()
    await expect(text(page, shown)).toBeVisible()
  }
  await tapTwice('TimeSheet', '现在出发', '选择用车时间')
  await button(page, '确定').click()
  await button(page, '输入您的目的地').click()
  await tapTwice('CityList', '上海', '热门城市')
})

test('the start is dragged into a station, and the ride is followed to the cashier', async ({ page }) => {
  await expect(async () => {
    if (!await text(page, '请选择出发区域').isVisible()) await drag(page, [100, 200], [100, 300])
    await expect(text(page, '请选择出发区域')).toBeVisible({ timeout: 3000 })
  }).toPass()
  await turnWheel(inFrame(page).getByRole('option', { name: '上海站北广场' }))
  await button(page, '确认上车点').click()
  await expect(button(page, '上海站-P1停车场A区 上车')).toBeVisible()
  await rideTo(page, '徐家汇')

  await inFrame(page).getByRole('checkbox', { name: '￥2/份' }).click()
  await expect(text(page, /企业付20元 自付[\d.~]+元/)).toBeVisible()
  await callCars(page)
  await turnTo(page, '10:10:12')
  await expect(text(page, /距您/)).toBeVisible()
  await turnTo(page, '10:12:00')
  await expect(text(page, /\(需自付￥[\d.]+\)/)).toBeVisible()
  await button(page, '去支付').click()
  await expect(page).toHaveURL(/payment\/pay\/pay\?serialNo=C\d+&productType=7/)
})

test('a station that is being looked up at a reload asks for its set point after it', async ({ page, service }) => {
  await button(page, / 上车$/).click()
  await inFrame(page).getByLabel('您在哪儿上车').fill('虹桥国际机场')
  await service.silence('SearchGeocodeReGeo', { once: true })
  await button(page, /^虹桥国际机场/).click()
  await expect(button(page, '虹桥国际机场 上车')).toBeVisible()
  await page.reload()
  await expect(text(page, '请选择出发区域')).toBeVisible()
})

test('a ride is cancelled for a fee, with a reason', async ({ page }) => {
  await rideTo(page, '徐家汇')
  await callCars(page)
  await turnTo(page, '10:10:12')
  await button(page, '取消订单').click()
  await expect(text(page, '现在取消需支付5元')).toBeVisible()
  await button(page, '确定取消').click()
  await inFrame(page).getByRole('radio', { name: '联系不上司机' }).click()
  await button(page, '确认取消').click()
  await expect(button(page, '输入您的目的地')).toBeVisible()
})

test('a wait outlives a reload, and ends in a new order when nobody accepts', async ({ page }) => {
  await rideTo(page, '滴水湖')
  await callCars(page)
  await turnTo(page, '10:11:00')
  await page.reload()
  await expect(inFrame(page).getByRole('timer')).toHaveText(/^0[01]:\d\d$/)
  await turnTo(page, '10:15:20')
  await button(page, '重新下单').click()
  await expect(button(page, '立即打车')).toBeVisible()
})
