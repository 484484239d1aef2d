import type { ProcessOrder } from '@/common/endpoints/car/prices'
import type { AbOrder } from '@/common/store/indexCar'
import { platforms } from '../ride'

/** DiDi through the travel service, beside `platforms`. */
export const didiPlatform = 0
/** `type` of an unfinished order. */
export const orderTypes = { blocking: 0, underWay: 1 }

export const toAbOrder = ({ Type, OrderSerialNo, ProcessCodeAndDesc: status, SupplyType }: ProcessOrder): AbOrder =>
  ({ type: Type, id: OrderSerialNo, title: status?.Description ?? '', code: status?.Code ?? '', supplyType: SupplyType })

/** The first of the wishes that is offered, else the first offer. */
export const choosePlatform = (offered: number[], ...wishes: (number | undefined)[]) =>
  wishes.find(wish => wish !== undefined && offered.includes(wish)) ?? offered[0] ?? didiPlatform

/** Our own service takes a further booking beside a ride that is under way; DiDi takes none. */
export const isBlockedBy = (orders: AbOrder[], platform: number) =>
  orders.some(({ type }) => platform !== platforms.own || type === orderTypes.blocking)
