import type { Page } from '@playwright/test'
import { railPassword } from '../../service/subjects/railAccounts/accounts'
import { endApp, expect, people, test } from '../app'

function handsOn(page: Page) {
  const top = page.locator('.kit-page:not(.kit-page--covered)')
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).filter({ visible: true }).last()
  async function enterCode(code: string) {
    await top.getByLabel('手机号').fill(people.traveller.phone)
    await top.getByLabel('验证码').fill(code)
    await button('完成核验').tap()
  }
  return { top, button, enterCode }
}

test('the transfers appear after a sign-in by SMS', async ({ page, signIn, service }) => {
  const { top, button, enterCode } = handsOn(page)
  await signIn('traveller', '/pages/product3.0/integratedTraffic/index?productType=6')
  // The city comes first, also where its name stands again further down.
  for (const name of ['请选择出发地', '上海', '请选择目的地', '北京', '查询', /^3月17日/]) {
    await top.getByRole('button', { name, exact: true }).first().tap()
  }
  await page.getByRole('tab', { name: '中转火车' }).tap()
  // A pinyin keyboard leaves thin blanks in a word that was not chosen.
  await top.getByLabel('账号', { exact: true }).focus()
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Input.imeSetComposition', { text: 'rail\u2006_sms', selectionStart: 9, selectionEnd: 9 })
  await devtools.send('Input.insertText', { text: 'rail\u2006_sms' })
  await top.getByLabel('密码', { exact: true }).fill(railPassword)
  await button('登录').tap()
  await expect(page).toHaveURL(/valid_login12306/)
  await enterCode(await service.smsCode())
  await expect(button(/^\w+转\w+ /)).toBeVisible()
  expect(await page.evaluate(() => JSON.stringify([localStorage, sessionStorage, history.state]))).not.toContain(railPassword)
})

test('after a sign-in by code a passenger is added and verified, and two are picked', async ({ page, signIn, service }) => {
  const { top, button, enterCode } = handsOn(page)
  await signIn('traveller', '/pages/train/account12306/account12306List')
  await top.getByPlaceholder('搜索所属人姓名').fill('林')
  await expect(top.getByRole('listitem')).toHaveCount(1)
  await button(/rail_sms/).tap()
  await button('登 录').tap()
  await expect(page).toHaveURL(/valid_login12306/)
  await enterCode(await service.smsCode())
  await expect(page).toHaveURL(/account12306List/)

  await page.goto('/#/pages/train/passenger12306/passenger12306')
  await top.getByRole('checkbox', { name: '张敏' }).tap()
  await button('未添加至12306，点击添加').tap()
  await expect(top.getByLabel('姓名')).toHaveValue('邓子墨')
  await button('保存并核验').tap()
  await expect(top.getByRole('timer')).toContainText('有效倒计时')
  // He writes the message in another app, and the phone ends this one.
  await endApp(page)
  await expect(top.getByText('邓子墨')).toBeVisible()
  await button('我已完成核验，刷新结果').tap()
  await expect(top.getByText('已通过')).toBeVisible()
  await page.goBack()
  await expect(button('保存并核验')).toBeVisible()
  await page.goBack()
  await top.getByRole('checkbox', { name: '邓子墨' }).tap()
  await expect(top.getByText('最多可选5名乘车人（2/5）')).toBeVisible()
  await button('确定').tap()
  await expect(page).not.toHaveURL(/passenger12306/)
})
