import { endApp, expect, test } from '../app'

test('after the phone has ended the app, a list has its tab, and the words that it was searched for', async ({ page, signIn }) => {
  await signIn('traveller', '/pages/expenseControl/expenseBillList')
  const words = page.getByPlaceholder('搜索单号/事由及描述').filter({ visible: true })
  const bills = page.getByRole('main').last()
  await page.getByRole('button', { name: '查看已完成单据' }).click()
  await words.fill('没有这张单据')
  await expect(bills).toContainText('暂无')
  await endApp(page)
  await expect(words).toHaveValue('没有这张单据')
  await expect(page.getByRole('button', { name: '查看未完成单据' })).toBeVisible()
  await expect(bills).toContainText('暂无')
  await page.getByRole('button', { name: '清空' }).click()
  await expect(bills).not.toContainText('暂无')
})
