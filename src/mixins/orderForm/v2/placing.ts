import { Loading, Toast } from '@/common/feedback'
import type { Envelope } from '@/common/request'
import { loadingMixin } from '@/mixins/common/pageRequests'
import type { OrderFormKit } from '../orderFormKit'
import type { OrderSteps } from '../submission'
import { tellTimeIsUp, waitingMixin } from '../waiting'

/** The second generation first waits for the service's checks, and only then looks at the form. */
export function placingMixin(kit: OrderFormKit) {
  const { pending } = kit
  const { hideLoading } = loadingMixin()
  const waitUntil = waitingMixin(300)
  let isWaiting = false

  /** Whether every check has come to a good end. */
  async function waitForChecks() {
    isWaiting = true
    Loading('正在校验订单数据')
    const isInTime = await waitUntil(() => pending.hasFailed() || pending.haveEnded())
    isWaiting = false
    hideLoading()
    if (!isInTime) tellTimeIsUp()
    // Their own message has gone with the overlay.
    else if (kit.costs.hasFailed) Toast(kit.costs.failure)
    return isInTime && kit.isOpen() && !pending.hasFailed()
  }

  async function placeOrder<Answer extends Envelope>(steps: Omit<OrderSteps<Answer>, 'recheck'>) {
    if (isWaiting) return
    if (kit.isClickCreateOrder) return kit.tellIfOrdered()
    const isPromised = kit.promiseOf(steps)
    pending.retry()
    if (!kit.isRestored() || !kit.checkCostModuleRequire()) return
    if (!pending.haveEnded() && !(await waitForChecks() && kit.checkCostModuleRequire())) return
    await kit.submitOrder({ loading: () => Loading('提交中...'), done: hideLoading }, { ...steps, recheck: () => true }, isPromised)
  }

  return { placeOrder }
}
