import { computed, shallowReactive, toRefs, watch } from 'vue'
import { isSameId } from '@/common/endpoint'
import type { FilterId } from '@/common/endpoints/flight/list'
import {
  afterTap,
  type Condition,
  conditionsIn,
  type ConditionType,
  countOf,
  directOnly,
  entriesOf,
  isChosen,
  paramsOf,
  without,
} from './conditions'
import type { FlightSearch } from './flightSearch'

/**
 * The choices of the filter popup and of the quick filters, and what they ask of the search.
 * A chosen airport takes the place of the one that was searched for, unless the list `keepsAirports`.
 */
export function flightFilterMixin({ requestParam, screenList, choices, getFlightlist }: FlightSearch, { keepsAirports = false } = {}) {
  const state = shallowReactive({
    /** What the popup opens with: the last confirmed choice, or the service's marks once it has answered. */
    chosen: [] as Condition[],
    /** As last confirmed. */
    conditions: [] as Condition[],
  })
  choices.keep('filter', state, ['chosen', 'conditions'])
  const hasFilter = computed(() => !!screenList.value.DepartTimeList?.length)

  watch(screenList, (lists) => {
    if (hasFilter.value) state.chosen = conditionsIn(lists, ({ IsSelect }) => IsSelect)
  }, { flush: 'sync' })

  function confirmFilter(chosen: Condition[]) {
    state.chosen = state.conditions = hasFilter.value ? conditionsIn(screenList.value, entry => isChosen(chosen, entry)) : chosen
    const { FilterTransferCityIds, ...params } = paramsOf(state.conditions)
    Object.assign(requestParam, params, requestParam.FilterTransferCityIds && { FilterTransferCityIds })
    if (params.FilterDepartAirportId && !keepsAirports) requestParam.DepartAirportName = ''
    if (params.FilterArriveAirportId && !keepsAirports) requestParam.ArriveAirportName = ''
    return getFlightlist()
  }

  /** An airport goes with its city, and a city on the way with either. */
  function leave(places: { departure: boolean, arrival: boolean }) {
    const types: ConditionType[] = [
      ...places.departure ? [2] as const : [],
      ...places.arrival ? [3] as const : [],
      ...places.departure || places.arrival ? [5] as const : [],
    ]
    const stays = ({ Type }: Condition) => !types.includes(Type)
    Object.assign(state, { chosen: state.chosen.filter(stays), conditions: state.conditions.filter(stays) })
    if (types.length) screenList.value = {}
    const { FilterDepartAirportId, FilterArriveAirportId, FilterTransferCityIds } = paramsOf(state.chosen)
    Object.assign(requestParam, { FilterDepartAirportId, FilterArriveAirportId })
    if (requestParam.FilterTransferCityIds) requestParam.FilterTransferCityIds = FilterTransferCityIds
  }

  /** Not among the times that the service offers, it does nothing. */
  function toggleTime(id: FilterId) {
    const time = entriesOf(screenList.value, 4).find(({ Id }) => isSameId(Id, id))
    return time && confirmFilter(afterTap(state.chosen, time))
  }

  /** It gets no chip and is not counted until the next confirmation. */
  function toggleDirectOnly() {
    const others = requestParam.SpecialFilters.filter(id => !isSameId(id, directOnly.Id))
    const isOn = others.length === requestParam.SpecialFilters.length
    requestParam.SpecialFilters = isOn ? [...others, directOnly.Id] : others
    state.chosen = [...without(state.chosen, directOnly), ...isOn ? [directOnly] : []]
    state.conditions = without(state.conditions, directOnly)
    return getFlightlist()
  }

  return {
    ...toRefs(state),
    hasFilter,
    filterCount: computed(() => countOf(state.conditions)),
    onlyDirectFlight: computed(() => requestParam.SpecialFilters.some(id => isSameId(id, directOnly.Id))),
    leave,
    confirmFilter,
    toggleTime,
    toggleDirectOnly,
    deleteCondition: (condition: Condition) => confirmFilter(without(state.chosen, condition)),
  }
}
