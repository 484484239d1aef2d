import { untyped } from '../../endpoint'

export const GetTrainRefundInfo = untyped('b2b', 'TrainTicket/GetTrainRefundInfo')
export const ApplyTrainOrderRefund = untyped('b2b', 'TrainTicket/ApplyTrainOrderRefund')
export const GetTrainOrderChange = untyped('b2b', 'TrainTicket/GetTrainOrderChange')
export const ChangeTrainOrder = untyped('b2b', 'TrainTicket/ChangeTrainOrder')
export const TrainGetChangePassengerInfo = untyped('b2b', 'TrainTicket/GetChangePassengerInfo')
export const TrainValidateChangeable = untyped('b2b', 'TrainTicket/ValidateChangeable')
