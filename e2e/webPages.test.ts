import type { Page } from '@playwright/test'
import { railPassword } from '../service/subjects/railAccounts/accounts'
import { expect, test } from './app'

const top = (page: Page) => page.locator('.kit-page:not(.kit-page--covered)')
const webPage = (page: Page) => top(page).frameLocator('iframe')
const hotelMap = '/pages/hotel/detail/addressDetail?HotelId=321001'

test('the hotel map recovers from a failure and hands the hotel to a navigation page', async ({ page, context, signIn, service }) => {
  await context.route('https://uri.amap.com/**', route => route.fulfill({ body: '' }))
  await service.fail('GetHotelGeo', { once: true })
  await signIn('traveller', hotelMap)
  await webPage(page).getByRole('button', { name: '重新加载' }).tap()
  await webPage(page).getByRole('button', { name: '导航' }).tap()
  const opened = context.waitForEvent('page')
  await webPage(page).getByRole('button', { name: '高德地图' }).tap()
  await expect(await opened).toHaveURL(/marker\?position=121\.\d+,31\.\d+&callnative=1/)
})

test('a session that ends in the web view leads to the login page', async ({ page, signIn, service }) => {
  await service.refuse('GetHotelGeo', { code: '8000', message: '登录已失效' })
  await signIn('traveller', hotelMap)
  await expect(page).toHaveURL(/login\/login/)
})

async function reachFaceCheck(page: Page) {
  await top(page).getByPlaceholder('请填写12306用户名/手机号/邮箱').fill('rail_face')
  await top(page).getByPlaceholder('请填写12306密码').fill(railPassword)
  await top(page).getByRole('button', { name: /^登 ?录$/ }).tap()
  await page.getByRole('button', { name: '接受' }).tap()
}

test('a rail sign-in is confirmed with a photo', async ({ page, signIn }) => {
  await page.addInitScript(() => {
    navigator.mediaDevices.getUserMedia = async () => {
      const canvas = document.createElement('canvas')
      setInterval(() => canvas.getContext('2d')!.fillRect(0, 0, 99, 99), 50)
      return canvas.captureStream()
    }
  })
  await signIn('traveller', '/pages/product2.0/train/login12306')
  await reachFaceCheck(page)
  await expect(top(page).locator('iframe')).not.toHaveAttribute('src', new RegExp(`${railPassword}|Token`))
  await webPage(page).getByRole('button', { name: '开始识别' }).tap()
  await expect(webPage(page).getByText('人脸识别成功')).toBeVisible()
  await expect(page).toHaveURL(/writeOrder.*account12306=rail_face/)
})

test('without a camera the face check says so and goes back', async ({ page, signIn }) => {
  await page.addInitScript(() => (navigator.mediaDevices.getUserMedia = () => Promise.reject(new Error('Refused'))))
  await signIn('traveller', '/pages/product2.0/train/login12306')
  await reachFaceCheck(page)
  await webPage(page).getByRole('button', { name: '知道了' }).tap()
  await expect(page).toHaveURL(/login12306/)
})

test('a member chats about an order; the agent sees it and gives a coupon', async ({ page, context, signIn }) => {
  await signIn('traveller', '/pages/index/iframeWeb?pageType=onlineService&productType=1&orderNo=H20260001')
  const chat = webPage(page).frameLocator('iframe')
  await chat.getByPlaceholder('请输入您的问题').fill('<b>到店无房</b>')
  await chat.getByRole('button', { name: '发送' }).tap()

  const desk = await context.newPage()
  await desk.setViewportSize({ width: 1200, height: 800 })
  await desk.goto('/partners/chat/workbench')
  await expect(desk.frameLocator('[title=对话]').getByText('<b>到店无房</b>')).toBeVisible()
  const panel = desk.frameLocator('[title=更多信息]')
  await expect(panel.getByRole('region', { name: '当前订单' })).toContainText('H20260001')
  await panel.getByRole('button', { name: '发放优惠券' }).click()
  await panel.getByLabel('发放原因').fill('到店无房')
  await panel.getByRole('button', { name: '确认发放' }).click()
  await panel.getByRole('button', { name: '发放历史' }).click()
  await expect(panel.getByText('待使用')).toBeVisible()

  await webPage(page).getByRole('button', { name: '关闭在线客服' }).tap()
  await expect(page).not.toHaveURL(/iframeWeb/)
})

test('a chat whose script does not come says so', async ({ page, signIn }) => {
  await page.route('**/partners/chat/script/*', route => route.abort())
  await signIn('traveller', '/pages/index/iframeWeb?pageType=onlineService')
  await webPage(page).getByRole('button', { name: '返回' }).tap()
  await expect(page).not.toHaveURL(/iframeWeb/)
})
