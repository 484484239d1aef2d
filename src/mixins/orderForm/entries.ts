import { draft } from '@/kit/draft'
import { onLoad } from '@/kit/page'
import { pick } from '@/common/utils/pick'
import { passes } from './passes'
import { waitingMixin } from './waiting'

/** When an entry comes back: with the loaded form, or after the checks that those first entries have set off. */
export const turn = { loaded: 0, checked: 1 }

const verdicts = ['IsCanBook', 'BookMsg', 'Message', 'FormartDesc', 'Pass12306', 'Error12306', 'CheckPhone', 'CheckCodeShowMessage']

/** Travellers without what the checks have said of them. */
export const unjudged = <Traveller extends object>(travellers: Traveller[]) =>
  travellers.map(one => Object.fromEntries(Object.entries(one).filter(([field]) => !verdicts.includes(field))) as Traveller)

/** What the user has entered on an order form comes back after a reload, within a turn in the order of the calls of `keep`. */
export function entriesMixin() {
  const waitUntil = waitingMixin(50)
  const parts: { name: string, read(): unknown, restore(kept: never): unknown, when: number }[] = []
  let waiting: Record<string, unknown> | undefined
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
    const entered = () => isLoaded() ? Object.fromEntries(parts.map(({ name, read }) => [name, read()])) : undefined
    const take = draft('orderForm', () => isOrdered ? undefined : waiting ?? entered())

    onLoad(async () => {
      const kept = waiting = take()
      if (!kept) return
      try {
        for (const now of Object.values(turn)) {
          while (!await waitUntil(() => isLoaded() && isSettled()));
          const due = parts.filter(({ name, when }) => when === now && kept[name] != null)
          await Promise.all(due.map(({ name, restore }) => restore(kept[name] as never)))
        }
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
