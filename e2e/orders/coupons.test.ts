import { expect, test } from '../app'
import { openForm } from '../openForm'

test('a coupon whose threshold is not reached is grey; another lowers the total, and none can be chosen', async ({ page, signIn }) => {
  const row = page.getByRole('button', { name: /^优惠券 / })
  const coupon = (name: string) => page.getByRole('listitem').filter({ hasText: name })
  const total = async () => Number((await page.getByText('总金额').textContent())!.replace(/[^\d.]/g, ''))
  await signIn('traveller')
  await openForm(page, 321010, 0)
  await expect(row).toContainText('￥30')
  const full = await total() + 30

  await row.click()
  await expect(coupon('满300元可用')).toContainText('订单金额不满足使用条件')
  await expect(coupon('满300元可用').getByRole('button', { name: '立即使用' })).toBeDisabled()
  await expect(coupon('酒店立减券')).toHaveAttribute('aria-current', 'true')
  await page.getByRole('button', { name: '不使用优惠券' }).click()
  await expect(row).toContainText('不使用')
  expect(await total()).toBe(full)

  await row.click()
  await page.getByRole('button', { name: '出行通用券的详情' }).click()
  await expect(page.getByRole('dialog')).toContainText('长期有效')
  await page.getByLabel('关闭').click()
  await expect(coupon('酒店立减券')).toHaveAttribute('aria-current', 'false')
  await coupon('出行通用券').getByRole('button', { name: '立即使用' }).click()
  await expect(row).toContainText('￥10')
  expect(await total()).toBe(full - 10)
})

test('coupons are claimed, and listed with all the others', async ({ page, signIn }) => {
  await signIn('traveller', '/pages/coupon/hotelCoupon')
  await page.getByRole('button', { name: '立即领取' }).click()
  await page.getByRole('button', { name: '知道了' }).click()
  await expect(page.getByText('酒店满减礼券')).toHaveCount(3)
  await page.getByText('点击加载更多').evaluate(end => end.scrollIntoView())
  await expect(page.getByRole('listitem')).toHaveCount(15)
  await page.getByRole('tab', { name: '商务优惠券' }).click()
  await expect(page.getByRole('listitem')).toHaveCount(3)
  await page.getByRole('button', { name: '优惠券历史' }).click()
  await expect(page.getByText('首单差旅券')).toBeVisible()
})
