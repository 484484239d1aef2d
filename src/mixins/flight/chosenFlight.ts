import type { PageAddress } from '@/kit/page'
import { inChannel } from '@/common/channels'
import type { FlightSeatListParams } from '@/common/endpoints/flight/cabins'
import type { FlightResponse } from '@/common/endpoints/flight/list'
import type { FrequentlyUsedItem } from '@/common/endpoints/member/frequentlyUsed'
import type { Flight } from '@/common/endpoints/flight/segments'
import { productTypeConfig } from '@/common/products'
import { pick } from '@/common/utils/pick'
import type { ShownDirect } from '@/components/flight/segments/format'
import type { OutboundFlight } from './handOver'
import type { FlightRow, TransferRow } from './rows'

/** A search's result and its day. */
export interface Searched extends Pick<FlightResponse, 'RedisKey' | 'DepartCityName' | 'ArriveCityName'> {
  date: string
  week: string
}

function seatListParams(legs: FlightRow[], { FlightCode, ShareFlightNo }: FlightRow | TransferRow, searched: Searched) {
  return {
    FlightNo: legs[0]?.FlightNo,
    DepartAirportCode: legs[0]?.DepartAirportCode,
    ArriveAirportCode: legs.at(-1)?.ArriveAirportCode,
    DepartDate: searched.date,
    RedisKey: searched.RedisKey,
    IsInternational: false,
    FlightCode,
    ReturnDate: '',
    ShareFlightNo,
  }
}

export const paramsOfFlight = (row: FlightRow, searched: Searched): FlightSeatListParams => seatListParams([row], row, searched)

export const paramsOfTransfer = (row: TransferRow, searched: Searched): FlightSeatListParams => ({
  ...seatListParams(row.FlightInfoForTransferList, row, searched),
  FlightTransferRedisKey: row.FlightInfoKey,
  FlightPolicyIdForTransfer: row.FlightInfoKey,
})

export function outboundOf(row: FlightRow, { DepartCityName, ArriveCityName, week }: Searched): OutboundFlight {
  const { HaveMeal, StopCitys } = row
  return {
    FlightNo: row.FlightNo,
    ...pick(row, ['Airline', 'AirlineLogo', 'PlaneType', 'HaveMeal', 'StopNum', 'StopCitys', 'DepartTime', 'ArriveTime']),
    ...pick(row, ['DepartAirport', 'ArriveAirport', 'DepartTerminal', 'ArriveTerminal', 'LastTime']),
    ...pick(row, ['days', 'ArriveDateStr', 'ArriveWeekStr']),
    DepartCity: DepartCityName,
    ArriveCity: ArriveCityName,
    week,
    MealDesc: HaveMeal ? '有餐食' : '无餐食',
    ShareFlight: { Airline: row.ShareAirline, AirlineLogo: row.ShareAirlineLogo, FlightNo: row.ShareFlightNo ?? '' },
    StopFlights: [{ CityName: StopCitys?.[0] ?? '' }],
  }
}

/** A flight that was taken in place of the listed one, as the list of flights back shows it. */
export function recommendedOutbound(recommended: ShownDirect): OutboundFlight {
  const { FlightList: [flight], DepartCityName: DepartCity, ArriveCityName: ArriveCity } = recommended
  const shown = pick(recommended, ['week', 'days', 'ArriveDateStr', 'ArriveWeekStr', 'MealDesc'])
  return { ...flight, ...shown, DepartCity, ArriveCity }
}

export const listOfFlightsBack = (own: PageAddress) => inChannel('firstReturnList') ? '/pages/flight/list/list' : own

interface CityOfTrip {
  id?: number | string
  name?: string
}

export const oftenUsedEntry = (flight: Flight & { AirlineCode?: string }, from: CityOfTrip, to: CityOfTrip): FrequentlyUsedItem => ({
  productType: productTypeConfig.flight,
  departureCity: String(from.id ?? ''),
  departureCityName: from.name,
  arrivalCity: String(to.id ?? ''),
  arrivalCityName: to.name,
  mainKey: flight.FlightNo,
  productName: flight.AirlineAbbreviation,
  productCode: flight.AirlineCode,
  departureDate: flight.DepartTime,
  arrivalDate: flight.ArriveTime,
  departureInfo: [flight.DepartAirport, flight.DepartTerminal].join(''),
  arrivalInfo: [flight.ArriveAirport, flight.ArriveTerminal].join(''),
  requiredTime: flight.LastTime,
  departureCode: flight.DepartAirportCode,
  arrivalCode: flight.ArriveAirportCode,
  logoUrl: flight.AirlineLogo,
})
