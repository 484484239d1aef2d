import { expect, people, test } from '../app'

test('a member signs in with a code and agrees on the way', async ({ page, service }) => {
  await page.goto('/')
  await page.getByLabel('手机号', { exact: true }).fill(people.traveller.phone)
  await page.getByRole('button', { name: '获取验证码' }).click()
  await expect(page.getByText(/^\d+s$/)).toBeVisible()
  await page.getByLabel('验证码', { exact: true }).fill(await service.smsCode())
  await page.getByRole('button', { name: '登录' }).click()
  await page.getByRole('button', { name: '同意' }).click()
  await expect(page).toHaveURL(/index3.0\/veldra\/index/)
})

test('a signed-in member opens a page', async ({ page, signIn }) => {
  await signIn('traveller', '/pages/hotel/index/index')
  await expect(page.getByRole('tab', { name: '海外' })).toBeVisible()
})
