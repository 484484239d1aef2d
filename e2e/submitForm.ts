import { expect, type Page } from '@playwright/test'

/** Submits the order form on top, once it has its entries back and its checks behind it. Gives what it sends to the address. */
export async function submitForm(page: Page, address: string) {
  let isSent = false
  const sending = page.waitForRequest(request => request.url().endsWith(address)).finally(() => (isSent = true))
  const isRestoring = page.getByText('正在恢复已填写的内容')
  await expect(async () => {
    if (isSent) return
    await expect(isRestoring).toBeHidden()
    await page.getByRole('button', { name: '提交订单', exact: true }).filter({ visible: true }).first().click({ timeout: 3000 })
    await expect.poll(() => isSent, { timeout: 5000 }).toBe(true)
  }).toPass()
  return (await sending).postDataJSON()
}
