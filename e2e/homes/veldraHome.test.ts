import { expect, test } from '../app'
import { turnWheel } from '../atRest'

test.beforeEach(async ({ context }) => {
  await context.grantPermissions(['geolocation'])
  await context.setGeolocation({ latitude: 31.236, longitude: 121.505 })
})

test('a salesman sees hotels and rewards, and orders rides for the hotel group alone', async ({ page, signIn }) => {
  await signIn('sales')
  await expect(page.getByRole('button', { name: '添加员工' })).toBeVisible()
  await page.getByRole('button', { name: '用车' }).click()
  await expect(page.getByText('不能代订用车')).toBeVisible()
  await page.getByRole('button', { name: '知道了' }).click()

  const records = page.getByRole('listitem')
  await expect(page.getByText('￥86,420')).toBeVisible()
  await expect(records).toHaveCount(10)
  await records.last().scrollIntoViewIfNeeded()
  await page.mouse.wheel(0, 500)
  await expect(records).toHaveCount(12)

  await page.getByRole('button', { name: '选择年月' }).click()
  await turnWheel(page.getByRole('option', { name: '02', exact: true }))
  await page.getByRole('button', { name: '确定' }).click()
  await expect(page.getByText('2026-02')).toBeVisible()
  await expect(records).toHaveCount(5)

  await page.getByRole('button', { name: '切换企业' }).click()
  await page.getByRole('radio', { name: 'Veldra酒店集团' }).click()
  await page.getByRole('button', { name: '确认' }).click()
  await expect(page.getByText('2026-02')).toBeVisible()
  await expect(records).toHaveCount(0)
  await page.getByRole('button', { name: '用车' }).click()
  await expect(page).toHaveURL(/car\/index\/index/)
})

test('an employee books at a tap, and asks for a trip made to measure', async ({ page, signIn }) => {
  await signIn('traveller')
  await expect(page.getByRole('heading', { name: '附近门店' })).toBeVisible()
  await expect(page.getByRole('button', { name: '添加员工' })).toBeHidden()
  await page.getByRole('button', { name: '徐汇林荫酒店' }).click()
  await expect(page).toHaveURL(/hotel\/writeOrder\/writeOrder\?hotelId=321009&bookType=1/)
  await page.goBack()

  await page.getByRole('button', { name: '团建' }).click()
  await page.getByRole('button', { name: '帮我定制' }).click()
  await expect(page.getByText('客服热线400-000-1004')).toBeVisible()
})

test('without a network what is known from last time stands', async ({ page, service, signIn }) => {
  await signIn('traveller')
  const hotel = page.getByRole('button', { name: '徐汇林荫酒店' })
  await expect(hotel).toBeVisible()
  await service.fail()
  await page.reload()
  await expect(hotel).toBeVisible()
  await expect(page.getByRole('heading', { name: '附近门店' })).toBeHidden()
  await expect(page.getByRole('button', { name: '直接预订' })).toBeEnabled()
})
