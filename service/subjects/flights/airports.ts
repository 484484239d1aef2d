import { cities, type City, cityNamed } from '../cities/cities'

export interface Airport {
  id: number
  city: City
  /** "虹桥国际机场" */
  name: string
  code: string
  terminal: string
  isMain: boolean
}

/** By city; the main airport first. Every other city has one, with the city's name and code. */
const named: Record<string, [name: string, code: string, terminal: string][]> = {
  上海: [['虹桥国际机场', 'SHA', 'T2'], ['浦东国际机场', 'PVG', 'T1']],
  北京: [['首都国际机场', 'PEK', 'T3'], ['大兴国际机场', 'PKX', '']],
  成都: [['双流国际机场', 'CTU', 'T2'], ['天府国际机场', 'TFU', 'T2']],
  广州: [['白云国际机场', 'CAN', 'T2']],
  深圳: [['宝安国际机场', 'SZX', 'T3']],
  西安: [['咸阳国际机场', 'XIY', 'T3']],
  乌鲁木齐: [['天山国际机场', 'URC', 'T2']],
  杭州: [['萧山国际机场', 'HGH', 'T3']],
  青岛: [['胶东国际机场', 'TAO', '']],
  郑州: [['新郑国际机场', 'CGO', 'T2']],
  武汉: [['天河国际机场', 'WUH', 'T3']],
  无锡: [['硕放机场', 'WUX', 'T2']],
  阿勒泰: [['雪都机场', 'AAT', ''], ['喀纳斯机场', 'KJI', '']],
}

const airports = cities.filter(({ hasAirport }) => hasAirport).flatMap(city =>
  (named[city.name] ?? [[`${city.name}机场`, city.code, '']])
    .map(([name, code, terminal], index): Airport => ({ id: city.id * 10 + index, city, name, code, terminal, isMain: !index })))

export const airportsOf = (city: City) => airports.filter(airport => airport.city === city)

/** Cities without an airport that a search finds all the same, and the neighbour from which they fly. */
export const neighbours = new Map([[cityNamed('苏州'), cityNamed('无锡')]])

/** By its id, else by its own code or that of one of its airports. */
export const flightCity = (id?: number | string, code?: string) =>
  airports.find(airport => Number(id) ? airport.city.id === Number(id) : [airport.code, airport.city.code].includes(code ?? ''))?.city
  ?? [...neighbours].find(([city]) => city.id === Number(id))?.[1]
