import { query, type Reply, untyped } from '../../endpoint'

/** An order of any product, as lists show it. */
export interface OrderEntry {
  OrderSerialNo: string
  ProductType: number
  IsTravelBussiness: boolean
  OrderPrice: number
  OrderStatusDesc: string
  TravelingPersons: string
  IsInternational?: boolean
  ProductInfos?: OrderedProduct[]
  /** The next three only for rides. */
  OrderPayMode?: number
  OrderStatus?: number
  SupplyType?: number
}

export interface OrderedProduct {
  ProductInfo: string
  ProductName: string
  PriceName?: string
  /** "YYYY-MM-DD HH:mm" */
  DepartureDate: string
  ArrivalDate?: string
}

/** 0 stands for all products, or all kinds. */
export interface OrderListParams {
  SearchOrderType: number
  ProductType: number
  SourcePage?: number
  Page: { Index: number, Size: number }
}

export const GetOrderList = query<OrderListParams, Reply<{ OrderList?: OrderEntry[] }>>('common', 'api/Order/GetOrderList')

export const GetOrderListInfo = untyped('b2b', 'Order/GetOrderListInfo')
export const SearchOrderListInfo = untyped('b2b', 'Order/GetOrderListInfoV2')
export const GetOrderParams = untyped('common', '/api/order/GetOrderParams')
