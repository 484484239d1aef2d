import type { Page } from '@playwright/test'
import { expect, leaveInRecord, test } from '../app'
import { atRest } from '../atRest'

function on(page: Page) {
  const shown = (role: 'button' | 'checkbox' | 'radio', name: string | RegExp) =>
    page.getByRole(role, { name }).filter({ visible: true }).first()
  return {
    tap: (name: string | RegExp) => shown('button', name).click(),
    tick: (name: string | RegExp) => shown('checkbox', name).click(),
    pick: (name: string | RegExp) => shown('radio', name).click(),
    see: (text: string | RegExp) => expect(page.getByText(text).filter({ visible: true }).first()).toBeVisible(),
    book: (cabin: string) => page.getByRole('group', { name: cabin }).last().getByRole('button', { name: /^(订|设为)/ }).click(),
  }
}

const place = (cityId: number, cityName: string, airCode: string) => ({ cityId, cityName, airName: cityName, airCode })
const [shanghai, beijing] = [place(321, '上海', 'SHA'), place(53, '北京', 'BJS')]

/** Opens a page as after a search from 上海 to 北京, out tomorrow and back on Thursday. */
async function searched(page: Page, address: string, settings: object, isPrivate = false) {
  await leaveInRecord(page, {
    depAddressData: shanghai,
    arrAddressData: beijing,
    DepartDateFlightJson: { fulldate: '2026-03-17' },
    backDepartDateFlightJson: { fulldate: '2026-03-19' },
    ...settings,
  })
  await page.goto(`/index.html?searched#/pages/product3.0/${address}${isPrivate ? '&isPrivate=1' : ''}`)
}

/** It writes nothing into the settings behind the test's back. */
const quietPage = '/pages/product3.0/flight/writeOrder/writeOrder'

test('two fly in private with an insurance, a coupon and points, and pay', async ({ page, signIn }) => {
  const { tap, tick, pick, see, book } = on(page)
  await signIn('pointsSaver', quietPage)
  await searched(page, 'flight/list?lineType=0', {}, true)
  await tap('HU7604')
  await book('￥620')
  await tap('添加乘机人')
  await tick('叶知秋')
  await tick('夏小满')
  await tap('确认')
  await tick('航空意外险')
  await tap('积分抵扣')
  await pick('本单最高可用1280积分')
  await tap('明细')
  await see('2人×￥620')
  await see('1280分 (-￥128)')
  await page.goBack()

  await tick('同意协议')
  await tap('提交订单')
  await see('正在校验订单信息')
  await tap('狠心不买，直接下单')
  await expect(page).toHaveURL(/payment\/pay\/pay/)
  await see('1262')
  await tap('确认支付')
  await page.frameLocator('iframe').getByRole('button', { name: '确认付款' }).click()
  await tap('查看订单')
  await expect(page).toHaveURL(/flight\/detail\?orderNo=F20269001/)
  await see('夏小满')
  await page.goto('/index.html#/pages/order3.0/triplist?productType=5')
  await see('HU7604')
})

test('back from the insurance offer leads to the cashier, and from there to the order', async ({ page, signIn }) => {
  const { tap, tick, see, book } = on(page)
  await signIn('pointsSaver', quietPage)
  await searched(page, 'flight/list?lineType=0', {}, true)
  await tap('HU7604')
  await book('￥620')
  await tap('添加乘机人')
  await tick('叶知秋')
  await tap('确认')
  await tick('同意协议')
  await tap('提交订单')
  await see('狠心不买')
  await page.goBack()
  await see('确认支付')
  await expect(page).toHaveURL(/payment\/pay\/pay/)
  await page.goBack()
  await see('机票订单详情')
  await expect(page).toHaveURL(/flight\/detail\?orderNo=F20269001/)
})

test('a round trip over the standard is paid by the enterprise and the traveller', async ({ page, signIn }) => {
  const { tap, tick, pick, see, book } = on(page)
  await signIn('traveller', quietPage)
  await searched(page, 'flight/list?lineType=1', {})
  await tap('CA1520')
  await book('￥1400')
  await expect(page).toHaveURL(/list\?lineType=2/)
  await tap('国航CA6901')
  await tap('设为返程')
  await see('每人立减20元')
  await tap('知道了')
  await pick('超标自付')
  await see('自付200元')
  await tick('同意协议')
  await tap('提交订单')
  await expect(page).toHaveURL(/payment\/pay\/pay\?serialNo=F20269001/)
})

test('after a change of day and cabin, an order with a reason and applications waits for its approver', async ({ page, signIn }) => {
  test.slow()
  const { tap, tick, pick, see, book } = on(page)
  await signIn('traveller', quietPage)
  const route = { depAddressData: beijing, arrAddressData: shanghai }
  await searched(page, 'flight/list?lineType=0', { ...route, openFinanceSystem: 0, businessTripForTravelers: true })
  await tap('CA6901')
  await tap(/^订/)
  await tap('更改日期或舱等')
  await tap('3月18日')
  await page.getByRole('dialog').getByRole('group', { name: '￥1400' }).waitFor()
  await book('￥1400')
  await see('03-18 后天 08:40')
  await see('请选择超规原因')

  await tap('添加乘机人')
  await tick('孙悦')
  await tap('确认')
  await tap(/^孙悦 .*出差/)
  await tick(/CC20260003/)
  await tap('确定')
  await tap('超规原因')
  await pick('陪同客户出行')
  await tap('确认')
  await tap('预订部门')
  await tap(/^市场部$/)
  await tap('请自选审批人')
  await pick('沈青')
  await tap('确定')
  await tick('同意协议')
  await tap('提交订单')
  await see('待审批')
  await tap('分享')
  await see('催审批')
})

test('the often-used flight opens its form from the search page', async ({ page, signIn }) => {
  const { tap, see } = on(page)
  await signIn('traveller', quietPage)
  await searched(page, 'integratedTraffic/index', { DepartDateFlightJson: { fulldate: '2026-03-22' } })
  await tap(/NV1021|^预订$|^订$/)
  await see('当日舱位已售罄，请更改日期或航班')
  await tap('更改日期或舱等')
  await tap('更换航班')
  await see('HU7604')
  await page.goBack()
  await tap('更改日期或舱等')
  await tap('3月23日')
  await tap(/^订/)
  await see('03-23 周一 08:00')
})

test('the last traveller, when he comes late, takes the place that is kept for him', async ({ page, signIn }) => {
  const { tap, see, book } = on(page)
  await signIn('traveller', quietPage)
  let tell = () => {}
  const isTold = new Promise<void>(resolve => (tell = resolve))
  await page.route('**/GetLastFlightOrderCustomer', route => isTold.then(() => route.continue()))
  await searched(page, 'flight/list?lineType=0', {})
  await tap('HU7604')
  await book('￥620')
  await see('请选择乘机人')
  const phone = page.getByRole('textbox', { name: '手机号' }).filter({ visible: true })
  await atRest(phone)
  const { y } = (await phone.boundingBox())!
  tell()
  await see('陈一鸣')
  expect((await phone.boundingBox())!.y).toBeCloseTo(y, -1)
})
