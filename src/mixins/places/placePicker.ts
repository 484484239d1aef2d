import { computed, shallowReactive } from 'vue'
import { navigateBack } from '@/kit/page'
import { failureText } from '@/common/refusals'
import { changeSettings, notePick, type Settings } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'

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

/** Leaves a picker with its choice in the settings record. With `cache` 0 that stays as it was, and only who has asked for it hears it. */
export function handBack(change: Partial<Settings>, cache = '1') {
  if (Number(cache) !== 0) {
    changeSettings(change)
    notePick()
  }
  navigateBack()
}
