import { type Availability, type GiftPackage, PriceDetailType, type SupplierCoupon } from '@/common/endpoints/hotel/bookingTypes'
import { type FeeGroup, type FeeLine, type PriceDetail, roomFee } from '@/common/endpoints/orderForm/types'
import { sumYuan, timesYuan } from '@/common/utils/money'

/** What a stay is priced by. */
export interface Bill {
  roomName: string
  unitPrice: number
  rooms: number
  nights: number
  /** When it is ticked. */
  gift?: GiftPackage
  supplierCoupons: SupplierCoupon[]
  isInsured: boolean
}

export const beforeCoupons = ({ unitPrice, rooms, nights, gift }: Bill) => sumYuan(timesYuan(unitPrice, rooms * nights), gift?.SalsePrice)

export const afterCoupons = (bill: Bill, couponPrice = 0) =>
  Math.max(0, sumYuan(beforeCoupons(bill), -couponPrice, ...bill.supplierCoupons.map(({ Amount }) => -Amount)))

/** Abroad the service names the total, as a text: " ￥1,234.00 ". */
export const totalTextAbroad = (fees: Availability['FeeList'] = []) =>
  fees.find(({ Type }) => Type === PriceDetailType.total)?.Value?.replace(/[￥¥\s]/g, '')

export const totalAbroad = (fees: Availability['FeeList']) => sumYuan(totalTextAbroad(fees)?.replaceAll(',', ''))

const once = (Title: string, UnitPrice = 0): FeeLine => ({ Title, Quantity: 1, UnitPrice })

export function expenseDetails(bill: Bill, coupon?: { name: string, price: number }): PriceDetail {
  const { roomName, unitPrice, rooms, nights, gift, supplierCoupons, isInsured } = bill
  const discounts = [...coupon ? [once(coupon.name, -coupon.price)] : [], ...supplierCoupons.map(({ Name, Amount }) => once(Name, -Amount))]
  const groups: FeeGroup[] = [
    { Title: '房费', FeeType: roomFee, SubFeeLDetailist: [{ Title: roomName, Quantity: rooms, Days: nights, UnitPrice: unitPrice }] },
    { Title: gift?.ProductName ?? '', SubFeeLDetailist: gift ? [once(gift.ProductName, gift.SalsePrice)] : [] },
    { Title: '优惠', SubFeeLDetailist: discounts },
    { Title: '保险费用', SubFeeLDetailist: isInsured ? [once('酒店取消险')] : [] },
  ]
  return { TotalAmount: afterCoupons(bill, coupon?.price), FeeDetailList: groups.filter(group => group.SubFeeLDetailist.length) }
}

/** The points that a recommended rate earns on top. */
export function recommendedPoints(
  rate: { RecommendRuleId?: unknown, ScenarioValue?: string | number, RecommendExtraBonusPointsAmount?: number },
  rooms: number,
) {
  return rate.RecommendRuleId ? Number(rate.ScenarioValue) || 0 : Math.round((rate.RecommendExtraBonusPointsAmount ?? 0) * rooms)
}
