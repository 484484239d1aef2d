import { computed, reactive, shallowReactive, toRaw, toRefs } from 'vue'
import { onEvent } from '@/kit/events'
import { pageTimers } from '@/kit/timers'
import { filled } from '@/common/endpoint'
import { GetTrainList, type Train, type TrainListParams, type TrainListReply } from '@/common/endpoints/train/search'
import { productTypeConfig } from '@/common/products'
import { GetResultState } from '@/common/request'
import { $Sensors } from '@/common/analytics/sensors'
import { pick } from '@/common/utils/pick'
import { type Condition, conditionsOf, type FilterResult } from '@/componentsV3/common/search-filter/filterLists'
import {
  barFilters,
  type BarState,
  barValuesOf,
  chosenFields,
  filterCountOf,
  hasChip,
  hasHighSpeed,
  unfilteredSearch,
} from '@/componentsV3/common/search-filter/trainFilters'
import type { ListChoices } from '@/mixins/search/listChoices'
import { rowOf } from './display'
import { failureOf, listFilters } from './listFilters'
import { addOftenUsedTrain } from './oftenUsed'
import type { SearchSource } from './storeSearch'

export interface TrainListHost {
  source: SearchSource<TrainListReply>
  choices: ListChoices
  searchBegins(): void
  /** Told the route's names by each result. */
  found(from: string, to: string): void
}

const firstRows = 20

/** The direct trains of one route and day. */
export function trainListMixin(host: TrainListHost) {
  const timers = pageTimers()
  let rest: ReturnType<typeof timers.after> | undefined
  let trains: Train[] = []

  // Every filter is sent, since the store would keep the one of an earlier visit in place of an absent one.
  const requestParam = reactive<TrainListParams>({
    ...unfilteredSearch(),
    TrainArriveTimeList: [],
    IsOnlyHaveTicket: 0,
    IsCommonlyUsed: 0,
    RepairOrderSerialNo: '',
    ApiUpgradeVersion: '',
    pageType: 0,
    RequestId: 0,
  })
  const state = shallowReactive({
    isLoaded: false,
    trainList1: [] as Train[],
    hasFailed: false,
    noDataMsg: '',
    hasDG: false,
    /** Some train is not on sale yet. */
    isWaitingSale: false,
    filterCount: 0,
    selectScreenList: [] as Condition[],
  })
  const filters = listFilters(false, confirmFilter)
  host.choices.keepAs('trains', () => pick(requestParam, [...chosenFields, 'IsOnlyHaveTicket', 'IsCommonlyUsed']), setParams)

  /** Which chips are offered changes only with the answer. */
  function clear(isLoaded: boolean) {
    timers.stop(rest)
    trains = []
    Object.assign(state, { isLoaded, trainList1: [], hasFailed: false, noDataMsg: '', isWaitingSale: false })
  }

  async function getTrainlist() {
    host.searchBegins()
    clear(false)
    requestParam.RequestId!++
    const track = $Sensors.requestTrackCurry()
    await host.source.search(requestParam, handleTrainResult)
    track('获取直达车次列表', GetTrainList)
  }

  function handleTrainResult(reply?: TrainListReply) {
    clear(true)
    if (!reply || !GetResultState(reply)) return void Object.assign(state, { hasFailed: true, noDataMsg: failureOf(reply), filterCount: 0 })

    const { DepartStationName, ArriveStationName, TrainList, TrainFilter } = toRaw(reply).TrainResponse
    host.found(DepartStationName, ArriveStationName)
    trains = (TrainList ?? []).map(rowOf)
    state.hasDG = hasHighSpeed(trains)
    state.isWaitingSale = trains.some(({ HaveTicket, IsToBeSold }) => !HaveTicket && IsToBeSold)
    state.trainList1 = trains.slice(0, firstRows)
    if (trains.length > firstRows) rest = timers.after(500, () => (state.trainList1 = trains))

    if (!TrainFilter || !filled(TrainFilter)) return
    filters.trainScreen.value = TrainFilter
    state.selectScreenList = [
      ...(requestParam.IsCommonlyUsed ? [{ Id: -1, Type: 'commonlyUsed', Name: '常乘车次' } as const] : []),
      ...(requestParam.IsOnlyHaveTicket ? [{ Id: 0, Type: 0, Name: '仅看有票' } as const] : []),
      ...conditionsOf(TrainFilter),
    ]
  }

  function setParams(params: Partial<TrainListParams>) {
    Object.assign(requestParam, params)
    state.filterCount = filterCountOf(requestParam) + Number(requestParam.IsOnlyHaveTicket)
  }

  function submitTopFilter(bar: BarState) {
    setParams({ ...barFilters(bar, requestParam), IsCommonlyUsed: Number(hasChip(bar, 3)), IsOnlyHaveTicket: Number(hasChip(bar, 0)) })
    return getTrainlist()
  }

  function confirmFilter({ isSetFilterCount, ...params }: FilterResult) {
    setParams(isSetFilterCount ? {} : params)
    return isSetFilterCount ? undefined : getTrainlist()
  }

  function deleteConditionItem(condition: Condition) {
    if (condition.Type === 'commonlyUsed' && filters.hasFilters.value) requestParam.IsCommonlyUsed = 0
    return filters.deleteConditionItem(condition)
  }

  function clearCondition() {
    if (filters.hasFilters.value) requestParam.IsCommonlyUsed = 0
    return filters.clearCondition()
  }

  onEvent('oftenUsedAdded', ({ productType, mainKey }) => {
    if (productType !== productTypeConfig.train) return
    trains = trains.map(train => train.TrainNo === mainKey ? { ...train, IsCommonlyUsed: true } : train)
    state.trainList1 = trains.slice(0, state.trainList1.length)
  })

  return reactive({
    ...filters,
    ...toRefs(state),
    requestParam,
    searchFilterValues: computed(() => barValuesOf(requestParam)),
    /** The count leaves out two filters that can empty the list as well. */
    hasConditions: computed(() => state.filterCount > 0 || !!requestParam.IsCommonlyUsed || !!requestParam.TrainArriveTimeList?.length),
    init: () => host.source.start(requestParam, handleTrainResult, getTrainlist),
    getTrainlist,
    setParams,
    submitTopFilter,
    confirmFilter,
    deleteConditionItem,
    clearCondition,
    handleOftenUseClick: addOftenUsedTrain,
  })
}

export type TrainList = ReturnType<typeof trainListMixin>
