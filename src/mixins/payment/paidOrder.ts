import { navigateTo } from '@/kit/page'
import { handOver } from '@/common/handOver'
import { orderPageOf } from '@/common/travel/orderPageOf'

/** The product type of an invoice's delivery fee. */
export const invoiceFee = 30
export const invoiceDetailPage = '/pages/invoice/detail/detail'
export const tripListPage = '/pages/order3.0/triplist'

/** The order for which the service has just taken the money, for the page that tells the result. */
export const justPaid = handOver<string>()

/** False for a product whose orders have no page of their own. */
export function openOrderPage(productType: number, orderNo: string, isInternational = false): boolean {
  const page = orderPageOf(productType, isInternational)
  if (page) navigateTo(page, { orderNo })
  return !!page
}
