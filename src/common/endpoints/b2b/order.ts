import { endpoint, type Envelope } from '../../endpoint'

export const orderEndpoints = {
  GetOrderListInfo: endpoint('b2b', 'Order/GetOrderListInfo'),
  GetHotelOrderInfo: endpoint('b2b', 'Order/GetHotelOrderInfo'),
  GetServerPhone: endpoint<object, Envelope & { ServerPhone?: string }>('b2b', 'Order/GetServerPhone'),
  GetHotelOrderPriceV2: endpoint('b2b', 'Order/GetHotelOrderPriceV2'),
  GetOverStandardReson: endpoint('b2b', 'Order/GetOverStandardReson'),
  GetOrderPayInfo: endpoint('b2b', 'Order/GetOrderPayInfo'),
  GetBusinessOrders: endpoint('b2b', 'Order/GetBusinessOrders'),
  GetApproveOrderList: endpoint('b2b', 'TMC/GetApproveOrderList'),
  RevokeOrder: endpoint('b2b', 'TMC/RevokeOrder'),
  TMCGetFlightOrderDetail: endpoint('b2b', 'TMC/GetFlightOrderDetail'),
  TMCGetCarOrderDetail: endpoint('b2b', 'TMC/GetCarOrderDetail'),
  TMCApprovalTravelBusinessOrder: endpoint('b2b', 'TMC/ApprovalTravelBusinessOrder'),
  TMCGetHotelOrderDetail: endpoint('b2b', 'TMC/GetHotelOrderInfo'),
  TMCGetTrainOrderDetail: endpoint('b2b', 'TMC/GetTrainOrderDetail'),
  SearchOrderListInfo: endpoint('b2b', 'Order/GetOrderListInfoV2'),
}
