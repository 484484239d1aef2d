import { abroadHotelSearchPrompts, abroadHotelVicinity } from '../../../src/common/endpoints/hotel/abroad'
import {
  type AbroadCity as AbroadEntry,
  abroadHotelHotCities,
  abroadHotelRegionSearch,
  type Destination,
  type HotelCity,
  type RegionSearchParams,
  SearchHotelDestinationList,
} from '../../../src/common/endpoints/hotel/cities'
import { type HotelPrompt, SearchPrompts } from '../../../src/common/endpoints/hotel/search'
import { answer, ok, okFields, refuse } from '../../machinery/answer'
import { abroadCities, type AbroadCity, hotAbroad } from '../cities/abroadCities'
import { cities, type City, cityNamed, type Point } from '../cities/cities'
import { isTown } from '../cities/isTown'
import { frequentlyUsedOf } from '../frequentlyUsed/frequentlyUsed'
import { brands } from './brands'
import { hotBrands } from './filters'
import { hotelsIn, pictureOf, townOf } from './hotels'
import { districtsIn, placesIn, type Town } from './places'
import { isCalled } from './rules'

// ---- cities to choose from

const LastModifyTime = '2025-01-01 00:00:00'

const homeEntry = ({ id, name, pinyin, longitude, latitude }: Pick<City, 'id' | 'name' | 'pinyin'> & Point): HotelCity => ({
  Name: name,
  Value: `5_${id}`,
  CityId: `5_${id}`,
  Type: 5,
  NameFirst: pinyin[0]!.toUpperCase(),
  AMapGeo: { Lon: longitude, Lat: latitude },
})
const hotCities = ['上海', '北京', '广州', '深圳', '杭州', '成都', '南京', '武汉', '西安'].map(cityNamed)

const abroadEntry = ({ id, name, english, country, countryEnglish }: AbroadCity): AbroadEntry => ({
  Name: name,
  NameEn: english,
  Value: `5_${id}`,
  CityId: `5_${id}`,
  countryNameZh: country,
  countryNameEn: countryEnglish,
})

answer(abroadHotelHotCities, () => ok({
  LastModifyTime,
  groupedHotCity: [...new Set(abroadCities.map(({ english }) => english[0]!))].map(firstENLetter =>
    ({ firstENLetter, hotCityResList: abroadCities.filter(({ english }) => english[0] === firstENLetter).map(abroadEntry) })),
  HotCityList: abroadCities.filter(({ name }) => hotAbroad.includes(name)).map(abroadEntry),
}))

// ---- cities and their parts by name

const kindNames = { 1: '酒店', 2: '地标', 3: '商圈', 4: '行政区', 6: '品牌', 11: '关键字', 14: '机场车站' }

interface Part {
  kind: keyof typeof kindNames
  id: number
  name: string
}

const partsOf = (town: Town): Part[] => [
  ...districtsIn(town).map(place => ({ ...place, kind: 4 as const })),
  ...placesIn(town).areas.map(place => ({ ...place, kind: 3 as const })),
  ...placesIn(town).stations.map(place => ({ ...place, kind: 14 as const })),
]

const mostDestinations = 30

function destinationsFor({ keyWord, internationalFlag, CityOnly }: Omit<RegionSearchParams, 'Type'>) {
  const key = keyWord.trim()
  const towns: Town[] = [...internationalFlag === 2 ? [] : cities, ...internationalFlag === 1 ? [] : abroadCities]
  const found = towns.flatMap((town): Destination[] => {
    const isWhole = isTown(town, key)
    const entry = 'country' in town ? { ...abroadEntry(town), international: true } : { ...homeEntry(town), international: false }
    const parts = CityOnly ? [] : partsOf(town).filter(({ name }) => isWhole || name.includes(key))
    return [
      ...isWhole ? [{ ...entry, TypeName: '城市', Address: 'country' in town ? town.country : undefined }] : [],
      ...parts.map(({ kind, id, name }) => ({ ...entry, Name: `${town.name}，${name}`, Value: `${kind}_${id}`, TypeName: kindNames[kind] })),
    ]
  })
  return found.sort((a, b) => Number(b.TypeName === '城市') - Number(a.TypeName === '城市')).slice(0, mostDestinations)
}

answer(abroadHotelRegionSearch, params => ok(destinationsFor(params)))

/** A city abroad in the form of those at home. */
const olderEntry = (city: AbroadCity): HotelCity =>
  ({ ...homeEntry({ ...city, pinyin: city.english }), Country: city.country })

answer(SearchHotelDestinationList, ({ Type, Key: keyWord = '', IsInternational, CityOnly }) => {
  if (Type === 2) {
    const DestinationList = destinationsFor({ keyWord, internationalFlag: IsInternational ? 2 : 1, CityOnly })
      .map(({ Name, Value, CityId, countryNameZh: Country }) => ({ Name, Value, CityId, Country, Type: Number.parseInt(Value) }))
    return okFields({ DestinationList })
  }
  const AllCityList = IsInternational ? abroadCities.map(olderEntry) : cities.map(homeEntry)
  const HotCityList = IsInternational ? AllCityList.filter(({ Name }) => hotAbroad.includes(Name)) : hotCities.map(homeEntry)
  return okFields({ LastModifyTime, AllCityList, HotCityList })
})

// ---- suggestions while the user types

const mostHotels = 12

function promptsFor(town: Town, Key: string): HotelPrompt[] {
  const key = Key.trim()
  const hotels = hotelsIn(town).filter(hotel => isCalled(hotel, key))
  const named: Part[] = [
    ...partsOf(town),
    ...placesIn(town).landmarks.map(place => ({ ...place, kind: 2 as const })),
    ...brands.map(brand => ({ ...brand, kind: 6 as const })),
  ]
  return [
    ...named.filter(({ name }) => name.includes(key))
      .map(({ kind, id, name }) => ({ Type: kind === 14 ? 2 : kind, Text: name, FilterValue: `${kind}_${id}` })),
    ...hotels.slice(0, mostHotels).map(hotel => ({
      Type: 1,
      Text: hotel.name,
      FilterValue: `1_${hotel.id}`,
      Description: `${hotel.area.name} ${hotel.address}`,
      Alias: hotel.formerName,
      Logo: pictureOf(hotel),
    })),
    ...hotels.length > 1 ? [{ Type: 11, Text: key, FilterValue: `11_${key}`, Description: `${hotels.length}家相关酒店` }] : [],
  ]
}

answer(SearchPrompts, ({ DestCode, Key }, { world, member }) => {
  const town = townOf(DestCode)
  return town
    ? okFields({
        AnalyzeWords: Key.trim().split(/\s+/),
        PromptList: promptsFor(town, Key).map(prompt =>
          prompt.Type === 1
            ? { ...prompt, IsUsuallyUsed: frequentlyUsedOf(world).hasHotel(member, Number(prompt.FilterValue.slice(2))) }
            : prompt),
      })
    : refuse('请先选择城市')
})

answer(abroadHotelSearchPrompts, ({ destCode, key }) => {
  const town = townOf(destCode)
  if (!town) return refuse('请先选择城市')
  const PromptList = promptsFor(town, key).map(({ Type, ...prompt }) => ({ ...prompt, TypeDesc: kindNames[Type as Part['kind']] }))
  return ok(PromptList.length ? { PromptList } : null)
})

answer(abroadHotelVicinity, ({ descCode }) => {
  const town = townOf(descCode)
  if (!town) return refuse('请先选择城市')
  const entries = (kind: Part['kind'], list: { id: number, name: string }[]) =>
    list.map(({ id, name }) => ({ name, value: `${kind}_${id}` }))
  const unrestricted = { name: '不限', value: '' }
  return ok({
    hotBrands: entries(6, hotBrands),
    airportAndStations: [unrestricted, ...entries(14, placesIn(town).stations)],
    hotSpots: [unrestricted, ...entries(3, placesIn(town).areas)],
  })
})
