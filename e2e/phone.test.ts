import type { Page } from '@playwright/test'
import type { PersonName } from '../service/subjects/members/people'
import { expect, people, test } from './app'
import { startPhone } from './phoneShell'

const app = 'https://localhost'
const photo = `${app}/_capacitor_file_/cache/JPEG_1.jpg`

test.afterEach(({ context }) => context.unrouteAll({ behavior: 'ignoreErrors' }))

async function signIn(page: Page, service: { smsCode(): Promise<string> }, name: PersonName) {
  await page.goto(`${app}/`)
  await page.getByLabel('手机号', { exact: true }).fill(people[name].phone)
  await page.getByRole('button', { name: '获取验证码' }).tap()
  await expect(page.getByText(/^\d+s$/)).toBeVisible()
  await page.getByLabel('验证码', { exact: true }).fill(await service.smsCode())
  await page.getByRole('button', { name: '登录' }).tap()
  await page.getByRole('button', { name: '同意' }).tap()
  await expect(page).not.toHaveURL(/login/)
}

for (const system of ['Android', 'iOS'] as const) {
  test(`with ${system} a member signs in, and a picture of the album becomes a cost`, async ({ page, context, baseURL, service }) => {
    const phone = await startPhone(system, context, baseURL!, { 'Camera.getPhoto': () => ({ format: 'jpeg', webPath: photo }) })
    await signIn(page, service, 'clerk')

    const body = await page.screenshot({ type: 'jpeg' })
    await context.route(photo, route => route.fulfill({ body, contentType: 'image/jpeg' }))
    await page.goto(`${app}/index.html#/pages/bill/accountBook/index/index`)
    await page.getByRole('button', { name: '添加费用' }).tap()
    await page.getByRole('button', { name: '图片上传' }).tap()
    // An iPhone asks by itself.
    if (system === 'Android') {
      await expect(page.getByText('相册权限使用说明')).toBeVisible()
      await page.getByRole('button', { name: '确定' }).tap()
    }
    await expect(page.getByPlaceholder('请填写金额')).toHaveValue('468')
    expect(phone.unanswered).toEqual([])
  })
}

test('an iPhone without a signal is located as soon as it has one', async ({ page, context, baseURL, service }) => {
  let hasFailed = false
  let isDeaf = false
  const phone = await startPhone('iOS', context, baseURL!, {
    'Geolocation.getCurrentPosition': () => {
      if (isDeaf) return new Promise(() => {})
      if (hasFailed) return { coords: { latitude: 31.23, longitude: 121.47 } }
      hasFailed = isDeaf = true
      throw new Error('There was en error trying to obtain the location.')
    },
    'Geolocation.clearWatch': () => void (isDeaf = false),
  })
  await signIn(page, service, 'traveller')
  await page.goto(`${app}/index.html#/pages/product3.0/car/index/index`)
  await expect(page.getByText('未获取到定位')).toBeVisible()
  await page.getByRole('button', { name: '定位', exact: true }).tap()
  await expect(page.getByText('上车', { exact: true })).toBeVisible()
  expect(phone.unanswered).toEqual([])
})

test('Android\'s "back" key closes what a web page has opened, then the pages, then the app', async ({ page, context, baseURL }) => {
  const phone = await startPhone('Android', context, baseURL!)
  await context.route(/agreement/, (route) => {
    const isFirst = !route.request().url().includes('next')
    return route.fulfill({ contentType: 'text/html', body: isFirst ? '<a href="?next">first</a>' : 'second' })
  })
  await page.goto(`${app}/`)
  await page.getByRole('button', { name: '新企业注册' }).tap()
  await page.getByRole('button', { name: '隐私政策' }).tap()
  const webPage = page.frameLocator('iframe')
  await webPage.getByText('first').tap()
  await expect(webPage.getByText('second')).toBeVisible()

  const pressBack = () => phone.notify('App.backButton')
  await pressBack()
  await expect(webPage.getByText('first')).toBeVisible()
  await pressBack()
  await expect(page).toHaveURL(/register1$/)
  await pressBack()
  await expect(page).toHaveURL(/login$/)
  expect(phone.calls).toEqual([])
  await pressBack()
  await expect.poll(() => phone.calls).toEqual(['App.minimizeApp'])
  expect(phone.unanswered).toEqual([])
})
