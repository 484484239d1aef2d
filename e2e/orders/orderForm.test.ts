import { endApp, expect, keptOfPages, test } from '../app'
import { openForm } from '../openForm'

test('an order against the rules needs a reason and an approver, and survives a lost reply', async ({ page, signIn, service }) => {
  const tap = (name: string) => page.getByRole('button', { name }).click()
  /** Refused, with the row that is to blame marked and in sight. */
  async function isRefused(message: string, row: string) {
    await tap('提交订单')
    await expect(page.getByText(message)).toBeVisible()
    const marked = page.locator('[data-missing]')
    await expect(marked).toContainText(row)
    await expect(marked).toBeInViewport({ ratio: 1 })
    await expect(marked).toHaveCSS('background-color', 'rgb(255, 243, 227)')
  }
  await page.setViewportSize({ width: 320, height: 568 })
  await signIn('traveller')
  await openForm(page, 321006, 1)
  await expect(page.getByText('请选择超规原因')).toBeAttached()
  await isRefused('请输入超规原因', '请选择超规原因')

  await tap('超规原因')
  await expect(page.getByText('周边有协议酒店时须优先预订：陈一鸣')).toBeVisible()
  await page.getByRole('radio', { name: '其他原因' }).click()
  await page.getByLabel('填写原因').fill('客户指定')
  await tap('确认')
  await expect(page.getByRole('button', { name: '超规原因 客户指定' })).toBeVisible()

  await tap('预订部门')
  await page.getByText('市场部').click()
  await expect(page.getByText('请自选审批人')).toBeVisible()
  await isRefused('请选择第（1）级审批人', '请自选审批人')
  await tap('请自选审批人')
  await page.getByText('沈青').click()
  await page.getByRole('button', { name: /确[认定]/ }).click()

  await service.fail('SubmitHotelOrder', { once: true })
  await tap('提交订单')
  await expect(page.getByText('订单可能已经生成')).toBeVisible()
  await tap('留在本页')
  await tap('提交订单')
  await expect(page.getByText('正在校验订单信息')).toBeVisible()
  await expect(page).toHaveURL(/order3\.0\/hotel\/detail\?orderNo=H/)
})

test('points pay a part of a private order', async ({ page, signIn }) => {
  await signIn('pointsSaver')
  await openForm(page, 321001, 0)
  await page.getByRole('button', { name: '积分抵扣' }).click()
  await page.getByRole('radio', { name: '本单最高可用1280积分，抵扣128元' }).click()
  await page.getByRole('button', { name: '明细' }).click()
  await expect(page.getByText('1280分 (-￥128)')).toBeVisible()
})

test('a reload while the order is under way leads to the order, not to a second one', async ({ page, signIn, service }) => {
  await signIn('traveller')
  await openForm(page, 321002, 0)
  await service.silence('SubmitHotelOrder')
  await Promise.all([page.waitForRequest(/SubmitHotelOrder/), page.getByRole('button', { name: '提交订单' }).click()])
  await page.reload()
  await expect(page.getByText('上次提交的订单可能已经生成')).toBeVisible()
  await page.getByRole('button', { name: '查看订单' }).click()
  await expect(page).toHaveURL(/triplist\?productType=1/)
})

test('entries outlive an app that the phone ends, and are judged again; a created order keeps nothing', async ({ page, signIn }) => {
  const button = (name: string | RegExp) => page.getByRole('button', { name })
  await signIn('traveller')
  await openForm(page, 321006, 1)
  await button('超规原因').click()
  await page.getByRole('radio', { name: '其他原因' }).click()
  await page.getByLabel('填写原因').fill('客户指定')
  await button('确认').click()
  await button('预订部门').click()
  await page.getByText('市场部').click()
  await button('请自选审批人').click()
  await page.getByText('沈青').click()
  await button(/确[认定]/).click()
  await page.getByLabel('手机号').fill('13900001111')

  await Promise.all([page.waitForRequest(/ValidateTravelStandard/), endApp(page)])
  await expect(button('超规原因 客户指定')).toBeVisible()
  await expect(button('预订部门')).toContainText('市场部')
  await expect(button('沈青')).toBeVisible()
  const [order] = await Promise.all([page.waitForRequest(/SubmitHotelOrder/), button('提交订单').click()])
  expect(order.postData()).toContain('13900001111')
  await expect(page).toHaveURL(/order3\.0\/hotel\/detail\?orderNo=H/)
  expect(await keptOfPages(page)).not.toContain('orderForm')
})
