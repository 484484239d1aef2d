import { type Envelope, type Filled, query } from '../../endpoint'

/** What a search may be narrowed to. The service marks what the search asked for; `Id` 0 is "不限". */
export interface FilterEntry {
  Id: number
  Name: string
  IsSelect: boolean | number
}

export interface TrainFilter {
  /** `Id` 1: only trains with tickets */
  TrainRecommendList?: FilterEntry[]
  /** `Id` 1 and 2 are the high-speed trains. */
  TrainTypeList?: FilterEntry[]
  /** `Id` 2 morning, 3 afternoon, 4 evening */
  DepartTimeList?: FilterEntry[]
  ArriveTimeList?: FilterEntry[]
  DepartStationList?: FilterEntry[]
  ArriveStationList?: FilterEntry[]
  /** These two only for journeys with a change of trains. */
  TransferCityList?: FilterEntry[]
  TransferTimeList?: FilterEntry[]
}

export interface TrainListParams {
  /** Three letters, of a city or of a station in it. */
  DepartStationCode: string
  ArriveStationCode: string
  /** "YYYY-MM-DD" */
  DepartDate: string
  /** By departure: 0 earliest first, 1 latest; by arrival: 2, 3; by duration: 5 shortest first, 6 longest */
  Rank: number
  /** Names; empty or "不限" for any. */
  DepartStationList: string[]
  ArriveStationList: string[]
  /** Ids of the filter entries. */
  TrainTypeList: number[]
  TrainDepartTimeList: number[]
  TrainArriveTimeList?: number[]
  /** 1: yes */
  IsOnlyHaveTicket?: number
  IsCommonlyUsed?: number
  /** The order whose missing leg is being booked. */
  RepairOrderSerialNo?: string
  /** 3: for the change of a ticket, whose version this is. */
  pageType?: number
  ApiUpgradeVersion?: string
  /** Counts a page's searches. */
  RequestId?: number
}

export interface TrainSeat {
  Name: string
  Code: string
  MaxPrice: number
  /** Tickets left. */
  Seats: number
  /** Sold out, but the service will try to get a returned ticket. */
  IsGrabed: boolean
  /** What the first generation says of that. */
  Label?: string
}

export interface Train {
  TrainId: string
  TrainNo: string
  /** One train between two stations. It begins with the train's number and "_". */
  TrainSign: string
  DepartStationCode: string
  DepartStationName: string
  DepartStationSZM: string
  DepCityId: number
  DepCityName: string
  ArriveStationCode: string
  ArriveStationName: string
  ArriveStationSZM: string
  ArrCityId: number
  ArrCityName: string
  /** "YYYY-MM-DD HH:mm" */
  DepartTime: string
  ArriveTime: string
  /** Ready for display. */
  LastTime: string
  /** The cheapest seat; absent until the railway has told its fares. */
  Price?: number
  HaveTicket: boolean
  IsToBeSold: boolean
  /** Why there are no tickets. */
  ToBeSoldTips: string
  /** For the first generation: the offer to grab, or else why there are no tickets. */
  Label?: string
  Tips?: string
  /** The price in points, and the points that a ticket earns. */
  BonusPointsUseAmount?: number
  BonusPointsAmount?: number
  /** Absent as long as the fares are. */
  trainSeatList?: TrainSeat[]
  IsCommonlyUsed: boolean
  IsShortestTime: boolean
}

export type TrainListReply = Envelope & {
  TrainResponse: {
    DepartStationName: string
    ArriveStationName: string
    /** Nothing runs between the two places; these are other trains. */
    isOtherTrainList?: boolean
    TrainList?: Train[]
    TrainFilter?: TrainFilter
  }
}

export interface StopStation {
  StationName: string
  ArrTime: string
  DepTime: string
  /** In minutes. */
  DurationTime: number
  /** 1 the boarding station, 2 a stop in between, 3 the destination */
  StationTypeForUser: number
}

export interface StopStationsParams {
  DepartStationCode: string
  DepartStationName: string
  ArriveStationCode: string
  ArriveStationName: string
  /** "YYYY-MM-DD" */
  DepartDate: string
  TrainNo: string
}

export interface TransferTrainsParams extends Omit<TrainListParams, 'IsOnlyHaveTicket' | 'IsCommonlyUsed'> {
  /** Names of the cities to change trains in. */
  TransferCityList?: string[]
  /** Ids of the filter entries. */
  TransferTimeList?: number[]
  FilterRecommendList?: number[]
  Sorts?: { FastSorts: number[], CommonSorts: number[] }
}

/** A journey with one change of trains. */
export interface TransferRoute {
  Segments: Filled<Train>
  DepartTime: string
  ArriveTime: string
  DepartStationName: string
  ArriveStationName: string
  /** Ready for display. */
  TotalTime: string
  /** The change is within one station. */
  IsSameTransfer: boolean
  /** The station of the change, or the two between which one has to travel. */
  TransferInfo?: { StationName: string, TransferTime: string }[]
  /** 1 is shown highlighted. */
  TransferType: number
  /** The change's label and waiting time, as they are shown. */
  TransferTypeStr: string
  TransferTimesFormat: string
  /** Absent while a leg has no fares. */
  MinTotalPrice?: number
  BonusPointsAmount?: number
  IsShortestTime: boolean
}

export type TransferTrainsReply = Envelope & {
  TrainList?: TransferRoute[]
  /** There are high-speed trains among them. */
  HasDG?: boolean
  TrainFilterResponse?: TrainFilter
  IsNeed12306Verify?: boolean
}

export const GetTrainList = query<TrainListParams, TrainListReply>('b2b', 'TrainTicket/GetTrainList')
export const SearchTransferTrains = query<TransferTrainsParams, TransferTrainsReply>('b2b', 'TrainTicket/SearchTransferTrains')
export const GetStopStations = query<
  StopStationsParams,
  Envelope & { TimeTables?: StopStation[] }
>('b2b', 'TrainTicket/GetStopStations', 'POST')
