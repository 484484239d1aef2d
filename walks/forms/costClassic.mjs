import newest from './cost.mjs'

/** The same in the classic expense module. */
export default {
  ...newest,
  member: ['clerk'],
  open: ['/pages/bill/accountBook/index/index', newest.open[1]],
  page: 'pages/bill/accountBook/editCost/editCost',
  sends: 'CustomerBill/SaveCost',
}
