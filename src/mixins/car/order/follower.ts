import dayjs from 'dayjs'
import { onScopeDispose } from 'vue'
import { pageTimers } from '@/kit/timers'
import { carOrderStatus, QueryOrderExt, type RideDetail, type RideState } from '@/common/endpoints/car/order'
import { refusalText } from '@/common/refusals'
import { ask, GetResultState } from '@/common/request'

const { calling, accepted, arrived, driving, unknown } = carOrderStatus
const pollMs = 3500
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
  let wasReDispatch = false
  let sent = 0
  /** Answers up to this one no longer count. */
  let outdated = 0
  let orderStatusInterval: ReturnType<typeof timers.after> | undefined
  let waitTimer: typeof orderStatusInterval

  function stop() {
    outdated = sent
    timers.stop(orderStatusInterval)
    timers.stop(waitTimer)
  }
  onScopeDispose(stop)

  /** Also starts afresh, with the whole order. */
  function start() {
    stop()
    lastOrderStatus = unknown
    return poll()
  }

  async function poll() {
    orderStatusInterval = timers.after(pollMs, poll)
    const run = ++sent
    const reply = await ask(QueryOrderExt, { OrderSerialNo: host.orderNo(), OrderStatus: lastOrderStatus || undefined })
    if (run <= outdated) return
    if (!reply) lastOrderStatus = unknown
    if (!reply?.Data?.orderDetail || !GetResultState(reply)) return host.onFailure?.(refusalText(reply ?? null))
    outdated = run
    take(reply.Data)
  }

  function take(ride: RideState) {
    const { orderStatus, IsReDispatch = false, startName } = ride.orderDetail
    const isChange = orderStatus !== lastOrderStatus
    // A new driver may come without a new status, and only a whole answer names him.
    const lacksDetails = isChange ? !startName : IsReDispatch && !wasReDispatch
    lastOrderStatus = lacksDetails ? unknown : orderStatus
    wasReDispatch = IsReDispatch
    if (!isUnderWay(orderStatus)) stop()
    if (isChange) timers.stop(waitTimer)
    host.onAnswer(ride, isChange)
    if (isChange && orderStatus === calling) awaitDriver(ride.orderDetail)
  }

  function awaitDriver({ currentTime, createTime }: RideDetail) {
    const alreadyWaitTime = currentTime && createTime ? dayjs(currentTime).diff(createTime) : Number.NaN
    if (!Number.isNaN(alreadyWaitTime)) waitTimer = timers.after(Math.max(0, patienceMs - alreadyWaitTime), host.onNoDriver)
  }

  return { start, stop }
}
