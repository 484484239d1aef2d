import { filled } from '@/common/endpoint'
import { type Availability, type GiftPackage, PriceDetailType, type SupplierCoupon } from '@/common/endpoints/hotel/bookingTypes'
import { type FeeGroup, type FeeLine, roomFee } from '@/common/endpoints/orderForm/types'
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

/** Abroad the service names every sum, as a text: " ￥1,234.00 ". */
const withoutSign = (value?: string) => value?.replace(/[￥¥\s]/g, '')
const yuanOf = (value?: string) => sumYuan(withoutSign(value)?.replaceAll(',', ''))

/** What the hotel collects itself; nothing where that is 0. */
export function collectedThere(fees: Availability['FeeList'] = []) {
  const value = fees.find(({ Type }) => Type === PriceDetailType.additional)?.Value
  return yuanOf(value) ? value : undefined
}

export const totalTextAbroad = (fees: Availability['FeeList'] = []) =>
  withoutSign(fees.find(({ Type }) => Type === PriceDetailType.total)?.Value)

export const totalAbroad = (fees: Availability['FeeList']) => yuanOf(totalTextAbroad(fees))

export const feeGroupsAbroad = (fees: Availability['FeeList'] = []): FeeGroup[] => fees
  .filter(({ Type, Value, SubList }) => Type !== PriceDetailType.total && (yuanOf(Value) || filled(SubList)))
  .map(({ SubList, ...fee }) => ({
    Title: fee.Name ?? '',
    TotalAmount: yuanOf(fee.Value),
    // One without lines is a line itself, or else nobody reads what the hotel will collect.
    SubFeeLDetailist: (filled(SubList) ?? [fee]).map(({ Name = '', Value }) => ({ Title: Name, UnitPrice: yuanOf(Value) })),
  }))

const once = (Title: string, UnitPrice = 0): FeeLine => ({ Title, Quantity: 1, UnitPrice })

/** The lines behind the total of a stay at home. */
export function feeGroupsAtHome(bill: Bill, coupon?: { name: string, price: number }): FeeGroup[] {
  const { roomName, unitPrice, rooms, nights, gift, supplierCoupons, isInsured } = bill
  const discounts = [...coupon ? [once(coupon.name, -coupon.price)] : [], ...supplierCoupons.map(({ Name, Amount }) => once(Name, -Amount))]
  return [
    { Title: '房费', FeeType: roomFee, SubFeeLDetailist: [{ Title: roomName, Quantity: rooms, Days: nights, UnitPrice: unitPrice }] },
    { Title: gift?.ProductName ?? '', SubFeeLDetailist: gift ? [once(gift.ProductName, gift.SalsePrice)] : [] },
    { Title: '优惠', SubFeeLDetailist: discounts },
    { Title: '保险费用', SubFeeLDetailist: isInsured ? [once('酒店取消险')] : [] },
  ].filter(group => group.SubFeeLDetailist.length)
}

/** The points that a recommended rate earns on top. */
export function recommendedPoints(
  rate: { RecommendRuleId?: unknown, ScenarioValue?: string | number, RecommendExtraBonusPointsAmount?: number },
  rooms: number,
) {
  return rate.RecommendRuleId ? Number(rate.ScenarioValue) || 0 : Math.round((rate.RecommendExtraBonusPointsAmount ?? 0) * rooms)
}
