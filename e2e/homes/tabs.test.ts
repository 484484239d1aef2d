import { expect, test } from '../app'

test('tabs follow thumb and keyboard, a closed one says why, and the way back to the top is short', async ({ page, signIn }) => {
  await signIn('traveller', '/pages/demo')
  await page.getByRole('heading', { name: '标签与浮层' }).click()
  const tab = (name: string) => page.getByRole('tab', { name })

  await tab('国际酒店').tap()
  await expect(page.getByRole('tabpanel', { name: '国内酒店' })).toBeHidden()
  await tab('钟点房').tap()
  await expect(page.getByRole('status')).toHaveText('该功能暂未开放')
  await tab('钟点房').press('ArrowLeft')
  await page.keyboard.press('ArrowLeft')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('tabpanel', { name: '国内酒店' })).toBeVisible()
  await expect(tab('国内酒店')).toHaveAttribute('aria-selected', 'true')

  await page.getByText('舒心出行').scrollIntoViewIfNeeded()
  const back = page.getByRole('button', { name: '回到顶部' })
  await back.tap()
  await expect(back).toBeHidden()
  await expect(page.getByRole('slider')).toBeInViewport()
})
