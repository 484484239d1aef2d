import { untyped } from '../../endpoint'

export const CheckTrainStandard = untyped('b2b', 'TrainTicket/CheckTrainStandard')
export const GetTrainOrderSubmit = untyped('b2b', 'TrainTicket/GetTrainOrderSubmit')
export const CreateTrainOrder = untyped('b2b', 'TrainTicket/CreateTrainOrder')
export const GetLastTrainOrderCustomer = untyped('b2b', 'TrainTicket/GetLastTrainOrderCustomer')
export const GetTrainTransferOrderSubmit = untyped('b2b', 'TrainTicket/GetTrainTransferOrderSubmit')
export const CheckTrainTransferStandard = untyped('b2b', 'TrainTicket/CheckTrainTransferStandard')
export const CreateTrainTransferOrder = untyped('b2b', 'TrainTicket/CreateTrainTransferOrder')
export const GetTrainOrderSubmitForCommonlyUsed = untyped('b2b', 'TrainTicket/GetTrainOrderSubmitForCommonlyUsed', 'POST')
