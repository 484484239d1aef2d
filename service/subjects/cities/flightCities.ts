import { airportsOf } from '../flights/airports'
import { abroadCities } from './abroadCities'
import { cities } from './cities'

const abroadCodes: Record<string, string> = {
  阿姆斯特丹: 'AMS', 曼谷: 'BKK', 柏林: 'BER', 清迈: 'CNX', 迪拜: 'DXB', 福冈: 'FUK', 河内: 'HAN', 香港: 'HKG', 伊斯坦布尔: 'IST',
  雅加达: 'JKT', 吉隆坡: 'KUL', 伦敦: 'LON', 洛杉矶: 'LAX', 澳门: 'MFM', 墨尔本: 'MEL', 米兰: 'MIL', 纽约: 'NYC', 大阪: 'OSA',
  巴黎: 'PAR', 首尔: 'SEL', 新加坡: 'SIN', 悉尼: 'SYD', 台北: 'TPE', 东京: 'TYO', 苏黎世: 'ZRH',
}

export const flightCitiesAtHome = cities.filter(({ hasAirport }) => hasAirport)
export const flightCitiesAbroad = abroadCities.flatMap(city => abroadCodes[city.name] ? { ...city, code: abroadCodes[city.name]! } : [])
export const flightCities = [...flightCitiesAtHome, ...flightCitiesAbroad]
export type FlightCity = typeof flightCities[number]

/** Any other city has one airport, with the city's name and code. */
const airportsAbroad: Record<string, Record<string, string>> = {
  新加坡: { SIN: '樟宜机场' },
  东京: { HND: '羽田机场', NRT: '成田机场' },
  首尔: { ICN: '仁川机场', GMP: '金浦机场' },
  伦敦: { LHR: '希思罗机场' },
  巴黎: { CDG: '戴高乐机场' },
  纽约: { JFK: '肯尼迪机场' },
}

/** A city's airports as a search names them: "上海虹桥国际机场". */
export function airportsToChoose(city: FlightCity) {
  const airports = 'country' in city
    ? Object.entries(airportsAbroad[city.name] ?? { [city.code]: '国际机场' }).map(([code, name]) => ({ code, name }))
    : airportsOf(city)
  return airports.map(({ name, code }) => ({ code, fullName: name.startsWith(city.name) ? name : city.name + name }))
}
