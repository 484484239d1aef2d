import { computed, reactive, toRefs } from 'vue'
import { type CarOffer, type CarPrices, type CarTypeGroup, QueryPrice } from '@/common/endpoints/car/prices'
import { layChoice, offersIn, type OwnOffer, tellMissing } from '@/mixins/car/ownChoice'
import { countdownMixin } from '@/mixins/orders/countdown'
import { GetResultState, Post } from '../app'
import { toastIt } from '../widgets'
import { barForInsurance, cancelCheckedInsurance, insuranceShowTypes, setPriceCheckedByCarType, summaryOf } from './priceList'
import { rideParams, type Trip } from './trip'

/** Quotes hold for 15 minutes. */
const refreshMs = 880_000
const { optional, preselected, required, gift } = insuranceShowTypes

/** What the member has chosen himself, which every new price list takes over. */
export interface OwnChoice {
  offers: OwnOffer[]
  /** None until he has touched it. */
  isCheckedInsurance?: boolean
  onlyChoosable: boolean
}

/** The offers for the route, and which of them are chosen. */
export function prices(trip: Trip, onRefused: () => void) {
  const state = reactive({
    isLoading: false,
    hasFailed: false,
    priceList: {} as CarPrices,
    isCheckedInsurance: false,
    onlyChoosable: false,
    own: undefined as OwnChoice | undefined,
  })
  const validity = countdownMixin(start)
  let latest = 0

  const summary = computed(() => summaryOf(state.priceList, { isInsured: state.isCheckedInsurance, onlyChoosable: state.onlyChoosable }))
  const showType = computed(() => state.priceList.CarInsurance?.InsuranceShowType ?? insuranceShowTypes.none)

  async function queryPrice() {
    const turn = ++latest
    const { start, end } = trip.lineData
    state.isLoading = true
    const places = { StartCityCode: start.cityCode, StartAddress: start.name, EndCityCode: end.cityCode, EndAddress: end.name }
    const reply = await Post(QueryPrice, { ...rideParams(trip), ...places })
    if (turn !== latest) return
    const isOk = GetResultState(reply)
    const priceList = isOk && reply?.Data || {}
    for (const type of priceList.PriceList ?? []) type.IsCanSelected ||= !!priceList.CarTypeLimit?.includes(type.CarTypeId)
    const { own } = state
    Object.assign(state, { isLoading: false, hasFailed: !reply, priceList, isCheckedInsurance: false, onlyChoosable: false })
    if ([optional, preselected, required].includes(showType.value))
      setInsuranceChecked(showType.value === required || (own?.isCheckedInsurance ?? showType.value === preselected))
    if (own && state.priceList.PriceList?.length) takeOver(own, state.priceList.PriceList)
    if (!reply || isOk) return
    onRefused()
    toastIt(reply.Msg)
  }

  function setInsuranceChecked(isChecked: boolean) {
    Object.assign(state, { isCheckedInsurance: isChecked, onlyChoosable: !isChecked })
    if (!isChecked) cancelCheckedInsurance(state.priceList)
    else if (!trip.isPoints) barForInsurance(state.priceList, state.priceList.CarInsurance?.Price ?? 0)
  }

  /** After the insurance, which decides what can be chosen. */
  function takeOver({ offers, isCheckedInsurance, onlyChoosable }: OwnChoice, types: CarTypeGroup[]) {
    layChoice(types.filter(type => type.IsCanSelected), offers)
    const isUninsured = isCheckedInsurance && !state.isCheckedInsurance && showType.value !== gift
    state.onlyChoosable = onlyChoosable
    tellMissing(types, offers, ...isUninsured ? ['出行保障'] : [])
    keepChoice(isUninsured ? undefined : isCheckedInsurance)
  }

  function keepChoice(isCheckedInsurance?: boolean) {
    state.own = { offers: offersIn(state.priceList.PriceList), isCheckedInsurance, onlyChoosable: state.onlyChoosable }
  }

  function stop() {
    latest++
    validity.stop()
  }

  function start() {
    stop()
    validity.start(refreshMs)
    return queryPrice()
  }

  return reactive({
    ...toRefs(state),
    summary,
    showType,
    queryPrice,
    stop,
    start,
    choose(type: CarTypeGroup, offer?: CarOffer) {
      if (!type.IsCanSelected) return
      setPriceCheckedByCarType(type, offer)
      state.onlyChoosable = false
      keepChoice(state.own?.isCheckedInsurance)
    },
    toggleInsurance() {
      if (showType.value !== optional && showType.value !== preselected) return
      setInsuranceChecked(!state.isCheckedInsurance)
      keepChoice(state.isCheckedInsurance)
    },
  })
}
export type Prices = ReturnType<typeof prices>
