import { pageTimers } from '@/kit/timers'
import { asTime } from '@/common/calendar/date'
import { carOrderStatus, QueryOrderExt, type RideDetail, type RideState } from '@/common/endpoints/car/order'
import { refusalText } from '@/common/refusals'
import { ask, GetResultState } from '@/common/request'
import { orderPoll } from './poll'
import { dispatchOf } from './rideTexts'

const { calling, accepted, arrived, driving, unknown } = carOrderStatus
const patienceMs = 310_000

export const isUnderWay = (status: number) => [calling, accepted, arrived, driving].includes(status)

interface FollowerHost {
  orderNo(): string
  /** `isChange`: the status is new, or the whole order was asked for. */
  onAnswer(ride: RideState, isChange: boolean): void
  onFailure?(message?: string): void
  /** Nobody has accepted the order for too long. */
  onNoDriver(): void
}

/** Polls an order while it can still change. No answer is taken after a newer one. */
export function orderFollower(host: FollowerHost) {
  const timers = pageTimers()
  let lastOrderStatus = unknown
  let lastDispatch = ''
  let waitTimer: ReturnType<typeof timers.after> | undefined
  const read = () => ask(QueryOrderExt, { OrderSerialNo: host.orderNo(), OrderStatus: lastOrderStatus || undefined })
  const poll = orderPoll(read, (reply) => {
    if (!reply) lastOrderStatus = unknown
    const ride = reply?.Data?.orderDetail && GetResultState(reply) ? reply.Data : undefined
    if (ride) take(ride)
    else host.onFailure?.(refusalText(reply ?? null))
    return !!ride
  })

  function stop() {
    poll.stop()
    timers.stop(waitTimer)
  }

  /** Also starts afresh, with the whole order. */
  function start() {
    stop()
    lastOrderStatus = unknown
    return poll.start()
  }

  function take(ride: RideState) {
    const { orderStatus, startName } = ride.orderDetail
    const dispatch = dispatchOf(ride.orderDetail)
    const isChange = orderStatus !== lastOrderStatus
    // A new driver may come without a new status, and only a whole answer names him.
    const lacksDetails = isChange ? !startName : dispatch !== lastDispatch
    lastOrderStatus = lacksDetails ? unknown : orderStatus
    lastDispatch = dispatch
    if (!isUnderWay(orderStatus)) stop()
    if (isChange) timers.stop(waitTimer)
    host.onAnswer(ride, isChange)
    if (isChange && orderStatus === calling) awaitDriver(ride.orderDetail)
  }

  function awaitDriver({ currentTime, createTime }: RideDetail) {
    const alreadyWaitTime = currentTime && createTime ? asTime(currentTime).diff(createTime) : Number.NaN
    if (!Number.isNaN(alreadyWaitTime)) waitTimer = timers.after(Math.max(0, patienceMs - alreadyWaitTime), host.onNoDriver)
  }

  return { start, stop }
}
