import { computed, reactive, toRefs } from 'vue'
import { redirectTo } from '@/kit/page'
import { configuredIds } from '@/common/addresses'
import { ConfirmTravel } from '@/common/endpoints/bills/bills'
import type { BillDetail } from '@/common/endpoints/bills/details'
import { claimTypes } from '@/common/endpoints/bills/reimbursements'
import { Toast } from '@/common/feedback'
import { dingTalkPlatId } from '@/common/products'
import { $request } from '@/common/request'
import { useEntries } from '@/mixins/common/entries'
import type { BarHost } from './billPage'

interface OwnerButton {
  name: string
  isMain?: boolean
  run: () => unknown
}

/** The owner's bar. */
export function billRevoke<Detail extends BillDetail>({ kind, serialNo, current, act, confirm }: BarHost<Detail>, isShown: boolean) {
  const { ownerBar, source: { type: billType } } = kind
  // There, bills are revoked in DingTalk's own approval pages.
  const isDingDing = Number(configuredIds().plantId) === dingTalkPlatId && billType !== claimTypes.corporate
  const state = reactive({ isRevoking: false, revokeReason: '' })
  const { keep, keepAs } = useEntries()
  keep(state, 'revokeReason')
  keepAs('isRevoking', () => state.isRevoking, was => (state.isRevoking = was && canRevoke()))

  function tripActions() {
    const bill = current()
    return (bill && kind.tripActions?.(bill)) ?? {}
  }

  const open = () => void (state.isRevoking = true)
  const canRevoke = () => !!current()?.CanRevoke

  async function revokeBill() {
    const isSure = !!tripActions().needRevokeReason || await confirm(canRevoke, '提示', '确认撤销该申请？', '确定', '取消', true)
    if (!isSure) return
    // Approved under the question, it wants a reason.
    if (tripActions().needRevokeReason) open()
    else await submitRevoke()
  }

  async function submitRevoke() {
    if (tripActions().needRevokeReason && !state.revokeReason) return Toast('请输入撤销原因')
    await act(async () => {
      await ownerBar.revoke(serialNo, state.revokeReason)
      state.isRevoking = false
    }, '撤销中...', '撤销成功').finally(() => {
      // It was approved, paid or revoked while he wrote.
      if (current() && !canRevoke()) state.isRevoking = false
    })
  }

  async function confirmTravel() {
    const isOffered = () => !!tripActions().needConfirmTravel
    if (!await confirm(isOffered, '提示', '是否确认本次出差,确认后将同步考勤', '确认', '取消', true)) return
    await act(() => $request({ apiName: ConfirmTravel, params: { BillSerialNo: serialNo } }), undefined, '确认成功')
  }

  function reSubmit() {
    const form = ownerBar.forms()[billType]
    if (!form) return
    redirectTo(form, { reSubmitSerialNo: serialNo, billType })
  }

  const buttons = computed(() => {
    const { CanRevoke, CanReSubmit } = (isShown && current()) || {}
    const revoking: OwnerButton[] = tripActions().needConfirmTravel
      ? [{ name: '撤销/修改', run: open }, { name: '确认本次出差', isMain: true, run: confirmTravel }]
      : [{ name: '撤销', run: revokeBill }]
    return [...CanRevoke && !isDingDing ? revoking : [], ...CanReSubmit ? [{ name: '重新提交', isMain: true, run: reSubmit }] : []]
  })

  return reactive({ ...toRefs(state), buttons, submitRevoke })
}
export type RevokeBar = ReturnType<typeof billRevoke>
