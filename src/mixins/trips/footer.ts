import { computed, reactive, ref, watch } from 'vue'
import { onEvent } from '@/kit/events'
import type { OrderButton } from '@/common/endpoints/orders/detail'
import type { Trip } from '@/common/endpoints/orders/trips'
import { trainOrderActionTypes } from '@/common/endpoints/train/order'
import { countdownMixin, msUntil, spanText } from '@/mixins/orders/countdown'
import { tripDataTypes } from './cards'

export type FooterSource = 'hotel' | 'car' | 'flight'

const { waiting, processing, booked } = tripDataTypes
const { Relogin, SMSVerification, Face } = trainOrderActionTypes
const oneHour = 3_600_000

export const asksForRailAccount = ({ Type }: OrderButton) => [Relogin, SMSVerification, Face].includes(Number(Type))

function footerOf({ TripDataType: type = waiting, TipsInfo, TripBtns, ProductInfos, OrderStatusDesc }: Trip, source: FooterSource) {
  const product = ProductInfos?.[0]
  const button = TripBtns?.[0]
  const isCar = source === 'car'
  const isReservation = isCar && type === booked && product?.ServiceType === 1

  function text() {
    if (type === waiting) return isCar ? TipsInfo?.CarPayDesc : TipsInfo?.ExpireTimeDesc
    if (type !== processing) return isReservation ? OrderStatusDesc : ''
    return (product?.IsGrabOrder && button && asksForRailAccount(button) && button.DescText) || TipsInfo?.ExcutingStatusDesc
  }

  return {
    text: text() ?? '',
    isDrawn: !!button || !!TipsInfo?.ExcutingStatusDesc || isReservation,
    isTinted: type === waiting || type === processing || isReservation,
    hasDeadline: type === waiting && !isCar && !!TipsInfo?.IsShowExpire,
    carTotalPrice: type === waiting && isCar ? product?.TotalPrice ?? 0 : 0,
  }
}

/** The last line of a trip's card. Each new record starts afresh. */
export function tripFooter(trip: () => Trip, source: FooterSource) {
  const footer = computed(() => footerOf(trip(), source))
  const isOver = ref(false)
  const countdown = countdownMixin(() => (isOver.value = true), { tickAtOnce: true })

  function restart() {
    const { ExpireTime } = trip()
    isOver.value = false
    if (footer.value.hasDeadline) countdown.start(ExpireTime ? msUntil(ExpireTime) : oneHour)
    else countdown.stop()
  }
  watch(() => [footer.value.hasDeadline, trip().ExpireTime], restart, { immediate: true })
  // After a reload the trips may come first, and a phone whose clock is ahead would have ended their countdowns.
  onEvent('serviceClockSet', restart)

  return reactive({
    isDrawn: computed(() => footer.value.isDrawn),
    isTinted: computed(() => footer.value.isTinted),
    carTotalPrice: computed(() => footer.value.carTotalPrice),
    text: computed(() => isOver.value ? '订单状态已改变，请下拉刷新页面' : footer.value.text),
    time: computed(() => spanText(countdown.secondsLeft.value ?? 0)),
    showCountdown: countdown.isCounting,
    showButton: computed(() => !isOver.value),
  })
}
