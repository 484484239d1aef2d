import { computed, reactive, toRefs } from 'vue'
import { pageTimers } from '@/kit/timers'
import { type CarOffer, type CarPrices, type CarTypeGroup, QueryPrice } from '@/common/endpoints/car/prices'
import { GetResultState, Post } from '../app'
import { toastIt } from '../widgets'
import { barForInsurance, cancelCheckedInsurance, insuranceShowTypes, setPriceCheckedByCarType, summaryOf } from './priceList'
import { rideParams, type Trip } from './trip'

/** Quotes hold for 15 minutes. */
const refreshMs = 880_000
const { optional, preselected, required } = insuranceShowTypes

/** The offers for the route, and which of them are chosen. */
export function prices(trip: Trip, onRefused: () => void) {
  const state = reactive({
    isLoading: false,
    hasFailed: false,
    priceList: {} as CarPrices,
    isCheckedInsurance: false,
    onlyChoosable: false,
  })
  const timers = pageTimers()
  let queryPriceIntervalIndex: ReturnType<typeof timers.every> | undefined
  let latest = 0

  const summary = computed(() => summaryOf(state.priceList, { isInsured: state.isCheckedInsurance, onlyChoosable: state.onlyChoosable }))
  const showType = computed(() => state.priceList.CarInsurance?.InsuranceShowType ?? insuranceShowTypes.none)

  async function queryPrice() {
    const own = ++latest
    const { start, end } = trip.lineData
    state.isLoading = true
    const places = { StartCityCode: start.cityCode, StartAddress: start.name, EndCityCode: end.cityCode, EndAddress: end.name }
    const reply = await Post(QueryPrice, { ...rideParams(trip), ...places })
    if (own !== latest) return
    const isOk = GetResultState(reply)
    const priceList = isOk && reply?.Data || {}
    for (const type of priceList.PriceList ?? []) type.IsCanSelected ||= !!priceList.CarTypeLimit?.includes(type.CarTypeId)
    Object.assign(state, { isLoading: false, hasFailed: !reply, priceList, isCheckedInsurance: false, onlyChoosable: false })
    if ([optional, preselected, required].includes(showType.value)) setInsuranceChecked(showType.value !== optional)
    if (!reply || isOk) return
    onRefused()
    toastIt(reply.Msg)
  }

  function setInsuranceChecked(isChecked: boolean) {
    Object.assign(state, { isCheckedInsurance: isChecked, onlyChoosable: !isChecked })
    if (!isChecked) cancelCheckedInsurance(state.priceList)
    else if (!trip.isPoints) barForInsurance(state.priceList, state.priceList.CarInsurance?.Price ?? 0)
  }

  function stop() {
    latest++
    timers.stop(queryPriceIntervalIndex)
  }

  return reactive({
    ...toRefs(state),
    summary,
    showType,
    queryPrice,
    stop,
    start() {
      stop()
      queryPriceIntervalIndex = timers.every(refreshMs, queryPrice)
      return queryPrice()
    },
    choose(type: CarTypeGroup, offer?: CarOffer) {
      if (!type.IsCanSelected) return
      setPriceCheckedByCarType(type, offer)
      state.onlyChoosable = false
    },
    toggleInsurance() {
      if (showType.value === optional || showType.value === preselected) setInsuranceChecked(!state.isCheckedInsurance)
    },
  })
}
export type Prices = ReturnType<typeof prices>
