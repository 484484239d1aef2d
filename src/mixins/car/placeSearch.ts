import { reactive, toRefs, watch } from 'vue'
import { pageTimers } from '@/kit/timers'
import { type PlaceSearchParams, POIPlaceText } from '@/common/endpoints/car/places'
import { Toast } from '@/common/feedback'
import { failureText, tellRefusal } from '@/common/refusals'
import { $request } from '@/common/request'
import { changeSettings, GetSettings } from '@/common/settings'
import { type FoundPlace, toFoundPlace } from './foundPlace'

declare module '@/common/settings' {
  interface Settings {
    /** Places chosen for rides, the latest first. */
    posiRecordListN?: FoundPlace[]
  }
}

interface PlaceSearchHost {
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
    searchList: [] as FoundPlace[],
    historyPlaceList: history(),
    searchLoading: false,
    showNoResult: false,
    /** Why the search has brought nothing. */
    searchFailure: '',
  })
  const timers = pageTimers()
  let searchDebounce: ReturnType<typeof timers.after> | undefined
  let GetTimes = 0

  watch(() => state.searchVal, (text) => {
    timers.stop(searchDebounce)
    if (text) searchDebounce = timers.after(500, getPlaceList)
    else Object.assign(state, { searchList: [], searchLoading: false, showNoResult: false, searchFailure: '' })
  }, { flush: 'sync' })

  async function getPlaceList() {
    const own = ++GetTimes
    const isNewest = () => own === GetTimes && state.searchLoading
    Object.assign(state, { searchList: [], searchLoading: true, showNoResult: false, searchFailure: '' })
    const params = { keywords: [state.searchVal], city: state.cityName, types: '', offset: 20, page: 1, cityLimit: true, GetTimes }
    const reply = await $request({ apiName: POIPlaceText, params: { ...params, ...host.params?.() } })
      .catch((error) => {
        if (!isNewest()) return
        state.searchFailure = failureText(error)
        void (host.onFailure ?? tellRefusal)(error)
      })
    if (!isNewest()) return
    state.searchList = (reply?.Data?.Pois ?? []).filter(poi => poi.location).map(poi => toFoundPlace(poi, host.placeType()))
    state.showNoResult = !!reply && !state.searchList.length
    state.searchLoading = false
  }

  function keepHistory(places: FoundPlace[]) {
    changeSettings({ posiRecordListN: places })
    state.historyPlaceList = places
  }

  /** The oldest of eight leaves before a duplicate does, so that the history may shrink to seven. */
  function remember(place: FoundPlace) {
    const key = place[host.sameBy]
    keepHistory([place, ...history().slice(0, 7).filter(other => !key || other[host.sameBy] !== key)])
  }

  return {
    ...toRefs(state),
    getPlaceList,
    remember,
    clearHistoryRecord: () => keepHistory([]),
    setCity: (cityName = '') => void Object.assign(state, { cityName, searchVal: '' }),
    clickInput: () => void (state.cityName || Toast('请选择城市!')),
  }
}
