import { type FeeGroup, type FeeLine, type PriceDetail, pointsFee, roomFee } from '@/common/endpoints/orderForm/types'
import { priceText, toFen } from '@/common/utils/money'

function amountText({ FeeType }: FeeGroup, { UnitPrice, Quantity, Days, Ext }: FeeLine, hidesFree: boolean) {
  if (FeeType === pointsFee) return `${Ext ? `${Ext}分` : ''} (${priceText(UnitPrice)})`
  if (hidesFree && !toFen(UnitPrice)) return ''
  const counts = FeeType === roomFee ? [Days && `${Days}晚`, `${Quantity ?? 0}间`] : [Days, Quantity]
  return [...counts, priceText(UnitPrice)].filter(Boolean).join('×')
}

/** The groups of a price detail as they are read; those without lines are left out. */
export const feeGroups = ({ FeeDetailList }: PriceDetail, hidesFree = false) => (FeeDetailList ?? [])
  .filter(({ SubFeeLDetailist }) => SubFeeLDetailist?.length)
  .map(({ SubFeeLDetailist = [], ...group }) => ({
    title: group.Title,
    total: toFen(group.TotalAmount) && group.FeeType !== pointsFee ? `共 ${priceText(group.TotalAmount)}` : '',
    lines: SubFeeLDetailist.map(line => ({ title: line.Title, amount: amountText(group, line, hidesFree) })),
  }))

/** Who pays which part; nothing while the traveller pays none. */
export function sharesText({ AmountOfPersonal, AmountOfCompany }: PriceDetail) {
  if (toFen(AmountOfPersonal) <= 0) return ''
  const company = toFen(AmountOfCompany) > 0 ? `企业支付: ${priceText(AmountOfCompany)}, ` : ''
  return `(${company}个人支付: ${priceText(AmountOfPersonal)})`
}
