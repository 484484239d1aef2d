/*
 * Flattens an order into the row of a list, taking type, status and legs from its product and the
 * price from its lines. It reads the state as it stands, so an order should come from ordersOf,
 * which first catches up with the clock.
 */
import type { OrderEntry } from '../../../src/common/endpoints/orders/list'
import { legsOf, productOf, statusOf } from './products'
import { type Order, totalOf } from './record'

/** As the order lists show it. */
export function entryOf(order: Order): OrderEntry {
  // The product's own code or title, where it has one, replaces the usual one.
  const { code, title } = statusOf(order)
  return {
    OrderSerialNo: order.no,
    ProductType: productOf(order).type,
    IsTravelBussiness: !!order.business,
    IsInternational: order.isInternational,
    OrderPrice: totalOf(order),
    OrderStatus: code,
    OrderStatusDesc: title,
    TravelingPersons: order.travellers.map(({ name }) => name).join('、'),
    ProductInfos: legsOf(order).map(leg => ({
      ProductInfo: leg.title,
      ProductName: leg.name,
      PriceName: leg.priceName,
      DepartureDate: leg.starts.format('YYYY-MM-DD HH:mm'),
      ArrivalDate: leg.ends.format('YYYY-MM-DD HH:mm'),
    })),
    ...order.product === 'car' && { OrderPayMode: order.details.payMode, SupplyType: order.details.supplyType },
  }
}
