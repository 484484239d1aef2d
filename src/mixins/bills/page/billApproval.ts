import { computed, reactive, toRefs } from 'vue'
import { pages, usePage } from '@/kit/page'
import type { BillDetail } from '@/common/endpoints/bills/details'
import { setMemberId } from '@/common/members/login'
import { $request } from '@/common/request'
import { markDecided } from '@/mixins/approval/handOver'
import { useEntries } from '@/mixins/common/entries'
import type { BarHost } from './billPage'

export const approveButton = 605
const rejectButton = 606

/** The approver's bar. */
export function billApproval<Detail extends BillDetail>(host: BarHost<Detail>, isShown: boolean) {
  const { kind, serialNo, enterpriseId, current, act, confirm } = host
  const page = usePage()
  const state = reactive({ isRejecting: false, rejectReason: '' })
  const buttonList = computed(() => (isShown && kind.decision && current()?.ButtonList) || [])
  const canApprove = () => buttonList.value.some(({ Type }) => Type === approveButton)
  const { keep, keepAs } = useEntries()
  keep(state, 'rejectReason')
  keepAs('isRejecting', () => state.isRejecting, was => (state.isRejecting = was && buttonList.value.length > 0))

  const httpPost = (AdoptType: 1 | 2) => act(async () => {
    const params = { BillSerialNo: serialNo, SerialNo: serialNo, AdoptType, RejectReason: AdoptType === 2 ? state.rejectReason : '' }
    await $request({ apiName: kind.decision!, params: setMemberId(params, enterpriseId) })
    state.isRejecting = false
  }, '审批中...').finally(() => {
    // After he has left, the inbox may be waiting for another of its rows.
    if (!pages.includes(page) || !current()) return
    // Somebody else may have decided before.
    if (!canApprove()) markDecided()
    state.isRejecting &&= canApprove()
  })

  async function approvalBill(type: number) {
    if (type === rejectButton) state.isRejecting = true
    else if (type === approveButton && await confirm(canApprove, '提示', '确认审批通过该单据', '确认', '取消', true)) await httpPost(1)
  }

  return reactive({
    ...toRefs(state),
    buttonList,
    approvalBill,
    reject: () => httpPost(2),
  })
}
export type ApprovalBar = ReturnType<typeof billApproval>
