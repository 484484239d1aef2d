import { computed, reactive, toRefs, watch } from 'vue'
import { draft } from '@/kit/draft'
import { pageTimers } from '@/kit/timers'
import { filled } from '@/common/endpoint'
import { type CarStandard, type CarTypeGroup, QueryPrice, ValidTravelStandard } from '@/common/endpoints/car/prices'
import { tellRefusal } from '@/common/refusals'
import { $request } from '@/common/request'
import { useIndexCarStore } from '@/common/store/indexCar'
import { chosenCodes, layChoice, offersIn, type OwnOffer, tellMissing } from '@/mixins/car/ownChoice'
import { chosenIn, isDidi, offersOf, pointOf, privateUse, quotedTypes, type UseTypeItem } from '@/mixins/car/ride'
import { useTypeKeys } from '@/mixins/car/useTypes'
import { type Answer, answerMixin } from '@/mixins/common/answer'
import { countdownMixin } from '@/mixins/orders/countdown'
import { restoreChoice } from './offers'
import { showsRoute, type Trip } from './trip'

interface PricesHost {
  useType(): UseTypeItem
  /** The start is about to be another. */
  isFindingStart(): boolean
  /** A ride may differ from its travel application. */
  mayDiffer(): boolean
  /** DiDi's offers do not belong in the list. */
  isFilterDidi(): boolean
  travelForm(): {
    fields: { applyId: string[], isFindingApplication: boolean, DepartmentId: number }
    travelChangeReason: string
  }
}

/** Quotes are renewed after so long. */
const validMs = 540_000

/** Takes each answer once. While a car is being called there is none, and after a failed call it is there again. */
function onAnswer<Value extends object>(answer: Answer<Value>, take: (value: Value) => void) {
  let taken: Value | undefined
  watch(() => answer.value, value => value && value !== taken && take(taken = value), { flush: 'sync' })
}

/** Whether the travel standard allows the ride as it is now, and what it costs. */
export function prices(trip: Trip, host: PricesHost) {
  const store = useIndexCarStore()
  const timers = pageTimers()
  const state = reactive({
    /** The last verdict on this use type: what the form asks for stays while a new one is awaited. */
    validTravelStandardData: {} as CarStandard,
    showConfirmBox: false,
  })
  const held = reactive({
    /** Changes in quick succession count once. */
    settledWay: undefined as string | undefined,
    /** The member's choice is marked in it. */
    priceList: [] as CarTypeGroup[],
  })
  /** What he has chosen on this page, which every new price list takes over. */
  let own: OwnOffer[] | undefined = draft('ownOffers', () => own)()

  const kind = () => [host.useType().UseType, host.useType().SceneType]
  function way() {
    if (!showsRoute(trip) || host.isFindingStart() || trip.orderNo || !host.useType().UseType) return
    const places = [trip.startPosition, trip.endPosition].map(place => [place.Name, pointOf(place)])
    return JSON.stringify([kind(), store.carUseTimeInfo.timeVal, places])
  }

  let debounce: ReturnType<typeof timers.after> | undefined
  watch(way, (way) => {
    timers.stop(debounce)
    debounce = timers.after(500, () => (held.settledWay = way))
  }, { flush: 'sync' })
  watch(() => String(kind()), () => (state.validTravelStandardData = {}), { flush: 'sync' })

  /** Nothing while something of it is unknown, or while its car is being called. */
  function ride() {
    if (!way() || way() !== held.settledWay || host.travelForm().fields.isFindingApplication || trip.step === 3) return
    const { startPosition: start, endPosition: end } = trip
    const { UseType, SceneType = 0 } = host.useType()
    const UseTime = store.carUseTimeInfo.timeVal
    const params = {
      TravelStandardType: UseType,
      IsTravelBussiness: Number(UseType !== privateUse),
      UseType: Number(!!UseTime),
      UseTime,
      PayerType: 1,
      StartCityCode: start.CityCode || 0 as const,
      EndCityCode: end.CityCode || 0 as const,
      StartLongitude: start.Longitude,
      StartLatitude: start.Latitude,
      EndLongitude: end.Longitude,
      EndLatitude: end.Latitude,
    }
    return { params, SceneType, names: { StartAddress: start.Name, EndAddress: end.Name }, applyId: host.travelForm().fields.applyId }
  }

  const standard = answerMixin(
    () => host.useType().UseType === privateUse ? undefined : ride(),
    async ({ params, SceneType, applyId }) => {
      const { fields, travelChangeReason } = host.travelForm()
      const { Data } = await $request({
        apiName: ValidTravelStandard,
        params: {
          ...params,
          StartCityId: params.StartCityCode,
          EndCityId: params.EndCityCode,
          SceneType,
          ValidType: 1,
          DepartmentId: fields.DepartmentId,
          TravelChangeMsg: travelChangeReason,
          ExternalBusinessOrderId: applyId.length ? applyId : undefined,
        },
      }).catch((error) => {
        tellRefusal(error)
        throw error
      })
      return Data ?? {}
    },
    // It alone says whether a temporary ride needs an application.
    { neededIf: () => host.useType().UseType === useTypeKeys.temporary },
  )
  onAnswer(standard, (verdict) => {
    takeVerdict(verdict)
    state.showConfirmBox = !verdict.IsBookable && !host.mayDiffer()
  })

  const takeVerdict = (verdict: CarStandard) => void (state.validTravelStandardData = {
    ...verdict,
    UseTypeInfo: filled(verdict.UseTypeInfo) ?? state.validTravelStandardData.UseTypeInfo,
  })

  function showErrorMsg(verdict: CarStandard) {
    takeVerdict(verdict)
    state.showConfirmBox = true
  }

  /** However the box is closed, the member is back at the prices. */
  watch(() => state.showConfirmBox, isOpen => isOpen || trip.step !== 3 || trip.orderNo || (trip.step = 2), { flush: 'sync' })

  const quote = answerMixin(ride, async ({ params, names, applyId }) => {
    const RegulationList = host.useType().ExternalRegulationList?.RegulationList ?? []
    const more = { RegulationList, ExternalBusinessOrderId: applyId[0] ?? '', IsUsePoint: Number(trip.isPointCar) }
    return (await $request({ apiName: QueryPrice, params: { ...params, ...names, ...more } })).Data ?? {}
  })
  const validity = countdownMixin(quote.outdate)
  /**
   * The ride for which DiDi has gone from the list. Its rule may want another application, under which it is not offered: marked again
   * without the member's doing, it would come and go for ever.
   */
  let wayWithoutDidi: string | undefined
  onAnswer(quote, ({ PriceList = [] }) => {
    const hadDidi = isIncludeDidi.value
    validity.start(validMs)
    const groups = quotedTypes(PriceList.map(group =>
      ({ ...group, CarPriceList: offersOf(group).filter(offer => !host.isFilterDidi() || !isDidi(offer)) })))
    if (own) layChoice(groups, own)
    const isRestored = !!own || restoreChoice(groups, store.userSelectedPrice ?? [])
    if (wayWithoutDidi === way()) groups.flatMap(chosenIn).filter(isDidi).forEach(offer => (offer.IsSelected = false))
    else if (hadDidi && !groups.flatMap(chosenIn).some(isDidi)) wayWithoutDidi = way()
    // Only with its marks: the application hangs on whether DiDi is chosen.
    held.priceList = groups
    if (!isRestored) recordChoice()
    if (!own || !groups.length) return
    tellMissing(held.priceList, own)
    submitChangePrice()
  })
  // Those that have run out, perhaps while a car was being called in vain.
  watch(() => ride() && !quote.isUnderWay && !quote.value && !quote.failure, isMissing => isMissing && void quote.load(), { flush: 'post' })

  /** Also while the prices of his choice are asked for anew. */
  const isIncludeDidi = computed(() => held.priceList.flatMap(chosenIn).some(isDidi))
  const recordChoice = () => (store.userSelectedPrice = chosenCodes(held.priceList))
  function submitChangePrice() {
    own = offersIn(held.priceList)
    wayWithoutDidi = undefined
    recordChoice()
  }

  const selectedPriceList = computed(() => quote.value || trip.step === 3 ? held.priceList : [])

  return {
    ...toRefs(state),
    isCheckingStandard: computed(() => standard.isUnderWay),
    selectedPriceList,
    priceLoaded: computed(() => !quote.isUnderWay && !!(quote.value || quote.failure)),
    priceNoDataMsg: computed(() => quote.failure ?? ''),
    enterprisePay: computed(() => quote.value?.ExpendPrice ?? 0),
    isCanSelfPay: computed(() => !!quote.value?.IsCanSelfPay),
    unitedPricekey: computed(() => quote.value?.UnitedPricekey ?? ''),
    isIncludeDidi,
    takeVerdict,
    showErrorMsg,
    queryPriceAgain: quote.load,
    /** For whoever calls a car: verdict and prices are those of the ride as it is now. */
    demandPrices: async () => await standard.demand() && await quote.demand() && !!quote.value,
    submitChangePrice,
  }
}
