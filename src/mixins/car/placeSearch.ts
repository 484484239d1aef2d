import { computed, onScopeDispose, reactive, ref, toRefs, watch } from 'vue'
import { draft } from '@/kit/draft'
import { pageTimers } from '@/kit/timers'
import { type PlaceSearchParams, POIPlaceText } from '@/common/endpoints/car/places'
import { Toast } from '@/common/feedback'
import { tellRefusal } from '@/common/refusals'
import { $request } from '@/common/request'
import { changeSettings, GetSettings } from '@/common/settings'
import { answerMixin } from '@/mixins/common/answer'
import { pickerPage } from '@/mixins/pickers/picker'
import { type FoundPlace, toFoundPlace } from './foundPlace'

declare module '@/common/settings' {
  interface Settings {
    /** Places chosen for rides, the latest first. */
    posiRecordListN?: FoundPlace[]
  }
}

/** The service may know nothing of a city but its name. */
export interface PickedCity {
  CityName?: string
  Id?: number | string
}

interface PlaceSearchHost {
  /** Of a popup, whose page may have a search of its own. */
  name?: string
  cityChanged?(city: PickedCity): void
  /** 1 a start, 2 a destination */
  placeType(): number
  /** What makes two places of the history the same. */
  sameBy: 'id' | 'name'
  params?(): Partial<PlaceSearchParams>
  /** Instead of the usual way of telling it. */
  onFailure?(error: unknown): void
}

const history = () => GetSettings().posiRecordListN ?? []

/** Finds places of a city by keyword, and keeps those that were chosen. */
export function placeSearchMixin(host: PlaceSearchHost) {
  const state = reactive({
    cityName: '',
    searchVal: '',
    historyPlaceList: history(),
  })
  /** What was typed, once he has paused. */
  const searched = ref('')
  const timers = pageTimers()
  let searchDebounce: ReturnType<typeof timers.after> | undefined
  let GetTimes = 0

  watch(() => state.searchVal, (text) => {
    timers.stop(searchDebounce)
    if (text) searchDebounce = timers.after(500, () => (searched.value = text))
    else searched.value = ''
  }, { flush: 'sync' })

  const found = answerMixin(() => searched.value ? { keywords: [searched.value], city: state.cityName } : undefined, async (question) => {
    GetTimes++
    const params = { ...question, types: '', offset: 20, page: 1, cityLimit: true, GetTimes, ...host.params?.() }
    const { Data } = await $request({ apiName: POIPlaceText, params }).catch((error) => {
      if (question.keywords[0] === searched.value) void (host.onFailure ?? tellRefusal)(error)
      throw error
    })
    return (Data?.Pois ?? []).filter(poi => poi.location).map(poi => toFoundPlace(poi, host.placeType()))
  })
  const settled = computed(() => found.isUnderWay ? undefined : found)

  function keepHistory(places: FoundPlace[]) {
    changeSettings({ posiRecordListN: places })
    state.historyPlaceList = places
  }

  /** The oldest of eight leaves before a duplicate does, so that the history may shrink to seven. */
  function remember(place: FoundPlace) {
    const key = place[host.sameBy]
    keepHistory([place, ...history().slice(0, 7).filter(other => !key || other[host.sameBy] !== key)])
  }

  // ---- the city

  const name = `${host.name ?? ''}City`
  let picked: PickedCity | undefined = draft(name, () => picked)()
  onScopeDispose(() => (picked = undefined))

  function setCity(city: PickedCity) {
    Object.assign(state, { cityName: city.CityName ?? '', searchVal: '' })
    host.cityChanged?.(city)
  }
  const openCities = pickerPage<PickedCity>('/pages/index2.0/carIndex/selectCity', name, city => setCity(picked = city))

  return {
    ...toRefs(state),
    searchList: computed(() => settled.value?.value ?? []),
    searchLoading: computed(() => found.isUnderWay),
    showNoResult: computed(() => settled.value?.value?.length === 0),
    /** Why the search has brought nothing. */
    searchFailure: computed(() => settled.value?.failure ?? ''),
    getPlaceList: found.load,
    remember,
    clearHistoryRecord: () => keepHistory([]),
    /** Unless he has picked another one before the app ended. */
    startIn: (city: PickedCity) => setCity(picked ?? city),
    handleToSelectCity: () => openCities(undefined, { placeType: host.placeType() }),
    clickInput: () => void (state.cityName || Toast('请选择城市!')),
  }
}
