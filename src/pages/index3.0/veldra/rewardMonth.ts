import { computed, type Ref } from 'vue'
import { dateHelper } from '@/common/calendar/date'
import type { RewardMonth } from '@/common/endpoints/enterprise/rewards'

/** The month of which rewards are shown, "YYYY-MM": the one that the member has picked, else this one. */
export function rewardMonth(picked: Ref<string>) {
  const date = computed(() => picked.value || dateHelper.getCurrentTime('YYYY-MM'))

  function period(): RewardMonth {
    const [year = '', month = ''] = date.value.split('-')
    return picked.value ? { year, month } : { year: Number(year), month: Number(month) }
  }

  return { date, period }
}
