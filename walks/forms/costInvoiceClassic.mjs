import newest from './costInvoice.mjs'

/** The same in the classic expense module. */
export default {
  ...newest,
  member: ['clerk'],
  open: [(...given) => newest.open[0](...given).replace('expenseControl', 'bill/invoiceIdentify')],
  page: 'pages/bill/invoiceIdentify/editInvoice',
  sends: 'CustomerBill/AddCostInvoice',
}
