import { endpoint, type Envelope } from '../endpoint'

export interface StopStation {
  StationName: string
  ArrTime: string
  DepTime: string
  /** min */
  DurationTime: number
  /** 1 the member gets on, 2 on his way, 3 he gets off */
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

export const trainTransferEndpoints = {
  GetTrainTransferOrderSubmit: endpoint('b2b', 'TrainTicket/GetTrainTransferOrderSubmit'),
  CheckTrainTransferStandard: endpoint('b2b', 'TrainTicket/CheckTrainTransferStandard'),
  Check12306Passenger: endpoint('b2b', 'Customer/Check12306Passenger'),
  CreateTrainTransferOrder: endpoint('b2b', 'TrainTicket/CreateTrainTransferOrder'),
  GetStopStations: endpoint<StopStationsParams, Envelope & { TimeTables?: StopStation[] }>('b2b', 'TrainTicket/GetStopStations', 'POST'),
  ValidateLastTrainOrderUserType: endpoint('b2b', 'TrainTicket/ValidateLastTrainOrderUserType', 'POST'),
  GetTrainOrderSubmitForCommonlyUsed: endpoint('b2b', 'TrainTicket/GetTrainOrderSubmitForCommonlyUsed', 'POST'),
}
