import { reactive, toRefs } from 'vue'
import { saveFeedbackEvaluationApi } from '@/common/endpoints/feedback/feedback'
import { Toast } from '@/common/feedback'
import { $request } from '@/common/request'
import { submitMixin } from '@/mixins/common/pageRequests'

const none = -1

const blank = () => ({
  /** The satisfaction's code; 0 is one. */
  activeKey: none,
  /** `selected` counts the stars from 0. */
  rateBox: [
    { title: '响应速度', key: 4, selected: none },
    { title: '服务态度', key: 1, selected: none },
    { title: '处理结果', key: 5, selected: none },
  ],
})

/** The member's rating of how a ticket was handled. */
export function serviceEvaluation(itemId: () => number, onSaved: () => void) {
  const state = reactive(blank())
  const { submit } = submitMixin()

  async function save() {
    const { activeKey: evaluation, rateBox } = state
    if (evaluation === none) return Toast('请选择满意程度')
    if (rateBox.some(({ selected }) => selected === none)) return Toast('请选择评分')
    const typeValueMap = Object.fromEntries(rateBox.map(({ key, selected }) => [key, selected + 1]))
    const params = { evaluation, typeValueMap, itemId: itemId() }
    if (await submit(() => $request({ apiName: saveFeedbackEvaluationApi, params }))) onSaved()
  }

  return reactive({ ...toRefs(state), reset: () => Object.assign(state, blank()), save })
}
