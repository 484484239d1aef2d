import { defineStore } from 'pinia'
import { setter } from './setter'

const state = () => ({
  /** Which guests may be booked; sent back to the service when requesting the guest list. */
  verificationCondition: null as object | null,
})
const set = setter<ReturnType<typeof state>>()

export const useHotelWriteOrderStore = defineStore('hotelWriteOrder', {
  state,
  actions: {
    setVerificationCondition: set('verificationCondition'),
  },
})
