import { reactive, toRefs } from 'vue'
import { asLeft } from '@/kit/draft'
import { onShow } from '@/kit/page'
import { pageTimers } from '@/kit/timers'
import { feedbackStage, type FeedbackTicket, pageFeedbackApi } from '@/common/endpoints/feedback/feedback'
import { $request } from '@/common/request'
import { pageListMixin } from '@/mixins/lists/pageList'

export const allStages = -1

export const canRate = ({ stage, evaluated }: FeedbackTicket) =>
  !evaluated && [feedbackStage.resolved, feedbackStage.toRate].includes(stage)

export function FeedbackListPage(openEvaluation: () => void) {
  const timers = pageTimers()
  const state = reactive({
    ...toRefs(asLeft({ tabValue: allStages })),
    keyword: '',
    itemId: undefined as number | undefined,
  })

  const { list, reload } = pageListMixin<FeedbackTicket>('id', async () => {
    const stage = state.tabValue === allStages ? null : state.tabValue
    const params = { contentOrCategoryFiveDesc: state.keyword, pageIndex: 1, pageSize: 99999, stage }
    const { data } = await $request({ apiName: pageFeedbackApi, params })
    return { rows: data?.results ?? [], isLast: true }
  })
  onShow(reload)

  function filter(by: { tabValue: number } | { keyword: string }) {
    Object.assign(state, by)
    list.clear()
    return reload()
  }

  function rate({ itemId }: FeedbackTicket) {
    state.itemId = itemId
    timers.after(100, openEvaluation)
  }

  return reactive({ ...toRefs(state), list, reload, filter, rate })
}
