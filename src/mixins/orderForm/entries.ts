import { draft } from '@/kit/draft'
import { currentPage, fire, onHide, onLoad, usePage } from '@/kit/page'
import { changeSettings, GetSettings } from '@/common/settings'
import { pick } from '@/common/utils/pick'
import { passes } from './passes'
import { waitingMixin } from './waiting'

/** When an entry comes back: with the loaded form, after the checks that those entries set off, or only with a picker's choice. */
export const turn = { loaded: 0, checked: 1, picked: 2 }

/** What pickers leave for a form. A form that loads overwrites it. */
const readPicked = () => pick(GetSettings(), [
  'selectedPassengerList', 'hotelPersonData', 'CouponDetail', 'applyData', 'isTirpBack', 'travelTepItem', 'costCenter',
  'FinanceReason', 'travelCost', 'financeProject', 'financeDepItem',
])

interface Entered {
  parts: Record<string, unknown>
  /** Another page lay on the form. */
  isCovered?: boolean
  picked?: ReturnType<typeof readPicked>
}

const verdicts = ['IsCanBook', 'BookMsg', 'Message', 'FormartDesc', 'Pass12306', 'Error12306', 'CheckPhone', 'CheckCodeShowMessage']

/** Travellers without what the checks have said of them. */
export const unjudged = <Traveller extends object>(travellers: Traveller[]) =>
  travellers.map(one => Object.fromEntries(Object.entries(one).filter(([field]) => !verdicts.includes(field))) as Traveller)

/** What the user has entered on an order form comes back after a reload, within a turn in the order of the calls of `keep`. */
export function entriesMixin() {
  const page = usePage()
  const waitUntil = waitingMixin(50)
  const parts: { name: string, read(): unknown, restore(kept: never): unknown, when: number }[] = []
  let waiting: Entered | undefined
  let isOrdered = false

  function keep<Kept>(name: string, read: () => Kept, restore: (kept: NonNullable<Kept>) => unknown, when = turn.loaded) {
    parts.push({ name, read, restore, when })
  }

  /** For fields on which no check depends. */
  function keepFields<Owner extends object>(owner: Owner, fields: (keyof Owner & string)[], when?: number) {
    keep(fields.join(), () => pick(owner, fields), kept => Object.assign(owner, kept), when)
  }

  /** `isSettled`: no reply is still to come that would overwrite an entry. */
  function restoreWhen(isLoaded: () => boolean, isSettled: () => boolean) {
    const entered = (): Entered | undefined => isLoaded()
      ? { parts: Object.fromEntries(parts.map(({ name, read }) => [name, read()])), isCovered: currentPage() !== page }
      : undefined
    const kept = draft('orderForm', () => isOrdered ? undefined : waiting ?? entered())()
    if (kept?.isCovered) kept.picked ??= readPicked()
    waiting = kept

    // Who opens a picker meanwhile chooses anew.
    onHide(() => waiting && currentPage() !== page && Object.assign(waiting, { isCovered: false, picked: undefined }))

    onLoad(async () => {
      if (!kept) return
      const restoreTurn = (now: number) => Promise.all(parts
        .filter(({ name, when }) => when === now && kept.parts[name] != null)
        .map(({ name, restore }) => restore(kept.parts[name] as never)))
      try {
        for (const now of [turn.loaded, turn.checked]) {
          while (!await waitUntil(() => isLoaded() && isSettled()));
          await restoreTurn(now)
        }
        if (!kept.picked || currentPage() !== page) return
        // The form is as the user left it for the picker: now he comes back.
        changeSettings(kept.picked)
        await restoreTurn(turn.picked)
        void fire(page, 'show', undefined)
      }
      finally {
        waiting = undefined
      }
    })
  }

  return {
    keep,
    keepFields,
    restoreWhen,
    /** No order goes out from a form that is about to change. */
    isRestored: () => passes(!waiting, '正在恢复已填写的内容，请稍候'),
    forgetEntries: () => void (isOrdered = true),
  }
}
