import { approvalOf } from './hotelApproval.mjs'

export default { ...approvalOf('car', 'C'), member: ['approver'] }
