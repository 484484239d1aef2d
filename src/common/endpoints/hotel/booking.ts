import { untyped } from '../../endpoint'

export const ValidateTravelStandard = untyped('hotel', 'api/hotel/order/ValidateTravelStandard')
export const GetAvailHotelBooking = untyped('hotel', 'api/hotel/order/GetAvailHotelBooking')
export const GetBookingPageInfos = untyped('hotel', 'api/hotel/order/GetBookingPageInfos')
export const SubmitHotelOrder = untyped('hotel', 'api/hotel/order/SubmitHotelOrder')
export const GetHotelLastOrderCustomerInfo = untyped('hotel', 'api/hotel/order/GetHotelLastOrderCustomerInfo')
export const AddHotelPassenger = untyped('b2b', 'Customer/AddHotelPassenger')
