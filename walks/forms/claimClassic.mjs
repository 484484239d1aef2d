import newest from './claim.mjs'

/** The classic expense module's claim for the costs of a trip. */
export default {
  ...newest,
  member: ['clerk'],
  open: ['/pages/bill/accountBook/index/index', ...newest.open.slice(1)],
  page: 'pages/bill/CreateReimbursementBill',
  sends: 'AddReimbursementBill',
}
