import { watch } from 'vue'
import type { UpgradeRoom } from '@/common/endpoints/hotel/bookingTypes'
import { sumYuan } from '@/common/utils/money'
import type { HotelOrder } from './hotelOrder'

interface Offer {
  upgradeRoom: UpgradeRoom | null
  diffPrice: number
}

/** Tells the order which room is booked, and keeps the offer's prices true: either room's can change. */
export function followUpgradePrice(order: HotelOrder, offer: Offer, isBooked: () => boolean) {
  let plainPrice = 0

  watch(() => order.unitPrice, (price) => {
    if (isBooked()) offer.upgradeRoom!.SalesPrice = price
    else plainPrice = price
    if (offer.upgradeRoom) offer.diffPrice = sumYuan(offer.upgradeRoom.SalesPrice, -plainPrice)
  }, { flush: 'sync' })
  watch(isBooked, isNow => (order.upgrade = isNow ? offer.upgradeRoom! : undefined), { flush: 'sync' })
}
