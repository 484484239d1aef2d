import { untyped } from '../../endpoint'

export const GetBookingInfos = untyped('car', 'api/order/GetBookingInfos')
export const GetBookingInfosFast = untyped('car', 'api/order/GetBookingInfosFast')
export const ValidateBookableFast = untyped('car', 'api/order/ValidateBookableFast')
export const SubmitOrder = untyped('car', 'api/order/SubmitOrder', 'POST')
export const QueryPrice = untyped('car', 'api/order/QueryPrice', 'POST')
export const ValidTravelStandard = untyped('car', 'api/order/ValidTravelStandard', 'POST')
export const SubmitOrderNew = untyped('car', 'api/order/SubmitOrderNew', 'POST')
export const DriverNearByCar = untyped('car', 'api/driver/DriverNearByCar', 'POST')
