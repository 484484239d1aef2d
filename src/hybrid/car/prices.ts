import { computed, reactive, ref, toRefs, watch } from 'vue'
import { standingAnswer } from '@/kit/answer'
import type { Envelope } from '@/common/endpoint'
import { type CarOffer, type CarPrices, type CarTypeGroup, QueryPrice } from '@/common/endpoints/car/prices'
import { layChoice, offersIn, type OwnOffer, tellMissing } from '@/mixins/car/ownChoice'
import { quotedTypes } from '@/mixins/car/ride'
import { countdownMixin } from '@/mixins/orders/countdown'
import { GetResultState, Post } from '../app'
import { tellRefusal } from '../widgets'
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
    priceList: {} as CarPrices,
    isCheckedInsurance: false,
    onlyChoosable: false,
    own: undefined as OwnChoice | undefined,
  })
  const validity = countdownMixin(start)
  const isWanted = ref(false)

  function question() {
    const { start, end } = trip.lineData
    const places = { StartCityCode: start.cityCode, StartAddress: start.name, EndCityCode: end.cityCode, EndAddress: end.name }
    return isWanted.value ? { ...rideParams(trip), ...places } : undefined
  }
  const quote = standingAnswer(question, async (params) => {
    const reply = await Post(QueryPrice, params)
    if (!GetResultState(reply)) throw reply ?? null
    return reply!.Data ?? {}
  }, true)

  const summary = computed(() => summaryOf(state.priceList, { isInsured: state.isCheckedInsurance, onlyChoosable: state.onlyChoosable }))
  const showType = computed(() => state.priceList.CarInsurance?.InsuranceShowType ?? insuranceShowTypes.none)

  watch(() => [quote.value, quote.refusal] as const, ([priceList, refusal]) => {
    if (priceList || refusal) show(priceList ?? {})
    if (!refusal?.reason) return
    onRefused()
    tellRefusal(refusal.reason as Envelope)
  }, { flush: 'sync' })

  function show(reply: CarPrices) {
    const priceList = { ...reply, PriceList: quotedTypes(reply.PriceList) }
    for (const type of priceList.PriceList) type.IsCanSelected ||= !!priceList.CarTypeLimit?.includes(type.CarTypeId)
    const { own } = state
    Object.assign(state, { priceList, isCheckedInsurance: false, onlyChoosable: false })
    if ([optional, preselected, required].includes(showType.value))
      setInsuranceChecked(showType.value === required || (own?.isCheckedInsurance ?? showType.value === preselected))
    if (own && state.priceList.PriceList?.length) takeOver(own, state.priceList.PriceList)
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
    isWanted.value = false
    quote.outdate()
    validity.stop()
  }

  function start() {
    isWanted.value = true
    validity.start(refreshMs)
    return quote.load()
  }

  return reactive({
    ...toRefs(state),
    summary,
    showType,
    isLoading: computed(() => quote.isUnderWay),
    hasFailed: computed(() => quote.refusal?.reason === null),
    queryPrice: quote.load,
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
