import { gift } from '@/kit/draft'
import type { JourneyParams } from '@/common/endpoints/flight/international'
import type { InternationalList, InternationalListParams, InternationalOffer } from '@/common/endpoints/flight/internationalList'

/** The journey abroad whose prices a page lists. */
export const journeyAbroad = gift<JourneyParams>('journey')

/** The search that has brought a list's rows, with its reply. */
export type FlightListInfo = Pick<InternationalList, 'cacheKey' | 'departCityCode' | 'arriveCityCode'>
  & Pick<InternationalListParams, 'departDate' | 'returnDate' | 'tripType'>

export function journeyOf(offer: InternationalOffer, searched: FlightListInfo): JourneyParams {
  const [out, back] = [offer.goSegment.searchFlightCodeList ?? [], offer.backSegment?.searchFlightCodeList ?? []]
  return {
    RedisKey: searched.cacheKey,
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
