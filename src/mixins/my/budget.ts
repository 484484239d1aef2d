import { reactive, toRefs } from 'vue'
import { dateHelper } from '@/common/calendar/date'
import { type BudgetInfo, getConsumptionDetails } from '@/common/endpoints/member/budget'
import { Loading } from '@/common/feedback'
import { $request } from '@/common/request'
import { loadingMixin } from '@/mixins/common/pageRequests'

/** The member's budget for this month or the next. */
export function budgetMixin() {
  const { hideLoading } = loadingMixin()
  const budgetTypes = ['本月预算', '下月预算'].map((title, ahead) => {
    const day = dateHelper.initCurrentTime().add(ahead, 'month')
    return { title, year: day.year(), month: day.month() + 1 }
  })
  const state = reactive({
    currentIndex: 0,
    noBudget: false,
    /** No reply came, so the figures at hand may be the other month's. */
    hasFailed: false,
    budgetInfo: {} as BudgetInfo,
  })

  /** Rejects when the service gives no answer, or a newer request has taken over. */
  async function getBudgetData(index = state.currentIndex) {
    state.currentIndex = index
    const { year, month } = budgetTypes[index]!
    Loading()
    try {
      const { data } = await $request({ apiName: getConsumptionDetails, params: { year, month } })
      Object.assign(state, { noBudget: !data, hasFailed: false, budgetInfo: data ?? {} })
      hideLoading()
    }
    catch (error) {
      if (error !== undefined) Object.assign(state, { noBudget: !!error, hasFailed: !error })
      throw error
    }
  }

  return reactive({ ...toRefs(state), budgetTypes, getBudgetData })
}
export type Budget = ReturnType<typeof budgetMixin>
