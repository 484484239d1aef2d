import { computed, reactive, toRefs } from 'vue'
import { isSameId } from '@/common/endpoint'
import { type ChangeReason, QueryTripChangeReason } from '@/common/endpoints/car/prices'
import { GetResultState, Post } from '../app'
import { tellRefusal, toastIt } from '../widgets'

/** Offered where the enterprise lists none. */
const otherReason: ChangeReason = { ReasonId: 132, Reason: '其他原因', ReasonKey: 'OtherReason' }

/** Why a ride differs from its travel application. */
export function changeReason() {
  const state = reactive({
    visible: false,
    list: [] as ChangeReason[],
    selectedId: undefined as number | undefined,
    textarea: '',
    /** What was confirmed. */
    text: '',
  })
  const selected = computed(() => state.list.find(({ ReasonId }) => isSameId(ReasonId, state.selectedId)))
  const isTyped = computed(() => selected.value?.ReasonKey === 'OtherReason')

  let turn = 0

  async function open() {
    const own = ++turn
    const reply = await Post(QueryTripChangeReason, {})
    if (own !== turn) return
    if (!GetResultState(reply)) return tellRefusal(reply)
    const list = reply?.Data?.ChangeReasonList ?? []
    Object.assign(state, { visible: true, list: list.length ? list : [otherReason] })
  }

  function confirm() {
    if (!selected.value) return toastIt('请选择变更原因')
    const text = (isTyped.value ? state.textarea : selected.value.Reason).trim()
    if (!text) return toastIt('请填写行程变更原因')
    Object.assign(state, { text, visible: false })
  }

  /** The prices no longer show. */
  function stop() {
    turn++
    state.visible = false
  }

  return reactive({ ...toRefs(state), isTyped, open, stop, confirm })
}
