import { untyped } from '../../endpoint'

export const GetFlightOrderDetailV2 = untyped('b2b', 'Flight/GetFlightOrderDetailV2')
export const CancelFlightOrder = untyped('b2b', 'Flight/CancelFlightOrder')
