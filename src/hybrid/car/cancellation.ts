import { showModal } from '@/kit/dialogs'
import type { CancelReasonGroup } from '@/common/endpoints/car/order'
import { type CancellationHost, cancellationMixin } from '@/mixins/car/order/cancellation'
import { GetResultState, Post } from '../app'
import { loading, toastIt } from '../widgets'

export const asReasonGroups = (groups: CancelReasonGroup[]) => groups.map(({ TypeInfo, CancelReasonDetails = [] }) => ({
  title: TypeInfo,
  list: CancelReasonDetails.map(({ CancelReasonId, CancelReasonDesc }) => ({ ReasonId: CancelReasonId, Reason: CancelReasonDesc })),
}))
export type ReasonGroup = ReturnType<typeof asReasonGroups>[number]

export const cancellation = (host: Pick<CancellationHost, 'orderNo' | 'readAgain' | 'onCancelled'>) => cancellationMixin({
  ...host,
  async send(endpoint, params) {
    loading.open()
    const reply = await Post(endpoint, params, { isSilent: true })
    loading.close()
    if (!reply || !GetResultState(reply)) throw reply ?? null
    return reply
  },
  ask: async ({ title, content, cost: { LostAmount } }) => (await showModal({
    title,
    content,
    replaceText: LostAmount ? String(LostAmount) : '',
    showCancel: true,
    cancelText: '暂不取消',
    confirmText: '确定取消',
  })).confirm,
  tell: (text, refusal) => toastIt((refusal as { Msg?: string } | undefined)?.Msg || text),
  lacksReason: '请选择取消原因！',
})
