import { reactive, toRefs } from 'vue'
import {
  cabinGone,
  GetFlightOrderSubmitForCommonlyUsed,
  GetFlightOrderSubmitInfo,
  GetReturnFlightOrderSubmitInfo,
} from '@/common/endpoints/flight/orderForm'
import type { SubmitInfo } from '@/common/endpoints/flight/orderFormTypes'
import { GetBaggageruleAndRefundModifyStipulate } from '@/common/endpoints/flight/rules'
import { inform, Toast } from '@/common/feedback'
import { failureText, notLoaded, refusalText } from '@/common/refusals'
import { ask, type Endpoint, type Envelope, GetResultState } from '@/common/request'
import { $Sensors } from '@/common/analytics/sensors'
import { GetSettings } from '@/common/settings'
import { tellsRules } from '@/components/flight/order/ruleLookup'
import { takeTicketTerms } from '@/mixins/orderForm/bookingTerms'
import type { OrderFormKit } from '@/mixins/orderForm/orderFormKit'
import { confirmChangedCabins } from './changedCabin'
import type { FlightOrder } from './flightOrder'
import { addOnsOf, type Leg, ruleParamsOf, seatKeyOf } from './legs'
import { type OftenUsedFlight, oftenUsedParams, takeOftenUsed } from './oftenUsed'
import { preselectInsurances } from './price'
import { leaveGoneCabin } from './standard'

/** What an older form asks for in its own way. */
interface OlderRequests {
  request(): Promise<(Envelope & SubmitInfo) | null | undefined>
  getRules(): void
}

/** Loads what the service says of the chosen cabins, and sets the form up with it. */
export function submitInfoMixin(kit: OrderFormKit, order: FlightOrder, older?: OlderRequests) {
  const state = reactive({ hasFailed: false, failure: '' })

  async function timed<Params extends object>(endpoint: Endpoint<Params, Envelope & SubmitInfo>, params: Params) {
    const track = $Sensors.requestTrackCurry()
    const reply = await kit.check('submitInfo', endpoint, params)
    if (reply) track(order.isRoundTrip ? '获取国内机票往返填单信息' : '获取国内机票单程填单信息', endpoint)
    return reply
  }

  function request(often?: OftenUsedFlight) {
    const [out, back] = order.legs
    const booker = { ExternalId: kit.processInstanceId, IsPrivilegeStaffs: order.IsPrivilegeStaffs }
    if (often) return timed(GetFlightOrderSubmitForCommonlyUsed, oftenUsedParams(often))
    return back
      ? timed(GetReturnFlightOrderSubmitInfo, { DepartParams: seatKeyOf(out), BackParams: seatKeyOf(back), ...booker })
      : timed(GetFlightOrderSubmitInfo, { ...seatKeyOf(out), ...addOnsOf(out), ...booker })
  }

  /** `prepared`: what has to be on the form when it shows. */
  async function getSubmitInfo(often?: OftenUsedFlight, prepared?: Promise<void>) {
    state.hasFailed = false
    const [reply] = await Promise.all([older ? older.request() : request(often), prepared])
    if (reply === undefined) return
    state.hasFailed = !GetResultState(reply ?? undefined)
    if (state.hasFailed) state.failure = failureText(reply)
    if (reply?.Code === cabinGone) return leaveGoneCabin(kit, reply, '重新选择', !order.isRoundTrip)
    if (!reply || state.hasFailed) return Toast(refusalText(reply, ''))

    kit.isLoaded = true
    if (often) takeOftenUsed(order, often, reply)
    // It has no trip, but what he enters stays, as on any form.
    if (order.isSellOut) return void (kit.externalParam = { ProductType: kit.productType })
    takeLegs(reply)
    takeTerms(reply)
    if (order.isRoundTrip && Number(reply.CouponsAmount) > 0) void inform(reply.Tips ?? '')
    void confirmChangedCabins(kit, order.legs).then(isChanged => isChanged && checkStandard())
    if (older) older.getRules()
    else void kit.showAfter(Promise.all(order.legs.map(getRefundRule)))

    void kit.GetExternalOrder()
    preselectInsurances(order)
    if (kit.isCanUseCoupon) void kit.getCouponDetail()
    checkStandard()
  }

  function checkStandard() {
    if (order.passengerList.length) kit.passengerChangeValidate(false)
  }

  function takeLegs(info: SubmitInfo) {
    const { FlightInfo, FlightInfoForTransfer, DepartFlightInfo, BackFlightInfo, MinTGRuleDes, BaggageRuleDes } = info
    const [out, back] = order.legs
    order.submitInfoData = info
    order.contactPhone ||= info.ContactPhone ?? ''
    if (back) {
      Object.assign(out, { flight: DepartFlightInfo, services: DepartFlightInfo?.YouXiangServiceEntity })
      Object.assign(back, { flight: BackFlightInfo, services: BackFlightInfo?.YouXiangServiceEntity })
      return
    }
    out.flight = FlightInfo && { ...FlightInfo, MinTGRuleDes, BaggageRuleDes }
    // Beside a direct flight it may come empty.
    out.transfer = FlightInfoForTransfer?.FlightInfoForTransferList?.length ? FlightInfoForTransfer : undefined
    out.services = info.YouXiangServiceEntity
    order.isTransfer = Number(!!out.transfer)
  }

  function takeTerms(info: SubmitInfo) {
    takeTicketTerms(kit, info)
    kit.isCanSelfPaid = !!info.IsCanSelfPay
    kit.financeInit(info)

    // After a quick booking or a change of cabin the searched days are not those of the flights.
    const { depart, back } = order.headerDetail
    const { depAddressData, arrAddressData } = GetSettings()
    const abroad = kit.isInternational ? info.GoTripSegmentInfo : undefined
    kit.externalParam = {
      personList: info.LastPassengerList ?? [],
      departDate: depart.fullDate,
      ...back && { BackDate: back.fullDate },
      OrgCity: abroad?.DepartCityName || depAddressData?.cityName || '',
      DstCity: abroad?.ArriveCityName || arrAddressData?.cityName || '',
      IsAll: false,
      ProductType: kit.productType,
      IsCanChangeTravel: info.IsCanChangeTravel,
      IsInternational: kit.isInternational,
    }
  }

  async function getRefundRule(leg: Leg) {
    leg.rulesFailure = ''
    const reply = await ask(GetBaggageruleAndRefundModifyStipulate, ruleParamsOf(leg))
    const isAnswered = GetResultState(reply)
    if (isAnswered && tellsRules(reply!, !!leg.transfer)) leg.rules = reply
    else leg.rulesFailure = isAnswered ? notLoaded : failureText(reply ?? null)
    if (reply && !isAnswered && kit.isOpen()) Toast(refusalText(reply, ''))
  }

  return reactive({ ...toRefs(state), getSubmitInfo: kit.loads(getSubmitInfo), getRefundRule })
}
