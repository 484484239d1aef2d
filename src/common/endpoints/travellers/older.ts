import { command, type Untold, type UntoldReply } from '../../endpoint'

export const DeletePassenger = command<Untold, UntoldReply>('b2b', 'Customer/DeletePassenger')
