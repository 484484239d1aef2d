import { expect, test } from './app'

test('the back office\'s token leaves the address once it is used', async ({ page, context }) => {
  const [{ backLoginToken }] = await (await context.request.get('/desk/members')).json()
  await page.goto(`/?backlogintoken=${backLoginToken}&RefId=1`)
  await expect(page.getByRole('navigation', { name: '主导航' })).toBeVisible()
  expect(await page.evaluate(() => [location.search, JSON.stringify([history.state, { ...localStorage }, { ...sessionStorage }])]))
    .toEqual(['?RefId=1', expect.not.stringContaining(backLoginToken)])
})

test('a page says whose the foreign one in it is', async ({ page, context, signIn }) => {
  await context.route('https://partner.test/**', route => route.fulfill({ contentType: 'text/html', body: '<h1>验证码登录</h1>' }))
  await signIn('traveller', '/pages/index/iframeWeb?title=验证码登录&url=https://partner.test/')
  await expect(page.getByText('以下网页由 partner.test 提供')).toBeVisible()
  await expect(page.locator('iframe').contentFrame().getByRole('heading')).toBeVisible()
  const outside = context.waitForEvent('page')
  await page.getByRole('button', { name: '在浏览器中打开' }).tap()
  await expect(await outside).toHaveURL('https://partner.test/')
})

test('markup that finds its way into a page runs no script', async ({ browser, baseURL }) => {
  for (const address of ['/', '/hybrid/html/tc_car.html']) {
    const page = await browser.newPage({ baseURL })
    await page.goto(address)
    const refused = await page.evaluate(() => new Promise<string>((resolve) => {
      addEventListener('securitypolicyviolation', ({ violatedDirective }) => resolve(violatedDirective))
      document.body.insertAdjacentHTML('beforeend', '<img src="data:," onerror="document.title = \'taken\'">')
    }))
    expect([refused, await page.title()]).toEqual(['script-src-attr', expect.not.stringContaining('taken')])
    await page.close()
  }
})

test('the chat page takes its key from the travel service', async ({ page, signIn }) => {
  await signIn('traveller')
  const script = page.waitForRequest(/chat\/script/)
  await page.goto('/hybrid/html/online_service.html?appKey=stranger')
  expect((await script).url()).toMatch(/script\/desk\.js/)
})
