import { stamp } from '@/common/clock'

/** ms after which the ride may have gone on, and cancelling it may cost more */
const freshFor = 15_000

/**
 * What the user agrees to lose by cancelling a ride; `agreed` -1 asks him also where that is nothing. He is asked again where it has
 * become more while he was thinking.
 */
export function cancelCost<Cost extends { LostAmount?: number }>(
  read: () => Promise<Cost>,
  ask: (cost: Cost) => Promise<boolean>,
  agreed = -1,
) {
  let readAt = -Infinity

  /** Whether he agrees to what it costs now. */
  async function agree() {
    while (stamp() - readAt > freshFor) {
      const cost = await read()
      const cameAt = stamp()
      const { LostAmount = 0 } = cost
      if (LostAmount > agreed && !await ask(cost)) return false
      agreed = Math.max(agreed, LostAmount)
      readAt = cameAt
    }
    return true
  }

  return { agree, isFree: () => agreed <= 0 }
}
