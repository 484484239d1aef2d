import { ref } from 'vue'
import { covering } from '@/kit/cover'
import { draft } from '@/kit/draft'
import { currentPage, navigateTo, redirectTo, usePage } from '@/kit/page'
import { type PaymentProvider, phone } from '@/kit/phone'
import { type QueryValues, withQuery } from '@/kit/query'
import { getCurrentWebsiteUrl } from '@/common/addresses'
import { inChannel } from '@/common/channels'
import { GetPayInfoByPayType, otherAccounts, type PayableKey, type PayRequest, payTypes } from '@/common/endpoints/payment/pay'
import { Toast } from '@/common/feedback'
import { tellOrdersChanged } from '@/common/orderNews'
import { refusalOf, refusalText } from '@/common/refusals'
import { ask, GetResultState } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { forgetOrder, isOrderUnderWay, noteOrder, whileUnderWay } from '@/mixins/orderForm/underWay'
import { invoiceDetailPage, invoiceFee, justPaid } from '@/mixins/payment/paidOrder'
import { lendAlsoFor, payLinkOf } from '@/mixins/payment/payLink'

const resultPage = '/pages/payment/paySuccess/paySuccess'
const providers: Record<number, PaymentProvider> = {
  [payTypes.alipay]: 'alipay',
  [payTypes.otherAlipay]: 'alipay',
  [payTypes.weChat]: 'wxpay',
}
/** The service settles these itself. */
export const accountTypes = [payTypes.company, payTypes.points, ...otherAccounts]

/** The three ways in which money is taken: by an app, on a web page, or from an account. */
export function payingMixin(
  order: {
    isInternational(): boolean
    isChange(): boolean
    /** ms */
    payUntil(): number | undefined
    /** Names the order and what it asks for. */
    sumDue(): string
  },
  onPaid: () => void,
  onUnknown: () => Promise<void>,
  readAgain: () => Promise<void>,
) {
  const page = usePage()
  const isInPay = ref(false)
  /** He may have paid on a web page, or in the payment app under which the phone has ended this one. */
  let isOutcomeOpen: boolean | undefined
  isOutcomeOpen = draft('isOutcomeOpen', () => isInPay.value || isOutcomeOpen || undefined)()
  const resultQuery = ({ SerialNo, ProductType, CreateOrderPay = false, AdditionalValueAddedProductType }: PayableKey) => {
    const [isInternational, isChange] = [order.isInternational(), order.isChange()].map(is => is || undefined)
    const { isoutpay } = page.query
    const payUntil = isChange && (order.payUntil() || undefined)
    return { SerialNo, ProductType, CreateOrderPay, AdditionalValueAddedProductType, isInternational, isChange, payUntil, isoutpay }
  }
  const isInFront = () => currentPage() === page
  /** Over another page it would be taken for that one's order. */
  const tell = ({ SerialNo }: PayRequest, text = '') => Toast(isInFront() ? text : `订单${SerialNo}：${text}`)

  async function pay(request: PayRequest) {
    if (isInPay.value) return
    isInPay.value = true
    try {
      const provider = providers[request.Type]
      if (provider) await userPay(request, provider)
      else if (request.Type === payTypes.lianLian) await h5UserPay(request)
      else if (accountTypes.includes(request.Type)) await payCompany(request)
    }
    finally {
      isInPay.value = false
    }
  }

  function askForOutcome(request: PayRequest) {
    if (!isInFront()) return tell(request, '没有收到结果，可能已支付，请查看订单')
    // The answer may be lost too: an iPhone cuts off all calls as soon as a reload begins.
    isOutcomeOpen = true
    return onUnknown()
  }

  /** The successful reply; anything else is told. */
  async function send(request: PayRequest, takesMoney = false) {
    const sending = () => ask(GetPayInfoByPayType, request)
    // A gateway may give up on what the service still carries out.
    const reply = await covering(takesMoney ? () => whileUnderWay(order.sumDue(), sending()) : sending)
    if (GetResultState(reply)) return reply
    const refusal = refusalOf(reply)
    // The end of his session refuses it too, and says enough.
    if (refusal === undefined) return
    if (!refusal && takesMoney) return void await askForOutcome(request)
    tell(request, refusalText(refusal))
    // The order may have been paid or cancelled elsewhere.
    if (refusal && isInFront()) await readAgain()
  }

  function finish(request: PayRequest, goOn: () => void) {
    onPaid()
    // A payment app takes the money after the service's reply.
    tellOrdersChanged()
    if (isInFront()) return goOn()
    tell(request, '支付成功')
  }

  function showPaid(query: QueryValues & { SerialNo?: string }) {
    justPaid.put(query.SerialNo)
    redirectTo(resultPage, query)
  }

  async function userPay(request: PayRequest, provider: PaymentProvider) {
    const reply = await send(request)
    if (!reply || !isInFront()) return
    // Noted before: many an app takes the money without a word, and this one may be ended under it.
    const sum = order.sumDue()
    const isFirst = !isOrderUnderWay(sum)
    noteOrder(sum)
    await phone.requestPayment(provider, reply.PayPram ?? '').then(
      () => finish(request, () => showPaid(resultQuery(request))),
      (error?: { isUnknown?: boolean }) => {
        if (error?.isUnknown) return askForOutcome(request)
        if (isFirst) forgetOrder(sum)
        tell(request, '支付失败')
      },
    )
  }

  async function h5UserPay(request: PayRequest) {
    const { RefId } = GetSettings()
    const query = { ...resultQuery(request), RefId: inChannel('returnsWithChannel') ? RefId : undefined }
    const ReturnUrl = payLinkOf(page.query).resultUrl || withQuery(`${getCurrentWebsiteUrl()}#${resultPage}`, query)
    const reply = await send({ ...request, ReturnUrl, PlatId: '1002' })
    if (!reply || !isInFront()) return
    isOutcomeOpen = true
    noteOrder(order.sumDue())
    navigateTo('/pages/index/iframeWeb', { url: reply.PayPram })
  }

  async function payCompany(request: PayRequest) {
    const reply = await send(request, true)
    if (!reply) return
    lendAlsoFor(reply.SerialNo)
    finish(request, () => {
      if (Number(request.ProductType) === invoiceFee) return redirectTo(invoiceDetailPage, { id: request.SerialNo })
      showPaid({ ...resultQuery(request), SerialNo: reply.SerialNo, invoiceProductType: 0 })
    })
  }

  return { isInPay, pay, mayHavePaid: () => isOutcomeOpen, closeOutcome: () => void (isOutcomeOpen = undefined) }
}
