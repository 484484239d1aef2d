import { defineStore } from 'pinia'

export const useFlightWriteOrderStore = defineStore('flightWriteOrder', {
  state: () => ({
    /** Which certificates the flight takes; goes back to the service with the passenger list's request. */
    verificationCondition: null as { VerificationTips?: string } | null,
  }),
  actions: {
    setVerificationCondition(condition: { VerificationTips?: string } | null) { this.verificationCondition = condition },
  },
})
