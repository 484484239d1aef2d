import { reactive, toRefs } from 'vue'
import type { Position } from '@/kit/phone'
import { storage } from '@/kit/phone/storage'
import { pageTimers } from '@/kit/timers'
import { stamp } from '@/common/clock'
import { ConvertCoordinate, type GeocodeResult, SearchGeocodeReGeo } from '@/common/endpoints/car/places'
import { placeMarkerLabels } from '@/common/utils/markerLabels'
import type { LngLat } from '@/components/map/engine'
import { GetResultState, Post } from '../app'
import { tellRefusal } from '../widgets'
import { areaChoice } from './areaChoice'
import { getPosition } from './device'
import { type BoardingPoint, lngLatOf, noPlace, setPostionEntity, type Trip, views } from './trip'

export const operateTypes = { other: 0, first: 1, button: 2, drag: 3, picked: 4 }
const closeZoom = 17

interface Lookup {
  isEnd?: boolean
  /** From a list: it keeps its name and is not moved to a boarding point. */
  isPicked?: boolean
  isFromPopup?: boolean
  CoordType?: string
}

/** Finds the phone, and asks the service about every point that is put on the map. */
export function positioning(trip: Trip, valiDataCheckResult: () => unknown) {
  const state = reactive({
    isFindingStart: false,
    isLookingUp: false,
    recommendPointList: [] as BoardingPoint[],
    outline: [] as LngLat[],
    currentLocation: undefined as LngLat | undefined,
  })
  const area = areaChoice()
  const timers = pageTimers()
  type Timer = ReturnType<typeof timers.after>
  let operateType = operateTypes.other
  let GetTimes = 0
  let isLookingUpEnd = false
  /** What the chosen destination still needs. The start comes first, and whoever changes that need not choose both again. */
  let thenEnd: (() => unknown) | undefined
  let conversions = 0
  let hearsMap = false
  /** Where a drag ended that was not heard: the pin must not go on naming another place. */
  let missedCenter: LngLat | undefined
  let arming: Timer | undefined
  let zoomTimer: Timer | undefined
  /** The look-up of what a wheel shows, while it runs; false when it has failed. */
  let turning: Promise<unknown> | undefined

  function ignoreMap() {
    hearsMap = false
    timers.stop(arming)
  }

  function hearMapAfter(ms: number) {
    timers.stop(arming)
    arming = timers.after(ms, () => {
      hearsMap = trip.carStep === views.start
      if (missedCenter) moveEnd(missedCenter)
    })
  }

  function centerOnStart(zoom?: number) {
    const { location } = trip.lineData.start
    missedCenter = undefined
    if (location) trip.camera = { center: lngLatOf(location), zoom }
  }

  function moveEnd(center: LngLat) {
    missedCenter = undefined
    // At a destination's set points there is no pin.
    if (trip.carStep !== views.start || area.isEnd) return
    state.isFindingStart = true
    if (!hearsMap) return void (missedCenter = center)
    operateType = operateTypes.drag
    void getPostionDetail(center)
  }

  function reZoomEvent() {
    timers.stop(zoomTimer)
    zoomTimer = timers.after(200, () => hearsMap && centerOnStart())
  }

  async function convertCoordinate({ longitude: Lon, latitude: Lat, type: CoordType = 'gcj02' }: Position): Promise<LngLat | undefined> {
    const reply = await Post(ConvertCoordinate, { Coordinates: [{ Lon, Lat }], CoordType, GetTimes: ++conversions }, { isSilent: true })
    const point = GetResultState(reply) ? reply?.Data?.Coordinates?.[0] : undefined
    return point && [point.Lon, point.Lat]
  }

  function showOwnPosition(point?: LngLat) {
    if (!point) return
    state.currentLocation = point
    storage.set('curUserLocation', String(point))
  }

  const findPhone = (kind = 1) => getPosition(kind).then(convertCoordinate, () => undefined)

  async function locateStart(how: number) {
    const before = GetTimes
    operateType = how
    missedCenter = undefined
    Object.assign(state, { isFindingStart: true, recommendPointList: [] })
    const fix = await getPosition(0).catch(() => undefined)
    if (fix) {
      void convertCoordinate(fix).then((point) => {
        trip.lineData.rider = point && { point, at: stamp() }
        showOwnPosition(point)
      })
    }
    // The user has dragged or picked meanwhile.
    if (before !== GetTimes) return
    if (fix) return getPostionDetail([fix.longitude, fix.latitude], { CoordType: fix.type })
    trip.lineData.start = noPlace()
    state.isFindingStart = false
  }

  async function getPostionDetail([Lon, Lat]: LngLat, lookup: Lookup = {}) {
    const own = ++GetTimes
    const side = lookup.isEnd ? 'end' : 'start'
    const isChoosingEnd = (isLookingUpEnd && state.isLookingUp) || (area.show && area.isEnd)
    if (!lookup.isEnd && isChoosingEnd) {
      thenEnd = () => lookUpPicked(trip.lineData.end.location, true)
      // Its set points come again. A turn of their wheels would drop the start's look-up.
      leaveArea()
    }
    isLookingUpEnd = !!lookup.isEnd
    ignoreMap()
    state.isLookingUp = true
    if (!lookup.isEnd) state.recommendPointList = []
    const reply = await Post(SearchGeocodeReGeo, {
      CoordType: lookup.CoordType ?? 'gcj02',
      CoordinateList: [{ Lon: String(Lon), Lat: String(Lat) }],
      GetTimes,
      IsSearchRecommendPoint: 1,
      CarBoardType: lookup.isEnd ? 2 : 1,
      IsProcessAdsorb: lookup.isPicked ? 0 : 1,
      OperateType: operateType,
    })
    if (own !== GetTimes) return
    if (lookup.isEnd && missedCenter) {
      hearsMap = true
      return moveEnd(missedCenter)
    }
    state.isLookingUp = state.isFindingStart = false
    if (GetResultState(reply) && reply?.Data?.Regeocode) {
      const taken = take(reply.Data, lookup)
      return lookup.isEnd || area.show || missedCenter ? taken : goOnToEnd()
    }

    tellRefusal(reply)
    if (lookup.isFromPopup) area.turnTo(trip.lineData[side].location)
    else {
      trip.lineData[side] = noPlace()
      leaveArea()
    }
    if (!area.show || !area.isEnd) hearMapAfter(0)
    return false
  }

  function take(found: GeocodeResult, { isEnd = false, isPicked, isFromPopup }: Lookup) {
    const { lineData } = trip
    const place = setPostionEntity(found)
    const center = lngLatOf(place.location)
    const corners = found.IsGreenArea && found.GreenAreaCoordinateList || []
    state.outline = corners.map(({ Longitude, Latitude }) => [Longitude, Latitude])
    if (!isFromPopup) area.offer(found, isEnd)
    if (isEnd) lineData.end = place
    else {
      const { start } = lineData
      const keepsPicked = isPicked && !found.IsGreenArea
      lineData.start = keepsPicked ? { ...start, city: start.city || place.city, cityCode: start.cityCode || place.cityCode } : place
      const points = (found.RecommendPointList ?? [])
        .map(point => ({ CityName: place.city, CityCode: place.cityCode, ...point, loaction: `${point.Longitude},${point.Latitude}` }))
      state.recommendPointList = placeMarkerLabels(points, center[0])
      hearMapAfter(1000)
    }
    if (isEnd && !area.show) return valiDataCheckResult()
    if (operateType === operateTypes.drag && !found.IsGreenArea) return void (state.isFindingStart = !!missedCenter)
    missedCenter = undefined
    // The outline is mirrored, so that fitting it leaves the point under the pin.
    const around = state.outline.flatMap((corner): LngLat[] => [corner, [2 * center[0] - corner[0], 2 * center[1] - corner[1]]])
    trip.camera = around.length ? { fit: around } : { center, zoom: closeZoom }
  }

  function leaveArea() {
    area.offer({})
    state.outline = []
  }

  function goOnToEnd() {
    const goOn = thenEnd
    thenEnd = undefined
    return goOn?.()
  }

  function lookUpPicked(location: string, isEnd: boolean) {
    if (!isEnd) operateType = operateTypes.picked
    return getPostionDetail(lngLatOf(location), { isEnd, isPicked: true })
  }

  const isStartDue = () => state.isLookingUp && !isLookingUpEnd

  /** He chooses another destination than the one that is still being looked up. */
  function forgetEnd() {
    thenEnd = undefined
    if (!state.isLookingUp || !isLookingUpEnd) return
    GetTimes++
    state.isLookingUp = false
  }

  /** The start is no longer being chosen: what is still on its way must not change it. */
  function stop() {
    GetTimes++
    thenEnd = undefined
    ignoreMap()
    leaveArea()
    state.isLookingUp = state.isFindingStart = false
  }

  return reactive({
    ...toRefs(state),
    area,
    locateStart,
    moveEnd,
    reZoomEvent,
    centerOnStart,
    findPhone,
    forgetEnd,
    stop,
    markPhone: async () => showOwnPosition(await findPhone(2)),
    recallPhone() {
      const last = storage.get('curUserLocation')
      if (last) state.currentLocation = lngLatOf(last)
    },
    setMapInit1() {
      centerOnStart(closeZoom)
      hearMapAfter(2000)
    },
    lookUpPicked,
    isStartDue,
    afterStart: (goOn: () => unknown) => isStartDue() ? void (thenEnd = goOn) : goOn(),
    closeArea() {
      area.show = false
      return goOnToEnd()
    },
    async changeVal(column: number, value: number) {
      const location = area.turn(column, value)
      if (!location) return
      const own = turning = getPostionDetail(lngLatOf(location), { isEnd: area.isEnd, isFromPopup: true })
      await own
      if (own === turning) turning = undefined
    },
    async confirmArea() {
      // His tap may have stopped a wheel.
      if (await turning === false || state.isLookingUp || !area.show) return
      area.show = false
      await (area.isEnd ? valiDataCheckResult() : goOnToEnd())
    },
  })
}
export type Positioning = ReturnType<typeof positioning>
