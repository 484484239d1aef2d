import { reactive, toRefs } from 'vue'
import { currentPage, usePage } from '@/kit/page'
import { CancelCarOrder, type CancelReasonGroup, GetCancelConsume, GetCancelReasonDesc } from '@/common/endpoints/car/order'
import { Confirm, Toast } from '@/common/feedback'
import { $request, messageOf } from '@/common/request'
import { passes } from '@/mixins/orderForm/passes'
import { cancelCost } from './cancelCost'

const tellNotCancelled = (error: unknown) => Toast(messageOf(error) || '取消订单失败')

/** Cancelling a ride: what it costs, why, and the request. `readAgain` fetches the order as it then stands. */
export function cancellationMixin(orderNo: () => string, readAgain: () => Promise<unknown>) {
  const page = usePage()
  const state = reactive({
    isCanceling: false,
    isChoosingReason: false,
    CancelReasonTypes: [] as CancelReasonGroup[],
    selectId: undefined as number | undefined,
  })
  let isAsking = false

  /** Resolves true when the order is cancelled. */
  async function handleCancelOrder(CancelReasonId?: number) {
    if (state.isCanceling) return false
    state.isCanceling = true
    try {
      const reply = await $request({ apiName: CancelCarOrder, params: { OrderSerialNo: orderNo(), CancelReasonId } })
      if (!reply.Data?.Status) throw reply
      state.isChoosingReason = false
      await readAgain()
      return true
    }
    catch (error) {
      if (error !== null) tellNotCancelled(error)
      else {
        Toast('没有收到结果，订单可能已取消')
        await readAgain()
      }
      return false
    }
    finally {
      state.isCanceling = false
    }
  }

  const newCost = () => cancelCost(
    async () => (await $request({ apiName: GetCancelConsume, params: { OrderSerialNo: orderNo() } })).Data,
    async ({ Title, SubTitle = '' }) => currentPage() === page
      && (await Confirm(Title || '是否确定取消订单', SubTitle, '确定取消', '暂不取消', true)).confirm,
  )
  let cost = newCost()

  async function askAndCancel() {
    cost = newCost()
    if (!await cost.agree()) return
    if (cost.isFree()) return void await handleCancelOrder()
    const { Data } = await $request({ apiName: GetCancelReasonDesc, params: { OrderSerialNo: orderNo() } })
    state.CancelReasonTypes = Data.CancelReasonTypes ?? []
    state.isChoosingReason = true
  }

  async function alone(run: () => Promise<unknown>) {
    if (isAsking || state.isCanceling) return
    isAsking = true
    await run().catch(tellNotCancelled)
    isAsking = false
  }

  return {
    ...toRefs(state),
    handleCancelOrder,
    cancelWithConfirmation: () => alone(askAndCancel),
    chooseReason: (id: number) => void (state.selectId = id),
    closeReasons: () => void (state.isChoosingReason = false),
    cancelForReason: () => alone(async () =>
      passes(state.selectId !== undefined, '请选择取消原因') && await cost.agree() && await handleCancelOrder(state.selectId)),
  }
}
