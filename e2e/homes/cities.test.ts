import { expect, test } from '../app'

test('a member finds a city by his position, by letter and by name; the chosen one is remembered', async ({ page, context, signIn }) => {
  await context.grantPermissions(['geolocation'])
  await context.setGeolocation({ latitude: 31.23, longitude: 121.47 })
  const address = '/pages/index2.0/carIndex/selectCity'
  await signIn('traveller', address)
  const city = (name: string) => page.getByRole('button', { name, exact: true })

  await expect(city('刷新位置')).toBeVisible()
  await expect(city('上海').first()).toBeInViewport()
  await city('W').click()
  await expect(city('武汉')).toBeInViewport()

  await page.getByPlaceholder('请输入城市名称').fill('沙')
  await expect(city('武汉')).toBeHidden()
  await city('长沙').click()
  await expect(page).not.toHaveURL(new RegExp(address))

  await signIn('traveller', address)
  await expect(page.getByText('历史记录')).toBeVisible()
  await expect(city('长沙').first()).toBeInViewport()
})
