import { computed } from 'vue'
import { GetHotelOrderPriceV2 } from '@/common/endpoints/hotel/order'
import type { HotelOrderInfo } from '@/common/endpoints/hotel/orderDetail'
import type { FeeItem } from '@/common/endpoints/orders/costs'
import type { OrderFields } from '@/common/endpoints/orders/detail'
import { $request } from '@/common/request'
import { knownMixin } from '@/mixins/common/known'
import { initHotelFeeDetail, parsePriceDetailList } from './feeDetail'
import { type OrderPageHost, orderPageMixin } from './orderPage'
import { statusOfFields } from './status'

export interface BookingFacts {
  creater: string
  createPhone: string
  department?: string
  orderNo: string
  createTime?: string
  otherReason?: string
  ContactEmail?: string
}

type Host<Order> = Omit<OrderPageHost<Order>, 'statusOf'> & Partial<Pick<OrderPageHost<Order>, 'statusOf'>>

/** The base of the second generation's details and of the approval pages. */
export function orderDetail2Mixin<Order extends OrderFields>(host: Host<Order>) {
  const base = orderPageMixin<Order>({ statusOf: statusOfFields, ...host })

  const orderDetail = computed((): BookingFacts => {
    // A hotel order has the same in two lists.
    const order: Partial<HotelOrderInfo> = base.resData.value ?? {}
    return {
      creater: order.BookInfo?.[0] || order.Creater || '',
      createPhone: order.BookInfo?.[1] || order.ContactPhone || '',
      department: order.Department,
      orderNo: base.orderNo.value,
      createTime: order.OtherInfo?.[1] || order.CreateTime,
      otherReason: order.OtherReason,
      ContactEmail: order.ContactEmail,
    }
  })

  const TotalBonusPoints = computed(() => Number(base.resData.value?.OrderBonusPointsInfo?.TotalBonusPointsAmount ?? 0))

  return { ...base, orderDetail, TotalBonusPoints }
}

/** A hotel order's price comes by a call of its own. `fees` tells where the order itself carries an international stay's. */
export function hotelPriceMixin(
  order: () => { SerialNo: string, BookerMemberId?: string, TravelBusinessId?: string },
  fees?: () => { IsInternational?: boolean, FeeList?: FeeItem[] },
) {
  const orderPrice = knownMixin(() => $request({ apiName: GetHotelOrderPriceV2, params: order() }))
  const abroad = computed(() => fees?.() ?? orderPrice.value ?? {})
  const shares = computed(() => abroad.value.IsInternational ? undefined : orderPrice.value?.SharePayInfo)

  return {
    orderPrice,
    feeDetail: computed(() => abroad.value.IsInternational
      ? parsePriceDetailList(abroad.value.FeeList)
      : orderPrice.value && initHotelFeeDetail(orderPrice.value)),
    companyPaidAmount: computed(() => shares.value?.CompanyPaidAmount ?? 0),
    personPaidAmount: computed(() => shares.value?.PersonalPaidAmount ?? 0),
  }
}
