import { ref } from 'vue'
import { pageTimers } from '@/kit/timers'
import { dateHelper } from '@/common/calendar/date'
import type { TrainOrderInfo } from '@/common/endpoints/train/order'
import { advance, isOccupying, progressOf } from '@/mixins/orders/seatPoll'

type Timer = ReturnType<typeof setTimeout>

/** While the seats are being occupied, the progress grows and the order is loaded again and again. */
export function occupyMixin(reload: () => unknown) {
  const timers = pageTimers()
  /** Percent. */
  const account = ref(0)
  let timer: Timer | undefined

  function setOccupyStatus(order: TrainOrderInfo) {
    if (!isOccupying(order.Status[0])) {
      timers.stop(timer)
      timer = undefined
    }
    else if (!timer) {
      account.value = progressOf(order)
      timer = timers.every(3000, () => {
        account.value = advance(account.value)
        reload()
      })
    }
  }

  return { account, setOccupyStatus }
}

/** ms from one attempt to the next, by `GrabSpeedLevel`. */
const grabPeriods: Partial<Record<number, number>> = { 1: 4000, 2: 3000, 3: 2000, 4: 1000 }

export const isGrabbing = ({ IsGrabOrder, GrabTicketTask, OrderStatus }: TrainOrderInfo) =>
  !!IsGrabOrder && !!GrabTicketTask?.IsShowGrabTask && isOccupying(OrderStatus)

/** The attempts of a grab since its order was made. An unknown level has no count. */
export function grabCounterMixin() {
  const timers = pageTimers()
  const robCount = ref(0)
  const grabPeriod = ref<number>()
  let timer: Timer | undefined

  function countAttempts(order: TrainOrderInfo) {
    timers.stop(timer)
    const period = grabPeriod.value = isGrabbing(order) ? grabPeriods[order.GrabTicketTask?.GrabSpeedLevel ?? 0] : undefined
    if (!period) return
    const elapsed = dateHelper.getTimeDiffByEndTime(order.CreateTime ?? '', order.SystemTime ?? '', 'millisecond')
    robCount.value = Math.max(Math.floor(elapsed / period) || 0, 0)
    timer = timers.every(period, () => robCount.value++)
  }

  return { robCount, grabPeriod, countAttempts }
}
