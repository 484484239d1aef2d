import { computed, type Ref, watch } from 'vue'
import { dateHelper } from '@/common/calendar/date'
import type { RewardMonth } from '@/common/endpoints/enterprise/rewards'

/**
 * The month of which rewards are shown, "YYYY-MM": the one that the member has picked, else this one. `load` then loads the next, when
 * that begins while the page is open.
 */
export function rewardMonth(picked: Ref<string>, load: () => unknown) {
  const thisMonth = () => dateHelper.getCurrentTime('YYYY-MM')
  const date = computed(() => picked.value || thisMonth())
  watch(thisMonth, () => picked.value || load())

  function period(): RewardMonth {
    const [year = '', month = ''] = date.value.split('-')
    return picked.value ? { year, month } : { year: Number(year), month: Number(month) }
  }

  return { date, period }
}
