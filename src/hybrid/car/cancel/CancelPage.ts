import { reactive, toRefs } from 'vue'
import { withQuery } from '@/kit/query'
import { GetCancelReasonDesc } from '@/common/endpoints/car/order'
import { GetResultState, isApp, Post } from '../../app'
import { openAppPage } from '../../bridge'
import { asReasonGroups, cancellation, type ReasonGroup } from '../cancellation'
import { getQueryString } from '../../query'
import { loading, toastIt } from '../../widgets'

/** Cancels a car order with a reason, and returns to the car page. */
export function CancelPage() {
  const OrderSerialNo = getQueryString('OrderSerialNo')?.replace(/^undefined$/, '') ?? ''
  const state = reactive({ listGroup: [] as ReasonGroup[], selectedId: undefined as number | undefined, failure: '' })
  const { handleCancelOrder } = cancellation({ orderNo: () => OrderSerialNo, readAgain() {}, onCancelled: toCarPage })

  async function load() {
    if (!OrderSerialNo) toastIt('订单号为空！')
    loading.open()
    const reply = await Post(GetCancelReasonDesc, { OrderSerialNo })
    loading.close()
    state.failure = GetResultState(reply) ? '' : reply?.Msg || '取消原因没有加载出来'
    state.listGroup = asReasonGroups(reply?.Data?.CancelReasonTypes ?? [])
  }

  function toCarPage() {
    const query = { orderNo: OrderSerialNo }
    if (isApp()) openAppPage('redirectTo', withQuery('/pages/car/index/index', query))
    else location.replace(withQuery('tc_car.html', query))
  }

  async function confirm() {
    if (state.selectedId === undefined) return toastIt('请选择取消原因！')
    if (!OrderSerialNo) return toastIt('订单号为空！')
    if (!loading.isOpen) await handleCancelOrder(state.selectedId)
  }

  return reactive({ ...toRefs(state), load, confirm, toCarPage })
}
