import type { Page } from '@playwright/test'
import { expect, test } from '../app'
import { turnWheel } from '../atRest'
import { openForm, openGiven } from '../openForm'

const onTop = (page: Page) => ({
  button: (name: string | RegExp) => page.getByRole('button', { name }).filter({ visible: true }).last(),
  tick: (name: string | RegExp) => page.getByRole('checkbox', { name }).filter({ visible: true }).first(),
})

test('a member chooses employees and a new outside person, up to the limit', async ({ page, signIn }) => {
  const { button, tick } = onTop(page)
  await signIn('traveller')
  const wantedTravellers = { chosen: [], maxCount: 3 }
  await openGiven(page, '/pages/common2.0/passenger/index?productType=5', { wantedTravellers }, '/pages/my/collection/collection')
  await page.getByLabel('搜索常用旅客').fill('张')
  await expect(tick('孙悦')).toBeHidden()
  await tick('张敏').click()
  await tick('张伟').click()
  await button(/^身份证/).click()
  await page.getByRole('radio', { name: '护照' }).click()
  await button('清空').click()
  await page.getByRole('tab', { name: '外部人员' }).click()

  await button('新增常用乘机人').click()
  await page.getByLabel('中/英姓名').fill('欧阳小明')
  await button('转为拼音').click()
  await expect(page.getByLabel('英文姓')).toHaveValue('OUYANG')
  await button(/^国籍/).click()
  await button('请输入国家或地区').click()
  await page.keyboard.type('zg')
  await button('中国香港').click()
  await button('添加证件').click()
  await page.getByRole('radio', { name: '回乡证' }).click()
  // Copied texts may come with marks that nobody sees.
  await page.getByLabel('证件号码').fill('\u202DH12345678\u202C')
  await button(/^有效期至/).click()
  await turnWheel(page.getByRole('option', { name: '2037年' }))
  await page.getByRole('dialog').getByRole('button', { name: '确认' }).click()
  await expect(button(/^有效期至/)).toContainText('2037-03-16')
  await page.getByLabel('手机号').fill('+86 139-1234-5678')
  await page.getByRole('navigation').getByRole('button', { name: '确认' }).filter({ visible: true }).click()

  await expect(page.getByText('XIAOMING/OUYANG')).toBeVisible()
  await tick('欧阳小明').click()
  await tick('刘洋').click()
  await expect(page.getByText('最多选择3人')).toBeVisible()
  await button('确认').click()
  const handed = () => page.evaluate(() => JSON.parse(sessionStorage.getItem('page below')!).drafts.travellers?.people)
  await expect.poll(handed).toMatchObject([
    { Name: '张敏', IdentityName: '护照' },
    { Name: '张伟' },
    { Name: '欧阳小明', IdentityNo: 'H12345678' },
  ])
})

test('two guests who need an application are both covered, and the booker chooses his approver', async ({ page, signIn }) => {
  const { button, tick } = onTop(page)
  await signIn('traveller')
  await openForm(page, 321001, 1)
  await button('选择房间1的入住人').click()
  await tick('陈一鸣').click()
  await tick('孙悦').click()
  await tick('钱程').click()
  await button('确认').click()

  await button(/^出差单/).click()
  await tick(/CC20260003/).click()
  await button('确定').click()
  await expect(page.getByText('钱程必须选择出差单')).toBeVisible()
  await tick(/CC20260004/).click()
  await button('确定').click()

  await button(/^预订部门/).click()
  await button(/^市场部$/).click()
  await button('请自选审批人').click()
  await page.getByRole('radio', { name: '沈青' }).click()
  await button('确定').click()
  await expect(button('沈青')).toBeVisible()
})
