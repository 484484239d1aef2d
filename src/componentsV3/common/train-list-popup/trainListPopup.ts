import { computed, reactive, shallowReactive, toRefs, watch } from 'vue'
import { pageTimers } from '@/kit/timers'
import { asDay, currentDay } from '@/common/calendar/date'
import { GetTrainList, type Train } from '@/common/endpoints/train/search'
import { Toast } from '@/common/feedback'
import { pagedList } from '@/common/pagedList'
import { $request } from '@/common/request'
import { routeParams } from '@/mixins/search/trainRoute'
import { type Condition, conditionsOf, type FilterResult } from '../search-filter/filterLists'
import type { SelectValue } from '../search-filter/sortAndChips'
import {
  barFilters,
  type BarState,
  barValuesOf,
  filterCountOf,
  hasChip,
  hasHighSpeed,
  unfilteredSearch,
} from '../search-filter/trainFilters'

export interface TrainListPopupProps {
  /** Picked before. Each new list replaces the selection. */
  defaultSelected?: Train[]
  /** The field that tells two trains apart. */
  fieldsName?: 'TrainNo' | 'TrainSign'
  /** The one that is being booked: its `TrainSign`, or its number where only a list would tell that. */
  mainTrain?: string
  /** When the main train leaves: date and time. */
  DepartTime?: string
  /** Other days on which the member would travel, "YYYY-MM-DD". */
  selectedDate?: string[]
}

/** The maximum, not counting the main train. */
const mostTrains = 49

/** The latest day on which the member would travel. */
export const searchDay = (DepartTime: string, selectedDate: string[]) =>
  [DepartTime, ...selectedDate].filter(Boolean).map(time => asDay(time)).sort().at(-1) ?? currentDay()

/** Picks trains for a ticket that is to be grabbed, besides the one that is being booked. */
export function trainListPopup(props: Required<TrainListPopupProps>) {
  const timers = pageTimers()

  const requestParam = reactive(unfilteredSearch())
  const state = shallowReactive({
    searchFilterValues: [] as SelectValue[],
    selectedData: [] as Train[],
    /** The chance of success is being worked out anew. */
    isAnimation: false,
  })

  /** All trains come in one page. The old rows stay during a search, so that the bar's chips do not jump. */
  const trainList = pagedList('TrainSign', async () => {
    const { TrainResponse } = await $request({ apiName: GetTrainList, params: requestParam })
    return { rows: TrainResponse.TrainList ?? [], isLast: true, TrainFilter: TrainResponse.TrainFilter }
  })
  const trainScreen = computed(() => trainList.answer?.TrainFilter ?? {})

  const filterCount = computed(() => filterCountOf(requestParam))
  const hasDG = computed(() => hasHighSpeed(trainList.rows))
  const identity = (train: Train) => train[props.fieldsName]
  const selected = computed(() => state.selectedData.map(identity))
  const isPicked = (train: Train) => selected.value.includes(identity(train))
  const isMainTrain = ({ TrainSign, TrainNo }: Train) => [TrainSign, TrainNo].includes(props.mainTrain)

  const selectScreenList = computed<Condition[]>(() => [
    ...(requestParam.IsCommonlyUsed ? [{ Id: -1, Type: 'commonlyUsed', Name: '常乘车次' } as const] : []),
    ...conditionsOf(trainScreen.value),
  ])

  async function fetchTrains() {
    try {
      await trainList.reload()
    }
    catch (error) {
      console.error('Error fetching train list:', error)
      throw error
    }
  }

  /** Searches for the route of the last train search. Filters of an earlier opening stay; the order starts over, as the bar does. */
  function open() {
    Object.assign(requestParam, {
      DepartDate: searchDay(props.DepartTime, props.selectedDate),
      ...routeParams(),
      Rank: 0,
    })
    return fetchTrains()
  }

  function submitFilter(bar: BarState) {
    Object.assign(requestParam, barFilters(bar, requestParam), { IsCommonlyUsed: Number(hasChip(bar, 3)) })
    return fetchTrains()
  }

  /** Called when the advanced filter is confirmed, and when it is created: then the bar only shows the current search's filters. */
  function confirmFilter({
    isSetFilterCount,
    TrainTypeList,
    DepartStationList,
    ArriveStationList,
    TrainDepartTimeList,
    TrainArriveTimeList,
  }: FilterResult) {
    if (!isSetFilterCount) {
      Object.assign(requestParam, { TrainTypeList, DepartStationList, ArriveStationList, TrainDepartTimeList, TrainArriveTimeList })
    }
    state.searchFilterValues = barValuesOf(requestParam)
    return isSetFilterCount ? undefined : fetchTrains()
  }

  let estimate: ReturnType<typeof timers.after> | undefined
  function pick(train: Train) {
    if (isMainTrain(train)) return Toast('不可删除主选车次')
    state.isAnimation = true
    timers.stop(estimate)
    estimate = timers.after(2000, () => (state.isAnimation = false))

    if (isPicked(train)) state.selectedData = state.selectedData.filter(other => identity(other) !== identity(train))
    else if (selected.value.length === mostTrains) Toast('最多选择50个车次')
    else state.selectedData = [...state.selectedData, train]
  }

  const resetSelectedData = (trains: Train[]) => void (state.selectedData = [...trains])
  watch(() => props.defaultSelected, resetSelectedData, { immediate: true })

  return reactive({
    ...toRefs(state),
    requestParam,
    trainList,
    trainScreen,
    filterCount,
    hasDG,
    isPicked,
    selectScreenList,
    fetchTrains,
    open,
    submitFilter,
    confirmFilter,
    isMainTrain,
    pick,
    resetSelectedData,
  })
}
