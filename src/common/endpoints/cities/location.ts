import { type Envelope, query } from '../../endpoint'

/** A city as the search for one product knows it. */
export interface ProductCity {
  /** What the search takes: "5_53" for hotels, three letters for flights and trains. */
  Value: string
  Name: string
  CityName: string
  CityId: number
}

export interface LocationParams {
  CoordType: string
  CurrentLat: number
  CurrentLon: number
  ProductType: number
}

export interface CurrentCity extends ProductCity {
  /** The type prefix of `Value`; 5 is a whole city. */
  Type: number
  Address: string
  IsHasAirport: boolean
  IsHasTrainStation: boolean
}

export const GetCommonCurrentLocation = query<LocationParams, Envelope & { Result: CurrentCity }>('b2b', 'Common/GetCurrentLocation')
