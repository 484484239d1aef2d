import type { ConfigType } from 'dayjs'
import { createClock } from './clock'
import type { Gaps, Manner } from './empties'
import { createFaults } from './faults'
import { createSms, type Sms } from './sms'
import { askedTraits } from './traits'

/** What every subject shares. The made-up records belong to the subjects: see `worldPart`. */
export function createWorld(now?: ConfigType, onSms?: (sms: Sms) => void) {
  const clock = createClock(now)
  return {
    clock, sms: createSms(clock, onSms), faults: createFaults(),
    empties: 'kept' as Manner, gaps: undefined as Gaps | undefined, has: askedTraits,
  }
}
export type World = ReturnType<typeof createWorld>

/**
 * Declares a subject's records: `const ordersOf = worldPart(world => […])`. Each world gets its own, made at the first
 * `ordersOf(world)`. While `make` runs, the clock shows the time at which the world was made, so the records' dates do
 * not depend on when they are first asked for.
 */
export function worldPart<Part>(make: (world: World) => Part): (world: World) => Part {
  const parts = new WeakMap<World, Part>()
  return (world) => {
    if (!parts.has(world)) parts.set(world, world.clock.atStart(() => make(world)))
    return parts.get(world)!
  }
}
