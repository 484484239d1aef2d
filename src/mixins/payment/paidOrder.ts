import { navigateTo } from '@/kit/page'
import { productTypeConfig } from '@/common/products'

const { hotel, flight, train } = productTypeConfig

/** The product type of an invoice's delivery fee. */
export const invoiceFee = 30
export const invoiceDetailPage = '/pages/invoice/detail/detail'
export const tripListPage = '/pages/order3.0/triplist'

const folders: Record<number, string> = { [hotel]: 'hotel', [flight]: 'flight', [train]: 'train' }

/** False for a product whose orders have no page of their own. */
export function openOrderPage(productType: number, orderNo: string, isInternational = false): boolean {
  const folder = folders[productType]
  if (folder) navigateTo(`/pages/order${isInternational ? '2.0' : '3.0'}/${folder}/detail`, { orderNo })
  return !!folder
}
