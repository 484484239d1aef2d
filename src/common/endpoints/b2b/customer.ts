import { endpoint, type Envelope } from '../../endpoint'
import type { Account } from '../../settings'

/** With a code that was sent to the phone, or one that a partner platform handed over. */
export interface LoginParams {
  type: number
  phone?: string
  /** Always empty: nobody signs in with a password here. */
  password?: ''
  code?: string
  MemberId?: string
  TmpAuthCode?: string
  CorpId?: string
  EnterpriseId?: number
}

export const customerEndpoints = {
  GetCustomerIndexInfo: endpoint('b2b', 'Customer/GetCustomerIndexInfo'),
  QueryMyTravelStandard: endpoint('b2b', 'Customer/QueryMyTravelStandard'),
  AddHotelPassenger: endpoint('b2b', 'Customer/AddHotelPassenger'),
  GetApproverOrderNum: endpoint('b2b', 'Customer/GetApproverOrderNum'),
  RegisterCustomerInfo: endpoint('b2b', 'Customer/RegisterCustomerInfo'),
  ForgetPasswordCheck: endpoint('b2b', 'Customer/ForgetPasswordCheck'),
  ForgetPasswordSetPassword: endpoint('b2b', 'Customer/ForgetPasswordSetPassword'),
  CheckPhoneIsRegister: endpoint('b2b', 'Customer/CheckPhoneIsRegister'),
  VerificationCodeCheck: endpoint('b2b', 'Customer/VerificationCodeCheck'),
  HouseKeeperRegister: endpoint('b2b', 'Customer/HouseKeeperRegister'),
  GetInvoiceOrderList: endpoint('b2b', 'Customer/GetInvoiceOrderList'),
  GetCollectionHotelList: endpoint('b2b', 'Customer/GetCollectionHotelList'),
  GetHistoryInvoiceList: endpoint('b2b', 'Customer/GetHistoryInvoiceList'),
  GetCustomerInfo: endpoint('b2b', 'Customer/GetCustomerInfo'),
  GetCustomerInvoiceDetail: endpoint('b2b', 'Customer/GetCustomerInvoiceDetail'),
  EditPassword: endpoint('b2b', 'Customer/EditPassword'),
  GetInvoiceDetialOrders: endpoint('b2b', 'Customer/GetInvoiceDetialOrders'),
  GetInvoiceSubmitInfo: endpoint('b2b', 'Customer/GetInvoiceSubmitInfo'),
  GetInvoiceTitleList: endpoint('b2b', 'Customer/GetInvoiceTitleList'),
  GetMailList: endpoint('b2b', 'Customer/GetMailList'),
  AddCustomerInvoice: endpoint('b2b', 'Customer/AddCustomerInvoice'),
  SubmitInvoiceTitleInfo: endpoint('b2b', 'Customer/SubmitInvoiceTitleInfo'),
  GetInvoiceTitleInfo: endpoint('b2b', 'Customer/GetInvoiceTitleInfo'),
  DelInvoiceTitleInfo: endpoint('b2b', 'Customer/DelInvoiceTitleInfo'),
  SubmitMailInfo: endpoint('b2b', 'Customer/SubmitMailInfo'),
  DelMailInfo: endpoint('b2b', 'Customer/DelMailInfo'),
  GetMailInfo: endpoint('b2b', 'Customer/GetMailInfo'),
  DeletePassenger: endpoint('b2b', 'Customer/DeletePassenger'),
  GetMyCostCenter: endpoint('b2b', 'Customer/GetMyCostCenter'),
  GetRechargeTips: endpoint('b2b', 'Customer/GetRechargeTips'),
  RechargeOffline: endpoint('b2b', 'Customer/RechargeOffline'),
  SearchStuffAndDepartment: endpoint('b2b', 'Customer/SearchStuffAndDepartment'),
  HouseKeeperRegisterH5: endpoint('b2b', 'Customer/HouseKeeperRegisterH5'),
  LoginOut: endpoint('b2b', 'Customer/LoginOut'),
  GetCostCenter: endpoint('b2b', 'Customer/GetCostCenter'),
  SearchDepartmentOrProject: endpoint('b2b', 'Customer/SearchDepartmentOrProject'),
  SaveExtUserInfos: endpoint('b2b', 'Customer/SaveExtUserInfos'),
  DDGetLoginUrl: endpoint('b2b', 'Customer/GetLoginUrl'),
  Login: endpoint<LoginParams, Envelope & { Customers?: Account[] }>('b2b', 'Customer/LoginV2'),
  CancelAccount: endpoint('b2bb2b', 'cancel/account'),
}
