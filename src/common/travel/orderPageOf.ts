import type { PageAddress } from '@/kit/page'
import { productTypeConfig } from '../products'

const { hotel, flight, train } = productTypeConfig
const folders: Partial<Record<number, 'hotel' | 'flight' | 'train'>> = { [hotel]: 'hotel', [flight]: 'flight', [train]: 'train' }

/** The newest page that shows an order; none for products whose orders a supplier or a form of their own shows. */
export function orderPageOf(productType: number, isAbroad = false): PageAddress | undefined {
  const folder = folders[productType]
  return folder && `/pages/order${isAbroad ? '2.0' : '3.0'}/${folder}/detail`
}
