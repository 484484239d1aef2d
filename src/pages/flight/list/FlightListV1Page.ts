import { computed, reactive, toRefs, watch } from 'vue'
import { navigateTo, onLoad, onShow, redirectTo, usePage } from '@/kit/page'
import { GetFlightListV2 } from '@/common/endpoints/flight/list'
import { ask } from '@/common/request'
import { lowestPrice } from '@/mixins/flight/cabinRows'
import { outboundOf, paramsOfFlight } from '@/mixins/flight/chosenFlight'
import { afterTap, type Condition, conditionsIn, paramsOf } from '@/mixins/flight/conditions'
import { flightFilterMixin } from '@/mixins/flight/flightFilter'
import { flightSearchMixin, newFlightRequest } from '@/mixins/flight/flightSearch'
import type { FlightRow } from '@/mixins/flight/rows'
import { sortEntriesOf } from '@/mixins/flight/sortEntries'
import { legDateMixin } from './legDate'
import { rowOf } from './rows'

export function FlightListV1Page(openCalendar: () => void = () => {}) {
  const lineType = Number.parseInt(usePage().query.lineType ?? '') || 0
  const list = flightSearchMixin({
    lineType: () => lineType,
    request: newFlightRequest(),
    send: request => ask(GetFlightListV2, request),
    rowOf,
    paging: [20, 21],
    arrow: ' ⇀ ',
  })
  const filter = flightFilterMixin(list, { keepsAirports: true })
  const date = legDateMixin(list, lineType, openCalendar)
  const state = reactive({ isHasCondition: false, isShowshaixuan: false, isShowTile: true })
  list.choices.keep('dot', state, ['isHasCondition'])
  let needload = false

  watch(list.hasFailed, hasFailed => hasFailed && (state.isHasCondition = false), { flush: 'sync' })

  function load() {
    needload = false
    list.loadParam()
    date.loadDate()
    return list.getFlightlist()
  }
  onLoad(load)
  onShow(() => needload && load())

  function selectDate() {
    needload = true
    date.openCalendar()
  }

  /** A choice is part of the request at once, and stays so when the popup is cancelled. */
  function shaixuanClick(option: Condition) {
    filter.chosen.value = afterTap(filter.chosen.value, option)
    const { FilterTransferCityIds, ...params } = paramsOf(filter.chosen.value)
    Object.assign(list.requestParam, params)
  }

  function sure() {
    Object.assign(state, { isShowshaixuan: false, isHasCondition: filter.chosen.value.length > 0 })
    return filter.confirmFilter(filter.chosen.value)
  }

  function clearShaixuan() {
    state.isShowshaixuan = false
    return filter.confirmFilter([])
  }

  function jumpDetail(row: FlightRow) {
    const facts = list.facts.value!
    const { DepartDate = list.requestParam.DepartDate, DayOfWeek = '', IsInternational } = facts
    const searched = { ...facts, date: DepartDate, week: DayOfWeek }
    const shown = lineType === 1 ? { ...row, ...outboundOf(row, searched) } : undefined
    const flight = { params: { ...paramsOfFlight(row, searched), IsInternational }, shown }
    list.openFlight(flight, () => navigateTo('/pages/flight/detail/detail', { lineType }))
  }

  return reactive({
    ...list,
    ...filter,
    ...date,
    ...toRefs(state),
    isWayBack: lineType === 2,
    minPrice: computed(() => lowestPrice(list.flightList1.value.map(({ Price }) => Price))),
    isShowFooter: computed(() => list.isLoaded.value && !list.hasFailed.value && Object.keys(list.screenList.value).length > 0),
    bottomData: sortEntriesOf(list),
    chips: computed(() => conditionsIn(list.screenList.value, ({ IsSelect }) => IsSelect).sort((one, other) => one.Type - other.Type)),
    selectDate,
    shaixuanClick,
    sure,
    clearShaixuan,
    jumpDetail,
    editGo: () => redirectTo('/pages/flight/list/list', { lineType: 1 }),
  })
}
