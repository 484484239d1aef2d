import { computed, reactive, toRefs } from 'vue'
import { currentPage, onHide, onLoad, onShow, usePage } from '@/kit/page'
import { inChannel } from '@/common/channels'
import { DecryDidiData } from '@/common/endpoints/car/didi'
import { GetOrderPayInfo, type PayInfoReply, payTypes, type PayWay } from '@/common/endpoints/payment/pay'
import { Confirm, Loading, Toast } from '@/common/feedback'
import { productTypeConfig } from '@/common/products'
import { isUnknownUser } from '@/common/members/lender'
import { failureText, refusalOf } from '@/common/refusals'
import { ask, GetResultState } from '@/common/request'
import { $Sensors } from '@/common/analytics/sensors'
import { toFen, toYuan } from '@/common/utils/money'
import { loadingMixin } from '@/mixins/common/pageRequests'
import { countdownMixin, countdownText, msUntil } from '@/mixins/orders/countdown'
import { payLinkOf } from '@/mixins/payment/payLink'
import { leavingMixin } from './leaving'
import { payableKey, payInfoRequest } from './payInfo'
import { payingMixin } from './paying'
import { getWxCode } from './weChatCode'

/** Every order is paid here, and so is an invoice's delivery fee. */
export function CashierPage() {
  const page = usePage()
  const { query } = page
  const order = { serialNo: query.serialNo ?? '', isInternational: () => !!state.orderInfoData?.PayInfo.IsInternational }
  const state = reactive({
    orderInfoData: undefined as PayInfoReply | undefined,
    payType: 0,
    TotalBonusPointsAmount: 0,
    isShowPayInfo: true,
    msg: '',
    canRetry: false,
  })
  let hasExpired = false
  let wasCovered = false

  const { hideLoading } = loadingMixin()
  const { toDetail, letBackThrough } = leavingMixin(order)
  const countdown = countdownMixin(() => {
    hasExpired = true
    return tellExpiry()
  }, { endsAt: 1 })
  const { isInPay, pay } = payingMixin(() => {
    countdown.stop()
    hasExpired = false
    letBackThrough()
  }, askForOutcome, readAgain)

  // ---- loading

  const isFromDidi = Number(query.productType) === productTypeConfig.car && !Number(query.isoutpay) && query.appPay !== '1'
  let isHandedOver = !isFromDidi
  const load = () => isHandedOver ? getPayOrderInfo() : getCarOrderNo()
  onLoad(load)

  async function getCarOrderNo() {
    Loading()
    // The outside pay page writes "%uXXXX" too, which only `unescape` reads.
    const params = { client_id: unescape(query.clientId ?? '0'), data_encode: unescape(order.serialNo).replace(/\s/g, '+') }
    const reply = await ask(DecryDidiData, params)
    hideLoading()
    const serialNo = GetResultState(reply) && reply?.Data?.OrderSerialNo
    if (!serialNo) {
      const msg = GetResultState(reply) ? '没有找到这个订单' : failureText(refusalOf(reply))
      return void Object.assign(state, { isShowPayInfo: false, msg, canRetry: true })
    }
    isHandedOver = true
    order.serialNo = serialNo
    await getPayOrderInfo()
  }

  async function getPayOrderInfo() {
    Loading()
    const request = await payInfoRequest(order.serialNo, query)
    const track = $Sensors.requestTrackCurry()
    const reply = await ask(GetOrderPayInfo, request)
    hideLoading()
    if (reply) track('获取支付订单信息', GetOrderPayInfo)
    if (reply && GetResultState(reply)) return show(reply, request.ScenarioValue)

    // Only once, or the way back from the order would lead to the order again.
    if (reply && !wasCovered && inChannel('orderForCashier')) toDetail()
    else Object.assign(state, { isShowPayInfo: false, msg: failureText(refusalOf(reply)), canRetry: !reply })
  }

  async function show(reply: PayInfoReply, recommendedPoints?: string | number) {
    const { PayInfo: { Hits, Time, SystemTime }, PayTypeList: ways = [] } = reply
    const chosen = ways.find(({ Type, IsCanSelect }) => Type === state.payType && IsCanSelect) ?? ways.findLast(way => way.IsSelect === 1)
    Object.assign(state, {
      orderInfoData: reply,
      payType: chosen?.Type ?? 0,
      TotalBonusPointsAmount: Number(recommendedPoints ?? reply.TotalBonusPointsAmount ?? 0),
      isShowPayInfo: true,
    })
    if (currentPage() !== page) return
    if (Hits?.includes('Time')) countdown.start(msUntil(Time, SystemTime))
    if (ways.some(({ Type, IsCanSelect }) => Type === payTypes.weChat && IsCanSelect) && !payLinkOf(query).WXCode) await getWxCode()
  }

  // On a page above, or in another app, the order may be paid or cancelled; so the cashier asks again when it is back.
  let isOld = false
  onHide(() => {
    isOld = !isInPay.value
    if (currentPage() === page) return
    isOld = wasCovered = true
    hasExpired = false
    countdown.stop()
  })
  onShow(async () => {
    if (!isOld) return
    isOld = false
    // He has come back from the login page, and would be sent there again.
    if (!isUnknownUser()) await load()
  })

  // ---- what is shown

  const payInfo = computed(() => state.orderInfoData?.PayInfo ?? {})
  const ways = computed(() => state.orderInfoData?.PayTypeList ?? [])
  const payPriceInFen = computed(() => toFen(payInfo.value.Price?.[1]))
  const reductionInFen = computed(() => toFen(ways.value.find(({ Type }) => Type === state.payType)?.CouponsAmount))

  // ---- paying

  function checkPayWay({ Type, IsCanSelect }: PayWay) {
    if (IsCanSelect && !isInPay.value) state.payType = Type
  }

  async function goToPay() {
    await pay({ Type: state.payType, ...payableKey(order.serialNo, query) })
    await tellExpiry()
  }

  async function readAgain() {
    countdown.stop()
    hasExpired = false
    await getPayOrderInfo()
  }

  /** What the service no longer offers for payment is paid or has run out; the order's page says which. */
  async function askForOutcome() {
    await readAgain()
    if (state.isShowPayInfo) Toast('尚未收到支付结果，如已付款请稍后查看订单')
    else if (!state.canRetry) toDetail()
  }

  /** Not during a payment, which may yet succeed. */
  async function tellExpiry() {
    if (!hasExpired || isInPay.value) return
    hasExpired = false
    const text = payInfo.value.IsChangeOrder ? '订单在规定时间内未支付，改签申请已取消' : '订单在规定时间内未支付,订单已取消'
    await Confirm('', text, '确定')
    toDetail()
  }

  return reactive({
    ...toRefs(state),
    isInPay,
    payInfo,
    /** The countdown stands after the first. */
    hints: computed(() => payInfo.value.Hits?.split('Time') ?? []),
    timeLeft: computed(() => countdownText(countdown.secondsLeft.value)),
    filterPayTypeList: computed(() => ways.value.filter(({ Type }) => Type !== payTypes.lianLian)),
    showPayPrice: computed(() => toYuan(Math.max(payPriceInFen.value - reductionInFen.value, 0))),
    EnterpriseAmount: computed(() => toYuan(toFen(payInfo.value.TotalAmount) - payPriceInFen.value).toFixed(2)),
    showBtn: computed(() => state.payType !== payTypes.points),
    load,
    checkPayWay,
    goToPay,
  })
}
