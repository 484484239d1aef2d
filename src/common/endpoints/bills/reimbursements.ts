import { untyped } from '../../endpoint'

export const CreateReimbursementBill = untyped('b2b', 'CustomerBill/CreateReimbursementBill')
export const GetReimbursementBillDetail = untyped('b2b', 'CustomerBill/GetReimbursementBillDetail')
export const ValidateTravelReimbursementBill = untyped('b2b', 'CustomerBill/ValidateTravelReimbursementBill')
export const AddReimbursementBill = untyped('b2b', 'CustomerBill/AddReimbursementBill')
export const GetNewReimbursementBillDetail = untyped('b2b', 'CustomerBill/GetNewReimbursementBillDetail')
export const CreateCorporateReimbursementBill = untyped('b2b', 'CustomerBill/CreateCorporateReimbursementBill')
export const GetCorporateReimbursementBillDetail = untyped('b2b', 'CustomerBill/GetCorporateReimbursementBillDetail')
export const ResumCorporateReimbursementBill = untyped('b2b', 'CustomerBill/ResumCorporateReimbursementBill')
