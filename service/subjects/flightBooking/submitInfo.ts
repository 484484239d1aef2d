import type { LastFlightTraveller, OrderFlight, SubmitInfo } from '../../../src/common/endpoints/flight/orderFormTypes'
import { weekday } from '../../machinery/clock'
import type { World } from '../../machinery/world'
import type { Offer } from '../flights/offers'
import { isConnecting } from '../flights/timetable'
import { cabinOf, listedFlightOf, listedTransferOf, seatNameOf, tripFlightOf } from '../flights/views'
import { policyOf } from '../hotelBooking/cases'
import { type Member, memberPart } from '../members/members'
import { hasFinanceSystem } from '../orderForm/firstGeneration'
import { bonusPointsOf, pointsRateOf } from '../points/points'
import { asPassenger, selfOf, type Traveller } from '../travellers/travellers'
import { insurancesOf, servicesOf, substituteOf } from './cases'
import { firstFormInfoOf } from './firstForm'
import { InsuranceFiles, TicketNotices } from './papers'

export const mostTravellers = 9
const mostOf = ({ seatsLeft }: Offer) => Math.min(mostTravellers, seatsLeft)

/** By whether it was a business trip. */
export const lastFlightsOf = memberPart(() => new Map<boolean, { travellers: Traveller[], phone: string }>())

/** Before his first flight it is the member himself. Whether he may still book for them is another question, which `Usable` leaves open. */
export const lastTravellersOf = (world: World, member: Member, isBusiness: boolean): LastFlightTraveller[] =>
  (lastFlightsOf(world, member).get(isBusiness)?.travellers ?? [selfOf(world, member, isBusiness)])
    .map(traveller => ({ ...asPassenger(traveller), Usable: false, IdentityList: traveller.IdentityInfos }))

export function orderFlightOf(offer: Offer): OrderFlight {
  const { trip: { flights: [flight] }, cabin } = offer
  const { DepartTerminal, ArriveTerminal, ShareFlight, ...facts } = tripFlightOf(flight)
  const { DepartCity, ArriveCity, HaveMeal } = listedFlightOf(flight, cabin)
  const { MinTGRuleDes, BaggageRuleDes, MRQueryKey, CashBackPrice } = cabinOf(offer)
  const substitute = substituteOf(offer)
  return {
    ...facts,
    OrgCity: DepartCity,
    DstCity: ArriveCity,
    OrgJetquay: DepartTerminal,
    DstJetquay: ArriveTerminal,
    HaveMeal,
    DepOntimeRate: flight.onTime,
    CodeShare: !!ShareFlight,
    ShareNum: ShareFlight?.FlightNo,
    ShareFlightNo: ShareFlight?.FlightNo,
    ShareAirline: ShareFlight?.Airline,
    ShareAirlineLogo: ShareFlight?.AirlineLogo,
    SeatCode: cabin.code,
    SeatMsg: seatNameOf(cabin),
    ChangedSeatCode: substitute?.code ?? null,
    ChangedSeatName: substitute?.name ?? null,
    MaxBookCount: mostOf(offer),
    SalsePrice: cabin.price,
    SettlePrice: cabin.price,
    AirportTax: offer.airportTax,
    FuelTax: offer.fuelTax,
    Luggage: cabin.luggage,
    DepartTimeDesc: weekday(flight.departs),
    TicketTime: '支付后30分钟内出票',
    StopNum: Number(!!flight.stopCity),
    CashBackPrice,
    MRQueryKey,
    MinTGRuleDes,
    BaggageRuleDes,
  }
}

/** What the form is told whatever it books. */
export function termsOf(world: World, member: Member, offers: Offer[], isBusiness: boolean): SubmitInfo {
  const { IsNeedBookReason, IsDiyProject, SubjectList } = policyOf(member)
  const needsIdCard = offers.some(({ cabin }) => cabin.shown?.IsIdentityCardLimit)
  return {
    ...firstFormInfoOf(member, offers, isBusiness),
    ContactPhone: lastFlightsOf(world, member).get(isBusiness)?.phone ?? member.person.phone,
    LastPassengerList: lastTravellersOf(world, member, isBusiness),
    VerificationCondition: needsIdCard ? { IdentityTypes: [1], VerificationTips: '该舱位仅限使用身份证预订' } : null,
    InsuranceInfoList: insurancesOf(offers),
    InsuranceFiles,
    TicketNotices,
    IsCanUseCoupon: true,
    CanUseBonusPoint: bonusPointsOf(world, member),
    BonusPointsCalculationRate: pointsRateOf(member),
    ...isBusiness && { IsCanSelfPay: true, IsCanChangeTravel: hasFinanceSystem(member), IsNeedBookReason, IsDiyProject, SubjectList },
  }
}

export function oneWayOf(offer: Offer, addOnTypes?: number[]): SubmitInfo {
  const YouXiangServiceEntity = servicesOf(offer, addOnTypes)
  if (isConnecting(offer.trip)) {
    const totals = { MaxBookCount: mostOf(offer), AirportTaxTotal: offer.airportTax, FuelTaxTotal: offer.fuelTax }
    return { YouXiangServiceEntity, FlightInfoForTransfer: { ...listedTransferOf(offer), ...totals } }
  }
  const { MinTGRuleDes, BaggageRuleDes, ...FlightInfo } = orderFlightOf(offer)
  const unused = { FlightInfoForTransfer: { FlightTravelType: 0 }, GoTripSegmentInfo: { DepartCityName: '', ArriveCityName: '' } }
  return { ...unused, YouXiangServiceEntity, FlightInfo, MinTGRuleDes, BaggageRuleDes }
}
