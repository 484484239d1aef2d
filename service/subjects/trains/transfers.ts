import dayjs from 'dayjs'
import type { TransferRoute } from '../../../src/common/endpoints/train/search'
import type { TransferFacts, TransferTickets } from '../../../src/common/endpoints/train/tickets'
import type { World } from '../../machinery/world'
import { cities, type City } from '../cities/cities'
import { ticketModes, ticketsOf, trainNoInfoOf } from './tickets'
import { durationText, type RunningTrain, trainsOf } from './trains'

const hubs = cities.filter(({ name }) => ['北京', '济南', '徐州', '南京', '上海', '杭州', '郑州', '武汉', '长沙', '西宁'].includes(name))

const minutesBetween = (from: string, to: string) => dayjs(to).diff(from, 'minute')
export const waitOf = ({ ArriveTime }: Pick<RunningTrain, 'ArriveTime'>, { DepartTime }: Pick<RunningTrain, 'DepartTime'>) =>
  minutesBetween(ArriveTime, DepartTime)
const isSameStation = (first: RunningTrain, second: RunningTrain) => first.ArriveStationName === second.DepartStationName

function isConnection(first: RunningTrain, second: RunningTrain) {
  const wait = waitOf(first, second)
  return second.TrainNo !== first.TrainNo && wait >= (isSameStation(first, second) ? 20 : 60) && wait <= 240
}

function transferFactsOf(first: RunningTrain, second: RunningTrain): TransferFacts {
  const IsSameTransfer = isSameStation(first, second)
  const TransferTime = durationText(waitOf(first, second))
  return {
    TransferInfo: [...new Set([first.ArriveStationName, second.DepartStationName])].map(StationName => ({ StationName, TransferTime })),
    TotalTime: durationText(minutesBetween(first.DepartTime, second.ArriveTime)),
    IsSameTransfer,
    TransferType: IsSameTransfer ? 1 : 2,
    TransferTypeStr: IsSameTransfer ? '同站换乘' : '跨站换乘',
  }
}

/** Every train to a hub with the next one from there, unless the two take twice as long as the fastest pair. */
export function transfersBetween(world: World, from: City, to: City, day: string): TransferRoute[] {
  const { between } = trainsOf(world)
  const nextDay = dayjs(day).add(1, 'day').format('YYYY-MM-DD')
  const journeys = hubs.flatMap((hub) => {
    const onward = [...between(hub, to, day), ...between(hub, to, nextDay)].sort((a, b) => a.DepartTime.localeCompare(b.DepartTime))
    return between(from, hub, day).flatMap((first) => {
      const second = onward.find(train => train.DepartTime > first.ArriveTime && isConnection(first, train))
      return second ? { first, second, minutes: minutesBetween(first.DepartTime, second.ArriveTime) } : []
    })
  })
  const shortest = Math.min(...journeys.map(({ minutes }) => minutes))

  return journeys.filter(({ minutes }) => from !== to && minutes < 2 * shortest).map(({ first, second, minutes }) => ({
    ...transferFactsOf(first, second),
    Segments: [first, second].map(train => ({ ...train, SaleDateTime: undefined, IsCommonlyUsed: false })),
    DepartTime: first.DepartTime,
    ArriveTime: second.ArriveTime,
    DepartStationName: first.DepartStationName,
    ArriveStationName: second.ArriveStationName,
    TransferTimesFormat: durationText(waitOf(first, second)),
    BonusPointsAmount: 40,
    MinTotalPrice: first.Price && second.Price && first.Price + second.Price,
    IsShortestTime: minutes === shortest,
  }))
}

const transferModes = ticketModes.map(mode => ({ ...mode, Desc: `两程票价{Price}，${mode.Desc}` }))

export const transferTicketsOf = (world: World, first: RunningTrain, second: RunningTrain): TransferTickets => ({
  ...transferFactsOf(first, second),
  TrainSegmentList: [first, second].map((train, index) => ({
    SegmentIndex: index + 1,
    TrainNoInfo: trainNoInfoOf(train),
    TicketList: ticketsOf(world, train, transferModes),
  })),
  Tips: ['两程车票分别出票，请留意每一程的订单状态。', '第2程出票失败时，可在订单中补订。', '因列车晚点未能换乘的，请到车站窗口办理退改签。'],
})
