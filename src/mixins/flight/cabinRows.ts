import { isSameId } from '@/common/endpoint'
import type { AddOn, Cabin } from '@/common/endpoints/flight/cabins'
import { toFen } from '@/common/utils/money'

/** `disabled`: a check has found that it cannot be booked. */
export type ListedCabin = Cabin & { disabled?: boolean }

const tabNames = { economy: '经济舱', superEconomy: '超级经济舱', business: '商务/头等舱' }
export type CabinClass = keyof typeof tabNames

export function tabsOf(classes: CabinClass[], cabins: ListedCabin[]) {
  const classOf = ({ CabinLevelEnum, IsSuperCabin }: Cabin): CabinClass =>
    [2, 3].includes(CabinLevelEnum) ? 'business' : IsSuperCabin && classes.includes('superEconomy') ? 'superEconomy' : 'economy'
  return classes.map((type) => {
    const list = cabins.filter(cabin => classOf(cabin) === type)
    return { type, name: tabNames[type], list, price: lowestPrice(list.map(({ SalePrice }) => SalePrice)) }
  })
}

/** A price of 0 is none. */
export const lowestPrice = (prices: number[]) => prices.some(toFen) ? Math.min(...prices.filter(toFen)) : 0

export const getRefundChangePrice = ({ BindSaleProductList }: Cabin) =>
  BindSaleProductList?.find(({ ProductType }) => ProductType === 400)?.SalePrice ?? 0

/** By `ShowFormOfDisplay`. */
const forms: Record<number, 'collapse' | 'tab' | 'visibility' | 'popup'> = { 2: 'collapse', 4: 'tab', 5: 'visibility', 6: 'popup' }

/** The order of a round trip has no field for add-ons. */
export const withoutAddOns = (cabin: ListedCabin): ListedCabin => forms[cabin.ShowFormOfDisplay ?? 0] === 'popup'
  ? { ...cabin, ShowFormOfDisplay: undefined, BundledSaleProductList: undefined, ProductFeature: undefined }
  : cabin

/** One row for each cabin that is not folded, with the folded ones of its group. */
export const rowsOf = (cabins: ListedCabin[]) => cabins.filter(({ IsFold }) => !IsFold).map(cabin => ({
  cabin,
  kind: cabin.IsRecommend || cabin.FlightProductTag === 90 ? 'recommend' as const : forms[cabin.ShowFormOfDisplay ?? 0],
  folded: cabins.filter(({ IsFold, SeatGroupId }) => IsFold && isSameId(SeatGroupId, cabin.SeatGroupId)),
}))

/** Only the tapped product's own exclusions count. */
export function afterAddOnTap(chosen: number[], { ProductType, SelectRelations }: AddOn) {
  if (chosen.includes(ProductType)) return chosen.filter(type => type !== ProductType)
  return [...chosen.filter(type => !SelectRelations?.MutualExclusion?.includes(type)), ProductType]
}
