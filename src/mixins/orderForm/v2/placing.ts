import { covering } from '@/kit/cover'
import type { Envelope } from '@/common/request'
import type { OrderFormKit } from '../orderFormKit'
import type { OrderSteps } from '../submission'

/** The second generation has no overlay of its own: the page is covered, and says what for. */
export function placingMixin(kit: OrderFormKit) {
  function placeOrder<Answer extends Envelope>(steps: OrderSteps<Answer>) {
    let done = () => {}
    const loading = () => void covering(() => new Promise<void>(resolve => (done = resolve)), '正在校验订单数据')
    return kit.submitOrder({ loading, done: () => done() }, { ...steps, send: () => covering(steps.send, '提交中...') })
  }

  return { placeOrder }
}
