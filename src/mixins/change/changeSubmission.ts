import { navigateTo, pages, usePage } from '@/kit/page'
import type { ChangeOutcome } from '@/common/endpoints/orders/changes'
import { agrees } from '@/common/feedback'
import { productTypeConfig } from '@/common/products'
import { tellRefusal } from '@/common/refusals'
import type { Envelope } from '@/common/request'
import { orderPageOf } from '@/common/travel/orderPageOf'
import { afterSalesMixin, type Sending } from '@/mixins/orders/afterSales'
import { type ChangeProduct, changeProducts } from './products'

interface ChangeSending extends Sending {
  /** Without it the refusal is a toast. */
  onRefused?: (reply: Envelope) => unknown
}

/** No reply says so: only the order's page, to the first page of the change or refund. */
export const isFlightAbroad = () =>
  pages.findLast(({ route }) => /^pages\/order3\.0\/flight\/(rebook|refund)\/index$/.test(route))?.query.isInternational === 'true'

/** Sends a change or a refund of an order, once, and leads on to the cashier or to the order. */
export function changeSubmissionMixin(product: ChangeProduct, serialNo: string, orderQuery = {}) {
  const page = usePage()
  const { submit } = afterSalesMixin()
  /** Who comes back from the cashier and sends the same again is shown the order, without a second request. */
  let done: string | undefined

  const orderPage = orderPageOf(productTypeConfig[product], product === 'flight' && isFlightAbroad())!
  const openOrder = (orderNo = serialNo) => navigateTo(orderPage, { orderNo, ...orderQuery })

  function leadOn({ IsBoss, AuditStatus, CanPay, OrderSerialNo }: ChangeOutcome) {
    if (!CanPay || !(IsBoss || AuditStatus === 1)) return openOrder(OrderSerialNo || serialNo)
    navigateTo('/pages/payment/pay/pay', { serialNo, productType: changeProducts[product].productType })
  }

  async function tellNoReply() {
    const confirm = await agrees('网络异常，申请可能已经提交。请先查看订单，以免重复提交。', '查看订单', '留在本页')
    if (confirm) openOrder()
  }

  /** `request` rejects as `$request` does. */
  async function send<Params extends object>(
    params: Params,
    request: (params: Params) => Promise<ChangeOutcome>,
    { onRefused = tellRefusal, ...sending }: ChangeSending = {},
  ) {
    const wish = JSON.stringify(params)
    if (done === wish) return openOrder()
    let outcome: ChangeOutcome = {}
    async function carryOut() {
      outcome = await request(params)
      done = wish
    }
    try {
      if (await submit(carryOut, sending)) leadOn(outcome)
    }
    catch (error) {
      if (error === undefined || error instanceof Error || (error !== null && !pages.includes(page))) throw error
      await (error === null ? tellNoReply() : onRefused(error as Envelope))
    }
  }

  return { send, openOrder }
}
