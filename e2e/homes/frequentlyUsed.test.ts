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
