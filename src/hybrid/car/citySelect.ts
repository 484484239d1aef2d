import { computed, reactive, ref, toRefs, watch } from 'vue'
import { standingAnswer } from '@/kit/answer'
import { pageTimers } from '@/kit/timers'
import { type CarCityGroup, GetCarCityList, POIPlaceText } from '@/common/endpoints/car/places'
import { type FoundPlace, toFoundPlace } from '@/mixins/car/foundPlace'
import { GetResultState, getSettings, Post, setSettings } from '../app'
import { getStorageData, setStorageData } from '../storedData'
import { loading, tellRefusal, toastIt } from '../widgets'
import type { BoardingPoint, Trip } from './trip'

export const roles = { start: 0, end: 1 }

export interface ListedPlace extends FoundPlace {
  isHistory?: boolean
}

interface CitySelectHost {
  recommended(): BoardingPoint[]
  onChosen(place: FoundPlace, role: number): unknown
}

const keyOf = (place: FoundPlace) => place.id || place.location
const latestFirst = <Entry>(entry: Entry, history: Entry[] = [], key: (entry: Entry) => string = String) =>
  [entry, ...history.filter(other => key(other) !== key(entry))].slice(0, 8)

/** Chooses a place by search, history or recommendation, and the city to search in. */
export function citySelect(trip: Trip, host: CitySelectHost) {
  const state = reactive({
    view: '' as '' | 'places' | 'cities',
    role: roles.start,
    city: '',
    searchText: '',
    /** What it lists while nothing is searched, but for a city that he has just chosen. */
    offered: [] as ListedPlace[],
    isNewCity: false,
    cityText: '',
    cityGroups: [] as CarCityGroup[],
    cityHistory: [] as string[],
  })
  const timers = pageTimers()
  /** What was typed, once he has paused. */
  const typed = ref('')
  let debounce: ReturnType<typeof timers.after> | undefined
  let GetTimes = 0
  let isSelectable = true

  const found = standingAnswer(() => typed.value ? { keywords: [typed.value], city: state.city } : undefined, async (question) => {
    GetTimes++
    const reply = await Post(POIPlaceText, { ...question, types: '', offset: 20, page: 1, cityLimit: true, GetTimes })
    if (!GetResultState(reply)) {
      if (question.keywords[0] === typed.value) tellRefusal(reply)
      throw reply
    }
    return (reply?.Data?.Pois ?? []).filter(poi => poi.location).map(poi => toFoundPlace({ ...poi, SubPois: undefined }, state.role))
  })
  watch(() => found.isUnderWay, isUnderWay => isUnderWay ? loading.open() : loading.close(), { flush: 'sync' })

  const foundCities = computed(() =>
    state.cityGroups.flatMap(({ CityList = [] }) => CityList.map(({ CityName }) => CityName)).filter(name => name.includes(state.cityText)))

  function init(role: number) {
    const points = role === roles.start ? host.recommended() : []
    const offered: ListedPlace[] = [
      ...points.map(({ loaction, Name: name, Address: address, CityName: city, CityCode: cityCode, IsGreenArea = false }) =>
        ({ id: loaction, location: loaction, name, address, city, cityCode, IsGreenArea })),
      ...(getSettings().posiRecordListN ?? []).map(place => ({ ...place, isHistory: true })),
    ]
    Object.assign(state, { view: 'places', role, city: trip.lineData.start.city || state.city, searchText: '', isNewCity: false })
    state.offered = offered.filter(place => place === offered.find(other => keyOf(other) === keyOf(place))).slice(0, 10)
    // The tap that opened the list must not choose from it.
    isSelectable = false
    timers.after(600, () => (isSelectable = true))
    void loadCities()
  }

  watch(() => state.searchText, (text) => {
    timers.stop(debounce)
    state.isNewCity = false
    if (text) debounce = timers.after(300, () => (typed.value = text))
    else typed.value = ''
  }, { flush: 'sync' })

  function close() {
    Object.assign(state, { view: '', searchText: '' })
  }

  function choose({ isHistory, ...entry }: ListedPlace) {
    if (!isSelectable && !found.value) return
    const place = { ...entry, index: state.role }
    setSettings({ posiRecordListN: latestFirst<FoundPlace>(place, getSettings().posiRecordListN, keyOf) })
    close()
    return host.onChosen(place, state.role)
  }

  async function loadCities() {
    const kept = await getStorageData<{ allCityList: CarCityGroup[], lastModifyTime: string }>('CAR_CITY_LIST')
    state.cityGroups = kept.allCityList ?? state.cityGroups
    const reply = await Post(GetCarCityList, { LastModifyTime: kept.lastModifyTime ?? '' })
    if (!GetResultState(reply)) return tellRefusal(reply)
    // The kept list is still the newest.
    if (!reply?.Data) return
    const { CityGroupList: allCityList = [], LastModifyTime: lastModifyTime } = reply.Data
    if (kept.allCityList && lastModifyTime === kept.lastModifyTime) return
    state.cityGroups = allCityList
    setStorageData('CAR_CITY_LIST', { allCityList, lastModifyTime })
  }

  return reactive({
    ...toRefs(state),
    foundCities,
    init,
    close,
    choose,
    /** The text that the list shows the results of. */
    searched: computed(() => found.value ? typed.value : ''),
    list: computed((): ListedPlace[] => typed.value ? found.value ?? [] : state.isNewCity ? [] : state.offered),
    clearSearch: () => void (state.searchText = ''),
    /** Whether the search field may be used. */
    maySearch() {
      if (!state.city) toastIt('请选择城市!')
      return !!state.city
    },
    openCities() {
      Object.assign(state, { view: 'cities', cityText: '', cityHistory: getSettings().cityRecordListN ?? [] })
      if (!state.cityGroups.length) void loadCities()
    },
    chooseCity(city: string) {
      setSettings({ cityRecordListN: latestFirst(city, getSettings().cityRecordListN) })
      Object.assign(state, { view: 'places', city, searchText: '' })
      state.isNewCity = true
    },
  })
}
export type CitySelect = ReturnType<typeof citySelect>
