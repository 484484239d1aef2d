import { shallowRef } from 'vue'
import { emitEvent } from '@/kit/events'
import { storage } from '@/kit/phone/storage'
import { clockLagItem, globalData } from './globalData'

declare module '@/kit/events' {
  interface PageEvents {
    serviceClockSet: void
  }
}

// The only place that reads the phone's clock. Dates and times are read and written in calendar/date.ts.

const dayLength = 86_400_000
/** China's time is always so far ahead of UTC. */
export const chinaOffset = 8 * 3_600_000

/** ms, for measuring a span, for keeping something for a while, and for names. It says nothing of the service's time. */
export const stamp = () => Date.now()

/** Until this hour of the morning a hotel's night can still be had. */
export const nightEnds = 6

/** The day in China, by half more once its last night is over. */
function dayNumber() {
  const days = (Date.now() + globalData.clockLag + chinaOffset) / dayLength
  return Math.floor(days) + (days % 1 < nightEnds / 24 ? 0 : 0.5)
}
/** What is drawn from `serviceMs` is drawn anew when it changes. */
const day = shallowRef(dayNumber())

/** The present instant by the service's clock, as soon as that is known. */
export function serviceMs() {
  void day.value
  return Date.now() + globalData.clockLag
}

/** Takes the service's own time, "YYYY-MM-DD HH:mm:ss". */
export function setClock(now: string) {
  const lag = Date.parse(`${now.replaceAll('/', '-').replace(' ', 'T')}+08:00`) - Date.now()
  if (Number.isNaN(lag)) return
  globalData.clockLag = lag
  try {
    // For the next launch and the web-view pages, which have to show a day before the service has answered.
    storage.set(clockLagItem, String(lag))
  }
  catch (error) {
    console.warn(error)
  }
  emitEvent('serviceClockSet')
  followDay()
}

/** Sets the clock by the service's answer. One that the phone has slept over tells of a past hour. */
export async function setClockBy(askNow: () => Promise<string | undefined>): Promise<void> {
  const asked = Date.now()
  const now = await askNow()
  if (!now) return
  if (Date.now() - asked > 60_000) return setClockBy(askNow)
  setClock(now)
}

let onNewDay = () => {}
function followDay() {
  if (day.value === dayNumber()) return
  day.value = dayNumber()
  onNewDay()
}

/**
 * Tells of each midnight in China and of the end of each night, also of those that the phone has slept through, and when the phone's
 * own clock has been set anew.
 */
export function followClock(listeners: { onSet(): void, onNewDay(): void }) {
  ;({ onNewDay } = listeners)
  const startOfRun = () => Date.now() - performance.now()
  let start = startOfRun()
  function look() {
    // Some phones stop the second clock while they sleep, which costs no more than a question.
    if (Math.abs(start - startOfRun()) > 30_000) listeners.onSet()
    start = startOfRun()
    followDay()
  }
  setInterval(look, 10_000)
  document.addEventListener('visibilitychange', look)
}
