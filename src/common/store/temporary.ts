import { defineStore } from 'pinia'

/** The online service's chat, asked for once a run. */
export const useTemporaryStore = defineStore('temporary', {
  state: () => ({ appKey: '', defaultGroupId: '' }),
  actions: {
    setAppkey(key: string) { this.appKey = key },
    setDefaultGroupId(id: string) { this.defaultGroupId = id },
  },
})
