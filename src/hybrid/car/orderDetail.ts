import { QueryOrderExt, type RideState } from '@/common/endpoints/car/order'
import type { LngLat } from '@/components/map/engine'
import { type FollowerHost, orderFollower } from '@/mixins/car/order/follower'
import { GetResultState, Post } from '../app'
import { loading, tellRefusal } from '../widgets'
import type { Trip } from './trip'

/** The service writes 0 for a position that it does not have. */
export const pointAt = (longitude?: number, latitude?: number): LngLat | undefined =>
  longitude && latitude ? [longitude, latitude] : undefined

export async function getOrderDetail(OrderSerialNo: string, isSilent: boolean, OrderStatus?: number) {
  if (!isSilent) loading.open()
  const reply = await Post(QueryOrderExt, { OrderSerialNo, OrderStatus: OrderStatus || undefined }, { isSilent })
  if (!isSilent) loading.close()
  if (GetResultState(reply) && reply?.Data?.orderDetail) return reply.Data
  if (!isSilent) tellRefusal(reply)
}

/** Follows the page's order: the first time under the overlay, then silently. */
export function followOrder(trip: Trip, host: Omit<FollowerHost, 'read'>) {
  let isSilent = false
  const follower = orderFollower({
    ...host,
    async read(OrderStatus) {
      const reply = getOrderDetail(trip.OrderSerialNo, isSilent, OrderStatus)
      isSilent = true
      return await reply ?? Promise.reject()
    },
  })
  return {
    stop: follower.stop,
    start() {
      isSilent = false
      return follower.start()
    },
    resume() {
      isSilent = true
      return follower.resume()
    },
  }
}

/** A page that was opened on an order takes its route from it, and who books it again pays as before. */
export function setPostionData(trip: Trip, { orderDetail: order, orderDesc }: RideState) {
  trip.isPoints ||= !!orderDesc?.IsUseBonusPointsPay
  if (trip.lineData.start.location) return
  const place = (name = '', point?: LngLat, city = '', cityCode = '') =>
    ({ name, address: '', location: String(point ?? ''), city, cityCode })
  const time = order.type === 1 && order.useTime?.slice(0, 16) || ''
  trip.lineData = {
    start: place(order.startName, pointAt(order.fLon, order.fLat), order.startCityName, order.startCityId),
    end: place(order.endName, pointAt(order.tLon, order.tLat), order.endCityName, order.endCityId),
    type: order.type ?? 0,
    time,
    rider: trip.ride.rider,
  }
}
