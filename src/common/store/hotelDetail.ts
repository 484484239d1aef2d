import { defineStore } from 'pinia'

export const useHotelDetailStore = defineStore('hotelDetail', {
  state: () => ({
    /** Nightly prices of a room, for the popup that lists them. */
    avgPrice: null as unknown,
  }),
  actions: {
    setAvgPrice(prices: unknown) { this.avgPrice = prices },
  },
})
