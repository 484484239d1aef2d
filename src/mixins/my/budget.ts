import { computed, reactive, toRefs } from 'vue'
import { asLeft } from '@/kit/draft'
import { dateHelper } from '@/common/calendar/date'
import { type BudgetInfo, getConsumptionDetails } from '@/common/endpoints/member/budget'
import { $request } from '@/common/request'
import { knownMixin } from '@/mixins/common/known'

/** The member's budget for this month or the next. */
export function budgetMixin() {
  // The page may stay open until the next month.
  const budgetTypes = computed(() => ['本月预算', '下月预算'].map((title, ahead) => {
    const day = dateHelper.initCurrentTime().add(ahead, 'month')
    return { title, year: day.year(), month: day.month() + 1 }
  }))
  const { currentIndex } = toRefs(asLeft({ currentIndex: 0 }, 'budgetMonth'))
  /** `null` for a month without a budget. */
  const info = knownMixin<BudgetInfo | null>(async () => {
    const { year, month } = budgetTypes.value[currentIndex.value]!
    return (await $request({ apiName: getConsumptionDetails, params: { year, month } })).data ?? null
  })

  let shownMonth: number | undefined
  function getBudgetData(index = currentIndex.value) {
    currentIndex.value = index
    const { month } = budgetTypes.value[index]!
    // Another month's figures must not stand under this one.
    if (month !== shownMonth) info.forget()
    shownMonth = month
    return info.load()
  }

  return reactive({ currentIndex, info, budgetTypes, getBudgetData })
}
export type Budget = ReturnType<typeof budgetMixin>
