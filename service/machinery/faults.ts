import type { Result } from './answer'

/** What can go wrong with a call on demand. */
export interface Fault {
  /** How the call's path ends; every call when empty. */
  address: string
  /** The fault hits one call only. */
  once: boolean
  /** The service answers late, never, breaks the connection off, or answers `reply` instead. */
  way: 'slow' | 'silent' | 'failing' | 'answering'
  /** When a slow reply arrives; after three seconds if nothing is said. */
  arrival?: Promise<unknown>
  reply?: Result
}

/** A browser opens at most six connections to a host. One must stay free, or the desk could not switch the fault off. */
const mostSilentCalls = 5

export function createFaults() {
  const faults: Fault[] = []
  const silentCalls: (() => void)[] = []
  const silence = () => new Promise<void>((end) => {
    silentCalls.push(end)
    if (silentCalls.length > mostSilentCalls) silentCalls.shift()!()
  })

  return {
    list: faults as readonly Fault[],
    add: (fault: Fault) => void faults.push(fault),
    clear() {
      faults.length = 0
      for (const end of silentCalls.splice(0)) end()
    },
    /** Applies the fault that matches the call, if any. Gives undefined when the call must get no reply. */
    async pass(path: string, answer: () => Result): Promise<Result | undefined> {
      const isMet = ({ address }: Fault) => path.endsWith(address)
      // One-time faults go first, oldest first. Among lasting faults the newest wins.
      const fault = faults.find(fault => fault.once && isMet(fault)) ?? faults.findLast(isMet)
      if (!fault) return answer()
      if (fault.once) faults.splice(faults.indexOf(fault), 1)
      switch (fault.way) {
        case 'slow': {
          const reply = answer()
          await (fault.arrival ?? new Promise(resolve => setTimeout(resolve, 3000)))
          return reply
        }
        case 'silent': return void await silence()
        case 'failing': return
        case 'answering': return fault.reply
      }
    },
  }
}
