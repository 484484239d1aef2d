import type { Page } from '@playwright/test'
import { expect, people, test } from '../app'

const top = (page: Page) => page.locator('.kit-page:not(.kit-page--covered)')
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true })
const back = (page: Page) => button(page, '返回').tap()

async function logIn(page: Page, service: { smsCode(): Promise<string> }) {
  await top(page).getByLabel('手机号', { exact: true }).fill(people.consultant.phone)
  await button(page, '获取验证码').tap()
  await expect(page.getByText('发送成功')).toBeVisible()
  await top(page).getByLabel(/验证码$/).fill(await service.smsCode())
  await page.getByRole('checkbox').tap()
  await button(page, '登录').tap()
  await expect(page).not.toHaveURL(/login/)
}

async function switchTo(page: Page, enterprise: string, department: string) {
  await button(page, '个人信息').tap()
  await button(page, '切换企业').tap()
  await page.getByRole('radio', { name: enterprise }).tap()
  await expect(top(page).getByText(department)).toBeVisible()
  await back(page)
}

test('the My tab follows the member through his enterprises, and a new password', async ({ page, service }) => {
  await page.goto('/#/pages/loginAndRegister/login/login')
  await logIn(page, service)
  await button(page, '我的').tap()
  await expect(page.getByRole('heading', { name: '您好，陆知行' })).toBeVisible()
  await button(page, '￥4960.1 本月消费').tap()
  await expect(page.getByRole('dialog').getByRole('listitem').first()).toHaveText('酒店￥2376')
  await page.getByRole('dialog').getByRole('button', { name: '关闭' }).tap()

  await button(page, '差旅标准').tap()
  for (const [name, card] of Object.entries({ 酒店: '国际酒店', 机票: '国内机票', 火车票: '火车票', 用车: '加班用车', 外卖: '差旅用餐' })) {
    await page.getByRole('tab', { name }).tap()
    await expect(page.getByRole('heading', { name: card })).toBeVisible()
  }
  await back(page)

  await button(page, '1280 我的积分').tap()
  await page.getByRole('tab', { name: '已使用' }).tap()
  await expect(top(page).getByRole('listitem')).toHaveText([/外卖抵扣.*-40/, /用车抵扣.*-60/])
  await back(page)

  await expect(button(page, '我的差补')).toBeVisible()
  await switchTo(page, '北辰工程有限公司', '工程部')
  await expect(button(page, '-30 我的积分')).toBeVisible()
  await expect(button(page, '我的差补')).toHaveCount(0)

  await switchTo(page, '长宁贸易有限公司', '采购部')
  await expect(top(page).getByText('￥8000').first()).toBeVisible()
  await page.getByRole('tab', { name: '下月预算' }).tap()
  await expect(page.getByText('暂未配置个人预算限额')).toBeVisible()

  await button(page, '个人信息').tap()
  await button(page, '修改密码').tap()
  const passwords = { 旧密码: '123456', 新密码: 'spring-26', 确认密码: 'spring-26' }
  for (const [label, text] of Object.entries(passwords)) await page.getByLabel(label).fill(text)
  await button(page, '提交').tap()
  await button(page, '确认').tap()
  await logIn(page, service)
})

test('a membership is bound by SMS code and unbound; a new mobile number is bound', async ({ page, signIn, service }) => {
  async function prove(phone: string) {
    await top(page).getByLabel('手机号', { exact: true }).fill(phone)
    await button(page, '发送验证码').tap()
    await expect(page.getByText('发送成功')).toBeVisible()
    await top(page).getByLabel('验证码').fill(await service.smsCode())
  }

  await signIn('pointsSaver', '/pages/my2.0/index/integral')
  await button(page, '查看更多').tap()
  const meituan = top(page).getByRole('listitem').filter({ hasText: '美团' })
  await meituan.getByRole('button', { name: '立即绑定' }).tap()
  await prove('13912345678')
  await page.getByRole('checkbox').tap()
  await button(page, '绑定').tap()
  await button(page, '绑定其他会员').tap()
  await expect(meituan).toContainText('已绑定')
  await meituan.getByRole('button', { name: '解除绑定' }).tap()
  await page.locator('.kit-modal').getByRole('button', { name: '解除绑定' }).tap()
  await expect(meituan).toContainText('未绑定')

  await page.goto('/#/pages/my/modifyMobileNumber/index')
  await prove('13987654321')
  await button(page, '绑定').tap()
  await expect(page).not.toHaveURL(/modifyMobileNumber/)
  await page.goto('/index.html#/pages/my2.0/userInfo/userInfo')
  await expect(page.getByText('13987654321')).toBeVisible()
})
