import { endApp, expect, test } from '../app'
import { turnWheel } from '../atRest'

test.use({ permissions: ['geolocation'], geolocation: { longitude: 121.4737, latitude: 31.2304 } })

test('start, time and end chosen on the home\'s map card arrive on the car-hailing page', async ({ page, signIn }) => {
  const button = (name: string | RegExp) => page.getByRole('button', { name }).last()
  await signIn('pointsSaver', '/pages/index2.0/index?type=car')
  await button(/号\s?上车$/).tap()
  await page.getByPlaceholder('您在哪儿上车').fill('上海南')
  await button(/^上海南\s?站/).tap()
  await turnWheel(page.getByRole('option', { name: '上海南站北广场' }))
  await button('确认上车点').tap()
  await expect(button(/P1停车场A区\s?上车$/)).toBeVisible()

  await button('现在出发').tap()
  await turnWheel(page.getByRole('option', { name: /明天/ }))
  await page.getByRole('button', { name: '确认', exact: true }).tap()
  await expect(button('预约出发')).toBeVisible()
  // A touch on the map is no end of a swipe that began with an earlier tap.
  await page.getByRole('radio', { name: '出差用车' }).tap()
  await button('放大地图').tap()
  await button('确认上车点').tap()

  await button('输入你的目的地').tap()
  await page.getByPlaceholder('请输入终点').fill('陆家嘴')
  await button(/陆家嘴国际中心/).tap()
  await expect(page).toHaveURL(/pages\/car\/index\/index/)
  await expect(page.frameLocator('iframe').getByText('陆家嘴国际中心').first()).toBeVisible()
  await page.goBack()
  await expect(button('输入你的目的地')).toBeVisible()
})

for (const address of ['/pages/index2.0/index?type=car', '/pages/product2.0/lineIndex?productType=7&istravelbussiness=1']) {
  test(`a ride keeps the travel application that was picked for it when the phone ends the app (${address})`, async ({ page, signIn }) => {
    await signIn('applicant', address)
    const row = page.getByRole('button', { name: '出差申请' }).last().locator('..')
    await expect(row.getByText('上海-北京')).toBeVisible()
    await page.getByRole('button', { name: '出差申请' }).last().tap()
    // One traveller has one application: the one that was found is unticked first.
    for (const number of ['CC20261200001', 'CC20260002']) await page.getByText(number).tap()
    await page.getByRole('button', { name: '确定', exact: true }).tap()
    await expect(row.getByText('上海-深圳')).toBeVisible()
    await endApp(page)
    await expect(row.getByText('上海-深圳')).toBeVisible()
  })
}

test('DiDi is booked under a travel application and a city\'s rule', async ({ page, signIn }) => {
  await signIn('approver', '/pages/car/didi/index')
  await page.getByRole('radio', { name: '滴滴企业版' }).tap()
  await expect(page.getByText('上海-北京').first()).toBeVisible()
  await page.getByRole('button', { name: '开始用车' }).tap()
  await page.getByRole('button', { name: '去用车' }).first().tap()
  await page.frameLocator('iframe').getByRole('button', { name: '呼叫快车' }).tap()
  await expect(page.frameLocator('iframe').getByRole('button', { name: '取消订单' })).toBeVisible()
  await page.goBack()
  await page.goBack()
  await expect(page.getByRole('button', { name: /进行中的行程/ })).toBeVisible()
})

test('the home\'s tab offers every row that a finance system demands', async ({ page, signIn }) => {
  const button = (name: string | RegExp) => page.getByRole('button', { name }).last()
  await signIn('projectStaff', '/pages/index2.0/index?type=car')
  await expect(button(/号\s?上车$/)).toBeVisible()
  for (const [row, choice] of [['消费事由', '客户拜访'], ['项目中心', 'ERP升级'], ['费用归属部门', '项目部'], ['费用归属项目', '智慧园区一期']]) {
    await button('输入你的目的地').tap()
    await expect(page.getByRole('status').getByText(`请选择${row}`)).toBeVisible()
    await button(`请选择${row}`).tap()
    await page.getByRole('button', { name: choice, exact: true }).tap()
  }
  await button('输入你的目的地').tap()
  await expect(page.getByPlaceholder('请输入终点')).toBeVisible()
})

test('what is picked after the app was ended under the picker is on the home\'s tab', async ({ page, signIn }) => {
  await signIn('marketer', '/pages/index2.0/index?type=car')
  const row = page.locator('[data-row="成本中心"]').last().getByRole('button').last()
  await expect(row).toHaveText('日常差旅')
  await row.tap()
  await expect(page.getByRole('radio', { name: /^日常差旅/ })).toBeChecked()
  await page.reload()
  await page.getByRole('radio', { name: /^客户项目/ }).tap()
  await page.getByRole('button', { name: '确认' }).last().tap()
  await expect(row).toHaveText('客户项目')
})
