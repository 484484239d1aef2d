import dayjs from 'dayjs'
import { GetTrainList, type Train, type TrainFilter } from '../../../src/common/endpoints/train/search'
import { answer, okFields, refuse } from '../../machinery/answer'
import { cities } from '../cities/cities'
import { frequentlyUsedOf } from '../frequentlyUsed/frequentlyUsed'
import { trainsOf } from './trains'

const unrestricted = '不限'
const types = ['高铁(G)', '动车(D)', '直达(Z)', '快速(K)']
const times = ['凌晨 00:00-06:00', '上午 06:00-12:00', '下午 12:00-18:00', '晚上 18:00-24:00']
const quarterOfDay = (time: string) => Math.floor(dayjs(time).hour() / 6) + 1

const departure = ({ DepartTime }: Train) => dayjs(DepartTime).valueOf()
const arrival = ({ ArriveTime }: Train) => dayjs(ArriveTime).valueOf()
const duration = (train: Train) => arrival(train) - departure(train)

/** The sort key for each `Rank`, ascending. */
const orders: Record<number, (train: Train) => number> = {
  0: departure,
  1: train => -departure(train),
  2: arrival,
  3: train => -arrival(train),
  5: duration,
  6: train => -duration(train),
}

interface Filter {
  list: keyof TrainFilter
  /** The names of the filter's entries, which are numbered from 1. */
  names: string[]
  chosen: number[]
  entryOf: (train: Train) => number
}

function stationFilter(
  list: keyof TrainFilter,
  field: 'DepartStationName' | 'ArriveStationName',
  trains: Train[],
  chosen: string[],
): Filter {
  const names = [...new Set(trains.map(train => train[field]))]
  const entry = (name: string) => names.indexOf(name.replace(/站$/, '')) + 1
  return { list, names, chosen: chosen.filter(name => name !== unrestricted).map(entry), entryOf: train => entry(train[field]) }
}

answer(GetTrainList, (search, { world, member }) => {
  const [from, to] = [search.DepartStationCode, search.ArriveStationCode].map(code => cities.find(city => city.code === code))
  if (!from || !to) return refuse('请选择出发地和目的地')
  const { used } = frequentlyUsedOf(world).of(member)
  const trains = trainsOf(world).between(from, to, search.DepartDate).map(train => ({
    ...train,
    IsCommonlyUsed: used.some(({ productType, mainKey }) => productType === 6 && mainKey === train.TrainNo),
  }))

  const filters: Filter[] = [
    {
      list: 'TrainRecommendList',
      names: ['仅看有票'],
      chosen: search.IsOnlyHaveTicket ? [1] : [],
      entryOf: ({ HaveTicket }) => Number(HaveTicket),
    },
    {
      list: 'TrainTypeList',
      names: types,
      chosen: search.TrainTypeList,
      entryOf: ({ TrainNo }) => types.findIndex(type => type.includes(`(${TrainNo[0]})`)) + 1,
    },
    { list: 'DepartTimeList', names: times, chosen: search.TrainDepartTimeList, entryOf: ({ DepartTime }) => quarterOfDay(DepartTime) },
    {
      list: 'ArriveTimeList',
      names: times,
      chosen: search.TrainArriveTimeList ?? [],
      entryOf: ({ ArriveTime }) => quarterOfDay(ArriveTime),
    },
    stationFilter('DepartStationList', 'DepartStationName', trains, search.DepartStationList),
    stationFilter('ArriveStationList', 'ArriveStationName', trains, search.ArriveStationList),
  ]
  const order = orders[search.Rank] ?? departure

  return okFields({
    TrainResponse: {
      DepartStationName: from.name,
      ArriveStationName: to.name,
      TrainList: trains
        .filter(train => !search.IsCommonlyUsed || train.IsCommonlyUsed)
        .filter(train => filters.every(({ chosen, entryOf }) => !chosen.length || chosen.includes(entryOf(train))))
        .sort((a, b) => order(a) - order(b)),
      TrainFilter: Object.fromEntries(filters.map(({ list, names, chosen }) => [
        list,
        [unrestricted, ...names].map((Name, Id) => ({ Id, Name, IsSelect: chosen.length ? chosen.includes(Id) : !Id })),
      ])),
    },
  })
})
