import { reactive } from 'vue'
import { onLoad, usePage } from '@/kit/page'
import { isSameId } from '@/common/endpoint'
import { cityLists } from '@/common/travel/cityLists'
import type { ProductCity } from '@/common/endpoints/cities/location'
import { type FoundStationCity, GetTrainStationListV2, type Station } from '@/common/endpoints/cities/stations'
import { $request } from '@/common/request'
import { splitAround } from '@/common/utils/splitAround'
import { takeAskedRow } from '@/mixins/pickers/picker'
import type { TrainPlace } from '@/mixins/search/bookingSearch'
import { typedSearch } from '@/mixins/search/typedSearch'
import { handBack, placeBook, placeHistory } from './placePicker'

type PlaceType = 'city' | 'station'

/** What tells the generations of the picker apart. */
export interface StationPickerKind {
  /** The query's key for what is chosen. */
  titleKey: 'titleType' | 'title'
  /** The id that each sort of row hands back, and the field in which it does. */
  ids: { listed: 'CityId' | 'Id', foundCity: keyof FoundIds, foundStation: keyof FoundIds }
  idField: 'CityId' | 'id'
  /** What an entry of the letter book counts as. */
  bookType: PlaceType
  keepsHistory: boolean
}
type FoundIds = Pick<FoundStationCity, 'Id' | 'CityId' | 'TransitionCityId'>

const sides = [
  { word: '出发地', field: 'tapDepat' },
  { word: '目的地', field: 'tapArrive' },
  /** Of a change, whose page takes the answer. */
  { word: '改签到达地', field: undefined },
] as const

/** A station that is called like its city says so, as a search names it too: "上海站" beside "上海虹桥". */
function asStations(stations: Station[]) {
  const namesIn = new Map<number, string[]>()
  for (const { CityId, TrainStationName } of stations) namesIn.set(CityId, [...namesIn.get(CityId) ?? [], TrainStationName])
  const isLikeCity = ({ CityId, TrainStationName: own }: Station) => namesIn.get(CityId)!.some(name => name !== own && name.startsWith(own))
  return stations.map(entry => isLikeCity(entry) ? { ...entry, TrainStationName: `${entry.TrainStationName}站` } : entry)
}

async function stations(bookType: PlaceType) {
  const { hotStationList: hot, stationNameFirstList: all } = await cityLists.train.get()
  const groups = [...new Set(all.map(({ firstName }) => firstName))].map((letter) => {
    const StationList = all.flatMap(({ firstName, StationList = [] }) => firstName === letter ? StationList : [])
    return { firstName: letter, StationList: bookType === 'station' ? asStations(StationList) : StationList }
  })
  return { hot, groups }
}

/** Chooses a city or one station: the departure or arrival of a train search, or the new arrival of a booked train. */
export function stationPicker(kind: StationPickerKind) {
  const { query } = usePage()
  const side = sides[Number.parseInt(query[kind.titleKey] ?? '')]

  const { answer } = takeAskedRow<TrainPlace>()
  const book = placeBook(() => stations(kind.bookType))
  onLoad(book.load)

  const { addHistory, ...history } = placeHistory<TrainPlace>('train', 'name')

  const search = typedSearch(async (key) => {
    const { TrainStationList = [] } = await $request({ apiName: GetTrainStationListV2, params: { key } })
    const found = TrainStationList.map(({ TrainNameLists = [], ...city }) => ({
      ...city,
      key,
      cityList: splitAround(city.CityName, [key]),
      TrainNameLists: TrainNameLists.map(station =>
        ({ ...station, stationList: splitAround(station.TrainStationName.replace(/\s/g, ''), [key]) })),
    }))
    return found.length ? found : undefined
  })

  function choose(place: TrainPlace) {
    if (kind.keepsHistory) addHistory(place)
    answer(place)
    handBack(side?.field ? { [side.field]: place } : {}, query.cache)
  }

  const selectCity = (id: number, cityName: string, szm: string, name: string, type: PlaceType) =>
    choose({ [kind.idField]: id, szm, name, cityName, type, ...kind.idField === 'CityId' && { isStation: type === 'station' } })

  const selectListed = (entry: Station, type: PlaceType, id = entry[kind.ids.listed]) =>
    selectCity(id, entry.TrainStationName.replace(/站$/, ''), entry.SZM, entry.TrainStationName, type)

  return reactive({
    ...search,
    ...history,
    titleName: side?.word ?? '',
    book,
    choose,
    selectPosition: ({ CityId, Name, Value }: ProductCity) => selectCity(CityId, Name, Value, Name, 'city'),
    selectHot: (entry: Station) => selectListed(entry, 'city'),
    selectEntry: (entry: Station) => selectListed(entry, kind.bookType),
    /** A hot city under a search that found nothing. */
    selectSuggested: (entry: Station) => selectListed(entry, 'city', entry.Id),
    /** A row of `CitySearchResult`; `row` 1 is a city, 2 a station. */
    selectFound(cityId: number, cityName: string, szm: string, name: string, row: 1 | 2) {
      const city = search.SearchData.value.find(({ TransitionCityId }) => isSameId(TransitionCityId, cityId))!
      selectCity(city[row === 1 ? kind.ids.foundCity : kind.ids.foundStation], cityName, szm, name, row === 1 ? 'city' : 'station')
    },
  })
}
