import type { Page } from '@playwright/test'
import { expect, leaveInRecord, test } from '../app'

function on(page: Page) {
  const shown = (role: 'button' | 'checkbox' | 'radio', name: string | RegExp) =>
    page.getByRole(role, { name }).filter({ visible: true }).first()
  const tap = (name: string | RegExp) => shown('button', name).click()
  const tick = (name: string | RegExp) => shown('checkbox', name).click()
  const rows = page.getByRole('list', { name: '航班', exact: true }).getByRole('listitem')
  return {
    tap,
    tick,
    pick: (name: string | RegExp) => shown('radio', name).click(),
    see: (text: string | RegExp) => expect(page.getByText(text).filter({ visible: true }).first()).toBeVisible(),
    row: (text: string) => rows.filter({ hasText: text }).last().click(),
    async add(...names: string[]) {
      await tap('添加乘机人')
      for (const name of names) await tick(name)
      await tap('确认')
    },
    async submit() {
      await tick('同意协议')
      await tap('提交订单')
    },
  }
}

const place = (cityId: number, cityName: string, airCode: string) => ({ cityId, cityName, airName: cityName, airCode })
const [shanghai, beijing] = [place(321, '上海', 'SHA'), place(53, '北京', 'BJS')]

/** It writes nothing into the settings behind the test's back. */
const quietPage = '/pages/product2.0/flight/writeOrder/writeOrder'

/** Opens a list as after a search from 上海 to 北京, out tomorrow and back on Thursday. */
async function searched(page: Page, lineType: number, settings: object, isPrivate = false) {
  await leaveInRecord(page, {
    depAddressData: shanghai,
    arrAddressData: beijing,
    DepartDateFlightJson: { fulldate: '2026-03-17' },
    backDepartDateFlightJson: { fulldate: '2026-03-19' },
    ...settings,
  })
  await page.goto(`/index.html?searched#/pages/product2.0/flight/list/list?lineType=${lineType}&isPrivate=${Number(isPrivate)}`)
}

const book = (page: Page, price: string) =>
  page.getByRole('group', { name: price }).filter({ visible: true }).first().getByRole('button', { name: /^(预订|订|设为|选)/ }).click()

test('a round trip abroad is ordered, paid and opened', async ({ page, signIn }) => {
  const { tap, see, row, add, submit } = on(page)
  await signIn('traveller', '/pages/product3.0/integratedTraffic/index')
  await page.getByRole('tab', { name: /国际/ }).click()
  // The tab before slides away.
  const form = page.getByRole('tabpanel', { name: '国际机票' })
  for (const [field, name] of [['请选择出发地', '上海'], ['请选择目的地', '东京']] as const) {
    await form.getByRole('button', { name: field }).click()
    await page.getByPlaceholder(/机场中文/).fill(name)
    await page.getByRole('button', { name: new RegExp(`^(城市 ?)?${name}( .*)?$`) }).last().click()
  }
  await page.getByRole('radio', { name: '往返' }).click()
  await tap(/^查询$/)
  await tap(/^03-16/)
  for (const day of [/3月20日/, /3月25日/]) await page.getByRole('dialog').getByRole('button', { name: day }).first().click()
  await row('HU507')
  await tap(/^订$/)
  await see('上海-东京（往返)')
  await see('(去)经济舱 (返)经济舱')
  await add('陈一鸣')
  await see(/护照 E/)
  await submit()

  await tap('确认支付')
  await tap('查看订单')
  await expect(page).toHaveURL(/order2.0\/flight\/detail\?orderNo=F20269001/)
  await tap('行李额及退改政策')
  await page.getByRole('tab', { name: '返程' }).last().click()
  await expect(page.getByRole('dialog', { name: '机票详情' }).last()).toContainText('退改规则去程返程东京-')
})

test('two fly in private with an insurance and points', async ({ page, signIn }) => {
  const { tap, tick, pick, see, row, add, submit } = on(page)
  await signIn('pointsSaver', quietPage)
  await searched(page, 0, {}, true)
  await row('HU7604')
  await book(page, '￥620')
  await add('叶知秋', '夏小满')
  await tap(/航班信息$/)
  await see(/HU7604/)
  await page.goBack()
  await tick('航空意外险')
  await tap(/^积分/)
  await pick('本单最高可用1280积分')
  await tap('明细')
  await see('2人 × ￥620')
  await see('1280分(-￥128)')
  await page.goBack()
  await submit()
  await expect(page).toHaveURL(/payment\/pay\/pay/)
  await see('1262')
})

test('a round trip over the standard, with an application and another coupon, waits for its approver', async ({ page, signIn }) => {
  const { tap, tick, pick, see, row, add, submit } = on(page)
  await signIn('traveller', quietPage)
  await searched(page, 1, { depAddressData: beijing, arrAddressData: shanghai })
  await row('CA6901')
  await book(page, '￥1400')
  await expect(page).toHaveURL(/list\?lineType=2/)
  await row('NV1021')
  await book(page, '经济舱')
  await add('孙悦')
  await tap(/^优惠券/)
  await tap('不使用优惠券')
  await see('不使用')
  await tap(/出差单/)
  await tick(/CC20260003/)
  await tap('确定')
  await page.getByLabel('超规原因').fill('陪同客户')
  await tap('预订部门')
  await tap(/^市场部$/)
  await tap(/^请选择$/)
  await pick('沈青')
  await tap('确定')
  await submit()
  await expect(page).toHaveURL(/order3.0\/flight\/detail\?orderNo=F20269001/)
  await see('待审批')
})
