import { filled } from '@/common/endpoint'
import type { HotelOrderPrice, HotelPriceLine } from '@/common/endpoints/hotel/order'
import type { CostDetail, CostGroup, FeeItem } from '@/common/endpoints/orders/costs'

type Amount = number | string

export interface FeeRow {
  name: string
  count?: Amount
  night?: string
  price?: Amount
  /** Shown as it stands, in the place of the three above. */
  value?: string
  description?: string
  /** 1: paid with `point` points. */
  itemType?: number
  point?: number
}

export interface FeeSection {
  typeName?: string
  total?: Amount
  description?: string
  items?: FeeRow[]
}

/** What the popup "费用明细" of the second generation shows. */
export interface FeeDetail {
  total?: Amount
  priceTypeName?: string
  priceValue?: Amount
  description?: string
  prices?: FeeRow[]
  insuranceInfo?: FeeSection
  pack?: FeeSection
  insurance?: FeeSection
  insuranceExpense?: FeeSection
  change?: FeeSection
  refund?: FeeSection
  points?: FeeSection
  coupon?: FeeSection
}

/** Of each type, only the first group counts. */
const finder = <Group extends { OrderPriceType?: number }>(groups?: Group[]) => (type: number) =>
  groups?.find(({ OrderPriceType }) => Number(OrderPriceType) === type)

/** Of an international stay. */
export function parsePriceDetailList(list: FeeItem[] = []): FeeDetail {
  function section(type: number): FeeSection {
    const item = list.find(({ Type }) => Type === type)
    if (!item) return {}
    // A further sum without lines is a line itself, or else nobody reads what the hotel will collect.
    const isLine = type !== 20 && /[1-9]/.test(item.Value ?? '')
    const items = (filled(item.SubList) ?? (isLine ? [item] : [])).map(({ Name = '', Value, Description }) =>
      ({ name: Name, value: Value?.replaceAll('¥', '￥'), description: Description }))
    return { typeName: item.Name, total: item.Value?.replace('¥', ''), description: item.Description, items }
  }
  const { typeName, total, description, items } = section(20)
  const main = { priceTypeName: typeName, priceValue: total, description, prices: items ?? [] }
  return { total: section(10).total ?? 0, ...main, pack: section(40), coupon: section(80) }
}

export function initHotelFeeDetail({ PriceTypeList, TotalPrice }: Partial<HotelOrderPrice>): FeeDetail {
  const group = finder(PriceTypeList)
  const row = ({ Name, Price }: HotelPriceLine): FeeRow => ({ name: Name, count: 1, price: Price?.[1] })
  const section = (type: number, typeName: string, asRow = row) => ({ typeName, items: group(type)?.List?.map(asRow) })

  const rooms = group(100)
  const prices = (rooms?.List ?? []).map(({ Name, RoomAmount, RoomNight, RoomPrice }): FeeRow =>
    ({ name: Name ?? '', count: `${RoomAmount ?? 0}间`, night: `${RoomNight ?? 0}晚`, price: RoomPrice ?? 0 }))
  if (Number(rooms?.ServicePrice)) prices.push({ name: '含Norvant服务费', value: `￥${rooms!.ServicePrice}` })

  return {
    total: TotalPrice?.[2],
    priceTypeName: rooms?.OrderPriceTypeName,
    priceValue: rooms?.Price?.[1],
    prices,
    pack: section(301, '增值礼包'),
    insuranceExpense: { ...section(310, '保险费用'), total: group(310)?.Price?.[1] || 0 },
    coupon: section(400, '优惠'),
    points: section(500, '积分', line => ({ ...row(line), itemType: Number(line.Price?.[0] === ''), point: line.PointsUse })),
  }
}

/** Where a product's cost groups go in the popup, by their type. */
const ticketLayouts = {
  train: { main: 120, sections: { pack: 301, insuranceInfo: 310, change: 320, coupon: 400 }, showsSums: true },
  flight: { main: 130, sections: { pack: 301, insurance: 310, change: 320, refund: 350, coupon: 400 }, showsSums: false },
}

const ticketFeeDetail = (product: keyof typeof ticketLayouts) => (costDetail?: Partial<CostDetail>): FeeDetail => {
  const { main, sections, showsSums } = ticketLayouts[product]
  const group = finder(costDetail?.ProductCostList)
  const rows = (costs?: CostGroup) =>
    costs?.ProductCostDetailList?.map(({ Name, Nums, Price }): FeeRow => ({ name: Name ?? '', count: Nums ?? 0, price: Price ?? 0 })) ?? []
  const section = (type: number): FeeSection =>
    ({ typeName: group(type)?.Title, total: (showsSums && group(type)?.TotalPrice) || 0, items: rows(group(type)) })

  const points = group(500)?.ProductCostDetailList?.map(({ Name, Price, PointsUse, Type }): FeeRow =>
    ({ name: Name, count: 1, price: Price, point: PointsUse, itemType: Number(Type === '积分') }))
  return {
    total: costDetail?.TotalPrice,
    priceTypeName: group(main)?.Title,
    priceValue: group(main)?.TotalPrice,
    prices: rows(group(main)),
    ...Object.fromEntries(Object.entries(sections).map(([name, type]) => [name, section(type)])),
    points: { ...section(500), typeName: '积分', items: points },
  }
}

/** Serves rides too. */
export const initTrainFeeDetail = ticketFeeDetail('train')
export const initFlightFee = ticketFeeDetail('flight')
