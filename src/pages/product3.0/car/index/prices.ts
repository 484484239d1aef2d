import { computed, reactive, toRefs, watch } from 'vue'
import { draft } from '@/kit/draft'
import { onUnload } from '@/kit/page'
import { pageTimers } from '@/kit/timers'
import { type CarBookingInfo, type CarStandard, type CarTypeGroup, QueryPrice, ValidTravelStandard } from '@/common/endpoints/car/prices'
import { failureText, tellRefusal } from '@/common/refusals'
import { $request } from '@/common/request'
import { useIndexCarStore } from '@/common/store/indexCar'
import { layChoice, offersIn, type OwnOffer, tellMissing } from '@/mixins/car/ownChoice'
import { chosenIn, isDidi, privateUse, type UseTypeItem } from '@/mixins/car/ride'
import { chosenCodes, restoreChoice } from './offers'
import { hasBothPlaces, type Trip } from './trip'

interface PricesHost {
  useType(): UseTypeItem
  bookInfo(): Partial<CarBookingInfo>
  /** DiDi's offers do not belong in the list. */
  isFilterDidi(): boolean
  travelForm(): {
    getTravelInfo(): { DepartmentId?: number | string, travelChangeReason?: string, applyId: string[] }
    getExternalOrderInfos(): unknown
  }
}

/** Checks the ride against the travel standard and prices it, whenever something about it changes. */
export function prices(trip: Trip, host: PricesHost) {
  const store = useIndexCarStore()
  const timers = pageTimers()
  const state = reactive({
    validTravelStandardData: {} as CarStandard,
    showConfirmBox: false,
    /** The groups of offers; the member's choice is marked in them. */
    selectedPriceList: [] as CarTypeGroup[],
    priceLoaded: false,
    priceNoDataMsg: '',
    enterprisePay: 0,
    isCanSelfPay: false,
    unitedPricekey: '',
  })
  /** What he has chosen on this page, which every new price list takes over. */
  let own: OwnOffer[] | undefined = draft('ownOffers', () => own)()
  const isIncludeDidi = computed(() => state.selectedPriceList.flatMap(chosenIn).some(isDidi))

  let debounce: ReturnType<typeof timers.after> | undefined
  /** What the changes so far ask for; a later change that asks for less takes nothing back. */
  const due = { applications: false, prices: false }
  let applications: unknown
  let turn = 0
  const canRun = () => trip.step !== 3 && hasBothPlaces(trip)

  /** Ends the waiting or running check and query; gives the test for whether the next one still counts. */
  function dropPending() {
    timers.stop(debounce)
    const own = ++turn
    return () => own === turn && canRun()
  }
  onUnload(dropPending)

  let expiry: ReturnType<typeof timers.after> | undefined
  watch(() => trip.step, (step, before) => {
    if (step === 3) {
      dropPending()
      timers.stop(expiry)
    }
    if (step === 1) state.priceLoaded = false
    // The call has failed, and had cut a query short.
    if (step === 2 && before === 3 && due.prices) validateStandardAndPrice()
  }, { flush: 'sync' })

  function validateStandardAndPrice(refreshApplications = false, withPrices = true) {
    due.applications ||= refreshApplications
    due.prices ||= withPrices
    const counts = dropPending()
    debounce = timers.after(500, async () => {
      if (!counts()) return
      if (due.applications) applications = host.travelForm().getExternalOrderInfos()
      due.applications = false
      await Promise.allSettled([applications])
      if (counts() && host.useType().UseType !== privateUse) await validataTravel(counts)
      if (counts() && due.prices) await queryPrice(counts)
    })
  }

  function rideFields() {
    const { startPosition: start, endPosition: end } = trip
    const UseTime = store.carUseTimeInfo.timeVal
    return {
      TravelStandardType: host.useType().UseType,
      UseType: UseTime ? 1 : 0,
      UseTime,
      PayerType: 1,
      StartCityCode: start.CityCode || 0,
      EndCityCode: end.CityCode || 0,
      StartLongitude: start.Longitude,
      StartLatitude: start.Latitude,
      EndLongitude: end.Longitude,
      EndLatitude: end.Latitude,
    } as const
  }

  async function validataTravel(counts: () => boolean) {
    const { DepartmentId, travelChangeReason, applyId } = host.travelForm().getTravelInfo()
    const ride = rideFields()
    const reply = await $request({
      apiName: ValidTravelStandard,
      params: {
        ...ride,
        StartCityId: ride.StartCityCode,
        EndCityId: ride.EndCityCode,
        SceneType: host.useType().SceneType ?? 0,
        ValidType: 1,
        DepartmentId: DepartmentId || 0,
        TravelChangeMsg: travelChangeReason,
        ExternalBusinessOrderId: applyId.length ? applyId : undefined,
      },
    }).catch(error => void (counts() && tellRefusal(error)))
    if (!reply || !counts()) return
    const standard = state.validTravelStandardData = reply.Data ?? {}
    trip.isChangeStartEndPlace = trip.isTravelChangeReason = false
    if (!standard.IsBookable && !host.bookInfo().IsCanChangeTravel) showErrorMsg(standard)
  }

  function showErrorMsg(standard: CarStandard) {
    state.validTravelStandardData = standard
    state.showConfirmBox = true
  }

  /** However the box is closed, the member is back at the prices. */
  watch(() => state.showConfirmBox, isOpen => isOpen || trip.step !== 3 || trip.orderNo || (trip.step = 2), { flush: 'sync' })

  async function queryPrice(counts: () => boolean) {
    if (!counts()) return
    timers.stop(expiry)
    due.prices = true
    trip.step = 2
    Object.assign(state, { priceLoaded: false, selectedPriceList: [], priceNoDataMsg: '', enterprisePay: 0, isCanSelfPay: false })
    const { UseType, ExternalRegulationList } = host.useType()
    const reply = await $request({
      apiName: QueryPrice,
      params: {
        ...rideFields(),
        RegulationList: ExternalRegulationList?.RegulationList ?? [],
        StartAddress: trip.startPosition.Name,
        EndAddress: trip.endPosition.Name,
        ExternalBusinessOrderId: host.travelForm().getTravelInfo().applyId[0] ?? '',
        IsTravelBussiness: UseType === privateUse ? 0 : 1,
        IsUsePoint: Number(trip.isPointCar),
      },
    }).catch(error => void (counts() && (state.priceNoDataMsg = failureText(error))))
    if (!counts()) return
    due.prices = false
    state.priceLoaded = true
    if (!reply) return

    const { PriceList = [], ExpendPrice = 0, IsCanSelfPay = false, UnitedPricekey = '' } = reply.Data ?? {}
    const selectedPriceList = PriceList.map(group =>
      ({ ...group, CarPriceList: group.CarPriceList.filter(offer => !host.isFilterDidi() || !isDidi(offer)) }))
    if (own) layChoice(selectedPriceList, own)
    const isKept = !!own || restoreChoice(selectedPriceList, store.userSelectedPrice ?? [])
    Object.assign(state, { selectedPriceList, enterprisePay: ExpendPrice, isCanSelfPay: IsCanSelfPay, unitedPricekey: UnitedPricekey })
    if (!isKept) recordChoice()
    if (own && PriceList.length) {
      tellMissing(selectedPriceList, own)
      submitChangePrice()
    }
    expiry = timers.after(540_000, queryPriceAgain)
  }

  const queryPriceAgain = () => queryPrice(dropPending())
  const recordChoice = () => store.recordUserSelectedPrice(chosenCodes(state.selectedPriceList))
  function submitChangePrice() {
    own = offersIn(state.selectedPriceList)
    recordChoice()
  }

  return { ...toRefs(state), isIncludeDidi, validateStandardAndPrice, showErrorMsg, queryPriceAgain, submitChangePrice }
}
