import type { Page } from '@playwright/test'
import { expect, test } from '../app'
import { expectDrawn, holdMotion } from '../atRest'

test.use({ reducedMotion: 'no-preference' })

function tools(page: Page) {
  /** The first pages that have been asked for. */
  const searches: { FilterList: string[], ArrivalDate: string }[] = []
  page.on('request', (request) => {
    const body = request.url().endsWith('Hotel/Search') ? request.postDataJSON() : undefined
    if (body?.Page.Index === 1 && body.Page.Size === 10) searches.push(body)
  })
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).first()
  async function tap(...names: (string | RegExp)[]) {
    for (const name of names) await button(name).tap()
  }
  return { searches, button, tap, rows: page.getByRole('listitem') }
}

test('a traveller searches hotels abroad and narrows them down, one search a step', async ({ page, signIn }) => {
  const { searches, tap, rows } = tools(page)
  await signIn('traveller')
  await page.goto('/index.html#/pages/product3.0/hotel/index/index')
  await page.getByRole('tab', { name: '国际酒店' }).tap()
  const row = (name: string | RegExp) => page.getByRole('tabpanel', { name: '国际酒店' }).getByRole('button', { name, exact: true })
  await row('请选择入住城市').tap()
  await tap('曼谷')
  await row(/03月16日 今天/).tap()
  await tap(/^3月18日/, /^3月20日/, '酒店钻级', '四钻/高档', '确认')
  const letMove = await holdMotion(page)
  await row('查 询').tap()
  await expect(page.getByText('23家酒店')).toBeVisible()
  await expectDrawn(rows.first())
  await letMove()
  await expect(rows).toHaveCount(20)
  await rows.last().scrollIntoViewIfNeeded()
  await expect(rows).toHaveCount(23)

  await tap('筛选', '澜庭酒店', '位置距离', '火车站', '确认', '删除火车站', /^住 03-18/, /^3月21日/, /^3月23日/)
  await expect.poll(() => searches.map(({ FilterList, ArrivalDate }) => `${ArrivalDate.slice(-2)} ${FilterList}`))
    .toEqual(['18 8_4', '18 8_4,6_302', '18 3_310202,8_4,6_302', '18 8_4,6_302', '21 8_4,6_302'])
  await rows.first().tap()
  await expect(page).toHaveURL(/product2.0\/hotel\/detail\/detail\?Hid=3102.*isInternational=1/)
})

test('the first hotel home leads to the newer lists, and the first list filters its search', async ({ page, signIn }) => {
  const { searches, button, tap, rows } = tools(page)
  await signIn('traveller')
  await page.goto('/index.html#/pages/hotel/index/index')
  await expect(button('上海')).toBeVisible()
  await tap('当前位置')
  await expect(page.getByText('定位失败,请手动选择')).toBeVisible()
  await tap('上海', '北京')
  await page.getByRole('tab', { name: '海外' }).tap()
  await tap('查询')
  await expect(rows.first()).toContainText('Bangkok')
  await page.goBack()
  await page.getByRole('tab', { name: '国内' }).tap()
  await tap('查询')
  await expect(page).toHaveURL(/product3.0\/hotel\/list/)
  await expect(rows.first()).toContainText('国贸小院')

  await page.goto('/index.html#/pages/hotel/list/list')
  await expect(rows).toHaveCount(10)
  await tap('筛选')
  await expect(button('确认')).toBeVisible()
  await page.goBack()
  await expect(button('确认')).toBeHidden()
  await tap('价格星级')
  await page.getByRole('slider', { name: '最高价' }).fill('0')
  await expect(page.getByRole('slider', { name: '最高价' })).toHaveValue('1000')
  await page.getByRole('slider', { name: '最低价' }).fill('300')
  await tap('确认', '关键字/位置/品牌/酒店名')
  await tap(/^更多.*商/)
  await expect(page).toHaveURL(/hotel\/point/)
  await tap('望京')
  await expect(button('￥300以上')).toBeVisible()
  await expect.poll(() => searches.at(-1)!.FilterList).toEqual([expect.stringMatching(/^3_/), '9_300,999999'])
})
