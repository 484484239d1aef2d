import { onSignOut } from './members/onSignOut'

const waiting = new Set<object>()

/** Whether a page has left something that no other has taken yet. */
export const isHandingOver = () => waiting.size > 0

/** A value that one page leaves for the next: gone once it is taken, or when the member signs out. */
export function handOver<Value>() {
  let value: Value | undefined
  const hand = {
    put(newValue: Value | undefined) {
      value = newValue
      waiting[value === undefined ? 'delete' : 'add'](hand)
    },
    take(): Value | undefined {
      const taken = value
      hand.put(undefined)
      return taken
    },
  }
  onSignOut(hand.take)
  return hand
}
