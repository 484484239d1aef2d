import { computed, reactive, shallowReactive, toRefs, watch } from 'vue'
import { onEvent } from '@/kit/events'
import { currentPage, navigateTo, onHide, onShow, pages, redirectTo, usePage } from '@/kit/page'
import { phone } from '@/kit/phone'
import { carButtons, carOrderStatus, QueryOrderExt, type RideState } from '@/common/endpoints/car/order'
import type { CarTypeGroup } from '@/common/endpoints/car/prices'
import { Confirm, Toast } from '@/common/feedback'
import { addFrequentlyUsed } from '@/common/travel/frequentlyUsed'
import { productTypeConfig } from '@/common/products'
import { failureText, succeeded } from '@/common/refusals'
import { $request, ask } from '@/common/request'
import { GetSettings, isBusinessBooking } from '@/common/settings'
import { submittedButUnread } from '@/mixins/common/currentRecord'
import type { OrderDrawing, RidePlace } from '../ride'
import { calledRide } from '../rideRecord'
import { stages } from './bottomSubmit'
import { cancellationMixin } from './cancellation'
import { didiOrderMixin } from './didiOrder'
import { orderDrawings } from './drawings'
import { didiReminder, driverWait, waitedMs } from './driverWait'
import { orderFollower } from './follower'
import { buttonsOf } from './rideTexts'
import { carTypesOf, iconsOf } from './selection'

const { calling, timedOut } = carOrderStatus
const stageTitles = ['', '正在校验差旅信息…', '正在校验订单信息…', '正在通知司机接单…']

export interface PanelHost {
  orderNo: string
  validateStep: number
  selectedPriceList: CarTypeGroup[]
  startPosition: RidePlace
  endPosition: RidePlace
  mapDrawingWithOrderNo: OrderDrawing
  /** With true: to a fresh booking. */
  onBackClick(force?: boolean): void
}

/** An order from the tap on the call button to its end. */
export function processPanelMixin(page: PanelHost) {
  const own = usePage()
  const state = shallowReactive({
    /** The last whole answer. */
    result: undefined as RideState | undefined,
    /** None before the first answer. */
    orderStatus: undefined as number | undefined,
    hasDriverPosition: false,
    /** Why the last poll has failed. */
    failure: '',
    /** A command has been sent since the last answer. */
    isOutdated: false,
    showCommolyUsedBtn: false,
    showDidiRemind: false,
  })
  const didi = didiOrderMixin()
  const noticeMapDrawing = orderDrawings(drawing => (page.mapDrawingWithOrderNo = drawing))
  const follower = orderFollower({
    async read(OrderStatus) {
      const reply = succeeded(await ask(QueryOrderExt, { OrderSerialNo: page.orderNo, OrderStatus }))
      if (!reply.Data?.orderDetail) throw reply
      return reply.Data
    },
    onAnswer,
    onFailure: refusal => (state.failure = failureText(refusal, '订单加载失败')),
  })
  const readAgain = async () => pages.includes(own) && await follower.start()
  const cancellation = cancellationMixin({
    orderNo: () => page.orderNo,
    send: (apiName, params) => $request({ apiName, params }),
    ask: async ({ title, content }) => currentPage() === own && (await Confirm(title, content, '确定取消', '暂不取消', true)).confirm,
    tell: (text, refusal) => Toast(failureText(refusal, text)),
    lacksReason: '请选择取消原因',
    readAgain,
    onCancelled: readAgain,
  })
  const wait = driverWait({
    title: '提示',
    content: '附近暂无司机接单，请您重新下单',
    cancel: () => cancellation.handleCancelOrder(),
    isCanceling: () => cancellation.isCanceling.value,
    async readStatus() {
      await follower.start()
      return state.failure ? undefined : state.orderStatus
    },
    onOver(isOrderedAnew) {
      cancellation.withdraw()
      if (isOrderedAnew && pages.includes(own)) page.onBackClick(true)
    },
  })
  let wasHidden = false

  /** Told by the answer that names the driver too, not by a short one before it. */
  const isReDispatch = computed(() => !!state.result?.orderDetail.IsReDispatch)

  /** Of the waiting card; `none` once the order card has taken its place. */
  const validateStep = computed(() =>
    state.orderStatus === undefined ? page.validateStep : state.orderStatus === calling ? stages.calling : stages.none)

  const selectedCarIcon = computed(() => {
    const brands = state.result?.orderDesc?.CarBrandList
    return brands?.length ? brands.map(({ BrandIconUrl }) => BrandIconUrl) : iconsOf(page.selectedPriceList)
  })

  const title = computed(() => {
    if (cancellation.isCanceling.value) return '正在取消中'
    if (!validateStep.value) return state.result?.orderDesc?.orderStatusDesc ?? ''
    return isReDispatch.value ? '正在改派中，请耐心等待' : stageTitles[validateStep.value]
  })

  function onAnswer(ride: RideState, isChange: boolean) {
    const { orderStatus, IsCommonlyUsed, startName } = ride.orderDetail
    const hasDriverPosition = !!ride.driverDetail?.dlng
    Object.assign(state, { orderStatus, hasDriverPosition, failure: '', isOutdated: false })
    // Whoever read on would take his order for cancelled, or cancel it twice.
    if (orderStatus !== calling && orderStatus !== timedOut) wait.withdraw()
    const waited = waitedMs(ride.orderDetail)
    if (isChange) wait.stop()
    if (isChange && orderStatus === calling && waited !== undefined) wait.start(waited, ride)
    if (isChange && startName) Object.assign(state, { result: ride, showCommolyUsedBtn: !IsCommonlyUsed })
    noticeMapDrawing(ride, isChange, selectedCarIcon.value.length)
  }

  watch(() => page.orderNo, orderNo => orderNo && follower.start(), { immediate: true })
  onEvent('refreshTripList', () => (state.isOutdated = state.orderStatus !== undefined))
  // The cashier and DiDi's page change the order.
  onHide(() => (wasHidden = true))
  onShow(() => wasHidden && page.orderNo && follower.start())

  const remindOfDidi = didiReminder(() => (state.showDidiRemind = true))
  watch(validateStep, stage => remindOfDidi(stage === stages.calling ? page.orderNo : undefined))

  async function createDidiOrder() {
    const order = calledRide(page.orderNo)?.didiOrderParams
    if (!order || cancellation.isCanceling.value || !await didi.createDidiOrder(order)) return
    stopFollowing()
    // Who comes back before the order is read again would call a second car.
    state.showDidiRemind = false
  }

  function stopFollowing() {
    follower.stop()
    wait.stop()
    cancellation.withdraw()
  }

  function bookAgain() {
    stopFollowing()
    if (GetSettings().isOpenBonusPoints === 1) page.onBackClick(true)
    else redirectTo('/pages/product2.0/lineIndex', { productType: productTypeConfig.car, istravelbussiness: Number(isBusinessBooking()) })
  }

  async function handleBtnClick(code: number) {
    if (code === carButtons.cancel) return cancellation.cancelWithConfirmation()
    if (code !== carButtons.callDriver && code !== carButtons.callService) return bookAgain()
    const number = code === carButtons.callDriver ? state.result?.driverDetail?.driverPhone : GetSettings().ServerPhone
    if (number) await phone.makeCall(number)
  }

  async function addCommolyUsed() {
    const { endCityId, endCityName, endAddress, endName = '', tLat, tLon } = state.result!.orderDetail
    const where = { arrivalCity: endCityId, arrivalCityName: endCityName, arrivalInfo: endAddress, lat: String(tLat), lng: String(tLon) }
    await addFrequentlyUsed({ ...where, productName: endName, productType: productTypeConfig.car })
    state.showCommolyUsedBtn = false
  }

  return reactive({
    ...toRefs(state),
    ...cancellation,
    validateStep,
    isReDispatch,
    /** In place of the ride's state. */
    notice: computed(() => state.isOutdated && state.failure && !cancellation.isCanceling.value ? submittedButUnread : ''),
    readAgain: follower.start,
    title,
    selectedCarIcon,
    selectedCarTypeText: computed(() => state.result?.orderDesc?.CarTypes || carTypesOf(page.selectedPriceList)),
    startName: computed(() => state.result?.orderDetail.startName || page.startPosition.Name),
    endName: computed(() => state.result?.orderDetail.endName || page.endPosition.Name),
    showBtnGroups: computed(() => buttonsOf(state.result?.carButtonControl ?? [], state.orderStatus ?? 0)),
    createDidiOrder,
    handleBtnClick,
    addCommolyUsed,
    goToPayment: () =>
      navigateTo('/pages/payment/pay/pay', { serialNo: page.orderNo, productType: productTypeConfig.car, appPay: 1, supplier: 2 }),
  })
}
export type ProcessPanel = ReturnType<typeof processPanelMixin>
