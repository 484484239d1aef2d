import newest from './costInvoice.mjs'

/** The same in the classic expense module. */
export default {
  ...newest,
  member: ['clerk'],
  open: ['/pages/bill/invoiceIdentify/editInvoice'],
  page: 'pages/bill/invoiceIdentify/editInvoice',
  sends: 'CustomerBill/AddCostInvoice',
}
