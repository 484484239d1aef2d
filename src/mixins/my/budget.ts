import { reactive, toRefs } from 'vue'
import { asLeft } from '@/kit/draft'
import { dateHelper } from '@/common/calendar/date'
import { type BudgetInfo, getConsumptionDetails } from '@/common/endpoints/member/budget'
import { $request } from '@/common/request'
import { knownMixin } from '@/mixins/common/known'

/** The member's budget for this month or the next. */
export function budgetMixin() {
  const budgetTypes = ['本月预算', '下月预算'].map((title, ahead) => {
    const day = dateHelper.initCurrentTime().add(ahead, 'month')
    return { title, year: day.year(), month: day.month() + 1 }
  })
  const { currentIndex } = toRefs(asLeft({ currentIndex: 0 }, 'budgetMonth'))
  /** `null` for a month without a budget. */
  const info = knownMixin<BudgetInfo | null>(async () => {
    const { year, month } = budgetTypes[currentIndex.value]!
    return (await $request({ apiName: getConsumptionDetails, params: { year, month } })).data ?? null
  })

  function getBudgetData(index = currentIndex.value) {
    // The other month's figures must not stand under this one.
    if (index !== currentIndex.value) info.forget()
    currentIndex.value = index
    return info.load()
  }

  return reactive({ currentIndex, info, budgetTypes, getBudgetData })
}
export type Budget = ReturnType<typeof budgetMixin>
