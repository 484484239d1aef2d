import { same, stands } from '../compare.mjs'

/** An approver decides on a bill of the classic expense module. */
export const approvalOf = (title, page) => ({
  member: ['bookkeeper'],
  open: ['/pages/approve/index/index', new RegExp(title)],
  page,
  submit: /^通过$/,
  sends: 'CustomerBill/ApprovalBill',
  but: /^驳回$/,
  compare: (shown, sent) => [stands('bill', shown, sent.BillSerialNo), same('decision', 1, sent.AdoptType)].flat(),
})

export default approvalOf('日常报销单', 'pages/bill/ReimbursementBillDetail')
