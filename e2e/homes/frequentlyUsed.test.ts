import { expect, test } from '../app'

test('often used entries unfold, are booked at a tap, and can be managed', async ({ page, context, signIn }) => {
  const frequentlyUsed = Array.from({ length: 6 }, (_, index) => ({
    id: index + 1,
    productType: 1,
    mainKey: 321001 + index,
    productName: `酒店${index + 1}`,
  }))
  await context.route('**/frequently/used/business/search', (route) => {
    const isHotel = route.request().postDataJSON().productType === 1
    return route.fulfill({ json: { code: '0000', data: isHotel ? { frequentlyUsed, frequentlySaw: frequentlyUsed.slice(0, 2) } : {} } })
  })
  await signIn('traveller', '/pages/demo')
  await page.getByRole('heading', { name: '常用', exact: true }).click()
  const hotels = page.getByRole('button', { name: /^酒店\d 订$/ })
  const more = page.getByRole('button', { name: '添加更多常用酒店' })
  await expect(hotels).toHaveCount(5)
  await expect(more).toBeHidden()
  await page.getByRole('button', { name: '查看更多' }).click()
  await expect(hotels).toHaveCount(6)
  await expect(more).toBeVisible()
  await expect(page.getByRole('button', { name: '去添加' })).toHaveCount(3)

  const manage = page.getByRole('button', { name: '常用管理' })
  await manage.click()
  await expect(page.getByRole('button', { name: '删除' })).toHaveCount(6)
  await expect(page.getByRole('heading', { name: '最近常看' })).toBeHidden()
  await manage.click()
  await hotels.first().click()
  await expect(page).toHaveURL(/hotelId=321001&bookType=1/)
})

test('the second half of a double tap spares what the first has uncovered', async ({ page, signIn, service }) => {
  const button = (name: string | RegExp) => page.getByRole('button', { name }).filter({ visible: true })
  await signIn('traveller', '/pages/index3.0/offenUsed/index?productType=7')
  await button('常用管理').tap()
  await button('编辑').first().tap()
  await button('编辑地点备注名').tap()
  await page.getByLabel('备注名称').fill('老地方')
  await service.refuse('frequently/used/business/edit', { message: '暂时无法保存' })
  // Waits until the sheet has come to rest.
  await button('确认').tap({ trial: true })
  const { x, y } = (await button('确认').boundingBox())!
  // The second tap would hit "删除".
  for (const _ of [1, 2]) await page.touchscreen.tap(x + 80, y + 20)
  await expect(page.getByText('暂时无法保存')).toBeVisible()
  await button('修改地点').tap()
  await expect(page.getByText('设置公司的地点')).toBeVisible()
})
