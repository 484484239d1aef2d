import { untyped } from '../../endpoint'

export const GetAllWriteOffLoanBill = untyped('b2b', 'CustomerBill/GetAllWriteOffLoanBill')
