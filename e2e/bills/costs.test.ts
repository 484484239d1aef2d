import { expect, test } from '../app'
import { openForm } from '../openForm'

test('a business stay is charged to a client and two projects, after its fields have failed once', async ({ page, signIn, service }) => {
  const tap = (name: string) => page.getByRole('button', { name }).click()
  await signIn('traveller')
  await service.fail('queryEnterpriseBelong', { once: true })
  await openForm(page, 321010, 1)
  await tap('费用归属没有加载出来')

  await tap('陈一鸣 日常差旅')
  await expect(page.getByRole('radio', { name: '日常差旅' })).toBeChecked()
  await page.getByRole('radio', { name: '客户项目' }).click()
  await tap('确认')
  await tap('提交订单')
  await expect(page.getByText('请填写陈一鸣的客户名称')).toBeVisible()
  await page.getByPlaceholder('请填写客户名称').fill('云栖设计')

  await tap('(选填)请选择项目中心')
  await page.getByRole('checkbox', { name: 'ERP升级' }).click()
  await tap('新增项目中心')
  await page.getByPlaceholder('请填写项目中心名称').fill('<b>新仓库</b>')
  await page.getByRole('dialog').getByRole('button', { name: '确认' }).click()
  await page.getByRole('checkbox', { name: '<b>新仓库</b>' }).click()
  await page.getByRole('button', { name: '确认' }).first().click()
  await expect(page.getByText('已选择（2）')).toBeVisible()

  const order = page.waitForRequest(/SubmitHotelOrder/)
  await tap('提交订单')
  const chosen = (...names: string[]) => ({ members: [{ items: names.map(selectName => ({ selectName })) }] })
  expect((await order).postDataJSON().CostCenterListV2)
    .toMatchObject([chosen('客户项目'), chosen('云栖设计'), chosen('ERP升级', '<b>新仓库</b>'), chosen('项目成本')])
  await expect(page).toHaveURL(/(orderNo|serialNo)=H/)
})

test('a finance reason is found by searching', async ({ page, signIn }) => {
  await signIn('traveller', '/components/financeWriteOrder/checkFinanceReason?productType=1&checkReasonId=502')
  await expect(page.getByRole('button', { name: '项目实施', pressed: true })).toBeVisible()
  await page.getByPlaceholder('搜索事由').fill('其他')
  await page.getByRole('button', { name: '其他公务' }).click()
  await expect(page).not.toHaveURL(/checkFinanceReason/)
})
