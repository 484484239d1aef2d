import { endpoint, type Envelope, type Reply } from '../endpoint'

export interface CancelReason {
  ReasonId: number
  Reason: string
  /** "Other" asks for a text, "HotelConsent" for whom the hotel's word came from. */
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

export const hotelOrderEndpoints = {
  GetOrderDetails: endpoint('hotel', 'api/hotel/order/GetOrderDetails'),
  ValidateTravelStandard: endpoint('hotel', 'api/hotel/order/ValidateTravelStandard'),
  CancelHotelOrder: endpoint<Cancellation, Envelope>('hotel', 'api/hotel/order/CancelHotelOrder'),
  GetAvailHotelBooking: endpoint('hotel', 'api/hotel/order/GetAvailHotelBooking'),
  GetBookingPageInfos: endpoint('hotel', 'api/hotel/order/GetBookingPageInfos'),
  GetHotelOrderPayInfo: endpoint('hotel', 'api/hotel/order/GetHotelOrderPayInfo'),
  SubmitHotelOrder: endpoint('hotel', 'api/hotel/order/SubmitHotelOrder'),
  GetCancelPager: endpoint<{ SerialNo: string, IsFreeCancel: boolean }, Reply<{ CancelReason?: CancelReason[], CancelInstruction?: CancelInstruction }>>('hotel', 'api/hotel/order/GetCancelPager'),
  GetHotelOrderRefundApplyDetail: endpoint('hotel', 'api/hotel/order/GetHotelOrderRefundApplyDetail'),
  HotelOrderRefundApply: endpoint('hotel', 'api/hotel/order/HotelOrderRefundApply'),
  ActionhronizeOrderStatus: endpoint('hotel', 'api/hotel/order/ActionhronizeOrderStatus'),
  GetHotelLastOrderCustomerInfo: endpoint('hotel', 'api/hotel/order/GetHotelLastOrderCustomerInfo'),
  Reminder: endpoint('hotel', 'api/hotel/Order/Reminder'),
  GetHotelOrderStatus: endpoint('hotel', 'api/hotel/Order/GetHotelOrderStatus'),
  GetInsuranceDetail: endpoint('hotel', 'api/hotel/insurance/GetInsuranceDetail'),
  HotelInvoiceApply: endpoint('hotel', 'api/Invoice/Apply'),
  GetProcessDetail: endpoint('hotel', 'api/hotel/insurance/GetClaimDetail'),
  ApplyForCompensation: endpoint('hotel', 'api/hotel/insurance/CreateClaimInsurance'),
  ApplyForSupply: endpoint('hotel', 'api/hotel/insurance/UpdateClaimInsurance'),
}
