import { ref } from 'vue'
import { pages, usePage } from '@/kit/page'
import { pageTimers } from '@/kit/timers'
import { dateHelper } from '@/common/calendar/date'
import { GetTrainOrderStatus, ProcessBookSeatConfirm, type TrainOrderStatus, trainOrderStatuses } from '@/common/endpoints/train/order'
import { Toast } from '@/common/feedback'
import { $request, ask, GetResultState, messageOf } from '@/common/request'

type Times = Partial<Pick<TrainOrderStatus, 'CreateTime' | 'SystemTime'>>

const step = 5
const most = 95

export const isOccupying = (status?: number | string) => Number(status) === trainOrderStatuses.occupying

/** Percent: a step for every two seconds since the order was made. */
export function progressOf({ CreateTime = '', SystemTime = '' }: Times) {
  const periods = Math.floor(dateHelper.getTimeDiffByEndTime(CreateTime, SystemTime, 'millisecond') / 2000)
  return Math.min(Math.max(periods || 0, 0) * step, most)
}

/** The progress after a further poll. */
export const advance = (progress: number) => Math.min(progress + step, most)

/** Only one order is watched in the whole app. */
let stopRunning: (() => void) | undefined

interface Watcher {
  orderNo: () => string
  /** Hears each reply, and says whether the order has changed although it is still occupying. */
  hasChanged: (status: TrainOrderStatus) => boolean
  reload: () => unknown
}

/** Watches an order while the railway is looking for its seats. */
export function seatPollMixin({ orderNo, hasChanged, reload }: Watcher) {
  const page = usePage()
  const timers = pageTimers()
  const progressAccount = ref(0)
  let timer: ReturnType<typeof timers.every> | undefined

  function stop() {
    timers.stop(timer)
    timer = undefined
  }

  function start(times: Times) {
    stopRunning?.()
    stopRunning = stop
    progressAccount.value = progressOf(times)
    timer = timers.every(3000, () => void poll())
  }

  async function poll() {
    const askedBy = timer
    progressAccount.value = advance(progressAccount.value)
    const status = await ask(GetTrainOrderStatus, { SerialNo: orderNo() })
    // Without a reply, the next tick asks again.
    if (!status || timer !== askedBy || !pages.includes(page)) return
    stop()
    if (!GetResultState(status)) Toast(messageOf(status, ''))
    else if (hasChanged(status) || !isOccupying(status.StatusCode)) reload()
    else start(status)
  }

  return { progressAccount, start, stop }
}

/** Takes or refuses the seats that the railway has found. */
export const answerSeat = (SerialNo: string, ConfirmType: 0 | 1) =>
  $request({ apiName: ProcessBookSeatConfirm, params: { SerialNo, ConfirmType } })
