import { approvalOf } from './hotelApproval.mjs'

export default approvalOf('train', 'T')
