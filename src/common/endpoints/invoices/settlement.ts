import { command, type Envelope, type NewReply, query } from '../../endpoint'
import type { MemberInvoiceTitle } from './titles'

export const payCategories = { company: 1, own: 2 }

export interface PageRequest {
  pageIndex: number
  pageSize: number
}

export interface Results<Row> {
  pages: number
  total: number
  results?: Row[]
}

/** All orders of the category that can be invoiced, or those named. */
export interface OrderSelection {
  enterpriseId?: number
  payCategory: number
  isAll: boolean
  orderSerialNos: string[]
}

export interface SettlementOrder {
  orderSerialNo: string
  productType: number
  resourceName: string
  departureTime: string
  arrivalTime: string
  amount: number
  roomNum?: number
  productName?: string
  priceName?: string
  travelNames?: string[]
}

/** One invoice that the service issues. */
export interface SettlementInvoiceItem {
  item: string
  remark: string
  invoiceAmount: number
}

export interface SettlementInvoice {
  orderInvoiceId: number
  createTime: string
  statusDesc: string
  invoiceAmount: number
  /** The kind of its title. */
  type: number
  invoiceTitle: string
}

export interface SettlementInvoiceInfo extends SettlementInvoice {
  invoiceTax?: string
  email: string
  orderCount: number
  items?: SettlementInvoiceItem[]
}

export const pageSettlementOrderApi = query<
  OrderSelection & PageRequest,
  NewReply<Results<SettlementOrder> & { allAmount: number }>
>('norvant-m-api', 'settlement/order/page', 'POST')
export const previewSettlementOrderApi = query<
  OrderSelection,
  NewReply<{ invoiceItems?: SettlementInvoiceItem[], orderInvoiceId: number }>
>('norvant-m-api', 'settlement/order/preview', 'POST')
export const applySettlementOrderApi = command<
  OrderSelection & Omit<MemberInvoiceTitle, 'id' | 'type'> & { baseInvoiceId: number, orderInvoiceId: number },
  Envelope
>('norvant-m-api', 'settlement/order/apply', 'POST')
/** `enterpriseId` 0 lists the requests for every enterprise. */
export const pageSettlementInvoiceApi = query<
  PageRequest & { enterpriseId?: number },
  NewReply<Results<SettlementInvoice>>
>('norvant-m-api', 'settlement/order/invoice/page', 'POST')
export const pageSettlementInvoiceOrderApi = query<
  PageRequest & { enterpriseId?: number, orderInvoiceId: number },
  NewReply<Results<SettlementOrder>>
>('norvant-m-api', 'settlement/order/invoice/order/page', 'POST')
export const getSettlementInvoiceInfoApi = query<
  { enterpriseId?: number, id: number },
  NewReply<SettlementInvoiceInfo>
>('norvant-m-api', 'settlement/order/invoice/info', 'POST')
