import { same } from '../compare.mjs'
import { inputsIn } from '../page.mjs'
import { approvedTrip } from './tripConfirmation.mjs'

/** An approved trip is taken back, for a reason. */
export default {
  ...approvedTrip,
  open: [...approvedTrip.open, /^撤销/],
  popup: /撤销原因/,
  submit: /^确认撤销$/,
  sends: 'CustomerBill/ApprovalRevoke',
  but: /^确认本次出差$/,
  look: (_, popup) => ({ reason: inputsIn(popup)[0].value }),
  compare: ({ form, reason }, sent) => [
    same('bill', form.query.orderId, sent.BillSerialNo),
    same('reason', reason, sent.RevokeReason),
  ].flat(),
}
