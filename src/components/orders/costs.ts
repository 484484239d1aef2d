import { gift } from '@/kit/draft'
import type { HotelOrderPrice } from '@/common/endpoints/hotel/order'
import type { CostDetail } from '@/common/endpoints/orders/costs'

interface CostLine {
  name: string
  rule?: string
  price?: string
  /** For how many persons, when the price is for one. */
  persons?: number
}

export interface Costs {
  groups: { title: string, lines: CostLine[] }[]
  total?: string
  /** Who pays which part. */
  shares?: string
}

/** What the page "费用明细" shows. */
export const shownCosts = gift<Costs>('costs')

export const ticketCosts = ({ ProductCostList = [], TotalPrice }: Partial<CostDetail> = {}): Costs => ({
  groups: ProductCostList.map(({ Title, ProductCostDetailList = [] }) => ({
    title: Title,
    lines: ProductCostDetailList.map(({ Name, Price, Nums }) => ({ name: Name, price: Price, persons: Nums })),
  })),
  total: TotalPrice,
})

export const hotelCosts = ({ PriceTypeList = [], TotalPrice, SharePaymentInfos }: Partial<HotelOrderPrice> = {}): Costs => ({
  groups: PriceTypeList.map(({ Name, List = [] }) => ({
    title: Name,
    lines: List.map(({ Name, Rule, Price }) => ({ name: Name, rule: Rule, price: Price?.[1] })),
  })),
  total: TotalPrice?.[2],
  shares: SharePaymentInfos?.map(text => text.replace('&yen;', '￥')).join('，'),
})
