import { command, type NewReply, orderCommand, query, type Reply, type Untold, type UntoldReply } from '../../endpoint'
import type {
  Availability,
  AvailabilityParams,
  BookingInfo,
  BookingInfoParams,
  HotelOrderRequest,
  LastGuest,
  Stay,
  UpgradeRoom,
} from './bookingTypes'
import type { StandardParams, StandardVerdict } from './standardTypes'

/** The service will not take the coupon. */
export const couponRefused = '0009'
/** The rate is no longer sold at any price. */
export const priceExpired = '2000'

export const GetBookingPageInfos = query<
  BookingInfoParams,
  Reply<BookingInfo | undefined>
>('hotel', 'api/hotel/order/GetBookingPageInfos')
export const GetHotelLastOrderCustomerInfo = query<
  Stay & { ExternalId?: string, CityName?: string },
  Reply<{ LastOrderCustomers?: LastGuest[] } | undefined>
>('hotel', 'api/hotel/order/GetHotelLastOrderCustomerInfo')
export const GetUpRoomInfo = query<
  Stay & { PolicyId?: string, HotelProductType: number },
  Reply<UpgradeRoom | undefined>
>('hotel', 'api/hotel/info/GetUpRoomInfo')
export const GetAvailHotelBooking = query<AvailabilityParams, Reply<Availability>>('hotel', 'api/hotel/order/GetAvailHotelBooking')
export const abroadHotelGetAvailHotelBooking = query<
  AvailabilityParams,
  NewReply<Availability>
>('hotel-abroad-front', 'order/GetAvailHotelBooking', 'POST')
export const ValidateTravelStandard = query<StandardParams, Reply<StandardVerdict>>('hotel', 'api/hotel/order/ValidateTravelStandard')
export const SubmitHotelOrder = orderCommand<
  HotelOrderRequest,
  Reply<{ OrderSerialNo?: string, CanPay?: boolean }>
>('hotel', 'api/hotel/order/SubmitHotelOrder')

export const AddHotelPassenger = command<Untold, UntoldReply>('b2b', 'Customer/AddHotelPassenger')
