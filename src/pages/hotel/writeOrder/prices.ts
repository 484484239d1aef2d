import { sumYuan, timesYuan } from '@/common/utils/money'

export interface Charges {
  /** Of a room and a night. */
  price: number
  rooms: number
  nights: number
  serverModel: number
  servicePrice: number
}

/** `serverModel` of a fee for each room and night; any other is charged once. */
export const perRoomNight = 2

export const serviceFeeOf = ({ serverModel, servicePrice, rooms, nights }: Charges) =>
  timesYuan(servicePrice, serverModel === perRoomNight ? rooms * nights : 1)

/** Whether there is an excess is judged after the coupon; how much it is, before. */
export function excessOf({ price, rooms, nights }: Charges, coupon: number, standard?: number) {
  if (standard === undefined) return undefined
  const ExcessAmount = sumYuan(price, -standard)
  const ExcessTotalAmount = timesYuan(ExcessAmount, rooms * nights)
  return ExcessTotalAmount > coupon ? { ExcessAmount, ExcessTotalAmount } : undefined
}
