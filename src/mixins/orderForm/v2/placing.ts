import { covering } from '@/kit/cover'
import type { Envelope } from '@/common/request'
import type { OrderFormKit } from '../orderFormKit'
import type { OrderSteps } from '../submission'
import { tellTimeIsUp, waitingMixin } from '../waiting'

/** The second generation first waits for the service's checks, and only then looks at the form. */
export function placingMixin(kit: OrderFormKit) {
  const { pending } = kit
  const waitUntil = waitingMixin(300)
  let isWaiting = false

  /** Whether every check has come to a good end. */
  async function waitForChecks() {
    isWaiting = true
    const isInTime = await covering(() => waitUntil(() => pending.hasFailed() || pending.haveEnded()), '正在校验订单数据')
    isWaiting = false
    if (!isInTime) tellTimeIsUp()
    return isInTime && kit.isOpen() && !pending.hasFailed()
  }

  async function placeOrder<Answer extends Envelope>(steps: Omit<OrderSteps<Answer>, 'recheck'>) {
    if (isWaiting) return
    if (kit.isClickCreateOrder) return kit.tellIfOrdered()
    const isPromised = kit.promiseOf(steps)
    pending.retry()
    if (!kit.isRestored() || !kit.checkCostModuleRequire()) return
    if (!pending.haveEnded() && !(await waitForChecks() && kit.checkCostModuleRequire())) return
    let done = () => {}
    const loading = () => void covering(() => new Promise<void>(resolve => (done = resolve)), '提交中...')
    await kit.submitOrder({ loading, done: () => done() }, { ...steps, recheck: () => true }, isPromised)
  }

  return { placeOrder }
}
