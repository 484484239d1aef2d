import { reactive, toRefs } from 'vue'
import { dialogs, passingModal } from '@/kit/dialogs'
import { pageTimers } from '@/kit/timers'
import { asTime } from '@/common/calendar/date'
import { carOrderStatus, type RideState } from '@/common/endpoints/car/order'
import { calledRide, settleRide } from '@/mixins/car/rideRecord'
import { type Trip, views } from './trip'
import { cancelOrder } from './cancellation'
import { followOrder, getOrderDetail, pointAt, setPostionData } from './orderDetail'
import { getCountdown } from './orderTexts'

const { calling, timedOut, unknown } = carOrderStatus
const patienceMs = 310_000

/** Counts the wait for a driver, and follows the order until one has accepted. */
export function waiting(trip: Trip, setViewShow: (view: number) => unknown, orderAnew: () => unknown) {
  const state = reactive({ ride: undefined as RideState | undefined, waittime: '', showsDidi: false })
  const timers = pageTimers()
  const poll = followOrder(trip, orderDetailCallBack, () => unknown)
  let counter: ReturnType<typeof timers.every> | undefined
  let reminder: ReturnType<typeof timers.after> | undefined
  const question = passingModal()
  let alreadyWaitTime = 0

  function clearIntervals() {
    poll.stop()
    timers.stop(counter)
    counter = undefined
  }

  function orderDetailCallBack(ride: RideState) {
    const { orderStatus, currentTime, createTime, fLon, fLat } = ride.orderDetail
    if (state.ride && orderStatus !== calling) return orderStatus === timedOut ? checkCancelDailog() : setViewShow(views.order)
    if (!state.ride) {
      remindOfDidi()
      setPostionData(trip, ride.orderDetail)
      const center = pointAt(fLon, fLat)
      if (center) trip.camera = { center, zoom: 16 }
    }
    state.ride = ride
    if (currentTime && createTime) alreadyWaitTime = asTime(currentTime).diff(createTime) - 4000
    counter ??= timers.every(1000, count)
  }

  function remindOfDidi() {
    const { isIncludeDidi, didiDelayTime = 0 } = calledRide(trip.OrderSerialNo)?.didiOrderParams ?? {}
    if (isIncludeDidi && didiDelayTime > 0) reminder = timers.after(didiDelayTime * 1000, () => (state.showsDidi = true))
  }

  function count() {
    alreadyWaitTime += 1000
    if (alreadyWaitTime > patienceMs) void checkCancelDailog()
    else state.waittime = getCountdown(alreadyWaitTime) || state.waittime
  }

  async function checkCancelDailog() {
    // It would queue behind the open question and outlive a cancellation. The next tick asks again.
    if (dialogs.modals.length) return
    const title = '附近暂无司机接单，请您重新下单'
    const { confirm, cancel } = await question.ask({ title, content: '', showCancel: true, cancelText: '取消订单', confirmText: '重新下单' })
    if (!confirm && !cancel) return
    // A driver may have accepted while the question stood; giving him up could cost a fee.
    const ride = await getOrderDetail(trip.OrderSerialNo, false)
    if (!ride || trip.carStep !== views.waiting) return
    clearIntervals()
    const status = ride.orderDetail.orderStatus
    if (status === calling && !await cancelOrder(trip.OrderSerialNo)) return poll.start(true)
    const isOver = status === calling || status === timedOut
    if (isOver) settleRide(trip.OrderSerialNo)
    return isOver && confirm ? orderAnew() : setViewShow(views.order)
  }

  return reactive({
    ...toRefs(state),
    stop() {
      clearIntervals()
      // A driver has accepted: whoever read on would take his order for cancelled.
      question.withdraw()
    },
    resume: () => poll.start(true),
    init() {
      alreadyWaitTime = 0
      timers.stop(reminder)
      Object.assign(state, { ride: undefined, waittime: '', showsDidi: false })
      return poll.start()
    },
  })
}
