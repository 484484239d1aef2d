import { expect, test } from '../app'

const employees = '/pages/index3.0/veldra/enterpriseEmployees'

test('a salesman adds an employee to one of his enterprises, and works for another one', async ({ page, signIn }) => {
  await signIn('sales')
  const opened = page.getByRole('button', { name: '开通企业数' }).first()
  await expect(opened).toContainText('25')
  await opened.click()
  await expect(page.getByText('12家')).toBeVisible()
  await page.getByRole('heading', { name: '东篱出版有限公司' }).scrollIntoViewIfNeeded()
  await expect(page.getByRole('heading', { name: '松间家居有限公司' })).toBeVisible()
  await page.goBack()

  await page.getByRole('button', { name: '添加员工' }).click()
  await page.getByRole('button', { name: '新增企业员工' }).click()
  await page.getByRole('button', { name: '所属公司' }).click()
  await page.getByRole('radio', { name: '江畔科技有限公司' }).click()
  await page.getByRole('button', { name: '确认' }).click()
  await page.getByLabel('姓名').fill('苏晴')
  await page.getByLabel('手机号码').fill('13900000099')
  await page.getByRole('button', { name: '确认' }).click()
  await expect(page.getByRole('heading', { level: 2 }).first()).toHaveText('苏晴')
  await expect(page.getByText('待确认')).toBeVisible()
  await page.goBack()

  await page.getByRole('button', { name: '切换企业' }).click()
  await page.getByRole('radio', { name: 'Veldra酒店集团' }).click()
  await page.getByRole('button', { name: '确认' }).click()
  await expect(opened).toContainText('18')
})

test('an employee who could not be saved is saved by a second try, once', async ({ page, signIn, service }) => {
  await signIn('approver', employees)
  await page.getByRole('button', { name: '新增企业员工' }).click()
  await page.getByLabel('姓名').fill('苏晴')
  await page.getByLabel('手机号码').fill('13900000099')
  await service.fail('RegisterCustomerInfo', { once: true })
  await page.getByRole('button', { name: '确认' }).click()
  await expect(page.getByText('员工可能已经生成')).toBeVisible()
  await page.getByRole('button', { name: '留在本页' }).click()

  const arrive = await service.slow('RegisterCustomerInfo')
  const save = page.getByRole('button', { name: '确认' })
  await save.click()
  await save.click({ force: true })
  await expect(page.getByText('保存中...')).toBeVisible()
  arrive()
  await expect(page.getByText('待确认')).toHaveCount(1)

  await page.getByPlaceholder('搜索企业员工').fill('罗一')
  await expect(page.getByRole('heading', { level: 2 })).toHaveText(['罗一舟'])
})
