import { dateHelper } from '@/common/calendar/date'
import { filled } from '@/common/endpoint'
import type { CabinServices } from '@/common/endpoints/flight/cabins'
import type { FlightInsurance, OrderFlight, OrderTransfer } from '@/common/endpoints/flight/orderFormTypes'
import type { FlightRuleParams, FlightRules } from '@/common/endpoints/flight/rules'
import { sumYuan } from '@/common/utils/money'
import { pick } from '@/common/utils/pick'
import type { ChosenFlight } from '../handOver'
import { isIncluded, type OtherService, type PricedLeg, ways } from './priceRules'

/** One direction of an order. A connecting flight is one leg. */
export interface Leg {
  lineType: number
  seat: ChosenFlight
  /** These come with the submit information. */
  flight?: OrderFlight
  transfer?: OrderTransfer
  services?: CabinServices
  rules?: FlightRules
  /** Why there are none. */
  rulesFailure?: string
}

export const hasPremium = ({ services }: Leg) => Number(services?.YouXiangServiceInfo?.ProductId) > 0

export const seatKeyOf = ({ seat }: Leg) => pick(seat, ['FlightInfoKey', 'FlightNo', 'PolicyId', 'SeatCode'])
export const addOnsOf = ({ seat }: Leg) => ({ SelectBundledSaleProductTypeList: seat.SelectBundledSaleProductTypeList ?? [] })

export function pricedLegOf(leg: Leg): PricedLeg {
  const { lineType, flight, transfer, services } = leg
  const amounts = transfer
    ? { fare: transfer.PriceTotal ?? 0, taxes: sumYuan(transfer.AirportTaxTotal, transfer.FuelTaxTotal) }
    : { fare: flight?.SalsePrice ?? 0, taxes: sumYuan(flight?.AirportTax, flight?.FuelTax) }
  return { lineType, ...amounts, premium: hasPremium(leg) ? services?.YouXiangServiceInfo : undefined }
}

/** A service that both legs offer alike is sold once, for both. */
export function otherServicesOf(legs: Leg[]): OtherService[] {
  const services = legs.flatMap(({ services, lineType }) => {
    const service = filled(services?.OtherServiceInfo)
    return service ? [{ ...service, lineType }] : []
  })
  const [out, back] = services
  return out && back && out.Title === back.Title && out.SalePrice === back.SalePrice ? [{ ...out, lineType: ways.both }] : services
}

/** The legs of a round trip also name what their premium service brings along. */
export const insuranceIdsOf = (leg: Leg, insurances: FlightInsurance[]) => insurances
  .filter(insurance => insurance.IsSelect || (leg.lineType !== ways.only && isIncluded(insurance, pricedLegOf(leg))))
  .map(({ InsuranceId }) => InsuranceId)

/** As the check of the travel standard wants it. */
export const checkedLegOf = (leg: Leg, insurances: FlightInsurance[]) =>
  ({ ...seatKeyOf(leg), ...pick(leg.seat, ['SeatPrice', 'SeatName']), InsuranceIds: insuranceIdsOf(leg, insurances) })

export function ruleParamsOf({ seat, flight, transfer }: Leg): FlightRuleParams {
  if (transfer || !flight) return { MRQueryKey: String(seat.PolicyId) }
  return {
    ...pick(flight, ['MRQueryKey', 'ArriveAirportCode', 'DepartAirportCode', 'Luggage']),
    DepartDate: flight.DepartTime,
    AirlineCode: (flight.CodeShare ? flight.ShareNum : flight.FlightNo)?.slice(0, 2),
    ClassCode: flight.SeatCode,
    SeatPrice: flight.SettlePrice,
  }
}

/** The flight under the names that the segment cards read. */
export const cardFlightOf = (flight: OrderFlight, operatingNo = flight.ShareNum): OrderFlight => ({
  ...flight,
  DepartTerminal: flight.OrgJetquay ?? '',
  ArriveTerminal: flight.DstJetquay ?? '',
  MealDesc: flight.HaveMeal ? '有餐食' : '无餐食',
  ShareFlight: {
    Airline: flight.ShareAirline,
    FlightNo: operatingNo ?? '',
    PlaneType: flight.SharePlaneType,
    AirlineLogo: flight.ShareAirlineLogo,
  },
})

function headingOf({ seat, flight, transfer }: Leg): Partial<OrderFlight> {
  const legs = transfer?.FlightInfoForTransferList ?? []
  const [first, last] = [legs[0], legs.at(-1)]
  if (!first || !last) return flight ?? { ...seat, DepartTime: seat.DepartDate, SeatMsg: seat.SeatNameNew }
  const SeatMsg = [...new Set([first.SeatShowName, last.SeatShowName])].join('+')
  return { DepartTime: first.DepartTime, SeatMsg, OrgCity: first.DepartCity, DstCity: last.ArriveCity }
}

/** What the form's head says of a leg; until the service has answered, from the chosen seat. */
export function headerOf(leg: Leg, seatNames = '') {
  const { DepartTime, SeatMsg, OrgCity = '', DstCity = '', DepartAirport, ArriveAirport, MinTGRuleDes, BaggageRuleDes } = headingOf(leg)
  const departs = (format: string) => dateHelper.formatDateTime(DepartTime, format)
  return {
    date: departs('MM-DD'),
    fullDate: departs('YYYY-MM-DD'),
    week: dateHelper.getWeek(DepartTime, dateHelper.initCurrentTime()),
    time: departs('HH:mm'),
    SeatName: SeatMsg || seatNames,
    OrgCity,
    DstCity,
    rules: [MinTGRuleDes, BaggageRuleDes].filter(Boolean).join(' 丨 '),
    title: [OrgCity || DepartAirport, DstCity || ArriveAirport].filter(Boolean).join('-'),
  }
}
