import { expect, leaveInRecord, test } from '../app'

const place = (cityId: number, cityName: string, code: string) =>
  ({ cityId, cityName, airName: cityName, airCode: code, name: cityName, szm: code, type: 'city' })
const [shanghai, beijing, day] = [place(321, '上海', 'SHA'), place(53, '北京', 'BJS'), { fulldate: '2026-03-17' }]

const forms = {
  flight: {
    search: { depAddressData: shanghai, arrAddressData: beijing, DepartDateFlightJson: day },
    list: 'flight/list?lineType=0&isPrivate=1',
    row: /CA1520/,
    wayToBuy: 0,
    createOrder: 'Flight/CreateFlightOrder',
  },
  train: {
    search: { tapDepat: shanghai, tapArrive: beijing, requestTrainlist: { dSzm: 'SHA', aSzm: 'BJS' }, DepartDateTrainJson: day },
    list: 'train/list?isPrivate=1',
    row: /^G2次/,
    // The first wants a rail account.
    wayToBuy: 1,
    createOrder: 'TrainTicket/CreateTrainOrder',
  },
}

for (const [product, { search, list, row, wayToBuy, createOrder }] of Object.entries(forms)) {
  test(`a private ${product} stays private after a look at a business order`, async ({ page, signIn, service }) => {
    const shown = (role: 'button' | 'checkbox', name: string | RegExp, place = 0) =>
      page.getByRole(role, { name }).filter({ visible: true }).nth(place)
    await signIn('traveller', '/pages/product3.0/flight/writeOrder/writeOrder')
    await service.fail(createOrder, { once: true })
    await leaveInRecord(page, search)
    await page.goto(`/index.html?searched#/pages/product3.0/${list}`)
    await shown('button', row).click({ position: { x: 40, y: 40 } })
    await shown('button', /^订$/, wayToBuy).click()
    await shown('button', /添加乘.人/).click()
    await shown('checkbox', '夏小满').click()
    await shown('button', '确认').click()
    if (product === 'flight') await shown('checkbox', '同意协议').click()
    await shown('button', '提交订单').click()

    await shown('button', '查看订单').click()
    await page.getByRole('article', { name: '订单T20260005' }).click()
    await expect(page.getByText('因公').filter({ visible: true }).first()).toBeVisible()
    await page.goBack()
    await page.getByRole('article', { name: '订单T20260005' }).waitFor()
    await page.goBack()
    const sending = page.waitForRequest(request => request.url().endsWith(createOrder))
    await shown('button', '提交订单').click()
    expect((await sending).postDataJSON()).toMatchObject({ IsTravelBussiness: 0, BookPassengerList: [{ Name: '夏小满' }] })
  })
}
