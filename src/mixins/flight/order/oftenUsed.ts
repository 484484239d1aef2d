import { asDay } from '@/common/calendar/date'
import type { FlightSeatListParams } from '@/common/endpoints/flight/cabins'
import { GetLastFlightOrderCustomer } from '@/common/endpoints/flight/orderForm'
import type { OftenUsedParams, SubmitInfo } from '@/common/endpoints/flight/orderFormTypes'
import type { FrequentlyUsedItem } from '@/common/endpoints/member/frequentlyUsed'
import { ask } from '@/common/request'
import { pick } from '@/common/utils/pick'
import type { OrderFormKit } from '@/mixins/orderForm/orderFormKit'
import type { ChosenFlight } from '../handOver'
import type { FlightOrder } from './flightOrder'

export type OftenUsedFlight = FrequentlyUsedItem & { departureDateFull?: string, arrivalDateFull?: string }

export const oftenUsedParams = (often: OftenUsedFlight): OftenUsedParams => ({
  DepartCityId: often.departureCity,
  ArriveCityId: often.arrivalCity,
  DepartAirportCode: often.departureCode,
  ArriveAirportCode: often.arrivalCode,
  DepartAirportName: often.departureCityName,
  ArriveAirportName: often.arrivalCityName,
  FlightNo: String(often.mainKey),
  DepartDate: often.departureDateFull,
  ArriveTime: often.arrivalDateFull,
  IsInternational: false,
})

type Trip = Pick<OftenUsedFlight, 'departureCityName' | 'arrivalCityName' | 'departureDateFull'>

export const searchedTrip = ({ OrgCity, DstCity, DepartDate }: ChosenFlight): Trip =>
  ({ departureCityName: OrgCity, arrivalCityName: DstCity, departureDateFull: DepartDate })

/** The travellers of the member's last flight; nobody when the service does not say. */
export async function requestLastTravellers(kit: OrderFormKit, trip: Trip) {
  const { departureCityName: DstCity, arrivalCityName: OrgCity, departureDateFull: TravelDate } = trip
  const params = { ExternalId: kit.processInstanceId, IsInternational: false, IsTravelBussiness: kit.isTravelBussiness }
  return (await ask(GetLastFlightOrderCustomer, { ...params, DstCity, OrgCity, TravelDate }))?.LastOrderCustomers
}

/** Takes the cabin that the service has chosen. No list came before this form, so the change of cabin is prepared here. */
export function takeOftenUsed(order: FlightOrder, often: OftenUsedFlight, info: SubmitInfo) {
  const { FlightInfo, FlightInfoKey, PolicyId, CommonlyUsedErrorMsg } = info
  order.isSellOut = !!CommonlyUsedErrorMsg
  const flight = order.isSellOut ? undefined : FlightInfo
  const fields = ['DepartAirportCode', 'ArriveAirportCode', 'FlightNo'] as const
  const wanted: FlightSeatListParams = flight
    ? { ...pick(flight, [...fields]), DepartDate: asDay(flight.DepartTime), RedisKey: FlightInfoKey, IsInternational: false }
    : { ...pick(oftenUsedParams(often), [...fields]), DepartDate: asDay(often.departureDateFull), IsInternational: false }
  if (flight) order.legs[0].seat = { FlightInfoKey, PolicyId, ...pick(flight, ['FlightNo', 'SeatCode']), SeatPrice: flight.SalsePrice }
  order.listed = wanted
  order.search = wanted
}
