import { computed, reactive, shallowReactive, toRaw, toRefs } from 'vue'
import { pageTimers } from '@/kit/timers'
import { filled } from '@/common/endpoint'
import type { TransferRoute, TransferTrainsParams, TransferTrainsReply } from '@/common/endpoints/train/search'
import { GetResultState } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { conditionsOf, type FilterResult } from '@/componentsV3/common/search-filter/filterLists'
import {
  barFilters,
  type BarState,
  barValuesOf,
  chosenFields,
  filterCountOf,
  hasChip,
  unfilteredSearch,
  without,
  withTickets,
} from '@/componentsV3/common/search-filter/trainFilters'
import type { ListChoices } from '@/mixins/search/listChoices'
import { soldOutText } from './display'
import { failureOf, listFilters } from './listFilters'
import { isSameSearch, type SearchSource } from './storeSearch'

export interface TransferListHost {
  source: SearchSource<TransferTrainsReply>
  choices: ListChoices
  /** The enterprise allows such journeys, and the page shows them. */
  isOffered(): boolean
  transferLoaded(): void
}

const loadTextList = ['正在为您计算最佳中转方案', '预订请关注两程订单状态', '第2程预订失败可继续补订']
const pageSize = 10

/** Why a journey with tickets on only some of its legs cannot be booked. */
export function obstacleOf({ Segments }: TransferRoute) {
  const notOnSale = Segments.findIndex(({ IsToBeSold }) => IsToBeSold)
  return notOnSale >= 0 ? `第${notOnSale + 1}行程暂未开售` : soldOutText(Segments.findIndex(({ HaveTicket }) => !HaveTicket))
}

/** The journeys with a change of trains. */
export function transferListMixin(host: TransferListHost) {
  const timers = pageTimers()
  let textTimer: ReturnType<typeof timers.every> | undefined

  const requestParam = reactive<TransferTrainsParams & Required<Pick<FilterResult, 'FilterRecommendList'>>>({
    ...unfilteredSearch(),
    TrainArriveTimeList: [],
    TransferCityList: [],
    TransferTimeList: [],
    FilterRecommendList: [],
  })
  const state = shallowReactive({
    isLoaded: false,
    trainList: [] as TransferRoute[],
    pageIndex: 1,
    hasFailed: false,
    noDataMsg: '',
    hasDG: false,
    loadingStep: 0,
    IsNeed12306Verify: false,
  })
  const filters = listFilters(true, confirmFilter)
  host.choices.keep('transfers', requestParam, [...chosenFields, 'TransferCityList', 'TransferTimeList', 'FilterRecommendList'])

  const filterCount = computed(() => {
    const { TrainArriveTimeList, TransferTimeList, TransferCityList, FilterRecommendList } = requestParam
    return filterCountOf(requestParam) + [TrainArriveTimeList, TransferTimeList, TransferCityList, FilterRecommendList].flat().length
  })

  /** Whether there is anything to search for; the list is empty if not. */
  function begin() {
    const isPossible = host.isOffered() && !!requestParam.DepartStationCode && !!requestParam.ArriveStationCode
    requestParam.DepartDate = GetSettings().DepartDateTrainJson?.fulldate ?? ''
    Object.assign(state, { isLoaded: !isPossible, trainList: [], pageIndex: 1, hasFailed: false, noDataMsg: '', loadingStep: 0 })
    timers.stop(textTimer)
    if (isPossible) textTimer = timers.every(2500, () => state.loadingStep++)
    return isPossible
  }

  async function getTrainTransferList() {
    if (begin()) await host.source.search(requestParam, handleResult)
  }

  async function init() {
    if (begin()) await host.source.start(requestParam, handleResult, getTrainTransferList)
  }

  function handleResult(reply?: TransferTrainsReply) {
    timers.stop(textTimer)
    state.isLoaded = true
    if (!reply || !GetResultState(reply)) return void Object.assign(state, { hasFailed: true, noDataMsg: failureOf(reply) })

    const { TrainList, HasDG, TrainFilterResponse, IsNeed12306Verify } = toRaw(reply)
    state.trainList = TrainList ?? []
    state.hasDG = !!HasDG && state.trainList.length > 0
    state.IsNeed12306Verify = !!IsNeed12306Verify
    if (TrainFilterResponse && filled(TrainFilterResponse)) filters.trainScreen.value = TrainFilterResponse
    host.transferLoaded()
  }

  function submitTopFilter(bar: BarState) {
    const FilterRecommendList = [...without(requestParam.FilterRecommendList, [withTickets]), ...(hasChip(bar, 0) ? [withTickets] : [])]
    Object.assign(requestParam, barFilters(bar), { FilterRecommendList })
    return getTrainTransferList()
  }

  function confirmFilter({ isSetFilterCount, ...params }: FilterResult) {
    if (isSetFilterCount) return
    const isUnchanged = isSameSearch(requestParam, params)
    Object.assign(requestParam, params)
    return isUnchanged ? undefined : getTrainTransferList()
  }

  const shownRoutes = computed(() => state.trainList.slice(0, pageSize * state.pageIndex))
  const isAllShown = computed(() => shownRoutes.value.length === state.trainList.length)

  return reactive({
    ...filters,
    ...toRefs(state),
    requestParam,
    filterCount,
    shownRoutes,
    isAllShown,
    loadingText: computed(() => loadTextList[state.loadingStep % loadTextList.length]),
    searchFilterValues: computed(() => barValuesOf(requestParam)),
    selectScreenList: computed(() => conditionsOf(filters.trainScreen.value, [0, 3, 5, 2, 4, 1, 6, 7])),
    init,
    getTrainTransferList,
    submitTopFilter,
    confirmFilter,
    showMore: () => void (isAllShown.value || state.pageIndex++),
  })
}

export type TransferList = ReturnType<typeof transferListMixin>
