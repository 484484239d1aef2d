import { expect, test } from '../app'

for (const [name, tabs] of [
  ['approver', [/首页/, /审批 *有待审批/, /出行管家/, /行程/, /我的/]],
  ['sales', [/首页/, /出行管家/, /切换企业/, /行程 *有异常订单/, /我的/]],
] as const) {
  test(`the ${name} finds the tabs of the role, with a red dot where something waits`, async ({ page, signIn }) => {
    await signIn(name)
    await expect(page.getByRole('navigation').getByRole('button')).toHaveText([...tabs])
  })
}

test('the own tab opens nothing, another one takes the place of the page, however fast the thumb', async ({ page, signIn }) => {
  await signIn('traveller')
  const tab = (name: string) => page.getByRole('navigation').getByRole('button', { name })
  const home = await page.locator('[data-route]').elementHandle()
  await tab('首页').tap()
  await tab('出行管家').tap()
  await page.getByRole('alertdialog').getByRole('button', { name: '取消' }).tap()
  expect(await home!.isVisible()).toBe(true)

  await tab('行程').evaluate((trips: HTMLElement) => [trips, trips.nextElementSibling as HTMLElement].forEach(tab => tab.click()))
  await expect(page).toHaveURL(/pages\/my/)
  await expect(page.locator('[data-route]')).toHaveCount(1)
})
