import dayjs, { type ConfigType } from 'dayjs'

/** The world's own time. It keeps running from whatever it is set to. */
export function createClock(start?: ConfigType) {
  const startTime = dayjs(start)
  let ahead = startTime.valueOf() - Date.now()
  let showsStart = false
  return {
    now: () => showsStart ? startTime : dayjs(Date.now() + ahead),
    set(time?: ConfigType) {
      ahead = dayjs(time).valueOf() - Date.now()
    },
    /** Runs `work` with `now()` giving the time at which the clock started. */
    atStart<Value>(work: () => Value): Value {
      const before = showsStart
      showsStart = true
      try {
        return work()
      }
      finally {
        showsStart = before
      }
    },
  }
}
export type Clock = ReturnType<typeof createClock>

export const weekday = (time: ConfigType) => `周${'日一二三四五六'[dayjs(time).day()]}`
