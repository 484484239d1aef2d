import { ref } from 'vue'
import { pageTimers } from '@/kit/timers'
import { dateHelper, type DateValue } from '@/common/calendar/date'
import { stamp } from '@/common/clock'

/** ms from the service's time of a reply, else from its clock now, to the deadline. NaN when either is no date. */
export const msUntil = (deadline: DateValue | undefined, systemTime: DateValue = dateHelper.initCurrentTime()) =>
  dateHelper.getTimeDiffByEndTime(systemTime, deadline ?? '', 'millisecond')

/** Days count as hours. */
const timeParts = (seconds: number) =>
  ({ hours: Math.floor(seconds / 3600), minutes: Math.floor(seconds / 60) % 60, seconds: seconds % 60 })

/** "1时5秒": a part that is 0 is left out. */
export function countdownText(secondsLeft = 0, gap = '') {
  const { hours, minutes, seconds } = timeParts(secondsLeft)
  return [hours && `${hours}时`, minutes && `${minutes}分`, seconds && `${seconds}秒`].filter(Boolean).join(gap)
}

/** Each with its length in seconds, how many of it the next longer one holds, and its digits. */
const units = [['DD', 86_400, Infinity, 1], ['HH', 3600, 24, 2], ['mm', 60, 60, 2], ['ss', 1, 60, 2]] as const

/** The longest unit of the format takes all that it can, the others what is left over: "75:00". */
export function spanText(seconds: number, format = 'mm:ss') {
  const longest = units.find(([unit]) => format.includes(unit))
  return units.reduce((text, unit) => {
    const [name, length, size, digits] = unit
    const count = Math.floor(seconds / length)
    return text.replace(name, String(unit === longest ? count : count % size).padStart(digits, '0'))
  }, format)
}

interface CountdownOptions {
  /** The first tick comes with the start, not a second later. */
  tickAtOnce?: boolean
  /** It ends at the tick that leaves so many seconds or fewer. */
  endsAt?: number
  /** ms from tick to tick */
  interval?: number
}

/**
 * Counts a span down that the service has told. Each tick reckons from the time gone by, since ticks stand still while
 * another app is in front. It ends with its page or part.
 */
export function countdownMixin(onEnd: () => unknown, { tickAtOnce = false, endsAt = 0, interval = 1000 }: CountdownOptions = {}) {
  /** None before the first tick; after the end, the last that was counted. */
  const secondsLeft = ref<number>()
  const isCounting = ref(false)
  const timers = pageTimers()
  let timer: ReturnType<typeof setTimeout> | undefined

  function stop() {
    timers.stop(timer)
    isCounting.value = false
  }

  /** A span that is already over ends at the first tick. */
  function start(ms: number) {
    stop()
    secondsLeft.value = undefined
    if (Number.isNaN(ms)) return
    const startedAt = stamp()
    const tick = () => {
      const left = Math.trunc(ms / 1000) - Math.round((stamp() - startedAt) / 1000)
      if (left > endsAt) {
        secondsLeft.value = left
        return
      }
      stop()
      onEnd()
    }
    isCounting.value = true
    timer = timers.every(interval, tick)
    if (tickAtOnce) tick()
  }

  return { secondsLeft, isCounting, start, stop }
}
