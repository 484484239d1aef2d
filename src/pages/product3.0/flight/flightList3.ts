import { computed, ref } from 'vue'
import type { FlightListParams } from '@/common/endpoints/flight/list'
import type { Condition } from '@/mixins/flight/conditions'
import { flightFilterMixin } from '@/mixins/flight/flightFilter'
import { type FlightRequest, flightSearchMixin, newFlightRequest } from '@/mixins/flight/flightSearch'
import { foldShareFlightList } from '@/mixins/flight/rows'
import { prefetched, searchNow } from '@/mixins/search/prefetched'

const highQualityChip = { Id: -1, Type: 'commonlyUsed', Name: '优质航班' } as const
const bigPlaneChip = { Id: 0, Type: 'PlaneSize', Name: '大机型' } as const
export type Chip = Condition | typeof highQualityChip | typeof bigPlaneChip

const newRequest = (): FlightRequest => ({ ...newFlightRequest(), FilterTransferCityIds: [], IsRecommendForHighQuality: 0 })

/** A missing field counts as its initial value. */
function isSameSearch(one: object, other: object) {
  const initial = Object.entries({ ...newRequest(), IsNeedSearchTransfer: false })
  const valuesOf = (params: object) => initial.map(([field, value]) => String((params as Record<string, unknown>)[field] ?? value))
  return valuesOf(one).join('|') === valuesOf(other).join('|')
}

/** The newest list's search: through the store, where the search form may have begun it, and with its quick filters. */
export function flightList3Mixin(lineType: () => number) {
  let RequestId = 0
  let sent: Partial<FlightListParams> = {}
  let mayBeAskedAhead = false

  async function send(request: FlightRequest) {
    const params = sent = { ...request, IsNeedSearchTransfer: lineType() === 0 }
    if (mayBeAskedAhead) {
      mayBeAskedAhead = false
      const held = await prefetched('flightList', held => isSameSearch(held, params))
      // Another search may have begun meanwhile.
      if (held || sent !== params) return held
    }
    sent = { ...params, RequestId: ++RequestId }
    return searchNow('flightList', sent)
  }

  const search = flightSearchMixin({ lineType, request: newRequest(), send, fold: foldShareFlightList, arrow: ' - ' })
  const filter = flightFilterMixin(search)
  const { requestParam, isBigModel, getFlightlist } = search

  function init() {
    mayBeAskedAhead = lineType() !== 2
    return getFlightlist()
  }

  const isCommonlyUsed = computed(() => !!requestParam.IsRecommendForHighQuality)
  /** The view of big planes gets its chip with the next confirmation. */
  const hasBigPlaneChip = ref(false)

  function setBigModelList() {
    search.setBigModelList()
    hasBigPlaneChip.value = false
  }

  function toggleHighQuality() {
    requestParam.IsRecommendForHighQuality = Number(!isCommonlyUsed.value)
    return getFlightlist()
  }

  function confirming<Value>(confirm: (value: Value) => Promise<unknown> | undefined) {
    return (value: Value) => {
      const searching = confirm(value)
      if (searching) hasBigPlaneChip.value = isBigModel.value
      return searching
    }
  }
  const confirmFilter = confirming(filter.confirmFilter)

  function handleFilter({ type, value }: { type: number, value: unknown }) {
    switch (type) {
      case 1: return search.onSortClick(Number(value) < 2 ? 1 : 2)
      case 2: return value === 'bigFlight' ? setBigModelList() : confirming(filter.toggleTime)(Number(value))
      case 3: return toggleHighQuality()
      case 4: return filter.toggleDirectOnly()
    }
  }

  function handleDeleteConditionItem(chip: Chip) {
    if (chip.Type === 'commonlyUsed') return toggleHighQuality()
    return chip.Type === 'PlaneSize' ? setBigModelList() : filter.deleteCondition(chip)
  }

  function handleClearCondition() {
    isBigModel.value = false
    requestParam.IsRecommendForHighQuality = 0
    return confirmFilter([])
  }

  return {
    ...search,
    ...filter,
    filterSelected: computed((): Chip[] => [
      ...isCommonlyUsed.value ? [highQualityChip] : [],
      // At once where it is why nothing is listed.
      ...hasBigPlaneChip.value || (isBigModel.value && search.emptyText.value) ? [bigPlaneChip] : [],
      ...filter.conditions.value,
    ]),
    /** The bar counts the orders by price the other way. */
    sortType: computed(() => requestParam.Rank > 1 ? 5 - requestParam.Rank : requestParam.Rank),
    /** The quick filters that are on. */
    selectValues: computed(() => [
      isBigModel.value && { type: 1, value: 'bigFlight' },
      ...requestParam.FlightDepartTimeList.map(value => ({ type: 2, value })),
      isCommonlyUsed.value && { type: 3 },
      filter.onlyDirectFlight.value && { type: 4 },
    ].filter(mark => !!mark)),
    init,
    /** The search form may have sent it. */
    searchSent: () => sent,
    setBigModelList,
    confirmFilter,
    handleFilter,
    handleDeleteConditionItem,
    handleClearCondition,
  }
}
