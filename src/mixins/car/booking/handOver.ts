import { currentPage, navigateTo, onShow, redirectTo, usePage } from '@/kit/page'
import type { DidiOrderParams } from '@/common/endpoints/car/submit'
import { productTypeConfig } from '@/common/products'
import { changeSettings } from '@/common/settings'
import type { AbOrder } from '@/common/store/indexCar'
import { submitMixin } from '@/mixins/common/pageRequests'
import { didiOrderMixin } from '../order/didiOrder'
import { openDidiOrder } from '../order/didiPage'
import { platforms } from '../ride'
import { freshRideSettings } from '../rideSettings'
import type { CarChoices } from './choices'
import { didiPlatform } from './rules'

interface HandOverHost {
  /** The view on which the car-hailing page begins; without it the setting stays as it is. */
  carTabType?(): number
  /** Orders may have been made, paid or cancelled meanwhile. */
  reload(): unknown
}

/** The ways from an older car form to the car-hailing page, to DiDi and to the cashier. */
export function carHandOver(choices: CarChoices, host: HandOverHost) {
  const page = usePage()
  const { submit } = submitMixin()
  const { createDidiOrder, chooseRuleOrOrder } = didiOrderMixin({ keepsTabType: !host.carTabType })
  let needReloadPage = false

  onShow(() => {
    if (!needReloadPage && !choices.abOrderList.length) return
    needReloadPage = false
    return host.reload()
  })

  /** Without `carInfo` the places of an earlier ride must not be taken for this one's. */
  function resetCarFields(carInfo?: object) {
    needReloadPage = true
    changeSettings({ ...freshRideSettings(), carInfo, ...host.carTabType && { carTabType: host.carTabType() } })
  }

  /** The place page, if it lies over the form, gives way. */
  function gotoTcCar({ orderNo = '', type, carInfo }: { orderNo?: string, type?: number, carInfo?: object } = {}) {
    resetCarFields(carInfo)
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

  return { resetCarFields, gotoTcCar, orderClick, sendToDidi }
}
