import type { JourneyParams } from '@/common/endpoints/flight/international'
import type { InternationalOffer } from '@/common/endpoints/flight/internationalList'

export type NationalFlightInfo = Omit<JourneyParams, 'RedisKey'> & { CacheKey: string }

declare module '@/common/settings' {
  interface Settings {
    /** The journey abroad whose prices are listed. */
    nationalFlightInfo?: NationalFlightInfo
  }
}

/** The search that has brought a list's rows. */
export interface FlightListInfo {
  cacheKey: string
  departCityCode: string
  arriveCityCode: string
  departDate: string
  returnDate: string
  tripType: number
}

export function nationalFlightInfoOf(offer: InternationalOffer, searched: FlightListInfo): NationalFlightInfo {
  const [out, back] = [offer.goSegment.searchFlightCodeList ?? [], offer.backSegment?.searchFlightCodeList ?? []]
  return {
    CacheKey: searched.cacheKey,
    DepartCityCode: searched.departCityCode,
    ArriveCityCode: searched.arriveCityCode,
    DepartAirportCode: offer.departAirportCode,
    ArriveAirportCode: offer.arriveAirportCode,
    DepartDate: searched.departDate,
    ...searched.tripType === 2 && { ReturnDate: searched.returnDate },
    IsInternational: true,
    TripType: searched.tripType,
    FlightNoList: [
      ...out.map(leg => ({ SegmentIndex: leg.index, FlightNo: leg.searchFlightCode })),
      ...back.map((leg, position) => ({ SegmentIndex: out.length + position + 1, FlightNo: leg.searchFlightCode })),
    ],
  }
}
