import { cabinGone, GetFlightOrderSubmitInfo, GetReturnFlightOrderSubmitInfo } from '@/common/endpoints/flight/orderForm'
import type { SubmitInfo } from '@/common/endpoints/flight/orderFormTypes'
import { type FlightRuleParams, GetBaggageruleAndRefundModifyStipulate } from '@/common/endpoints/flight/rules'
import { inform, Toast } from '@/common/feedback'
import { failureText, refusalText } from '@/common/refusals'
import { ask, type Envelope, GetResultState } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { need } from '@/mixins/orderForm/applicationRules'
import type { BookingValidation } from '@/mixins/orderForm/v1/bookingValidation'
import { confirmChangedCabins } from '../../order/changedCabin'
import { type Leg, ruleParamsOf, seatKeyOf } from '../../order/legs'
import { ways } from '../../order/priceRules'
import type { Booking } from './booking'
import { depthAfterChange, goToFlightList, leaveGoneCabin, type Seats } from './wayBack'

export const onInfoRefused = (kit: BookingValidation, seats: Seats) => (reply: Envelope & SubmitInfo) =>
  reply.Code === cabinGone ? leaveGoneCabin(kit, seats, reply) : Toast(refusalText(reply))

/** What the enterprise asks of the trip. The searched trip is the one that applications have to fit. */
export function takeTerms(kit: BookingValidation, info: SubmitInfo, hasWayBack: boolean) {
  const { DepartDateFlightJson, backDepartDateFlightJson, depAddressData, arrAddressData } = GetSettings()
  kit.NeedTravelForm = info.NeedTravelForm ?? need.none
  kit.IsCanChangeTravel = !!info.IsCanChangeTravel
  kit.takeAttribution(info)
  void kit.GetExternalOrder({
    personList: info.LastPassengerList,
    departDate: DepartDateFlightJson?.fulldate,
    BackDate: hasWayBack ? backDepartDateFlightJson?.fulldate : '',
    OrgCity: depAddressData?.cityName,
    DstCity: arrAddressData?.cityName,
    IsAll: false,
    ProductType: kit.productType,
    IsCanChangeTravel: info.IsCanChangeTravel,
  })
}

/** Without the overlay: the form can be filled in meanwhile. */
export async function loadRules(kit: BookingValidation, leg: Pick<Leg, 'rules' | 'rulesFailure'>, params: FlightRuleParams) {
  leg.rulesFailure = ''
  const reply = await ask(GetBaggageruleAndRefundModifyStipulate, params)
  leg.rulesFailure = GetResultState(reply) ? '' : failureText(reply ?? null)
  if (!leg.rulesFailure) leg.rules = reply
  else if (reply && kit.isOpen()) Toast(refusalText(reply, ''))
}

/** Loads what the service says of the chosen cabins, and sets the form up with it. */
export function submitInfoMixin(kit: BookingValidation, booking: Booking, checkStandard: () => unknown) {
  const [out, back] = booking.legs
  const seats = booking.legs.map(({ seat }) => seat)

  function request() {
    const steps = { retry: getSubmitOrderInfo, onRefused: onInfoRefused(kit, seats) }
    const ExternalId = kit.ProcessInstanceId
    if (!back) return kit.verify('submitInfo', GetFlightOrderSubmitInfo, { ...seatKeyOf(out), IsTravelBussiness: 1, ExternalId }, steps)
    const params = { DepartParams: seatKeyOf(out), BackParams: seatKeyOf(back), IsTravelBussiness: kit.isTravelBussiness, ExternalId }
    return kit.verify('submitInfo', GetReturnFlightOrderSubmitInfo, params, steps)
  }

  async function getSubmitOrderInfo(): Promise<void> {
    kit.DepartDate = GetSettings().DepartDateFlightJson?.fulldate ?? ''
    const info = await request()
    if (!info) return
    booking.submitInfoData = info
    booking.contactPhone ||= info.ContactPhone ?? ''
    takeLegs(info)
    takeTerms(kit, info, !!back)
    kit.financeInit(info)
    preselectInsurances()

    if (back && Number(info.CouponsAmount) > 0) void inform(info.Tips ?? '')
    const decline = ([first]: Leg[]) => goToFlightList(kit, depthAfterChange(seats, first?.lineType === ways.out))
    void confirmChangedCabins(kit, booking.legs, decline).then(isChanged => isChanged && checkStandard())
    if (back) getRefundRules()
    if (info.IsCanUseCoupon) void kit.getCouponDetail()
    await checkStandard()
  }

  function takeLegs({ FlightInfo, YouXiangServiceEntity, DepartFlightInfo, BackFlightInfo }: SubmitInfo) {
    if (!back) return void Object.assign(out, { flight: FlightInfo, services: YouXiangServiceEntity })
    Object.assign(out, { flight: DepartFlightInfo, services: DepartFlightInfo?.YouXiangServiceEntity })
    Object.assign(back, { flight: BackFlightInfo, services: BackFlightInfo?.YouXiangServiceEntity })
  }

  /** A round trip has a gift only when the service has ticked it. */
  function preselectInsurances() {
    for (const insurance of booking.insurances) {
      const { IsSelect, IsMustBuy, Worth = 0 } = insurance
      insurance.IsSelect = !!(IsSelect || IsMustBuy || (!back && Worth > 0))
    }
  }

  function getRefundRules() {
    for (const leg of booking.legs) if (!leg.rules) void loadRules(kit, leg, ruleParamsOf(leg))
  }

  return { getSubmitOrderInfo, getRefundRules }
}
