/*
 * Opens the cancel page of order H20260001 twice: once to cancel with a typed reason, and once
 * with an invented service answer, to see how much of its markup reaches the page.
 */
import { expect, test } from '../app'

test('a member cancels a hotel order in his own words', async ({ page, signIn }) => {
  await signIn('traveller', '/pages/hotel/orderCancel/orderCancel?SerialNo=H20260001&PayNode=1')
  await expect(page.getByText('03月18日 18:00前可免费取消')).toBeVisible()
  await page.getByRole('button', { name: '其他' }).click()
  await page.getByLabel('取消原因').fill('会议改期')
  // 会议改期 has four characters, hence 4 of 100.
  await expect(page.getByText('4/100')).toBeVisible()
  await page.getByRole('button', { name: '取消订单' }).click()
  await expect(page).not.toHaveURL(/orderCancel/)
})

test('of the service\'s markup only what texts need is drawn', async ({ page, context, signIn }) => {
  const Instruction = '<p style="position:fixed;color:red">免费'
    + '<img src="x" onerror="document.title=\'ran\'">'
    + '<script>document.title=\'ran\'</script><a href="javascript:alert(1)">取消</a></p>'
  // Has to be in place before the page asks for its instruction.
  await context.route('**/GetCancelPager', route => route.fulfill({ json: { Code: '0000', Data: { CancelInstruction: { Instruction } } } }))
  await signIn('traveller', '/pages/hotel/orderCancel/orderCancel?SerialNo=H20260001')
  await expect(page.getByText('免费取消')).toHaveCSS('position', 'static')
  // The paragraph's style, the script, the link and the image's handler are gone, while both texts
  // and the bare image stay.
  expect(await page.getByText('免费取消').innerHTML()).toBe('免费<img src="x">取消')
  // Either script would have changed the title to 'ran'.
  await expect(page).toHaveTitle('取消订单')
})
