import { covering } from '@/kit/cover'

/** Loads that each fill their own part of a page. The overlay goes with the first reply, and the first failure is told. */
export async function sideBySide(...loads: Promise<unknown>[]) {
  await covering(() => Promise.race(loads).catch(() => {}))
  await Promise.all(loads)
}
