import { dialogs, passingModal } from '@/kit/dialogs'
import { pageTimers } from '@/kit/timers'
import { asTime } from '@/common/calendar/date'
import { carOrderStatus, type RideDetail, type RideState } from '@/common/endpoints/car/order'
import { calledRide } from '../rideRecord'
import { isCancelled } from './follower'

const { calling } = carOrderStatus
const patienceMs = 310_000
/** No ride can be booked for sooner. */
const leadMs = 1_800_000

interface WaitHost {
  title: string
  content: string
  /** Resolves true when the order is cancelled. */
  cancel(): Promise<boolean>
  isCanceling(): boolean
  /** The order's status as it is now; nothing when it could not be read. */
  readStatus(): Promise<number | undefined>
  /** Without a driver. */
  onOver(isOrderedAnew: boolean): unknown
}

/** By the service's clock; nothing when the answer does not tell. */
export const waitedMs = ({ currentTime, createTime }: RideDetail) =>
  currentTime && createTime ? asTime(currentTime).diff(createTime) : undefined

/** Offers to go over to DiDi some time after the call of a ride that may. The returned function names the ride, or none any more. */
export function didiReminder(show: () => void) {
  const timers = pageTimers()
  let reminder: ReturnType<typeof timers.after> | undefined
  return (orderNo?: string) => {
    timers.stop(reminder)
    const { isIncludeDidi, didiDelayTime = 0 } = orderNo && calledRide(orderNo)?.didiOrderParams || {}
    if (isIncludeDidi && didiDelayTime > 0) reminder = timers.after(didiDelayTime * 1000, show)
  }
}

/** Whoever has waited too long for a driver is asked whether to give the ride up or to order it anew. */
export function driverWait(host: WaitHost) {
  const timers = pageTimers()
  const question = passingModal()
  let patience: ReturnType<typeof timers.after> | undefined
  let isAsking = false
  /** When, by the service's clock, a search was first seen that began after the order: once approved, or for another driver. */
  let soughtSince: string | undefined

  const stop = () => timers.stop(patience)

  /** ms from the order to the search that counts: such a later one, or the last one before a booked time. */
  function headStart({ orderDetail, orderDesc }: RideState) {
    const { type, useTime, createTime, currentTime, IsReDispatch } = orderDetail
    if (IsReDispatch || orderDesc?.AuditDesc) soughtSince ??= currentTime
    const sinceOrder = (time?: string) => time && createTime ? asTime(time).diff(createTime) : 0
    return Math.max(0, sinceOrder(soughtSince), type === 1 ? sinceOrder(useTime) - leadMs : 0)
  }

  function start(waited = 0, ride?: RideState) {
    stop()
    patience = timers.after(Math.max(0, patienceMs - waited + (ride ? headStart(ride) : 0)), ask)
  }

  function withdraw() {
    soughtSince = undefined
    question.withdraw()
  }

  async function ask() {
    // It would queue behind the open question and outlive a cancellation.
    if (isAsking || dialogs.modals.length || host.isCanceling()) return start(patienceMs - 1000)
    isAsking = true
    const { title, content } = host
    const { confirm, cancel } = await question.ask({ title, content, showCancel: true, cancelText: '取消订单', confirmText: '重新下单' })
    const isOver = (confirm || cancel) && await giveUp()
    isAsking = false
    if (isOver) await host.onOver(confirm)
  }

  /** A driver may have accepted while the question stood; giving him up could cost a fee. */
  async function giveUp() {
    const status = await host.readStatus()
    return status === calling ? host.cancel() : isCancelled(status)
  }

  return { ask, start, stop, withdraw }
}
