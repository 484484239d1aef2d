import type { Endpoint } from '@/common/endpoint'
import { GetFlightOrderDetailV2 } from '@/common/endpoints/flight/order'
import { GetHotelOrderInfo } from '@/common/endpoints/hotel/orderDetail'
import type { OrderFields } from '@/common/endpoints/orders/detail'
import type { PayableKey } from '@/common/endpoints/payment/pay'
import { GetTrainOrderDetailV2 } from '@/common/endpoints/train/order'
import { productTypeConfig } from '@/common/products'
import { ask, GetResultState } from '@/common/request'

const { hotel, flight, train } = productTypeConfig
/** The newest details are those of orders at home only. */
const details: Partial<Record<number, Endpoint<{ SerialNo: string }, OrderFields>>> = {
  [hotel]: GetHotelOrderInfo,
  [flight]: GetFlightOrderDetailV2,
  [train]: GetTrainOrderDetailV2,
}
const payButton = 100

/**
 * Whether what the service still names a sum for is unpaid. It may name that of a paid order too, which itself offers no payment any more.
 * A change or a faster grab has no such offer to go by. Undefined where the order itself was not heard.
 */
export async function isStillDue({ SerialNo = '', ProductType, AdditionalValueAddedProductType }: PayableKey, isChange: boolean) {
  const detail = isChange || AdditionalValueAddedProductType ? undefined : details[Number(ProductType)]
  const reply = detail && await ask(detail, { SerialNo })
  if (detail && !reply) return
  return !GetResultState(reply) || !!reply?.ButtonList?.some(({ Type }) => Number(Type) === payButton)
}
