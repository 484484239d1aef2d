import { query, type Reply } from '../../endpoint'
import type { PriceDetail } from './types'

interface OfOrder {
  OrderSerialNo: string
}

export const hotelOrderPriceDetail = query<OfOrder, Reply<PriceDetail>>('hotel', 'api/hotel/order/GetOrderPriceDetail')
export const trainCostDetailInfo = query<OfOrder, Reply<PriceDetail>>('b2b', 'TrainTicket/GetCostDetailInfo')
export const flightOrderPriceDetail = query<OfOrder, Reply<PriceDetail>>('b2b', 'Flight/GetOrderPriceDetail')
