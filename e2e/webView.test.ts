import { expect, leaveInRecord, test } from './app'

const foreignPage = `
  <a href="/taken" target="_top">link</a>
  <button onclick="top.location = 'https://partner.test/taken'">script</button>
  <a href="/window" target="_blank" rel="opener">window</a>
  <form action="/paid"><button>form</button></form>
  <script>
    if (opener) opener.top.location = 'https://partner.test/taken'
    parent.postMessage({ call: 'openLink', argument: '/taken' }, '*')
    parent.postMessage({ isBackFromFliggy: true }, '*')
  </script>`

test('a foreign page stays in its frame, with its forms and new windows', async ({ page, context, signIn }) => {
  await context.route('https://partner.test/**', route => route.fulfill({ contentType: 'text/html', body: foreignPage }))
  await signIn('traveller', '/pages/index/iframeWeb?url=https://partner.test/')
  const frame = page.locator('iframe').contentFrame()
  await frame.getByText('link').click()
  await frame.getByRole('button', { name: 'script' }).click()

  const opened = context.waitForEvent('page', other => other.url().endsWith('/window'))
  await frame.getByText('window').click()
  await (await opened).waitForLoadState()

  const sent = page.waitForRequest(/paid/)
  await frame.getByRole('button', { name: 'form' }).click()
  await sent
  await expect(page).toHaveURL(/iframeWeb/)
  expect(await page.evaluate(() => localStorage.getItem('settings'))).not.toContain('feizhu')
})

test('a page that a link brings does not learn where the user is, though the app may', async ({ page, context, signIn }) => {
  await context.grantPermissions(['geolocation'])
  await context.setGeolocation({ latitude: 31.2, longitude: 121.5 })
  const asking = `<script>navigator.geolocation.getCurrentPosition(() => document.write('found'), () => document.write('refused'))</script>`
  await context.route('https://partner.test/**', route => route.fulfill({ contentType: 'text/html', body: asking }))
  await signIn('traveller', '/pages/index/iframeWeb?url=https://partner.test/')
  await expect(page.locator('iframe').contentFrame().getByText('refused')).toBeVisible()
  await leaveInRecord(page, { carWebUrl: 'https://partner.test/' })
  await page.goto('/index.html#/pages/car/didi/webView')
  await expect(page.locator('iframe').contentFrame().getByText('found')).toBeVisible()
})

test('where a site lets nobody frame it, a partner\'s page opens in the browser', async ({ page, context, signIn }) => {
  await context.route('https://partner.test/**', route =>
    route.fulfill({ contentType: 'text/html', headers: { 'X-Frame-Options': 'DENY' }, body: 'partner' }))
  await signIn('traveller')
  for (const address of ['components/commonWebView/index?types=10', 'pages/car/didi/ios', 'pages/car/didi/webView']) {
    const partner = 'https://partner.test/order?ticket=1'
    await leaveInRecord(page, { webUrl: partner, carWebUrl: partner })
    await page.goto(`/index.html#/${address}`)
    const outside = context.waitForEvent('page')
    await page.getByRole('button', { name: '在浏览器中打开' }).tap()
    await expect(await outside).toHaveURL(partner)
  }
  await page.goto('/index.html#/pages/car/index/index')
  await expect(page.locator('iframe')).toBeVisible()
  await expect(page.getByRole('button', { name: '在浏览器中打开' })).toBeHidden()
})

test('after more steps on a web page than the browser keeps, "back" and a reload lead on', async ({ page, context }) => {
  await context.route(/agreement/, (route) => {
    const step = Number(new URL(route.request().url()).searchParams.get('step'))
    return route.fulfill({ contentType: 'text/html', body: `<a href="?step=${step + 1}">step ${step}</a>` })
  })
  await page.goto('/')
  await page.getByRole('button', { name: '新企业注册' }).click()
  const link = page.getByRole('button', { name: '隐私政策' })
  for (const steps of [5, 55, 47]) {
    await link.click()
    const text = page.locator('iframe').contentFrame()
    for (let step = 0; step < steps; step++) await text.getByText(`step ${step}`, { exact: true }).click()
    await expect(text.getByText(`step ${steps}`)).toBeVisible()
    await page.getByRole('button', { name: '返回' }).click()
    await expect(page).toHaveURL(/register1$/, { timeout: 3000 })
  }
  await link.click()
  await expect(page).toHaveURL(/iframeWeb/)
  await page.reload()
  await expect(page.locator('iframe')).toBeVisible()
  await page.goBack()
  await expect(link).toBeVisible()
  await page.goBack()
  await expect(page).toHaveURL(/login$/)
})
