import { command, type Envelope, orderCommand, query, type Reply, type Untold, type UntoldReply } from '../../endpoint'
import type { FeeItem } from '../orders/costs'

export interface HotelPriceLine {
  Name: string
  Rule?: string
  Price?: string[]
  RoomAmount?: number
  RoomNight?: number
  RoomPrice?: number
  PointsUse?: number
}

/** In the service's price lists, the second item is the amount to show and the third is the total of the order. */
export interface HotelOrderPrice {
  PriceTypeList?: {
    /** 100 the rooms, 301 gift pack, 310 insurance, 400 coupon, 500 points */
    OrderPriceType?: number
    OrderPriceTypeName?: string
    Name: string
    Price?: string[]
    ServicePrice?: number | string
    List?: HotelPriceLine[]
  }[]
  TotalPrice?: string[]
  SharePayInfo?: { CompanyPaidAmount?: number, PersonalPaidAmount?: number }
  IsInternational?: boolean
  FeeList?: FeeItem[]
  /** Who pays which part, with "&yen;" before the amounts. */
  SharePaymentInfos?: string[]
}

export interface CancelReason {
  ReasonId: number
  Reason: string
  /** "Other" asks for a text, "HotelConsent" for who at the hotel agreed. */
  ReasonKey: string
}

export interface CancelInstruction {
  /** Markup. */
  Instruction?: string
  rules?: { RuleDec: string, PolicyDec: string }[]
  /** Where the money goes back to: the account and its detail. */
  PayAccounts?: string[]
  importantTips?: { Title: string, Content?: string[] }[]
}

export interface Cancellation {
  SerialNo: string
  ReasonId: number
  ReasonStr: string
  ContactName?: string
  ContactPhone?: string
  /** The hotel still has to agree. */
  applyCancel: boolean
}

export const CancelHotelOrder = orderCommand<Cancellation, Envelope>('hotel', 'api/hotel/order/CancelHotelOrder')
export const GetCancelPager = query<
  { SerialNo: string, IsFreeCancel: boolean },
  Reply<{ CancelReason?: CancelReason[], CancelInstruction?: CancelInstruction }>
>('hotel', 'api/hotel/order/GetCancelPager')
export const GetHotelOrderPriceV2 = query<
  { SerialNo: string, BookerMemberId?: string, TravelBusinessId?: string },
  Envelope & HotelOrderPrice
>('b2b', 'Order/GetHotelOrderPriceV2')

export const ActionhronizeOrderStatus = orderCommand<
  { OrderSerialNo: string, OrderProcessAction: number, toUser: string },
  Reply<{ IsOperationSuccess: boolean, ErrorMsg?: string }>
>('hotel', 'api/hotel/order/ActionhronizeOrderStatus')
export const HotelInvoiceApply = command<
  { OrderSerialNos: string[], InvoiceTitleId: string, InvoiceTitle: string, InvoiceTaxNum: string, Mobile: string },
  Reply<{ IsApplySuccess: boolean } | undefined>
>('hotel', 'api/Invoice/Apply')

export const GetOrderDetails = query<Untold, UntoldReply>('hotel', 'api/hotel/order/GetOrderDetails')
export const GetHotelOrderPayInfo = query<Untold, UntoldReply>('hotel', 'api/hotel/order/GetHotelOrderPayInfo')
