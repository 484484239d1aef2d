import { reactive, toRefs } from 'vue'
import { showModal } from '@/kit/dialogs'
import { CancelCarOrder, type CancelReasonGroup, GetCancelConsume, GetCancelReasonDesc } from '@/common/endpoints/car/order'
import { cancelCost } from '@/mixins/car/order/cancelCost'
import { settleRide } from '@/mixins/car/rideRecord'
import { GetResultState, Post } from '../app'
import { loading, toastIt } from '../widgets'

export const asReasonGroups = (groups: CancelReasonGroup[] = []) => groups.map(({ TypeInfo, CancelReasonDetails }) => ({
  title: TypeInfo,
  list: CancelReasonDetails.map(({ CancelReasonId, CancelReasonDesc }) => ({ ReasonId: CancelReasonId, Reason: CancelReasonDesc })),
}))
export type ReasonGroup = ReturnType<typeof asReasonGroups>[number]

/** True when the order is cancelled; the user is told why not. */
export async function cancelOrder(OrderSerialNo: string, CancelReasonId?: number) {
  loading.open()
  const reply = await Post(CancelCarOrder, { OrderSerialNo, CancelReasonId })
  loading.close()
  const isCancelled = GetResultState(reply) && !!reply?.Data?.Status
  if (isCancelled) settleRide(OrderSerialNo)
  else if (reply) toastIt(reply.Msg || '取消订单失败')
  return isCancelled
}

interface CancellationHost {
  orderNo(): string
  /** Stops following the order while it is being cancelled, and goes on when it was not. */
  pause(): void
  resume(): unknown
  onCancelled(hasReason: boolean): unknown
}

/** Asks what cancelling costs, and for a reason when it costs anything. */
export function cancellation(host: CancellationHost) {
  const state = reactive({ visible: false, listGroup: [] as ReasonGroup[], selectedId: undefined as number | undefined })
  let isBusy = false

  async function cancel(reasonId?: number) {
    host.pause()
    const isCancelled = await cancelOrder(host.orderNo(), reasonId)
    state.visible = false
    await (isCancelled ? host.onCancelled(reasonId !== undefined) : host.resume())
  }

  const newCost = () => cancelCost(async () => {
    loading.open()
    const reply = await Post(GetCancelConsume, { OrderSerialNo: host.orderNo() })
    loading.close()
    if (!GetResultState(reply)) throw reply
    return reply!.Data
  }, async ({ Title, SubTitle = '', LostAmount }) => (await showModal({
    title: Title || '是否确定取消订单',
    content: SubTitle,
    replaceText: LostAmount ? String(LostAmount) : '',
    showCancel: true,
    cancelText: '暂不取消',
    confirmText: '确定取消',
  })).confirm)
  let cost = newCost()
  const agrees = () => cost.agree().catch(refusal => void toastIt(refusal?.Msg))

  async function checkCancel() {
    cost = newCost()
    if (!await agrees()) return
    if (cost.isFree()) return cancel()
    const reasons = await Post(GetCancelReasonDesc, { OrderSerialNo: host.orderNo() })
    if (!GetResultState(reasons)) return toastIt(reasons?.Msg)
    Object.assign(state, { visible: true, selectedId: undefined, listGroup: asReasonGroups(reasons?.Data?.CancelReasonTypes) })
  }

  const alone = (run: () => Promise<void>) => async () => {
    if (isBusy) return
    isBusy = true
    await run().finally(() => (isBusy = false))
  }

  return reactive({
    ...toRefs(state),
    checkCancel: alone(checkCancel),
    postCancelOrderReason: alone(async () => {
      if (state.selectedId === undefined) return toastIt('请选择取消原因！')
      if (await agrees()) await cancel(state.selectedId)
    }),
  })
}
