import { expect, people, test } from '../app'

const picture = {
  name: 'certificate.png',
  mimeType: 'image/png',
  buffer: Buffer.from('iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNImPDhPwAGFALgInWzzgAAAABJRU5ErkJggg==', 'base64'),
}

test('partner platforms open the app for their signed-in user', async ({ page }) => {
  for (const platform of ['dingTalk', 'weChat', 'feishu', 'partner']) {
    await page.goto(`/desk/open/${platform}`)
    await expect(page).toHaveURL(/index3.0\/veldra\/index/)
    expect(await page.evaluate(() => JSON.parse(localStorage.getItem('settings')!).MemberName)).toBe(people.traveller.name)
    await page.evaluate(() => localStorage.clear())
  }
})

test('a visitor of the Quvex channel signs in by its panel', async ({ page, service }) => {
  await page.goto('/desk/open/quvex')
  await expect(page).toHaveURL(/hotel\/index\/index\?isPrivate=1/)
  await page.goto('/index.html#/pages/loginAndRegister/login/login')
  await page.getByLabel('手机号', { exact: true }).fill(people.traveller.phone)
  await page.getByRole('button', { name: '获取验证码' }).click()
  await expect(page.getByText(/^\d+s$/)).toBeVisible()
  await page.getByLabel('验证码', { exact: true }).fill(await service.smsCode())
  await page.getByRole('checkbox').click()
  await page.getByRole('button', { name: '登录' }).click()
  await expect(page).toHaveURL(/hotel\/index\/index\?isPrivate=1/)
})

test('a WeChat user binds his accounts, signs in with one and unbinds them', async ({ page, service }) => {
  await page.goto('/desk/open/officialAccount')
  await page.getByLabel('手机号', { exact: true }).fill(people.traveller.phone)
  await page.getByRole('button', { name: '获取验证码' }).click()
  await expect(page.getByText(/^\d+s$/)).toBeVisible()
  await page.getByLabel('验证码', { exact: true }).fill(await service.smsCode())
  await page.getByRole('checkbox').click()
  await page.getByRole('button', { name: '绑定' }).click()
  await expect(page.getByText('账号绑定成功')).toBeVisible()
  await page.getByRole('button', { name: '登录云栖设计有限公司' }).click()
  await expect(page).toHaveURL(/index3.0\/index/)

  await page.goto('/desk/open/unbinding')
  await page.getByRole('button', { name: '解绑Norvant账号' }).click()
  await expect(page.getByText('账号解绑成功')).toBeVisible()
  await expect(page.getByText('云栖设计有限公司')).toBeVisible()
})

test('a teacher applies with a picture', async ({ page, signIn }) => {
  await signIn('traveller', '/pages/universities/authentication')
  await page.getByRole('tab', { name: '教师优惠' }).click()
  await page.getByRole('tabpanel', { name: '教师优惠' }).getByRole('button', { name: '立即认证' }).click()
  const form = page.getByRole('dialog', { name: '教师认证' })
  await form.getByLabel('姓名').fill(people.traveller.name)
  await form.getByLabel('身份证号').fill('110101199001011234')
  await form.getByLabel('电话号码').fill(people.traveller.phone)
  await form.getByRole('button', { name: '上传教师资格证' }).click()
  const choosing = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: '照片图库' }).click()
  await (await choosing).setFiles(picture)
  await expect(form.getByAltText('教师证件')).toBeVisible()
  await form.getByRole('checkbox').click()
  await form.getByRole('button', { name: '立即认证' }).click()
  await expect(page.getByText('预计1个工作日完成审核')).toBeVisible()
})

test('a link lends its member for one payment or one approval; the home then asks for a sign-in', async ({ page, context }) => {
  const senders: string[] = []
  page.on('request', request => request.url().includes('/norvant/') && senders.push(request.headers().memberid ?? ''))
  const links: { address: string }[] = await (await context.request.get('/desk/links')).json()
  const approval = links.find(({ address }) => address.startsWith('/pages/order2.0/hotel/approval'))!.address
  for (const [link, name] of [['/partners/outpay/H20260003', '确认支付'], [`/#${approval}`, '审批通过']] as const) {
    await page.goto(link)
    if (link.startsWith('/partners')) await page.getByRole('button', { name: '去支付' }).tap()
    const button = page.getByRole('button', { name })
    await expect(button).toBeVisible()
    await page.reload()
    await expect(button).toBeVisible()
    expect(senders.some(Boolean)).toBe(true)

    for (const address of ['/pages/my2.0/userInfo/userInfo', '/pages/index3.0/index']) {
      senders.length = 0
      await page.goto(`${page.url().includes('index.html') ? '/' : '/index.html'}#${address}`)
      await expect(page.getByRole('heading', { name: '验证码登录' })).toBeVisible()
      expect(senders.filter(Boolean)).toEqual([])
    }
    await page.goto('/desk/members')
  }
})

test('another enterprise is chosen by a tap on its name', async ({ page, signIn }) => {
  await signIn('traveller', '/pages/index3.0/veldra/changeEnterprise?changeEnterprise=1')
  await page.getByText('云栖设计有限公司').tap()
  await expect(page.getByRole('radio', { name: '云栖设计有限公司' })).toBeChecked()
})
