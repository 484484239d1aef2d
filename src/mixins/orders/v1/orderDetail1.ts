import { computed, type Reactive } from 'vue'
import { inChannel } from '@/common/channels'
import type { OrderFields } from '@/common/endpoints/orders/detail'
import { showOrderApplications } from '@/mixins/applications/handOver'
import { countdownMixin, countdownText, msUntil } from '../countdown'
import { orderDetail2Mixin } from '../orderDetail2'
import { statusOfFields } from '../status'

export const bookAgainButton = 304
export const offersBookAgain = () => !inChannel('withoutBookAgain')

function statusOf(order: OrderFields) {
  const ButtonList = order.ButtonList?.filter(({ Type }) => Number(Type) !== bookAgainButton || offersBookAgain())
  return statusOfFields({ ...order, ButtonList })
}

/** The base of the first generation's details. */
export function orderDetail1Mixin<Order extends OrderFields>(host: Parameters<typeof orderDetail2Mixin<Order>>[0]) {
  const base = orderDetail2Mixin<Order>({
    statusOf,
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
    isShowCountDown: computed(() => isCounting.value && base.isCurrent.value),
    /** Empty before the first tick. */
    timeLeft: computed(() => countdownText(secondsLeft.value, ' ')),
    checkBusinessTrip: () => showOrderApplications(host.productType, base.orderNo.value),
  }
}

export type OrderPage1 = Reactive<ReturnType<typeof orderDetail1Mixin<OrderFields>>>
