import { endpoint, type Envelope } from '../../endpoint'

/** What the member still has to account for. */
export interface AccountBook {
  /** Loans that are not paid back. */
  MyLoanAmount?: number
  /** Costs that he has not claimed. */
  MyCostAmount?: number
  /** Claimed, and not yet paid. */
  ReimbursementAmount?: number
  WriteOffAmount?: number
  NotWriteOffAmount?: number
}

export const billEndpoints = {
  AddCostInvoice: endpoint('b2b', 'CustomerBill/AddCostInvoice'),
  DeleteCostInvoice: endpoint('b2b', 'CustomerBill/DeleteCostInvoice'),
  SaveCustomerCostType: endpoint('b2b', 'CustomerBill/SaveCustomerCostType'),
  GetCostTypeList: endpoint('b2b', 'CustomerBill/GetCostTypeList'),
  DeleteCustomerCostType: endpoint('b2b', 'CustomerBill/DeleteCustomerCostType'),
  SaveCost: endpoint('b2b', 'CustomerBill/SaveCost'),
  GetCustomerCostList: endpoint('b2b', 'CustomerBill/GetCustomerCostList'),
  GetCustomerCostDetail: endpoint('b2b', 'CustomerBill/GetCustomerCostDetail'),
  UpdateCustomerCostStuatus: endpoint('b2b', 'CustomerBill/UpdateCustomerCostStuatus'),
  CreateTrevalApplyBill: endpoint('b2b', 'CustomerBill/CreateTrevalApplyBill'),
  CreateDailyApplyBill: endpoint('b2b', 'CustomerBill/CreateDailyApplyBill'),
  CreateLoanApplyBill: endpoint('b2b', 'CustomerBill/CreateLoanApplyBill'),
  CreateReimbursementBill: endpoint('b2b', 'CustomerBill/CreateReimbursementBill'),
  SaveCollectionInfo: endpoint('b2b', 'CustomerBill/SaveCollectionInfo'),
  DeleteCollectionInfo: endpoint('b2b', 'CustomerBill/DeleteCollectionInfo'),
  GetCollectionInfoList: endpoint('b2b', 'CustomerBill/GetCollectionInfoList'),
  GetCollectionInfoDetail: endpoint('b2b', 'CustomerBill/GetCollectionInfoDetail'),
  GetAllWriteOffLoanBill: endpoint('b2b', 'CustomerBill/GetAllWriteOffLoanBill'),
  GetDailyApplyBillDetail: endpoint('b2b', 'CustomerBill/GetDailyApplyBillDetail'),
  GetTravelApplyBillDetail: endpoint('b2b', 'CustomerBill/GetTravelApplyBillDetail'),
  GetLoanApplyBillDetail: endpoint('b2b', 'CustomerBill/GetLoanApplyBillDetail'),
  GetReimbursementBillDetail: endpoint('b2b', 'CustomerBill/GetReimbursementBillDetail'),
  GetBillList: endpoint('b2b', 'CustomerBill/GetBillList'),
  GetApplyBillStatistics: endpoint('b2b', 'CustomerBill/GetApplyBillStatistics'),
  GetLoanBillStatistics: endpoint('b2b', 'CustomerBill/GetLoanBillStatistics'),
  GetReimbursementBillStatistics: endpoint('b2b', 'CustomerBill/GetReimbursementBillStatistics'),
  GetMyAccountBook: endpoint<object, Envelope & { Result?: AccountBook }>('b2b', 'CustomerBill/GetMyAccountBook'),
  ApprovalBill: endpoint('b2b', 'CustomerBill/ApprovalBill'),
  BillMakeMoney: endpoint('b2b', 'CustomerBill/BillMakeMoney'),
  DeleteCustomerCost: endpoint('b2b', 'CustomerBill/DeleteCustomerCost'),
  ApprovalRevoke: endpoint('b2b', 'CustomerBill/ApprovalRevoke'),
  ValidateTravelReimbursementBill: endpoint('b2b', 'CustomerBill/ValidateTravelReimbursementBill'),
  GetEnterpriseBillCommonInfo: endpoint('b2b', 'CustomerBill/GetEnterpriseBillCommonInfo'),
  AddReimbursementBill: endpoint('b2b', 'CustomerBill/AddReimbursementBill'),
  GetNewReimbursementBillDetail: endpoint('b2b', 'CustomerBill/GetNewReimbursementBillDetail'),
  GetInvoiceTypeList: endpoint('b2b', 'CustomerBill/GetInvoiceTypeList'),
  CreatePaymentBill: endpoint('b2b', 'CustomerBill/CreatePaymentBill'),
  GetLoanBatchList: endpoint('b2b', 'CustomerBill/GetLoanBatchList'),
  CreateRepaymentBill: endpoint('b2b', 'CustomerBill/CreateRepaymentBill'),
  GetRepaymentBillDetail: endpoint('b2b', 'CustomerBill/GetRepaymentBillDetail'),
  GetPaymentBillDetail: endpoint('b2b', 'CustomerBill/GetPaymentBillDetail'),
  GetBillPresonalAccountListPage: endpoint('b2b', 'CustomerBill/GetBillPresonalAccountListPage'),
  SaveBillPersonalAccountInfo: endpoint('b2b', 'CustomerBill/SaveBillPersonalAccountInfo'),
  GetBillPersonalAccountDetail: endpoint('b2b', 'CustomerBill/GetBillPersonalAccountDetail'),
  DeleteBillPersonalAccountInfo: endpoint('b2b', 'CustomerBill/DeleteBillPersonalAccountInfo'),
  CreateCorporateReimbursementBill: endpoint('b2b', 'CustomerBill/CreateCorporateReimbursementBill'),
  GetCorporateReimbursementBillDetail: endpoint('b2b', 'CustomerBill/GetCorporateReimbursementBillDetail'),
  ResumCorporateReimbursementBill: endpoint('b2b', 'CustomerBill/ResumCorporateReimbursementBill'),
  GetSupplierList: endpoint('b2b', 'CustomerBill/GetSupplierList'),
  ConfirmTravel: endpoint('b2b', 'CustomerBill/ConfirmTravel'),
  GetReportSummaryBillDetail: endpoint('b2b', 'CustomerBill/GetReportSummaryBillDetail'),
}
