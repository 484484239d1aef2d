import { navigateTo, type PageAddress } from '@/kit/page'
import { FetchTicekt } from '@/common/endpoints/car/didi'
import { WaimaiGetDetailUrl } from '@/common/endpoints/meals/takeout'
import type { OrderEntry } from '@/common/endpoints/orders/list'
import { productTypeConfig } from '@/common/products'
import { $request } from '@/common/request'
import { changeSettings, type TripTerms } from '@/common/settings'
import { beginTrip } from '@/common/trip'
import { orderPageOf } from '@/common/travel/orderPageOf'
import { openDidiPage } from '@/mixins/car/order/didiPage'
import { submitMixin } from '@/mixins/common/pageRequests'

type ListedOrder = Pick<OrderEntry, 'ProductType' | 'IsInternational' | 'OrderPayMode' | 'OrderStatus' | 'SupplyType'>
  & { IsTravelBussiness?: number | boolean, OrderSerialNo?: string, BookerMemberId?: string }

const inApp = 2
const didi = 3
const toPay = 30

function openMealPage(webUrl: string) {
  changeSettings({ webUrl })
  navigateTo('/components/commonWebView/index?types=10')
}

/** Opens the detail page for an entry of an order list. `ridePage` shows a ride of our own booking. */
export function orderDetailNavMixin(ridePage: PageAddress = '/pages/car/index/index') {
  const { submit } = submitMixin()

  /** Opens a supplier's pages at the address that the service gives. */
  async function openSupplier(trip: Partial<TripTerms>, open: (address: string) => void, ask: () => Promise<string | undefined>) {
    let address: string | undefined
    const isThere = await submit(async () => {
      address = await ask()
    })
    if (isThere && address) beginTrip(trip, () => open(address!))
  }

  /** `isList` 1 tells the detail page that a list has opened it. */
  async function goToOrderDetail(order: ListedOrder, isList = 1) {
    const { ProductType, OrderSerialNo = '', BookerMemberId, IsInternational, IsTravelBussiness } = order
    // The cashier and the ride's page ask for its purpose, whatever the list was opened for.
    const trip = IsTravelBussiness === undefined ? {} : { bookingMethod: Number(IsTravelBussiness) }
    const page = orderPageOf(ProductType, !!IsInternational)
    if (page) navigateTo(page, { orderNo: OrderSerialNo, BookerMemberId, isList })
    if (ProductType === productTypeConfig.car) await openRide(order, OrderSerialNo, trip)
    if (ProductType === productTypeConfig.takeout) {
      await openSupplier(trip, openMealPage, async () =>
        (await $request({ apiName: WaimaiGetDetailUrl, params: { OrderSerialNo } })).data)
    }
  }

  async function openRide({ OrderPayMode, OrderStatus, SupplyType }: ListedOrder, OrderSerialNo: string, trip: Partial<TripTerms>) {
    // DiDi takes the money itself.
    if (SupplyType !== didi) {
      if (OrderPayMode === 1 && OrderStatus === toPay) {
        return beginTrip(trip, () => navigateTo('/pages/payment/pay/pay?appPay=1&productType=7', { serialNo: OrderSerialNo }))
      }
      if (OrderPayMode !== 0 && OrderPayMode !== 1) return
      if (SupplyType === inApp) return beginTrip(trip, () => navigateTo(ridePage, { orderNo: OrderSerialNo }))
    }
    await openSupplier(trip, openDidiPage, async () =>
      (await $request({ apiName: FetchTicekt, params: { OrderSerialNo } })).Data.WebAppEntryUrl)
  }

  return { goToOrderDetail }
}
