import { ref } from 'vue'
import { draft, draftOf, restoresUntil } from '@/kit/draft'
import { onLoad, onShow, type OpenPage, pages, usePage } from '@/kit/page'
import { isSameId } from '@/common/endpoint'
import { Toast } from '@/common/feedback'
import { fixSearch } from '@/common/trip'
import { pick } from '@/common/utils/pick'
import { type KeptPart, ownChangesMixin, pieceOf, verdicts } from './ownChanges'
import { passes } from './passes'
import { waitingMixin } from './waiting'

/** When an entry comes back: before the others, with the loaded form, or after the checks that it sets off. */
export const turn = { first: 0, loaded: 1, checked: 2 }

/** What `restore` gives while the choices have not loaded: the entry waits for `restoreLate`. */
export const notYet = Symbol('notYet')

interface Entered {
  parts: Record<string, unknown>
  /** Those that are the user's own; the others stand as the service has set them. */
  own?: string[]
  /** From the form of another trip. */
  isTakenOver?: boolean
}

/** Travellers without what the checks have said of them. */
export const unjudged = <Traveller extends object>(travellers: Traveller[]) =>
  travellers.map(one => Object.fromEntries(Object.entries(one).filter(([field]) => !verdicts.includes(field))) as Traveller)

/** Names what he has ticked and can't have here. */
export function lostOf(chosen: Record<number, string>, offered: { InsuranceId: number }[]) {
  const isLost = ([id, name]: [string, string]) => name && offered.every(({ InsuranceId }) => !isSameId(InsuranceId, id))
  return Object.entries(chosen).filter(isLost).map(([, name]) => name).join('、') || undefined
}

interface Part extends KeptPart {
  restore(kept: never, isTakenOver: boolean): unknown
  when: number
}

/** The form in which the user looks for another train, flight or room, and what the form that he opens for it begins with. */
let left: { form: OpenPage, parts: string, isReplaced: boolean } | undefined
const leftDraft = 'forAnother'

/** What the user has entered on an order form comes back after a reload, within a turn in the order of the calls of `keep`. */
export function entriesMixin() {
  const page = usePage()
  fixSearch()
  const waitUntil = waitingMixin(50)
  const parts: Part[] = []
  const own = ownChangesMixin(parts)
  /** Before the reload. */
  let ownBefore = new Set<string>()
  function ownParts() {
    const changed = own.changed()
    return parts.map(({ name }) => name).filter(name => ownBefore.has(name) || changed.has(name))
  }
  const late = new Map<string, unknown>()
  let isTakenOver = false
  let waiting: Entered | undefined
  const isRestoring = ref(false)
  let isOrdered = false

  /**
   * One part for what belongs together: whatever part he changes before the entries are back is restored as he has it then.
   * `isTakenOver`: from the form of another trip. `restore` gives the name of what cannot be had any more.
   */
  function keep<Kept>(
    name: string,
    read: () => Kept,
    restore: (kept: NonNullable<Kept>, isTakenOver: boolean) => unknown,
    when = turn.loaded,
    isByKey = false,
  ) {
    parts.push({ name, read, restore, when, isByKey })
  }

  /** For fields on which no check depends, and which are chosen together. */
  function keepFields<Owner extends object>(owner: Owner, fields: (keyof Owner & string)[], when?: number) {
    keep(fields.join(), () => pick(owner, fields), kept => Object.assign(owner, kept), when)
  }

  const read = () => Object.fromEntries(parts.map(({ name, read }) => [name, read() ?? late.get(name)]))

  /** Another reload may come before it is back: until then what was kept counts. */
  async function restorePart({ name, restore }: Part, kept: unknown) {
    late.set(name, kept)
    const outcome = await restore(kept as never, isTakenOver)
    if (outcome === notYet) return outcome
    late.delete(name)
    if (ownBefore.has(name)) own.changed().add(name)
    return outcome
  }

  /** What he has changed since is newer than what was kept. */
  function newest(kept: Entered['parts']) {
    const changed = own.changed()
    return Object.fromEntries(parts.map(({ name, read, isByKey }) => {
      if (!changed.has(name)) return [name, kept[name]]
      const now = read()
      if (!isByKey) return [name, now]
      const [before, since] = [kept[name] ?? {}, now] as Record<string, unknown>[]
      const keys = Object.keys({ ...before, ...since })
      return [name, Object.fromEntries(keys.map(key => [key, (changed.has(pieceOf(name, key)) ? since : before)![key]]))]
    }))
  }

  /** Once the choices have loaded at last, unless the user has chosen anew. */
  function restoreLate(name: string) {
    const part = late.has(name) && parts.find(part => part.name === name)
    if (part) void restorePart(part, late.get(name))
  }

  /**
   * Before the way to another train, flight or room leads out of the form: the form at its end takes over what the user has entered, but
   * for these parts, which belong to this one. `isReplaced`: that form takes the place of this one.
   */
  function bookAnother(without: string[] = [], isReplaced = false) {
    const entries = waiting ? newest(waiting.parts) : read()
    const names = ownParts().filter(name => !without.includes(name))
    left = { form: page, parts: JSON.stringify(pick(entries, names)), isReplaced }
  }

  function takeOver(): Entered | undefined {
    const before = pages.filter(other => other !== page && other.route === page.route)
    const own = left && (left.isReplaced || before.includes(left.form)) ? left.parts : undefined
    if (left?.isReplaced) left = undefined
    // The way may have led over a reload.
    const found = own ?? before.map(form => draftOf<string>(form, leftDraft)).findLast(Boolean)
    if (!found) return
    const parts = JSON.parse(found)
    return { parts, own: Object.keys(parts), isTakenOver: true }
  }

  /** `isSettled`: no reply is still to come that would overwrite an entry. */
  function restoreWhen(isLoaded: () => boolean, isSettled: () => boolean) {
    const entered = (): Entered | undefined => isLoaded()
      ? { parts: read(), own: ownParts() }
      : undefined
    draft(leftDraft, () => left?.form === page ? left.parts : undefined)()
    const unsent = () => waiting ? { ...waiting, parts: newest(waiting.parts), own: ownParts() } : entered()
    const kept = draft('orderForm', () => isOrdered ? undefined : unsent())() ?? takeOver()
    waiting = kept
    isTakenOver = !!kept?.isTakenOver
    ownBefore = new Set(kept?.own)
    isRestoring.value = !!kept
    let restored = () => {}
    if (kept) restoresUntil(new Promise<void>(resolve => (restored = resolve)))

    onShow(() => void (left?.form === page && (left = undefined)))

    own.watchFrom(isLoaded)

    onLoad(async () => {
      if (!kept) return
      function restoreTurn(now: number) {
        const entries = newest(kept!.parts)
        void own.pause()
        return Promise.all(parts
          .filter(({ name, when }) => when === now && entries[name] != null)
          .map(part => restorePart(part, entries[part.name])))
      }
      const lost: unknown[] = []
      try {
        for (const now of [turn.first, turn.loaded, turn.checked]) {
          while (!await waitUntil(() => isLoaded() && isSettled()));
          lost.push(...await restoreTurn(now))
        }
        const names = lost.filter(name => typeof name === 'string')
        if (names.length) Toast(`${names.join('、')}不适用于本次预订，请重新选择`)
      }
      finally {
        waiting = undefined
        isRestoring.value = false
        // What he has chosen meanwhile is his own.
        void own.pause().then(restored)
      }
    })
  }

  return {
    keep,
    keepFields,
    restoreLate,
    restoreWhen,
    bookAnother,
    isRestoring: () => isRestoring.value,
    /** Whether a reply has to leave this part as it is. */
    isOwn: (name: string) => own.changed().has(name),
    /** No order goes out from a form that is about to change. */
    isRestored: () => passes(!waiting, '正在恢复已填写的内容，请稍候'),
    forgetEntries() {
      isOrdered = true
      left = undefined
    },
  }
}
