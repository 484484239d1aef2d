import { untyped } from '../../endpoint'

export const DeletePassenger = untyped('b2b', 'Customer/DeletePassenger')
