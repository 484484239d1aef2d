import { computed, type Reactive } from 'vue'
import { navigateTo } from '@/kit/page'
import type { OrderFields } from '@/common/endpoints/orders/detail'
import { countdownMixin, countdownText, msUntil } from '../countdown'
import { orderDetail2Mixin } from '../orderDetail2'

/** The base of the first generation's details. */
export function orderDetail1Mixin<Order extends OrderFields>(host: Parameters<typeof orderDetail2Mixin<Order>>[0]) {
  const base = orderDetail2Mixin<Order>({
    ...host,
    onLoaded(order) {
      runCountdown()
      return host.onLoaded?.(order)
    },
  })

  /** The service may go on counting down a deadline that has passed; that is worth one reload. */
  let reloadedFor: string | undefined
  const { secondsLeft, isCounting, start, stop } = countdownMixin(() => {
    const { expireTime } = base.statusEntity.value
    if (expireTime === reloadedFor) return
    reloadedFor = expireTime
    void base.getOrderDetail()
  })

  function runCountdown(): void {
    const { needCountdown, expireTime, systemTime } = base.statusEntity.value
    const ms = msUntil(expireTime, systemTime)
    if (needCountdown && (ms > 0 || expireTime !== reloadedFor)) start(ms)
    else stop()
  }

  return {
    ...base,
    isShowCountDown: isCounting,
    /** Empty before the first tick. */
    timeLeft: computed(() => countdownText(secondsLeft.value, ' ')),
    checkBusinessTrip: () =>
      navigateTo('/pages/common2.0/applyBill/index', { productType: host.productType, type: 1, orderNo: base.orderNo.value }),
  }
}

export type OrderPage1 = Reactive<ReturnType<typeof orderDetail1Mixin<OrderFields>>>
