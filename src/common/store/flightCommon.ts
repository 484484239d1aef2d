import { defineStore } from 'pinia'

export const useFlightCommonStore = defineStore('flightCommon', {
  state: () => ({
    /** Who answers questions about international flights in the online service. */
    internationalAirTicketServiceGroupId: '',
  }),
  actions: {
    setInternationalAirTicketCustomerServiceTeam(id: string) { this.internationalAirTicketServiceGroupId = id },
  },
})
