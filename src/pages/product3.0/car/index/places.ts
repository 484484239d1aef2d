import { computed, reactive, toRefs } from 'vue'
import { currentPage, onShow, onUnload, usePage } from '@/kit/page'
import { pageTimers } from '@/kit/timers'
import { stamp } from '@/common/clock'
import { Toast } from '@/common/feedback'
import { tellRefusal } from '@/common/refusals'
import { useIndexCarStore } from '@/common/store/indexCar'
import type { PositionDetail } from '@/common/store/positionDetail'
import { useTempCarStore } from '@/common/store/tempCar'
import type { LngLat } from '@/components/map/engine'
import { keepsStart } from '@/mixins/car/movedRider'
import { type AskedPlace, noPlace, pointOf, type PositionUpdate, type RidePlace } from '@/mixins/car/ride'
import { locateRider } from '@/mixins/car/riderPosition'
import { pickerPage } from '@/mixins/pickers/picker'
import { defaultPointOf, type Offered, withOutline } from './pickUpPoints'
import { showsRoute, type Trip } from './trip'

/** Why a point is looked up. */
const operations = { load: 1, locate: 2, move: 3, marker: 4 }

/** Finds the start on the map, and takes both places from the place page. */
export function places(trip: Trip, clearNearbyCarTimer: () => void) {
  const page = usePage()
  const store = useIndexCarStore()
  const tempCar = useTempCarStore()
  const timers = pageTimers()
  const state = reactive({
    personalPosition: null as { Longitude: number, Latitude: number, at: number } | null,
    recommendPositions: { points: [] } as Offered,
    isPositioning: false,
    /** A new record each time that the map is to go there. */
    mapCommand: undefined as { center: LngLat } | undefined,
  })
  const IsGreenArea = computed(() => !!trip.startPosition.IsGreenArea)
  const setDragging = (value: boolean) => tempCar.setCarProperty({ key: 'isDragging', value })
  let operateType = operations.load

  /** Only the latest attempt to set the start counts; this ends all before it. */
  let turn = 0
  /** Looks the start up again on return, since a look-up by the place page cuts a running one short. */
  let resume: (() => unknown) | undefined
  onShow(() => void resume?.())
  function supersede() {
    resume = undefined
    state.isPositioning = false
    const own = ++turn
    return () => own === turn
  }
  onUnload(() => {
    supersede()
    setDragging(false)
  })

  async function getCurLocation(operation = operations.load, personalCenter = false) {
    const isLatest = supersede()
    state.isPositioning = true
    try {
      const personal = state.personalPosition = { ...await locateRider(), at: stamp() }
      if (!isLatest()) return
      if (personalCenter) state.mapCommand = { center: pointOf(personal) }
      if (trip.step !== 3) await getPositionInfo(pointOf(personal), operation)
    }
    catch {
      state.personalPosition = null
      store.initialPosition = null
      if (isLatest()) stayAtStart()
    }
    if (isLatest()) state.isPositioning = false
  }

  /** The pin must not stand anywhere but on the start. */
  function stayAtStart() {
    setDragging(false)
    if (trip.startPosition.Name) state.mapCommand = { center: pointOf(trip.startPosition) }
  }

  /** Makes a point of the map the start; one that is known keeps its `Name`. */
  async function getPositionInfo(point: LngLat, operation: number, Name?: string) {
    const isLatest = supersede()
    operateType = operation
    state.isPositioning = true
    resume = () => getPositionInfo(point, operation, Name)
    // A late position, or a map that comes to rest late, would cut the place page's look-up short.
    if (currentPage() !== page) return
    const detail = await store.getPositionDetail({ location: point.join(), operateType, Name })
      .catch(error => void (isLatest() && tellRefusal(error)))
    if (!isLatest() || (!detail && currentPage() !== page)) return
    supersede()
    setDragging(false)
    if (trip.step === 3) return
    if (detail) takeStart(detail)
    else stayAtStart()
  }

  /** What lies around the start. The store may tell of a destination by now. */
  let startDetail: PositionDetail | undefined

  function takeStart(detail: PositionDetail) {
    const { personalPosition: rider } = state
    startDetail = detail
    store.initialPosition = rider
    trip.rider = rider ? { point: pointOf(rider), at: rider.at } : undefined
    const { section, index } = defaultPointOf(detail.RecommendChoiceList)
    const setPoints = detail.IsGreenArea ? detail.RecommendChoiceList[section]?.SubItemList : undefined
    if (setPoints?.length) {
      clearNearbyCarTimer()
      store.recommendStepOneIndex = section
      state.recommendPositions = withOutline(setPoints, detail)
      return updateStartPosition(setPoints[index]!, true)
    }
    const isNamed = !!detail.Regeocode.Name
    state.recommendPositions = { points: isNamed ? detail.RecommendPointList : [] }
    updateStartPosition(isNamed ? detail.Regeocode : noPlace())
  }

  function updateStartPosition(point: RidePlace, isPullWire = false) {
    supersede()
    setDragging(false)
    store.recommendStepTwoIndex = point.Index ?? 0
    trip.startPosition = { ...point, isPullWire, Type: 1 }
  }

  const openPlaces = pickerPage<PositionUpdate, AskedPlace>('/pages/index3.0/carIndex/selectPlace', 'place', ({ type, data }) => {
    if (type === 'useCar') Object.assign(trip, { endPosition: data, mode: 'index' })
    else takeStart(data)
  }, { isAtOnce: true })

  const isMapFixed = () => trip.step === 3 || showsRoute(trip)

  function mapDragstart() {
    if (isMapFixed()) return
    supersede()
    setDragging(true)
  }

  /** `shortestPlace` is given when the map has come to rest within a station or airport. */
  function mapDragend({ center, shortestPlace }: { center: LngLat, shortestPlace?: RidePlace }) {
    if (isMapFixed()) return setDragging(false)
    if (!shortestPlace) return getPositionInfo(center, operations.move)
    const isLatest = supersede()
    timers.after(200, () => isLatest() && updateStartPosition(shortestPlace, true))
  }

  function handleToSelectPlace(placeType: number) {
    if (placeType === 1 && trip.mode === 'index' && IsGreenArea.value) {
      if (startDetail) store.setPositionDetail({ result: startDetail })
      return void (trip.mode = 'recommend')
    }
    if (placeType === 2 && !trip.startPosition.Name) return Toast('请选择出发地')
    openPlacePage(placeType)
  }

  function openPlacePage(placeType: number) {
    store.nearbyPoints = []
    // The look-up brings the places nearby that the page lists.
    if (placeType === 1 && trip.startPosition.Name && !resume) {
      store.getPositionDetail({ location: pointOf(trip.startPosition).join(), operateType }).catch(() => {})
    }
    openPlaces({ placeType })
  }

  /** 1 the start's marker, 2 the destination's */
  async function handleMarkerClick(placeType: number) {
    if (trip.step === 3) return
    operateType = operations.marker
    if (placeType !== 1 || !IsGreenArea.value) return openPlacePage(placeType)
    const isLatest = supersede()
    const detail = await store.getPositionDetail({ location: pointOf(trip.startPosition).join(), operateType })
    if (!isLatest() || trip.step === 3) return
    trip.mode = 'recommend'
    takeStart(detail)
  }

  function clickPositionIcon({ personalCenter = false } = {}) {
    if (!showsRoute(trip)) return getCurLocation(operations.locate, personalCenter)
  }

  /** For the tap that calls a car. */
  function confirmStart(isMeant: () => boolean) {
    const { startPosition: start, rider } = trip
    const ride = { name: start.Name, point: pointOf(start), time: store.carUseTimeInfo.timeVal, rider }
    return keepsStart(ride, () => locateRider().then(pointOf), isMeant)
  }

  function backToStepOne() {
    Object.assign(trip, { endPosition: noPlace(), step: 1 })
    return resume ? resume() : getPositionInfo(pointOf(trip.startPosition), operations.move, trip.startPosition.Name)
  }

  return {
    ...toRefs(state),
    IsGreenArea,
    getCurLocation,
    updateStartPosition,
    mapDragstart,
    mapDragend,
    handleToSelectPlace,
    handleMarkerClick,
    clickPositionIcon,
    confirmStart,
    backToStepOne,
  }
}
