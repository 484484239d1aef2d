import { computed, reactive, ref, toRefs, watch } from 'vue'
import { draft } from '@/kit/draft'
import { navigateBack, onBackPress, onLoad, redirectTo } from '@/kit/page'
import { GetPublicConfigValue } from '@/common/endpoints/app/config'
import type { ProcessOrder } from '@/common/endpoints/car/prices'
import type { FrequentlyUsedItem } from '@/common/endpoints/member/frequentlyUsed'
import { getFrequentlyUsedIndex, toCommonCarPlace } from '@/common/travel/frequentlyUsed'
import { globalData } from '@/common/globalData'
import { productTypeConfig } from '@/common/products'
import { ask } from '@/common/request'
import { changeSettings, GetSettings } from '@/common/settings'
import { useConfigStore } from '@/common/store/config'
import { useIndexCarStore } from '@/common/store/indexCar'
import { carOrderMixin } from '@/mixins/car/order/carOrder'
import { onBackFromDidi, openDidiOrder } from '@/mixins/car/order/didiPage'
import { noPlace, platforms, pointOf, privateUse, type RidePlace } from '@/mixins/car/ride'
import { freshRideSettings } from '@/mixins/car/rideSettings'
import { usualPlacesMixin } from '@/mixins/car/usualPlaces'
import { dropFinanceChoices } from '@/mixins/orderForm/finance'
import { getPublicConfigSetting } from '@/mixins/home/switches'
import { bookingInfo } from './bookingInfo'
import { keptRide } from './keptRide'
import { nearbyCars } from './nearbyCars'
import { places } from './places'
import { prices } from './prices'
import { hasBothPlaces, newTrip, showsRoute, type Trip } from './trip'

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
  const store = useIndexCarStore()
  const trip = newTrip()
  const didiDelayTime = ref(0)
  let isFromTripList = false

  const tabs = platformTabs(trip)
  const info = bookingInfo(trip)
  const cars = nearbyCars(trip)
  const useType = () => info.activeUseTypeItem.value
  const map = places(trip, { useType: () => useType().UseType, clearNearbyCarTimer: cars.clearNearbyCarTimer })
  const quotes: ReturnType<typeof prices> = prices(trip, {
    useType,
    bookInfo: () => info.bookInfoData.value,
    isFilterDidi: () => tabs.isFilterDidi.value,
    travelForm: () => order.travel,
  })
  const usual = usualPlacesMixin(() => getFrequentlyUsedIndex({
    arrivalCity: trip.startPosition.CityId || trip.startPosition.CityCode,
    productType: productTypeConfig.car,
    useCarScene: useType().UseType ?? 0,
  }))

  const kept = keptRide(trip, map)

  onLoad(({ orderNo, isPoint, isCommonly }) => {
    isFromTripList = !!orderNo
    dropFinanceChoices()
    trip.isPointCar = isPoint === '1'
    store.updateCarMainInfo({ placeType: 1 })
    store.setCarUseTimeInfo({ timeVal: '', timeValFormat: '现在出发' })
    trip.endPosition = { ...noPlace(), ...Number(isCommonly) ? globalData.carCommonlyUsedData : {} }
    globalData.carCommonlyUsedData = undefined
    kept.restore()
    if (orderNo || trip.orderNo) return follow(orderNo || trip.orderNo)
    void getPublicConfigSetting()
    if (!trip.startPosition.Name) void map.getCurLocation()
    void info.getBookingInfos().then(kept.restoreEnd)
    void ask(GetPublicConfigValue, { Key: 'DiDiDelayDeliveryTime' }).then(reply => (didiDelayTime.value = Number(reply?.Value) || 0))
  })

  /** In the list of pick-up points a start counts once it is confirmed. */
  let settledStart = noPlace()
  const identityOf = (place: RidePlace) => `${place.Name} ${pointOf(place)}`
  watch([() => trip.startPosition, () => trip.mode], ([start, mode]) => {
    if (mode === 'recommend') return
    if (identityOf(start) !== identityOf(settledStart)) {
      trip.isTravelChangeReason ||= trip.isChangeStartEndPlace
      void usual.getCommolyUsed()
    }
    settledStart = start
    store.setCarStartPlace(start)
    void cars.getDriverNearByCar(map.IsGreenArea.value ? noPlace() : start)
    placeChanged()
  })
  watch(() => trip.endPosition, (end) => {
    store.setCarEndPlace(end)
    placeChanged()
  })

  function placeChanged() {
    if (trip.step === 3) return
    if (hasBothPlaces(trip)) trip.step = 2
    // The prices on the screen are another ride's.
    quotes.priceLoaded.value = false
    quotes.validateStandardAndPrice(true)
  }

  watch(useType, () => {
    void usual.getCommolyUsed()
    quotes.validateStandardAndPrice(true)
  })
  watch(() => trip.step, (step) => {
    const hasFailed = !info.useTypeList.value.length && !info.isLoadingInfos.value
    if (step === 1 || (step === 2 && hasFailed)) void info.getBookingInfos()
  })
  onBackFromDidi(() => trip.step === 1 && info.getBookingInfos())

  const isOnlyDidiAndNoDidiSystem = computed(() => {
    const [supplier, another] = info.SupplierTypeInfos.value
    const { UseType, ExternalRegulationList } = useType()
    return supplier?.SupplierType === platforms.didi && !another && !ExternalRegulationList?.IsFetchSuccess && UseType !== privateUse
  })
  const showBottomSubmit = computed(() => trip.mode === 'index' && trip.step === 2 && quotes.priceLoaded.value
    && quotes.selectedPriceList.value.length > 0 && !isOnlyDidiAndNoDidiSystem.value)

  /** Asks at once for what the ride still lacks, unless it is refused anyway. */
  watch(showBottomSubmit, async (isShown) => {
    const isAllowed = quotes.validTravelStandardData.value.IsBookable || info.bookInfoData.value.IsCanChangeTravel
    if (!isShown || !isAllowed) return
    await order.travel.fields.costsSettled()
    if (showBottomSubmit.value && await order.travel.checkTravelInfo() === false) order.travel.open()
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
    changeSettings({ ...freshRideSettings(), carTabType: GetSettings().isOpenBonusPoints === 0 ? 2 : 0 })
    if (OrderSerialNo) follow(String(OrderSerialNo))
  }

  const showBackBtn = computed(() => trip.step !== 3 || !!trip.orderNo)
  function onBackClick(toFreshPage = false) {
    // The list of pick-up points lies over the page. The start is what the map shows.
    if (trip.mode === 'recommend') trip.mode = 'index'
    else if (trip.step === 2) void map.backToStepOne()
    else if (trip.step === 1 || (isFromTripList && !toFreshPage)) navigateBack()
    else redirectTo('/pages/product3.0/car/index/index')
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
    handleTimeChange: () => quotes.validateStandardAndPrice(),
    handleApplyIdChange: (withPrices: boolean) => quotes.validateStandardAndPrice(false, withPrices),
  })
  const order: ReturnType<typeof carOrderMixin> = carOrderMixin(page)
  return Object.assign(page, { order })
}
export type CarPageRecord = ReturnType<typeof CarPage>
