import { ValidateFlightOrder } from '@/common/endpoints/flight/cabins'
import { FICreateFlightOrder, FIGetFlightOrderSubmitInfo, FIValidateFlightOrder } from '@/common/endpoints/flight/internationalOrder'
import {
  CreateFlightOrder,
  CreateReturnFlightOrder,
  GetFlightOrderSubmitInfo,
  GetReturnFlightOrderSubmitInfo,
} from '@/common/endpoints/flight/orderForm'
import type { OrderFlight, SubmitInfo } from '@/common/endpoints/flight/orderFormTypes'
import type { InternationalTrip } from '@/common/endpoints/flight/segments'
import { ask } from '@/common/request'
import type { FlightOrder } from '@/mixins/flight/order/flightOrder'
import { checkedLegOf, seatKeyOf } from '@/mixins/flight/order/legs'
import { orderPartsOf } from '@/mixins/flight/order/request'
import type { CheckedCabins } from '@/mixins/flight/order/standard'
import type { OrderFormKit } from '@/mixins/orderForm/orderFormKit'

/** A journey abroad as the legs that a form at home has. The first carries the price of the whole. */
function legsAbroadOf({ GoTripSegmentInfo, BackTripSegmentInfo, ProductInfo: product = {} }: SubmitInfo): SubmitInfo {
  const flightOf = (trip: InternationalTrip | undefined, SeatMsg?: string): OrderFlight => ({
    FlightNo: trip?.FlightList?.[0]?.SaleFlightNo ?? '',
    DepartTime: trip?.DepartTime || trip?.DepartDate,
    DepartAirport: trip?.DepartCityName,
    ArriveAirport: trip?.ArriveCityName,
    SeatMsg,
    MaxBookCount: product.MaxBookCount,
  })
  const out = { ...flightOf(GoTripSegmentInfo, product.GoSeatNames), SalsePrice: product.SalsePrice, AirportTax: product.TaxFee }
  // Another cabin is asked about one way only: there and back it is one fare.
  const oneWay = { ...out, ChangedSeatCode: GoTripSegmentInfo?.ChangedSeatCode, ChangedSeatName: GoTripSegmentInfo?.ChangedSeatName }
  return { FlightInfo: oneWay, DepartFlightInfo: out, BackFlightInfo: flightOf(BackTripSegmentInfo, product.BackSeatNames) }
}

/** The form's three calls, at home and abroad. */
export function requestsOf(kit: OrderFormKit, order: FlightOrder) {
  function askSubmitInfo() {
    const [out, back] = order.legs
    const [ExternalId, PolicyId] = [kit.processInstanceId, kit.isInternational ? out.seat.PolicyId : '']
    if (!back) {
      const endpoint = kit.isInternational ? FIGetFlightOrderSubmitInfo : GetFlightOrderSubmitInfo
      return kit.check('submitInfo', endpoint, { ...seatKeyOf(out), ExternalId, DepartParams: { PolicyId } })
    }
    return kit.isInternational
      ? kit.check('submitInfo', FIGetFlightOrderSubmitInfo, { DepartParams: { PolicyId }, BackParams: {}, ExternalId })
      : kit.check('submitInfo', GetReturnFlightOrderSubmitInfo, { DepartParams: seatKeyOf(out), BackParams: seatKeyOf(back), ExternalId })
  }

  /** Whatever the enterprise allows, this form has no choice of payer and no reason in place of an application. */
  async function submitInfo() {
    const reply = await askSubmitInfo()
    return reply && { ...reply, ...kit.isInternational && legsAbroadOf(reply), IsCanSelfPay: false, IsNeedBookReason: false }
  }

  function checkedCabins(): CheckedCabins {
    const [out, back] = order.legs.map(leg => checkedLegOf(leg, order.insurances))
    if (!kit.isInternational) return { endpoint: ValidateFlightOrder, DepartParams: out, BackParams: back ?? {}, IsInternational: false }
    const insured = (leg = out) => leg?.InsuranceIds.length ? { InsuranceIds: leg.InsuranceIds } : {}
    const DepartParams = { PolicyId: out?.PolicyId, ...insured() }
    return { endpoint: FIValidateFlightOrder, DepartParams, BackParams: back ? insured(back) : {}, IsInternational: true }
  }

  function create() {
    const { oneWay, roundTrip } = orderPartsOf(kit, order)
    if (kit.isInternational) return ask(FICreateFlightOrder, oneWay ?? roundTrip)
    return oneWay ? ask(CreateFlightOrder, oneWay) : ask(CreateReturnFlightOrder, roundTrip)
  }

  return { submitInfo, checkedCabins, create }
}
