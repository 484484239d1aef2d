import { type AirportCity, FlightKeyWordSearch, GetAirportCityList } from '../../../src/common/endpoints/cities/airports'
import { getHotRegionCitiesApi, type RegionCity, searchRegionCitiesApi } from '../../../src/common/endpoints/cities/regions'
import { GetTrainStationList, GetTrainStationListV2, type Station } from '../../../src/common/endpoints/cities/stations'
import { answer, answerEverybody, ok, okFields } from '../../machinery/answer'
import { neighbours } from '../flights/airports'
import { trains } from '../trains/trains'
import { abroadCities, type AbroadCity, hotAbroad } from './abroadCities'
import { cities, type City, cityNamed } from './cities'
import { airportsToChoose, flightCities, flightCitiesAbroad, flightCitiesAtHome, type FlightCity } from './flightCities'
import { isTown } from './isTown'

const LastModifyTime = '2025-01-01 00:00:00'
const mostFound = 30
const hotAtHome = ['上海', '北京', '广州', '深圳', '杭州', '成都', '南京', '武汉', '西安'].map(cityNamed)

function byLetter<Town extends City | AbroadCity>(towns: Town[]) {
  const letterOf = (town: City | AbroadCity) => ('pinyin' in town ? town.pinyin : town.english)[0]!
  return [...new Set(towns.map(letterOf))].map(letter => ({ letter, towns: towns.filter(town => letterOf(town) === letter) }))
}

// ---- flights

const airportCity = (city: FlightCity): AirportCity => ({
  Id: city.id,
  Name: city.name,
  SZM: city.code,
  IsAirport: false,
  ...'country' in city && { Country: city.country, CityEnglishName: city.english, CountryEnglishName: city.countryEnglish },
})

answerEverybody(GetAirportCityList, ({ IsInternational }) => okFields({
  LastModifyTime,
  HotCityList: (IsInternational ? flightCitiesAbroad.filter(({ name }) => hotAbroad.includes(name)) : hotAtHome).map(airportCity),
  AirportNameFirstList: byLetter<FlightCity>(IsInternational ? flightCitiesAbroad : flightCitiesAtHome)
    .map(({ letter, towns }) => ({ NameFirst: letter.toUpperCase(), CityList: towns.map(airportCity) })),
}))

answerEverybody(FlightKeyWordSearch, ({ Key }) => {
  const key = Key.trim()
  const found = [...flightCities, ...neighbours.keys()].flatMap((city) => {
    const isWhole = isTown(city, key) || city.code === key.toUpperCase()
    const airports = airportsToChoose(neighbours.get(city as City) ?? city)
      .filter(({ fullName, code }) => isWhole || fullName.includes(key) || code === key.toUpperCase())
    if (!airports.length) return []
    return {
      CityId: city.id,
      CityName: city.name,
      CitySZM: city.code,
      ProvinceName: '',
      ContryName: 'country' in city ? city.country : '中国',
      IsInternational: 'country' in city,
      IsAirport: false,
      FlightNameList: airports.map(({ fullName, code }) => ({ AirportName: fullName, AirportSZM: code, IsAirport: true })),
    }
  })
  return okFields({ AirportList: found.slice(0, mostFound) })
})

// ---- trains

const railCities = cities.filter(({ hasStation }) => hasStation)
const stops = new Map(trains.flatMap(({ stops }) => stops.map(({ station, city }) => [station, city])))
/** The old station, which has the city's name, and the newer ones. */
const stationsOf = (city: City) => [...new Set([city.name, ...[...stops.keys()].filter(name => stops.get(name) === city)])]
const station = ({ id, code }: City, TrainStationName: string): Station => ({ Id: 10000 + id, CityId: id, TrainStationName, SZM: code })

/** The last city stands in a group of its own, whose letter differs from its neighbours' only in case. */
const railGroups = [
  ...byLetter(railCities.slice(0, -1)),
  ...byLetter(railCities.slice(-1)).map(group => ({ ...group, letter: group.letter.toUpperCase() })),
]

answerEverybody(GetTrainStationList, () => okFields({
  LastModifyTime,
  HotStationList: hotAtHome.map(city => station(city, city.name)),
  StationNameFirstList: railGroups.map(({ letter, towns }) =>
    ({ NameFirst: letter, StationList: towns.flatMap(city => stationsOf(city).map(name => station(city, name))) })),
}))

answerEverybody(GetTrainStationListV2, ({ key }) => {
  const found = railCities.flatMap((city) => {
    const names = stationsOf(city).filter(name => isTown(city, key.trim()) || `${name}站`.includes(key.trim()))
    if (!names.length) return []
    return {
      Id: 10000 + city.id,
      CityId: 20000 + city.id,
      TransitionCityId: city.id,
      CityName: city.name,
      CitySZM: city.code,
      // The final "站" tells the old station from its city.
      TrainNameLists: names.map(name => ({ TrainStationName: name === city.name ? `${name}站` : name, SZM: city.code })),
    }
  })
  return okFields({ TrainStationList: found.slice(0, mostFound) })
})

// ---- bills

type BillCity = Pick<AbroadCity, 'id' | 'name' | 'english' | 'country'>

/** Trips are claimed also where we sell nothing. */
const africa: BillCity[] = [
  { id: 3201, name: '开罗', english: 'Cairo', country: '埃及' },
  { id: 3202, name: '内罗毕', english: 'Nairobi', country: '肯尼亚' },
]
const southAmerica: BillCity[] = [
  { id: 3203, name: '圣保罗', english: 'Sao Paulo', country: '巴西' },
  { id: 3204, name: '利马', english: 'Lima', country: '秘鲁' },
]

const regionCity = (city: City | BillCity): RegionCity =>
  ({ cityId: city.id, cityName: city.name, international: 'country' in city, address: 'country' in city ? city.country : '中国' })

const abroadIn = (isThere: (city: AbroadCity) => boolean) => abroadCities.filter(isThere).map(regionCity)

answer(getHotRegionCitiesApi, () => ok({
  list1: abroadIn(({ longitude, latitude }) => longitude > 40 && latitude > -10),
  list2: abroadIn(({ longitude }) => Math.abs(longitude) <= 40),
  list3: africa.map(regionCity),
  list4: abroadIn(({ longitude }) => longitude < -40),
  list5: southAmerica.map(regionCity),
  list6: abroadIn(({ latitude }) => latitude <= -10),
}))

const billCities = [...cities, ...abroadCities, ...africa, ...southAmerica]

answer(searchRegionCitiesApi, ({ searchKey }) =>
  ok(billCities.filter(city => isTown(city, searchKey.trim())).slice(0, mostFound).map(regionCity)))
