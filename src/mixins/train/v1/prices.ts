import type { ModeCharge, TopspeedTicket } from '@/common/endpoints/train/bookingTypes'
import { type FirstFormInfo, type GrabSpeed, perPassenger } from '@/common/endpoints/train/firstForm'
import { sumYuan, timesYuan, toFen } from '@/common/utils/money'

/** A `count` of 0 on a service fee means once for the order. */
interface PriceRow {
  name: string
  price: number
  count: number
}

export interface Purchase {
  count: number
  fare: number
  /** Of a grab; empty while no level is chosen. */
  speed?: Partial<GrabSpeed>
  topspeed?: TopspeedTicket
  charge?: ModeCharge | null
  fee?: FirstFormInfo['ServicePriceModel']
}

export const grabName = ({ GrabSpeedLevelDesc = '快速' }: Partial<GrabSpeed> = {}) => `${GrabSpeedLevelDesc}抢票`

export function getPrice({ count, fare, speed, topspeed, charge, fee }: Purchase) {
  const tickteprice: PriceRow[] = [
    { name: '车票票价', price: fare },
    ...speed ? [{ name: grabName(speed), price: speed.UnitFee }] : [],
    ...topspeed ? [{ name: topspeed.ProductName, price: topspeed.SalsePrice }] : [],
    ...charge ? [{ name: charge.Name, price: charge.Price }] : [],
  ].map(({ name, price }) => ({ name, price: price ?? 0, count }))
  const serverPrice: PriceRow[] = toFen(fee?.ServicePrice) && fee?.ServiceModel && count
    ? [{ name: '预订服务费', price: fee.ServicePrice, count: fee.ServiceModel === perPassenger ? count : 0 }]
    : []
  const total = sumYuan(
    ...tickteprice.map(row => timesYuan(row.price, count)),
    ...serverPrice.map(row => timesYuan(row.price, row.count || 1)),
  )
  return { tickteprice, serverPrice, total }
}
