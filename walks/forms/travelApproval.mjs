import { approvalOf } from './claimApproval.mjs'

export default approvalOf('差旅申请单', 'pages/bill/TravelApplyBillDetail')
