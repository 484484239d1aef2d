import { computed, reactive, toRefs } from 'vue'
import { closeOnBack } from '@/kit/closeOnBack'
import { covering } from '@/kit/cover'
import { currentPage, navigateBack, navigateTo, onShow, onUnload, pages, usePage } from '@/kit/page'
import { askedRow } from '@/common/askedRow'
import { stamp } from '@/common/clock'
import { type GeocodeResult, SearchGeocodeReGeo } from '@/common/endpoints/car/places'
import { tellRefusal } from '@/common/refusals'
import { $request } from '@/common/request'
import { type LonLat, useIndexCarStore } from '@/common/store/indexCar'
import { type MarkerPoint, placeMarkerLabels } from '@/common/utils/markerLabels'
import { lookUpParams } from '../lookup'
import type { Sighting } from '../movedRider'
import { pointOf } from '../ride'
import { locateRider } from '../riderPosition'

export const placeTypes = { start: 1, end: 2 }
/** Why a point is looked up. */
export const operations = { platform: 1, locate: 2, drag: 3, search: 4 }

export interface ChosenPlace {
  location: string
  locationName: string
  placeType: number
  /** The store has the destination. */
  isSettled?: boolean
}
export const openPlacePage = (query?: { placeType: number }) =>
  askedRow.give({ row: 'place' }, () => navigateTo('/pages/index2.0/carIndex/selectPlace', query))

/** With it goes where the rider was when it became the start. */
type Place = Partial<GeocodeResult> & { rider?: Sighting }
const locationOf = ({ Regeocode }: Place) => Regeocode?.Location.split(',').map(Number) as LonLat | undefined
const cityOf = ({ CityName, CityCode, CityId = CityCode }: Place) => ({ CityName, CityCode, CityId })

/** Taps in quick succession count once. */
function oncePer(ms: number, run: () => unknown) {
  let last = -Infinity
  return () => {
    const isRepeated = performance.now() - last < ms
    last = performance.now()
    if (!isRepeated) return run()
  }
}

/** The map of the second home: finds the start, and settles the places that the place page hands back. */
export function carMapMixin(host: { isOwn(): boolean, confirmEndPlace(): void }) {
  const page = usePage()
  const store = useIndexCarStore()
  const state = reactive({
    loadingStatus: false,
    /** What the enlarged map proposes; it becomes the start only when confirmed. */
    largeSelectData: {} as Place,
    greenAreaCoordinateList: [] as LonLat[],
    isInZone: false,
  })
  const shown = computed((): Place => store.mapEnlarge ? state.largeSelectData : store.startPlaceInfo)
  let operateType = 0
  let GetTimes = 0
  let isFindingEnd = false
  store.$patch({ placeType: placeTypes.start, mapEnlarge: false })

  /** Only the latest attempt counts; this ends all before it. */
  let turn = 0
  function supersede() {
    state.loadingStatus = isFindingEnd = false
    store.requestLoading = false
    const own = ++turn
    return () => own === turn
  }
  onUnload(() => void supersede())
  let comeBack = () => {}
  /** The way back restores the start that stood there before. */
  const isInFront = () => currentPage() === page || new Promise<void>(resolve => (comeBack = resolve))
  onShow(() => {
    comeBack()
    // Who comes back from the place page no longer wants its destination.
    if (isFindingEnd) supersede()
  })

  async function getCurLocation(operation: number) {
    if (!host.isOwn()) return
    const isLatest = supersede()
    store.requestLoading = true
    const location = await locateRider().then(pointOf, () => undefined)
    if (location) store.curPositionInfo = { nowDate: stamp(), location }
    if (!isLatest()) return
    if (!location) return void supersede()
    store.mapCenter = [...location]
    await getPositionInfo(location, { operation })
  }

  async function getPositionInfo(point: (number | string)[], { operation = operateType, placeType = 1, name = '', isSetPoint = false }) {
    const isLatest = supersede()
    operateType = operation
    state.loadingStatus = true
    isFindingEnd = placeType === placeTypes.end
    store.requestLoading = !isFindingEnd
    if (isFindingEnd) store.endPlaceInfo = {}
    else if (store.mapEnlarge) state.largeSelectData = {}
    else store.startPlaceInfo = {}

    const params = { ...lookUpParams(point.join(), placeType, ++GetTimes), OperateType: operation }
    const look = () => $request({ apiName: SearchGeocodeReGeo, params, config: { notNeedAbort: true } })
    // The place page lies over the form until the ride goes on.
    const reply = await (isFindingEnd ? covering(look) : look())
      .catch(error => void (isLatest() && tellRefusal(error)))
    if (placeType === placeTypes.start) await isInFront()
    if (!isLatest()) return
    supersede()
    const place = reply?.Data
    if (!place?.Regeocode) return
    if (name) place.Regeocode.Name = name
    dealCityResult(place, placeType, !!place.IsGreenArea && !isSetPoint)
  }

  function dealCityResult(place: GeocodeResult, placeType: number, asksForSetPoint: boolean) {
    store.locationInfo = place
    // The set points are asked for on the form.
    if (asksForSetPoint && currentPage() !== page) navigateBack(pages.length - 1 - pages.indexOf(page))
    state.isInZone = asksForSetPoint
    // The sheet of set points is for this place, whichever was asked for since.
    if (asksForSetPoint) store.placeType = placeType
    const { nowDate: at = 0, location: point } = store.curPositionInfo
    if (placeType === placeTypes.start) return takeStart({ ...place, rider: point && { point, at } })
    store.endPlaceInfo = place
    store.endPlaceCityInfo = cityOf(place)
    if (!asksForSetPoint) host.confirmEndPlace()
  }

  function takeStart(place: Place) {
    if (store.mapEnlarge) {
      state.largeSelectData = place
    }
    else {
      store.startPlaceInfo = place
      store.startPlaceCityInfo = cityOf(place)
    }
    state.greenAreaCoordinateList = place.GreenAreaCoordinateList?.map(pointOf) ?? []
    store.mapCenter = locationOf(place) ?? store.mapCenter
  }

  /** A look-up for the enlarged map ends with it, unless the form still had no start when he enlarged it. */
  function sizeChange(start: Place = store.startPlaceInfo) {
    const isAwaited = store.mapEnlarge && !start.Regeocode
    if (store.mapEnlarge && !isAwaited) supersede()
    store.mapEnlarge = !store.mapEnlarge
    takeStart(isAwaited ? state.largeSelectData : start)
  }
  closeOnBack(() => store.mapEnlarge, () => sizeChange())

  function handleToSelectPlace(placeType: number) {
    store.placeType = placeType
    openPlacePage({ placeType })
  }

  return reactive({
    ...toRefs(state),
    regeocode: computed(() => shown.value.Regeocode),
    recommendPointList: computed(() =>
      placeMarkerLabels<MarkerPoint>(shown.value.RecommendPointList?.map(point => ({ ...point })), locationOf(shown.value)?.[0] ?? 0)),
    getCurLocation,
    getPositionInfo,
    handleToSelectPlace,
    clickSizeIcon: oncePer(300, () => sizeChange()),
    clickPositionIcon: oncePer(500, () => getCurLocation(operations.locate)),
    handleMapDragend: (center: LonLat) => getPositionInfo(center, { operation: operations.drag }),
    confirmStartPoint: (point: LonLat) => getPositionInfo(point, { placeType: store.placeType, isSetPoint: true }),
    confirmBtnClick: () => sizeChange(state.largeSelectData.Regeocode && state.largeSelectData),
  })
}
export type CarMap = ReturnType<typeof carMapMixin>
