import { query, type Reply } from '../../endpoint'
import type { PriceDetail } from './types'

interface OfOrder {
  OrderSerialNo: string
}

export const GetHotelOrderPriceDetail = query<OfOrder, Reply<PriceDetail>>('hotel', 'api/hotel/order/GetOrderPriceDetail')
export const GetCostDetailInfo = query<OfOrder, Reply<PriceDetail>>('b2b', 'TrainTicket/GetCostDetailInfo')
export const GetFlightOrderPriceDetail = query<OfOrder, Reply<PriceDetail>>('b2b', 'Flight/GetOrderPriceDetail')
