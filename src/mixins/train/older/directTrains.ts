import { computed, reactive, shallowReactive, toRefs } from 'vue'
import { onUnload, scrollPageTo, usePage } from '@/kit/page'
import { GetTrainList, type Train, type TrainFilter } from '@/common/endpoints/train/search'
import { ask, GetResultState } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { highSpeedTypes, unfilteredSearch } from '@/componentsV3/common/search-filter/trainFilters'
import { routeParams } from '@/mixins/search/trainRoute'
import { rowOf } from '../display'
import { failureOf } from '../listFilters'

interface Variant {
  /** Rows at first, and further rows at each end of the page. */
  firstRows: number
  moreRows: number
  /** After each reply that has filled the list, or failed to. */
  replied?(): void
}

/** The direct trains of the stored search, as the two older lists ask for them. */
export function directTrainsMixin({ firstRows, moreRows, replied }: Variant) {
  const page = usePage()
  const requestParam = reactive(unfilteredSearch())
  const blank = () => ({
    isLoaded: false,
    hasFailed: false,
    noDataMsg: '',
    isOtherTrainList: false,
    trains: [] as Train[],
    shownCount: firstRows,
    trainScreen: undefined as TrainFilter | undefined,
  })
  const state = shallowReactive(blank())
  let latest = 0
  onUnload(() => latest++)

  function setTitle(from?: string, to?: string) {
    if (from && to) page.title = `${from} ⇀ ${to}`
  }

  function takeStoredSearch() {
    if (GetSettings().TrainTypeIndex) requestParam.TrainTypeList = [...highSpeedTypes]
    Object.assign(requestParam, routeParams())
  }

  async function getTrainlist(): Promise<void> {
    const [search, day] = [++latest, requestParam.DepartDate]
    Object.assign(state, blank())
    scrollPageTo(0, 0, page)
    const reply = await ask(GetTrainList, { ...requestParam })
    if (search !== latest) return
    if (day !== requestParam.DepartDate) return getTrainlist()

    state.isLoaded = true
    if (reply && GetResultState(reply)) {
      const { DepartStationName, ArriveStationName, TrainList, TrainFilter, isOtherTrainList } = reply.TrainResponse
      setTitle(DepartStationName, ArriveStationName)
      state.trains = (TrainList ?? []).map(rowOf)
      Object.assign(state, { trainScreen: TrainFilter, isOtherTrainList: !!isOtherTrainList })
    }
    else Object.assign(state, { hasFailed: true, noDataMsg: failureOf(reply) })
    replied?.()
  }

  /** `rank` orders from early to late, the one after it the other way. */
  function sortEntry(name: string, icon: string, rank: number) {
    const direction = [' 早 → 晚', ' 晚 → 早'][requestParam.Rank - rank]
    function tap() {
      requestParam.Rank = requestParam.Rank === rank ? rank + 1 : rank
      return getTrainlist()
    }
    return { label: name + (direction ?? ''), icon, isSelect: !!direction, tap }
  }

  return reactive({
    ...toRefs(state),
    requestParam,
    shownTrains: computed(() => state.trains.slice(0, state.shownCount)),
    bottomScreens: computed(() => [sortEntry('出发', 'icon-[tabler--clock-up]', 0), sortEntry('到达', 'icon-[tabler--clock-down]', 2)]),
    setTitle,
    takeStoredSearch,
    getTrainlist,
    showMore: () => void (state.shownCount < state.trains.length && (state.shownCount += moreRows)),
  })
}
