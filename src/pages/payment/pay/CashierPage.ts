import { computed, reactive, ref, watch } from 'vue'
import { covering } from '@/kit/cover'
import { draft } from '@/kit/draft'
import { currentPage, onHide, onLoad, onShow, usePage } from '@/kit/page'
import { inChannel } from '@/common/channels'
import { DecryDidiData } from '@/common/endpoints/car/didi'
import { GetOrderInfoAfterPayment, GetOrderPayInfo, type PayInfo, payTypes, type PayWay } from '@/common/endpoints/payment/pay'
import { stamp } from '@/common/clock'
import { agrees, Confirm, Toast } from '@/common/feedback'
import { productTypeConfig } from '@/common/products'
import { isUnknownUser } from '@/common/members/lender'
import { tellOrdersChanged } from '@/common/orderNews'
import { succeeded } from '@/common/refusals'
import { ask, GetResultState } from '@/common/request'
import { $Sensors } from '@/common/analytics/sensors'
import { toFen, toYuan } from '@/common/utils/money'
import { answerMixin } from '@/mixins/common/answer'
import { promise } from '@/mixins/common/commitment'
import { freshFor } from '@/mixins/common/currentRecord'
import { isOrderUnderWay } from '@/mixins/orderForm/underWay'
import { countdownMixin, countdownText, msUntil } from '@/mixins/orders/countdown'
import { payableKey, payInfoRequest } from '@/mixins/payment/payInfo'
import { payLinkOf } from '@/mixins/payment/payLink'
import { isStillDue } from '@/mixins/payment/stillDue'
import { getWxCode } from '@/mixins/payment/weChatCode'
import { leavingMixin } from './leaving'
import { accountTypes, payingMixin } from './paying'

/** Every order is paid here, and so is an invoice's delivery fee. */
export function CashierPage() {
  const page = usePage()
  const { query } = page
  /** Once it is paid, no reply says so any more. */
  const wasAbroad = draft('isAbroad', (): true | undefined => order.isInternational() || undefined)()
  const order = {
    serialNo: query.serialNo ?? '',
    isInternational: () => info.last ? !!info.last.PayInfo.IsInternational : !!wasAbroad,
    isChange: () => !!payInfo.value.IsChangeOrder,
    payUntil: () => info.last && info.last.readAt + msUntil(payInfo.value.Time, payInfo.value.SystemTime),
    sumDue: () => [order.serialNo, order.isChange(), payInfo.value.Title, payPriceInFen.value].join(' '),
  }
  /** The user's own choice: a phone may end the app while a payment app is in front. */
  let ownWay: number | undefined
  ownWay = draft('way', () => ownWay)()
  const payType = ref(ownWay ?? 0)
  const { toDetail, letBackThrough } = leavingMixin(order)

  // ---- what there is to pay

  const isHandedOver = ref(Number(query.productType) !== productTypeConfig.car || !!Number(query.isoutpay) || query.appPay === '1')
  /** Nothing is paid by an outdated one, nor told of it. */
  const info = answerMixin(() => query.serialNo ?? '', fetchPayInfo, { isOnDemand: true })

  async function fetchPayInfo() {
    if (!isHandedOver.value) await takeCarOrderNo()
    const request = await payInfoRequest(order.serialNo, query)
    const track = $Sensors.requestTrackCurry()
    const reply = await ask(GetOrderPayInfo, request)
    if (reply) track('获取支付订单信息', GetOrderPayInfo)
    return { ...succeeded(reply), recommendedPoints: request.ScenarioValue, readAt: stamp() }
  }

  async function takeCarOrderNo() {
    // The outside pay page writes "%uXXXX" too, which only `unescape` reads.
    const params = { client_id: unescape(query.clientId ?? '0'), data_encode: unescape(order.serialNo).replace(/\s/g, '+') }
    const { Data } = succeeded(await ask(DecryDidiData, params))
    if (!Data?.OrderSerialNo) throw { Msg: '没有找到这个订单' }
    order.serialNo = Data.OrderSerialNo
    isHandedOver.value = true
  }

  const canPayWith = (ways: PayWay[] = [], type: number) => ways.find(({ Type, IsCanSelect }) => Type === type && IsCanSelect)

  async function look() {
    await covering(info.load)
    // Paid, cancelled or run out: the lists below still offer to pay it.
    if (info.isRefused) tellOrdersChanged()
    if (currentPage() !== page || !canPayWith(info.value?.PayTypeList, payTypes.weChat) || payLinkOf(query).WXCode) return
    await getWxCode()
  }

  const lookAgain = () => mayHavePaid() ? askForOutcome() : look()

  async function load() {
    await lookAgain()
    if (info.isRefused && isHandedOver.value && inChannel('orderForCashier')) toDetail()
  }
  onLoad(load)

  function readAgain() {
    info.outdate()
    return look()
  }

  // On a page above, or in another app, the order may be paid or cancelled.
  onHide(() => info.value && (currentPage() !== page || !isInPay.value) && info.outdate())
  // Whoever has come back from the login page would be sent there again.
  onShow(() => info.value || info.isUnderWay || isUnknownUser() ? undefined : lookAgain())

  // ---- the time to pay

  const countdown = countdownMixin(() => {
    info.outdate()
    return settleDeadline()
  }, { tickAtOnce: true })

  watch(() => info.value, (reply) => {
    countdown.stop()
    if (!reply) return
    const { PayInfo: { Hits, Time, SystemTime }, PayTypeList: ways } = reply
    payType.value = (canPayWith(ways, payType.value) ?? ways?.findLast(way => way.IsSelect === 1))?.Type ?? 0
    const ms = msUntil(Time, SystemTime)
    // The service may go on taking money after the time that it gives.
    const isDue = currentPage() === page && Hits?.includes('Time') && ms > 0
    countdown.start(isDue ? Math.max(ms, 1000) : Number.NaN)
  }, { flush: 'sync' })

  /** Whether it asks for no more money, once that is known. */
  async function isOver() {
    if (!info.value) return info.isRefused || undefined
    const isDue = await covering(() => isStillDue(payableKey(order.serialNo, query), order.isChange()))
    if (isDue !== false) return isDue && false
    tellOrdersChanged()
    return true
  }

  /** When the time is over the order may be paid: by a payment whose reply was lost, or on another phone. */
  async function settleDeadline() {
    // A payment that is under way may yet succeed.
    if (isInPay.value || info.value || info.failure || currentPage() !== page) return
    const { IsChangeOrder } = payInfo.value
    await look()
    if (!await isOver()) return
    const receipt = await ask(GetOrderInfoAfterPayment, { OrderSerialNo: order.serialNo, ProductType: query.productType ?? '' })
    const isPaid = GetResultState(receipt) && (!IsChangeOrder || !!receipt?.OrderInfo?.ChangeOrderNo)
    if (receipt && !isPaid) await Confirm('', `订单在规定时间内未支付${IsChangeOrder ? '，改签申请' : ',订单'}已取消`, '确定')
    // The number may be an earlier change's.
    else if (receipt && IsChangeOrder) await Confirm('', '改签的支付时间已过，请查看订单确认改签结果', '确定')
    toDetail()
  }

  // ---- what is shown

  const shown = computed(() => info.failure ? undefined : info.last)
  const payInfo = computed((): PayInfo => shown.value?.PayInfo ?? {})
  const ways = computed(() => shown.value?.PayTypeList ?? [])
  const timeLeft = computed(() => countdownText(countdown.secondsLeft.value))
  const payPriceInFen = computed(() => toFen(payInfo.value.Price?.[1]))
  const showPayPrice = computed(() => {
    const way = ways.value.find(({ Type }) => Type === payType.value)
    return toYuan(Math.max(payPriceInFen.value - toFen(way?.CouponsAmount), 0))
  })

  // ---- paying

  const { isInPay, pay, mayHavePaid, closeOutcome } = payingMixin(order, () => {
    countdown.stop()
    letBackThrough()
  }, askForOutcome, readAgain)

  function checkPayWay({ Type, IsCanSelect }: PayWay) {
    if (IsCanSelect && !isInPay.value) payType.value = ownWay = Type
  }

  /** The service may hear much later of what was taken outside of this app, and asks for the same sum until then. */
  async function isWanted() {
    if (!isOrderUnderWay(order.sumDue())) return true
    const content = '该订单可能刚刚已支付，到账需要一些时间。请稍后查看订单，以免重复支付。'
    return await agrees(content, '继续支付', '暂不支付')
  }

  /** An account pays without showing its sum again, which may be another one since a change on another phone. */
  async function isAsShown(isKept: () => Promise<boolean>) {
    if (!info.value || !accountTypes.includes(payType.value)) return !!info.value
    if (stamp() - info.value.readAt > freshFor) await readAgain()
    return !!info.value && currentPage() === page && isKept()
  }

  async function goToPay() {
    const isKept = promise(() => ({
      支付内容: payInfo.value.Title,
      支付金额: showPayPrice.value,
      支付方式: ways.value.find(({ Type }) => Type === payType.value)?.Title,
    }), '支付')
    // Last: while he is asked he may look into his payment app, after which the page has read its sum and ways anew.
    if (await isWanted() && await isAsShown(isKept)) await pay({ Type: payType.value, ...payableKey(order.serialNo, query) })
    await settleDeadline()
  }

  /** What the service no longer offers for payment is paid or has run out; the order's page says which. */
  async function askForOutcome() {
    await readAgain()
    const isSettled = await isOver()
    if (isSettled !== undefined) closeOutcome()
    if (isSettled) toDetail()
    else if (info.value) Toast('尚未收到支付结果，如已付款请稍后查看订单')
  }

  return reactive({
    orderInfoData: shown,
    payType,
    TotalBonusPointsAmount: computed(() => Number(shown.value?.recommendedPoints ?? shown.value?.TotalBonusPointsAmount ?? 0)),
    isShowPayInfo: computed(() => !info.failure),
    msg: computed(() => info.failure ?? ''),
    canRetry: computed(() => !!info.failure && (!info.isRefused || !isHandedOver.value)),
    isInPay,
    payInfo,
    /** The countdown stands after the first. Nothing where it has no time to tell. */
    hints: computed(() => {
      const parts = payInfo.value.Hits?.split('Time') ?? []
      return parts.length > 1 && !timeLeft.value ? [] : parts
    }),
    timeLeft,
    filterPayTypeList: computed(() => ways.value.filter(({ Type }) => Type !== payTypes.lianLian)),
    showPayPrice,
    EnterpriseAmount: computed(() => toYuan(toFen(payInfo.value.TotalAmount) - payPriceInFen.value).toFixed(2)),
    showBtn: computed(() => payType.value !== payTypes.points),
    load,
    checkPayWay,
    goToPay,
  })
}
