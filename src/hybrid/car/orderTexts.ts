import { carButtons, carOrderStatus, type RideDetail } from '@/common/endpoints/car/order'
import { isCancelled } from '@/mixins/car/order/follower'
import { moneySuffix } from '@/mixins/car/order/rideTexts'

const { accepted, arrived, driving, toPay, finished, cancelledLate } = carOrderStatus

export const hasDriverOnTheWay = (status?: number) => status === accepted || status === arrived || status === driving
export const isOver = (status?: number) => status === toPay || status === finished

export function getCountdown(ms: number) {
  if (ms < 1000) return ''
  const seconds = Math.floor(ms / 1000)
  const [hours, ...rest] = [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60, seconds % 60]
  return [...hours ? [hours] : [], ...rest].map(part => String(part).padStart(2, '0')).join(':')
}

export function timelineOf({ orderStatus, type, createTime, striveTime, departureTime, finishTime, cancelTime }: RideDetail) {
  const times = { 下单: createTime, 接单: striveTime, 预约出发: departureTime, 出发: departureTime, 到达: finishTime, 取消: cancelTime }
  function labels(): (keyof typeof times)[] {
    if (orderStatus === accepted && type === 1) return ['接单', '预约出发']
    if (orderStatus === driving) return ['接单', '出发']
    if (hasDriverOnTheWay(orderStatus)) return ['下单', '接单']
    if (isOver(orderStatus)) return ['出发', '到达']
    return isCancelled(orderStatus) ? ['下单', '取消'] : []
  }
  return labels().map(label => ({ label, time: times[label] }))
}

/** An order that was cancelled for free may still carry its estimate; one that was broken off on the way may have to be paid. */
export function amountOf({ orderStatus, totalPrice, BonusPointsUseAmount = 0 }: RideDetail, isPoints: boolean, isDue = false) {
  if (!isDue && !hasDriverOnTheWay(orderStatus) && !isOver(orderStatus) && orderStatus !== cancelledLate) return '0'
  return isPoints ? `${BonusPointsUseAmount}分` : `￥${totalPrice || 0}`
}

export const payerTip = (order: RideDetail, isDue = false) =>
  hasDriverOnTheWay(order.orderStatus) ? { text: '(预估价)' } : moneySuffix(order) ?? { text: isDue ? '(待支付)' : '(已支付)' }

export const barButtonsOf = (codes: number[] = []) => [
  { code: carButtons.callDriver, text: '联系司机' },
  { code: carButtons.callService, text: '联系客服' },
  { code: carButtons.cancel, text: '取消订单' },
  { code: 100, text: '再次预订' },
  { code: 90, text: '重新打车' },
].filter(({ code }) => codes.includes(code))
