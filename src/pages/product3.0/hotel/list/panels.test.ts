import { expect, test } from 'vitest'
import type { FilterItem, HotelFilters } from '@/common/hotel/types'
import type { Choice } from '@/mixins/hotel/list/choices'
import { hasChoice, isChosen, linesOf, panelGroups, priceAndStarsOf, priceBetween, rangeOf, rangeText, tapItem } from './panels'

/** "*" marks a list's "all" item, "+" a bed. The name is the value, up to a ":". */
const items = (names: string) => names.split(' ').map((name): FilterItem => ({
  Name: name.replace(/[*+]/, ''),
  Value: name.replace(/[*+]/, '').replace(/:.*/, ''),
  Style: name.startsWith('*') ? 'all' : name.startsWith('+') ? 'bed' : '',
}))
const list = (Name: string, names: string) => ({ Name, Level: 2 as const, List: items(names) })
const filters: HotelFilters = {
  FilterArea: list('行政区', '不限 黄浦 静安'),
  FilterBusiness: list('商业区', '外滩'),
  HotelProtocolBrandAll: list('全部', '*all reduced'),
  HotelProtocolBrand: {
    Name: '连锁',
    Level: 3,
    List: [{ Name: '不限', Type: -1, List: items('chains big') }, { Name: '舒适', Type: 1, List: items('*comfort a b') }],
  },
  HotelNoProtocolBrand: list('单体', 'one two'),
  FilterBrand: { Name: '品牌', Level: 3, List: [{ Name: '热门', List: items('a b') }, { Name: '舒适', List: items('*comfort a c') }] },
  FilterBreakfastsAndBedTypes: list('床型早餐', '+king +twin breakfast cancel'),
  FilterPeoples: list('人数', '*any 1人 2人'),
  FilterPrice: {
    Name: '价格',
    Level: 2,
    List: [{ Name: '￥200以下', Value: '9_0,200' }, { Name: '￥200-300', Value: '9_200,300' }, { Name: '￥1500以上', Value: '9_1500,1500' }],
  },
}

/** What is chosen after taps in a panel, each the group and the item, or the group, its part and the item. */
function tapAll(panel: number, taps: string) {
  const groups = panelGroups(panel, filters)
  const chosen = new Map<string, Choice[]>()
  for (const tap of taps.split(', ')) {
    const path = tap.split('/')
    const group = groups.find(({ Name }) => Name === path[0])!
    const part = group.parts.find(({ Name }) => Name === path.at(-2)) ?? group.parts[0]!
    const item = part.List.find(({ Name }) => Name === path.at(-1))!
    chosen.set(group.type, tapItem(chosen.get(group.type) ?? [], item, part, group, groups))
  }
  return [...chosen.values()].flat().map(({ Value }) => Value).join(' ')
}

test.each([
  [1, '行政区/黄浦, 商业区/外滩', '外滩'],
  [1, '行政区/黄浦, 行政区/黄浦', '黄浦'],
  [2, '单体/one, 单体/two, 全部/reduced', 'reduced'],
  [2, '全部/reduced, 单体/one', 'reduced one'],
  [2, '全部/all, 单体/one, 单体/two, 单体/one', 'two'],
  [2, '全部/all, 连锁/舒适/a', 'a'],
  [2, '单体/one, 连锁/舒适/a, 连锁/不限/chains, 连锁/不限/big', 'one chains big'],
  [2, '连锁/不限/chains, 连锁/舒适/a', 'a'],
  [2, '连锁/舒适/a, 连锁/舒适/b, 连锁/舒适/comfort', 'comfort'],
  [2, '连锁/舒适/comfort, 连锁/舒适/a, 连锁/舒适/a', ''],
  [3, '品牌/热门/a, 品牌/舒适/a', ''],
  [3, '品牌/热门/b, 品牌/热门/a, 品牌/舒适/comfort', 'b comfort'],
  [3, '床型早餐/king, 床型早餐/twin, 床型早餐/breakfast, 床型早餐/twin', 'breakfast twin'],
  [3, '床型早餐/breakfast, 床型早餐/cancel, 床型早餐/breakfast', 'cancel'],
  [3, '人数/1人, 人数/2人, 人数/any', 'any'],
  [3, '价格/￥200以下, 价格/￥200-300', '9_200,300'],
  [3, '价格/￥200以下, 价格/￥200以下', ''],
])('panel %i: %s leaves "%s"', (panel, taps, chosen) => {
  expect(tapAll(panel, taps)).toBe(chosen)
})

test.each([
  [0, 200, '200以下', '￥0-200', '￥200以下'],
  [200, 300, '￥200-300', '￥200-300', '￥200-300'],
  [300, 700, '￥300-700', '￥300-700', undefined],
  [1500, 1500, '1500以上', '￥1500-1500', '￥1500以上'],
])('a slider at %i and %i is %s', (min, max, Name, text, marked) => {
  const price = priceBetween(min, max)
  const group = panelGroups(3, filters)[3]!
  expect([price.Name, price.Value, rangeOf(price), rangeText(price)]).toEqual([Name, `9_${min},${max}`, [min, max], text])
  expect(group.parts[0]!.List.find(item => isChosen([price], item, group))?.Name).toBe(marked)
  expect(hasChoice([price], group)).toBe(true)
})

test.each([
  [[0, 150], '￥150以下', '9_0,150'],
  [[1000, 999999], '￥1000以上', '9_1000,1500'],
])('%j of a search form is %s', (Price, Name, Value) => {
  expect(priceAndStarsOf({ Price })).toEqual([{ Name, Value, Type: 'price' }])
})

test('long names of agreements stand on two lines', () => {
  const [all, chains] = panelGroups(2, filters)
  const lines = (Name: string, group = all!, Style: FilterItem['Style'] = '') => linesOf({ Name, Value: '', Style }, group)
  expect(['长宁公寓', '江畔花园酒店', '人民广场城市酒店'].map(name => lines(name))).toEqual(['长宁公寓', '江畔\n花园酒店', '人民广场\n城市酒店'])
  expect([lines('全部舒适协议酒店', chains, 'all'), lines('云栖精选酒店', chains)]).toEqual(['全部舒适\n协议酒店', '云栖精选酒店'])
})
