import { expect, people, scriptOf, test } from '../app'
import { openForm } from '../openForm'

const home = /index3.0\/veldra\/index/

test('closing and reopening the app goes straight home', async ({ page, context, signIn }) => {
  await signIn('traveller')
  await page.close()
  const again = await context.newPage()
  await again.goto('/')
  await expect(again).toHaveURL(home)
})

test('a sign-in that the service has ended leads to the login page, with the member forgotten', async ({ page, service, signIn }) => {
  await signIn('traveller')
  const { Token, MemberName } = await page.evaluate(() => JSON.parse(localStorage.settings).MemberInfo)
  await service.refuse('', { code: '8000', message: '登录已失效' })
  await page.reload()
  await expect(page.getByRole('heading', { name: '验证码登录' })).toBeVisible()
  const stored = await page.evaluate(() => Object.values(localStorage).join())
  for (const his of [Token, MemberName]) expect(stored).not.toContain(his)
  await service.recover()
  await page.goto('/')
  await page.reload()
  await expect(page).toHaveURL(/login/)
})

test('without a network the error page opens once, and with it back the user goes on where he was', async ({ page, context }) => {
  await Promise.all([page.waitForResponse(await scriptOf(page, 'components/netError')), page.goto('/')])
  const phone = page.getByLabel('手机号', { exact: true })
  await phone.fill('13800000001')
  await page.waitForLoadState('networkidle')
  await context.setOffline(true)
  // The first call discovers that the network is gone.
  await page.getByRole('button', { name: '获取验证码' }).click()
  await expect(page.getByText('网络异常，请检查网络')).toBeVisible()
  await page.getByRole('button', { name: '获取验证码' }).click()
  await expect(page.getByText('你的网络不太给力哦')).toBeVisible()
  await page.getByRole('button', { name: '重新加载' }).click()
  await expect(page.getByText('网络异常，请检查网络')).toBeVisible()
  await context.setOffline(false)
  await page.getByRole('button', { name: '重新加载' }).click()
  await expect(phone).toBeVisible()
  await expect(phone).toHaveValue('13800000001')
  await page.getByRole('button', { name: '获取验证码' }).click()
  await expect(page.getByText('60s')).toBeVisible()
})

test('a form sends nothing in the name of somebody who signs in in another tab', async ({ page, context, signIn }) => {
  const orders: string[] = []
  context.on('request', request => request.url().endsWith('SubmitHotelOrder') && orders.push(request.url()))
  await signIn('traveller')
  await openForm(page, 321011, 1)
  const submit = page.getByRole('button', { name: '提交订单' })
  await expect(submit).toBeVisible()

  const other = await context.newPage()
  const members: { phone: string, backLoginToken: string }[] = await (await context.request.get('/desk/members')).json()
  const { backLoginToken } = members.find(({ phone }) => phone === people.approver.phone)!
  await other.goto(`/#/pages/index2.0/start?backlogintoken=${backLoginToken}`)
  await expect(other).toHaveURL(home)

  await page.bringToFront()
  // His names may come a little later than he does.
  await expect(page.getByText(new RegExp(`(当前登录的是江畔科技有限公司${people.approver.name}|登录账号已更换)。`))).toBeVisible()
  await page.getByRole('button', { name: '知道了' }).tap()
  await expect(page).toHaveURL(home)
  await expect(submit).toBeHidden()
  expect(orders).toEqual([])
})
