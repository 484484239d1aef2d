import type { AveragePrice, RuleInfo } from '@/common/endpoints/hotel/rooms'
import type { Rate } from '@/common/hotel/rooms'

const hasPromotion = (rate: Rate) =>
  !!(rate.CouponServiceDesc || (rate.IsShowSpecialPrice && Number(rate.DiscountsPrice) > 0) || rate.PriceTag)

/** In which of its three lines the recommended rate shows its price and its promotions. */
export function recommendedLines(rate: Rate) {
  const hasTags = !!(rate.PolicyTags?.length || rate.TicketType)
  const hasExtraPoints = Number(rate.ExtraBonusPointsAmount) > 0
  const isPromoted = hasPromotion(rate)
  const places = hasExtraPoints
    ? { price: isPromoted ? 'points' : 'last', coupons: 'last' }
    // Without a line of tags the price would be lost.
    : { price: hasTags && (isPromoted || !rate.BonusPointsAmount) ? 'tags' : 'points', coupons: 'points' }
  return { hasTags, hasExtraPoints, price: places.price, coupons: isPromoted ? places.coupons : undefined }
}

/** What the sheet of a rate's service policy lists. */
export function servicePolicyOf({ RuleInfos, IsInstantConfirmationDesc, promotions }: Rate, isInternational: boolean): RuleInfo[] {
  const rule = (Head: string, Content: string[]) => [{ Head, ruleInfoDetails: [{ Content }] }]
  return [
    ...RuleInfos ?? [],
    ...IsInstantConfirmationDesc ? rule('非立即确认', [`${IsInstantConfirmationDesc}订单`]) : [],
    ...isInternational && promotions?.length ? rule('促销福利', promotions.map((text, index) => `${index + 1}. ${text}`)) : [],
  ]
}

/** The parts of a price that are set: those that it holds, and those that the hotel collects. */
export function costLinesOf(price: AveragePrice) {
  const set = (lines: Record<string, number | undefined>) => Object.entries(lines).filter(([, amount]) => Number(amount))
  return {
    included: set({ 销售税: price.saleTax, 酒店附加费用: price.hotelTax, Norvant服务费: price.serviceFee }),
    extra: set({ 额外费用: price.mandatoryFee, 度假费用: price.resortFee, 额外税款: price.mandatoryTax }),
  }
}
