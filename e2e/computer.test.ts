import { expect, test } from './app'

// With mouse and keyboard, as in the chat apps' windows on a computer.
test.use({ viewport: { width: 1280, height: 720 }, hasTouch: false, isMobile: false })

test('a mouse slides a cost aside and opens nothing; a click opens it', async ({ page, signIn }) => {
  await signIn('traveller', '/pages/expenseControl/costList')
  const cost = page.getByRole('listitem').first()
  const remove = cost.getByRole('button', { name: '删除' })
  await expect(async () => {
    const { x, y } = (await cost.boundingBox())!
    await page.mouse.move(x + 250, y + 40)
    await page.mouse.down()
    await page.mouse.move(x + 100, y + 42, { steps: 5 })
    await page.mouse.up()
    await expect(remove).toBeInViewport({ ratio: 1, timeout: 2000 })
  }).toPass()
  await remove.click()
  await page.getByRole('button', { name: '取消' }).click()
  await page.getByRole('listitem').nth(1).getByRole('button').first().click()
  await expect(page).toHaveURL(/editCost/)
})

test('a mouse swipes the home as soon as that stands', async ({ page, signIn }) => {
  await signIn('classic')
  await page.reload()
  const { x, y } = (await page.getByText('查看全部').boundingBox())!
  await page.mouse.move(x, y)
  await page.mouse.down()
  await page.mouse.move(x - 200, y, { steps: 5 })
  await page.mouse.up()
  // The next pane is the card's.
  await expect(page.getByText('您的企业暂未开通该项服务')).toBeVisible()
})

test('who can call nobody reads the number', async ({ page, signIn }) => {
  await signIn('traveller', '/pages/order3.0/hotel/detail?orderNo=H20260015')
  await page.getByRole('button', { name: '联系酒店' }).click()
  await expect(page.getByRole('alertdialog')).toContainText(/\d{3}-\d{3}/)
})

test('Enter signs in to the railway, and then only closes its refusal', async ({ page, signIn }) => {
  await signIn('traveller', '/pages/product2.0/train/login12306')
  await page.getByLabel('账号', { exact: true }).fill('rail_ok')
  await page.getByLabel('密码', { exact: true }).fill('wrong')
  await page.keyboard.press('Enter')
  const refusal = page.getByRole('alertdialog')
  await expect(refusal).toBeVisible()
  const sent: string[] = []
  page.on('request', request => sent.push(request.url()))
  await page.keyboard.press('Enter', { delay: 100 })
  await expect(refusal).toBeHidden()
  expect(sent.filter(address => address.endsWith('Train12306TravelerLogin'))).toEqual([])
})
