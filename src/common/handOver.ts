import { onSignOut } from './members/onSignOut'

/** A value that one page leaves for the next: gone once it is taken, or when the member signs out. */
export function handOver<Value>() {
  let value: Value | undefined
  onSignOut(() => (value = undefined))
  return {
    put(newValue: Value) {
      value = newValue
    },
    take(): Value | undefined {
      const taken = value
      value = undefined
      return taken
    },
  }
}
