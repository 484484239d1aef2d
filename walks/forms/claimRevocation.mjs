import { same, stands } from '../compare.mjs'

/** A member takes his claim back before it is approved, in the newer expense module. */
export const revocationOf = (member, page, no, sends) => ({
  member: [member],
  open: [`/${page}?orderId=${no}`],
  page,
  submit: /^撤销$/,
  sends,
  compare: (shown, sent) => [stands('bill', shown, sent.BillSerialNo), same('bill', no, sent.BillSerialNo)].flat(),
})

export default revocationOf('traveller', 'pages/expenseControl/ReimbursementBillDetail', 'BX20260202', 'Expense/ApprovalRevoke')
