import { endpoint } from '../endpoint'

export const hotelOrderEndpoints = {
  GetOrderDetails: endpoint('hotel', 'api/hotel/order/GetOrderDetails'),
  ValidateTravelStandard: endpoint('hotel', 'api/hotel/order/ValidateTravelStandard'),
  CancelHotelOrder: endpoint('hotel', 'api/hotel/order/CancelHotelOrder'),
  GetAvailHotelBooking: endpoint('hotel', 'api/hotel/order/GetAvailHotelBooking'),
  GetBookingPageInfos: endpoint('hotel', 'api/hotel/order/GetBookingPageInfos'),
  GetHotelOrderPayInfo: endpoint('hotel', 'api/hotel/order/GetHotelOrderPayInfo'),
  SubmitHotelOrder: endpoint('hotel', 'api/hotel/order/SubmitHotelOrder'),
  GetCancelPager: endpoint('hotel', 'api/hotel/order/GetCancelPager'),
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
