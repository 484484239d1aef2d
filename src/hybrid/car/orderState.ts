import { computed, reactive, toRefs } from 'vue'
import { withQuery } from '@/kit/query'
import { carButtons, carOrderStatus, type RideState } from '@/common/endpoints/car/order'
import { frequentlyUsedBusinessAddApi } from '@/common/endpoints/member/frequentlyUsed'
import type { LngLat } from '@/components/map/engine'
import { isCancelled, isUnderWay, mayGoOn } from '@/mixins/car/order/follower'
import { dispatchOf } from '@/mixins/car/order/rideTexts'
import { settleRide } from '@/mixins/car/rideRecord'
import { GetResultState, Post } from '../app'
import { openAppPage } from '../bridge'
import { tellRefusal, toastIt } from '../widgets'
import type { Positioning } from './positioning'
import { type Trip, views } from './trip'
import { followOrder, pointAt, setPostionData } from './orderDetail'

const { calling, driving, toPay, finished } = carOrderStatus

/** Follows an order from its driver's acceptance to its end. */
export function orderState(trip: Trip, position: Positioning, setViewShow: (view: number) => unknown) {
  const state = reactive({
    /** The last whole answer. */
    orderInfo: undefined as RideState | undefined,
    car: undefined as LngLat | undefined,
    isCommonlyUsed: false,
  })
  let isAdding = false
  /** The cashier does not tell this page how it ended. */
  let isPaying = false
  const isDue = () => !!state.orderInfo?.carButtonControl?.includes(carButtons.pay)
  const carOf = ({ driverDetail }: RideState) => pointAt(driverDetail?.dlng, driverDetail?.dlat)
  const follower = followOrder(trip, {
    onAnswer: setShowItem,
    goesOn: status => mayGoOn(status) || (isPaying && (status === toPay || isDue())),
    // A ride that was broken off may keep its status when it is paid.
    needsWhole: ride => (isPaying && isDue()) || (ride.orderDetail.orderStatus === driving && !carOf(ride)),
  })

  function setShowItem(ride: RideState, isChange: boolean) {
    const { orderDetail, OrderInsurance } = ride
    const { orderStatus } = orderDetail
    if (orderStatus === calling) return setViewShow(views.waiting)
    const car = carOf(ride)
    if (isChange && orderDetail.startName !== undefined) {
      if (orderStatus !== state.orderInfo?.orderDetail.orderStatus && !car) state.car = undefined
      state.orderInfo = ride
      state.isCommonlyUsed ||= !!orderDetail.IsCommonlyUsed
      setPostionData(trip, ride)
    }
    if (OrderInsurance && state.orderInfo) state.orderInfo.OrderInsurance = OrderInsurance
    // Or the next ride would open on this one.
    if (orderStatus === finished || isCancelled(orderStatus)) settleRide(trip.OrderSerialNo)

    if (!isUnderWay(orderStatus)) return
    state.car = car ?? state.car
    if (orderStatus !== driving) void position.markPhone()
    else if (!car) void position.findPhone().then(own => (state.car = own ?? state.car))
  }

  async function addCommolyUsed() {
    if (isAdding || !state.orderInfo) return
    const { endCityId, endCityName, endAddress, endName, tLat = 0, tLon = 0 } = state.orderInfo.orderDetail
    const place = { arrivalCity: endCityId, arrivalCityName: endCityName, arrivalInfo: endAddress, productName: endName }
    isAdding = true
    const reply = await Post(frequentlyUsedBusinessAddApi, { ...place, lat: `${tLat}`, lng: `${tLon}`, productType: 7 })
    isAdding = false
    state.isCommonlyUsed = GetResultState(reply)
    if (state.isCommonlyUsed) toastIt('添加常用成功')
    else tellRefusal(reply)
  }

  return reactive({
    ...toRefs(state),
    isReDispatching: computed(() => dispatchOf(state.orderInfo?.orderDetail) === 'running'),
    addCommolyUsed,
    stop: follower.stop,
    resume: follower.resume,
    init() {
      isPaying = false
      Object.assign(state, { orderInfo: undefined, car: undefined, isCommonlyUsed: false })
      return follower.start()
    },
    bookAgain() {
      const isPoint = trip.isPoints ? 1 : undefined
      const isPrivate = trip.indexParam.IsTravelBussiness === 0 ? 1 : undefined
      openAppPage('redirectTo', withQuery('/pages/product3.0/car/index/index', { isPoint, isPrivate }))
    },
    pay() {
      isPaying = true
      void follower.resume()
      const { OrderSerialNo: serialNo } = trip
      openAppPage('navigateTo', withQuery('/pages/payment/pay/pay', { serialNo, productType: 7, appPay: 1, supplier: 2 }))
    },
  })
}
export type OrderState = ReturnType<typeof orderState>
