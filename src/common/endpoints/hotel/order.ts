import { command, type Envelope, query, type Reply, untyped } from '../../endpoint'

/** In the service's price lists, the second item is the amount to show and the third is the total of the order. */
export interface HotelOrderPrice {
  PriceTypeList: {
    Name: string
    List: { Name: string, Rule?: string, Price: string[] }[]
  }[]
  TotalPrice: string[]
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
  importantTips?: { Title: string, Content: string[] }[]
}

interface Cancellation {
  SerialNo: string
  ReasonId: number
  ReasonStr: string
  ContactName?: string
  ContactPhone?: string
  /** The hotel still has to agree. */
  applyCancel: boolean
}

export const CancelHotelOrder = command<Cancellation, Envelope>('hotel', 'api/hotel/order/CancelHotelOrder')
export const GetCancelPager = query<
  { SerialNo: string, IsFreeCancel: boolean },
  Reply<{ CancelReason?: CancelReason[], CancelInstruction?: CancelInstruction }>
>('hotel', 'api/hotel/order/GetCancelPager')
export const GetHotelOrderPriceV2 = query<{ SerialNo: string }, Envelope & HotelOrderPrice>('b2b', 'Order/GetHotelOrderPriceV2')

export const GetOrderDetails = untyped('hotel', 'api/hotel/order/GetOrderDetails')
export const GetHotelOrderPayInfo = untyped('hotel', 'api/hotel/order/GetHotelOrderPayInfo')
export const GetHotelOrderRefundApplyDetail = untyped('hotel', 'api/hotel/order/GetHotelOrderRefundApplyDetail')
export const HotelOrderRefundApply = untyped('hotel', 'api/hotel/order/HotelOrderRefundApply')
export const ActionhronizeOrderStatus = untyped('hotel', 'api/hotel/order/ActionhronizeOrderStatus')
export const Reminder = untyped('hotel', 'api/hotel/Order/Reminder')
export const GetHotelOrderStatus = untyped('hotel', 'api/hotel/Order/GetHotelOrderStatus')
export const HotelInvoiceApply = untyped('hotel', 'api/Invoice/Apply')
export const GetHotelOrderInfo = untyped('b2b', 'Order/GetHotelOrderInfo')
