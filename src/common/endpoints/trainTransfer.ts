import { endpoint } from '../endpoint'

export const trainTransferEndpoints = {
  GetTrainTransferOrderSubmit: endpoint('b2b', 'TrainTicket/GetTrainTransferOrderSubmit'),
  CheckTrainTransferStandard: endpoint('b2b', 'TrainTicket/CheckTrainTransferStandard'),
  Check12306Passenger: endpoint('b2b', 'Customer/Check12306Passenger'),
  CreateTrainTransferOrder: endpoint('b2b', 'TrainTicket/CreateTrainTransferOrder'),
  GetStopStations: endpoint('b2b', 'TrainTicket/GetStopStations', 'POST'),
  ValidateLastTrainOrderUserType: endpoint('b2b', 'TrainTicket/ValidateLastTrainOrderUserType', 'POST'),
  GetTrainOrderSubmitForCommonlyUsed: endpoint('b2b', 'TrainTicket/GetTrainOrderSubmitForCommonlyUsed', 'POST'),
}
