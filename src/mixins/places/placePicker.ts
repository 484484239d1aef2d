import { computed, shallowReactive } from 'vue'
import { emitEvent } from '@/kit/events'
import { navigateBack } from '@/kit/page'
import { failureText } from '@/common/refusals'
import { GetSettings, SetSettings, type Settings } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'

declare module '@/kit/events' {
  interface PageEvents {
    /** The record, with the choice in it. */
    selectAddressData: Settings
    reloadIndexPageParam: void
  }
}

/** A picker's long lists. They are not watched entry by entry, and can be asked for again after a failure. */
export function placeBook<Hot, Group>(get: () => Promise<{ hot: Hot[], groups: Group[] }>) {
  const book = shallowReactive({ hot: [] as Hot[], groups: [] as Group[], failure: undefined as string | undefined, load })
  async function load(): Promise<void> {
    book.failure = undefined
    Object.assign(book, await get().catch(error => ({ failure: failureText(error) })))
  }
  return book
}

/** The places that the member has chosen, the newest first; `keyId` is the field that no two share. */
export function placeHistory<Place extends object>(type: 'flight' | 'train', keyId: keyof Place & string) {
  const store = useCommonStore()
  return {
    history: computed(() => store.history[type] as Place[]),
    addHistory: (place: Place) => store.addHistory({ type, keyId, data: { ...place } as Record<string, unknown> }),
    clearHistory: () => store.clearHistory(type),
  }
}

/**
 * Leaves a picker with its choice in the settings record. An opener that has asked with `cache` 0 gets the changed record by
 * event instead, and the stored one stays as it was. The older homes reload only when they are told.
 */
export function handBack(change: Partial<Settings>, cache: string | undefined, reloadsHome = false) {
  const settings = { ...GetSettings(), ...change }
  if (cache !== undefined && Number(cache) === 0) emitEvent('selectAddressData', settings)
  else SetSettings(settings)
  if (reloadsHome) setTimeout(() => emitEvent('reloadIndexPageParam'), 50)
  navigateBack()
}
