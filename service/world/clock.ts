import dayjs, { type ConfigType } from 'dayjs'

/** The world's own time, which runs on from whatever it is set to. */
export function createClock(start?: ConfigType) {
  let ahead = 0
  const clock = {
    now: () => dayjs(Date.now() + ahead),
    set(time?: ConfigType) {
      ahead = dayjs(time).valueOf() - Date.now()
    },
  }
  clock.set(start)
  return clock
}
export type Clock = ReturnType<typeof createClock>
