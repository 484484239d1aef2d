import { defineStore } from 'pinia'

export const useHotelWriteOrderStore = defineStore('hotelWriteOrder', {
  state: () => ({
    /** Which guests may be booked; sent back to the service when requesting the guest list. */
    verificationCondition: null as object | null,
  }),
})
