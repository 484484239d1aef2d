import { TMCGetHotelOrderDetail } from '@/common/endpoints/approval/orders'
import { productTypeConfig } from '@/common/products'
import { hotelPriceMixin } from '@/mixins/orders/orderDetail2'
import { orderApprovalMixin } from './orderApproval'

/** Both approval pages of a hotel order. Its price does not change, so it is asked for only until it has come. */
export function hotelApprovalMixin() {
  const base = orderApprovalMixin({
    productType: productTypeConfig.hotel,
    detail: TMCGetHotelOrderDetail,
    isShareable: true,
    onRefresh: loadPrice,
  })
  const price = hotelPriceMixin(base.orderParams)

  async function loadPrice(): Promise<void> {
    if (!price.orderPrice.value) await price.orderPrice.load()
  }

  return { ...base, ...price }
}
