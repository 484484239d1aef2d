import { computed, reactive, shallowReactive, toRefs } from 'vue'
import { usePage } from '@/kit/page'
import { GetTrainList, type TrainFilter } from '@/common/endpoints/train/search'
import { productTypeConfig } from '@/common/products'
import { succeeded } from '@/common/refusals'
import { ask } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { chosenFields, highSpeedTypes, unfilteredSearch } from '@/componentsV3/common/search-filter/trainFilters'
import { searchedListMixin } from '@/mixins/search/searchedList'
import { routeParams } from '@/mixins/search/trainRoute'
import { rowOf } from '../display'

/** Rows at first, and further rows at each end of the page. */
interface Paging {
  firstRows: number
  moreRows: number
}

/** The direct trains of the stored search, as the two older lists ask for them. */
export function directTrainsMixin({ firstRows, moreRows }: Paging) {
  const page = usePage()
  const requestParam = reactive(unfilteredSearch())
  const state = shallowReactive({
    shownCount: firstRows,
    /** The filters of the last reply, with what he has marked since. */
    trainScreen: undefined as TrainFilter | undefined,
  })
  const { found, search, ...searched } = searchedListMixin(productTypeConfig.train, requestParam, chosenFields, async (params) => {
    const { TrainList, ...told } = succeeded(await ask(GetTrainList, params)).TrainResponse
    return { ...told, trains: (TrainList ?? []).map(rowOf) }
  }, ({ DepartStationName, ArriveStationName, TrainFilter }) => {
    setTitle(DepartStationName, ArriveStationName)
    state.trainScreen = TrainFilter
  })
  const trains = computed(() => found.value?.trains ?? [])

  function setTitle(from?: string, to?: string) {
    if (from && to) page.title = `${from} ⇀ ${to}`
  }

  function takeStoredSearch() {
    if (GetSettings().TrainTypeIndex) requestParam.TrainTypeList = [...highSpeedTypes]
    Object.assign(requestParam, routeParams())
  }

  function getTrainlist() {
    Object.assign(state, { shownCount: firstRows, trainScreen: undefined })
    return search()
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
    ...searched,
    requestParam,
    trains,
    /** There are none between the two places: these are others. */
    isOtherTrainList: computed(() => !!found.value?.isOtherTrainList),
    /** As the last reply has them. */
    filters: computed(() => found.value?.TrainFilter),
    shownTrains: computed(() => trains.value.slice(0, state.shownCount)),
    bottomScreens: computed(() => [sortEntry('出发', 'icon-[tabler--clock-up]', 0), sortEntry('到达', 'icon-[tabler--clock-down]', 2)]),
    setTitle,
    takeStoredSearch,
    getTrainlist,
    showMore: () => void (state.shownCount < trains.value.length && (state.shownCount += moreRows)),
  })
}
