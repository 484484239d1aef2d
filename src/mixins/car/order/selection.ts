import type { CarTypeGroup } from '@/common/endpoints/car/prices'
import type { OrderLine } from '@/common/endpoints/car/submit'
import { sumYuan, toFen } from '@/common/utils/money'
import { offersIn } from '../ownChoice'
import { chosenIn, isDidi } from '../ride'

/** What the chosen offers come to. */
export function calculateSelectedPrice(groups: CarTypeGroup[]) {
  const chosen = groups.flatMap(chosenIn)
  const isIncludeDidi = chosen.some(isDidi)
  const isOnlyDidi = isIncludeDidi && chosen.every(isDidi)
  // DiDi's 0 means "no quote".
  const prices = chosen.map(({ CarPrice }) => CarPrice).filter(price => toFen(price) || !isIncludeDidi || isOnlyDidi)
  return {
    isIncludeDidi,
    isOnlyDidi,
    minPrice: prices.length && Math.min(...prices),
    maxPrice: Math.max(0, ...prices),
    checkPriceCount: chosen.length,
    cars: offersIn(groups).map(({ name }) => name).join('、'),
    checkPriceList: groups.flatMap(group => chosenIn(group)
      .map(({ Code, PriceMark, CarSupplier }): OrderLine => ({ CarTypeId: group.CarTypeId, Code, PriceMark, CarSupplier }))),
  }
}

/** "9.5～12.0": what the rider pays above the enterprise's share; empty when that is nothing. */
export function selfPayText(minPrice: number, maxPrice: number, enterprisePay: number) {
  const [least, most] = [minPrice, maxPrice].map(price => Math.round(sumYuan(price, -enterprisePay) * 10) / 10) as [number, number]
  if (most <= 0) return ''
  return (least < 0 ? '0' : least.toFixed(1)) + (most > least ? `～${most.toFixed(1)}` : '')
}

/** One for each car service that is being called. */
export function iconsOf(groups: CarTypeGroup[]) {
  const chosen = groups.flatMap(chosenIn)
  return chosen.filter(offer => offer === chosen.find(({ ShortName }) => ShortName === offer.ShortName)).map(({ Icon }) => Icon)
}

/** "经济型、舒适型及商务型" */
export function carTypesOf(groups: CarTypeGroup[]) {
  const names = [...new Set(groups.filter(group => chosenIn(group).length).map(({ CarType }) => CarType))]
  return [names.slice(0, -1).join('、'), names.at(-1)].filter(Boolean).join('及')
}
