import { query, type Reply } from '../../endpoint'

/** What a shared order was booked for. The flight search reads the arrival from other fields than the search form. */
export interface SharedTrip {
  /** The hotel's id, or the flight's or train's number. */
  ResourceCode: string
  DepartureDate: string
  ArrivalDate?: string
  DepartureCityName?: string
  DepartureCityCode?: string
  DepartureCitySZM?: string
  DepStationOrAirPort?: string
  DepStationCode?: string
  DepStationSZM?: string
  DepInternational?: boolean
  ArrivalCityName?: string
  ArrivalCityCode?: string
  ArrivalCitySZM?: string
  ArrivalStationOrAirPort?: string
  ArrivalStationCode?: string
  ArrivalStationSZM?: string
  ArrivalInternational?: boolean
  ArriveCityName?: string
  ArriveCityCode?: string
}

export const GetOrderParams = query<
  { OrderSerialNo: string },
  Reply<{ ProductType?: number, Param?: SharedTrip }>
>('common', '/api/order/GetOrderParams')
