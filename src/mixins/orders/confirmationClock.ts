import { computed, ref, watch } from 'vue'
import { asTime, dateHelper } from '@/common/calendar/date'
import { countdownMixin, spanText } from './countdown'

/** How the service says that there is no date. */
export const noDate = '1900-01-01 00:00:00'

const halfAnHour = 1800

/** A hotel is given half an hour to confirm; after that the service promises an answer within the hour. */
export function confirmationClock(createTime: () => string, onEnd?: () => unknown) {
  const isOverdue = ref(false)
  const { secondsLeft, start, stop } = countdownMixin(() => {
    isOverdue.value = true
    secondsLeft.value = 0
    onEnd?.()
  }, { endsAt: -1 })

  const began = computed(() => asTime(createTime()).year() > 1900 ? asTime(createTime()) : undefined)

  watch(createTime, () => {
    stop()
    secondsLeft.value = undefined
    const elapsed = began.value ? dateHelper.initCurrentTime().diff(began.value, 'second') : Infinity
    isOverdue.value = elapsed >= halfAnHour
    if (elapsed >= 0 && !isOverdue.value) start((halfAnHour - elapsed) * 1000)
  }, { immediate: true })

  return {
    isOverdue,
    remaining: computed(() => secondsLeft.value === undefined ? '--:--' : spanText(secondsLeft.value)),
    /** None when the service has not told when the wait began. */
    deadline: computed(() => began.value?.add(1, 'hour')),
  }
}
