import type { AveragePrice, RateInfo } from '../../../src/common/endpoints/hotel/rooms'
import type { Quote } from './quotes'
import { rateInfoOf } from './roomViews'

const memberDiscount = 1

/** The price holds the taxes; with breakfast, the hotel collects more at its desk. */
export function averagePriceOf({ price, rate, has }: Quote): AveragePrice {
  const share = (percent: number) => Math.round(price * percent / 100)
  const [taxAndFee, saleTax, serviceFee] = [share(7), share(3), share(2)]
  const [resortFee, mandatoryTax] = [share(5), share(1)]
  return {
    roomExclusive: price - taxAndFee - saleTax - serviceFee,
    taxAndFee,
    saleTax,
    serviceFee,
    inclusive: price,
    ...(rate.breakfasts > 0 || has('collects fees')) && { resortFee, mandatoryTax, propertyCollectFee: resortFee + mandatoryTax },
  }
}

/** A rate as the service for hotels abroad tells it. */
export function abroadRateOf(quote: Quote): RateInfo {
  const rate = rateInfoOf(quote)
  return {
    ...rate,
    RuleInfos: rate.RuleInfos?.map(({ ruleInfoDetails, ...rule }) => ({ ...rule, RuleInfoDetails: ruleInfoDetails })),
    InstantConfirmationDec: undefined,
    IsInstantConfirmationDesc: '30分钟内确认',
    avgPrice: averagePriceOf(quote),
    priceType: quote.rate.isAgreement ? memberDiscount : undefined,
    promotions: quote.rate.breakfasts > 1 ? ['免费无线网络', '入住当日赠送欢迎饮品'] : [],
  }
}
