import { untyped } from '../../endpoint'

export const AddCostInvoice = untyped('b2b', 'CustomerBill/AddCostInvoice')
export const DeleteCostInvoice = untyped('b2b', 'CustomerBill/DeleteCostInvoice')
export const SaveCustomerCostType = untyped('b2b', 'CustomerBill/SaveCustomerCostType')
export const DeleteCustomerCostType = untyped('b2b', 'CustomerBill/DeleteCustomerCostType')
export const GetCustomerCostList = untyped('b2b', 'CustomerBill/GetCustomerCostList')
export const GetCustomerCostDetail = untyped('b2b', 'CustomerBill/GetCustomerCostDetail')
export const UpdateCustomerCostStuatus = untyped('b2b', 'CustomerBill/UpdateCustomerCostStuatus')
export const DeleteCustomerCost = untyped('b2b', 'CustomerBill/DeleteCustomerCost')
export const GetCostTypeList = untyped('b2b', 'CustomerBill/GetCostTypeList')
export const SaveCost = untyped('b2b', 'CustomerBill/SaveCost')
export const GetInvoiceTypeList = untyped('b2b', 'CustomerBill/GetInvoiceTypeList')
