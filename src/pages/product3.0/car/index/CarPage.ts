import { computed, reactive, ref, toRefs, watch } from 'vue'
import { draft } from '@/kit/draft'
import { navigateBack, onBackPress, onLoad, redirectTo, usePage } from '@/kit/page'
import { GetPublicConfigValue } from '@/common/endpoints/app/config'
import type { ProcessOrder } from '@/common/endpoints/car/prices'
import type { FrequentlyUsedItem } from '@/common/endpoints/member/frequentlyUsed'
import { getFrequentlyUsedIndex, toCommonCarPlace } from '@/common/travel/frequentlyUsed'
import { productTypeConfig } from '@/common/products'
import { ask } from '@/common/request'
import { useConfigStore } from '@/common/store/config'
import { useIndexCarStore } from '@/common/store/indexCar'
import { useTrip } from '@/common/trip'
import { carOrderMixin } from '@/mixins/car/order/carOrder'
import { onBackFromDidi, openDidiOrder } from '@/mixins/car/order/didiPage'
import { followUseTime, leavesNow } from '@/mixins/car/order/useTime'
import { noPlace, platforms, pointOf, privateUse, type RidePlace } from '@/mixins/car/ride'
import { destination } from '@/mixins/car/rideTo'
import { usualPlacesMixin } from '@/mixins/car/usualPlaces'
import { useEntries } from '@/mixins/common/entries'
import { getPublicConfigSetting } from '@/mixins/home/switches'
import { bookingInfo } from './bookingInfo'
import { keptRide } from './keptRide'
import { nearbyCars } from './nearbyCars'
import { places } from './places'
import { prices } from './prices'
import { newTrip, showsRoute, type Trip } from './trip'

/** The car services that have a tab, and the one that shows. */
function platformTabs(trip: Trip) {
  const { appConfig } = useConfigStore()
  const providers = computed(() => trip.isPointCar || !appConfig.carServiceProvider.length ? [platforms.own] : appConfig.carServiceProvider)
  const hasDidi = computed(() => providers.value.includes(platforms.didi))
  const carServiceProvider = computed(() =>
    trip.orderNo || (hasDidi.value && !appConfig.isDidiEntrance) ? [platforms.own] : providers.value)
  const carPlatFormType = ref(-1)
  const clickedPlatform = reactive<number[]>([])
  function showPlatform(platform: number) {
    carPlatFormType.value = platform
    if (!clickedPlatform.includes(platform)) clickedPlatform.push(platform)
  }
  const kept = draft('platform', () => carPlatFormType.value)()
  const firstPlatform = () => carServiceProvider.value.find(platform => platform === kept) ?? carServiceProvider.value[0]!
  watch(() => carServiceProvider.value.join(), () => showPlatform(firstPlatform()), { immediate: true, flush: 'sync' })
  const isFilterDidi = computed(() => appConfig.isDidiEntrance || !hasDidi.value)
  return { carServiceProvider, carPlatFormType, clickedPlatform, isFilterDidi, showPlatform }
}

/** Calls a car in three steps: the places, the prices, the order. */
export function CarPage() {
  const { query } = usePage()
  const store = useIndexCarStore()
  const trip = newTrip()
  const didiDelayTime = ref(0)
  let isFromTripList = false

  const tabs = platformTabs(trip)
  const info = bookingInfo(trip)
  const cars = nearbyCars(trip)
  const useType = () => info.activeUseTypeItem.value
  const mayDiffer = () => !!info.bookInfoData.value.IsCanChangeTravel
  const map = places(trip, cars.clearNearbyCarTimer)
  const quotes: ReturnType<typeof prices> = prices(trip, {
    useType,
    isFindingStart: () => map.isPositioning.value,
    mayDiffer,
    isFilterDidi: () => tabs.isFilterDidi.value,
    travelForm: () => order.travel,
  })
  const usual = usualPlacesMixin(() => getFrequentlyUsedIndex({
    arrivalCity: trip.startPosition.CityId || trip.startPosition.CityCode,
    productType: productTypeConfig.car,
    useCarScene: useType().UseType ?? 0,
  }))

  const restoreRide = keptRide(trip, map)
  const entries = useEntries()
  followUseTime()

  const given = destination.take()
  onLoad(({ orderNo, isPoint }) => {
    isFromTripList = !!orderNo
    trip.isPointCar = isPoint === '1'
    store.carUseTimeInfo = leavesNow()
    // A ride that is back has its own destination, or none any more.
    if (!restoreRide()) trip.endPosition = { ...noPlace(), ...given }
    void entries.resume()
    if (orderNo || trip.orderNo) return follow(orderNo || trip.orderNo)
    void getPublicConfigSetting()
    if (!trip.startPosition.Name) void map.getCurLocation()
    void info.getBookingInfos()
    void ask(GetPublicConfigValue, { Key: 'DiDiDelayDeliveryTime' }).then(reply => (didiDelayTime.value = Number(reply?.Value) || 0))
  })

  /** In the list of pick-up points a start counts once it is confirmed. */
  let settledStart = noPlace()
  const identityOf = (place: RidePlace) => `${place.Name} ${pointOf(place)}`
  watch([() => trip.startPosition, () => trip.mode], ([start, mode]) => {
    if (mode === 'recommend') return
    if (identityOf(start) !== identityOf(settledStart)) void usual.getCommolyUsed()
    settledStart = start
    store.startPlaceInfo = start
    void cars.getDriverNearByCar(map.IsGreenArea.value ? noPlace() : start)
  })
  watch(() => trip.endPosition, value => (store.endPlaceInfo = value))
  watch(() => trip.step === 1 && showsRoute(trip), isComplete => isComplete && (trip.step = 2), { flush: 'sync' })
  watch(() => useType().UseType, () => void usual.getCommolyUsed())
  watch(() => trip.step, (step) => {
    if (step === 1 || (step === 2 && info.infoFailure.value)) void info.getBookingInfos()
  })
  onBackFromDidi(() => trip.step !== 3 && info.getBookingInfos())

  const isOnlyDidiAndNoDidiSystem = computed(() => {
    const [supplier, another] = info.SupplierTypeInfos.value
    const { UseType, ExternalRegulationList } = useType()
    return supplier?.SupplierType === platforms.didi && !another && !ExternalRegulationList?.IsFetchSuccess && UseType !== privateUse
  })
  const showBottomSubmit = computed(() => trip.mode === 'index' && trip.step === 2 && quotes.priceLoaded.value
    && quotes.selectedPriceList.value.length > 0 && !isOnlyDidiAndNoDidiSystem.value)

  /** Asks at once for what the ride still lacks, unless it is refused anyway. */
  const isAtPrices = () => showBottomSubmit.value && tabs.carPlatFormType.value === platforms.own
  watch(() => isAtPrices() && !!(quotes.validTravelStandardData.value.IsBookable || mayDiffer()), async (isAllowed) => {
    if (!isAllowed) return
    await order.travel.fields.costs.demand()
    if (isAtPrices() && !order.travel.checkTravelInfo()) order.travel.open()
  }, { flush: 'post' })

  function goNext() {
    cars.clearNearbyCarTimer()
    trip.step = 3
  }

  function follow(orderNo: string) {
    trip.orderNo = orderNo
    goNext()
  }

  function orderClick({ OrderSerialNo, SupplyType }: ProcessOrder) {
    if (SupplyType === platforms.didi) return openDidiOrder(OrderSerialNo)
    if (OrderSerialNo) follow(String(OrderSerialNo))
  }

  const terms = useTrip()
  const showBackBtn = computed(() => trip.step !== 3 || !!trip.orderNo)
  function onBackClick(toFreshPage = false) {
    // The list of pick-up points lies over the page. The start is what the map shows.
    if (trip.mode === 'recommend') trip.mode = 'index'
    else if (trip.step === 2) void map.backToStepOne()
    else if (trip.step === 1 || (isFromTripList && !toFreshPage)) navigateBack()
    else {
      // The next ride is paid as the last one, which may have been opened from the trips.
      const isPoint = order.panel.result?.orderDesc?.IsUseBonusPointsPay ? 1 : query.isPoint
      redirectTo('/pages/product3.0/car/index/index', { isPoint, isPrivate: terms.bookingMethod === 0 ? 1 : undefined })
    }
  }
  onBackPress(() => {
    const isLeft = trip.step === 1 || (trip.step === 3 && isFromTripList)
    if (trip.mode === 'index' && (isLeft || !showBackBtn.value)) return !showBackBtn.value
    onBackClick()
    return true
  })

  const page = reactive({
    ...toRefs(trip),
    ...tabs,
    ...info,
    ...cars,
    ...map,
    ...quotes,
    ...usual,
    didiDelayTime,
    showBottomSubmit,
    showBackBtn,
    showsRoute: computed(() => showsRoute(trip)),
    goNext,
    orderClick,
    onBackClick,
    initCommolyUsedData: (item: FrequentlyUsedItem) => void (trip.endPosition = toCommonCarPlace(item)),
  })
  const order: ReturnType<typeof carOrderMixin> = carOrderMixin(page)
  return Object.assign(page, { order })
}
export type CarPageRecord = ReturnType<typeof CarPage>
