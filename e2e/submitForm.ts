import { expect, type Page } from '@playwright/test'

/** Submits the order form on top, once it has its entries back. Gives what it sends to the address. */
export async function submitForm(page: Page, address: string) {
  const sending = page.waitForRequest(request => request.url().endsWith(address))
  const isRestoring = page.getByText('正在恢复已填写的内容')
  await expect(async () => {
    await expect(isRestoring).toBeHidden()
    await page.getByRole('button', { name: '提交订单', exact: true }).filter({ visible: true }).first().click()
    expect(await isRestoring.isVisible()).toBe(false)
  }).toPass()
  return (await sending).postDataJSON()
}
