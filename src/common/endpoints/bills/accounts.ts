import { untyped } from '../../endpoint'

export const SaveCollectionInfo = untyped('b2b', 'CustomerBill/SaveCollectionInfo')
export const DeleteCollectionInfo = untyped('b2b', 'CustomerBill/DeleteCollectionInfo')
export const GetCollectionInfoList = untyped('b2b', 'CustomerBill/GetCollectionInfoList')
export const GetCollectionInfoDetail = untyped('b2b', 'CustomerBill/GetCollectionInfoDetail')
export const GetBillPresonalAccountListPage = untyped('b2b', 'CustomerBill/GetBillPresonalAccountListPage')
export const SaveBillPersonalAccountInfo = untyped('b2b', 'CustomerBill/SaveBillPersonalAccountInfo')
export const GetBillPersonalAccountDetail = untyped('b2b', 'CustomerBill/GetBillPersonalAccountDetail')
export const DeleteBillPersonalAccountInfo = untyped('b2b', 'CustomerBill/DeleteBillPersonalAccountInfo')
export const GetSupplierList = untyped('b2b', 'CustomerBill/GetSupplierList')
