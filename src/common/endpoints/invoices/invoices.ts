import { command, type Envelope, query } from '../../endpoint'

export interface Paged {
  Page: { Index: number, Size: number }
}
type Result<Content> = Envelope & { Result: Content }

/** Whose orders are invoiced. */
export const invoiceTypes = { company: 0, own: 1 }
/** The status of a request whose delivery fee has not been paid. */
export const awaitsPayment = 1

export interface OrderLeg {
  Name: string
  Intro: string
  LogoUrl?: string
  Remark?: string[]
  /** Who booked it. */
  Creater?: string
}

export interface InvoiceOrder extends OrderLeg {
  OrderSerialNo: string
  TotalPrice: number
  BackFlightOrderView?: OrderLeg
}

/** Each amount includes its service fee. */
interface ServiceFees {
  HotelServicePrice?: number
  FlightServicePrice?: number
  CarServicePrice?: number
}

export interface InvoiceSubmitInfo extends ServiceFees {
  InvoiceDetail: string
  InvoiceExplain?: string[]
  HotelTotelPrice?: number
  FlightTotelPrice?: number
  CarTotelPrice?: number
  ExpressPrice?: number
}

export type InvoiceStatus = [code: number, text: string]

export interface HistoryInvoice {
  Id: number
  CreateTime: string
  InvoiceAmount: number
  InvoiceType: string
  InvoiceStatus: InvoiceStatus
}

export interface CustomerInvoiceDetail extends ServiceFees {
  Status: InvoiceStatus
  Address: string
  ContactName?: string
  ContactPhone?: string
  ExpressAmount?: number
  IvoiceTitle: string
  /** Tax number. */
  InvoiceCode?: string
  InvoiceDetail: string
  HotelTotalPrice?: number
  FlightTotalPrice?: number
  CarTotalPrice?: number
  CreateTime: string
  Remark?: string
  OrderCount?: number
}

export const GetInvoiceOrderList = query<
  Paged & { OrderCreateDate: string, InvoiceType: number },
  Envelope & { InvoiceList?: { Orders?: InvoiceOrder[] } }
>('b2b', 'Customer/GetInvoiceOrderList')
export const GetHistoryInvoiceList = query<Paged, Result<{ List?: HistoryInvoice[] }>>('b2b', 'Customer/GetHistoryInvoiceList')
export const GetCustomerInvoiceDetail = query<
  { InvoiceId: string },
  Result<CustomerInvoiceDetail>
>('b2b', 'Customer/GetCustomerInvoiceDetail')
export const GetInvoiceDetialOrders = query<
  { InvoiceId: string },
  Result<{ List?: InvoiceOrder[] }>
>('b2b', 'Customer/GetInvoiceDetialOrders')
export const GetInvoiceSubmitInfo = query<
  { OrderSerialNoList: string[], InvoiceType: number },
  Result<InvoiceSubmitInfo>
>('b2b', 'Customer/GetInvoiceSubmitInfo')
/** Here `InvoiceId` is the title's id. */
export const AddCustomerInvoice = command<
  { InvoiceOrders: string[], InvoiceId: string, AddressId: string, InvoiceType: number },
  Result<{ Id: number }>
>('b2b', 'Customer/AddCustomerInvoice')
