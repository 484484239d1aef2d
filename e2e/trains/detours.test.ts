import type { Page } from '@playwright/test'
import { expect, leaveInRecord, test } from '../app'
import { submitForm } from '../submitForm'

const createOrder = 'TrainTicket/CreateTrainOrder'
const tickets = 'TrainTicket/GetTrainDetail'

function handsOn(page: Page) {
  const shown = (role: 'button' | 'checkbox', name: string | RegExp) =>
    page.getByRole(role, { name, exact: typeof name === 'string' }).filter({ visible: true })
  const tap = (name: string | RegExp, place = 0) => shown('button', name).nth(place).click()
  const see = (text: string | RegExp) => expect(page.getByText(text).filter({ visible: true }).first()).toBeVisible()

  /** Submits the form, which stays open: the service takes no orders. */
  async function order() {
    const { BookPassengerList, ...terms } = await submitForm(page, createOrder)
    await tap('知道了')
    return { ...terms, travellers: BookPassengerList.map(({ Name }: { Name: string }) => Name) }
  }

  /** On a day without seats the popup leads to the other trains. */
  async function lookForAnotherTrain({ train = /^G6次/, offer = '免登录购票', isReloaded = true } = {}) {
    await page.route(`**/${tickets}`, async (route) => {
      const reply = await (await route.fetch()).json()
      await route.fulfill({ json: { ...reply, TrainDetailInfo: { ...reply.TrainDetailInfo, TicketList: [] } } })
    })
    await tap(/^3月20日/)
    await see('暂无相关坐席信息')
    await page.unroute(`**/${tickets}`)
    await tap('更换车次')
    await shown('button', train).waitFor()
    if (isReloaded) await page.reload()
    await shown('button', train).click({ position: { x: 40, y: 40 } })
    await see(offer)
  }

  async function signInToRail() {
    await page.getByPlaceholder('请填写12306用户名/手机号/邮箱').fill('rail_ok')
    await page.getByPlaceholder('请填写12306密码').fill('rail1234')
    await tap('登录')
  }

  return { shown, tap, see, order, lookForAnotherTrain, signInToRail }
}

test('whatever the user looks at in between, the order is for whom and for what he has chosen', async ({ page, signIn, service }) => {
  test.slow()
  const { shown, tap, see, order, lookForAnotherTrain, signInToRail } = handsOn(page)
  await signIn('traveller')
  await service.refuse(createOrder, { message: '暂停售票', code: '0009' })
  const city = (szm: string, name: string) => ({ szm, name, cityName: name, type: 'city' })
  await leaveInRecord(page, { tapDepat: city('SHA', '上海'), tapArrive: city('BJS', '北京'), DepartDateTrainJson: { fulldate: '2026-03-17' } })
  await page.goto('/index.html#/pages/product3.0/integratedTraffic/index?productType=6')
  await tap('查询')
  await shown('button', /^G2次/).click({ position: { x: 40, y: 40 } })
  await tap('订', 1)

  await tap('添加乘车人')
  for (const name of ['陈一鸣', '张敏']) await shown('checkbox', new RegExp(name)).click()
  await tap(/^确认/)
  await tap(/^预订部门/)
  await tap('市场部')
  await shown('checkbox', /铁路意外险/).click()
  const chosen = { travellers: ['张敏'], DepartmentId: 12, InsuranceIds: [621], IsTravelBussiness: 1 }
  // A list names the train by the railway's id, the form's own days by its number.
  const idOf = (no: string): unknown => expect.stringMatching(new RegExp(`.${no}0$`))
  const [first, later] = [{ TrainId: idOf('G2'), DepDate: '2026-03-17 07:00' }, { TrainId: 'G2', DepDate: '2026-03-19' }]

  const detours: [name: string, detour: () => Promise<unknown>, train: object][] = [
    ['none', async () => {}, first],
    ['another train looked at, then another day booked', async () => {
      await tap('更改日期或座席')
      await lookForAnotherTrain({ isReloaded: false })
      await page.goBack()
      await shown('button', /^G6次/).waitFor()
      await page.goBack()
      await tap(/^3月19日/)
      await tap('订', 1)
      await see('03月19日')
    }, later],
    ['the way back to the first form', async () => {
      await page.goBack()
      await page.getByRole('dialog').getByRole('button', { name: '关闭' }).click()
    }, first],
    ['a reload', async () => {
      await page.reload()
      await see('市场部')
    }, first],
    ['another train booked, with reloads', async () => {
      await tap('更改日期或座席')
      await lookForAnotherTrain()
      await tap('订', 1)
      await see('03月20日')
      await page.reload()
      await see('市场部')
    }, { TrainId: idOf('G6'), DepDate: expect.stringContaining('2026-03-20') }],
    ['a grab, with a rail account, and a reload', async () => {
      await tap('更改日期或座席')
      await lookForAnotherTrain({ train: /^G8次/, offer: '高速抢票' })
      await shown('button', /^抢/).last().click()
      await signInToRail()
      await see('市场部')
      await page.reload()
      await see('市场部')
    }, { TrainId: idOf('G8'), TicketModel: 1, Is12306Account: true, InsuranceIds: [] }],
    ['the way back to a form without that account', async () => {
      for (const place of [/^抢/, /^G8次/]) {
        await page.goBack()
        await shown('button', place).first().waitFor()
      }
      await page.goBack()
      await see('03月20日')
    }, { TrainId: idOf('G6'), TicketModel: 3 }],
  ]
  for (const [name, detour, train] of detours) {
    await detour()
    expect(await order(), name).toMatchObject({ ...chosen, ...train })
  }
})
