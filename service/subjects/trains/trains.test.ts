import { expect, test } from 'vitest'
import { GetStopStations, GetTrainList, type Train, type TrainListParams } from '../../../src/common/endpoints/train/search'
import { GetTrainDetail } from '../../../src/common/endpoints/train/tickets'
import { ask } from '../../../src/common/request'
import { startService } from '../../testing'
import { trainsOf } from './trains'

function traveller() {
  const service = startService({ now: '2026-03-16 10:00' })
  service.signIn('traveller')
  service.withoutGaps()
  return service
}
const toBeijing: TrainListParams = {
  DepartStationCode: 'SHA',
  ArriveStationCode: 'BJS',
  DepartDate: '2026-03-18',
  Rank: 0,
  DepartStationList: [],
  ArriveStationList: ['不限'],
  TrainTypeList: [],
  TrainDepartTimeList: [],
}
async function search(more: Partial<TrainListParams> = {}) {
  const { TrainResponse } = (await ask(GetTrainList, { ...toBeijing, ...more }))!
  return { trains: TrainResponse.TrainList!, filter: TrainResponse.TrainFilter! }
}

test.each<[search: Partial<TrainListParams>, fits: (train: Train) => boolean]>([
  [{ TrainTypeList: [1, 2] }, ({ TrainNo }) => /[GD]/.test(TrainNo)],
  [{ TrainDepartTimeList: [2] }, ({ DepartTime }) => DepartTime >= '2026-03-18 06' && DepartTime < '2026-03-18 12'],
  [{ TrainArriveTimeList: [4] }, ({ ArriveTime }) => ArriveTime.slice(11) >= '18'],
  [{ DepartStationList: ['上海虹桥站'] }, ({ DepartStationName }) => DepartStationName === '上海虹桥'],
  [{ IsOnlyHaveTicket: 1 }, ({ HaveTicket }) => HaveTicket],
  [{ IsCommonlyUsed: 1 }, ({ TrainNo }) => TrainNo === 'G2'],
])('a search may ask for %j', async (asked, fits) => {
  traveller()
  const all = (await search()).trains
  const { trains } = await search(asked)
  expect(trains).toEqual(all.filter(fits))
  expect(trains.length).toBeGreaterThan(0)
  expect(trains.length).toBeLessThan(all.length)
})

test('what is sold is gone, from every list of that day', async () => {
  const { world } = traveller()
  const secondClass = async (DepartDate: string) =>
    (await search({ DepartDate })).trains.find(({ TrainNo }) => TrainNo === 'G4')!.trainSeatList![0]!
  const [before, otherDay] = [await secondClass('2026-03-18'), await secondClass('2026-03-19')]
  trainsOf(world).sell('G4', '2026-03-18', before.Code, before.Seats)
  expect(await secondClass('2026-03-18')).toEqual({ ...before, Seats: 0, IsGrabed: true, Label: '抢票' })
  expect(await secondClass('2026-03-19')).toEqual(otherDay)
})

test('trains leave, and come on sale fifteen days ahead', async () => {
  traveller()
  expect((await search({ DepartDate: '2026-03-16' })).trains.every(({ DepartTime }) => DepartTime >= '2026-03-16 10:00')).toBe(true)
  expect((await search({ DepartDate: '2026-03-30' })).trains.some(({ HaveTicket }) => HaveTicket)).toBe(true)
  expect((await search({ DepartDate: '2026-03-31' })).trains[0])
    .toMatchObject({ HaveTicket: false, IsToBeSold: true, ToBeSoldTips: '03月17日 08:00起售' })
})

test('a timetable tells the times of the list', async () => {
  traveller()
  const { DepartTime, ArriveTime, ...train } = (await search()).trains.find(({ TrainNo }) => TrainNo === 'G6')!
  const { TimeTables = [] } = (await ask(GetStopStations, { ...train, DepartDate: '2026-03-18' }))!
  expect(TimeTables.find(({ StationTypeForUser }) => StationTypeForUser === 1)!.DepTime).toBe(DepartTime.slice(11))
  expect(TimeTables.find(({ StationTypeForUser }) => StationTypeForUser === 3)!.ArrTime).toBe(ArriveTime.slice(11))
})

test('a train that calls at two stations of a city is told by their codes', async () => {
  const service = traveller()
  service.withTraits('train: two stations of one city')
  const { trains } = await search()
  const rows = trains.filter(({ TrainNo }) => TrainNo === 'G6')
  expect(rows.map(train => [train.DepartStationName, train.ArriveStationName]))
    .toEqual([['上海', '北京'], ['上海', '北京南'], ['上海虹桥', '北京'], ['上海虹桥', '北京南']])
  const [{ TrainId, DepartStationCode, ArriveStationCode, DepartTime: DepartDate }] = rows.slice(-1) as [Train]
  const reply = await ask(GetTrainDetail, { TrainId, DepartStationCode, ArriveStationCode, DepartDate })
  expect(reply?.TrainDetailInfo.TrainNoInfo).toMatchObject({ DepartStationName: '上海虹桥', ArriveStationName: '北京南' })
})
