import type { FeeGroup, PriceDetail } from '@/common/endpoints/orderForm/types'
import { sumYuan, timesYuan } from '@/common/utils/money'
import type { FeeDetail } from '@/mixins/orders/feeDetail'

function sectionOf(group?: FeeGroup, typeName = group?.Title) {
  const items = (group?.SubFeeLDetailist ?? []).map(({ Title = '', Quantity = 1, UnitPrice }) =>
    ({ name: Title, count: Quantity, price: UnitPrice }))
  return { typeName, items, total: sumYuan(...items.map(({ price, count }) => timesYuan(price, Number(count)))) }
}

/** The order's price in the shape of the older popup. */
export function feeDetailOf({ TotalAmount, FeeDetailList }: Partial<PriceDetail> = {}): FeeDetail {
  const [fares, speedTicket, insurances, coupon] = FeeDetailList ?? []
  const { typeName: priceTypeName, total: priceValue, items: prices } = sectionOf(fares)
  const sections = { pack: sectionOf(speedTicket, '礼包费用'), insuranceInfo: sectionOf(insurances), coupon: sectionOf(coupon) }
  return { total: TotalAmount, priceTypeName, priceValue, prices, ...sections }
}
