import { reactive, toRefs } from 'vue'
import { onShow } from '@/kit/page'
import { pageTimers } from '@/kit/timers'
import { feedbackStage, type FeedbackTicket, pageFeedbackApi } from '@/common/endpoints/feedback/feedback'
import { Loading } from '@/common/feedback'
import { failureText } from '@/common/refusals'
import { $request } from '@/common/request'
import { loadingMixin } from '@/mixins/common/pageRequests'

export const allStages = -1

export const canRate = ({ stage, evaluated }: FeedbackTicket) =>
  !evaluated && [feedbackStage.resolved, feedbackStage.toRate].includes(stage)

export function FeedbackListPage(openEvaluation: () => void) {
  const timers = pageTimers()
  const { hideLoading } = loadingMixin()
  const state = reactive({
    tabValue: allStages,
    keyword: '',
    list: [] as FeedbackTicket[],
    failure: undefined as string | undefined,
    itemId: undefined as number | undefined,
  })

  async function load() {
    Loading()
    const stage = state.tabValue === allStages ? null : state.tabValue
    const params = { contentOrCategoryFiveDesc: state.keyword, pageIndex: 1, pageSize: 99999, stage }
    try {
      const { data } = await $request({ apiName: pageFeedbackApi, params })
      Object.assign(state, { list: data?.results ?? [], failure: undefined })
      hideLoading()
    }
    catch (error) {
      // A newer request has taken over when there is no error.
      if (error !== undefined) state.failure = failureText(error)
      throw error
    }
  }
  onShow(load)

  function filter(by: { tabValue: number } | { keyword: string }) {
    Object.assign(state, by)
    return load()
  }

  function rate({ itemId }: FeedbackTicket) {
    state.itemId = itemId
    timers.after(100, openEvaluation)
  }

  return reactive({ ...toRefs(state), load, filter, rate })
}
