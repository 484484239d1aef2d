import type { CarOffer, CarPrices, CarTypeGroup } from '@/common/endpoints/car/prices'
import { sumYuan, toFen } from '@/common/utils/money'
import { offersOf } from '@/mixins/car/ride'

export const insuranceShowTypes = { none: 1, optional: 2, preselected: 3, required: 4, gift: 5 }
const noLimit = -1

const topOf = ({ CarPrice, CarMaxPrice = 0 }: CarOffer) => Math.max(CarPrice, CarMaxPrice)
/** What the enterprise pays at most. */
const limitOf = ({ ExpendPrice = noLimit }: CarPrices) => Number(ExpendPrice)
const range = (low: string | number, high: string | number) => low === high ? `${low}` : `${low}~${high}`
const yuan = (amount: number) => Number.isInteger(amount) ? `${amount}` : amount.toFixed(2)

export const selectedIn = (type: CarTypeGroup) => offersOf(type).filter(offer => offer.IsSelected)
export const isAllSelected = (type: CarTypeGroup) => !!selectedIn(type).length && offersOf(type).every(offer => offer.IsSelected)
export const offerPrice = (offer: CarOffer) => range(Number(offer.CarPrice), topOf(offer))

/** The range of what is chosen of a car type, else the service's. */
export function chipPrice(type: CarTypeGroup) {
  const chosen = selectedIn(type)
  if (!chosen.length) return type.PriceIntervalDesc ?? ''
  return range(Math.min(...chosen.map(offer => offer.CarPrice)), Math.max(...chosen.map(topOf)))
}

/** Toggles one offer, or the whole type. */
export function setPriceCheckedByCarType(type: CarTypeGroup, one?: CarOffer) {
  if (!type.IsCanSelected) return
  const target = one ? !one.IsSelected : !isAllSelected(type)
  for (const offer of one ? [one] : offersOf(type)) if (offer.IsCanSelected) offer.IsSelected = target
}

/** Takes away the offers that the enterprise's amount no longer covers with the fee on top. */
export function barForInsurance(prices: CarPrices, fee: number) {
  const limit = limitOf(prices)
  if (prices.IsCanSelfPay || limit === noLimit) return
  for (const offer of (prices.PriceList ?? []).flatMap(offersOf)) {
    if (offer.IsCanSelected && sumYuan(topOf(offer), fee) > limit) offer.IsCanSelected = offer.IsSelected = false
  }
}

export function cancelCheckedInsurance(prices: CarPrices) {
  const limit = limitOf(prices)
  for (const offer of (prices.PriceList ?? []).filter(type => type.IsLimit).flatMap(offersOf)) {
    if (prices.IsCanSelfPay || limit === noLimit || topOf(offer) <= limit) offer.IsCanSelected = true
  }
}

/** What the chosen offers come to. */
export function summaryOf(prices: CarPrices, { isInsured = false, onlyChoosable = false } = {}) {
  const { PriceList = [], IsCanSelfPay, CouponTips, CarInsurance } = prices
  const limit = limitOf(prices)
  const chosen = PriceList.filter(type => type.IsCanSelected || !onlyChoosable)
    .flatMap(type => selectedIn(type).map(offer => ({ ...offer, CarTypeId: type.CarTypeId })))
  let [cheapest] = chosen
  let dearest: CarOffer | undefined
  let couponTip = CouponTips
  for (const offer of chosen) {
    if (!toFen(cheapest?.CarPrice) || toFen(offer.CarPrice) < toFen(cheapest?.CarPrice)) cheapest = offer
    if (dearest && topOf(offer) <= topOf(dearest)) continue
    dearest = offer
    couponTip = offer.CouponTips || couponTip
  }
  const { Price: fee = 0, BonusPointsUseAmount: feeInPoints = 0 } = isInsured && CarInsurance || {}
  const [minprice, maxprice] = [sumYuan(cheapest?.CarPrice, fee), sumYuan(dearest && topOf(dearest), fee)]
  const shareOf = (price: number) => price > limit ? sumYuan(price, -limit).toFixed(2) : '0'
  const paysHimself = IsCanSelfPay && limit > noLimit && maxprice > limit
  return {
    checkPriceList: chosen.map(offer =>
      ({ CarTypeId: offer.CarTypeId, Code: offer.Code, Price: offer.CarPrice, PriceMark: offer.PriceMark, MaxPrice: topOf(offer) })),
    estimate: range(yuan(minprice), yuan(maxprice)),
    points: range(sumYuan(cheapest?.BonusPointsUseAmount, feeInPoints), sumYuan(dearest?.MaxBonusPointsUseAmount, feeInPoints)),
    pointsWorth: range(`￥${yuan(minprice)}`, `￥${yuan(maxprice)}`),
    selfPay: paysHimself ? range(shareOf(minprice), shareOf(maxprice)) : '',
    couponTip,
  }
}
