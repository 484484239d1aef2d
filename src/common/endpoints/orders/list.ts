import { query, type Reply, type Untold, type UntoldReply } from '../../endpoint'

/** An order of any product, as lists show it. */
export interface OrderEntry {
  OrderSerialNo: string
  ProductType: number
  /** 1 business, 0 private */
  IsTravelBussiness: number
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
  /** Flights: 1 out, 2 back, 4 one of several. Trains: 1 grabbed. Any: 3 changed. */
  ProductSubType?: number
  ProductSubTypeDesc?: string
  Phone?: string
  Address?: string
}

export interface PageWanted {
  Index: number
  Size: number
}

export interface PageGiven extends PageWanted {
  RowNums: number
  PageNums: number
}

/** 0 stands for all products, or all kinds. */
export interface OrderListParams {
  /** 1 to travel, 2 to pay, 3 refunded, 4 the most recent */
  SearchOrderType: number
  TravelingPerson?: string
  ProductType: number
  SourcePage?: number
  Page: PageWanted
}

interface OrderPage {
  OrderList?: OrderEntry[]
  PageInfo?: PageGiven
}

export const GetOrderList = query<OrderListParams, Reply<OrderPage>>('common', 'api/Order/GetOrderList')

export const GetOrderListInfo = query<Untold, UntoldReply>('b2b', 'Order/GetOrderListInfo')
export const SearchOrderListInfo = query<Untold, UntoldReply>('b2b', 'Order/GetOrderListInfoV2')
