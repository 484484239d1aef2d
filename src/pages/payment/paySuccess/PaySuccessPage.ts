import { computed, reactive, watch } from 'vue'
import { draft } from '@/kit/draft'
import { navigateTo, onBackPress, usePage } from '@/kit/page'
import { isEdition } from '@/common/addresses'
import { stamp } from '@/common/clock'
import { GetOrderInfoAfterPayment, GetOrderPayInfo, type PaidOrder } from '@/common/endpoints/payment/pay'
import { lenderOf } from '@/common/members/lender'
import { productTypeConfig } from '@/common/products'
import { $request, ask, GetResultState } from '@/common/request'
import { shownSettings } from '@/common/settings'
import { openingMixin } from '@/mixins/common/pageRequests'
import { msUntil } from '@/mixins/orders/countdown'
import { goHome } from '@/mixins/orders/home'
import { invoiceDetailPage, invoiceFee, justPaid, openOrderPage, tripListPage } from '@/mixins/payment/paidOrder'
import { payInfoRequest } from '@/mixins/payment/payInfo'
import { lendAlsoFor, payLinkOf } from '@/mixins/payment/payLink'
import { isStillDue } from '@/mixins/payment/stillDue'
import { cardsOf } from './cards'

const { hotel, flight, train, car, takeout } = productTypeConfig

const afterArrival = '将在您抵达目的地后3-5个工作日内生效'
const afterPayment = '将在您支付成功后3-5个工作日内生效'
const pointsNotes: Record<number, string> = {
  [hotel]: '将在您离店后3-5工作日内生效',
  [flight]: afterArrival,
  [train]: afterArrival,
  [car]: afterPayment,
  [takeout]: afterPayment,
}

/** Takes the cashier's place once the money is taken. */
export function PaySuccessPage() {
  const page = usePage()
  const { query } = page
  const { SerialNo = '', ProductType = '', CreateOrderPay, isInternational, isChange, payUntil } = query
  const productType = Number(ProductType)
  let isBack = !!SerialNo

  const params = { OrderSerialNo: SerialNo, ProductType, CreateOrderPay }
  // A web payment also leads those here who have given up.
  const takeKept = draft('isToldPaid', (): true | undefined => isToldPaid || undefined)
  const isToldPaid = !!SerialNo && (justPaid.take() === SerialNo || !!takeKept())
  const { content: paid, ...opening } = openingMixin(async () => {
    if (!SerialNo) return
    // A payment app tells the user before it tells the service, or it took the money too late.
    return isToldPaid ? readReceipt().catch((): PaidOrder => ({ Tips: '最新状态请稍后查看订单' })) : readReceipt()
  })

  /** The order's receipt may be older than its change or its faster grab: what still asks for money is not paid. */
  async function checkNothingIsDue() {
    const request = await payInfoRequest(SerialNo, { ...query, productType: ProductType, CreateOrder: CreateOrderPay })
    const due = await ask(GetOrderPayInfo, request)
    if (!due) throw null
    if (!GetResultState(due)) return
    const isDue = await isStillDue(request, isChange === 'true')
    if (isDue !== false) throw isDue ? { Msg: '款项尚未到账' } : null
    // Once its time is over, an order that offers no payment may as well be cancelled.
    if (!(msUntil(due.PayInfo.Time, due.PayInfo.SystemTime) > 0)) throw { Msg: '支付结果请查看订单' }
  }

  async function readReceipt(): Promise<PaidOrder> {
    if (!isToldPaid || isChange === 'true') await checkNothingIsDue()
    const receipt = await $request({ apiName: GetOrderInfoAfterPayment, params })
    // A change that has run out asks for nothing either, and an earlier one leaves its number.
    if (isChange === 'true' && !receipt.OrderInfo?.ChangeOrderNo) throw { Msg: '改签尚未支付' }
    if (isChange === 'true' && stamp() > Number(payUntil)) throw { Msg: '改签结果请查看订单' }
    return receipt
  }

  const isPaid = computed(() => isToldPaid || !!paid.value)
  watch(isPaid, isPaid => (page.title = isPaid ? '支付成功' : '支付结果'), { immediate: true })

  const ChangeOrderNo = computed(() => ([flight, train].includes(productType) && paid.value?.OrderInfo?.ChangeOrderNo) || '')
  const showsPoints = computed(() => shownSettings.value.isOpenBonusPoints === 1 && !isEdition('pellix'))

  function toHome() {
    isBack = false
    return goHome(train)
  }

  function checkOrder() {
    isBack = false
    const { resultUrl } = payLinkOf(query)
    lendAlsoFor(ChangeOrderNo.value)
    const isAbroad = paid.value?.IsInternational ?? ['1', 'true'].includes(isInternational ?? '')
    if (openOrderPage(productType, ChangeOrderNo.value || SerialNo, isAbroad)) return
    if (lenderOf()) return resultUrl ? location.assign(resultUrl) : toHome()
    if (productType === car) navigateTo('/pages/product3.0/car/index/index', { orderNo: SerialNo, isList: 1 })
    else if (productType === takeout) navigateTo(tripListPage, { productType, orderNo: SerialNo })
    else if (productType === invoiceFee) navigateTo(invoiceDetailPage, { id: SerialNo })
  }

  onBackPress(() => {
    if (!isBack) return false
    checkOrder()
    return true
  })

  return reactive({
    SerialNo,
    productType,
    ...opening,
    isPaid,
    ChangeOrderNo,
    tip: computed(() => paid.value?.Tips),
    isBusiness: computed(() => paid.value?.IsTravelBusinessOrder === 1),
    cards: computed(() => cardsOf(productType, paid.value?.ProductInfo)),
    points: computed(() => (showsPoints.value && paid.value?.TotalBonusPointsAmount) || 0),
    pointsNote: pointsNotes[productType],
    toHome,
    checkOrder,
  })
}
