import { query, type Reply } from '../../endpoint'

/** A ride that the member has not paid yet. */
export interface UnpaidRide {
  IsNeedShow?: boolean
  OrderSerialNo?: string
  Title?: string
  Note?: string
  ProductName?: string
  OrderTime?: string
  PayPrice?: number
}

export const pressForPaymentApi = query<object, Reply<UnpaidRide | undefined>>('car', 'api/Order/PressForPayment')
