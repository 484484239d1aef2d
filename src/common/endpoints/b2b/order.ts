import { endpoint, type Envelope } from '../../endpoint'

/** What a flight or train order costs, as its detail tells. */
export interface CostDetail {
  ProductCostList: {
    Title: string
    /** `Nums` counts the persons of a price for one. */
    ProductCostDetailList: { Name: string, Price: string, Nums?: number }[]
  }[]
  TotalPrice: string
}

/** The service's price lists hold the amount to show second, that of the whole order third. */
export interface HotelOrderPrice {
  PriceTypeList: {
    Name: string
    List: { Name: string, Rule?: string, Price: string[] }[]
  }[]
  TotalPrice: string[]
  /** Who pays which part, with "&yen;" before the amounts. */
  SharePaymentInfos?: string[]
}

export const orderEndpoints = {
  GetOrderListInfo: endpoint('b2b', 'Order/GetOrderListInfo'),
  GetHotelOrderInfo: endpoint('b2b', 'Order/GetHotelOrderInfo'),
  GetServerPhone: endpoint<object, Envelope & { ServerPhone?: string }>('b2b', 'Order/GetServerPhone'),
  GetHotelOrderPriceV2: endpoint<{ SerialNo: string }, Envelope & HotelOrderPrice>('b2b', 'Order/GetHotelOrderPriceV2'),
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
