import { beforeEach, expect, test } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { openPage } from '@/kit/page'
import { GetMyTravelStandard, type MyTravelStandard } from '@/common/endpoints/member/travelStandard'
import { ok, refuse, startService } from '../../../../service/testing'
import { standardCards } from './standardCards'
import { TravelStandardPage } from './TravelStandardPage'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService({ now: '2026-03-16 10:00' })
  service.signIn('traveller')
})

const { address } = GetMyTravelStandard
const rowsOf = (mine: MyTravelStandard, type: number, heading: string) =>
  standardCards(mine, type)[0]!.sections.find(section => section.heading === heading)?.rows.map(({ label, lines }) => [label, ...lines])

test('a standard with authorisations is fetched once, any other at each visit, and stands when that fails', async () => {
  const page = openPage(TravelStandardPage, { type: '51' })
  await page.fire('load')
  service.answerNext(address, ok({ MyTravelStandardInfo: { MyTrainConfig: { PermissionTypes: [] } } }))
  for (const type of [6, 5, 6, 10, 10, 6]) await page.showProduct(type)
  expect(service.calls(address).map(({ body }) => body.ProductType)).toEqual([5, 6, 6, 10, 10])

  const seen: unknown[] = []
  for (const type of [10, 7]) {
    service.answerNext(address, refuse('稍后再试'))
    await page.showProduct(type)
    seen.push([page.cards.length > 1, page.failure])
  }
  expect([seen, dialogs.toast?.title]).toEqual([[[true, undefined], [false, '稍后再试']], '稍后再试'])
})

test('rides and meals are listed by kind, each with its own rows', async () => {
  const page = openPage(TravelStandardPage, { type: '7' })
  await page.fire('load')
  const shown = () => page.cards
    .map(({ title, sections }) => [title, ...sections[0]?.rows.slice(2).map(({ label }) => label) ?? []].join(' '))
  expect(shown()).toEqual(['每月总额限制', '差旅用车 费用标准 同城限制 时段限额 距离限制 一线城市', '加班用车 费用标准 同城限制 时段限额 上车位置', '临时用车 费用标准 同城限制 时段限额 上车位置'])
  expect(page.cards[1]!.sections[0]!.rows.at(-1)).toMatchObject({ cities: '北京、上海、广州、深圳', lines: ['每日限额¥500及以下 每月限额无限制 单次限额¥260'] })
  await page.showProduct(10)
  expect(shown()).toEqual(['差旅用餐', '加班用餐 用餐时段 送餐地址', '其他用餐 送餐地址'])
})

test('missing lists count as empty', () => {
  const hotel = { PermittedBook: true, HotelCostNorm: 500 }
  expect(rowsOf({ MyHotelConfig: hotel }, 1, '差旅标准')![1]).toEqual(['全部城市', '￥500及以下/间夜'])
  expect(rowsOf({ MyHotelConfig: { ...hotel, HotelPeakTimeList: [{ Desc: '7月 ￥600' }] } }, 1, '差旅标准')![1])
    .toEqual(['全部城市', '7月 ￥600', '其它 ￥500及以下/间夜'])
  expect([1, 5, 6, 7, 10, 99].map(type => standardCards({}, type).length)).toEqual([2, 2, 1, 1, 0, 0])
})

test.each([
  [[1], undefined],
  [[0, 1, 2], [['1', ''], ['2', '允许']]],
])('authorisations described as %j', (types, rows) => {
  const PermissionTypeConfigInfos = types.map(PermissionType => ({ PermissionType, PermissionTypeDesc: String(PermissionType) }))
  expect(rowsOf({ MyTrainConfig: { PermissionTypes: ['2'], PermissionTypeConfigInfos } }, 6, '预订特殊授权')).toEqual(rows)
})
