import { reactive, toRefs } from 'vue'
import { pageTimers } from '@/kit/timers'
import { wordOf } from '@/common/endpoint'
import { carOrderStatus } from '@/common/endpoints/car/order'
import { ValidTravelStandard } from '@/common/endpoints/car/prices'
import { isBusinessBooking } from '@/common/settings'
import type { FoundPlace } from '@/mixins/car/foundPlace'
import { keepsStart } from '@/mixins/car/movedRider'
import { dropPastTime } from '@/mixins/car/pastTime'
import { calledRide, rideAtHand, settleRide } from '@/mixins/car/rideRecord'
import { GetResultState, getSettings, Post } from '../app'
import { leave } from '../bridge'
import { getQueryString } from '../query'
import { alertDialog, loading, toastIt } from '../widgets'
import { changeReason } from './changeReason'
import { citySelect, roles } from './citySelect'
import { cancellation } from './cancellation'
import { keptVisit } from './keptVisit'
import { getOrderDetail } from './orderDetail'
import { orderState } from './orderState'
import { waiting } from './waiting'
import { operateTypes, positioning } from './positioning'
import { prices } from './prices'
import { submission } from './carSubmission'
import { initCarInfo, lngLatOf, newTrip, noPlace, rideParams, views } from './trip'

const serialIn = (text?: string | null) => text && text !== '0' ? text : ''

/** One map under four views: the places, the prices, the wait for a driver, the order. */
export function CarHailingPage() {
  const trip = newTrip()
  const state = reactive({
    /** The page could not find its first view. */
    hasFailed: false,
    balancePoints: 0,
  })
  const timers = pageTimers()
  const position = positioning(trip, valiDataCheckResult)
  const picker = citySelect(trip, { recommended: () => position.recommendPointList, onChosen })
  const offers = prices(trip, () => setViewShow(views.start))
  const reason = changeReason()
  const cancel = cancellation({
    orderNo: () => trip.carStep >= views.waiting ? trip.OrderSerialNo : '',
    readAgain: () => (trip.carStep === views.waiting ? wait : order).resume(),
    onCancelled: hasReason => hasReason ? init() : setViewShow(views.order),
  })
  const wait = waiting(trip, { cancellation: cancel, setViewShow, orderAnew })
  const order = orderState(trip, position, setViewShow)
  const submit = submission(trip, {
    prices: offers,
    changeReason: () => trip.isChangeTravel ? reason.text : '',
    confirmStart,
    onCreated: () => setViewShow(views.waiting),
  })

  let isMapLoaded = false
  let waitingForMap: (() => unknown)[] = []
  const curriedMapLoad = (run: () => unknown) => isMapLoaded ? run() : waitingForMap.push(run)
  let checks = 0
  /** Until the first view shows. */
  let kept = keptVisit(trip, position, offers, reason)

  dropPastTime(() => trip.lineData.time, () => {
    Object.assign(trip.lineData, { time: '', type: 0 })
    // The prices were those of the appointment.
    if (trip.carStep === views.prices) void valiDataCheckResult()
  })

  /** Also starts the page over, on the map that it has. */
  async function init() {
    const settings = getSettings()
    const IsTravelBussiness = Number(isBusinessBooking(settings))
    const atHand = rideAtHand()
    const asked = serialIn(getQueryString('orderNo'))
    // The order that was asked for may have been ordered anew here since.
    const called = kept?.OrderSerialNo || trip.OrderSerialNo || asked
    const ride = calledRide(called) ?? (asked ? {} : atHand)
    waitingForMap = []
    leaveView()
    Object.assign(trip, {
      carStep: views.none,
      ride,
      isPoints: ride.isPoints ?? getQueryString('ispoint') === '1',
      indexParam: { IsTravelBussiness, PayerType: 1 - IsTravelBussiness, ...ride.tcCarParams },
    })
    Object.assign(state, { hasFailed: false, balancePoints: settings.BonuspointsSummary?.balancePoints ?? 0 })
    offers.own = kept?.own
    if (kept) return resumeVisit(kept)
    trip.OrderSerialNo = asked ? called : atHand.isSettled ? '' : atHand.OrderSerialNo ?? ''
    if (asked) return setViewShow(views.order)
    if (trip.OrderSerialNo) return resumeOrder()
    if (trip.ride.picksPlaces) return setViewShow(views.start)
    trip.lineData = initCarInfo(ride.carInfo)
    return curriedMapLoad(valiDataCheckResult)
  }

  function resumeVisit({ carStep, OrderSerialNo, lineData, changeReason, isStartDue }: NonNullable<typeof kept>) {
    Object.assign(trip, { OrderSerialNo, lineData })
    reason.text = changeReason
    const { location } = lineData.start
    if (carStep === views.start) {
      const shown = setViewShow(views.start)
      // The set points of a station that he has picked were still to come.
      if (isStartDue && location) void curriedMapLoad(() => position.lookUpPicked(location, false))
      return shown
    }
    return carStep === views.prices ? curriedMapLoad(valiDataCheckResult) : resumeOrder()
  }

  async function resumeOrder() {
    const ride = await getOrderDetail(trip.OrderSerialNo, false)
    if (!ride) return void (state.hasFailed = true)
    if (ride.orderDetail.orderStatus <= carOrderStatus.calling) return setViewShow(views.waiting)
    settleRide(trip.OrderSerialNo)
    return setViewShow(views.order)
  }

  /** The same ride goes out on the same terms. Where another page has ordered it, they are chosen there. */
  function orderAnew() {
    // Where the old order stands no longer matters.
    leaveView()
    return calledRide(trip.OrderSerialNo)?.tcCarParams ? valiDataCheckResult() : order.bookAgain()
  }

  function leaveView() {
    checks++
    for (const part of [position, offers, reason, wait, order]) part.stop()
  }

  async function setViewShow(view: number): Promise<unknown> {
    leaveView()
    kept = undefined
    trip.carStep = view
    // A place that is chosen over the prices would not be the one that they are for.
    if (view !== views.start && picker.view) picker.close()
    if (view === views.prices) return offers.start()
    if (view === views.order) return order.init()
    if (view === views.waiting) {
      position.recallPhone()
      return wait.init()
    }
    const { start, type } = trip.lineData
    if (start.location && !type) setEndNull()
    position.isFindingStart = !start.location
    return curriedMapLoad(() => {
      position.setMapInit1()
      return trip.lineData.start.location || position.locateStart(operateTypes.first)
    })
  }

  function setEndNull() {
    trip.lineData.end = noPlace()
  }

  function chooseAnew() {
    setEndNull()
    return setViewShow(views.start)
  }

  /** A ride that cannot be had is chosen anew: here, or on the form that it came from once the reason has been read. */
  function giveUp(message?: string) {
    toastIt(message)
    return trip.ride.picksPlaces ? chooseAnew() : timers.after(1000, leave)
  }

  async function valiDataCheckResult(): Promise<unknown> {
    const { start, end } = trip.lineData
    if (!start.name || !end.name) return trip.carStep === views.start || setViewShow(views.start)
    if (start.location === end.location) return giveUp('出发地目的地不能相同')
    const own = ++checks
    const { ExternalBusinessOrderIds: ExternalBusinessOrderId, DepartmentId = 0, SceneType = 0 } = trip.indexParam
    const cities = { StartCityId: start.cityCode, EndCityId: end.cityCode }
    loading.open()
    const reply = await Post(ValidTravelStandard, { ...rideParams(trip), ...cities, ExternalBusinessOrderId, DepartmentId, SceneType })
    loading.close()
    if (own !== checks) return
    if (!reply) return trip.carStep === views.none ? (state.hasFailed = true) : chooseAnew()
    if (!GetResultState(reply) || !reply.Data) return giveUp(wordOf(reply))

    const { IsBookable, BookMsg, BookOverMsg = '', IsChangeTravel = false, needBussinessOrder } = reply.Data
    if (IsBookable) {
      trip.isChangeTravel = IsChangeTravel
      return setViewShow(views.prices)
    }
    await alertDialog(BookMsg, BookOverMsg)
    if (trip.ride.picksPlaces) await chooseAnew()
    if (!trip.ride.picksPlaces || needBussinessOrder) return leave()
  }

  /** For the tap that calls a car. */
  async function confirmStart() {
    const { start: { name, location }, time, rider } = trip.lineData
    const isAtPrices = () => trip.carStep === views.prices
    loading.open()
    const isKept = await keepsStart({ name, point: lngLatOf(location), time, rider }, position.findPhone, isAtPrices)
    loading.close()
    return isKept && isAtPrices()
  }

  function onChosen({ name, address = '', location, city = '', cityCode = '', IsGreenArea }: FoundPlace, role: number) {
    const isEnd = role === roles.end
    if (isEnd) position.forgetEnd()
    trip.lineData[isEnd ? 'end' : 'start'] = { name, address, location, city, cityCode }
    if (!isEnd) return position.lookUpPicked(location, false)
    return position.afterStart(() => IsGreenArea === false && cityCode ? valiDataCheckResult() : position.lookUpPicked(location, true))
  }

  function openPicker(role: number) {
    // While the start is being looked up, the route still holds the one before.
    if (role === roles.end && (!trip.lineData.start.location || position.isFindingStart)) return toastIt('请选择出发地!')
    // With the set points that he turns down goes the one on the wheels.
    if (position.area.isEnd) position.forgetEnd()
    position.area.show = false
    picker.init(role)
  }

  function closePicker() {
    const { area } = position
    picker.close()
    if (area.isEnd) void chooseAnew()
    else area.show = picker.role === roles.start && area.RecommendChoiceList.length > 0
  }

  return reactive({
    ...toRefs(state),
    ...submit,
    trip,
    position,
    picker,
    offers,
    reason,
    wait,
    order,
    cancel: reactive(cancel),
    init,
    openPicker,
    closePicker,
    onMapLoaded() {
      isMapLoaded = true
      return Promise.all(waitingForMap.splice(0).map(run => run()))
    },
    back: () => trip.carStep === views.prices && trip.ride.picksPlaces ? setViewShow(views.start) : leave(),
  })
}
export type CarHailing = ReturnType<typeof CarHailingPage>
