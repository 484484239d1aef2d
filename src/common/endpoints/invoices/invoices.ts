import { untyped } from '../../endpoint'

export const GetInvoiceOrderList = untyped('b2b', 'Customer/GetInvoiceOrderList')
export const GetHistoryInvoiceList = untyped('b2b', 'Customer/GetHistoryInvoiceList')
export const GetCustomerInvoiceDetail = untyped('b2b', 'Customer/GetCustomerInvoiceDetail')
export const GetInvoiceDetialOrders = untyped('b2b', 'Customer/GetInvoiceDetialOrders')
export const GetInvoiceSubmitInfo = untyped('b2b', 'Customer/GetInvoiceSubmitInfo')
export const AddCustomerInvoice = untyped('b2b', 'Customer/AddCustomerInvoice')
