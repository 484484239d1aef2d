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

test('who can call nobody reads the number', async ({ page, signIn }) => {
  await signIn('traveller', '/pages/order3.0/hotel/detail?orderNo=H20260015')
  await page.getByRole('button', { name: '联系酒店' }).click()
  await expect(page.getByRole('alertdialog')).toContainText(/\d{3}-\d{3}/)
})
