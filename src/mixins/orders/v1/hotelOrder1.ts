import { GetHotelOrderInfo } from '@/common/endpoints/hotel/orderDetail'
import { productTypeConfig } from '@/common/products'
import { $request } from '@/common/request'

/** How a hotel order's page and its confirmation page load it. */
export const hotelOrderLoading = (toUser?: string) => ({
  productType: productTypeConfig.hotel,
  fetchOrder: (SerialNo: string) => $request({ apiName: GetHotelOrderInfo, params: { SerialNo, toUser }, config: { notNeedAbort: true } }),
})
