import { navigateTo } from '@/kit/page'
import { type DidiOrderParams, SubmitOrder, type Usability } from '@/common/endpoints/car/submit'
import { inChannel } from '@/common/channels'
import { filled } from '@/common/endpoint'
import { inform, Toast } from '@/common/feedback'
import { whenKnown } from '@/common/members/answers'
import { getCustomerIndexInfo } from '@/common/members/customer'
import { productTypeConfig } from '@/common/products'
import { failureText } from '@/common/refusals'
import { $request } from '@/common/request'
import { endApplication } from '@/common/trip'
import { submitMixin } from '@/mixins/common/pageRequests'
import { tellOrderMayExist } from '@/mixins/orderForm/submission'
import { whileUnderWay } from '@/mixins/orderForm/underWay'
import { beginRide, changeRide } from '../rideRecord'
import { openDidiPage } from './didiPage'

declare module '@/common/settings' {
  interface Settings {
    rememberDidiNotShow?: boolean
  }
}

export const orderFailed = '提交订单失败'
export const noCarService = '您的企业尚未开通用车功能'
export const skipsUsability = () => inChannel('carsWithoutAccountCheck')

/** One link in a chain of checks, like `passes`, for what the user has to acknowledge. */
export function isUnopposed(objection: string | false | undefined) {
  if (objection) void inform(objection)
  return !objection
}

/** Whether his enterprise lets him ride on business. */
export const mayRide = async () =>
  !!await whenKnown(getCustomerIndexInfo, ({ CarCanNotBookingMsg }) => isUnopposed(CarCanNotBookingMsg))

/** Whether the booking may go on. Reason 2 stops it without a word; unknown reasons do not stop it. */
export function checkAbnormal({ IsUsable, UnusableCarReasonType: reason = 0, WarningMsg }: Usability) {
  if (IsUsable !== false || ![0, 1, 2, 4].includes(reason)) return true
  if (reason !== 2) void inform(WarningMsg || noCarService)
  return false
}

/** Gives the address of DiDi's page for the order; rejects with the refusal. */
export async function requestDidiOrder(params: DidiOrderParams) {
  const { Data } = await whileUnderWay(productTypeConfig.car, $request({ apiName: SubmitOrder, params }))
  if (!Data?.WebAppEntryUrl) throw { Msg: orderFailed }
  endApplication()
  return Data.WebAppEntryUrl
}

/** To who has left before DiDi's page could open. An order of our own may have given way all the same. */
export function tellNotCalled({ OrderSerialNoFromDoVa }: DidiOrderParams) {
  Toast(`您已离开页面，尚未在滴滴叫车${OrderSerialNoFromDoVa ? '，原订单请在行程中查看' : ''}`)
}

/** Sends a DiDi order once, under the loading overlay, and opens DiDi's page. */
export function didiOrderMixin() {
  const { submit } = submitMixin()

  /** Resolves true when DiDi's page has opened. */
  async function createDidiOrder(params: DidiOrderParams) {
    let address = ''
    try {
      if (!await submit(async () => (address = await requestDidiOrder(params)))) {
        if (address) tellNotCalled(params)
        return false
      }
    }
    catch (error) {
      const verdict = filled((error as { Data?: { ValidateResult?: Usability } } | null)?.Data?.ValidateResult)
      if (error === null) tellOrderMayExist(productTypeConfig.car)
      else if (!verdict || checkAbnormal(verdict)) Toast(failureText(error, orderFailed))
      return false
    }
    changeRide({ isSettled: true })
    openDidiPage(address, { isNewOrder: true })
    return true
  }

  /** With a travel application the city's rule is chosen first, and that page sends the order. */
  async function chooseRuleOrOrder(params: DidiOrderParams) {
    if (!params.ExternalBusinessOrderIds?.length) return void await createDidiOrder(params)
    beginRide({ tcCarParams: params })
    navigateTo('/pages/car/didi/checkUseType')
  }

  return { createDidiOrder, chooseRuleOrOrder }
}
