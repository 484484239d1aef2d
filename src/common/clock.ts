import { shallowRef } from 'vue'
import { emitEvent } from '@/kit/events'
import { storage } from '@/kit/phone/storage'
import { clockLagItem, globalData } from './globalData'

// The only place that reads the phone's clock. Dates and times are read and written in calendar/date.ts.

const dayLength = 86_400_000
/** China's time is always so far ahead of UTC. */
export const chinaOffset = 8 * 3_600_000

/** ms, for measuring a span, for keeping something for a while, and for names. It says nothing of the service's time. */
export const stamp = () => Date.now()

/** Changes when the phone's error has become known, and at midnight in China: what is drawn from `serviceMs` is then drawn anew. */
const turn = shallowRef(0)

/** The present instant by the service's clock, as soon as that is known. */
export function serviceMs() {
  void turn.value
  return Date.now() + globalData.clockLag
}

/** Takes the service's own time, "YYYY-MM-DD HH:mm:ss". */
export function setClock(now: string) {
  const lag = Date.parse(`${now.replaceAll('/', '-').replace(' ', 'T')}+08:00`) - Date.now()
  if (Number.isNaN(lag)) return
  // The second or two that a reply takes change nothing that is shown.
  const wasWrong = Math.abs(lag - globalData.clockLag) > 60_000
  globalData.clockLag = lag
  try {
    // For the next launch and the web-view pages, which have to show a day before the service has answered.
    storage.set(clockLagItem, String(lag))
  }
  catch (error) {
    console.warn(error)
  }
  if (wasWrong) turn.value++
  emitEvent<void>('serviceClockSet')
}

/** Notices each midnight, also one that the phone has slept through, and when the phone's own clock has been set anew. */
export function followClock(onSet: () => void) {
  const dayNumber = () => Math.floor((Date.now() + globalData.clockLag + chinaOffset) / dayLength)
  const startOfRun = () => Date.now() - performance.now()
  let [day, start] = [dayNumber(), startOfRun()]
  function look() {
    if (day !== dayNumber()) turn.value++
    // Some phones stop the second clock while they sleep, which costs no more than a question.
    if (Math.abs(start - startOfRun()) > 30_000) onSet()
    ;[day, start] = [dayNumber(), startOfRun()]
  }
  setInterval(look, 10_000)
  document.addEventListener('visibilitychange', look)
}
