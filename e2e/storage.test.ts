import { unfoldRoom } from './atRest'
import { expect, people, test } from './app'

/** As where all cookies and site data are blocked. */
function forbidStorage() {
  const get = () => {
    throw new DOMException('The operation is insecure.', 'SecurityError')
  }
  for (const name of ['localStorage', 'sessionStorage', 'indexedDB']) Object.defineProperty(window, name, { get })
}

/** Leaves room for a few small texts only. */
function fillStorage() {
  for (let length = 2 ** 22; length >= 512; length /= 2) {
    try {
      localStorage.setItem(`others${length}`, 'x'.repeat(length))
    }
    catch {
      // A smaller one may still fit.
    }
  }
}

for (const [what, prepare] of Object.entries({ forbidden: forbidStorage, full: fillStorage })) {
  test(`with its storage ${what}, the app signs a member in, shows a web page and books a hotel`, async ({ page, service }) => {
    const errors: Error[] = []
    page.on('pageerror', error => errors.push(error))
    await page.addInitScript(prepare)
    const shown = (role: 'button' | 'listitem' | 'checkbox' | 'radio', name: string | RegExp) =>
      page.getByRole(role, { name, exact: true }).filter({ visible: true }).last()
    const tap = async (...names: (string | RegExp)[]) => {
      for (const name of names) await shown('button', name).tap()
    }

    await page.goto('/')
    await page.getByLabel('手机号', { exact: true }).fill(people.traveller.phone)
    await tap('获取验证码')
    await expect(page.getByText(/^\d+s$/)).toBeVisible()
    await page.getByLabel('验证码', { exact: true }).fill(await service.smsCode())
    await shown('checkbox', /同意/).tap()
    await tap('登录', '酒店', '请选择入住城市', '上海', '查 询', /^江畔花园酒店/)

    const call = page.waitForRequest(/GetHotelGeo$/)
    await tap(/滨江大道1288号/)
    // The page in the frame knows the member.
    expect((await call).headers().token).toBeTruthy()
    await page.frameLocator('iframe').getByRole('button', { name: '导航' }).tap()
    await page.goBack()

    const room = shown('listitem', '大床房')
    await unfoldRoom(room)
    await room.getByRole('listitem', { name: '标准价' }).getByRole('button', { name: /订/ }).last().tap()
    await tap('提交订单')
    await expect(shown('button', '确认支付')).toBeVisible()
    await page.reload()
    // Who pays on a partner's page comes back to a new run.
    if (what === 'full') await tap('确认支付')
    else await expect(page).toHaveURL(/login\/login/)
    expect(errors).toEqual([])
  })
}
