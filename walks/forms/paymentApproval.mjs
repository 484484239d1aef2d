import { approvalOf } from './claimApproval.mjs'

export default approvalOf('付款申请单', 'pages/bill/PaymentBillDetail/PaymentBillDetail')
