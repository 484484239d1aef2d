import type { Page } from '@playwright/test'
import { expect, leaveInRecord, test } from '../app'
import { submitForm } from '../submitForm'

const createOrder = 'Flight/CreateFlightOrder'

function handsOn(page: Page) {
  const shown = (role: 'button' | 'checkbox' | 'radio', name: string | RegExp) =>
    page.getByRole(role, { name }).filter({ visible: true }).first()
  const tap = (name: string | RegExp) => shown('button', name).click()
  const tick = (name: string | RegExp) => shown('checkbox', name).click()
  const see = (text: string | RegExp) => expect(page.getByText(text).filter({ visible: true }).first()).toBeVisible()

  /** Submits the form, which stays open: the service takes no orders. */
  async function order() {
    // The entries that come back meanwhile may tick it too, and a tap would then untick it.
    await expect(() => shown('checkbox', '同意协议').check({ timeout: 5000 })).toPass()
    const { BookPassengerList, ...terms } = await submitForm(page, createOrder)
    await tap('知道了')
    return { ...terms, travellers: BookPassengerList.map(({ Name }: { Name: string }) => Name) }
  }

  async function lookAt(day: string) {
    await tap(day)
    await page.getByRole('dialog').getByRole('group', { name: /￥/ }).first().waitFor()
  }
  const closePopup = () => page.getByRole('dialog').getByRole('button', { name: '关闭' }).click()

  return { shown, tap, tick, see, order, lookAt, closePopup }
}

test('whatever the user looks at in between, the order is for whom and for what he has chosen', async ({ page, signIn, service }) => {
  test.slow()
  const { shown, tap, tick, see, order, lookAt, closePopup } = handsOn(page)
  await signIn('pointsSaver', '/pages/product3.0/flight/writeOrder/writeOrder')
  await service.refuse(createOrder, { message: '暂停售票', code: '0009' })
  const place = (cityId: number, cityName: string, airCode: string) => ({ cityId, cityName, airName: cityName, airCode })
  await leaveInRecord(page, {
    depAddressData: place(321, '上海', 'SHA'),
    arrAddressData: place(53, '北京', 'BJS'),
    DepartDateFlightJson: { fulldate: '2026-03-17' },
  })
  await page.goto('/index.html?searched#/pages/product3.0/flight/list?lineType=0&isPrivate=1')
  await tap('HU7604')
  await tap(/^订/)

  await tap('添加乘机人')
  await tick('夏小满')
  await tap('确认')
  await tick('航空意外险')
  await tap('积分抵扣')
  await shown('radio', '本单最高可用').click()
  const chosen = { travellers: ['夏小满'], InsuranceIds: [61], IsUseBonusPointsPay: true, IsTravelBussiness: 0 }
  const cabinOn = (day: string) => ({ PolicyId: expect.stringContaining(`HU7604:${day}`) })
  const [first, later] = [cabinOn('2026-03-17'), cabinOn('2026-03-18')]

  const detours: [name: string, detour: () => Promise<unknown>, flight: object][] = [
    ['none', async () => {}, first],
    ['another day looked at', async () => {
      await tap('更改日期或舱等')
      await lookAt('3月18日')
      await closePopup()
    }, first],
    ['another day booked', async () => {
      await tap('更改日期或舱等')
      await lookAt('3月18日')
      await tap(/^订/)
      // The popup names the day too, and lies on the first form, whose agreement is ticked.
      await expect(page.getByRole('dialog').filter({ visible: true })).toHaveCount(0)
      await see('03-18')
    }, later],
    ['the way back to the first form', async () => {
      await page.goBack()
      await closePopup()
    }, first],
    ['a reload', async () => {
      await page.reload()
      await see('夏小满')
    }, first],
    ['a cabin chosen anew, on the day that was booked last', async () => {
      await page.goBack()
      await see('03月18日')
      await tap(/^订/)
      await tap('添加乘机人')
      await tick('夏小满')
      await tap('确认')
    }, { ...later, InsuranceIds: [], IsUseBonusPointsPay: false }],
  ]
  for (const [name, detour, flight] of detours) {
    await detour()
    expect(await order(), name).toMatchObject({ ...chosen, ...flight })
  }
})
