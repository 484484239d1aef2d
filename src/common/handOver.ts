/** A value that one page leaves for the next: taken once, then gone. */
export function handOver<Value>() {
  let value: Value | undefined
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
