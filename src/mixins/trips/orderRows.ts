import { dateHelper, timeSpan } from '@/common/calendar/date'
import type { OrderedProduct, OrderEntry } from '@/common/endpoints/orders/list'
import { productTypeConfig } from '@/common/products'
import { sumYuan } from '@/common/utils/money'
import { onlyTexts } from './cards'

const { hotel, flight, train, car } = productTypeConfig

function timeOf(productType: number, { DepartureDate, ArrivalDate }: OrderedProduct) {
  const { formatDateTime, diffDate } = dateHelper
  const departure = formatDateTime(DepartureDate, 'MM-DD HH:mm')
  const days = [DepartureDate, ArrivalDate].map(date => formatDateTime(date, 'MM-DD'))
  if (productType === hotel) return { date: timeSpan(...days), corssday: 0 }
  if (productType !== flight && productType !== train) return { date: productType === car ? departure : '', corssday: 0 }
  const date = timeSpan(departure, formatDateTime(ArrivalDate, 'HH:mm'))
  return { date, corssday: diffDate(DepartureDate, ArrivalDate || DepartureDate) || 0 }
}

const tagsOf = (productType: number, { ProductSubType, ProductSubTypeDesc }: OrderedProduct) => onlyTexts(
  productType === train && ProductSubType === 1 && '抢',
  productType === train && ProductSubTypeDesc,
  productType === flight && ProductSubType === 1 && '去',
  productType === flight && ProductSubType === 2 && '返',
  ProductSubType === 3 && '改',
)

/** An order as the order centre shows it. */
export const orderRowOf = ({ OrderPrice, ProductInfos, ...order }: OrderEntry) => ({
  ...order,
  OrderPrice: order.ProductType === car ? OrderPrice : sumYuan(OrderPrice),
  ProductInfos: (ProductInfos ?? []).map(product =>
    ({ ...product, ...timeOf(order.ProductType, product), tags: tagsOf(order.ProductType, product) })),
})

export type OrderRow = ReturnType<typeof orderRowOf>
