import { untyped } from '../../endpoint'

export const GetChangeFlightList = untyped('b2b', 'Flight/GetChangeFlightList')
export const GetChangeFlightDetail = untyped('b2b', 'Flight/GetChangeFlightDetail')
export const GetFlightOrderChange = untyped('b2b', 'Flight/GetFlightOrderChange')
export const ChangeFlightOrder = untyped('b2b', 'Flight/ChangeFlightOrder')
export const GetRefundTicketCostInfo = untyped('b2b', 'Flight/GetRefundTicketCostInfo')
export const ApplyFlightOrderRefund = untyped('b2b', 'Flight/ApplyFlightOrderRefund')
export const GetPassengersAndReasons = untyped('b2b', 'Flight/GetOrderInfosForChangeAndRefund')
export const FlightPassengersModify = untyped('b2b', 'Flight/FlightPassengersModify')
