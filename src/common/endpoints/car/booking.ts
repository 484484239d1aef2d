import { untyped } from '../../endpoint'

export const GetBookingInfos = untyped('car', 'api/order/GetBookingInfos')
export const ValidateBookableFast = untyped('car', 'api/order/ValidateBookableFast')
