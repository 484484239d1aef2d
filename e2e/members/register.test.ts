import type { Page } from '@playwright/test'
import { textOfPicture } from '../../service/pictures/pictureCode'
import { expect, people, test } from '../app'

const phone = '13900000001'

const field = (page: Page, name: string) => page.getByRole('textbox', { name, exact: true })
const tap = (page: Page, name: string) => page.getByRole('button', { name }).click()

/** Reads the captcha's text from its picture. */
async function readPicture(page: Page) {
  const src = await page.getByAltText('看不清，换一张').getAttribute('src')
  await field(page, '图形验证码').fill(textOfPicture(src!.split('?v=')[1]))
}

test('a new enterprise registers in three steps, on a bad line and with a step back', async ({ page, service }) => {
  await page.goto('/')
  await tap(page, '新企业注册')
  await field(page, '企业名称').fill('松泉科技有限公司')
  await field(page, '手机号').fill(people.traveller.phone)
  await service.silence('CheckPhoneIsRegister')
  await tap(page, '下一步')
  await expect(page.getByText('验证中...')).toBeVisible()
  await page.goBack()
  await tap(page, '新企业注册')
  await service.recover()

  await field(page, '企业名称').fill('松泉科技有限公司')
  await field(page, '手机号').fill(people.traveller.phone)
  await tap(page, '下一步')
  await tap(page, '更换号码')
  await field(page, '手机号').fill(phone)
  await tap(page, '下一步')

  await expect(page.getByText(`短信验证码将发送至${phone}`)).toBeVisible()
  await tap(page, '返回')
  await expect(field(page, '企业名称')).toHaveValue('松泉科技有限公司')
  await tap(page, '下一步')
  await readPicture(page)
  await service.fail('SendVerificationCode', { once: true })
  await tap(page, '发送验证码')
  await expect(page.getByText('网络异常')).toBeVisible()
  await tap(page, '发送验证码')
  await expect(page.getByText(/^\d+s$/)).toBeVisible()
  await field(page, '短信验证码').fill(await service.smsCode())
  await tap(page, '下一步')

  await field(page, '真实姓名').fill('宋泉')
  await field(page, '新密码').fill('123456')
  await service.fail('HouseKeeperRegister', { once: true })
  await tap(page, '进入Norvant')
  await expect(page.getByText('网络异常')).toBeVisible()
  await expect(field(page, '真实姓名')).toHaveValue('宋泉')
  await tap(page, '进入Norvant')
  await expect(page).toHaveURL(/index3.0\/veldra\/index/)
  await expect(page.getByText('注册成功')).toBeVisible()
})

test('a forgotten password is reset with the code that the phone gets', async ({ page, service }) => {
  await page.goto('/#/pages/loginAndRegister/resetPassword/resetPassword1')
  await field(page, '手机号').fill(people.traveller.phone)
  await tap(page, '下一步')
  await expect(page.getByText(`短信验证码已发送至${people.traveller.phone}`)).toBeVisible()
  await expect(page.getByText(/^\d+s$/)).toBeVisible()
  await field(page, '短信验证码').fill('0000')
  await tap(page, '下一步')
  await expect(page.getByText('验证码错误或已失效')).toBeVisible()
  await field(page, '短信验证码').fill(await service.smsCode())
  await tap(page, '下一步')
  await field(page, '新密码').fill('654321')
  await tap(page, '重置密码')
  await expect(page).toHaveURL(/login\/login/)
})

test('a promoter\'s link makes a client, who can sign in', async ({ page, service }) => {
  await page.goto('/#/pages/extension/register?code=P88')
  await field(page, '姓名').fill('宋泉')
  await field(page, '手机号').fill(phone)
  await tap(page, '获取验证码')
  await expect(page.getByText('60s后可重发')).toBeVisible()
  await field(page, '短信验证码').fill(await service.smsCode())
  const arrive = await service.slow('HouseKeeperRegisterH5')
  await tap(page, '提交')
  await expect(page.getByText('注册中...')).toBeVisible()
  arrive()
  await expect(page.getByText('专属差旅顾问会在1个工作日内联系您。')).toBeVisible()

  await page.goto('/index.html')
  await field(page, '手机号').fill(phone)
  await tap(page, '获取验证码')
  await expect(page.getByText(/^\d+s$/)).toBeVisible()
})
