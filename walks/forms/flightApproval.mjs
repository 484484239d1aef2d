import { approvalOf } from './hotelApproval.mjs'

export default approvalOf('flight', 'F')
