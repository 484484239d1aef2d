import { computed, reactive, toRefs } from 'vue'
import { asLeft } from '@/kit/draft'
import { onLoad, usePage } from '@/kit/page'
import { cityLists } from '@/common/travel/cityLists'
import type { ProductCity } from '@/common/endpoints/cities/location'
import { type AirportCity, FlightKeyWordSearch, type FoundAirportCity } from '@/common/endpoints/cities/airports'
import { $request } from '@/common/request'
import { GetSettings, type Settings } from '@/common/settings'
import { takeAskedRow } from '@/mixins/pickers/picker'
import { type FlightPlace, flightPlaceFields } from '@/mixins/search/bookingSearch'
import { typedSearch } from '@/mixins/search/typedSearch'
import { handBack, placeBook, placeHistory } from './placePicker'

/** What tells the generations of the picker apart. */
export interface FlightPickerKind {
  keepsHistory: boolean
  /** Searches abroad have settings fields of their own. */
  hasFieldsAbroad: boolean
  /** False: a place does not say whether it is an airport. */
  marksAirports?: boolean
  /** Which tab is open at first, in place of what the query says. */
  opensAbroad?: boolean
}

const bookOf = (list: typeof cityLists.airport) => placeBook(async () => {
  const { hotCityList: hot, airportNameFirstList: groups } = await list.get()
  return { hot, groups }
})

/** Chooses the departure (`type` 1) or the arrival (2) of a flight search: a city or one of its airports. */
export function flightCityPicker(kind: FlightPickerKind) {
  const { query } = usePage()
  const { answer } = takeAskedRow<FlightPlace>()
  const originIsInternational = query.isInternational === '1'
  /** The kinds of tab that are offered: false domestic, true abroad. */
  const tabs = { 1: [false], 2: [true] }[Number(query.internationalFlag)] ?? [false, true]
  const opensAbroad = tabs.length > 1 ? kind.opensAbroad ?? originIsInternational : tabs[0]!
  const { isInternational } = toRefs(asLeft({ isInternational: opensAbroad }))

  const [atHome, abroad] = [bookOf(cityLists.airport), bookOf(cityLists.internationalAirport)]
  onLoad(() => Promise.all([atHome.load(), abroad.load()]))

  const { addHistory, ...history } = placeHistory<FlightPlace>('flight', 'airName')

  const search = typedSearch(async (Key) => {
    const params = { Key, Count: 1, ...kind.hasFieldsAbroad && { IsInternational: 0 } }
    const { AirportList } = await $request({ apiName: FlightKeyWordSearch, params, config: { notNeedAbort: true } })
    return AirportList?.length ? AirportList.map(city => ({ ...city, words: [Key] })) : undefined
  })

  /** A place of the other kind than the opener's also fills that kind's field, while it is empty. */
  function fieldsFor(place: FlightPlace): Partial<Settings> {
    const side = Number(query.type) - 1
    const isForAbroad = kind.hasFieldsAbroad && originIsInternational
    const [own, other] = [flightPlaceFields(isForAbroad)[side], flightPlaceFields(!isForAbroad)[side]]
    if (!own || !other) return {}
    const fillsOther = kind.hasFieldsAbroad && !!place.international !== isForAbroad && !GetSettings()[other]?.airName
    return { [own]: place, ...fillsOther && { [other]: place } }
  }

  function saveFlightCity(chosen: FlightPlace) {
    const { isAirport, ...unmarked } = chosen
    const place = kind.marksAirports === false ? unmarked : chosen
    if (kind.keepsHistory && !originIsInternational) addHistory(place)
    answer(place)
    handBack(fieldsFor(place), query.cache)
  }

  const selectCity = ({ Id, Name, SZM, IsAirport }: AirportCity, international = isInternational.value) =>
    saveFlightCity({ cityId: Id, airName: Name, airCode: SZM, cityName: Name, international, isAirport: IsAirport })

  const selectPosition = ({ CityId, Name, Value, IsAirport = false }: ProductCity & { IsAirport?: boolean }) =>
    selectCity({ Id: CityId, Name, SZM: Value, IsAirport }, false)

  function selectFound(city: FoundAirportCity, airport?: NonNullable<FoundAirportCity['FlightNameList']>[number]) {
    saveFlightCity({
      cityId: city.CityId,
      airName: airport?.AirportName || city.CityName,
      airCode: airport?.AirportSZM || city.CitySZM,
      cityName: city.CityName,
      international: city.IsInternational,
      isAirport: (airport ?? city).IsAirport,
    })
  }

  return reactive({
    ...search,
    ...history,
    tabs,
    isInternational,
    book: computed(() => isInternational.value ? abroad : atHome),
    saveFlightCity,
    selectCity,
    selectPosition,
    selectFound,
  })
}
