import { defineStore } from 'pinia'
import type { AveragePrice } from '../endpoints/hotel/rooms'

declare module '@/kit/events' {
  interface PageEvents {
    showRoomCostDetailPopup: { msg: AveragePrice }
  }
}

export const useHotelDetailStore = defineStore('hotelDetail', {
  state: () => ({
    /** Nightly prices of a room, for the popup that lists them. */
    avgPrice: null as AveragePrice | null,
  }),
  actions: {
    setAvgPrice(prices: AveragePrice) { this.avgPrice = prices },
  },
})
