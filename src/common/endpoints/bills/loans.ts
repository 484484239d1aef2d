import { untyped } from '../../endpoint'

export const CreateLoanApplyBill = untyped('b2b', 'CustomerBill/CreateLoanApplyBill')
export const GetAllWriteOffLoanBill = untyped('b2b', 'CustomerBill/GetAllWriteOffLoanBill')
export const GetLoanApplyBillDetail = untyped('b2b', 'CustomerBill/GetLoanApplyBillDetail')
export const GetLoanBatchList = untyped('b2b', 'CustomerBill/GetLoanBatchList')
export const CreateRepaymentBill = untyped('b2b', 'CustomerBill/CreateRepaymentBill')
export const GetRepaymentBillDetail = untyped('b2b', 'CustomerBill/GetRepaymentBillDetail')
