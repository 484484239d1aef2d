import { endpoint, type Envelope } from '../../endpoint'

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
}

export interface TrainSeat {
  Name: string
  Code: string
  MaxPrice: number
  /** Tickets left. */
  Seats: number
  /** Sold out, but the service will try to get a returned ticket. */
  IsGrabed: boolean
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
  /** As it is shown. */
  LastTime: string
  /** The cheapest seat; absent until the railway has told its fares. */
  Price?: number
  HaveTicket: boolean
  IsToBeSold: boolean
  /** Why there are no tickets. */
  ToBeSoldTips: string
  trainSeatList: TrainSeat[]
  IsCommonlyUsed: boolean
  IsShortestTime: boolean
}

export type TrainListReply = Envelope & {
  TrainResponse: {
    DepartStationName: string
    ArriveStationName: string
    TrainList?: Train[]
    TrainFilter?: TrainFilter
  }
}

export const trainEndpoints = {
  GetTrainOrderDetailV2: endpoint('b2b', 'TrainTicket/GetTrainOrderDetailV2'),
  GetTrainOrderStatus: endpoint('b2b', 'TrainTicket/GetTrainOrderStatus'),
  GetTrainRefundInfo: endpoint('b2b', 'TrainTicket/GetTrainRefundInfo'),
  ApplyTrainOrderRefund: endpoint('b2b', 'TrainTicket/ApplyTrainOrderRefund'),
  CancelTrainOrder: endpoint('b2b', 'TrainTicket/CancelTrainOrder'),
  CancelGrabOrder: endpoint('b2b', 'TrainTicket/CancelGrabOrder'),
  UpgradeGrabOrder: endpoint('b2b', 'TrainTicket/UpgradeGrabOrder'),
  ProcessBookSeatConfirm: endpoint('b2b', 'TrainTicket/ProcessBookSeatConfirm'),
  GetTrainStationList: endpoint('b2b', 'TrainTicket/GetTrainStationList'),
  GetTrainList: endpoint<TrainListParams, TrainListReply>('b2b', 'TrainTicket/GetTrainList'),
  SearchTransferTrains: endpoint('b2b', 'TrainTicket/SearchTransferTrains'),
  GetTrainDetail: endpoint('b2b', 'TrainTicket/GetTrainDetail'),
  SearchTransferTrainTicket: endpoint('b2b', 'TrainTicket/SearchTransferTrainTicket'),
  CheckTrainStandard: endpoint('b2b', 'TrainTicket/CheckTrainStandard'),
  GetTrainOrderChange: endpoint('b2b', 'TrainTicket/GetTrainOrderChange'),
  ChangeTrainOrder: endpoint('b2b', 'TrainTicket/ChangeTrainOrder'),
  GetTrainOrderSubmit: endpoint('b2b', 'TrainTicket/GetTrainOrderSubmit'),
  CreateTrainOrder: endpoint('b2b', 'TrainTicket/CreateTrainOrder'),
  GetTrainStationListV2: endpoint('b2b', 'TrainTicket/GetTrainStationListV2'),
  GetLastTrainOrderCustomer: endpoint('b2b', 'TrainTicket/GetLastTrainOrderCustomer'),
  TrainGetChangePassengerInfo: endpoint('b2b', 'TrainTicket/GetChangePassengerInfo'),
  TrainValidateChangeable: endpoint('b2b', 'TrainTicket/ValidateChangeable'),
}
