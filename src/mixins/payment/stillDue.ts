import type { Endpoint, Reply } from '@/common/endpoint'
import { flightOrderDetailV3 } from '@/common/endpoints/flight/order'
import { hotelOrderDetailForApp } from '@/common/endpoints/hotel/orderDetail'
import type { OrderData, OrderDetailParams } from '@/common/endpoints/orders/detail'
import type { PayableKey } from '@/common/endpoints/payment/pay'
import { trainOrderInfo } from '@/common/endpoints/train/order'
import { productTypeConfig } from '@/common/products'
import { ask, GetResultState } from '@/common/request'

const { hotel, flight, train } = productTypeConfig
const details: Partial<Record<number, Endpoint<OrderDetailParams, Reply<OrderData>>>> = {
  [hotel]: hotelOrderDetailForApp,
  [flight]: flightOrderDetailV3,
  [train]: trainOrderInfo,
}
const payButton = 100

/**
 * Whether what the service still names a sum for is unpaid. It may name that of a paid order too, which itself offers no payment any more.
 * A change or a faster grab has no such offer to go by.
 */
export async function isStillDue({ SerialNo = '', ProductType, AdditionalValueAddedProductType }: PayableKey, isChange: boolean) {
  const detail = isChange || AdditionalValueAddedProductType ? undefined : details[Number(ProductType)]
  const reply = detail && await ask(detail, { OrderSerialNo: SerialNo })
  return !GetResultState(reply) || !!reply?.Data.ButtonList?.some(({ Type }) => Number(Type) === payButton)
}
