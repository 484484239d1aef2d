import { computed, reactive, toRefs } from 'vue'
import { navigateBack, navigateTo, onLoad, usePage } from '@/kit/page'
import {
  feedbackStage,
  type FeedbackTicket,
  getFeedbackDetailApi,
  listFeedbackScheduleApi,
  type RelatedOrder,
} from '@/common/endpoints/feedback/feedback'
import { failureText } from '@/common/refusals'
import { $request } from '@/common/request'
import { orderPageOf } from '@/common/travel/orderPageOf'
import { sideBySide } from '@/mixins/help/sideBySide'
import { isJustFiled, loadThenTell } from './success'
import { mediaOf, type ProgressStep, progressStep, stageTexts } from './ticket'

export function FeedbackDetailPage() {
  const { id: opId = '', fromList } = usePage().query
  const state = reactive({
    detail: undefined as FeedbackTicket | undefined,
    /** The newest step first. */
    progress: [] as ProgressStep[],
    showMore: false,
    failure: undefined as string | undefined,
  })

  async function loadDetail() {
    state.failure = undefined
    try {
      state.detail = (await $request({ apiName: getFeedbackDetailApi, params: { id: opId } })).data
    }
    catch (error) {
      state.failure = failureText(error)
      throw error
    }
  }

  async function loadProgress() {
    const { data } = await $request({ apiName: listFeedbackScheduleApi, params: { opId } })
    state.progress = (data ?? []).map(progressStep).reverse()
  }

  const load = () => sideBySide(loadDetail(), loadProgress())
  onLoad(() => opId && (isJustFiled.take() ? loadThenTell(load, '提交成功') : load()))

  function openOrder(order: RelatedOrder) {
    const route = orderPageOf(Number(order.productType), order.isInternational)
    if (route) navigateTo(route, { orderNo: order.orderSerialNo, pageFrom: 'feedback' })
  }

  /** After filing a ticket, back leads to the list; only once, or the two pages would lead to each other for ever. */
  let leadsToList = fromList !== '1'
  function back() {
    if (!leadsToList) return navigateBack()
    leadsToList = false
    navigateTo('/pages/my2.0/feedback/index')
  }

  const stage = computed(() => state.detail?.stage ?? -1)
  return reactive({
    ...toRefs(state),
    opId,
    /** Only the list knows the stage that waits for a rating. */
    stageText: computed(() => (stage.value !== feedbackStage.toRate && stageTexts[stage.value]) || '未知'),
    canRate: computed(() => stage.value === feedbackStage.resolved && !state.detail!.evaluated),
    canUnfold: computed(() => !state.showMore && (state.detail?.content?.length ?? 0) > 33),
    media: computed(() => (state.detail?.annexes ?? []).map(mediaOf)),
    load,
    openOrder,
    back,
  })
}
