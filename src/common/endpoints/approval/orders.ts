import { untyped } from '../../endpoint'

export const GetApproveOrderList = untyped('b2b', 'TMC/GetApproveOrderList')
export const RevokeOrder = untyped('b2b', 'TMC/RevokeOrder')
export const TMCGetFlightOrderDetail = untyped('b2b', 'TMC/GetFlightOrderDetail')
export const TMCGetCarOrderDetail = untyped('b2b', 'TMC/GetCarOrderDetail')
export const TMCApprovalTravelBusinessOrder = untyped('b2b', 'TMC/ApprovalTravelBusinessOrder')
export const TMCGetHotelOrderDetail = untyped('b2b', 'TMC/GetHotelOrderInfo')
export const TMCGetTrainOrderDetail = untyped('b2b', 'TMC/GetTrainOrderDetail')
