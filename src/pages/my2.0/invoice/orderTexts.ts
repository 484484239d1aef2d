import { dateHelper, timesWithWords } from '@/common/calendar/date'
import type { SettlementOrder } from '@/common/endpoints/invoices/settlement'
import { productTypeConfig } from '@/common/products'

const { hotel, flight, train, car, takeout } = productTypeConfig

export function timeFormat({ productType, departureTime: from, arrivalTime: to }: SettlementOrder) {
  const format = 'MM-DD HH:mm'
  switch (productType) {
    case hotel: return [from, to].map(day => dateHelper.formatDateTime(day, 'MM-DD')).filter(Boolean).join('至')
    case flight: return timesWithWords(format, [from, '起飞'], [to, '抵达'])
    case train: case car: return timesWithWords(format, [from, '出发'], [to, '到达'])
    case takeout: return timesWithWords(format, [to, '送达'])
    default: return ''
  }
}

const travellerLabels = { [hotel]: '出行人', [flight]: '出行人', [train]: '出行人', [car]: '乘车人', [takeout]: '订餐人' }

export const travellerLine = ({ productType, travelNames }: SettlementOrder) =>
  `${travellerLabels[productType] ?? ''}：${travelNames?.join('、') ?? ''}`

export const productLine = ({ productType, roomNum, productName = '', priceName }: SettlementOrder) =>
  `${productType === hotel && roomNum ? `${roomNum}间 ` : ''}${productName}${priceName ? `(${priceName})` : ''}`
