import { gift } from '@/kit/draft'
import { navigateTo } from '@/kit/page'
import type { QueryValues } from '@/kit/query'
import { cardGuarantee } from '@/common/endpoints/hotel/bookingTypes'

interface Payable {
  serialNo: string
  productType: number
  /** Of a hotel's order. */
  payNode?: number
}

/** The order that a credit card is to guarantee. */
export const guaranteedOrder = gift<{ serialNo: string, productType: number }>('guaranteedOrder')

/** From an order to its cashier. A room that is paid at the hotel wants no payment, but a card that guarantees it. */
export function openPayment({ payNode, ...order }: Payable, query: QueryValues = {}, open = navigateTo) {
  if (Number(payNode) !== cardGuarantee) return open('/pages/payment/pay/pay', { ...order, fromOrder: 1, ...query })
  guaranteedOrder.give(order, () => open('/pages/hotel/creditCard/creditCard', { fromOrder: 1 }))
}
