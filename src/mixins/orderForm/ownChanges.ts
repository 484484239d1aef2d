import { onScopeDispose, watch } from 'vue'
import { beforeReplies } from '@/kit/http'

export interface KeptPart {
  name: string
  read(): unknown
  /** It is a record, each entry of which he can change alone. */
  isByKey?: boolean
}

/** What the first generation's forms note on a traveller's record when he has been checked. */
export const verdicts = ['IsCanBook', 'BookMsg', 'Message']
const comesAndGoes = [...verdicts, 'NeedTravelForm', 'Usable']
const textOf = (value: unknown) => JSON.stringify(value, (field, value) => comesAndGoes.includes(field) ? undefined : value)

export const pieceOf = (name: string, key: string) => `${name} ${key}`
const textsOf = (parts: KeptPart[]) => new Map(parts.flatMap(({ name, read, isByKey }) => isByKey
  ? Object.entries(read() as object).map(([key, value]) => [pieceOf(name, key), textOf(value)] as const)
  : [[name, textOf(read())] as const]))

/** No reply is passed on by more promises than this before the form has taken it. */
const mostSteps = 200

/**
 * Which parts of a form are the user's own: no reply and no restored entry may replace them. By itself a form changes only in the
 * turn of a reply, so what differs before the next one is his doing.
 */
export function ownChangesMixin(parts: KeptPart[]) {
  const own = new Set<string>()
  let isEditable = () => false
  /** As the form has left them itself; nothing while it is at work. */
  let left: ReturnType<typeof textsOf> | undefined
  let turns = 0

  /** By name; one that is changed by key with its piece too. */
  function changed() {
    const now = left && textsOf(parts)
    for (const name of new Set([...left?.keys() ?? [], ...now?.keys() ?? []])) {
      if (left!.get(name) !== now!.get(name)) own.add(name).add(name.split(' ')[0]!)
    }
    return own
  }

  /** What follows at once is the form's doing. A timer would end too late: he may have tapped before it. */
  async function pause() {
    changed()
    left = undefined
    const turn = ++turns
    for (let step = 0; step < mostSteps; step++) await undefined
    if (turn === turns && isEditable()) left = textsOf(parts)
  }
  beforeReplies.add(pause)
  onScopeDispose(() => beforeReplies.delete(pause), true)

  return {
    watchFrom(isLoaded: () => boolean) {
      isEditable = isLoaded
      // Some forms wait no longer for a late reply, and show in the turn of a timer.
      watch(isLoaded, pause, { flush: 'sync' })
    },
    changed,
    pause,
  }
}
