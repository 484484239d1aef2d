import { expect, test } from 'vitest'
import type { FilterEntry, TrainFilter } from '@/common/endpoints/train/search'
import { conditionsOf, resultOf, tapEntry, withoutRestrictions } from './filterLists'

/** "不限" and the others, with those selected that have a star. */
const list = (names: string): FilterEntry[] =>
  names.split(' ').map((name, Id) => ({ Id, Name: name.replace('*', ''), IsSelect: name.endsWith('*') }))
const selected = (entries: FilterEntry[] = []) => entries.filter(({ IsSelect }) => IsSelect).map(({ Name }) => Name)

const types = 1
const stations = 2

test.each<[section: number, before: string, tapped: string, after: string[]]>([
  [types, '不限* 高铁 动车', '动车', ['动车']],
  [types, '不限 高铁* 动车', '动车', ['高铁', '动车']],
  [types, '不限 高铁* 动车', '高铁', ['不限']],
  [types, '不限 高铁* 动车*', '不限', ['不限']],
  [types, '不限* 高铁 动车', '不限', ['不限']],
  [stations, '不限* 上海 上海虹桥', '上海', ['上海']],
  [stations, '不限 上海* 上海虹桥', '上海虹桥', ['上海虹桥']],
  [stations, '不限 上海* 上海虹桥', '上海', ['不限']],
])('section %i: of "%s", a tap on %s leaves %j', (section, before, tapped, after) => {
  const entries = list(before)
  const lists = tapEntry({ TrainTypeList: entries, DepartStationList: entries }, section, entries.find(({ Name }) => Name === tapped)!)
  expect(selected(section === types ? lists.TrainTypeList : lists.DepartStationList)).toEqual(after)
})

const chosen: TrainFilter = {
  TrainRecommendList: list('不限 仅看有票*'),
  TrainTypeList: list('不限 高铁* 动车*'),
  DepartTimeList: list('不限 凌晨 上午*'),
  ArriveTimeList: list('不限*'),
  DepartStationList: list('不限*'),
  ArriveStationList: list('不限 北京 北京南*'),
}

test.each([Number, String])('the result names stations by name and the rest by id, which the service writes as %o', (written) => {
  const told = Object.fromEntries(Object.entries(chosen).map(([name, entries]: [string, FilterEntry[]]) =>
    [name, entries.map(entry => ({ ...entry, Id: entry.Id && written(entry.Id) }))])) as TrainFilter
  const [params, entries] = resultOf(told, false, true)
  expect(params).toEqual({
    TrainTypeList: [1, 2],
    DepartStationList: ['不限'],
    ArriveStationList: ['北京南'],
    TrainDepartTimeList: [2],
    TrainArriveTimeList: [],
    IsOnlyHaveTicket: 1,
    isSetFilterCount: true,
  })
  expect(entries.map(({ type, entity }) => `${type} ${entity.Name}`)).toEqual(['1 高铁', '1 动车', '4 上午', '2 不限', '3 北京南', '0 仅看有票'])
  expect(conditionsOf(chosen).map(({ Type, Name }) => `${Type} ${Name}`)).toEqual(['3 北京南', '4 上午', '1 高铁', '1 动车'])
})

test('journeys with a change of trains have more, and missing lists ask for nothing', () => {
  const lists = { TrainRecommendList: list('不限 仅看有票* 同站换乘*'), TransferCityList: list('不限 南京* 济南*'), TransferTimeList: list('不限* 1小时') }
  const [params, entries] = resultOf(lists, true, false)
  expect(params).toMatchObject({
    TrainTypeList: [],
    DepartStationList: [],
    TransferCityList: ['南京', '济南'],
    TransferTimeList: [],
    FilterRecommendList: [1, 2],
  })
  expect(entries.map(({ type, entity }) => `${type} ${entity.Name}`)).toEqual(['6 南京', '6 济南', '0 仅看有票'])
  expect(Object.values(withoutRestrictions(lists)).flatMap(selected)).toEqual(['不限', '不限', '不限'])
})
