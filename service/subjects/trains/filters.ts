/*
 * Filters and sorts the results of a train search and builds the filter lists shown beside them.
 * Each filter numbers its entries from 1 and tells which of them a row belongs to, so direct
 * trains and transfer routes go through the same `narrow`. A search's choices and the marks in the
 * lists use these same numbers.
 */
import dayjs from 'dayjs'
import type { Train, TrainFilter, TrainListParams } from '../../../src/common/endpoints/train/search'

type Journey = Pick<Train, 'DepartTime' | 'ArriveTime' | 'DepartStationName' | 'ArriveStationName'>

export interface Filter<Row> {
  list: keyof TrainFilter
  /** The names of the filter's entries, which are numbered from 1. */
  names: string[]
  /**
   * When this is empty, the filter lets every row through.
   */
  chosen: number[]
  /** A row passes when all of these are chosen. */
  entriesOf: (row: Row) => number[]
}

const unrestricted = '不限'
const types = ['高铁(G)', '动车(D)', '直达(Z)', '快速(K)']
const times = ['凌晨 00:00-06:00', '上午 06:00-12:00', '下午 12:00-18:00', '晚上 18:00-24:00']
/**
 * 13:20 gives 2 + 1 = 3, the afternoon; 12:00 sharp belongs there too, as each quarter includes
 * its start.
 */
const quarterOfDay = (time: string) => [Math.floor(dayjs(time).hour() / 6) + 1]

const departure = ({ DepartTime }: Journey) => dayjs(DepartTime).valueOf()
const arrival = ({ ArriveTime }: Journey) => dayjs(ArriveTime).valueOf()
const duration = (journey: Journey) => arrival(journey) - departure(journey)

/** The sort key for each `Rank`, ascending. */
const orders: Record<number, (journey: Journey) => number> = {
  0: departure,
  1: journey => -departure(journey),
  2: arrival,
  3: journey => -arrival(journey),
  5: duration,
  6: journey => -duration(journey),
}

/** A filter whose entries are the places that the rows name, and those that were asked for. */
export function placeFilter<Row>(list: keyof TrainFilter, rows: Row[], placeOf: (row: Row) => string, asked: string[] = []): Filter<Row> {
  const chosen = asked.filter(name => name !== unrestricted).map(name => name.replace(/站$/, ''))
  // A place that was asked for but that no row names still gets a number. Otherwise it would be 0
  // and could not be shown as chosen in the list.
  const names = [...new Set([...rows.map(placeOf), ...chosen])]
  const entry = (name: string) => names.indexOf(name) + 1
  return { list, names, chosen: chosen.map(entry), entriesOf: row => [entry(placeOf(row))] }
}

interface Kind<Row> {
  trainsOf: (row: Row) => Pick<Train, 'TrainNo' | 'HaveTicket'>[]
  onlyWithTickets: boolean
  more?: Filter<Row>[]
}

/** The rows that a search asks for in its order, and the filter lists with its choices marked. */
export function narrow<Row extends Journey>(rows: Row[], search: TrainListParams, { trainsOf, onlyWithTickets, more = [] }: Kind<Row>) {
  const filters: Filter<Row>[] = [
    {
      list: 'TrainRecommendList',
      names: ['仅看有票'],
      chosen: onlyWithTickets ? [1] : [],
      // A train without tickets gives 0, which is no entry, so its row fails once the filter is
      // on.
      entriesOf: row => trainsOf(row).map(({ HaveTicket }) => Number(HaveTicket)),
    },
    {
      list: 'TrainTypeList',
      names: types,
      chosen: search.TrainTypeList,
      // G102 finds 高铁(G) and gives 1. A letter that is not in `types` gives 0, so such trains
      // disappear as soon as a type is chosen.
      entriesOf: row => trainsOf(row).map(({ TrainNo }) => types.findIndex(type => type.includes(`(${TrainNo[0]})`)) + 1),
    },
    { list: 'DepartTimeList', names: times, chosen: search.TrainDepartTimeList, entriesOf: row => quarterOfDay(row.DepartTime) },
    { list: 'ArriveTimeList', names: times, chosen: search.TrainArriveTimeList ?? [], entriesOf: row => quarterOfDay(row.ArriveTime) },
    placeFilter('DepartStationList', rows, row => row.DepartStationName, search.DepartStationList),
    placeFilter('ArriveStationList', rows, row => row.ArriveStationName, search.ArriveStationList),
    ...more,
  ]
  // A `Rank` that has no key, such as 4, sorts by departure.
  const order = orders[search.Rank] ?? departure

  // Filtering comes first and makes a new array, so sorting leaves the caller's rows in their
  // order. In the lists, 不限 takes Id 0 and is selected when nothing is chosen; with [2] chosen,
  // the second name is marked instead.
  return {
    rows: rows
      .filter(row => filters.every(({ chosen, entriesOf }) => !chosen.length || entriesOf(row).every(entry => chosen.includes(entry))))
      .sort((a, b) => order(a) - order(b)),
    lists: Object.fromEntries(filters.map(({ list, names, chosen }) => [
      list,
      [unrestricted, ...names].map((Name, Id) => ({ Id, Name, IsSelect: chosen.length ? chosen.includes(Id) : !Id })),
    ])) as TrainFilter,
  }
}
