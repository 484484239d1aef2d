import { GetOrderList, type PageWanted } from '../../../src/common/endpoints/orders/list'
import {
  getReadFlagApi, getSearchTripListApi, getTripListApi, type TripDay, tripTypes, updateReadFlagApi,
} from '../../../src/common/endpoints/orders/trips'
import { ProcessBookSeatConfirm } from '../../../src/common/endpoints/train/order'
import { answer, ok, refuse } from '../../machinery/answer'
import { weekday } from '../../machinery/clock'
import type { World } from '../../machinery/world'
import type { Member } from '../members/members'
import { cancelOrder, moveTo } from '../orders/life'
import { isOrderOf, noSuchOrder, ordersOf, ownOrder } from '../orders/orders'
import { productOf, startOf } from '../orders/products'
import { hasFailed, type Order } from '../orders/record'
import { entryOf } from './entries'
import { isSeatOffered, type Stage, stageOf, tripOf } from './trips'

const bookedBy = (world: World, member: Member) => ordersOf(world).filter(isOrderOf(member))

/** What he has booked, and what colleagues have booked for him. */
const tripsOf = (world: World, member: Member) => ordersOf(world).filter(({ booker, travellers }) =>
  booker === member || (booker.enterprise === member.enterprise && travellers.some(({ name }) => name === member.person.name)))

const isOfProduct = (type: number) => (order: Order) => !type || productOf(order).type === type
const hasTraveller = (text = '') => ({ travellers }: Order) =>
  travellers.some(({ name }) => name.toLowerCase().includes(text.trim().toLowerCase()))

function pageOf(orders: Order[], { Index, Size }: PageWanted) {
  const PageInfo = { Index, Size, RowNums: orders.length, PageNums: Math.ceil(orders.length / Size) }
  return { rows: orders.slice((Index - 1) * Size, Index * Size), PageInfo }
}

function byDay(member: Member, orders: Order[]) {
  const days = new Map<string, Required<TripDay>>()
  for (const order of orders.toSorted((one, other) => startOf(one).diff(startOf(other)))) {
    const start = startOf(order)
    const key = start.format('YYYY-MM-DD')
    const day = days.get(key) ?? { DateTime: start.format('MM月DD日'), Week: weekday(start), SuccessTripList: [] }
    day.SuccessTripList.push(tripOf(member, order, 'booked'))
    days.set(key, day)
  }
  return [...days.values()]
}

answer(getTripListApi, ({ SearchTripType, ProductType, Page }, { world, member }) => {
  const orders = tripsOf(world, member)
  const ordersAt = (stage: Stage) => orders.filter(order => stageOf(world, order) === stage)
  const at = (stage: Stage) => ordersAt(stage).map(order => tripOf(member, order, stage))

  if (SearchTripType === tripTypes.toTravel) {
    const SuccessList = byDay(member, ordersAt('booked'))
    return ok({ ToTravelModel: { WaitingList: at('waiting'), ExcutingList: at('processing'), SuccessList } })
  }
  if (SearchTripType !== tripTypes.history) return ok({ TripModelList: at(SearchTripType === tripTypes.failed ? 'failed' : 'underWay') })
  if (!Page) return refuse('缺少分页参数')
  const { rows, PageInfo } = pageOf(orders.filter(isOfProduct(ProductType)), Page)
  return ok({ TripModelList: rows.map(order => tripOf(member, order, 'past')), PageInfo })
})

answer(getSearchTripListApi, ({ SearchKeyWords, RequestId, Page }, { world, member }) => {
  const { rows, PageInfo } = pageOf(tripsOf(world, member).filter(hasTraveller(SearchKeyWords)), Page)
  return ok({ RequestId, TripModelList: rows.map(order => tripOf(member, order, stageOf(world, order))), PageInfo })
})

answer(getReadFlagApi, (_, { world, member }) => ok(bookedBy(world, member).filter(({ isNewFailure }) => isNewFailure).length))

answer(updateReadFlagApi, (_, { world, member }) => {
  for (const order of bookedBy(world, member)) order.isNewFailure = false
  return ok(true)
})

const orderKinds: Partial<Record<number, (order: Order) => boolean>> = {
  1: ({ state }) => state === 'paid' || state === 'confirmed',
  2: ({ state }) => state === 'toPay',
  3: order => hasFailed(order) && !!order.payment,
}

answer(GetOrderList, ({ SearchOrderType, ProductType, TravelingPerson, Page }, { world, member }) => {
  const orders = bookedBy(world, member).filter(isOfProduct(ProductType)).filter(hasTraveller(TravelingPerson))
  const { rows, PageInfo } = pageOf(orders.filter(orderKinds[SearchOrderType] ?? Boolean), Page)
  return ok({ OrderList: rows.map(entryOf), PageInfo })
})

answer(ProcessBookSeatConfirm, ({ SerialNo, ConfirmType }, { world, member }) => {
  const order = ownOrder(world, member, SerialNo, 'train')
  if (!order) return refuse(noSuchOrder)
  if (!isSeatOffered(order)) return refuse('座位已不再保留，请刷新后查看')
  if (ConfirmType) moveTo(world, order, 'toPay')
  else cancelOrder(world, order)
  return ok()
})
