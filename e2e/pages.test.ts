import type { Page } from '@playwright/test'
import { expect, scriptOf, test } from './app'
import { openForm } from './openForm'

test('a reload keeps the pages below; the way back closes a popup first, then its page', async ({ page, signIn }) => {
  await signIn('traveller', '/pages/demo')
  await page.getByRole('heading', { name: '订单模块' }).click()
  await page.getByRole('button', { name: '新增发票抬头' }).click()
  const type = page.getByRole('button', { name: '类型' })
  await expect(type).toBeVisible()
  await page.reload()

  // The second tap is not meant for the popup that the first one opens.
  await type.dblclick()
  const types = page.getByRole('dialog')
  await expect(types).toBeVisible()
  await page.goBack()
  await expect(types).toBeHidden()
  await expect(type).toBeFocused()
  await page.getByRole('button', { name: '返回' }).click()
  await expect(page.getByRole('heading', { name: 'DEMO' })).toBeVisible()
  await expect(page).toHaveURL(/demo/)
})

test('the way back closes a popup also where no other page is open, and leaves the page only then', async ({ page, signIn }) => {
  await signIn('traveller', '/pages/invoice/title/addTitle')
  const type = page.getByRole('button', { name: '类型' })
  const types = page.getByRole('dialog')
  for (const close of [() => page.goBack(), () => types.getByText('公司').click(), () => page.goBack()]) {
    await type.click()
    await expect(types).toBeVisible()
    await close()
    await expect(types).toBeHidden()
    await expect(page).toHaveURL(/addTitle/)
  }
  await expect(type).toHaveText(/公司/)
  await page.goBack()
  await expect(page).not.toHaveURL(/addTitle/)
})

test('a page opened right after going back stays, however late the browser goes back', async ({ page, signIn }) => {
  await page.addInitScript(() => {
    const go = history.go.bind(history)
    history.go = steps => void setTimeout(go, 800, steps)
  })
  await signIn('traveller', '/pages/demo')
  await page.getByRole('heading', { name: '订单模块' }).click()
  await page.getByRole('button', { name: '新增发票抬头' }).click()
  await page.getByRole('button', { name: '返回' }).click()
  await page.getByRole('button', { name: '取消酒店订单' }).click()
  await expect(page).toHaveURL(/orderCancel/)
  await page.waitForTimeout(2000)
  await expect(page.getByRole('heading', { name: '取消原因' })).toBeVisible()
})

/** Opens the home, the hotels, and over them a page that comes without a touch. */
async function openUntouched(page: Page) {
  await page.getByRole('button', { name: '酒店', exact: true }).tap()
  await page.evaluate(() => Object.defineProperty(navigator.userActivation, 'isActive', { value: false }))
  await page.getByRole('button', { name: '请选择入住城市' }).filter({ visible: true }).tap()
  await expect(page).not.toHaveURL(/hotel\/index/)
}

test('after a page that came by itself, Safari\'s "back" passes over the one below, and yet leads there', async ({ page, signIn }) => {
  await page.addInitScript(() => Object.defineProperty(navigator, 'userAgent', { value: 'Safari' }))
  await signIn('traveller')
  await openUntouched(page)
  await page.evaluate(() => history.go(-2))
  await expect(page).toHaveURL(/hotel\/index/)
  await expect(page.getByRole('button', { name: '查 询' }).filter({ visible: true })).toBeVisible()
})

test('who picks a page further down in Chrome\'s list gets there, also from one that came by itself', async ({ page, signIn }) => {
  await signIn('traveller')
  const home = page.url()
  await openUntouched(page)
  await page.evaluate(() => history.go(-2))
  await expect(page.getByRole('button', { name: '酒店', exact: true })).toBeVisible()
  await expect(page).toHaveURL(home)
})

test('after a tap on a phone number, "back" leads to the page below and no further', async ({ page, signIn }) => {
  await signIn('traveller', '/pages/demo')
  await page.getByRole('heading', { name: '订单模块' }).click()
  await page.evaluate(() => (location.href = 'tel:400'))
  await page.getByRole('button', { name: '新增发票抬头' }).tap()
  await expect(page.getByRole('button', { name: '类型' })).toBeVisible()
  await page.goBack()
  await expect(page.getByRole('heading', { name: 'DEMO' })).toBeVisible()
})

test('under the finger a long text in a question scrolls, and nothing else', async ({ page, signIn }) => {
  await signIn('traveller')
  await page.getByRole('navigation').getByRole('button', { name: '出行管家' }).tap()
  const text = page.getByRole('alertdialog').getByRole('paragraph')
  const scrolls = (element: HTMLElement) => element.dispatchEvent(new TouchEvent('touchmove', { bubbles: true, cancelable: true }))
  expect(await text.evaluate(scrolls)).toBe(false)
  await text.evaluate(element => (element.textContent = '王芳没有权限预订。\n'.repeat(40)))
  expect(await text.evaluate(scrolls)).toBe(true)
})

test('a page that does not come can be left, or asked for again', async ({ page, signIn }) => {
  await signIn('traveller', '/pages/demo')
  await page.getByRole('heading', { name: '订单模块' }).click()
  await page.getByRole('button', { name: '取消酒店订单' }).waitFor()
  const script = await scriptOf(page, 'pages/hotel/orderCancel/orderCancel')
  await page.route(script, route => route.abort())
  await page.getByRole('button', { name: '取消酒店订单' }).click()
  const again = page.getByRole('button', { name: '重新加载' })
  await expect(again).toBeVisible()
  await expect(page.getByRole('button', { name: '返回' })).toBeVisible()
  await page.unroute(script)
  await again.click()
  await expect(page.getByRole('heading', { name: '取消原因' })).toBeVisible()
})

test('the login page looks the same before the styles of all pages have come', async ({ page }) => {
  let letThrough = () => {}
  const isLet = new Promise<void>(resolve => (letThrough = resolve))
  await page.route(/assets\/pages-.*css/, route => isLet.then(() => route.continue()))
  await page.goto('/#/pages/loginAndRegister/login/login', { waitUntil: 'domcontentloaded' })
  await page.getByRole('textbox').first().waitFor()
  const looks = () => page.evaluate(() => [...document.querySelectorAll('body *')].map((element) => {
    const style = getComputedStyle(element)
    return [...style].filter(name => !name.startsWith('--')).map(name => `${name}: ${style.getPropertyValue(name)}`)
  }))
  // The logo comes after the first drawing, the agreement box's closed layer with the first digit.
  await page.getByLabel('手机号').fill('1')
  await page.locator('form img').waitFor()
  await page.locator('.kit-page > .contents').waitFor({ state: 'attached' })
  await page.waitForFunction(() => [...document.images].every(({ complete }) => complete) && !document.getAnimations().length)
  const before = await looks()
  letThrough()
  await page.waitForFunction(() => [...document.styleSheets].some(({ href }) => href?.includes('/pages-')))
  expect(await looks()).toEqual(before)
})

test('on a main road the next page is fetched before it is asked for', async ({ page, signIn }) => {
  const next = page.waitForResponse(await scriptOf(page, 'pages/payment/paySuccess/paySuccess'))
  await signIn('traveller', '/pages/payment/pay/pay')
  await next
})

test('in a page that the browser translates, the price still follows the form', async ({ page, signIn }) => {
  await signIn('traveller')
  await openForm(page, 321010, 1)
  const price = page.getByRole('paragraph').filter({ hasText: '总金额' })
  await expect(price).toContainText('￥205')

  // Chrome lays an element around one translation of adjoining texts.
  await page.evaluate(() => {
    for (const parent of document.body.querySelectorAll('#app *')) {
      const texts = [...parent.childNodes].filter(node => node instanceof Text && node.data.trim())
      if (!texts.length) continue
      const translation = document.createElement('font')
      translation.textContent = texts.map(text => text.textContent).join('')
      texts[0]!.replaceWith(translation)
      for (const text of texts.slice(1)) text.remove()
    }
  })
  await page.getByRole('radio', { name: '2间' }).tap()
  await expect(price).toHaveText(/总金额\s*￥410(\D|$)/)

  // Safari writes a paragraph anew, and leaves out what shows nothing.
  await page.evaluate(() => {
    for (const parent of document.body.querySelectorAll('#app *')) {
      const children = [...parent.childNodes]
      if (!children.some(node => node instanceof Text && node.data.trim())) continue
      parent.replaceChildren(...children.filter(node => node instanceof Element || (node instanceof Text && node.data))
        .map(node => node instanceof Text ? new Text(node.data) : node))
    }
  })
  await page.getByRole('radio', { name: '1间' }).tap()
  await expect(price).toHaveText(/总金额\s*￥205(\D|$)/)

  // Others split texts where they stand.
  await page.evaluate(() => {
    const texts = document.createTreeWalker(document.getElementById('app')!, NodeFilter.SHOW_TEXT)
    while (texts.nextNode()) if ((texts.currentNode as Text).length > 1) (texts.currentNode as Text).splitText(1)
  })
  await page.getByRole('radio', { name: '2间' }).tap()
  await expect(price).toHaveText(/总金额\s*￥410(\D|$)/)
})

test('the price also follows a choice that comes along with a translation, and an amount that is marked', async ({ page, signIn }) => {
  await signIn('traveller')
  await openForm(page, 321010, 1)
  const price = page.getByRole('paragraph').filter({ hasText: '总金额' })
  await expect(price).toContainText('￥205')
  await page.getByRole('radio', { name: '2间' }).evaluate((choice: HTMLElement) => {
    choice.click()
    const texts = document.createTreeWalker(document.getElementById('app')!, NodeFilter.SHOW_TEXT)
    const all: Text[] = []
    while (texts.nextNode()) all.push(texts.currentNode as Text)
    for (const text of all) {
      const translation = document.createElement('font')
      translation.textContent = text.data
      text.replaceWith(translation)
    }
  })
  await expect(price).toHaveText(/总金额\s*￥410(\D|$)/)

  await price.getByText('￥410').evaluate((element) => {
    const amount = ([...element.childNodes].find(node => /\d/.test(node.textContent!)) as Text).splitText(0)
    const mark = document.createElement('mark')
    amount.replaceWith(mark)
    mark.append(amount)
  })
  await page.getByRole('radio', { name: '1间' }).tap()
  await expect(price).toHaveText(/总金额\s*￥205(\D|$)/)
})

test('the price also follows where an extension translates the page just as a message goes', async ({ page, signIn }) => {
  await signIn('traveller')
  await openForm(page, 321010, 1)
  const price = page.getByRole('paragraph').filter({ hasText: '总金额' })
  await page.getByRole('radio', { name: '2间' }).tap()
  await expect(price).toContainText('￥410')
  await price.getByText('￥410').evaluate((amount) => {
    const extension = new MutationObserver(() => document.querySelector('.kit-toast') || (amount.textContent += ''))
    extension.observe(document.querySelector('#app > [role=status]')!, { attributes: true, subtree: true })
  })
  // A second guest is missing.
  await page.getByRole('button', { name: '提交订单' }).tap()
  const message = page.locator('.kit-toast')
  await expect(message).toBeVisible()
  await expect(message).not.toBeAttached()
  await page.getByRole('radio', { name: '1间' }).tap()
  await expect(price).toHaveText(/总金额\s*￥205(\D|$)/)
})

test('a form whose elements are translated anew after each change still shows the fields of the chosen type', async ({ page, signIn }) => {
  await signIn('traveller', '/pages/my2.0/invoice/addTitle')
  const taxNumber = page.getByPlaceholder('识别号')
  await expect(taxNumber).toBeVisible()
  for (const type of ['个人', '公司']) {
    await page.evaluate(() => {
      for (const element of document.querySelectorAll('#app label')) {
        const translation = document.createElement('font')
        element.before(translation)
        translation.append(element)
      }
    })
    await page.getByRole('radio', { name: type }).tap()
    await expect(taxNumber).toBeVisible({ visible: type === '公司' })
  }
})

test('the key that a password manager shows beside a field goes when it is taken away', async ({ page }) => {
  await page.goto('/')
  const number = page.getByLabel('手机号', { exact: true })
  await number.evaluate(field => field.after(document.createElement('hr')))
  const key = page.getByRole('separator')
  await expect(key).toBeAttached()
  await key.evaluate(element => element.remove())
  await number.fill('138')
  await expect(page.getByRole('button', { name: '清空手机号' })).toBeVisible()
  await expect(key).not.toBeAttached()
})
