import dayjs from 'dayjs'
import type { Train, TrainSeat } from '../../../src/common/endpoints/train/search'
import { chance } from '../../machinery/chance'
import { type World, worldPart } from '../../machinery/world'
import { cities, type City } from '../cities/cities'

/** Stations, with the minutes that the fastest trains take from the first one. */
const lines: [station: string, minutes: number][][] = [
  [['北京南', 0], ['天津南', 34], ['济南西', 92], ['徐州东', 157], ['南京南', 231], ['苏州北', 286], ['上海虹桥', 318]],
  [['北京西', 0], ['石家庄', 72], ['郑州东', 158], ['武汉', 272], ['长沙南', 358], ['广州南', 502], ['深圳北', 538]],
  [['上海虹桥', 0], ['杭州东', 48], ['金华', 104], ['上饶', 160], ['南昌西', 206], ['长沙南', 294], ['贵阳北', 488], ['昆明南', 622]],
  [['上海虹桥', 0], ['南京南', 74], ['合肥南', 132], ['武汉', 252], ['宜昌东', 372], ['重庆北', 590], ['成都东', 672]],
  [['上海虹桥', 0], ['杭州东', 52], ['宁波', 102], ['台州', 156], ['温州南', 202], ['福州南', 300], ['厦门北', 396], ['深圳北', 602]],
  [['徐州东', 0], ['郑州东', 82], ['洛阳龙门', 120], ['西安北', 212], ['兰州西', 392], ['西宁', 468]],
  [['北京朝阳', 0], ['沈阳北', 164], ['长春西', 238], ['哈尔滨西', 300]],
  [['北京南', 0], ['济南西', 92], ['淄博', 132], ['潍坊', 168], ['青岛北', 226]],
  [['西宁', 0], ['格尔木', 130], ['拉萨', 400]],
]
/** Only sleepers run on the last line. */
const mountainLine = lines.length - 1

/** Each seat's fare in yuan per minute that the fastest train needs for the distance. */
const highSpeedSeats = { 二等座: 1.8, 一等座: 2.9, 商务座: 5.9 }
const sleeperSeats = { 硬座: 0.5, 硬卧: 0.9, 软卧: 1.4, 无座: 0.5 }
const furtherBerths = { 软卧: 2.2, 高级软卧: 2.9 }

/** The first train of a day leaves at `first`, the others at even intervals until `last`; all in minutes. */
const kinds = [
  { type: 1, letter: 'G', slowness: 1, first: 420, last: 1140, every: 35, seats: highSpeedSeats },
  { type: 2, letter: 'D', slowness: 1.6, first: 445, last: 1260, every: 140, seats: { 二等座: 1.3, 一等座: 2.1, 无座: 1.3 } },
  { type: 3, letter: 'Z', slowness: 2.6, first: 1120, last: 1320, every: 95, seats: sleeperSeats },
  { type: 4, letter: 'K', slowness: 3.4, first: 350, last: 1380, every: 250, seats: sleeperSeats },
]

export const seatCodes: Record<string, string> = { 二等座: 'O', 一等座: 'M', 商务座: '9', 硬座: '1', 硬卧: '3', 软卧: '4', 高级软卧: '6', 无座: 'noseat' }

interface Stop {
  station: string
  city: City
  /** Minutes since the midnight before the train set out. */
  arrives: number
  leaves: number
  /** The distance from the first station, in minutes that the fastest train needs. */
  way: number
}

const renumbered: Record<string, string> = { K4: 'K23' }
/** They leave 45 trains from Shanghai to Nanjing. */
const passedStations: Record<string, string> = { G337: '南京南', G339: '南京南' }

const bothWays = <Station>(line: Station[]) => [line, line.toReversed()]

/** The same trains run every day. */
export const trains = lines.flatMap((line, lineIndex) => bothWays(line).flatMap((stations, direction) => kinds.flatMap((kind) => {
  if (lineIndex === mountainLine && kind.seats !== sleeperSeats) return []
  const count = Math.floor((kind.last - kind.first) / kind.every) + 1
  return Array.from({ length: count }, (_, index) => {
    const isCalledAt = (place: number) => place % (stations.length - 1) === 0 || index % 3 === 0 || (place + index) % 3 > 0
    // The first train of each kind is the fastest.
    const slowness = kind.slowness * (1 + index * 7 % 23 / 200)
    const number = `${kind.letter}${lineIndex * 100 + index * 2 + direction + 1}`
    const calls = stations.filter(([name], place) => isCalledAt(place) && name !== passedStations[number])
    return {
      ...kind,
      TrainNo: renumbered[number] ?? number,
      stops: calls.map(([name, minutes], place): Stop => {
        const city = cities.find(city => name.startsWith(city.name))!
        const way = Math.abs(minutes - stations[0]![1])
        const arrives = kind.first + index * kind.every + Math.round(way * slowness)
        // Sleepers use the old stations in the middle of the cities.
        return { station: kind.seats === sleeperSeats ? city.name : name, city, arrives, leaves: place ? arrives + 2 : arrives, way }
      }),
    }
  })
})))

const soldOut = ['G7', 'G8', 'G11', 'G12']
/** The first generation's list does not offer to grab these. */
const withoutGrabOffer = ['G11', 'G12']
/** The tickets that these trains have every day, in the order of their seats. The others' stock is left to chance. */
const fixedStock: Record<string, number[]> = {
  G1: [60, 20, 8],
  G2: [60, 20, 8],
  G4: [30, 12, 2],
  G6: [40, 15, 5],
  K2: [12, 9, 0, 0],
  K23: [50, 30, 10, 40],
}
/** Trains whose fares are not published yet. */
const withoutFares = ['G9', 'G10']

export const pointsAYuan = 100

const daysOnSale = 15
export const saleStartOf = (day: string) => dayjs(day).startOf('day').subtract(daysOnSale - 1, 'day').hour(8)

export const durationText = (minutes: number) => `${minutes < 60 ? '' : `${Math.floor(minutes / 60)}小时`}${minutes % 60}分`

const stationNames = [...new Set(lines.flat().map(([name]) => name))].filter(name => !cities.some(city => city.name === name))
/** A station's own three letters. Most trains are listed by those of its city. */
const ownCodes = new Map(stationNames.map((name, place) =>
  [name, `V${String.fromCharCode(65 + Math.floor(place / 26), 65 + place % 26)}`]))
const stationWithCode = (code = '') => stationNames.find(name => ownCodes.get(name) === code)

/** What a code names: a city's three letters or its name in pinyin, or a station in it. */
export const quanPinOf = (city: City) => city.pinyin.replaceAll(' ', '')
export function cityWithCode(code?: string) {
  const station = stationWithCode(code)
  return cities.find(city => city.code === code || quanPinOf(city) === code || station?.startsWith(city.name))
}

/** A train between two cities on one day, the same for every member. `SaleDateTime`: when its sale begins, if it has not yet. */
export type RunningTrain = Omit<Train, 'IsCommonlyUsed'> & Required<Pick<Train, 'trainSeatList'>> & { SaleDateTime?: string }

/** Night trains arrive on another day. Some trains also call at a city's old station, a quarter of an hour before its new one. */
export function stopsOf(world: World, { TrainNo, stops }: Pick<typeof trains[number], 'TrainNo' | 'stops'>) {
  const later = world.has('train: runs by night', TrainNo) ? 15 * 60 : 0
  const callsTwice = world.has('train: two stations of one city', TrainNo)
  return stops.flatMap(({ station, city, arrives, leaves, way }): Stop[] => {
    const stop = { station, city, arrives: arrives + later, leaves: leaves + later, way }
    const isNewer = callsTwice && station !== city.name
    return isNewer ? [{ ...stop, station: city.name, arrives: stop.arrives - 15, leaves: stop.leaves - 15, way: way - 4 }, stop] : [stop]
  })
}

export const trainsOf = worldPart((world) => {
  const { clock } = world
  /** How many tickets were sold in this world. */
  const sold: Record<string, number> = {}
  const keyOf = (...seatOnDay: [TrainNo: string, day: string, seatCode: string]) => seatOnDay.join()

  function ticketsLeft(TrainNo: string, key: string, place: number) {
    if (world.has('train: one ticket left', key)) return Math.max(0, 1 - (sold[key] ?? 0))
    const atFirst = soldOut.includes(TrainNo) ? 0 : fixedStock[TrainNo]?.[place] ?? Math.floor(chance(...Buffer.from(key)) * 60) - 8
    return Math.max(0, atFirst - (sold[key] ?? 0))
  }

  const seatsOf = ({ TrainNo, seats }: typeof trains[number]) =>
    Object.entries({ ...seats, ...world.has('train: berths of several kinds', TrainNo) && furtherBerths })

  return {
    /** Every direct train of a day ("YYYY-MM-DD") that has not left yet, as the service answers it. */
    between(from: City, to: City, day: string): RunningTrain[] {
      const now = clock.now()
      const midnight = dayjs(day).startOf('day')
      const usualSaleStart = saleStartOf(day)

      const journeys = trains.filter(({ stops }) => [from, to].every(end => stops.some(({ city }) => city === end))).flatMap((train) => {
        const stops = stopsOf(world, train)
        const ends = stops.filter(({ city }) => city === to)
        return stops.filter(({ city }) => city === from).flatMap(on => ends.map(off => ({ train, on, off })))
      })
      const found = journeys.flatMap(({ train: running, on, off }) => {
        if (on.way >= off.way || from === to) return []
        const { TrainNo } = running
        const departure = midnight.add(on.leaves % (24 * 60), 'minute')
        if (departure.isBefore(now)) return []
        const isLateOnSale = world.has('train: on sale later than others', TrainNo)
        const saleStart = isLateOnSale ? midnight.subtract(2, 'day').hour(14).minute(30) : usualSaleStart
        const IsToBeSold = now.isBefore(saleStart)

        const minutes = off.arrives - on.leaves
        const [fromCode, toCode] = [on, off].map(({ station, city }) =>
          (world.has('train: two stations of one city', TrainNo) && ownCodes.get(station)) || city.code) as [string, string]
        const halfYuan = world.has('train: fares with half a yuan', TrainNo) ? 0.5 : 0
        const trainSeatList = seatsOf(running).map(([Name, fare], place): TrainSeat => {
          const Code = seatCodes[Name]!
          const Seats = IsToBeSold ? 0 : ticketsLeft(TrainNo, keyOf(TrainNo, day, Code), place)
          const IsGrabed = !Seats && Name !== '无座'
          const MaxPrice = Math.round((off.way - on.way) * fare) + halfYuan
          return { Name, Code, MaxPrice, Seats, IsGrabed, Label: IsGrabed ? '抢票' : undefined }
        })
        const HaveTicket = trainSeatList.some(({ Seats }) => Seats)
        const Price = withoutFares.includes(TrainNo) ? undefined : Math.min(...trainSeatList.map(({ MaxPrice }) => MaxPrice))
        const saleTips = IsToBeSold ? `${saleStart.format('MM月DD日 HH:mm')}起售` : ''
        const train = {
          TrainId: `5l${TrainNo}0`,
          TrainNo,
          TrainSign: [TrainNo, fromCode, toCode].join('_'),
          DepartStationCode: fromCode,
          DepartStationName: on.station,
          DepartStationSZM: fromCode,
          DepCityId: from.id,
          DepCityName: from.name,
          ArriveStationCode: toCode,
          ArriveStationName: off.station,
          ArriveStationSZM: toCode,
          ArrCityId: to.id,
          ArrCityName: to.name,
          DepartTime: departure.format('YYYY-MM-DD HH:mm'),
          ArriveTime: departure.add(minutes, 'minute').format('YYYY-MM-DD HH:mm'),
          LastTime: durationText(minutes),
          Price,
          BonusPointsUseAmount: Price && Price * pointsAYuan,
          BonusPointsAmount: 20,
          HaveTicket,
          IsToBeSold,
          SaleDateTime: IsToBeSold ? saleStart.format('YYYY-MM-DD HH:mm') : undefined,
          ToBeSoldTips: saleTips || (HaveTicket ? '' : '所有座位均已售罄'),
          Tips: saleTips,
          Label: HaveTicket || withoutGrabOffer.includes(TrainNo) ? '' : '可抢票',
          trainSeatList,
        }
        return { train, minutes }
      })
      const shortest = Math.min(...found.map(({ minutes }) => minutes))
      return found.map(({ train, minutes }) => ({ ...train, IsShortestTime: minutes === shortest }))
    },

    /** Takes tickets out of the stock; a negative count gives them back. */
    sell(TrainNo: string, day: string, seatCode: string, count: number) {
      const key = keyOf(TrainNo, day, seatCode)
      sold[key] = (sold[key] ?? 0) + count
    },
  }
})
