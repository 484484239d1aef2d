import { type Envelope, orderCommand, query, type Reply } from '../../endpoint'

/** How the service says that a room has no early day. */
export const noDay = '1900-01-01'

interface RoomKey {
  OrderSerialNo: string
  RoomIndex: number
  PassengerId?: number
  CustomerId?: string
}

export interface EarlyDepartureRoom extends RoomKey {
  PassengerName: string
  CheckIn: string
  /** The day that was applied for, or `noDay`. */
  CheckOut: string
  /** 0 applied, 1 agreed, 3 left */
  ApplyStatus?: number
  IsCanApply: boolean
  msg?: string
}

export interface EarlyDeparture {
  /** The stay as it was booked. */
  CheckIn: string
  CheckOut: string
  IsLateNightRoom?: boolean
  SystemTime: string
  RiskTip?: string
  Tips?: string[]
  hotelOrderRefundApplyDetails?: EarlyDepartureRoom[]
}

export interface RoomApplication extends RoomKey {
  CheckInDate: string
  /** `noDay`, or the booked day, for a room that stays. */
  CheckOutDate: string
  Reason?: string
}

export const GetHotelOrderRefundApplyDetail = query<
  { OrderSerialNo: string | 0 },
  Reply<EarlyDeparture>
>('hotel', 'api/hotel/order/GetHotelOrderRefundApplyDetail')

/** The reason is given once, or with each room. */
export const HotelOrderRefundApply = orderCommand<
  { Reason?: string, hotelOrderRefundApplyInfos: RoomApplication[] },
  Envelope
>('hotel', 'api/hotel/order/HotelOrderRefundApply')
