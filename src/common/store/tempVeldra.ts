import { defineStore } from 'pinia'

export const useTempVeldraStore = defineStore('tempVeldra', {
  state: () => ({
    /** The member now works for another of his enterprises: what pages have loaded is out of date. */
    isEnterpriseChange: false,
  }),
  actions: {
    setVeldraProperty({ key, value }: { key: 'isEnterpriseChange', value: boolean }) { this[key] = value },
  },
})
