import { errand, query, type Reply } from '../../endpoint'
import type { FeeItem } from '../orders/costs'
import type { OrderData, OrderDetailParams, OrderFields } from '../orders/detail'

/** The status of an order that the hotel has yet to confirm. */
export const waitingForHotel = 22

/** A right or, when special, a privilege that comes with a rate. */
export interface Benefit {
  Head: string
  IsSpecialRule?: boolean
  ruleInfoDetails?: { Content?: string[] }[]
  WarnInfo?: string
}

export interface BookedHotel {
  HotelId: number
  HotelName: string
  HotelNameEn?: string
  HotelAddress?: string
  HotelPhone?: string
  Geo?: { Lon: number, Lat: number }
  IsInternational?: boolean
  CheckInDate: string
  CheckOutDate: string
  CheckinDateDesc?: string
  CheckoutDateDesc?: string
  /** "03月17日入住 03月19日离店 共2晚" */
  Check?: string
  /** The rooms: how many, and "含双早 不可取消". */
  PriceList?: { Name: string, Amount: number, Desc?: string }[]
  /** Facts, with blanks between them. */
  WindowAndFloorPeoplesDesc?: string
}

export interface AttachedTicket {
  TicketNo?: string
  DepCity?: string
  ArrCity?: string
  DepDate?: string
  FlightNo?: string
}

export interface BookedRoom {
  RoomIndex: number
  ResidentName?: string
  ResidentCount?: number
  OverReason?: string
}

export interface OrderInvoice {
  InvoiceTitle?: string
  InvoiceTaxNum?: string
}

export interface HotelOrderInfo extends OrderFields {
  HotelId: number
  /** The amount is the third. */
  Price?: string[]
  BasicInfo: BookedHotel
  hotelOrderRooms?: BookedRoom[]
  ResidentList?: string[]
  /** The booker's name and phone. */
  BookInfo?: string[]
  /** The order's number and when it was booked. */
  OtherInfo?: string[]
  PayNode?: number
  FeeList?: FeeItem[]
  RuleInfos?: Benefit[]
  BedGroupName?: string
  FlightInfo?: AttachedTicket
  DisplayCheckinVoucher?: boolean
  /** For the voucher: the hotel's confirmation numbers. */
  HotelConfirmInfo?: string
  CheckinDateNote?: string
  /** `Desc` is markup. */
  CheckInDesList?: { Name: string, Desc: string }[]
  /** Only when the hotel has to be asked. */
  InstantConfirmationDesc?: string
  BeginTimeOfWaitingToConfirm?: string
  HotelInsuranceInfo?: { Name: string, Number: number }
  /** Two labels, each with its explanation. */
  CancelRuleDec?: string
  CancelRulePolicyDec?: string
  InstantConfirmationDec?: string
  InstantConfirmationPolicyDec?: string
  IsShowInvoiceDetail?: boolean
  InvoiceDetailInfo?: OrderInvoice
}

export interface HotelOrderData extends OrderData {
  IsShowCutdownTimer?: boolean
  CurrentSysteTime?: string
  IsTravelBusinessOrder?: boolean
  /** As `PayNode` elsewhere. */
  OrderPayNodeType?: number
  HotelInfo: {
    HotelId: number
    HotelName: string
    HotelEnglishName?: string
    IsInternational?: boolean
    Address?: string
    HotelPhoneNum?: string
    Geo?: { Lon: number, Lat: number }
    /** In the coordinates of the car map. */
    AMapGeo?: { Lon: number, Lat: number, Name: string }
    CityId?: string
    CityCode?: string
    CityName?: string
    Logo?: string
    IsUsuallyUsed?: boolean
  }
  RoomCount: number
  CheckinDate: string
  CheckoutDate: string
  CheckinWeekDay?: string
  CheckoutWeekDay?: string
  RoomPolicyInfo?: {
    RoomTypeName?: string
    BedType?: string
    Window?: string
    Breakfast?: string
    CancelRuleDesc?: string
    ConfirmDesc?: string
    BenefitsList?: Benefit[]
  }
  CustomerInfoList?: { RoomIndex: number, Name?: string }[]
  BookDatetime?: string
  /** With commas between them. */
  HotelConfirmNo?: string
  HotelCancellationNo?: string
  BeginTimeOfWaitingToConfirm?: string
}

export interface ReminderMessage {
  title?: string
  /** 2: the first half hour is over. */
  Type?: number
  msg?: string
}

/** With `toUser` the buttons are those of who processes the order. */
export const GetHotelOrderInfo = query<{ SerialNo: string, toUser?: string }, HotelOrderInfo>('b2b', 'Order/GetHotelOrderInfo')
export const hotelOrderDetailForApp = query<
  OrderDetailParams,
  Reply<HotelOrderData>
>('hotel', 'api/hotel/order/GetOrderDetailForApp', 'POST')
export const GetHotelOrderStatus = query<
  { SerialNo: string },
  Reply<{ OrderStatus: number }>
>('hotel', 'api/hotel/Order/GetHotelOrderStatus')
export const Reminder = errand<{ OrderSerialNo: string }, Reply<ReminderMessage | undefined>>('hotel', 'api/hotel/Order/Reminder')
