import { asTime } from '@/common/calendar/date'
import type { SettlementOrder } from '@/common/endpoints/invoices/settlement'
import { productTypeConfig } from '@/common/products'

const { hotel, flight, train, car, takeout } = productTypeConfig

export function timeFormat({ productType, departureTime, arrivalTime }: SettlementOrder) {
  const [from, to] = [departureTime, arrivalTime].map(time => asTime(time).format(productType === hotel ? 'MM-DD' : 'MM-DD HH:mm'))
  const overland = `${from}出发 ${to}到达`
  const texts = { [hotel]: `${from}至${to}`, [flight]: `${from}起飞 ${to}抵达`, [train]: overland, [car]: overland, [takeout]: `${to}送达` }
  return texts[productType] ?? ''
}

const travellerLabels = { [hotel]: '出行人', [flight]: '出行人', [train]: '出行人', [car]: '乘车人', [takeout]: '订餐人' }

export const travellerLine = ({ productType, travelNames }: SettlementOrder) =>
  `${travellerLabels[productType] ?? ''}：${travelNames?.join('、') ?? ''}`

export const productLine = ({ productType, roomNum, productName, priceName }: SettlementOrder) =>
  `${productType === hotel && roomNum ? `${roomNum}间 ` : ''}${productName}${priceName ? `(${priceName})` : ''}`
