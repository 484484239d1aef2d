import { type Envelope, type NewReply, query } from '../../endpoint'

export interface RecommendedHotel {
  hotelId: number
  hotelName: string
  /** Its picture. */
  logo: string
  guestOverallRating?: string
  specialDesc?: string
  cityName: string
  rateDesc: string
  businessDistrictSearch?: string
  price: number
  /** The night for which the price holds, "YYYY-MM-DD". */
  saleDate: string
}

export interface RecommendedFlight {
  FlightNum: string
  DepartAirportCode: string
  ArriveAirportCode: string
  /** "YYYY-MM-DD HH:mm" */
  FlightDepartureTime: string
  RedisKey: string
  DepartureCityName: string
  ArriveCityName: string
  CheapestPrice: number
  TagList?: string[]
  ImgUrl: string
}

interface HotelsNear {
  limitNum: number
  /** The days between which offers are looked for. */
  checkInTime: string
  departureTime: string
  poiType: string
  latitude: number
  longitude: number
  radius: number
  recommendType: number
}

export const privateRecommendHotelsApi = query<
  HotelsNear,
  NewReply<RecommendedHotel[] | undefined>
>('hotel-front-api', 'hotel-recommend/private-recommend-hotels', 'POST')
export const GetFlightRecommendByLocation = query<
  { Latitude: number, Longitude: number },
  Envelope & { FlightRecommendList?: RecommendedFlight[] }
>('b2b', 'Common/GetFlightRecommendByLocation', 'POST')
