import { currentPage, navigateTo, onShow, redirectTo, usePage } from '@/kit/page'
import type { DidiOrderParams } from '@/common/endpoints/car/submit'
import { productTypeConfig } from '@/common/products'
import { type AbOrder, useIndexCarStore } from '@/common/store/indexCar'
import { submitMixin } from '@/mixins/common/pageRequests'
import { didiOrderMixin } from '../order/didiOrder'
import { openDidiOrder } from '../order/didiPage'
import { leavesNow } from '../order/useTime'
import { platforms } from '../ride'
import { beginRide, changeRide, isOrdered, rideAtHand, rideTurn } from '../rideRecord'
import type { CarChoices } from './choices'
import { didiPlatform } from './rules'

interface HandOverHost {
  /** The car-hailing page asks for the places itself. */
  picksPlaces?(): boolean
}

/** The ways from an older car form to the car-hailing page, to DiDi and to the cashier. */
export function carHandOver(choices: CarChoices, host: HandOverHost = {}) {
  const page = usePage()
  const { submit } = submitMixin()
  const { createDidiOrder, chooseRuleOrOrder } = didiOrderMixin()
  let needReloadPage = false

  /** Neither the time nor the reasons of a ride that has been ordered are those of the next. */
  function startAnew() {
    const isOver = isOrdered(rideAtHand())
    if (choices.platformType < 0 || (!isOver && rideTurn() === choices.turn)) return
    needReloadPage = true
    if (isOver) beginRide({})
    useIndexCarStore().carUseTimeInfo = leavesNow()
    Object.assign(choices, { useReason: '', travelChangeReason: '', turn: rideTurn() })
  }

  onShow(() => {
    startAnew()
    if (!needReloadPage && !choices.abOrderList.length) return
    needReloadPage = false
    // Orders may have been made, paid or cancelled meanwhile.
    choices.info.outdate()
    return choices.info.load()
  })

  /** The place page, if it lies over the form, gives way. */
  function gotoTcCar({ orderNo = '', type, carInfo }: { orderNo?: string, type?: number, carInfo?: object } = {}) {
    needReloadPage = true
    if (!orderNo) changeRide({ carInfo, picksPlaces: host.picksPlaces?.() })
    const open = currentPage() === page ? navigateTo : redirectTo
    open('/pages/car/index/index', { orderNo, type: choices.orderType ?? (type || '') })
  }

  async function orderClick({ id, type, code, supplyType }: AbOrder) {
    if (supplyType === platforms.own) return gotoTcCar({ orderNo: id, type })
    if (supplyType !== didiPlatform || code !== '待支付') return void await submit(() => openDidiOrder(id))
    navigateTo('/pages/payment/pay/pay', { appPay: 1, productType: productTypeConfig.car, serialNo: id })
  }

  async function sendToDidi(params: DidiOrderParams, NeedTravelForm: number) {
    needReloadPage = true
    const send = choices.isDidi ? chooseRuleOrOrder : createDidiOrder
    await send(NeedTravelForm ? params : { ...params, ExternalBusinessOrderIds: [] })
  }

  return { startAnew, gotoTcCar, orderClick, sendToDidi }
}
