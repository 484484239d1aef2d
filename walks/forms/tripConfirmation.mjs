import { revocationOf } from './claimRevocation.mjs'

const no = 'SQ20261900001'
export const approvedTrip = {
  ...revocationOf('clerk', 'pages/bill/TravelApplyBillDetail', no, 'CustomerBill/ConfirmTravel'),
  // Nobody has booked under it yet.
  prepare: (subject, world) => (subject('bills/bills').billsOf(world).find(bill => bill.no === no).details.isShared = false),
}

/** A member confirms that an approved trip takes place. */
export default { ...approvedTrip, submit: /^确认本次出差$/, but: /^撤销/ }
