import { computed, reactive, shallowRef, toRefs } from 'vue'
import { onEvent } from '@/kit/events'
import { navigateTo, reLaunch } from '@/kit/page'
import { isEdition } from '@/common/addresses'
import { inChannel } from '@/common/channels'
import { isSameId } from '@/common/endpoint'
import {
  CancelGrabOrder,
  trainOrderActionTypes,
  type TrainOrderData,
  trainOrderInfo,
  type TrainOrderStatus,
  UpgradeGrabOrder,
} from '@/common/endpoints/train/order'
import type { GrabPackage } from '@/common/endpoints/train/tickets'
import { Toast } from '@/common/feedback'
import { productTypeConfig } from '@/common/products'
import { $request, ask } from '@/common/request'
import { trackedRequest } from '@/common/analytics/trackedRequest'
import { grabSummaryOf } from '@/components/train/orderTrains'
import { submitMixin } from '@/mixins/common/pageRequests'
import { oftenUsedButton } from '@/mixins/orders/oftenUsedButton'
import { openLineIndex } from '@/mixins/orders/home'
import { orderDetail3Mixin } from '@/mixins/orders/orderDetail3'
import type { ButtonTable } from '@/mixins/orders/orderPage'
import { answerSeat, isOccupying } from '@/mixins/orders/seatPoll'
import { statusOfData } from '@/mixins/orders/status'
import { trainOrderMixin } from '@/mixins/orders/trainOrder'
import { addOftenUsedTrain } from '@/mixins/train/oftenUsed'
import { upgradeOffer } from './grabSpeed'

const productType = productTypeConfig.train
const { CancelTicketGrabbing, Relogin, SMSVerification, Face } = trainOrderActionTypes

const withoutSuffix = (station: string) => station.replace(/站$/, '')

export function TrainOrderDetailPage(openHelp: () => unknown = () => {}) {
  const base = orderDetail3Mixin<TrainOrderData>({
    productType,
    productTypeName: '火车票',
    fetchOrder,
    statusOf: order => statusOfData(order, {
      needCountdown: !!order.IsNeedCountDown,
      systemTime: order.SystemTime ?? '',
      isTravelBussiness: order.IsTravelBussiness,
    }),
    onLoaded,
    buttons: (): ButtonTable => buttons,
    goesPlainlyBack: () => inChannel('plainWayBack'),
  })
  const { resData, orderNo } = base
  const { submit } = submitMixin()
  const state = reactive({
    isGrabing: false,
    hasAskedLogin: false,
    isLogin12306Open: false,
    isUpgradeOpen: false,
  })
  const sliderRate = shallowRef<GrabPackage[]>([])
  const often = oftenUsedButton()
  /** The last that a poll has told. */
  let bookingErrorType = 0
  let rechargeBookingInfo = ''

  const train = trainOrderMixin(base, {
    openHelp,
    bookAgain: isPrivate =>
      isEdition('pellix') ? openLineIndex(productType) : reLaunch('/pages/product3.0/integratedTraffic/index', { productType, isPrivate }),
    supplementQuery: () => ({ rechargeBookingInfo }),
    hasChanged,
  })

  async function fetchOrder(OrderSerialNo: string): Promise<TrainOrderData> {
    const params = { OrderSerialNo, BookerMemberId: base.BookerMemberId }
    return (await trackedRequest('获取火车票订单详情', { apiName: trainOrderInfo, params, config: { notNeedAbort: true } })).Data
  }

  async function onLoaded(order: TrainOrderData): Promise<void> {
    often.oftenButtonDisabled.value = !!train.firstTrain.value?.IsCommonlyUsed
    state.isGrabing = !!order.IsGrabOrder && isOccupying(order.OrderStatus) && order.BookingErrorType === 0
    const levels = order.TrainGrabServiceInfo?.TicketGrabUpgradeInfo
    if (levels?.length) sliderRate.value = levels

    const OrderSerialNo = order.OtherTrip?.OrderSerialNo
    if (!OrderSerialNo || !order.ButtonList?.some(({ Type }) => Number(Type) === 617)) return
    const other = (await ask(trainOrderInfo, { OrderSerialNo, BookerMemberId: base.BookerMemberId }))?.Data?.TrainList?.[0]?.TrainInfo
    if (other) rechargeBookingInfo = JSON.stringify({ DepStationQuanPin: other.DepStationQuanPin, DepCityName: other.DepCityName })
  }

  function hasChanged({ StatusCode, BookingErrorType = 0 }: TrainOrderStatus): boolean {
    if (BookingErrorType) state.isGrabing = false
    else if (resData.value?.IsGrabOrder && isOccupying(StatusCode)) state.isGrabing = true
    const before = bookingErrorType
    bookingErrorType = BookingErrorType
    return BookingErrorType !== before
  }

  const openLogin = () => Object.assign(state, { hasAskedLogin: true, isLogin12306Open: true })

  const buttons: ButtonTable = {
    ...train.buttons,
    108: ({ Link }) => base.act(() => answerSeat(Link, 1)),
    115: train.cancelling('确认取消订单?', no => answerSeat(no, 0), '取消成功'),
    800: ({ Link }) => train.changeDate(Link, resData.value?.TrainList?.[0]?.PassengerList?.[0]?.OrignalPassengerId),
    [CancelTicketGrabbing]: train.cancelling('确认取消抢票?', SerialNo =>
      $request({ apiName: CancelGrabOrder, params: { SerialNo } })),
    [Relogin]: openLogin,
    [SMSVerification]: openLogin,
    [Face]: openLogin,
  }

  onEvent('login12306Success', () => {
    Toast('登录成功')
    state.isLogin12306Open = false
    void base.getOrderDetail()
  })

  const activeSliderIndex = computed(() =>
    sliderRate.value.findIndex(({ ProductId }) => isSameId(ProductId, resData.value?.TrainGrabServiceInfo?.TicketGrabInfo?.ProductId)))

  async function confirmBuy(ProductId: number) {
    state.isUpgradeOpen = false
    const serialNo = orderNo.value
    if (!await submit(() => $request({ apiName: UpgradeGrabOrder, params: { SerialNo: serialNo, ProductId } }))) return
    train.stopPoll()
    base.leaveFor('/pages/payment/pay/pay', { CreateOrder: false, serialNo, productType, AdditionalValueAddedProductType: 1 })
  }

  async function handleAddFrequentlyUsed() {
    const first = train.firstTrain.value
    if (!first) return
    const [DepartStationName, ArriveStationName] = [first.DepartStationName, first.ArriveStationName].map(withoutSuffix)
    await often.follow(addOftenUsedTrain({ ...first, DepartStationName, ArriveStationName }))
  }

  const buttonList = computed(() => [
    !isEdition('pellix') && { label: '去车站', icon: 'icon-[tabler--car]', action: () => navigateTo('/pages/product3.0/car/index/index') },
    { ...often.button.value, action: handleAddFrequentlyUsed },
  ].filter(button => !!button))

  return reactive({
    ...base,
    ...train.shown,
    ...toRefs(state),
    isGrabing: computed(() => state.isGrabing && base.isCurrent.value),
    sliderRate,
    activeSliderIndex,
    buttonList,
    upgrade: computed(() => upgradeOffer(sliderRate.value, activeSliderIndex.value)),
    TrainNoGrabInfo: computed(() => grabSummaryOf(resData.value?.TrainGrabServiceInfo?.TrainNoGrabInfo)),
    confirmBuy,
  })
}
export type TrainOrderDetail = ReturnType<typeof TrainOrderDetailPage>
