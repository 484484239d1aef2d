import { type Envelope, query } from '../../endpoint'

export interface AirportCity {
  Id: number
  Name: string
  /** Three letters. */
  SZM: string
  IsAirport: boolean
  /** These three only abroad. */
  Country?: string
  CityEnglishName?: string
  CountryEnglishName?: string
}

export interface AirportCityGroup {
  NameFirst: string
  CityList?: AirportCity[]
}

export interface FoundAirportCity {
  CityId: number
  CityName: string
  CitySZM: string
  ProvinceName: string
  ContryName: string
  IsInternational: boolean
  IsAirport: boolean
  FlightNameList?: { AirportName: string, AirportSZM: string, IsAirport: boolean }[]
}

export const GetAirportCityList = query<
  { Key?: string, LastModifyTime?: string | null, IsInternational?: number | boolean },
  Envelope & { LastModifyTime?: string, AirportNameFirstList?: AirportCityGroup[], HotCityList?: AirportCity[] }
>('b2b', 'Flight/GetAirportCityList')

export const FlightKeyWordSearch = query<
  { Key: string, Count: number, IsInternational?: number },
  Envelope & { AirportList?: FoundAirportCity[] }
>('b2b', 'Flight/FlightKeyWordSearch')
