import { reactive, toRefs } from 'vue'
import { pageTimers } from '@/kit/timers'
import { carOrderStatus, type RideState } from '@/common/endpoints/car/order'
import type { Cancellation } from '@/mixins/car/order/cancellation'
import { didiReminder, driverWait, waitedMs } from '@/mixins/car/order/driverWait'
import { type Trip, views } from './trip'
import { followOrder, pointAt, setPostionData } from './orderDetail'
import { getCountdown } from './orderTexts'

const { calling, timedOut } = carOrderStatus

interface WaitingHost {
  cancellation: Cancellation
  setViewShow(view: number): unknown
  orderAnew(): unknown
}

/** Counts the wait for a driver, and follows the order until one has accepted. */
export function waiting(trip: Trip, { cancellation, setViewShow, orderAnew }: WaitingHost) {
  const state = reactive({ ride: undefined as RideState | undefined, waittime: '', showsDidi: false })
  const timers = pageTimers()
  const remindOfDidi = didiReminder(() => (state.showsDidi = true))
  // The view draws all of each answer.
  const follower = followOrder(trip, { onAnswer: orderDetailCallBack, goesOn: () => true, needsWhole: () => true })
  const patience = driverWait({
    title: '附近暂无司机接单，请您重新下单',
    content: '',
    cancel: () => cancellation.handleCancelOrder(undefined, () => {}),
    isCanceling: () => cancellation.isCanceling.value,
    async readStatus() {
      status = undefined
      await follower.start()
      return status
    },
    onOver: isOrderedAnew => isOrderedAnew ? orderAnew() : trip.carStep === views.waiting && setViewShow(views.order),
  })
  let counter: ReturnType<typeof timers.every> | undefined
  let alreadyWaitTime = 0
  let status: number | undefined

  function stop() {
    follower.stop()
    patience.stop()
    patience.withdraw()
    timers.stop(counter)
    counter = undefined
  }

  function orderDetailCallBack(ride: RideState) {
    const { orderStatus, fLon, fLat } = ride.orderDetail
    status = orderStatus
    if (state.ride && orderStatus !== calling) return orderStatus === timedOut ? patience.ask() : setViewShow(views.order)
    if (!state.ride) {
      remindOfDidi(trip.OrderSerialNo)
      setPostionData(trip, ride)
      const center = pointAt(fLon, fLat)
      if (center) trip.camera = { center, zoom: 16 }
    }
    state.ride = ride
    const waited = waitedMs(ride.orderDetail)
    if (waited !== undefined) alreadyWaitTime = waited - 4000
    patience.start(alreadyWaitTime, ride)
    counter ??= timers.every(1000, count)
  }

  function count() {
    alreadyWaitTime += 1000
    state.waittime = getCountdown(alreadyWaitTime) || state.waittime
  }

  return reactive({
    ...toRefs(state),
    stop,
    resume: follower.resume,
    init() {
      alreadyWaitTime = 0
      remindOfDidi()
      Object.assign(state, { ride: undefined, waittime: '', showsDidi: false })
      return follower.start()
    },
  })
}
