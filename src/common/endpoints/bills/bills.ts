import { untyped } from '../../endpoint'

export const GetBillList = untyped('b2b', 'CustomerBill/GetBillList')
export const ApprovalBill = untyped('b2b', 'CustomerBill/ApprovalBill')
export const BillMakeMoney = untyped('b2b', 'CustomerBill/BillMakeMoney')
export const ApprovalRevoke = untyped('b2b', 'CustomerBill/ApprovalRevoke')
export const GetEnterpriseBillCommonInfo = untyped('b2b', 'CustomerBill/GetEnterpriseBillCommonInfo')
export const GetReportSummaryBillDetail = untyped('b2b', 'CustomerBill/GetReportSummaryBillDetail')
