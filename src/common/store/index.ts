import { createPinia, defineStore, type PiniaPluginContext } from 'pinia'
import { storage } from '@/kit/storage'
import { deepMerge } from '../utils/deepMerge'

/** These stores outlive the app, together under the key "vuex"; the web-view pages read `common` there. */
const persistedStores = ['common', 'indexCar', 'indexHotel', 'indexTrain', 'flightWriteOrder', 'config']

/** What was open or on its way when the app ended is so no longer. */
const momentary = ['NvPopupShowNum', 'greenPopupShow', 'mapEnlarge', 'requestLoading']

function readSaved(): Record<string, object> {
  try {
    const saved = JSON.parse(storage.get('vuex') ?? '{}', (key, value) => momentary.includes(key) ? undefined : value)
    return saved && typeof saved === 'object' ? saved : {}
  }
  catch {
    return {}
  }
}

/** The central store. State changes only through actions; each is saved as soon as it has run. */
export function createStore() {
  const saved = readSaved()
  return createPinia().use(({ store }: PiniaPluginContext) => {
    if (!persistedStores.includes(store.$id)) return
    if (saved[store.$id]) store.$state = deepMerge(store.$state, saved[store.$id]!)
    store.$onAction(({ after }) => after(() => {
      saved[store.$id] = store.$state
      storage.set('vuex', JSON.stringify(saved))
    }))
  })
}

export const useRootStore = defineStore('root', {
  state: () => ({ loading: false, loadingtext: '加载中...' }),
  actions: {
    /** Shows the loading overlay unless `show` says otherwise. */
    switch_loading(payload?: { show?: boolean, text?: string }) {
      this.loading = payload?.show ?? true
      this.loadingtext = payload?.text || '加载中...'
    },
  },
})

export const $loading = (payload?: { show?: boolean, text?: string }) => useRootStore().switch_loading(payload)
