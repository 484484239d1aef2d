import { computed } from 'vue'
import { dateHelper, timeSpan } from '@/common/calendar/date'
import { GetOrderList, type OrderedProduct, type OrderEntry } from '@/common/endpoints/orders/list'
import { productTypeConfig } from '@/common/products'
import { succeeded } from '@/common/refusals'
import { askForMember } from '@/common/request'
import { type RecentOrder, useHomeStore } from '@/common/store/home'
import { sumYuan } from '@/common/utils/money'
import { knownMixin } from '@/mixins/common/known'

const { hotel, car } = productTypeConfig

/** The member's three most recent orders. Those that the last home has shown stand until the answer. */
export function homeOrders() {
  const home = useHomeStore()
  const orders = knownMixin(async () => {
    const params = { SearchOrderType: 4, ProductType: 0, SourcePage: 1, Page: { Index: 1, Size: 3 } }
    const { Data } = succeeded(await askForMember(GetOrderList, params))
    home.setHome({ orderList: (Data.OrderList ?? []).map(asShown) })
  })

  return {
    orderList: computed(() => home.orderList ?? []),
    orderLoaded: computed(() => !!home.orderList),
    orderFailure: computed(() => home.orderList ? undefined : orders.failure),
    getOrderList: orders.load,
  }
}

function asShown({ OrderPrice, ProductInfos, ...order }: OrderEntry): RecentOrder {
  return {
    ...order,
    OrderPrice: String(order.ProductType === car ? OrderPrice : sumYuan(OrderPrice)),
    ProductInfos: ProductInfos?.map(product => ({ ...product, date: timeOf(order.ProductType, product) })),
  }
}

/** "12-01 22:00 至 12-02 01:30"; the arrival's date is left out on the same day. */
function timeOf(productType: number, { DepartureDate, ArrivalDate }: OrderedProduct): string {
  const { formatDateTime, diffDate } = dateHelper
  const day = 'MM-DD'
  const time = 'MM-DD HH:mm'
  if (productType === car || !ArrivalDate) return formatDateTime(DepartureDate, time)
  if (productType === hotel) return timeSpan(formatDateTime(DepartureDate, day), formatDateTime(ArrivalDate, day))
  const arrivalFormat = diffDate(DepartureDate, ArrivalDate) ? time : 'HH:mm'
  return timeSpan(formatDateTime(DepartureDate, time), formatDateTime(ArrivalDate, arrivalFormat))
}
