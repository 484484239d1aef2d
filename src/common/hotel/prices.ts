import { dateHelper } from '../calendar/date'
import type { RateInfo } from '../endpoints/hotel/rooms'
import { sumYuan } from '../utils/money'
import type { HotelRow } from './types'

/** Yuan for a room and night. */
type Amount = number | string

interface Discounts {
  /** A text such as "省￥60". */
  SaveMoney?: Amount
  /** Paid back after the stay, and never taken off the price. */
  TravelStandardCashBackPrice?: Amount
  /** The enterprise's reduction. */
  GroupCouponPrice?: Amount
  /** The total of a rate's coupons. */
  NormalCouponsTotal?: Amount
}

/** What the badge under a price tells. */
export function discountBadge({
  SaveMoney = '',
  TravelStandardCashBackPrice = 0,
  GroupCouponPrice = 0,
  NormalCouponsTotal = 0,
}: Discounts) {
  const bonus = sumYuan(TravelStandardCashBackPrice)
  const isReduced = sumYuan(GroupCouponPrice) > 0
  return {
    bonus,
    off: sumYuan(GroupCouponPrice, NormalCouponsTotal),
    saving: bonus ? '' : String(SaveMoney),
    isReduced,
    hasDivider: isReduced && (bonus > 0 || !!SaveMoney),
  }
}

export interface DiscountDetail {
  /** "05月12日-05月14日" */
  date: string
  night: number
  /** Before discounts. */
  roomPrice: number
  discountTotal: number
  /** Part of the total, as are the coupons. */
  GroupCouponPrice: number
  NormalCoupons: { CouponDesc: string, CouponAmount: number, Remark: string }[]
  TravelStandardCashBackPrice: number
}

/** Of a hotel's row, whose only discount is the enterprise's, or of a rate. */
export function discountDetail(priced: HotelRow | RateInfo, [first = '', last = '']: string[]): DiscountDetail {
  const GroupCouponPrice = Number(priced.GroupCouponPrice ?? 0)
  return {
    date: [first, last].map(day => dateHelper.formatDateTime(day, 'MM月DD日')).join('-'),
    night: dateHelper.diffDate(first, last),
    GroupCouponPrice,
    TravelStandardCashBackPrice: Number(priced.TravelStandardCashBackPrice ?? 0),
    ...'PolicyId' in priced
      ? { roomPrice: priceBeforeDiscounts(priced), discountTotal: priced.DiscountsPrice ?? 0, NormalCoupons: priced.NormalCoupons ?? [] }
      : { roomPrice: priced.OrigionMinPrice, discountTotal: GroupCouponPrice, NormalCoupons: [] },
  }
}

export const priceBeforeDiscounts = ({ SalesPrice, MakeDiscountsPrice }: RateInfo) => sumYuan(SalesPrice, MakeDiscountsPrice)

export interface PriceLine {
  name: string
  amount: string
  /** The unit that the amount is for; absent on lines that only itemise the line above. */
  per?: string
  remark?: string
}

const perNight = '每间每晚'
/** An order of several rooms has its discounts only once. */
const oncePerNight = '每晚，每单限一间'

/** The price breakdown, card by card. The saving bonus has its own card, since it is paid after the stay. */
export function priceCards({
  roomPrice,
  discountTotal,
  GroupCouponPrice,
  NormalCoupons,
  TravelStandardCashBackPrice,
}: DiscountDetail): PriceLine[][] {
  const finalPrice = Math.max(0, sumYuan(roomPrice, -discountTotal))
  const cards: PriceLine[][] = [
    [{ name: '房费', per: perNight, amount: `￥${roomPrice}` }],
    discountTotal > 0
      ? [
          { name: '优惠', per: oncePerNight, amount: `-￥${discountTotal}` },
          ...GroupCouponPrice > 0 ? [{ name: '企业立减', amount: `-￥${GroupCouponPrice}` }] : [],
          ...NormalCoupons.map(({ CouponDesc, CouponAmount, Remark }) => ({
            name: CouponDesc,
            amount: `-￥${CouponAmount}`,
            remark: Remark,
          })),
          { name: '优惠后房费', per: oncePerNight, amount: `￥${finalPrice}`, remark: finalPrice ? '' : '房价最低为0元' },
        ]
      : [],
    TravelStandardCashBackPrice > 0 ? [{ name: '节省奖励', per: '离店1天后可领', amount: `￥${TravelStandardCashBackPrice}` }] : [],
  ]
  return cards.filter(({ length }) => length)
}
