import { untyped } from '../../endpoint'

export const GetTrainOrderDetailV2 = untyped('b2b', 'TrainTicket/GetTrainOrderDetailV2')
export const GetTrainOrderStatus = untyped('b2b', 'TrainTicket/GetTrainOrderStatus')
export const CancelTrainOrder = untyped('b2b', 'TrainTicket/CancelTrainOrder')
export const CancelGrabOrder = untyped('b2b', 'TrainTicket/CancelGrabOrder')
export const UpgradeGrabOrder = untyped('b2b', 'TrainTicket/UpgradeGrabOrder')
export const ProcessBookSeatConfirm = untyped('b2b', 'TrainTicket/ProcessBookSeatConfirm')
