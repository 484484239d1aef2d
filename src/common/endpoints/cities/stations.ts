import { type Envelope, query } from '../../endpoint'

export interface Station {
  Id: number
  CityId: number
  TrainStationName: string
  /** Three letters. */
  SZM: string
}

export interface StationGroup {
  /** In either case; a letter may head several groups. */
  NameFirst: string
  StationList?: Station[]
}

export interface FoundStationCity {
  /** The railway's own numbers of the city. */
  Id: number
  CityId: number
  /** The city's number in all other calls. */
  TransitionCityId: number
  CityName: string
  CitySZM: string
  TrainNameLists?: Pick<Station, 'TrainStationName' | 'SZM'>[]
}

export const GetTrainStationList = query<
  { key: string, LastModifyTime?: string | null },
  Envelope & { LastModifyTime?: string, StationNameFirstList?: StationGroup[], HotStationList?: Station[] }
>('b2b', 'TrainTicket/GetTrainStationList')

export const GetTrainStationListV2 = query<
  { key: string },
  Envelope & { TrainStationList?: FoundStationCity[] }
>('b2b', 'TrainTicket/GetTrainStationListV2')
