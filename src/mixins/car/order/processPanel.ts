import { computed, reactive, shallowReactive, toRefs, watch } from 'vue'
import { passingModal } from '@/kit/dialogs'
import { onEvent } from '@/kit/events'
import { navigateTo, onHide, onShow, pages, redirectTo, usePage } from '@/kit/page'
import { phone } from '@/kit/phone'
import { pageTimers } from '@/kit/timers'
import { carButtons, carOrderStatus, type RideState } from '@/common/endpoints/car/order'
import type { CarTypeGroup } from '@/common/endpoints/car/prices'
import { addFrequentlyUsed } from '@/common/travel/frequentlyUsed'
import { productTypeConfig } from '@/common/products'
import { GetSettings, isBusinessBooking } from '@/common/settings'
import { submittedButUnread } from '@/mixins/common/currentRecord'
import type { OrderDrawing, RidePlace } from '../ride'
import { calledRide } from '../rideRecord'
import { stages } from './bottomSubmit'
import { cancellationMixin } from './cancellation'
import { didiOrderMixin } from './didiOrder'
import { orderDrawings } from './drawings'
import { isUnderWay, orderFollower } from './follower'
import { buttonsOf } from './rideTexts'
import { carTypesOf, iconsOf } from './selection'

const { calling } = carOrderStatus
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
  const timers = pageTimers()
  const state = shallowReactive({
    /** The last whole answer. */
    result: undefined as RideState | undefined,
    /** None before the first answer. */
    orderStatus: undefined as number | undefined,
    isReDispatch: false,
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
    orderNo: () => page.orderNo,
    onAnswer,
    onFailure: message => (state.failure = message || '订单加载失败'),
    onNoDriver: handleAlreadyWaitTime,
  })
  const cancellation = cancellationMixin(() => page.orderNo, async () => pages.includes(own) && await follower.start())
  const question = passingModal()
  let isAskingToWait = false
  let wasHidden = false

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
    return state.isReDispatch ? '正在改派中，请耐心等待' : stageTitles[validateStep.value]
  })

  function onAnswer(ride: RideState, isChange: boolean) {
    const { orderStatus, IsReDispatch = false, IsCommonlyUsed, startName } = ride.orderDetail
    const hasDriverPosition = !!ride.driverDetail?.dlng
    Object.assign(state, { orderStatus, isReDispatch: IsReDispatch, hasDriverPosition, failure: '', isOutdated: false })
    // Whoever read on would take his order for cancelled.
    if (isUnderWay(orderStatus) && orderStatus !== calling) question.withdraw()
    if (isChange && startName) Object.assign(state, { result: ride, showCommolyUsedBtn: !IsCommonlyUsed })
    noticeMapDrawing(ride, isChange, selectedCarIcon.value.length)
  }

  watch(() => page.orderNo, orderNo => orderNo && follower.start(), { immediate: true })
  onEvent('refreshTripList', () => (state.isOutdated = state.orderStatus !== undefined))
  // The cashier and DiDi's page change the order.
  onHide(() => (wasHidden = true))
  onShow(() => wasHidden && page.orderNo && follower.start())

  const didiOrder = () => calledRide(page.orderNo)?.didiOrderParams

  watch(validateStep, (stage) => {
    const { isIncludeDidi, didiDelayTime = 0 } = didiOrder() ?? {}
    if (stage !== stages.calling || !isIncludeDidi || didiDelayTime <= 0) return
    timers.after(didiDelayTime * 1000, () => (state.showDidiRemind = true))
  })

  async function createDidiOrder() {
    const order = didiOrder()
    if (!order || cancellation.isCanceling.value || !await didi.createDidiOrder(order)) return
    follower.stop()
    // Who comes back before the order is read again would call a second car.
    state.showDidiRemind = false
  }

  async function handleAlreadyWaitTime() {
    if (isAskingToWait) return
    isAskingToWait = true
    const content = '附近暂无司机接单，请您重新下单'
    const { confirm, cancel } = await question.ask({ title: '提示', content, showCancel: true, cancelText: '取消订单', confirmText: '重新下单' })
    const isOver = (confirm || cancel) && await giveUpWaiting()
    isAskingToWait = false
    if (isOver && confirm && pages.includes(own)) page.onBackClick(true)
  }

  /** A driver may have accepted while the question stood; giving him up could cost a fee. */
  async function giveUpWaiting() {
    await follower.start()
    if (state.failure) return false
    return state.orderStatus === calling ? cancellation.handleCancelOrder() : !isUnderWay(state.orderStatus!)
  }

  function bookAgain() {
    follower.stop()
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
    /** In place of the ride's state. */
    notice: computed(() => state.isOutdated && state.failure && !cancellation.isCanceling.value ? submittedButUnread : ''),
    readAgain: follower.start,
    title,
    selectedCarIcon,
    selectedCarTypeText: computed(() => state.result?.orderDesc?.CarTypes || carTypesOf(page.selectedPriceList)),
    startName: computed(() => state.result?.orderDetail.startName ?? page.startPosition.Name),
    endName: computed(() => state.result?.orderDetail.endName ?? page.endPosition.Name),
    showBtnGroups: computed(() => buttonsOf(state.result?.carButtonControl ?? [], state.orderStatus ?? 0)),
    createDidiOrder,
    handleBtnClick,
    addCommolyUsed,
    goToPayment: () =>
      navigateTo('/pages/payment/pay/pay', { serialNo: page.orderNo, productType: productTypeConfig.car, appPay: 1, supplier: 2 }),
  })
}
export type ProcessPanel = ReturnType<typeof processPanelMixin>
