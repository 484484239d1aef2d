import type { Page, Request } from '@playwright/test'
import { expect, leaveInRecord, test } from '../app'
import { unfoldRoom } from '../atRest'

test.use({ permissions: ['geolocation'], geolocation: { longitude: 121.4737, latitude: 31.2304 } })

const tap = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).filter({ visible: true }).last().tap()

async function rideTo(page: Page, name: string) {
  await page.getByPlaceholder('您在哪儿下车').fill(name)
  await tap(page, new RegExp(`^${name}国际中心`))
  await expect(page.getByRole('button', { name: /^呼叫/ })).toBeVisible()
}

async function chooseDepartment(page: Page, name: string) {
  await tap(page, /^所属部门/)
  await page.getByText(name, { exact: true }).filter({ visible: true }).tap()
  await expect(page.getByRole('button', { name: /^所属部门/ }).filter({ visible: true })).toContainText(name)
}

/** What an order says once it goes out. */
async function sent(page: Page, address: string, go: () => Promise<void>) {
  const isOrder = (request: Request) => request.method() === 'POST' && request.url().endsWith(address)
  const [order] = await Promise.all([page.waitForRequest(isOrder), go()])
  return order.postDataJSON()
}

/** Between the choice of a department and the call. */
const detours: Record<string, (page: Page) => Promise<void>> = {
  async 'another destination'(page) {
    await tap(page, '返回')
    await tap(page, '您的目的地')
    await rideTo(page, '徐家汇')
  },
  async 'a look at DiDi\'s form, where another department is chosen'(page) {
    await page.getByText('滴滴打车').tap()
    await chooseDepartment(page, '行政部')
    await page.getByText('极速打车').tap()
  },
}

for (const [name, detour] of Object.entries(detours)) {
  test(`a ride is charged to the chosen department after ${name}`, async ({ page, signIn }) => {
    await signIn('pointsSaver', '/pages/product3.0/car/index/index')
    await expect(page.getByText('拖到小蓝点')).toBeVisible()
    await tap(page, '您的目的地')
    await rideTo(page, '陆家嘴')
    await tap(page, '完善差旅信息')
    await chooseDepartment(page, '市场部')
    await tap(page, '确认')
    await detour(page)
    const order = await sent(page, 'SubmitOrderNew', () => tap(page, /^呼叫/))
    expect(order).toMatchObject({ DepartmentId: 12, IsTravelBussiness: 1 })
  })
}

test('the rows of the travel information come all at once, so that none moves under the finger', async ({ page, service, signIn }) => {
  const arrive = await service.slow('queryEnterpriseBelong')
  await signIn('pointsSaver', '/pages/product3.0/car/index/index')
  await expect(page.getByText('拖到小蓝点')).toBeVisible()
  await tap(page, '您的目的地')
  await rideTo(page, '陆家嘴')
  await tap(page, '完善差旅信息')
  const sheet = page.getByRole('dialog', { name: '完善差旅信息' })
  await expect(sheet.getByRole('status')).toBeVisible()
  await expect(sheet.getByRole('button', { name: /^所属部门/ })).toBeHidden()
  arrive()
  await expect(sheet.getByRole('button', { name: /^所属部门/ })).toBeVisible()
  await expect(sheet.getByText('成本中心', { exact: true })).toBeVisible()
})

test('a travel application leaves the department of a DiDi ride as it was chosen', async ({ page, signIn }) => {
  // In the days of his application.
  await page.request.post('/desk/clock', { data: { now: '2026-03-19T10:00:00+08:00' } })
  await page.clock.setSystemTime('2026-03-19T10:00:00+08:00')
  await signIn('pointsSaver', '/pages/product3.0/car/index/index')
  await page.getByText('滴滴打车').tap()
  await expect(page.getByText('北京客户拜访')).toBeVisible()
  await chooseDepartment(page, '市场部')
  await tap(page, /^出差申请/)
  await expect(page.getByRole('checkbox', { name: /CC2026\d*0001/ })).toBeChecked()
  await tap(page, /^确/)
  await expect(async () => {
    // The cost fields count as loaded a moment after they show.
    if (!page.url().includes('checkUseType')) await page.getByRole('button', { name: '开始打车' }).tap({ timeout: 2000 })
    await expect(page).toHaveURL(/checkUseType/, { timeout: 500 })
  }).toPass()
  expect(await sent(page, '/SubmitOrder', () => tap(page, '去用车'))).toMatchObject({ DepartmentId: 12 })
})

test('a ride from the home is charged to its own department, whatever a hotel form has been given since', async ({ page, signIn }) => {
  await signIn('pointsSaver')
  await leaveInRecord(page, { HotelSearchData: { CityId: '5_321', CityName: '上海', Date: ['2026-03-17', '2026-03-19'] } })
  await page.goto('/index.html#/pages/index2.0/index?type=car')
  await expect(page.getByRole('button', { name: /号\s?上车$/ })).toBeVisible()
  await chooseDepartment(page, '研发部')

  await page.getByText('酒店', { exact: true }).first().tap()
  await tap(page, /^查\s?询$/)
  await page.getByText(/江畔花园酒店|青禾旅舍/).filter({ visible: true }).first().tap()
  const room = page.getByRole('listitem', { name: '大床房', exact: true })
  await unfoldRoom(room)
  await room.getByRole('button', { name: /订/ }).last().tap()
  await tap(page, /^预订部门/)
  await page.getByText('行政部', { exact: true }).tap()
  await expect(page.getByRole('button', { name: /^预订部门/ })).toContainText('行政部')
  for (const address of [/hotel\/detail/, /hotel\/list/, /index2.0/]) {
    await page.goBack()
    await expect(page).toHaveURL(address)
  }

  await page.getByText('用车', { exact: true }).first().tap()
  await tap(page, '输入你的目的地')
  await page.getByPlaceholder('请输入终点').fill('陆家嘴')
  const checking = page.waitForRequest(/ValidTravelStandard/)
  await tap(page, /陆家嘴国际中心/)
  expect(new URLSearchParams((await checking).postData()!).get('DepartmentId')).toBe('13')
})
