import type { Page } from '@playwright/test'
import { endApp, expect, leaveInRecord, test } from './app'

const flightPlace = (cityId: number, cityName: string, airCode: string) => ({ cityId, cityName, airName: cityName, airCode })
const trainPlace = (CityId: number, name: string, szm: string) => ({ CityId, name, szm, cityName: name, type: 'city' })
const search = {
  depAddressData: flightPlace(321, '上海', 'SHA'),
  arrAddressData: flightPlace(53, '北京', 'BJS'),
  tapDepat: trainPlace(321, '上海', 'SHA'),
  tapArrive: trainPlace(53, '北京', 'BJS'),
  HotelSearchData: { CityId: '5_321', CityName: '上海', Date: ['2026-03-17', '2026-03-19'] },
}
const buttonOf = (page: Page) => (name: string | RegExp) => page.getByRole('button', { name, exact: true }).filter({ visible: true })

/** Chooses the city after the phone has ended the app under the list of cities. */
async function pickAfterEnd(page: Page, city: string, openSide = async () => {}) {
  await expect(buttonOf(page)('广州').first()).toBeVisible()
  await endApp(page)
  await openSide()
  await buttonOf(page)(city).first().tap()
}

const forms: [name: string, address: string, way: (string | RegExp)[], city: string, shown: RegExp][] = [
  ['flight list', 'flight/list?lineType=0', [/^上海 ?- ?北京/, '北京'], '广州', /重新搜索.*上海.*广州/s],
  ['train list', 'train/list', [/^上海.*北京/, '北京'], '广州', /重新搜索.*上海.*广州/s],
  ['hotel list', 'hotel/list/list', [/^上海 住/, '上海'], '北京', /北京.*完成/s],
]

for (const [name, address, way, city, shown] of forms) {
  test(`a city picked after the phone has ended the app is that of the search over the ${name}`, async ({ page, signIn }) => {
    await signIn('traveller')
    await leaveInRecord(page, search)
    await page.goto(`/index.html#/pages/product3.0/${address}`)
    const button = buttonOf(page)
    for (const step of way) await button(step).last().tap()
    await pickAfterEnd(page, city)
    await expect(page.getByRole('dialog', { name: '重新搜索' }).or(page.getByRole('region', { name: '修改搜索' }))).toHaveText(shown)
  })
}

test('the first city abroad picked after the phone has ended the app opens the search abroad', async ({ page, signIn }) => {
  await signIn('classic', '/pages/product2.0/lineIndex?productType=1')
  const button = buttonOf(page)
  await button(/请选择目的地|上海/).first().tap()
  await pickAfterEnd(page, '曼谷', () => page.getByRole('tab', { name: /国际/ }).filter({ visible: true }).tap())
  await expect(page).toHaveURL(/lineIndex/)
  await expect(page.getByRole('tab', { name: '国际' })).toHaveAttribute('aria-selected', 'true')
  await expect(button(/曼谷/)).toBeVisible()
})

test('a city picked after the phone has ended the app is the one in which a place is looked for', async ({ page, signIn }) => {
  await signIn('traveller', '/pages/index3.0/offenUsed/index?productType=7')
  const button = buttonOf(page)
  await button('常用管理').tap()
  await button('编辑').last().tap()
  await button('修改地点').tap()
  await button(/上海/).last().tap()
  await pickAfterEnd(page, '广州')
  await expect(page.getByRole('dialog', { name: /的地点/ })).toContainText('广州')
})
