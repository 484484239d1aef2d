import dayjs, { type Dayjs } from 'dayjs'
import { chance } from '../../machinery/chance'
import { type World, worldPart } from '../../machinery/world'
import { type City, cityNamed, distance } from '../cities/cities'
import { type Airline, airlineOf, airlines } from './airlines'
import { type Airport, airportsOf } from './airports'

export interface ScheduledFlight {
  no: string
  airline: Airline
  from: Airport
  to: Airport
  departs: Dayjs
  arrives: Dayjs
  /** Hours by which clocks are behind where it lands. */
  behind?: number
  plane: string
  isBig: boolean
  hasMeal: boolean
  /** Percent. */
  onTime: number
  stopCity?: string
  /** Minutes on the ground there. */
  stay?: number
  /** Of a shared flight: the number under which it is really flown. */
  operatedAs?: string
}

/** What is sold as one: a flight, or two with a change between them. */
export interface Trip {
  /** `matchKey` and `day`. */
  key: string
  /** The same on every day. */
  matchKey: string
  /** "YYYY-MM-DD" */
  day: string
  flights: [ScheduledFlight, ...ScheduledFlight[]]
  /** Of its cheapest cabin. */
  fare: number
}

interface Marks extends Pick<ScheduledFlight, 'stopCity' | 'stay' | 'operatedAs'> {
  plane?: string
  isBig?: boolean
  /** Between the second airports of the cities. */
  isSecond?: boolean
}
type Row = [no: string, time: string, fare: number, marks?: Marks]

const isBig = true
const isSecond = true
const shanghaiToBeijing: Row[] = [
  ['HU7604', '06:35', 620],
  ['MU5101', '07:00', 760, { isBig }],
  ['FM9101', '07:00', 790, { operatedAs: 'MU5101' }],
  ['CZ9271', '07:00', 810, { operatedAs: 'MU5101' }],
  ['CZ8880', '07:40', 680, { isSecond }],
  ['NV1021', '08:00', 820],
  ['CA1502', '08:30', 880, { isBig }],
  ['MU5103', '09:00', 900],
  ['MU5105', '10:00', 960, { isBig }],
  ['CZ8882', '10:45', 740, { isSecond }],
  ['CA1520', '11:25', 930],
  ['MU5109', '12:00', 870],
  ['HU7608', '12:50', 560, { stopCity: '临沂' }],
  ['CA1558', '13:30', 910, { isBig }],
  ['MU5113', '14:00', 940],
  ['NV1023', '14:45', 780],
  ['CZ8886', '15:20', 700, { isSecond }],
  ['MU5117', '16:00', 980, { isBig }],
  ['CA1516', '16:55', 950],
  ['FM9105', '17:40', 850],
  ['MU5121', '18:00', 920],
  ['HU7602', '19:15', 720],
  ['CA1590', '20:30', 690],
  ['MU5129', '22:00', 640],
  ['CZ8890', '22:50', 520, { isSecond }],
]

/** A day of fifty, with every kind of row. */
const wuxiToBeijing: Row[] = [
  ['NV2951', '06:20', 780, { plane: '波音737/738(中)' }],
  ['FM9951', '06:20', 800, { operatedAs: 'NV2951' }],
  ['NV2953', '06:40', 900],
  ...Array.from({ length: 45 }, (_, index): Row => [
    `${airlines[index % airlines.length]!.code}${2800 + index}`,
    dayjs().startOf('day').add(420 + index * 20, 'minute').format('HH:mm'),
    540 + index * 7 % 23 * 20,
    { isBig: index % 4 === 1, isSecond: index % 5 === 3 },
  ]),
  ['CZ2957', '23:10', 500],
  ['HU2959', '23:50', 460, { stopCity: '济南', stay: 1330 }],
]
const ownRows: Record<string, Row[]> = { '上海-北京': shanghaiToBeijing, '无锡-北京': wuxiToBeijing, '无锡-广州': wuxiToBeijing.slice(3, 23) }

/** No flight leads there. */
const closed = '漠河'
const hubs = ['青岛', '郑州', '武汉', '西安', '成都', '乌鲁木齐'].map(cityNamed)
/** In kilometres: below the first nobody flies, from the second on there are connections, above the third nothing else. */
const [shortest, connectedFrom, longest] = [250, 900, 3800]

const tens = (amount: number) => Math.round(amount / 10) * 10
const firstDayOf = worldPart(world => world.clock.now().startOf('day'))

/** Ten flights through the day, the same on every day. */
const rowsOf = (from: City, to: City) => Array.from({ length: 10 }, (_, index): Row => {
  const luck = (seed: number) => chance(from.id, to.id, index, seed)
  const time = dayjs().startOf('day').add(400 + index * 95 + Math.floor(luck(1) * 8) * 5, 'minute').format('HH:mm')
  const no = `${airlines[index % airlines.length]!.code}${3000 + (from.id * 31 + to.id * 7) % 500 * 10 + index}`
  return [no, time, tens(300 + distance(from, to) * (0.25 + luck(2) * 0.25)), { isBig: index % 4 === 1, isSecond: index % 5 === 3 }]
})

/** Flown by an airline that doesn't sell it on this route. */
const strangersNo = (no: string) => `${no.startsWith('HU') ? 'CA' : 'HU'}88${no.slice(-2)}`

const goesOn = (world: World, no: string, day: Dayjs) =>
  !world.has('flight: every other weekday', no) || (day.day() + Number(no.slice(-1))) % 2 === 0

function marksOf(world: World, no: string, marks: Marks = {}): Marks {
  return {
    ...marks,
    ...world.has('flight: operator not listed', no) && { operatedAs: strangersNo(no) },
    ...world.has('flight: stays overnight', no) && { stopCity: marks.stopCity ?? '临沂', stay: 1000 },
    ...world.has('flight: other airport', no) && { isSecond: true },
  }
}

function scheduled(no: string, from: City, to: City, departs: Dayjs, { isBig = false, isSecond, ...marks }: Marks = {}): ScheduledFlight {
  const { stay = 40 } = marks
  const minutes = tens(50 + distance(from, to) / 12) + (marks.stopCity ? stay + 30 : 0)
  return {
    ...marks,
    stay,
    no,
    airline: airlineOf(no),
    from: airportsOf(from).at(isSecond ? -1 : 0)!,
    to: airportsOf(to).at(isSecond ? -1 : 0)!,
    departs,
    arrives: departs.add(minutes, 'minute'),
    plane: marks.plane ?? (isBig ? '空客330(大)' : departs.hour() % 2 ? '空客320(中)' : '波音737(中)'),
    isBig,
    hasMeal: departs.hour() >= 7 && departs.hour() < 20,
    onTime: 99 - departs.hour() + departs.minute() % 4,
  }
}

export const routeKey = (from: City, to: City) => `${from.id}-${to.id}:`

/** What has not left yet between two cities on a day: the direct flights by time, then the connections. */
export function tripsOn(world: World, from: City, to: City, date: Dayjs | string): Trip[] {
  const day = dayjs(date).format('YYYY-MM-DD')
  const kilometres = distance(from, to)
  if (kilometres < shortest || [from.name, to.name].includes(closed)) return []

  const daysAhead = dayjs(day).diff(firstDayOf(world), 'day')
  // On the day after tomorrow, and each week from then, the big planes are serviced.
  const hasBig = daysAhead % 7 !== 2
  const at = (time: string) => dayjs(`${day} ${time}`)
  const trip = (fare: number, ...flights: Trip['flights']): Trip => {
    const matchKey = `${routeKey(from, to)}${flights.map(({ no }) => no).join('_')}:`
    return { key: matchKey + day, matchKey, day, flights, fare }
  }

  const rows = kilometres > longest ? [] : ownRows[`${from.name}-${to.name}`] ?? rowsOf(from, to)
  // Fares rise and fall from day to day, but for the flights before 08:30.
  const direct = rows.filter(([no]) => goesOn(world, no, at('00:00'))).map(([no, time, fare, marks]) => trip(
    fare + (time < '08:30' ? 0 : (daysAhead + 2) % 3 * 20) + (world.has('flight: half a yuan', no) ? 0.5 : 0),
    scheduled(no, from, to, at(time), { ...marksOf(world, no, marks), isBig: hasBig && marks?.isBig }),
  ))

  const detour = (hub: City) => distance(from, hub) + distance(hub, to)
  const near = hubs.filter(hub => Math.min(distance(from, hub), distance(hub, to)) >= shortest).sort((a, b) => detour(a) - detour(b))
  const connections = (kilometres < connectedFrom ? [] : ['07:50', '13:10', '20:20']).map((time, index) => {
    const hub = near[index % 2]!
    const marks = { isBig: hasBig && index === 1 }
    const first = scheduled(`MU${2151 + index}`, from, hub, at(time), marks)
    const no = `${index ? 'CZ' : 'MU'}${2391 + index}`
    const stay = world.has('flight: connects tomorrow', no) ? 1000 : 95
    const second = scheduled(no, hub, to, first.arrives.add(stay, 'minute'), marksOf(world, no, marks))
    return trip(tens(260 + kilometres * 0.22) + 40 * index, first, second)
  })

  return [...direct, ...connections].filter(({ flights }) => flights[0].departs.isAfter(world.clock.now()))
}

export const isConnecting = ({ flights }: Trip) => flights.length > 1
export const lastFlightOf = ({ flights }: Trip) => flights.at(-1)!
